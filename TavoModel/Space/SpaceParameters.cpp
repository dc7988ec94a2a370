/*
 * Exposes a space's data as element parameters. A constant table ties each native parameter to the
 * functions that read and write it on Space, and the customizer goes through that table and
 * decides what may be edited. The group behavior sorts the parameters it is given, native or not,
 * into a fixed layout. The validator judges a proposed height, level or offset by putting it in
 * place of the present value and leaving the others as the element's position has them. Parameters
 * are matched by definition uid in the layout, the editing rules and the validator alike.
 */
#include "TavoModel/Space/SpaceParameters.h"

#include <algorithm>

#include "RukView/ILevel.h"
#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModel/Space/Space.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(SpaceParametersCustomizer)
    ZUND_REGISTER_CLASS(SpaceParameterGroupBehavior)
    ZUND_REGISTER_CLASS(SpaceHeightParameterValidator)
    ZUND_REGISTER_CLASS(SpaceParameterValidatorCustomizedOverride)

    namespace
    {
        using Value = OwnerPtr<IParameter>;
        using enum ParameterStorageType;
        constexpr auto Process3 = ParameterProcessType::Type3;

        // Builds the parameter itself instead of going through ReadValue; the result tells whether
        // the parameter took the string.
        bool ReadUseType(const Space& space, Value& value)
        {
            value = IParameter::CreateParameter(space.GetDocument(), Text, {}, GetParamDef_SpaceUseTypeParameter()->GetUid(), Process3);
            return value->SetValueAsString(space.GetSpaceFunctionTypeName());
        }

        // For values that shape the body. The body is redrawn only after the setter took the
        // value, so a refused one, such as an offset that leaves no height, keeps the old drawing.
        // The comma makes the result true once the drawing was started, whatever came of it.
        template <auto Set>
        bool WriteAndDraw(Space& space, const IParameter& value)
        {
            return WriteValue<Set>(space, value) && (space.RegenGRep(), true);
        }

        // The name has a regeneration id of its own, which must be marked after the change so that
        // what depends on the name follows. The setter returns nothing, so the write counts as
        // done.
        bool WriteName(Space& space, const IParameter& value)
        {
            space.SetSpaceName(value.GetValueAsString());
            space.MarkSpaceNameRdId();
            space.RegenGRep();
            return true;
        }

        // Rows that change the geometry write through WriteAndDraw, while number, function and use
        // names are only stored. Levels and offsets carry IsGivenByPosition in the reader's place.
        // Area, perimeter and volume are measured from the drawn body, so they have no writer and
        // their flag is false. A new editable row may also need an entry in IsPresetParameter and
        // a place in GetGroups.
        constexpr NativeParameter<Space> s_Rows[] = {
            {GetParamDef_ElementAssociatedLevelBuiltInParameter, ParameterStorageType::ElementId, Process3, true, IsGivenByPosition,
             WriteAndDraw<&Space::SetAssociatedPlaneId>},
            {GetParamDef_BottomOffsetBuiltInParameter, Double, Process3, true, IsGivenByPosition, WriteAndDraw<&Space::SetOffset>},
            {GetParamDef_TopAssociatedLevelBuiltInParameter, ParameterStorageType::ElementId, Process3, true, IsGivenByPosition,
             WriteAndDraw<&Space::SetTopAssociatedPlaneId>},
            {GetParamDef_TopOffsetBuiltInParameter, Double, Process3, true, IsGivenByPosition, WriteAndDraw<&Space::SetTopOffset>},
            {GetParamDef_SpaceHeightParameter, Double, Process3, true, ReadValue<&Space::GetHeight>, WriteAndDraw<&Space::SetHeight>},
            {GetParamDef_AreaParameter, Double, Process3, false, ReadValue<&Space::GetArea>, nullptr},
            {GetParamDef_PerimeterParameter, Double, Process3, false, ReadValue<&Space::GetPerimeter>, nullptr},
            {GetParamDef_VolumeParameter, Double, Process3, false, ReadValue<&Space::GetVolume>, nullptr},
            {GetParamDef_SpaceNameParameter, Text, Process3, true, ReadValue<&Space::GetSpaceName>, WriteName},
            {GetParamDef_SpaceNumberParameter, Integer, Process3, true, ReadValue<&Space::GetSpaceNumber>, WriteValue<&Space::SetSpaceNumber>},
            {GetParamDef_SpaceFunctionParameter, Integer, Process3, true, ReadValue<&Space::GetSpaceFunction>, WriteValue<&Space::SetSpaceFunction>},
            {GetParamDef_SpaceUseNameParameter, Text2, Process3, true, ReadValue<&Space::GetSpaceFunctionName>, WriteValue<&Space::SetSpaceFunctionName>},
            {GetParamDef_SpaceUseTypeParameter, Text, Process3, true, ReadUseType, WriteValue<&Space::SetSpaceFunctionTypeName>},
        };
        constexpr NativeParameterTable<Space> s_Parameters(s_Rows);

        using Definition = const IParameterDefinition* (*)();
        // Calls the definitions one after the other until one matches. Each function in the list
        // must return a definition, as its result is used without a test for null.
        bool IsOneOf(const UniIdentity& uid, std::initializer_list<Definition> definitions)
        {
            return std::ranges::any_of(definitions, [&](Definition definition) { return definition()->GetUid() == uid; });
        }

        // One heading of the layout. The order of the places is the order of the parameters under
        // it.
        struct Group
        {
            const wchar_t* Name;
            std::vector<Definition> Places; // null: nothing is shown there
        };
        // Built once, on the first call, and holding only function pointers, so no definition is
        // fetched until a place is compared. The order matters: AdjustParameterGroup treats the
        // last place of the last group as optional, so a group added at the end, or a place added
        // after the winter humidity load, would change which one is dropped.
        const std::vector<Group>& GetGroups()
        {
            static const std::vector<Group> groups{
                {L"定位信息",
                 {GetParamDef_SpaceHeightParameter, GetParamDef_ElementAssociatedLevelBuiltInParameter, GetParamDef_BottomOffsetBuiltInParameter,
                  GetParamDef_TopAssociatedLevelBuiltInParameter, GetParamDef_TopOffsetBuiltInParameter}},
                {L"标识信息",
                 {GetParamDef_SpaceNameParameter, GetParamDef_SpaceNumberParameter, GetParamDef_SpaceUseNameParameter, GetParamDef_IsShaftParameter,
                  GetParamDef_ConditionTypeParameter, GetParamDef_RoomNameParameter, GetParamDef_RoomIDParameter, GetParamDef_RoomFunctionParameter,
                  GetParamDef_ZoneParameter, nullptr, nullptr, nullptr}},
                {L"尺寸标注", {GetParamDef_AreaParameter, GetParamDef_PerimeterParameter, GetParamDef_VolumeParameter, nullptr, nullptr, nullptr, nullptr}},
                {L"电气-照明",
                 {GetParamDef_CeilingReflectanceCoefficientParameter, GetParamDef_WallReflectionCoefficientParameter,
                  GetParamDef_GroundReflectionCoefficientParameter, nullptr, GetParamDef_SpacePowerDensityStandardParameter,
                  GetParamDef_ActualIlluminationParameter, GetParamDef_ActualPowerDensityParameter, nullptr}},
                {L"电气-负荷",
                 {GetParamDef_SpaceLoadStandardParameter, GetParamDef_LightingLoadStandardParameter, GetParamDef_ActualSpaceLoadParameter,
                  GetParamDef_ActualLightingLoadParameter, nullptr}},
                {L"电气-火灾", {GetParamDef_DetectionTypeParameter, nullptr}},
                {L"夏季空调负荷",
                 {GetParamDef_SummerCoolingLoadFTParameter, GetParamDef_SummerCoolingLoadFSParameter, GetParamDef_SummerCoolingLoadFLParameter,
                  GetParamDef_SummerIndoorCoolingLoadTParameter, GetParamDef_SummerIndoorCoolingLoadSParameter, GetParamDef_SummerIndoorCoolingLoadLParameter,
                  GetParamDef_SummerIndoorHumidityLoadParameter, GetParamDef_SummerFreshAirCoolingLoadParameter,
                  GetParamDef_SummerFreshAirCoolingLoadSParameter, GetParamDef_SummerFreshAirCoolingLoadLParameter,
                  GetParamDef_SummerIndoorCoolingLoadIndicatorsParameter, GetParamDef_SummerIndoorHumidityLoadIndicatorsParameter,
                  GetParamDef_SummerHumidityLoadFParameter}},
                {L"冬季空调负荷",
                 {GetParamDef_WinterHeatLoadFTParameter, GetParamDef_WinterHeatLoadFSParameter, GetParamDef_WinterHeatLoadFLParameter,
                  GetParamDef_WinterInDoorHeatLoadTParameter, GetParamDef_WinterInDoorHeatLoadSParameter, GetParamDef_WinterInDoorHeatLoadLParameter,
                  GetParamDef_WinterIndoorHumidityLoadParameter, GetParamDef_WinterFreshAirHeatLoadParameter, GetParamDef_WinterFreshAirHeatLoadSParameter,
                  GetParamDef_WinterFreshAirHeatLoadLParameter, GetParamDef_WinterIndoorHeatingLoadIndicatorsParameter,
                  GetParamDef_WinterHumidityLoadFParameter}},
            };
            return groups;
        }

        // Puts a copy of the parameter into each place that names its definition. Both lists are
        // walked with the same indices, so adjusted must still have the exact shape of GetGroups.
        // A parameter without a place drops out of the result, as the space function and the use
        // type do; of two with the same uid the later one stays.
        void Place(const IParameter& parameter, std::vector<ParameterGroup>& adjusted)
        {
            const UniIdentity uid = parameter.GetParameterDefinitionUid();
            for (size_t group = 0; group < adjusted.size(); ++group)
                for (size_t place = 0; place < adjusted[group].second.size(); ++place)
                    if (const Definition definition = GetGroups()[group].Places[place]; definition && definition()->GetUid() == uid)
                        adjusted[group].second[place] = parameter.Clone();
        }
    } // namespace

    // --- customizer ---

    IDocument* SpaceParametersCustomizer::GetDocument() const
    {
        // The cast gives both branches of the conditional a common type; the warning yields null.
        return m_pOwnerElement ? m_pOwnerElement->GetDocument() : static_cast<IDocument*>(Warn(L"m_pOwnerElement为空"));
    }

    OwnerPtr<IParameter> SpaceParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        const Space* const space = FindObjectOn<Space>(m_pOwnerElement);
        // Null when the element carries no space.
        return space ? s_Parameters.Read(*space, GetDocument(), definitionId) : nullptr;
    }

    bool SpaceParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        if (!parameter)
            return Warn(L"param is null.");
        // Cleared first, so that a text left from an earlier call isn't taken for the outcome of
        // this one. The pointer may be null.
        if (error)
            error->clear();
        Space* const space = FindObjectOn<Space>(m_pOwnerElement);
        if (!space)
            return false;
        // Marked before the write, and therefore also when the table then refuses the value.
        space->MarkIndependentParameterUpdateRdId();
        return s_Parameters.Write(*space, *parameter, error);
    }

    void SpaceParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"pParamDefUids为空"));
        if (const Space* const space = FindObjectOn<Space>(m_pOwnerElement))
            s_Parameters.Report(*space, *definitionIds);
    }

    // The rules are asked in order and the first that applies decides: fixed parameters, then
    // those that hang on shaft and condition type, and last the status of the element for all the
    // rest.
    bool SpaceParametersCustomizer::IsParameterModifiable(int definitionId) const
    {
        if (!FindObjectOn<Space>(m_pOwnerElement))
            return false;
        const UniIdentity uid = IParameterDefinitionLibrary::GetUidOfId(definitionId);
        // Not editable in any state of the element. The first three are results of the geometry
        // and have no writer in the table either.
        if (IsOneOf(uid, {GetParamDef_AreaParameter, GetParamDef_PerimeterParameter, GetParamDef_VolumeParameter, GetParamDef_ZoneParameter}))
            return false;
        const IElementParameters* const pElementParameters = m_pOwnerElement->GetElementParameters();
        if (!pElementParameters)
            return Warn(L"pElementParameters为空");
        // Goes through the element's parameters and not the table, since shaft and condition type
        // have no rows there.
        const auto read = [&](Definition definition) { return pElementParameters->GetParameterByUid(definition()->GetUid()); };
        const bool isActual = IsOneOf(uid, {GetParamDef_ActualIlluminationParameter, GetParamDef_ActualPowerDensityParameter,
                                            GetParamDef_ActualSpaceLoadParameter, GetParamDef_ActualLightingLoadParameter});
        // A shaft locks the condition type and the four actual values. Otherwise the condition
        // type can be changed, and the actual values only while it is 1: with 2 they are locked,
        // but the condition type itself stays open so that it can be set back.
        if (isActual || IsOneOf(uid, {GetParamDef_ConditionTypeParameter}))
        {
            // A missing or invalid shaft parameter counts as no shaft, whereas a missing condition
            // type below locks the actual values.
            if (const Value isShaft = read(GetParamDef_IsShaftParameter); IParameter::IsValidParameter(isShaft) && isShaft->GetValueAsBool())
                return false;
            const Value condition = read(GetParamDef_ConditionTypeParameter);
            return !isActual || (IParameter::IsValidParameter(condition) && condition->GetValueAsInt() == 1);
        }
        const IElementStatus* const status = m_pOwnerElement->GetElementStatus();
        // Without a status the answer is no, with a warning.
        return status ? status->IsModifiable() : static_cast<bool>(Warn(L"无法获取状态集"));
    }

    // These are the rows of the table without the three measures and the space number. The list is
    // kept by hand, so a new row isn't preset until it is entered here.
    bool SpaceParametersCustomizer::IsPresetParameter(const UniIdentity& definitionUid) const
    {
        return IsOneOf(definitionUid, {GetParamDef_ElementAssociatedLevelBuiltInParameter, GetParamDef_BottomOffsetBuiltInParameter,
                                       GetParamDef_TopAssociatedLevelBuiltInParameter, GetParamDef_TopOffsetBuiltInParameter, GetParamDef_SpaceHeightParameter,
                                       GetParamDef_SpaceNameParameter, GetParamDef_SpaceFunctionParameter, GetParamDef_SpaceUseNameParameter,
                                       GetParamDef_SpaceUseTypeParameter});
    }

    void SpaceParametersCustomizer::FilterParameterValues(const UniIdentity& definitionUid, std::vector<OwnerPtr<IParameterValueStorage>>& values) const
    {
        // Only the upper level gets this extra choice. Validate lets the invalid id pass for it
        // and then compares no heights, but refuses it for the lower level.
        if (IsOneOf(definitionUid, {GetParamDef_TopAssociatedLevelBuiltInParameter}))
            values.push_back(IParameterValueElementId::Create(ElementId::InvalidID)); // no upper level
    }

    // --- groups ---

    void SpaceParameterGroupBehavior::AdjustParameterGroup(const std::vector<ParameterGroup>& groups, std::vector<ParameterGroup>& adjusted) const
    {
        // Every group starts with all its places null, which gives Place the matching shape it
        // relies on. Places that nothing fills stay null and show as empty.
        adjusted.clear();
        for (const Group& group : GetGroups())
            adjusted.emplace_back(group.Name, std::vector<OwnerPtr<IParameter>>(group.Places.size()));
        // How the parameters were grouped on arrival has no influence; only their definitions
        // decide where they go.
        for (const ParameterGroup& group : groups)
            for (const OwnerPtr<IParameter>& parameter : group.second)
            {
                if (parameter)
                    Place(*parameter, adjusted);
                else
                    Warn(L"parameter为空");
            }
        // Must come after the placing, since only then is it known whether the place was filled.
        // Without that load the winter group shrinks from 12 places to 11; empty places elsewhere
        // are kept.
        if (std::vector<OwnerPtr<IParameter>>& winter = adjusted.back().second; !winter.back())
            winter.pop_back(); // the humidity load has a place only when there is one
    }

    // --- validation ---

    bool SpaceHeightParameterValidator::Validate(const IParameter* newValue, const IElement* element, std::wstring* message) const
    {
        // Refuses with a warning only; the message stays untouched, as it does when the planes are
        // missing.
        if (!newValue || !element)
            return Warn(L"传入参数存在空值");
        const UniIdentity uid = newValue->GetParameterDefinitionUid();
        // Settled before the position is looked up, because the range of a height depends on no
        // level.
        if (IsOneOf(uid, {GetParamDef_SpaceHeightParameter}))
            return ValidateHeight(newValue->GetValueAsDouble(), message);
        const IElementPosition* const position = element->GetElementPosition();
        const auto* const planes = position ? ObjectCast<IPositionTwoAssociatedPlanes>(position->GetPositionAssociatedPlane()) : nullptr;
        if (!planes)
            return Warn(L"无法获取底部偏移");

        // Present state of the room, of which exactly one value is replaced below by the proposed
        // one. The top elevation stays empty when there is no upper level, which later switches
        // off the comparison of top and bottom.
        double bottomElevation = planes->GetBottomPlaneElevation();
        std::optional<double> topElevation;
        if (planes->GetTopAssociatedPlaneId().IsValid())
            topElevation = planes->GetTopPlaneElevation();
        double bottomOffset = planes->GetOffset();
        double topOffset = planes->GetTopOffset();

        const bool isTopLevel = IsOneOf(uid, {GetParamDef_TopAssociatedLevelBuiltInParameter});
        const bool isBottomOffset = IsOneOf(uid, {GetParamDef_BottomOffsetBuiltInParameter});
        if (isTopLevel || IsOneOf(uid, {GetParamDef_ElementAssociatedLevelBuiltInParameter, GetParamDef_BottomAssociatedLevelBuiltInParameter}))
        {
            // The qualified name is needed: using enum above brings in an enumerator ElementId,
            // which the bare name would find here.
            const zund::ElementId id = newValue->GetValueAsElementId();
            const ruk::ILevel* const level = ruk::LevelUtils::GetLevelById(element->GetDocument(), id);
            // A lower level must exist. For the upper one the invalid id is a valid choice,
            // meaning none, but a valid id that leads to no level is refused as well.
            if (!level && (!isTopLevel || id.IsValid()))
            {
                if (message)
                    *message = isTopLevel ? L"必须提供大于0的高度或者有效顶部关联平面" : L"必须提供底部关联平面";
                return false;
            }
            // Choosing no upper level also removes the old elevation, so that the offsets aren't
            // judged against a level that is being given up.
            if (!isTopLevel)
                bottomElevation = level->GetElevation();
            else if (level)
                topElevation = level->GetElevation();
            else
                topElevation.reset();
        }
        else if (isBottomOffset)
            bottomOffset = newValue->GetValueAsDouble();
        else if (IsOneOf(uid, {GetParamDef_TopOffsetBuiltInParameter}))
            topOffset = newValue->GetValueAsDouble();
        else
            return true;
        // With levels at 0 and 3000 and a bottom offset of 500, a new top offset of -2000 puts the
        // top at 1000 and passes; -2500 puts it at 500, level with the floor, and is refused. A
        // changed level is judged in the same way, with the present offsets.
        return ValidateOffset(bottomElevation, topElevation, bottomOffset, topOffset, message, isBottomOffset);
    }

    // Both ends are excluded, with a tolerance: 0 and 1000000 fail, and so does a height that
    // differs from them by no more than the tolerance. The message is optional here.
    bool SpaceHeightParameterValidator::ValidateHeight(double height, std::wstring* message)
    {
        constexpr double eps = Constants::DOUBLE_EPS;
        if (MathUtils::IsGreaterThan(height, 0, eps) && MathUtils::IsLessThan(height, 1000000, eps))
            return true;
        if (message)
            *message = L"请输入(0, 1000000)内的高度值。\n点击确定后撤销修改。";
        return false;
    }

    // Tests the range of one offset, then whether any height is left between bottom and top. When
    // a level was changed it is the top offset whose range is tested.
    bool SpaceHeightParameterValidator::ValidateOffset(double bottomElevation, std::optional<double> topElevation, double bottomOffset, double topOffset,
                                                       std::wstring* message, bool isBottomOffsetTested)
    {
        constexpr double eps = Constants::DOUBLE_EPS;
        // Unlike in ValidateHeight the message is required: without it the answer is no before any
        // value is looked at.
        if (!message)
            return Warn(L"pErrorMessage为空");
        const double tested = isBottomOffsetTested ? bottomOffset : topOffset;
        // The lower end is included and the upper one is not: -1000000 passes, 1000000 fails.
        if (MathUtils::IsGreaterThan(-1000000, tested, eps) || !MathUtils::IsGreaterThan(1000000, tested, eps))
        {
            *message = L"请输入[-1000000, 1000000)内的偏移量。";
            return false;
        }
        // Without an upper level the height doesn't follow from the offsets, so the range alone
        // decides. Otherwise the top must lie above the bottom by more than the tolerance; equal
        // heights fail.
        if (!topElevation || MathUtils::IsGreaterThan(*topElevation + topOffset, bottomElevation + bottomOffset, eps))
            return true;
        *message = L"空间体高度值应为正，请重新设置偏移量参数。\n点击确定后撤销修改。";
        return false;
    }
} // namespace tavo
