/*
 * Gives a new curve what it needs to live in the document and manages its connectors afterwards.
 * CreateElement in the header calls SetUpElement, which fills in the identity, attaches the
 * components, sets the position and lastly adds the two end connectors. Connectors along the curve
 * come later through AddCurveConnector, which refuses a curve that doesn't have its ends yet.
 * Failures are mostly reported through Warn and come back as false or null.
 */
#include "TavoModel/MepCurve/MepCurveObjectUtils.h"

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/Connector/MepCurveConnector.h"
#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Both connectors come from the same call, so only the order of adding tells start from
        // end. Nothing may be added before them: the graphics code reads index 0 and 1 as the two
        // ends.
        void AddEndConnectors(IConnectorManager* manager) // 0 at the start, 1 at the end
        {
            auto* const pConnectorManager = ObjectCast<ConnectorManager>(manager);
            if (!pConnectorManager)
                return void(Warn(L"pConnectorManager为空"));
            pConnectorManager->AddConnector(MepCurveConnector::CreateEndConnector());
            pConnectorManager->AddConnector(MepCurveConnector::CreateEndConnector());
        }
    } // namespace

    // On false CreateElement leaves without completing its guard, so a step that fails here ends
    // the whole creation.
    bool MepCurveObjectUtils::SetUpElement(IElement& element, IMepCurve& curve, const MepCurveInput& input, const UniIdentity& implementationUid,
                                           const Placement& place)
    {
        IElementBasicInformation* const pBasicInformation = element.GetBasicInformation();
        pBasicInformation->SetTypeId(input.TypeId);
        element.GetElementStatus()->SetStatusFlag(input.StatusFlag);
        pBasicInformation->SetCategoryUid(input.CategoryUid);
        pBasicInformation->SetImplementationUid(implementationUid);
        element.SetElementTransformationComponent(std::make_unique<MepCurveTransformationComponent>());
        element.SetElementRegenerationComponent(std::make_unique<MepCurveRegenerationComponent>(&element));
        element.SetElementCopyPasteComponent(std::make_unique<MepCurveCopyPasteComponent>(&element));
        element.SetElementPositionPoints(std::make_unique<MepCurvePositionPoints>(&element));
        curve.SetBuildingStoreyId(input.LevelId);
        // An empty std::function tests as false, so without a placement the curve runs from
        // StartPoint to EndPoint, tied to LevelId. A placement that is given replaces this
        // position entirely.
        if (!(place ? place(element)
                    : MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(
                          &element, input.LevelId, {input.StartPoint, input.EndPoint}, input.PositionFlag, input.PositionValue)))
            return Warn(L"PositionBehavior创建失败");
        AddEndConnectors(curve.GetConnectorManager());
        return true;
    }

    // Each definition must be non-null and stand for a number, since the parameters are all
    // created with Double storage.
    bool MepCurveObjectUtils::AddCalculatedParameters(IElement* element, std::initializer_list<const IParameterDefinition*> definitions)
    {
        IElementParameters* const pElementParameters = element->GetElementParameters();
        if (!pElementParameters)
            return Warn(L" pElementParameters为空");
        for (const IParameterDefinition* const definition : definitions)
            pElementParameters->AddEmbeddedParameter(IParameter::CreateParameter(element->GetDocument(), ParameterStorageType::Double, {.Flag3 = true},
                                                                                 definition->GetUid(), ParameterProcessType::Type3)
                                                         .get(),
                                                     true);
        return true;
    }

    IConnector* MepCurveObjectUtils::AddCurveConnector(IMepCurve* curve, const Vector3d& point)
    {
        TransactionSteps::BeforeEdit(curve->GetDocument());
        auto* const manager = ObjectCast<ConnectorManager>(curve->GetConnectorManager());
        if (!manager)
            return Warn(L"管线的连接点管理器为空");
        if (manager->GetConnectors().size() < 2)
            return Warn(L"管线没有添加起始和终止连接点");
        Vector3d projected;
        // The connector sits on the projection, not on the point passed in; if projecting fails,
        // nothing is added.
        if (!TavoMepCurveUtils::ProjectPointOnMepCurve(curve, point, projected, TavoConstants::MinMepCurveLength))
            return nullptr;
        OwnerPtr<MepCurveConnector> connector = MepCurveConnector::CreateCurveConnector(projected);
        // Taken before the move, which leaves connector empty; the caller gets a plain pointer and
        // no ownership.
        IConnector* const added = connector.get();
        return manager->AddConnector(std::move(connector)) ? added : nullptr;
    }

    bool MepCurveObjectUtils::RemoveCurveConnector(IConnectorManager* manager, int32_t connectorId)
    {
        auto* const pConnectorManager = ObjectCast<ConnectorManager>(manager);
        return pConnectorManager ? pConnectorManager->RemoveCurveConnector(connectorId) : static_cast<bool>(Warn(L"管线的连接点管理器为空"));
    }

    // One connector can have several partners, so all of them are walked through. A null manager
    // is accepted silently and empty slots are skipped.
    void MepCurveObjectUtils::DisconnectAll(IConnectorManager* manager)
    {
        if (manager)
            for (const OwnerPtr<IConnector>& connector : manager->GetConnectors())
                if (connector)
                    for (IConnector* const partner : connector->GetAllConnectedConnectors())
                        connector->DisconnectFrom(partner);
    }
} // namespace tavo
