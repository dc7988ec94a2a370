/*
 * Creates fitting instances with the components a fitting needs, and puts their connectors into a
 * fixed order on update. CreateFittingInstance attaches, among others, the processor whose
 * PostProcess passes SortFittingConnectors to UpdateConnectors. Connectors are matched by that
 * order, so a change to the sorting changes which connector a definition is paired with.
 */
#include "TavoModel/PipingFitting/MepFittingComponents.h"

#include <algorithm>

#include "TavoModel/MepInstance/CreateMepInstance.h"
#include "TavoModel/MepInstance/InstanceConnectorUtils.h"
#include "TavoModel/ParameterValidator/TransitionLengthValidator.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepFittingUpdateCustomProcessorForConnectorData)
    ZUND_REGISTER_CLASS(MepFittingPositionPoints)
    ZUND_REGISTER_CLASS(MepFittingTransformationComponent)

    namespace
    {
        using Definitions = InstanceConnectorUtils::Definitions;

        double GetDirectionAngle(const IMepConnectorData& definition)
        {
            const double angle = Vector3dUtils::GetAngle(Vector3d::NegaUnitX, definition.GetCoordinate().GetZ(), Vector3d::UnitZ);
            // The angle runs from the negative X axis about Z. A connector along that axis may
            // come out as almost a full turn because of rounding; it is taken as 0, so that it
            // sorts first and not last.
            return MathUtils::IsEqual(angle, 2 * Constants::MATH_PI, TavoConstants::TavoAngleRadianTolerance) ? 0 : angle;
        }

        // Definitions of one direction keep the family's order.
        void InsertByDirection(Definitions& sorted, const IMepConnectorData* definition)
        {
            const double angle = GetDirectionAngle(*definition);
            // Finds the first definition with a clearly greater angle. With 0 and 3.14 in the
            // list, 1.57 goes between them, and a second 1.57 goes behind the first.
            const auto next = std::ranges::find_if(sorted, [&](const IMepConnectorData* other) {
                return MathUtils::IsLessThan(angle, GetDirectionAngle(*other), TavoConstants::TavoAngleRadianTolerance);
            });
            sorted.insert(next, definition);
        }

        // The main one, the one linked to it, then the others by their direction.
        Definitions SortFittingConnectors(const IInstance&, const Definitions& byPlace)
        {
            const IMepConnectorData* main = nullptr;
            // If several definitions are primary, the last one counts.
            for (const IMepConnectorData* const definition : byPlace)
                if (definition && definition->IsPrimary())
                    main = definition;
            // The linked number is an index into byPlace, so that list must still be in its
            // original order with its null entries in place. A number out of range leaves this
            // null.
            const IMepConnectorData* linked = nullptr;
            if (!main)
                Warn(L"不存在主连接点?");
            else if (const int32_t place = main->GetLinkedNumber(); place >= 0 && static_cast<size_t>(place) < byPlace.size())
                linked = byPlace[static_cast<size_t>(place)];
            // A main connector linked to itself would otherwise be listed twice.
            if (linked == main)
                linked = nullptr;

            Definitions others;
            for (const IMepConnectorData* const definition : byPlace)
                if (definition && definition != main && definition != linked)
                    InsertByDirection(others, definition);
            // A single connector has nothing to be linked to, so it gives no warning.
            if (main && !linked && !others.empty())
                Warn(main->GetLinkedNumber() < 0 ? L"不存在与主连接点link的连接点?" : L"link连接点不存在?");
            // Both go to the front, so the linked one has to be inserted before the main one to
            // end up second.
            if (linked)
                others.insert(others.begin(), linked);
            if (main)
                others.insert(others.begin(), main);
            if (others.empty())
                Warn(L"水管构件的连接点个数不对");
            return others;
        }
    } // namespace

    IInstance* CreateFittingInstance(const MepInstanceInput& input, const std::wstring& name, const UniIdentity& implementationUid,
                                     OwnerPtr<IMepFitting> fitting)
    {
        IInstance* const pInstance = CreateMepInstance(input, name, implementationUid, std::move(fitting));
        if (!pInstance)
            return nullptr;
        pInstance->SetElementPositionPoints(std::make_unique<MepFittingPositionPoints>(pInstance));
        pInstance->SetInstanceUpdateCustomProcessor(std::make_unique<MepFittingUpdateCustomProcessorForConnectorData>());
        pInstance->SetElementTransformationComponent(std::make_unique<MepFittingTransformationComponent>());
        pInstance->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<MepFittingParametersCustomizer>(pInstance));
        pInstance->GetElementParameters()->SetParameterGroupOverride(std::make_unique<MepFittingParameterGroupBehavior>());
        // Only instances that have the transition length parameter get the override for it.
        if (const UniIdentity length = GetParamDef_TransitionLengthParameter()->GetUid(); pInstance->GetElementParameters()->HasParameter(length))
            pInstance->GetElementParameters()->AddParameterOverride(std::make_unique<TransitionLengthOverride>(length));
        return pInstance;
    }

    bool MepFittingUpdateCustomProcessorForConnectorData::PostProcess(IInstance* instance)
    {
        return InstanceConnectorUtils::UpdateConnectors(instance, SortFittingConnectors, ConnectorMatch::ByOrder);
    }
} // namespace tavo
