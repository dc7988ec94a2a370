// Whose size a fitting takes over at a connector: that of a curve, a device, or a fitting at which nothing else decides. It may lie behind
// others that are joined directly.
#pragma once

#include <map>

#include "TavoModelInterface/Neighbours/FittingJoint.h"

namespace tavo
{
    class FittingSizeSource
    {
    public:
        using CurveJoints = std::map<const IConnector*, std::optional<FittingJoint>>; // of curves that will end at these connectors, or won't any more

        // The joint gets the section that decides there; none where the partner takes its own from the fitting.
        static void SetSection(FittingJoint& joint, const IMepFitting& fitting, size_t id, const std::vector<const IConnector*>& partners,
                               const CurveJoints& curves = {});
        // Whether the partner is one of a linked document that isn't loaded: the connector has to suit it again when it is.
        static bool IsWaiting(const IConnector& connector);
        static FittingJoint GetOwnJoint(const IMepFitting& fitting, size_t id, const CurveJoints& curves); // the fitting's own, with that section
    };
} // namespace tavo
