// What the product's elements, types and settings are created from.
#pragma once

#include <map>
#include <set>
#include <string>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "TavoModelInterface/Enumerations.h"
#include "ZundFoundation/Color.h"
#include "ZundGeometry/Curves.h"
#include "ZundGeometry/Polygon.h"
#include "ZundMath/Coordinate3d.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    // Plain value structs carry the arguments from a caller to whatever creates an element, a type
    // or a setting; there is no logic here beyond initial values. A caller default-constructs one,
    // sets the document and the fields that matter, and hands it over. Numbers start at zero
    // unless a field says otherwise, and documents, owners and connectors at null, so a forgotten
    // field still compiles. Ranges and the agreement between fields aren't checked here. Raw
    // pointers are borrowed, whereas curves held in an `OwnerPtr` change hands when the element is
    // made.
    class IConnector;

    // --- sizes ---

    struct MepSizeInput
    {
        // The three diameters are independent, and nothing derives one from another. An outer one
        // of 110 with an inner one of 100 means a wall of (110 - 100) / 2 = 5.
        double NominalDiameter = 0;
        double InnerDiameter = 0;
        double OuterDiameter = 0;
    };
    struct ConduitSizeInput
    {
        double NominalDiameter = 0;
        double InnerDiameter = 0;
        double OuterDiameter = 0;
        double BendRadius = 0;
    };
    struct WireSizeInput
    {
        double CrossSectionalArea = 0;
    };
    struct DuctSizeSettingsInput
    {
        zund::IDocument* Document = nullptr;
        std::vector<MepSizeInput> RoundSizes;
        // The entries have no fields for width and height, so a rectangular size has to be
        // expressed through the diameters.
        std::vector<MepSizeInput> RectangleSizes;
    };
    struct CableTraySizeSettingsInput
    {
        zund::IDocument* Document = nullptr;
        std::vector<MepSizeInput> ChannelSizes;
        std::vector<MepSizeInput> LadderSizes;
    };
    struct ConduitSizeSettingsInput
    {
        zund::IDocument* Document = nullptr;
        // Sizes by the name of their standard. Keys match exactly, case and spaces included, and
        // the map has no dependable order; within one standard the vector keeps the order given.
        std::unordered_map<std::wstring, std::vector<ConduitSizeInput>> Standards;
    };
    struct WireSizeSettingsInput
    {
        zund::IDocument* Document = nullptr;
        std::unordered_map<std::wstring, std::vector<WireSizeInput>> Standards;
    };
    struct PipeSettingsInput
    {
        zund::IDocument* Document = nullptr;
        std::vector<double> Slopes;
    };
    struct PipeSegmentInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
        std::wstring Description;
        double Roughness = 0;
        std::vector<MepSizeInput> MepSizes;
    };

    // --- types of curves ---

    struct RoutingPreferenceRuleInput
    {
        // The maximum comes before the minimum, which matters for positional braces: {150, 15,
        // part} covers 15 to 150, while {15, 150, part} compiles too and leaves a range that no
        // size fits.
        double MaximumSize = 0;
        double MinimumSize = 0;
        zund::ElementId PartId;
    };
    struct RoutingPreferenceManagerInput
    {
        // Has to be an element that exists already. Inside the input of a curve type, the type is
        // still to be made, so it can't be named here yet.
        zund::IElement* Owner = nullptr;
        // The type needs its namespace because the member has the same name; unqualified, the name
        // would change its meaning within the struct. The empty braces give the value zero,
        // whichever enumerator that is.
        tavo::PreferredJunctionType PreferredJunctionType{};
        // Groups come in no particular order, but the rules within a group stay in the order in
        // which they were added, and duplicates are kept.
        std::unordered_map<RoutingPreferenceRuleGroupType, std::vector<RoutingPreferenceRuleInput>, RoutingPreferenceRuleGroupTypeHash> Rules;
    };
    struct PipeTypeInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
        RoutingPreferenceManagerInput RoutingPreferenceInput;
    };
    struct DuctTypeInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
        // A plain number, unlike the `tavo::SectionType` of `MepProvisionOpeningInput`, so the
        // compiler doesn't check that it is a valid section.
        int32_t SectionType = 0;
        std::vector<double> DuctSpecs;
        RoutingPreferenceManagerInput RoutingPreferenceInput;
    };
    struct CableTrayTypeInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
        // Called `RoutingPreference` here and for conduits, but `RoutingPreferenceInput` for pipes
        // and ducts; a template over all four has to allow for both names.
        RoutingPreferenceManagerInput RoutingPreference;
        CableTrayShape ShapeType{};
    };
    struct ConduitTypeInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
        RoutingPreferenceManagerInput RoutingPreference;
        std::wstring StandardName;
    };
    struct WireTypeInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
        double NeutralMultiplier = 0;
        std::vector<std::wstring> WireSpecs;
        tavo::LightningProtectionGroundingType LightningProtectionGroundingType{};
    };
    struct PipeInsulationTypeInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
    };
    // Has the same members as `PipeInsulationTypeInput` but is a separate type: neither converts
    // to the other, and overloads can tell them apart.
    struct DuctInsulationTypeInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
    };

    // --- curves ---

    // What all straight curves are created from.
    struct MepCurveInput
    {
        // The ids below are to be read in this document. An element from a linked document goes by
        // the id of its proxy here, see `ConnectorUtils::GetIdIn`.
        zund::IDocument* Document = nullptr;
        zund::ElementId TypeId;
        zund::ElementId LevelId;
        zund::ElementCreationOptions CreationOptions{};
        zund::UniIdentity CategoryUid;
        bool StatusFlag = true;
        zund::Vector3d StartPoint;
        zund::Vector3d EndPoint;
        double PositionValue = 0;
        bool PositionFlag = false;
    };
    // The base has no virtual destructor, so this must not be deleted through a pointer to
    // `MepCurveInput`. Passing it by value as the base cuts off the diameters and the slope; pass
    // a reference.
    struct PipeInput : MepCurveInput
    {
        // These two only say which sizes count: pipes for refrigerant have two lines. `IMepSystem::Add` makes the pipe a member.
        zund::ElementId MepSystemId;
        zund::ElementId MepSystemTypeId;
        // Which of the three diameters counts depends on the system given above. All start at 0,
        // so fill in the ones that this system calls for.
        double Diameter = 0;
        double TrachealPipeDiameter = 0;
        double FluidPipeDiameter = 0;
        double Slope = 0;
        // Kept apart from the slope because 0 is a possible slope as well: the number alone can't
        // show whether one was asked for.
        bool UseSlope = false;
    };
    struct DuctInput : MepCurveInput
    {
        double Diameter = 0;
        double Width = 0;
        double Height = 0;
        // Must not run along the curve. For a riser from (0, 0, 0) to (0, 0, 3000) the default is
        // parallel to the axis and doesn't tell how the section is turned; a horizontal direction
        // such as (1, 0, 0) does.
        zund::Vector3d CurveNormal = zund::Vector3d::UnitZ; // what the upper side of the section looks to
        tavo::HorizontalAlignment HorizontalAlignment = tavo::HorizontalAlignment::Centre;
        tavo::VerticalAlignment VerticalAlignment = tavo::VerticalAlignment::Middle;
    };
    struct CableTrayInput : MepCurveInput
    {
        double Width = 0;
        double Height = 0;
        bool HasFireProofCoating = false;
        zund::Vector3d CurveNormal = zund::Vector3d::UnitZ; // what the open side looks to
        tavo::HorizontalAlignment HorizontalAlignment = tavo::HorizontalAlignment::Centre;
        tavo::VerticalAlignment VerticalAlignment = tavo::VerticalAlignment::Middle;
        tavo::CableTrayUsage CableTrayUsage{};
    };
    struct ConduitInput : MepCurveInput
    {
        double Diameter = 0;
        tavo::LayingMode LayingMode{};
    };
    // Not derived from `MepCurveInput`, though many fields recur: code written for that base
    // doesn't accept it, and some names differ, such as `CreationOption` for `CreationOptions`.
    struct CoilPipeInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementId TypeId;
        zund::ElementId AssociatedPlaneId;
        zund::ElementCreationOptions CreationOption{};
        zund::UniIdentity CategoryUid;
        bool StatusFlag = true;
        zund::Vector3d StartPoint;
        zund::Vector3d EndPoint;
        // Mutable so that it can be moved out of an input passed as const. Such an input is used
        // up by one creation: it needs new curves before it can serve again, and must not be
        // shared between threads.
        mutable zund::OwnerPtr<zund::IPolyCurve> PolyCurve;         // the coil pipe takes it over
        mutable std::vector<zund::OwnerPtr<zund::ICurve3d>> Curves; // likewise
        double Offset = 0;
        bool PositionFlag = false;
        double Diameter = 0;
    };
    struct WireInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementCreationOptions CreationOption{};
        zund::UniIdentity CategoryUid;
        uint8_t Status = 1;
        zund::ElementId TypeId;
        zund::ElementId ViewId;
        zund::ElementId TargetViewId;
        tavo::WiringType WiringType = tavo::WiringType::Straight;
        // Borrowed, like `EndConnector`: the connector has to outlive the use of this input. Null
        // stands for an end without a connector.
        IConnector* StartConnector = nullptr;
        std::vector<zund::Vector3d> VertexPoints;
        IConnector* EndConnector = nullptr;
        tavo::LayingMode LayingMode{};
        tavo::FireProtectionType FireProtectionType{};
        tavo::WireUse WireUse = tavo::WireUse::None;
        double CrossSectionalArea = 0;
        std::wstring WireNumber;
        std::wstring WireSpec;
    };
    struct PipeInsulationInput
    {
        zund::IDocument* Document = nullptr;
        // An id rather than a pointer, so the pipe has to be in the document before its insulation
        // is created.
        zund::ElementId PipeId;
        zund::ElementId TypeId;
        double Thickness = 0;
        zund::UniIdentity CategoryUid;
        zund::ElementCreationOptions CreationOption{};
    };
    struct DuctInsulationInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementId DuctId;
        zund::ElementId TypeId;
        double Thickness = 0;
        zund::UniIdentity CategoryUid;
        zund::ElementCreationOptions CreationOption{};
    };

    // --- instances of families ---

    struct MepInstanceInput
    {
        // Lets a `MepSupportHangerInput` be deleted, and recognised by `dynamic_cast`, through
        // this base. It also means that the struct is no aggregate: fields are assigned one by
        // one, not listed in braces. Declaring it suppresses the implicit move as well, so moving
        // an input copies it.
        virtual ~MepInstanceInput() = default;

        zund::IDocument* Document = nullptr;
        zund::ElementId InstanceTypeId;
        zund::ElementId AssociatedPlaneId;
        // A number here, where the other inputs have `zund::ElementCreationOptions`; a value of
        // one isn't simply interchangeable with the other.
        int32_t CreationOption = 0;
        bool CreationFlag = true;
        bool StatusFlag = true;
        zund::UniIdentity CategoryUid;
        zund::Vector3d Position;
        double Offset = 0;
    };
    using PipeFittingInput = MepInstanceInput;
    using DuctFittingInput = MepInstanceInput;
    using CableTrayFittingInput = MepInstanceInput;
    using ConduitFittingInput = MepInstanceInput;
    struct MepSupportHangerInput : MepInstanceInput
    {
        // A set, so a curve that is added twice counts once: inserting the ids 7, 3 and 7 leaves
        // two. They are visited in the order of the ids, not in that of insertion.
        std::set<zund::ElementId> MepCurveIds;
    };
    struct MepProvisionOpeningInput // of old documents
    {
        zund::IDocument* Document = nullptr;
        zund::ElementId AssociatedPlaneId;
        zund::Vector3d Position;
        double Offset = 0;
        zund::ElementCreationOptions CreationOption{};
        // Starts as false, whereas the flag of the same name in `MepInstanceInput` starts as true;
        // keep that in mind when copying code between the two.
        bool CreationFlag = false;
        bool StatusFlag = true;
        zund::UniIdentity CategoryUid;
        tavo::SectionType SectionType{};
        double Length = 0;
        double Diameter = 0;
        double Width = 0;
        double Height = 0;
        // The width has no direction of its own, so it follows from this one and
        // `SectionHeightDirection`, which must not be parallel. With the length along (1, 0, 0)
        // and the height along (0, 0, 1), the width lies along y.
        zund::Vector3d LengthDirection;
        zund::Vector3d SectionHeightDirection;
    };
    struct MepFittingInsulationInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementId HostElementId;
        zund::ElementId TypeId;
        double Thickness = 0;
        zund::UniIdentity CategoryUid;
        zund::ElementCreationOptions CreationOption{};
    };

    // --- systems and connections ---

    struct MepSystemInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementCreationOptions CreationOption{};
        zund::ElementId SystemTypeId;
    };
    struct MepSystemTypeInput
    {
        zund::IDocument* Document = nullptr;
        MEPSystemClassification SystemClassification{};
        std::wstring Name;
        zund::ElementId GraphicsStyleId;
        std::wstring SystemCode;
    };
    struct MepElementJoinInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementId FirstElementId;
        // The default is a real id: a curve's start has 0 and its end 1. Joining the end of one
        // pipe to the start of the next takes 1 here and 0 for the second; a forgotten id can't be
        // told from a start.
        int32_t FirstConnectorId = 0;
        zund::ElementId SecondElementId;
        int32_t SecondConnectorId = 0;
    };
    // Holds just a document, yet as a type of its own it tells which manager is meant, which a
    // bare pointer to a document couldn't.
    struct MepElementJoinManagerInput
    {
        zund::IDocument* Document = nullptr;
    };
    // Has no document of its own, so its ids mean something only together with the document that
    // the caller is working in.
    struct CircuitDataInput
    {
        std::vector<zund::ElementId> WireIds;
        zund::ElementId SubDistributionBoardId;
        zund::ElementId FirstDeviceId;
        double Load = 0;
        tavo::Phase Phase{};
    };

    // --- spaces ---

    struct SpaceInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementId BottomAssociatedPlaneId;
        zund::ElementCreationOptions CreationOption{};
        zund::ElementId BuildingStoreyId;
        bool StatusFlag = true;
        zund::ElementId TopAssociatedPlaneId;
        double Offset = 0;
        double TopOffset = 0;
        zund::Vector3d Position;
        // Stored beside the planes and offsets, and nothing here keeps them in step: whoever
        // changes one has to see to the others.
        double Height = 0;
        SpaceFuctionType SpaceFunction{};
        std::wstring SpaceName;
        // As a number it keeps no leading zeros: 007 becomes 7.
        int32_t SpaceNumber = 0;
        std::wstring SpaceNotes;
        std::vector<zund::ElementId> ReferenceElementIds;
        // Mutable for the same reason as the curves of `CoilPipeInput`, and likewise good for one
        // creation.
        mutable zund::OwnerPtr<zund::IPolyCurve> Profile; // the space takes it over
    };
    struct SpaceSeparatorInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementCreationOptions CreationOption{};
        std::wstring SchemeName;
        zund::ElementId AssociatedPlaneId;
        // Not mutable, unlike the profile of a space: it can't be moved out of a const input, so
        // the input has to be passed as one that may be changed.
        zund::OwnerPtr<zund::ICurve3d> Curve; // the separator takes it over
        bool StatusFlag = true;
    };
    struct ModelSpaceInput
    {
        zund::IDocument* Document = nullptr;
        // Points in plan, without a z; the elevation has to come from `BaseElev`.
        std::vector<zund::Vector2d> PtList;
        double BaseElev = 0;
        double Height = 0;
        double StandardArea = 0;
        zund::ElementCreationOptions CreationOption{};
        std::wstring StrName;
    };
    struct MepSpaceFunctionManagerInput
    {
        zund::IDocument* Document = nullptr;
    };
    struct TimeAssignManagerInput
    {
        zund::IDocument* Document = nullptr;
    };

    // --- texts, axes, views ---

    struct MepAnnotationTextInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementCreationOptions CreationOption{};
        bool StatusFlag = true;
        zund::ElementId ModelViewId;
        zund::ElementId StyleElementId;
        std::wstring CadStyleString;
        zund::ElementId HostElementId;
        zund::ElementId TypeId;
        zund::UniIdentity CategoryUid;
        int32_t HorizontalAnchorPointType = 0;
        int32_t VerticalAnchorPointType = 0;
        int32_t HorizontalAlignmentType = 0;
        int32_t VerticalAlignmentType = 0;
        double TextAreaHeight = 0;
        double TextAreaWidth = 0;
        zund::Vector3d Position;
        bool FrameVisible = false;
        double FrameGap = 0;
        tavo::TextFitType TextFitType{};
        // Starts at 0 and not at 1, so a caller who wants the text at its natural width has to say
        // so.
        double WidthFactor = 0;
        bool IsEnableBackgroundFill = false;
        zund::Color BackgroundFillColor;
        bool IsBackgroundFillTransparency = false;
        bool IsEnableThemeDefaultColor = false;
    };
    struct MepAnnotationTextTypeInput
    {
        zund::IDocument* Document = nullptr;
        std::wstring Name;
    };
    struct CoordinateAxesInput
    {
        zund::IDocument* Document = nullptr;
        bool StatusFlag = true;
        zund::Coordinate3d LocalCoordinate3d;
    };
    struct ProtractorAxisInput
    {
        zund::IDocument* Document = nullptr;
        bool StatusFlag = true;
        zund::Vector3d LocalOriginPoint;
        zund::Vector3d StartDirection;
        zund::Vector3d EndDirection;
        double SmallRadius = 0;
        double NormalRadius = 0;
        double LargeRadius = 0;
        double AngleSpacing = 0;
        double LongLength = 0;
        double ShortLength = 0;
        // Zero, as are the radii, lengths and spacing above, whereas the two axis inputs below
        // start with a scale of 1 and usable sizes. Here the caller has to set them all.
        double Scale = 0;
    };
    struct SingleAxisInput
    {
        zund::IDocument* Document = nullptr;
        bool StatusFlag = true;
        zund::ElementId ParentId;
        zund::Vector3d OriginPoint;
        zund::Vector3d Direction;
        std::wstring Name;
        zund::Color AxisColor = zund::Color::PaleGodenrod;
        double CylinderRadius = 30;
        double CylinderHeight = 1100;
        double CylinderReverseHeight = 250;
        // 30 * 1.618 = 48.54, worked out from the default radius of the cylinder and not from the
        // current one. Raising `CylinderRadius` to 60 leaves the cone at 48.54, narrower than its
        // shaft, unless this is raised too.
        double ConeRadius = 30 * 1.618;
        double ConeHeight = 150;
        double Scale = 1;
    };
    struct SingleArcAxisInput
    {
        zund::IDocument* Document = nullptr;
        bool StatusFlag = true;
        zund::ElementId ParentId;
        zund::Vector3d OriginPoint;
        zund::Vector3d FirstDirection;
        zund::Vector3d SecondDirection;
        std::wstring Name;
        zund::Color AxisColor{0, 0, 0, 255};
        double ArcRadius = 600;
        double ArcSmallRadius = 20;
        double Scale = 1;
    };
    struct MepLinkViewWrapperInput
    {
        zund::IDocument* Document = nullptr;
        zund::ElementId LinkViewProxyId;
        zund::ElementId LinkDocumentElementId;
        zund::ElementId HostModelViewId;
    };
    struct MepViewUnderlayManagerInput
    {
        zund::IDocument* Document = nullptr;
    };
    struct MepGraphicsStyleManagerInput
    {
        zund::IDocument* Document = nullptr;
    };

    using CategoryStyleTuple =
        std::tuple<GraphicsStyleDisplayRule, bool /*visible*/, unsigned char /*fade*/, GraphicsStyleDetailLevel, zund::ElementId /*style*/>;
    using SystemTypeStyleTuple = std::tuple<bool /*visible*/, unsigned char /*fade*/, GraphicsStyleDetailLevel, zund::ElementId /*style*/>;
    // The two tuples are read by position, and the one for system types lacks the display rule, so
    // its indices are one lower: visibility is at 1 for categories but at 0 for system types, fade
    // at 2 and 1. Mixing them up can still compile, as bool and unsigned char convert into each
    // other.
    struct MepViewGraphicsStyleCreationData
    {
        zund::IDocument* Document = nullptr;
        zund::ElementId ModelViewId;
        // One style for each category. Look up with `find`: the brackets add a missing key with a
        // zeroed tuple, whose visibility is false, so merely asking would enter the category as
        // hidden.
        std::map<zund::UniIdentity, CategoryStyleTuple> CategoryStyles;
        // The brackets do the same here. Fade is an unsigned char in both maps, from 0 to 255; a
        // computed 256 would wrap to 0.
        std::map<zund::ElementId, SystemTypeStyleTuple> SystemTypeStyles;
    };
} // namespace tavo
