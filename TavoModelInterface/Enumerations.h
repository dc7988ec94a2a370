// The enumerations of the product. They are stored as numbers: a value never changes, and one without a name is kept.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>

namespace tavo
{
    // --- connectors ---
    enum class ConnectorType : int32_t
    {
        Invalid = -1,
        // The connector id tells which end it is: FollowingMoves uses it as the index of the end
        // point, 0 for the start and 1 for the end.
        End = 0,
        // Lies along a curve, between its ends. When the curve is stretched such a connector has a
        // place of its own to keep.
        Curve = 1
    };
    // These numbers aren't those of MEPDisciplineId: Electrical is 1 here and 3 there, though
    // Piping is 2 in both. Going from one to the other needs a mapping, not a cast.
    enum class ConnectorDomain : int32_t
    {
        Invalid = -1,
        Duct = 0,
        Electrical = 1,
        Piping = 2,
        CableTray = 3,
        Conduit = 4
    };
    enum class SectionType : int32_t
    {
        Invalid = -1,
        Round = 0,
        Rectangular = 1,
        Oval = 2
    };
    enum class FlowDirectionType : int32_t
    {
        Default = 0
    };

    // --- curves ---
    enum class HorizontalAlignment : int32_t // any other value counts as centred
    {
        // Zero is Left, not the centred fallback, so a value that was merely zero-initialised
        // aligns to the left.
        Left = 0,
        Centre = 1,
        Right = 2
    };
    enum class VerticalAlignment : int32_t // likewise
    {
        Top = 0,
        Middle = 1,
        Bottom = 2
    };
    enum class SectionAlignment : int32_t // of old documents
    {
        MiddleCentre = 0,
        // Counts on from 0, so TopLeft is 1 and BottomRight 8. The centre comes first and is left
        // out of its row: MiddleLeft is 4 and MiddleRight 5. A name put in between would shift the
        // stored values after it.
        TopLeft,
        TopCentre,
        TopRight,
        MiddleLeft,
        MiddleRight,
        BottomLeft,
        BottomCentre,
        BottomRight
    };
    enum class MepCurveSimplifyEnum : int32_t // which ends are connected
    {
        Unset = -1,
        NoEnd = 0,
        StartOnly = 1,
        EndOnly = 2,
        // The values combine as bits: StartOnly 1 and EndOnly 2 give 3. Unset, as -1, has all bits
        // set, so it must be ruled out before a bit is tested.
        BothEnds = 3
    };
    enum class CableTrayShape : int32_t
    {
        None = -1,
        Channel = 0,
        Ladder = 1
    };
    enum class CableTrayUsage : int32_t
    {
        Default = 0
    };
    enum class LayingMode : int32_t
    {
        Default = 0
    };

    // --- fittings ---
    enum class FittingPartType : int32_t
    {
        NotSet = -1,
        Elbow = 0,
        Transition = 1,
        Tee = 2,
        Tap = 3,
        Cross = 4,
        Cap = 5,
        Trap = 6,
        // Stands apart from the plain shapes 0 to 6, so a range test over those misses it.
        Union = 100,
        FirstSpecial = 101, // nothing sizes or places these two
        SecondSpecial = 102,
        Wye = 103,
        Unzoomed = 300, // drawn in its own size always
        // Cable trays with a channel; those with a ladder 1000 higher.
        ChannelHorizontalElbow = 1000,
        ChannelVerticalInsideElbow = 1001,
        ChannelCross = 1002,
        ChannelTee = 1003,
        ChannelTransition = 1004,
        ChannelUnion = 1005,
        // 1006 and 1007 have no name here, nor have 2006 and 2007 among the ladders.
        ChannelVerticalDownTee = 1008,
        ChannelVerticalOutsideElbow = 1009,
        ChannelVerticalUpTee = 1010,
        // For instance ChannelTee 1003 and LadderTee 2003. A new channel shape needs its ladder
        // value at the same distance, and both need a place in the lists of FittingPartTypeUtils.
        LadderHorizontalElbow = 2000,
        LadderVerticalInsideElbow = 2001,
        LadderCross = 2002,
        LadderTee = 2003,
        LadderTransition = 2004,
        LadderUnion = 2005,
        LadderVerticalDownTee = 2008,
        LadderVerticalOutsideElbow = 2009,
        LadderVerticalUpTee = 2010
    };
    // Not the numbers of FittingPartType, where Tee is 2 and Tap 3.
    enum class PreferredJunctionType : int32_t
    {
        Tee = 0,
        Tap = 1
    };
    enum class RoutingPreferenceRuleGroupType : int32_t
    {
        Invalid = -1,
        Segments = 0,
        Elbows = 1, // of cable trays the horizontal ones
        Junctions = 2,
        Crosses = 3,
        Transitions = 4,
        Caps = 5,
        // The numbers from 6 to 20 have no name, so the groups can't be walked by counting from
        // Segments to Unions.
        VerticalInsideBends = 21,
        VerticalOutsideBends = 22,
        VerticalLateralJunctions = 23,
        VerticalLeftLateralElbows = 24,
        VerticalRightLateralElbows = 25,
        VerticalDownwardJunctions = 26,
        VerticalUpwardJunctions = 27,
        Unions = 28
    };
    // Lets the group type serve as the key of an unordered container. It hashes the underlying
    // number, so values without a name work, too.
    struct RoutingPreferenceRuleGroupTypeHash
    {
        size_t operator()(RoutingPreferenceRuleGroupType type) const { return std::hash<int32_t>()(static_cast<int32_t>(type)); }
    };

