/*
 * Builds a minimal curve element out of the shared curve components, so that common curve code can
 * be tried without a real pipe or duct. Create makes the generic element around the curve, gives
 * it components, a position and a type, and adds the connectors last. The owner element is handed
 * on to the connector manager whichever of the two is set first. The remaining methods store plain
 * values, add or remove connectors along the curve, or build and mark the ids that regeneration
 * works with.
 */
#include "Support/SmallCurve.h"

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/Connector/MepCurveConnector.h"
#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

ZUND_REGISTER_CLASS(sample::SmallCurveType)
ZUND_REGISTER_CLASS(sample::SmallCurve)

namespace sample
{
    ElementId SmallCurveType::Create(IDocument* document, tavo::SectionType sectionType)
    {
        auto data = std::make_unique<SmallCurveType>();
        // The section type is set while the data is still held here, since the move below leaves
        // this pointer empty.
        data->m_SectionType = sectionType;
        IGenericType* const type = IGenericType::Create(document, L"Small curve");
        type->GetExternalDataComponent()->SetExternalData(tavo::TavoExternalDataKey::MepGenericElementType, std::move(data));
        return type->GetElementId();
    }

    SmallCurve* SmallCurve::Create(IDocument* document, const ElementId& planeId, const Vector3d& start, const Vector3d& end, tavo::ConnectorDomain domain,
                                   tavo::SectionType sectionType)
    {
        auto created = std::make_unique<SmallCurve>();
        // The plain pointer is taken before the move, after which created is null. The curve then
        // belongs to the element.
        SmallCurve* const curve = created.get();
        IElement* const element = IGenericElement::Create(document, std::move(created), GetClassId().GetGuid(), OrdinaryElement);
        element->SetElementTransformationComponent(std::make_unique<tavo::MepCurveTransformationComponent>());
        element->SetElementCopyStrategyComponent(std::make_unique<tavo::MepCurveCopyStrategyComponent>());
        element->SetElementCopyPasteComponent(std::make_unique<tavo::MepCurveCopyPasteComponent>());
        element->SetElementPositionPoints(std::make_unique<tavo::MepCurvePositionPoints>());
        tavo::MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(element, planeId, {start, end}, false, 0);
        // Every call creates a type of its own, so curves never share one, and the section type of
        // one can't affect another.
        curve->SetTypeId(SmallCurveType::Create(document, sectionType));
        curve->m_ConnectorDomain = domain;
        auto connectors = std::make_unique<tavo::ConnectorManager>();
        connectors->SetOwnerElement(element);
        // One connector for each end of the line.
        connectors->AddConnector(tavo::MepCurveConnector::CreateEndConnector());
        connectors->AddConnector(tavo::MepCurveConnector::CreateEndConnector());
        curve->SetConnectorManager(std::move(connectors));
        return curve;
    }

    SmallCurve* SmallCurve::Get(const IDocument* document, const ElementId& elementId)
    {
        auto* const element = ObjectCast<IGenericElement>(document->GetElement(elementId));
        return element ? ObjectCast<SmallCurve>(element->GetExternalObject()) : nullptr;
    }

    bool SmallCurve::SetOwnerElement(IElement* element)
    {
        m_pOwnerElement = element;
        // Covers the case that the manager was there before the owner; SetConnectorManager covers
        // the other order.
        if (m_ConnectorManager)
            m_ConnectorManager->SetOwnerElement(element);
        return true;
    }

    bool SmallCurve::SetBuildingStoreyId(const zund::ElementId& id)
    {
        return AssignField(this, m_BuildingStoreyId, id);
    }

    tavo::IConnectorManager* SmallCurve::GetConnectorManager()
    {
        return FieldForWrite(this, m_ConnectorManager).get();
    }

    bool SmallCurve::SetConnectorManager(OwnerPtr<tavo::IConnectorManager> manager)
    {
        // Replaces whatever owner the manager came with. A null manager is accepted and leaves the
        // curve without connectors.
        if (manager)
            manager->SetOwnerElement(m_pOwnerElement);
        return AssignField(this, m_ConnectorManager, std::move(manager));
    }

    bool SmallCurve::SetCurveSimplifyEnum(tavo::MepCurveSimplifyEnum value)
    {
        return AssignField(this, m_CurveSimplify, value);
    }

    bool SmallCurve::SetMepSystemId(const zund::ElementId& id)
    {
        return AssignField(this, m_MepSystemId, id);
    }

    std::optional<Vector3d> SmallCurve::GetSectionUp() const
    {
        // A round section has no upper side, so the result is empty. Any other section type gives
        // (0, 0, 1), whatever the direction of the curve.
        if (GetMepCurveType()->GetSectionType() == static_cast<int32_t>(tavo::SectionType::Round))
            return {};
        return Vector3d::UnitZ;
    }

    tavo::IConnector* SmallCurve::AddCurveConnector(const Vector3d& point)
    {
        auto* const connectors = ObjectCast<tavo::ConnectorManager>(GetConnectorManager());
        connectors->AddConnector(tavo::MepCurveConnector::CreateCurveConnector(point));
        // Relies on AddConnector appending to the list: the last entry is then the connector just
        // added.
        return connectors->GetConnectors().back().get();
    }

    bool SmallCurve::RemoveCurveConnector(int32_t connectorId)
    {
        return ObjectCast<tavo::ConnectorManager>(GetConnectorManager())->RemoveCurveConnector(connectorId);
    }

    RegenDataId SmallCurve::MakeRdId(const wchar_t* name) const
    {
        // The element id keeps curves apart, and the name keeps the ids of one curve apart:
        // "Position" of two curves differs in the first part, "Position" and "SectionSize" of one
        // curve in the second.
        return {GetElementId(), IRegeneratorDataIdCreator::CreateRegenDataId(name, L"SmallCurve"), -1};
    }

    void SmallCurve::Mark(const RegenDataId& id) const
    {
        // Goes through the document's regenerator without a test for null, so the curve must
        // already be in a document.
        GetDocument()->GetRegenerator()->MarkRegenDataId(id);
    }
} // namespace sample
