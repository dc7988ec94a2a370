#include "TavoModel/DocumentEventHandler/AccessoryDeletionEndOfTransactionProcessor.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/EventKinds.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        bool IsAccessoryCategory(const UniIdentity& category)
        {
            using Categories = TavoCategoryUniIdentities;
            return std::ranges::any_of(std::initializer_list<UniIdentity>{Categories::BICU_PLUMBING_PIPE_VALVE, Categories::BICU_PLUMBING_OTHER_ACCESSORY,
                                                                          Categories::BICU_HVAC_PIPE_VALVE, Categories::BICU_HVAC_PIPE_OTHER_ACCESSORY,
                                                                          Categories::BICU_HVAC_VALVE_AND_ACCESSORY, Categories::BICU_HVAC_DUCT_VALVE},
                                       [&](const UniIdentity& each) { return each.GetGuid() == category.GetGuid(); });
        }

        bool IsStraight(const IConnector& first, const IConnector& second)
        {
            const Coordinate3d frame = first.GetCoordinate();
            const Coordinate3d other = second.GetCoordinate();
            return first.GetConnectorDomain() == second.GetConnectorDomain() && Vector3dUtils::IsEqual(frame.GetZ(), -other.GetZ(), Constants::DOUBLE_EPS) &&
                   Vector3dUtils::IsParallel(other.GetOrigin() - frame.GetOrigin(), frame.GetZ(), Constants::DOUBLE_EPS);
        }

        // Where a run goes on: a curve's end, perhaps behind a transition.
        struct RunEnd
        {
            IConnector* Connector = nullptr; // of a curve; null for anything else
            ElementId TransitionId;
        };

        RunEnd FindRunEnd(IDocument& document, const ElementId& elementId, int32_t connectorId)
        {
            IElement* const element = document.GetElement(elementId);
            const auto isAsked = [&](const IConnector* each) { return each && (each->GetConnectorId() == connectorId); };
            const std::vector<IConnector*> connectors = ConnectorUtils::GetAllConnectors(element);
            const auto found = std::ranges::find_if(connectors, isAsked);
            if (found == connectors.end())
                return {};
            if (Converter::ToMepCurve(element))
                return {*found, {}};
            const IMepFitting* const fitting = Converter::ToMepFitting(element);
            if (!fitting || fitting->GetFittingPartType() != FittingPartType::Transition)
                return {};
            const auto farSide = std::ranges::find_if(connectors, [&](const IConnector* each) { return each && !isAsked(each); });
            IConnector* const beyond = farSide == connectors.end() ? nullptr : (*farSide)->GetConnectedConnector();
            return beyond && Converter::ToMepCurve(beyond->GetOwnerElement()) ? RunEnd{beyond, elementId} : RunEnd{};
        }
    } // namespace

    AccessoryDeletionEndOfTransactionProcessor::AccessoryDeletionEndOfTransactionProcessor(IDocument* document) : m_Id(GenerateId()), m_pDocument(document)
    {
        if (!m_pDocument)
        {
            Warn(L"m_pDocument为空");
            return;
        }
        m_pDocument->AddElementsChangeEventHandler(ElementsChangeKind::BeforeDeletion, this);
        m_pDocument->GetTransactionEvent()->Add(static_cast<ITransactionEventHandler*>(this));
        m_pDocument->GetUndoRedoEvent()->Add(static_cast<IUndoRedoEventHandler*>(this));
    }

    AccessoryDeletionEndOfTransactionProcessor::~AccessoryDeletionEndOfTransactionProcessor()
    {
        if (!m_pDocument)
            return;
        m_pDocument->RemoveElementsChangeEventHandler(ElementsChangeKind::BeforeDeletion, this);
        m_pDocument->GetTransactionEvent()->Delete(static_cast<ITransactionEventHandler*>(this));
        m_pDocument->GetUndoRedoEvent()->Delete(static_cast<IUndoRedoEventHandler*>(this));
    }

    void AccessoryDeletionEndOfTransactionProcessor::On(IElementsChangeEventArgs* args)
    {
        if (args)
            for (const IElement* const element : args->GetChangedElements())
                if (element && !element->GetBasicInformation()->IsExcluded() && Converter::ToMepDevice(element) &&
                    IsAccessoryCategory(element->GetBasicInformation()->GetCategoryUid()))
                    NoteWaysThrough(*element);
    }

    void AccessoryDeletionEndOfTransactionProcessor::NoteWaysThrough(const IElement& element)
    {
        std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(&element);
        std::erase_if(connectors,
                      [&](const IConnector* each) { return !each || !each->IsConnected() || !m_pDocument->GetElement(each->GetConnectedElementId()); });
        for (size_t i = 0; i < connectors.size(); ++i)
            for (size_t j = i + 1; j < connectors.size(); ++j)
                if (IsStraight(*connectors[i], *connectors[j]))
                    m_AccessoryJoinDatas.push_back({connectors[i]->GetConnectedElementId(), connectors[j]->GetConnectedElementId(),
                                                    connectors[i]->GetConnectedConnectorId(), connectors[j]->GetConnectedConnectorId()});
    }

    void AccessoryDeletionEndOfTransactionProcessor::Process(IDocument*)
    {
        for (size_t i = 0; i < m_AccessoryJoinDatas.size(); ++i) // a join changes those to come
            Close(AccessoryJoinData(m_AccessoryJoinDatas[i]));
        m_AccessoryJoinDatas.clear();
    }

    void AccessoryDeletionEndOfTransactionProcessor::Close(const AccessoryJoinData& way)
    {
        const RunEnd first = FindRunEnd(*m_pDocument, way.FirstElementId, way.FirstConnectorId);
        const RunEnd second = FindRunEnd(*m_pDocument, way.SecondElementId, way.SecondConnectorId);
        if (!first.Connector || !second.Connector || std::as_const(*first.Connector).GetOwnerElement() == std::as_const(*second.Connector).GetOwnerElement())
            return;
        for (const RunEnd& end : {first, second})
            if (!end.TransitionId.IsValid() && end.Connector->IsConnected())
                return; // to something else by now
        for (const ElementId& id : {first.TransitionId, second.TransitionId})
            if (id.IsValid())
                m_pDocument->DeleteElement(id);
        const OwnerPtr<ISectionData> section = first.Connector->GetSectionData();
        const OwnerPtr<ISectionData> other = second.Connector->GetSectionData();
        if (section && section->IsEqual(other.get()))
            return Join(*first.Connector, *second.Connector);
        IMepFitting* const pFitting = TavoFittingUtils::NewTransitionFitting(first.Connector, second.Connector);
        if (!pFitting)
            return void(Warn(L"pFitting为空"));
        IMepCurve* const curve1 = Converter::ToMepCurve(first.Connector->GetOwnerElement());
        IMepCurve* const curve2 = Converter::ToMepCurve(second.Connector->GetOwnerElement());
        InternalTavoElementUtils::AdjustMepCurveWhileConnectedConnectorChanged(curve1);
        InternalTavoElementUtils::AdjustMepCurveWhileConnectedConnectorChanged(curve2);
        pFitting->Regenerate();
        curve1->Regenerate();
        curve2->Regenerate();
    }

    // The longer curve stays.
    void AccessoryDeletionEndOfTransactionProcessor::Join(IConnector& first, IConnector& second)
    {
        first.MoveTo(second.GetCoordinate().GetOrigin());
        IMepCurve* kept = Converter::ToMepCurve(first.GetOwnerElement());
        IMepCurve* absorbed = Converter::ToMepCurve(second.GetOwnerElement());
        if (!TavoMepCurveUtils::CanJoin(*kept, *absorbed))
            return void(first.ConnectTo(&second));
        int32_t keptConnectorId = first.GetConnectorId();
        if (!MathUtils::IsLessThan(TavoElementUtils::GetLengthOfPositionCurve(absorbed), TavoElementUtils::GetLengthOfPositionCurve(kept),
                                   Constants::DOUBLE_EPS))
        {
            std::swap(kept, absorbed);
            keptConnectorId = second.GetConnectorId();
        }
        const ElementId keptId = kept->GetElementId();
        const ElementId absorbedId = absorbed->GetElementId();
        if (!TavoMepCurveUtils::Join(kept, absorbed))
            return;
        // The kept curve now ends where the other one did.
        const auto follow = [&](ElementId& elementId, int32_t& connectorId) {
            if (elementId == absorbedId)
            {
                elementId = keptId;
                connectorId = keptConnectorId;
            }
        };
        for (AccessoryJoinData& way : m_AccessoryJoinDatas)
        {
            follow(way.FirstElementId, way.FirstConnectorId);
            follow(way.SecondElementId, way.SecondConnectorId);
        }
    }

    void AccessoryDeletionEndOfTransactionProcessor::On(ITransactionEventArgs* args)
    {
        if (args && args->GetEventKind() == TransactionEventKind::Over)
            m_AccessoryJoinDatas.clear();
    }

    void AccessoryDeletionEndOfTransactionProcessor::On(IUndoRedoEventArgs*)
    {
        m_AccessoryJoinDatas.clear();
    }
} // namespace tavo
