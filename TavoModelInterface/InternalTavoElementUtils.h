// Sizes and places fittings from what they are connected to, and puts the ends of curves onto them.
// A connector's peer is the connector that it is connected to.
#pragma once

#include <map>
#include <memory>
#include <optional>

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/Records.h"

namespace tavo
{
    // What a fitting joins at one of its connectors, be it there already or not.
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
    };
    using FittingJoints = std::vector<std::optional<FittingJoint>>; // by the fitting's connector ids

    // What a fitting's parameters have to say for it to suit its joints.
    struct FittingSizes
    {
        struct Section
        {
            int32_t ConnectorId;
            SectionType Type;
            double Width; // of a round one the diameter
            double Height;
        };
        std::vector<Section> Sections; // in the order in which they are written
        std::map<int32_t, double> Angles;
        std::optional<std::pair<double, double>> Offset; // of a transition's second end
        bool IsMirrored = false;
    };

    class InternalTavoElementUtils
    {
    public:
        static void UpdateFitting(IMepFitting* fitting, bool driveParameters); // true: its sizes and angles; false: its place
        static bool TransformCap(IMepFitting* cap);
        static bool UpdateTapFittingParameters(IMepFitting* tap, IConnector* mainPeer, IConnector* branchPeer);
        static bool TransformTapByTwoConnectors(IMepFitting* tap, IConnector* mainPeer, IConnector* branchPeer);
        static bool TransformTrapByTwoConnectors(IConnector* peer0, IConnector* peer1, IMepFitting* trap);
        static bool TransformTransitionByTwoConnectors(const IConnector* peer0, const IConnector* peer1, IMepFitting* transition);

        static bool ModifyFittingParameters(IMepFitting* fitting, const std::map<std::wstring, TavoParameterValue>& values); // by name
        static bool ModifyConnectorAngleBindingParameter(IConnector* connector, double angle);
        static bool SetFittingConnectorOffset(IConnector* connector, double widthOffset, double heightOffset);
        static bool IsUseSmallFitting(const IMepFitting*) { return false; } // sizes are written from the smallest to the greatest

        static bool DeleteTransitionFitting(IMepFitting* transition); // joins what it joined; false, nothing changed, where it is needed
        static bool AdjustMepCurveWhileConnectedConnectorChanged(IMepCurve* curve);
        // A connected straight curve that runs along the normal of the view's work plane.
        static bool IsFittingConnectedWithRiserCurve(const IPipeFitting* fitting, const zund::IModelView* view, const IMepCurve*& riser);

        // After the curves that they join have been turned.
        static void TurnFittings(const std::vector<IMepFitting*>& fittings);

        static bool IsJoinedDirectly(const IConnector& connector);        // to another instance, and no curve there can give way
        static IMepFitting* CreateFitting(const MepInstanceInput& input); // of its type's kind
        static FittingJoint GetJoint(const IConnector& peer);
        static FittingJoint GetOwnJoint(const IConnector& connector); // as the fitting itself has it
        // The same with the size that decides there, also behind others that are joined directly, once those curves end at their connectors, or
        // none does.
        using CurveJoints = std::map<const IConnector*, std::optional<FittingJoint>>;
        static FittingJoint GetOwnJoint(const IMepFitting& fitting, size_t id, const CurveJoints& curves);
        static FittingJoints GetOwnJoints(const IMepInstance& instance);
        static FittingSizes GetFittingSizes(const IMepFitting& fitting, const FittingJoints& joints);
        static void WriteFittingSizes(IMepInstance& instance, const FittingSizes& sizes); // of a device, too
        static void WriteSize(IConnector& connector, const FittingSizes::Section& section);
        // Brings a fitting whose own connectors are given to its joints; nothing where it has none.
        static std::optional<zund::Matrix4d> GetFittingMotion(FittingPartType partType, const FittingJoints& own, const FittingJoints& joints);
        // For fittings that are not connected yet: peer i is to join connector i.
        static bool SizeFitting(IMepFitting* fitting, const std::vector<const IConnector*>& peers);
        static bool PlaceFitting(IMepFitting* fitting, const std::vector<const IConnector*>& peers);
    };
} // namespace tavo
