// What fittings join at their connectors, be it there already or not. A connector's partner is the connector that it is connected to.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    struct FittingJoint;
    using FittingJoints = std::vector<std::optional<FittingJoint>>; // by the fitting's connector ids

    struct FittingJoint
    {
        zund::Vector3d Point;
        zund::Vector3d Away; // from the fitting
        zund::Vector3d Up;   // along the section's height
        bool IsRound = true;
        bool IsLoose = false; // a transition, which can go aside
        bool IsFixed = false; // it keeps its place, and the fitting comes to it
        bool IsOfTray = false;
        bool KeepsSize = false;                           // no transition can come between
        std::shared_ptr<const ISectionData> Section = {}; // that the fitting takes over; null where it is the other way round
        zund::Vector3d SectionUp = {};

        static FittingJoint To(const IConnector& partner, const zund::IDocument* project = nullptr); // in which a linked partner is joined
        static FittingJoint Of(const IConnector& connector); // as the fitting itself has it
        static FittingJoints OfAll(const IMepInstance& instance);
        static FittingJoints OfJoined(const IMepInstance& instance, const FittingJoints& joints); // where it has one of these

        bool IsAcross(const FittingJoint& other) const; // its section's width lies along the other's height
        bool HasSizeOf(const FittingJoint& other) const; // also where they lie across each other
    };
} // namespace tavo