    // --- systems ---
    enum class MEPDisciplineId : int32_t
    {
        None = 0,
        Mechanical = 1,
        Piping = 2,
        Electrical = 3
    };
    // 1 to 14 belong to the first discipline, 21 to 40 to the second, 41 to 60 to the third.
    enum class MEPSystemClassification : int32_t
    {
        // None is -1 here but 0 in MEPDisciplineId, so a zero is not None but a value without a
        // name.
        None = -1,
        SupplyAir = 1,
        ReturnAir = 2,
        ExhaustAir = 3,
        FreshAir = 4,
        SmokeExhaust = 5,
        FireMakeupAir = 6,
        PressurizedAir = 7,
        DustRemoval = 8,
        KitchenExhaust = 9,
        OtherMechanical = 10,
        // The two HVAC water systems count to the first discipline although water runs in them:
        // the range decides, not the medium.
        HvacWaterFlow = 11,
        HvacWaterReturn = 12,
        Refrigerant = 13,
        Condensate = 14,
        // 15 to 20 have no name and lie in none of the three ranges.
        WaterSupply = 21,
        HotWater = 22,
        HotWaterReturn = 23,
        ReclaimedWater = 24,
        Sewage = 25,
        WasteWater = 26,
        RainWater = 27,
        Vent = 28,
        FireHydrant = 29,
        Sprinkler = 30,
        GasExtinguishing = 31,
        FireMonitor = 32,
        WaterCurtain = 33,
        CirculatingWater = 34,
        FuelGas = 35,
        PressurizedSewage = 36,
        PressurizedWasteWater = 37,
        SiphonicRainWater = 38,
        DrinkingWater = 39,
        OtherPiping = 40,
        Lighting = 41,
        EmergencyLighting = 42,
        Power = 43,
        Sockets = 44,
        AirConditioningPower = 45,
        FireFightingPower = 46,
        FireAlarm = 47,
        FireBroadcast = 48,
        StructuredCabling = 49,
        Security = 50,
        CableTelevision = 51,
        BuildingAutomation = 52,
        ParkingManagement = 53,
        PublicAddress = 54,
        Telephone = 55,
        ComputerNetwork = 56,
        LightningProtection = 57,
        Grounding = 58,
        EquipotentialBonding = 59,
        OtherElectrical = 60
    };
    enum class FlowConversionMode : int32_t
    {
        Default = 0
    };
    enum class AscendDescentSymbol : int32_t
    {
        Circle = 0,
        CircleWithThreeQuarterBend = 1,
        CircleWithBend = 2
    };
    // Shares only the 0 for Circle with AscendDescentSymbol; 1 and 2 mean other drawings there.
    enum class AscendDescentTSymbol : int32_t
    {
        Circle = 0,
        TWithSemicircle = 1,
        TWithCircle = 2
    };

    // --- electricity ---
    enum class WireNum : int32_t
    {
        N1 = 0,
        N2,
        N3,
        N4,
        N5,
        // From here on the value no longer follows the digit in the name: N5 is 4, N4Plus1 is 5,
        // N3Plus2 is 6 and N6 is 7. A count of wires can't be had by adding 1.
        N4Plus1,
        N3Plus2,
        N6,
        N7,
        N8
    };
    enum class WiringType : int32_t
    {
        Arc = 0,
        Straight = 1
    };
    enum class WireUse : int32_t
    {
        None = -1,
        // LightningProtection is 5 and Grounding 6 here, but 1 and 2 in
        // LightningProtectionGroundingType, so the two enumerations can't be cast into each other.
        LightningProtection = 5,
        Grounding = 6
    };
    enum class LightningProtectionGroundingType : int32_t
    {
        None = 0,
        LightningProtection = 1,
        Grounding = 2
    };
    enum class FireProtectionType : int32_t
    {
        Default = 0
    };
    enum class SwitchType : int32_t
    {
        Invalid = -1,
        // Zero is a real size; having none is 10, and Invalid is -1.
        Size4A3P = 0,
        NoSize = 10
    };
    enum class Phase : int32_t
    {
        Default = 0
    };
    enum class ChannelType : int32_t
    {
        Default = 0
    };

    // --- spaces and texts ---
    enum class SpaceStatus : int32_t
    {
        NotComputed = 0,
        Found = 1,
        NotFound = 2
    };
    enum class SpaceFuctionType : int32_t
    {
        Default = 0
    };
    enum class TextFitType : int32_t // any other value wraps
    {
        NoWrap = 0
    };

    // --- display ---
    enum class DigitGroupingType : int32_t
    {
        None = -1,
        Thousands = 0,   // 1,234,567
        TenThousands = 1 // 123,4567
    };
    enum class DisplayPickFilterTreeType : int32_t
    {
        Invalid = -1,
        CategoryTree = 0,
        SystemTypeTree = 1
    };
    enum class GraphicsStyleDisplayRule : int32_t
    {
        Default = 0,
        BySystemType = 1
    };
    enum class GraphicsStyleDetailLevel : int32_t
    {
        // Unlike the other enumerations whose Default is 0, this one has -1, so a zero-initialised
        // value isn't the default.
        Default = -1
    };
    enum class MepLinkViewDisplayOption : int32_t
    {
        NoEntry = -1,
        Option0 = 0,
        // The default is 1, not 0: a zero-initialised value means Option0.
        Default = 1
    };
    enum class MepLinkViewTabOption : int32_t
    {
        Tab0 = 0,
        Tab1,
        Tab2
    };
} // namespace tavo
