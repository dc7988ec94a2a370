/*
 * Supplies the parameters of a fitting: which ones it has, their values, whether they can be
 * changed and how they are grouped. The table s_Rows is the centre of it, tying a definition to
 * the functions that read and write it. The customizer looks an id up there first and leaves those
 * it does not find to the family or the position. The family parameters bound to the connectors'
 * sections are collected by one helper, which serves both the report of definitions and the
 * grouping. The values are worked out from the connectors, the position, the insulation and the
 * system when they are asked for.
 */
#include <algorithm>

#include "TavoModel/MepElement/MepSystemParameters.h"
#include "TavoModel/PipingFitting/MepFittingComponents.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/IMepFittingInsulation.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUtils.h"
#include "TavoModelInterface/TavoParameterGroupUtils.h"
#include "ZundFoundation/Text.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepFittingParametersCustomizer)
    ZUND_REGISTER_CLASS(MepFittingParameterGroupBehavior)

    namespace
    {
        using Converter = TavoAndZundElementConverter;
        using Value = OwnerPtr<IParameter>;
        using enum ParameterStorageType;
        constexpr auto Process3 = ParameterProcessType::Type3;
        constexpr auto Process4 = ParameterProcessType::Type4;
        constexpr const wchar_t* DimensionGroup = L"尺寸标注";

        // The family parameters that drive the sections, one after the other for each connector.
        std::vector<UniIdentity> GetBoundParameterUids(const IMepInstance& instance)
        {
            // For a round connector followed by a rectangular one the order is diameter, angle,
            // width, height, angle. A parameter that drives two connectors appears twice.
            std::vector<UniIdentity> uids;
            const IConnectorManager* const pConnectorManager = instance.GetConnectorManager();
            // Warn stands in for the result on failure: an empty list here, false or null in the
            // functions that return those.
            if (!pConnectorManager)
                return Warn(L"pConnectorManager为空");
            for (const OwnerPtr<IConnector>& connector : pConnectorManager->GetConnectors())
            {
                const OwnerPtr<ISectionData> opFittingSectionData = connector ? connector->GetSectionData() : nullptr;
                if (!opFittingSectionData)
                {
                    // A connector without section data is passed over, and the others still count.
                    // ReadSize, in contrast, gives up at the first such connector.
                    Warn(connector ? L"opFittingSectionData为空" : L"connector为空");
                    continue;
                }
                if (opFittingSectionData->GetSectionType() == SectionType::Round)
                    uids.push_back(opFittingSectionData->GetDiameterOrRadiusBindingParameterUid());
                if (opFittingSectionData->GetSectionType() == SectionType::Rectangular)
                    uids.insert(uids.end(), {opFittingSectionData->GetWidthBindingParameterUid(), opFittingSectionData->GetHeightBindingParameterUid()});
                // Added for every section type, so a section that is neither round nor rectangular
                // contributes its angle alone.
                uids.push_back(opFittingSectionData->GetAngleBindingParameterUid());
            }
            // A size that the family leaves unbound has an invalid uid. Dropping these here spares
            // the callers the test.
            std::erase_if(uids, [](const UniIdentity& uid) { return !uid.IsValid(); });
            return uids;
        }

        // A bound size of the family, as a text; empty when the family lacks it.
        std::wstring GetSizeText(const IElementParameters& parameters, const UniIdentity& uid, double factor = 1)
        {
            // An unbound size is not looked up at all; it ends as an empty text, just like one
            // whose parameter turns out to be invalid.
            const OwnerPtr<IParameter> parameter = uid.IsValid() ? parameters.GetParameterByUid(uid) : nullptr;
            return IParameter::IsValidParameter(parameter) ? StringUtil::ToWString(parameter->GetValueAsDouble() * factor, 1) : std::wstring();
        }

        std::wstring GetSectionText(const IElementParameters& parameters, const ISectionData& section)
        {
            if (section.GetSectionType() == SectionType::Round)
            {
                // A family may bind the radius instead of the diameter. A bound radius of 50 is
                // doubled and shown as a diameter of 100.
                const std::wstring diameter = GetSizeText(parameters, section.GetDiameterOrRadiusBindingParameterUid(), section.IsUseRadiusUid() ? 2 : 1);
                return diameter.empty() ? diameter : diameter + L"Φ";
            }
            if (section.GetSectionType() != SectionType::Rectangular)
                return {};
            const std::wstring width = GetSizeText(parameters, section.GetWidthBindingParameterUid());
            const std::wstring height = GetSizeText(parameters, section.GetHeightBindingParameterUid());
            // Both sides or nothing: with only a width there is no half text such as "200x".
            return width.empty() || height.empty() ? std::wstring() : width + L"x" + height;
        }

        // Joins the section texts in the order of the connectors, so that 100Φ and 80Φ give "100Φ
        // - 80Φ".
        bool ReadSize(const IMepInstance& instance, Value& value)
        {
            const IConnectorManager* const pConnectorManager = instance.GetConnectorManager();
            if (!pConnectorManager)
                return Warn(L"pConnectorManager为空");
            std::wstring text;
            for (const OwnerPtr<IConnector>& connector : pConnectorManager->GetConnectors())
            {
                const OwnerPtr<ISectionData> opFittingSectionData = connector ? connector->GetSectionData() : nullptr;
                if (!opFittingSectionData)
                    return Warn(connector ? L"opFittingSectionData为空" : L"connector为空");
                // Looks at the text so far and not at the position of the connector, so a first
                // connector without a text does not put a separator at the front.
                if (!text.empty())
                    text += L" - ";
                text += GetSectionText(*instance.GetElement()->GetElementParameters(), *opFittingSectionData);
            }
            return value->SetValueAsString(text);
        }

        bool ReadCenterHeight(const IMepInstance& instance, Value& value)
        {
            const IElementPosition* const pElementPosition = instance.GetElement()->GetElementPosition();
            // The cast gives both branches of the conditional the type bool.
            return pElementPosition ? value->SetValueAsDouble(pElementPosition->GetBasePlaneOffset()) : static_cast<bool>(Warn(L"pElementPosition无效"));
        }

        // Reading takes the offset from the position itself, but writing goes through the plane
        // the position is associated with. Without such a plane the height can be read and not
        // set.
        bool WriteCenterHeight(IMepInstance& instance, const IParameter& value)
        {
            IElementPosition* const pElementPosition = instance.GetElement()->GetElementPosition();
            if (!pElementPosition)
                return Warn(L"pElementPosition无效");
            IPositionAssociatedPlane* const pPostionAssociatedPlane = pElementPosition->GetPositionAssociatedPlane();
            if (!pPostionAssociatedPlane)
                return Warn(L"无效pPostionAssociatedPlane");
            return pPostionAssociatedPlane->SetBasePlaneOffset(value.GetValueAsDouble());
        }

        // Null both for an instance that is not a fitting and for a fitting without insulation.
        // The readers below take null as not insulated and do not warn.
        const IElement* FindInsulation(const IMepInstance& instance)
        {
            const IMepFitting* const fitting = Converter::ToMepFitting(instance.GetElement());
            return fitting ? instance.GetDocument()->GetElement(fitting->GetMepFittingInsulationId()) : nullptr;
        }

        bool ReadInsulationThickness(const IMepInstance& instance, Value& value)
        {
            const IElement* const element = FindInsulation(instance);
            // No insulation is a normal case, shown as thickness 0. An element that is there but
            // is not a fitting's insulation is an error instead.
            if (!element)
                return value->SetValueAsDouble(0);
            const IMepFittingInsulation* const pMepInsulation = Converter::ToMepFittingInsulation(element);
            return pMepInsulation ? value->SetValueAsDouble(pMepInsulation->GetThickness()) : static_cast<bool>(Warn(L"pMepInsulation为空"));
        }

        // Shows the name of the insulation's type element, or the fixed text for undefined when
        // there is no insulation.
        bool ReadInsulationType(const IMepInstance& instance, Value& value)
        {
            const IElement* const element = FindInsulation(instance);
            if (!element)
                return value->SetValueAsString(L"未定义");
            const IElement* const pInsulationType = element->GetBasicInformation()->GetTypeElement();
            return pInsulationType ? value->SetValueAsString(pInsulationType->GetBasicInformation()->GetName())
                                   : static_cast<bool>(Warn(L"pInsulationType为空"));
        }

        // Used as the condition of the last table row, and again when the definitions are
        // reported.
        bool IsCableTrayFitting(const IMepInstance& instance)
        {
            return Converter::ToCableTrayFitting(instance.GetElement()) != nullptr;
        }

        bool ReadCableTrayUsage(const IMepInstance& instance, Value& value)
        {
            const ICableTrayFitting* const fitting = Converter::ToCableTrayFitting(instance.GetElement());
            // An instance that is not a cable tray fitting yields the default value of the
            // enumeration.
            return WriteValueInto(*value, fitting ? fitting->GetCableTrayUsage() : CableTrayUsage());
        }

        using System = MepSystemParameters<IMepInstance>;
        // The order of the rows is also the order in which they are reported. A null writer means
        // that the table has no function to set the value. The last column, where filled, is a
        // condition on the instance; such a row is left out of the general report and has to be
        // reported by its own line, as the cable tray usage is.
        constexpr NativeParameter<IMepInstance> s_Rows[] = {
            {GetParamDef_SizeParameter, Text, Process4, false, ReadSize, nullptr},
            {GetParamDef_CenterHeightParameter, Double, Process3, true, ReadCenterHeight, WriteCenterHeight},
            System::Classification,
            {GetParamDef_SystemTypeParameter, Text, Process4, true, System::Read<ReadSystemType>, nullptr},
            {GetParamDef_MaterialParameter, Text, Process3, false, [](const IMepInstance&, Value& value) { return value->SetValueAsString(L""); }, nullptr},
            System::Name,
            System::Code,
            {GetParamDef_InsulationThicknessParameter, Double, Process3, false, ReadInsulationThickness, nullptr},
            {GetParamDef_InsulationTypeParameter, Text, Process3, false, ReadInsulationType, nullptr},
            {GetParamDef_CableTrayUsageParameter, Integer, Process4, true, ReadCableTrayUsage, nullptr, IsCableTrayFitting},
        };
        // Finds, reads and writes by definition id over the rows above, so a new row is served by
        // the customizer without further code there.
        constexpr NativeParameterTable<IMepInstance> s_Parameters(s_Rows);

        // Compares by uid and not by pointer, so it does not matter which definition object the
        // caller got its uid from.
        bool IsOneOf(const UniIdentity& uid, std::initializer_list<const IParameterDefinition*> definitions)
        {
            return std::ranges::any_of(definitions, [&](const IParameterDefinition* definition) { return definition->GetUid() == uid; });
        }
    } // namespace

    // Appends to the list and does not clear it. First come the table rows, then the transition
    // length, the bound sizes and angles, the cable tray usage and last what the position reports.
    void MepFittingParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"pParamDefUids为空"));
        const IElement* const pOwnerElement = m_OwnerElement;
        if (!pOwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        const IMepInstance* const pPipeFitting = Converter::ToMepInstance(pOwnerElement);
        if (!pPipeFitting)
            return void(Warn(L"pPipeFitting为空"));
        const auto report = [&](const UniIdentity& uid) { definitionIds->push_back(IParameterDefinitionLibrary::GetIdOfUid(uid)); };
        const bool isElectrical = TavoCategoryUtils::IsElectricalCategory(GetDocument(), pPipeFitting->GetCategoryUid());
        // Electrical fittings show only the size and the centre height out of the table. A cable
        // tray fitting of such a category thus reports these two, then its bound parameters and,
        // further below, its usage.
        for (const NativeParameter<IMepInstance>& row : s_Rows)
            if (!row.IsShown && (!isElectrical || IsOneOf(row.Definition()->GetUid(), {GetParamDef_SizeParameter(), GetParamDef_CenterHeightParameter()})))
                report(row.Definition()->GetUid());
        // Reported only when the element really has this parameter.
        if (const UniIdentity length = GetParamDef_TransitionLengthParameter()->GetUid(); pOwnerElement->GetElementParameters()->HasParameter(length))
            report(length);
        for (const UniIdentity& uid : GetBoundParameterUids(*pPipeFitting))
            report(uid);
        if (IsCableTrayFitting(*pPipeFitting))
            report(GetParamDef_CableTrayUsageParameter()->GetUid());
        if (const IElementPosition* const position = pOwnerElement->GetElementPosition())
            position->ReportParameterDefinitions(definitionIds);
    }

    // A null result without a warning means that the id is not in the table. The warnings are for
    // a missing owner, instance or document.
    OwnerPtr<IParameter> MepFittingParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        const IMepInstance* const pPipeFitting = Converter::ToMepInstance(std::as_const(m_OwnerElement));
        if (!pPipeFitting)
            return Warn(L"pPipeFitting为空");
        if (!GetDocument())
            return Warn(L"pDocument为空");
        // An id of -1 skips the lookup and is passed on to the table's Read as it is.
        if (definitionId != -1 && !s_Parameters.Find(definitionId))
            return nullptr; // the family's or the position's
        return s_Parameters.Read(*pPipeFitting, GetDocument(), definitionId);
    }

    // An excluded element allows no changes at all, whatever the table says. Otherwise a table row
    // decides for itself, and a parameter outside the table can be changed unless it is the
    // insulation size, the inside diameter or the outer diameter.
    bool MepFittingParametersCustomizer::IsParameterModifiable(int definitionId) const
    {
        if (!m_OwnerElement)
            return Warn(L"pElement为空");
        if (m_OwnerElement->GetBasicInformation()->IsExcluded())
            return false;
        const NativeParameter<IMepInstance>* const row = s_Parameters.Find(definitionId);
        return row ? row->IsModifiable
                   : !IsOneOf(IParameterDefinitionLibrary::GetUidOfId(definitionId),
                              {GetParamDef_InsulationSizeParameter(), GetParamDef_InsideDiameterParameter(), GetParamDef_OuterDiameterParameter()});
    }

    // Table parameters are written through their row, which can fill in the error text. For the
    // others nothing is stored here: the connected elements are marked if need be, and false is
    // returned.
    bool MepFittingParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        if (!parameter)
            return Warn(L"pParameter为空");
        if (s_Parameters.Find(parameter->GetParameterDefinitionId()))
        {
            IMepInstance* const pPipeFitting = Converter::ToMepInstance(m_OwnerElement);
            return pPipeFitting && s_Parameters.Write(*pPipeFitting, *parameter, error);
        }
        // The family's own. Sizes and angles that a user typed give way again to those of what the fitting joins.
        IConnectorManager* const connectors = ConnectorUtils::GetConnectorManager(m_OwnerElement);
        // Values set while the document regenerates are not a user's input, so they mark nothing.
        // Marking then would have the regeneration ask for more updates of its own accord.
        if (connectors && GetDocument() && !GetDocument()->GetRegenerator()->IsRegenerating())
            connectors->MarkConnectedRdId();
        return false;
    }

    // Works on clones, so the given groups stay as they are. The result is cleared first, and is
    // therefore empty when the owner or the instance is missing.
    void MepFittingParameterGroupBehavior::AdjustParameterGroup(const std::vector<ParameterGroup>& groups, std::vector<ParameterGroup>& adjusted) const
    {
        adjusted.clear();
        if (!m_pOwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        const IMepInstance* const pPipeFitting = Converter::ToMepInstance(std::as_const(m_pOwnerElement));
        if (!pPipeFitting)
            return void(Warn(L"pPipeFitting为空"));
        // Collected once for all groups, since it goes through every connector.
        const std::vector<UniIdentity> boundUids = GetBoundParameterUids(*pPipeFitting);

        // Filled from all groups during the loop and appended once after it, so the sizes end in a
        // single group wherever they came from.
        ParameterGroup dimensions;
        dimensions.first = DimensionGroup;
        for (const ParameterGroup& group : groups)
        {
            // The whole group is dropped, including a bound size that might be in it.
            if (group.first == L"基本属性")
                continue;
            ParameterGroup others;
            others.first = group.first;
            for (const OwnerPtr<IParameter>& param : group.second)
            {
                if (!param)
                {
                    Warn(L"param为空");
                    continue;
                }
                const UniIdentity uid = param->GetParameterDefinitionUid();
                // Tested before the grouping, so these offsets disappear from the dimension group
                // as well as from the others.
                if (IsOneOf(uid, {GetParamDef_OffsetParameter(), GetParamDef_StartOffsetParameter(), GetParamDef_EndOffsetParameter(),
                                  GetParamDef_OffsetWidthParameter(), GetParamDef_OffsetHeightParameter()}))
                    continue;
                // Three ways into the dimensions: already being in that group, being the
                // transition length, or driving a connector's section. A bound angle listed in
                // another group therefore moves over, while an unbound one stays where it is.
                const bool isDimension = group.first == DimensionGroup || uid == GetParamDef_TransitionLengthParameter()->GetUid() ||
                                         std::ranges::find(boundUids, uid) != boundUids.end();
                (isDimension ? dimensions : others).second.push_back(param->Clone());
            }
            // A group can lose everything to the dimensions and the hidden offsets. One holding
            // two bound sizes and an offset is left empty and is not shown.
            if (!others.second.empty())
                adjusted.push_back(std::move(others));
        }
        if (!dimensions.second.empty())
            adjusted.push_back(std::move(dimensions));
        // Groups that the comparator ranks equal keep the order in which they were added, with the
        // dimensions behind the others.
        std::ranges::stable_sort(adjusted, TavoParameterGroupUtils::ParameterGroupComparator);
    }
} // namespace tavo
