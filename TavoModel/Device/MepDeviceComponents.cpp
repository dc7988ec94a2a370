/*
 * Puts the connectors of a device in order after its family changes and supplies the device's own
 * part of the parameter panel. PostProcess hands SortDeviceConnectors to UpdateConnectors as a
 * callback, then takes the style id out of a copy of the symbol's shape. The panel rests on one
 * constant table, s_Parameters, whose texts are worked out from connectors and systems when read.
 * The customizer treats ids that the table doesn't hold as the family's.
 */
#include "TavoModel/Device/MepDeviceComponents.h"

#include <algorithm>
#include <tuple>

#include "TavoCommonData/MEPDefinitions.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModel/MepInstance/InstanceConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoCategoryUtils.h"
#include "TavoModelInterface/TavoGraphicsUtils.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DeviceUpdateCustomProcessorForConnectorData)
    ZUND_REGISTER_CLASS(MepDevicePositionPoints)
    ZUND_REGISTER_CLASS(MepDeviceTransformationComponent)
    ZUND_REGISTER_CLASS(MepDeviceParametersCustomizer)
    ZUND_REGISTER_CLASS(MepDeviceParameterGroupBehavior)

    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // --- the order of the connectors ---

        using Definitions = InstanceConnectorUtils::Definitions;

        // The highest first, then by their place. Differences that don't count are rounded away.
        auto GetRadiatorRank(const IMepConnectorData* definition)
        {
            const Vector3d place = definition->GetCoordinate().GetOrigin();
            // Counting in whole steps keeps the order consistent, which comparing with a tolerance
            // would not, as near-equality isn't transitive. Heights of 4.9 and 5.2 steps both
            // become 5, so X decides.
            const auto round = [](double value) { return std::round(value / Constants::DOUBLE_EPS); };
            // Z is negated because the sort is ascending: heights 3 and 1 give -3 and -1. The id
            // settles connectors at the same place.
            return std::tuple(-round(place.GetZ()), round(place.GetX()), round(place.GetY()), definition->GetConnectorId());
        }

        // An id holds the group in its thousands, and before its last digit the serial number.
        struct SerialOrder
        {
            int32_t Group; // that of the main connector, which goes first among equal serial numbers; -1 without one
            int32_t SerialCount;

            auto operator()(const IMepConnectorData* definition) const
            {
                const int32_t id = definition->GetConnectorId();
                // With no group the id alone decides; the constant fields are there because both
                // returns must have the same tuple type.
                if (Group < 0)
                    return std::tuple(false, 0, false, id);
                // False sorts before true, so a primary connector leads. With Group 1 and
                // SerialCount 10, the non-primary ids 1020, 2010 and 1010 have serials 2, 1 and 1
                // and end up as 1010, 2010, 1020.
                return std::tuple(!definition->IsPrimary(), id / 10 % SerialCount, id / 1000 != Group, id);
            }
        };

        // Main connector first, then the one it is linked to, then the rest by serial number.
        // byPlace keeps its null entries because linked numbers index into it; order must not be
        // empty.
        Definitions SortValveConnectors(const Definitions& byPlace, Definitions order, int32_t serialCount)
        {
            // Moves a connector forward to place and shifts those between back by one: A B C with
            // C brought to 0 becomes C A B. The definition must stand in order at place or later.
            const auto bringForward = [&](const IMepConnectorData* definition, size_t place) {
                const auto found = std::ranges::find(order, definition);
                std::rotate(order.begin() + static_cast<ptrdiff_t>(place), found, found + 1);
            };
            size_t placed = 0;
            // Searching from the back makes the last primary connector the main one if there are
            // several.
            const auto main = std::ranges::find_if(byPlace.rbegin(), byPlace.rend(), [](const auto* each) { return each && each->IsPrimary(); });
            if (main != byPlace.rend())
            {
                bringForward(*main, placed++);
                // An index into byPlace, not a connector id. A negative or too large number, or an
                // empty slot, means no partner; a link to itself is skipped because the main
                // connector is already placed.
                const int32_t linked = (*main)->GetLinkedNumber();
                const IMepConnectorData* const other =
                    linked >= 0 && static_cast<size_t>(linked) < byPlace.size() ? byPlace[static_cast<size_t>(linked)] : nullptr;
                if (other && other != *main)
                    bringForward(other, placed++);
            }
            // Connectors already placed stay out of the sort. The group comes from the main
            // connector or, without one, from the first in the list: id 2031 gives 2.
            std::ranges::sort(order.begin() + static_cast<ptrdiff_t>(placed), order.end(), {},
                              SerialOrder{order.front()->GetConnectorId() / 1000, serialCount});
            return order;
        }

        Definitions SortDeviceConnectors(const IInstance& instance, const Definitions& byPlace)
        {
            Definitions order;
            std::ranges::copy_if(byPlace, std::back_inserter(order), [](const auto* definition) { return definition != nullptr; });
            if (order.size() < 2)
                return order;
            const UniIdentity category = instance.GetBasicInformation()->GetCategoryUid();
            // From ten connectors on, one digit can't number them all, so two digits before the
            // last are read: id 1121 has serial 2 with a count of 10 and 12 with 100.
            const int32_t serialCount = order.size() < 10 ? 10 : 100;
            if (category == TavoCategoryUniIdentities::BICU_HVAC_RADIATOR)
            {
                std::ranges::sort(order, {}, GetRadiatorRank);
                return order;
            }
            if (category == TavoCategoryUniIdentities::BICU_PLUMBING_PIPE_VALVE || category == TavoCategoryUniIdentities::BICU_HVAC_PIPE_VALVE)
                return SortValveConnectors(byPlace, std::move(order), serialCount);
            // Here the first primary connector counts, and without one the -1 makes the sort go by
            // id. The group is read before the sort moves the elements that main points into.
            const auto main = std::ranges::find_if(order, [](const auto* definition) { return definition->IsPrimary(); });
            std::ranges::sort(order, {}, SerialOrder{main == order.end() ? -1 : (*main)->GetConnectorId() / 1000, serialCount});
            return order;
        }

        // --- the panel ---

        // Each once, in the order of their first appearance.
        std::wstring Join(const std::vector<std::wstring>& names)
        {
            std::wstring text;
            // A name is added if the search among those before it finds nothing, so A, B, A gives
            // "A,B".
            for (size_t i = 0; i < names.size(); ++i)
                if (std::find(names.begin(), names.begin() + static_cast<ptrdiff_t>(i), names[i]) == names.begin() + static_cast<ptrdiff_t>(i))
                    text += (text.empty() ? L"" : L",") + names[i];
            return text;
        }

        // A connector that fits several classifications has that of what it is connected to.
        bool IsGeneral(MEPSystemClassification classification)
        {
            const auto number = static_cast<int>(classification);
            return number == 10 || number == 40 || number == 60;
        }

        bool ReadClassifications(const IMepDevice& device, OwnerPtr<IParameter>& value)
        {
            // The set orders the classifications by enum value, so the text doesn't depend on the
            // connectors' order.
            std::set<MEPSystemClassification> classifications;
            for (const OwnerPtr<IConnector>& owned : device.GetConnectorManager()->GetConnectors())
            {
                const IConnector* const connector = owned.get();
                if (!connector)
                    Warn(L"pConnector为空");
                else if (!connector->IsConnected() || !IsGeneral(connector->GetSystemClassification()))
                    classifications.insert(connector->GetSystemClassification());
                else
                    for (const IConnector* const connected : connector->GetAllConnectedConnectors())
                        if (connected)
                            classifications.insert(MepSystemUtils::GetConnectorRealSystemClassification(connected));
            }
            // Happens with no connectors, for example, or when a general one is connected to
            // nothing but null entries.
            if (classifications.empty())
                classifications.insert(MEPSystemClassification::None);
            std::vector<std::wstring> names;
            for (const MEPSystemClassification classification : classifications)
                names.push_back(MEPSystemClassificationDefinition::GetSystemClassificationName(classification));
            return value->SetValueAsString(Join(names));
        }

        template <class GetName>
        std::wstring JoinOfSystems(const IMepDevice& device, GetName getName)
        {
            std::vector<std::wstring> names;
            for (const ElementId& id : device.GetMepSystemIds())
                if (const IMepSystem* const system = MepSystemUtils::GetMepSystem(device.GetDocument(), id))
                    if (const std::wstring name = getName(*system); !name.empty())
                        names.push_back(name);
            return Join(names);
        }

        bool ReadSystemTypes(const IMepDevice& device, OwnerPtr<IParameter>& value)
        {
            const std::wstring names = JoinOfSystems(device, [](const IMepSystem& system) {
                const IMepSystemType* const type = system.GetSystemType();
                return type ? type->GetName() : std::wstring();
            });
            // A system without a type gives an empty name, which JoinOfSystems skips; a fixed text
            // stands in if no name is left.
            return value->SetValueAsString(names.empty() ? L"未定义" : names);
        }

        bool ReadSystemNames(const IMepDevice& device, OwnerPtr<IParameter>& value)
        {
            return value->SetValueAsString(JoinOfSystems(device, [](const IMepSystem& system) { return system.GetName(); }));
        }

        bool HasNamedSystems(const IMepDevice& device)
        {
            return !TavoCategoryUtils::IsElectricalCategory(device.GetDocument(), device.GetCategoryUid());
        }

        constexpr auto Text = ParameterStorageType::Text;
        constexpr auto Process4 = ParameterProcessType::Type4;
        constexpr NativeParameter<IMepDevice> s_Rows[] = {
            {GetParamDef_SystemClassificationParameter, Text, Process4, false, ReadClassifications, nullptr},
            {GetParamDef_SystemTypeParameter, Text, Process4, false, ReadSystemTypes, nullptr},
            {GetParamDef_SystemNameParameter, Text, Process4, false, ReadSystemNames, nullptr, HasNamedSystems},
        };
        constexpr NativeParameterTable<IMepDevice> s_Parameters(s_Rows);
    } // namespace

    bool DeviceUpdateCustomProcessorForConnectorData::PostProcess(IInstance* instance)
    {
        if (!InstanceConnectorUtils::UpdateConnectors(instance, SortDeviceConnectors, ConnectorMatch::ById))
            return false;
        // The device takes the styles of its systems, not those that its family was drawn in.
        IGraphicsElementShapeComponent& symbol = *instance->GetSymbolGRepComponent();
        // The shape is shared, so the style is removed from a clone, which then replaces it in
        // this symbol. Without a clone the symbol stays as it is and the update still succeeds.
        if (OwnerPtr<IGraphicsElementShape> shape = symbol.GetSharedShape().Clone())
        {
            TavoGraphicsUtils::RemoveGraphicsStyleId(instance->GetDocument(), shape.get());
            symbol.SetGraphicsElementShape(std::move(shape));
        }
        return true;
    }

    OwnerPtr<IParameter> MepDeviceParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        const IMepDevice* const pMepDevice = Converter::ToMepDevice(std::as_const(m_OwnerElement));
        if (!pMepDevice)
            return Warn(L"pMepDevice为空");
        // -1 skips the lookup and goes straight to Read. Another id that isn't in the table gives
        // null without a warning.
        if (definitionId != -1 && !s_Parameters.Find(definitionId))
            return nullptr; // the family's
        return s_Parameters.Read(*pMepDevice, GetDocument(), definitionId);
    }

    bool MepDeviceParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        IMepDevice* const device = Converter::ToMepDevice(m_OwnerElement);
        if (!device)
            return false;
        // The mark is set before the write and whatever its outcome, even for a null parameter.
        device->MarkIndependentParameterUpdateRdId();
        return parameter && s_Parameters.Write(*device, *parameter, error);
    }

    void MepDeviceParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        const IMepDevice* const pMepDevice = Converter::ToMepDevice(std::as_const(m_OwnerElement));
        if (!definitionIds || !pMepDevice)
            return void(Warn(definitionIds ? L"pMepDevice为空" : L"pParamDefUids为空"));
        s_Parameters.Report(*pMepDevice, *definitionIds);
        pMepDevice->GetInstance()->ReportFamilyParameterDefinitions(definitionIds);
    }

    bool MepDeviceParametersCustomizer::IsParameterModifiable(int definitionId) const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        if (m_OwnerElement->GetBasicInformation()->IsExcluded() || s_Parameters.Find(definitionId))
            return false;
        const UniIdentity uid = IParameterDefinitionLibrary::GetUidOfId(definitionId);
        const auto is = [&](const IParameterDefinition* definition) { return definition->GetUid() == uid; };
        if (is(GetParamDef_TwoDSymbol_ZoomFactorParameter()))
        {
            const OwnerPtr<IParameter> useViewScale =
                m_OwnerElement->GetElementParameters()->GetParameterByUid(GetParamDef_TwoDSymbol_UseViewScale()->GetUid());
            // The zoom factor can be changed while the view scale is in use, or when there is no
            // valid parameter for that.
            return !IParameter::IsValidParameter(useViewScale) || useViewScale->GetValueAsBool();
        }
        if (is(GetParamDef_TwoDSymbol_UseViewScale()))
        {
            const IMepDevice* const pMepDevice = Converter::ToMepDevice(std::as_const(m_OwnerElement));
            // One duct connector is enough to lock this switch; an element that isn't a device
            // leaves it open.
            return !pMepDevice || std::ranges::none_of(pMepDevice->GetConnectorManager()->GetConnectors(), [](const OwnerPtr<IConnector>& connector) {
                return connector && connector->GetConnectorDomain() == ConnectorDomain::Duct;
            });
        }
        return !is(GetParamDef_TwoDSymbol_L2DParameter()) && !is(GetParamDef_TwoDSymbol_H2DParameter());
    }

    void MepDeviceParameterGroupBehavior::AdjustParameterGroup(const std::vector<ParameterGroup>& groups, std::vector<ParameterGroup>& adjusted) const
    {
        adjusted.clear();
        for (const ParameterGroup& group : groups)
        {
            // The basic group is shown under another name and followed by an empty group with its
            // own: 基本属性 {a} and X {b} become 其他 {a}, 基本属性 {} and X {b}.
            const bool isBasic = group.first == L"基本属性";
            ParameterGroup shown;
            shown.first = isBasic ? L"其他" : group.first;
            // The input is const and adjusted owns its parameters, hence the clones; null entries
            // are left out with a warning.
            for (const OwnerPtr<IParameter>& parameter : group.second)
                if (parameter)
                    shown.second.push_back(parameter->Clone());
                else
                    Warn(L"parameter为空");
            adjusted.push_back(std::move(shown));
            if (isBasic)
                adjusted.emplace_back().first = group.first;
        }
    }
} // namespace tavo
