/*
 * Connects and disconnects connectors, finds what they are connected to, and keeps their records
 * right when elements are deleted or copied. Inside one document the records in m_ConnectedDatas
 * are the truth; across documents the join manager of the main document is asked, and handlers of
 * the connector events make and delete the join. The queries look at both sources, and ConnectTo
 * and DisconnectFrom check their own result with them. A change keeps to one order: checks,
 * BeforeEdit, the event before, the records, the event after, then the marks on the connector
 * managers and the simplify status of curves, which is computed from the finished connections.
 */
#include "TavoModel/Connector/Connector.h"

#include <algorithm>

#include "TavoModel/Connector/ConnectorEventManager.h"
#include "TavoModel/Connector/InstanceConnector.h"
#include "TavoModel/Connector/MepCurveConnector.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepElementJoin.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/Copying.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ConnectedData)
ZUND_REGISTER_CLASS(tavo::Connector)

namespace tavo
{
    namespace
    {
        // Test Id.IsValid() to learn whether there is a join. MainDocument is set as soon as a
        // document could be asked, even if the id that came back is not valid.
        struct JoinedEnd
        {
            IDocument* MainDocument = nullptr;
            ElementId Id;
            int32_t ConnectorId = -1;
        };

        // What a join of the main document ties to the connector.
        JoinedEnd FindJoinedEndIn(IDocument& mainDocument, const IConnector& connector)
        {
            const IMepElementJoinManager* const joins = IMepElementJoinManager::Get(&std::as_const(mainDocument));
            // Joins are looked up by ids of the main document, so the id of an owner from a linked
            // document has to be translated first. Without a join manager the id stays invalid,
            // and the check below covers both cases.
            const ElementId id = joins ? ConnectorUtils::GetIdIn(mainDocument, *connector.GetOwnerElement()) : ElementId();
            if (!id.IsValid())
                return {};
            const auto [joinedId, joinedConnectorId] = joins->GetJoinedElementIdAndConnectorId(id, connector.GetConnectorId());
            return {&mainDocument, joinedId, joinedConnectorId};
        }

        // Several projects may be joined to one linked end: asked from there, the first answers.
        JoinedEnd FindJoinedEnd(const IConnector& connector)
        {
            const IElement* const pOwnerElement = connector.GetOwnerElement();
            if (!pOwnerElement)
                return Warn(L"无效pOwnerElement指针");
            IDocument* const pDocument = pOwnerElement->GetDocument();
            if (!pDocument)
                return Warn(L"无效pDocument指针");
            // A document that isn't linked holds its own joins, so one lookup is enough. From a
            // linked document the search has to go the other way, through the open projects.
            if (!pDocument->IsLinkedDocument())
                return FindJoinedEndIn(*pDocument, connector);
            // Passed over are documents that are linked themselves and projects for which no
            // dataset id of a link to pDocument is found. A project that links it but has no join
            // at this connector doesn't end the search.
            for (IDocument* const document : IDocumentManager::Get()->GetDocuments())
                if (document->IsProjectDocument() && !document->IsLinkedDocument() && !TavoDocumentUtils::GetLinkDocumentDatasetId(document, pDocument).empty())
                    if (const JoinedEnd end = FindJoinedEndIn(*document, connector); end.Id.IsValid())
                        return end;
            return {};
        }

        // For the other one: its project decides whether an end of a linked document is free.
        bool IsTaken(const IConnector& connector, const IConnector& other)
        {
            // IsConnected would count a join of any open project. Say a linked pipe end is joined
            // in project A and now project B wants it: for B only the records inside the linked
            // document and B's own joins count, so the end is still free.
            if (!ConnectorUtils::IsInTwoDocument(&connector, &other) || !connector.IsInLinkDocument())
                return connector.IsConnected();
            return connector.GetConnectedElementId().IsValid() || FindJoinedEndIn(*other.GetOwnerElement()->GetDocument(), connector).Id.IsValid();
        }

        // Both have owners, in different documents.
        bool AreJoined(const IConnector& first, const IConnector& second)
        {
            const IDocument* const firstDocument = first.GetOwnerElement()->GetDocument();
            const IDocument* const secondDocument = second.GetOwnerElement()->GetDocument();
            // A join ties an element of a main document to one of a linked document. If both are
            // linked or neither is, there is no main document to ask, and the answer is no.
            if (!firstDocument || !secondDocument || firstDocument->IsLinkedDocument() == secondDocument->IsLinkedDocument())
                return false;
            const IDocument* const mainDocument = firstDocument->IsLinkedDocument() ? secondDocument : firstDocument;
            const IMepElementJoinManager* const pElementJoinManager = IMepElementJoinManager::Get(mainDocument);
            if (!pElementJoinManager)
                return Warn(L"pElementJoinManager为空");
            // Both ids must be in terms of the main document. For the side that lives there the
            // translation changes the document of reference for nobody, so no case is needed for
            // which side is linked.
            const ElementId firstId = ConnectorUtils::GetIdIn(*mainDocument, *first.GetOwnerElement());
            const ElementId secondId = ConnectorUtils::GetIdIn(*mainDocument, *second.GetOwnerElement());
            return firstId.IsValid() && secondId.IsValid() &&
                   pElementJoinManager->GetMepElementJoin(firstId, first.GetConnectorId(), secondId, second.GetConnectorId());
        }

        // The id comes from a connection record, so a missing manager or connector means that the
        // record leads nowhere. That is warned of, and the caller gets null.
        const IConnector* FindConnector(const IElement& element, int32_t connectorId)
        {
            const IConnectorManager* const pOtherConnectorManager = ConnectorUtils::GetConnectorManager(&element);
            if (!pOtherConnectorManager)
                return Warn(L"无效pOtherConnectorManager指针");
            const IConnector* const pConnector = pOtherConnectorManager->GetConnectorById(connectorId);
            if (!pConnector)
                return Warn(L"无效pConnector指针");
            return pConnector;
        }

        bool AreCurvesInLine(const IConnector& first, const IConnector& second)
        {
            // Axes can be compared only in one coordinate system, so both are brought into that of
            // the project before the angle is tested against MaxJointAngle. If either owner is no
            // curve, the answer is false.
            const IDocument& project = ConnectorUtils::GetProject(first, second);
            return TavoAndZundElementConverter::ToMepCurve(first.GetOwnerElement()) && TavoAndZundElementConverter::ToMepCurve(second.GetOwnerElement()) &&
                   Vector3dUtils::IsParallel(ConnectorUtils::GetCoordinateIn(project, first).GetZ(), ConnectorUtils::GetCoordinateIn(project, second).GetZ(),
                                             TavoConstants::MaxJointAngle);
        }

        // Elements other than curves have no such status and are left alone, so callers needn't
        // check the kind of the owner.
        void UpdateMepCurveConnectionStatus(IElement& element)
        {
            if (IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(&element))
                Connector::UpdateMepCurveSimplifyStatus(*curve);
        }

        // A null event is accepted for the sake of DisconnectFrom, which goes on without one.
        // ConnectTo has refused before it gets here.
        void Raise(ConnectorEvent* event, int32_t eventType, IConnector* first, IConnector* second)
        {
            ConnectorEventArgs args(eventType, first, second);
            if (event)
                event->Dispatch(&args);
        }

        ConnectorEvent* FindConnectorEvent(const IDocument& document)
        {
            ConnectorEventManager* const manager = ConnectorEventManager::Get();
            return manager ? manager->GetConnectorEvent(&document) : nullptr;
        }
    } // namespace

    // --- what the connector is ---

    void Connector::SetName(const std::wstring& name)
    {
        AssignField(this, m_Name, name);
    }

    // Null is refused and changes nothing. Otherwise this also finishes what Report prepares for a
    // copy: records that are null or no longer name an element and a connector are dropped, so the
    // first record is again one that the lookups can use.
    bool Connector::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"无效pOwnerElement");
        m_OwnerElement = element;
        // A copy comes here with its references replaced: connections to what was not copied lead nowhere now.
        std::erase_if(m_ConnectedDatas, [](const auto& data) { return !data || !data->IsValid(); });
        return true;
    }

    // Negative ids are kept for "none": -1 is the default here and in ConnectedData, whose IsValid
    // asks for an id of at least 0. A connector with a negative id could not be named by a valid
    // record.
    bool Connector::SetConnectorId(int32_t id)
    {
        if (id < 0)
            return Warn(L"Connector Id不能小于0");
        return AssignField(this, m_ConnectorId, id);
    }

    // The comma drops what Warn returns, so the caller gets -1 and not whatever that would convert
    // to. The getters below that name a value after the comma do the same.
    int32_t Connector::GetConnectionDataId() const
    {
        return Warn(L"该方法不应该被调用"), -1;
    }

    bool Connector::SetConnectionDataId(int32_t)
    {
        return Warn(L"该方法不应该被调用");
    }

    MEPSystemClassification Connector::GetSystemClassification() const
    {
        return Warn(L"该方法不应该被调用"), MEPSystemClassification::None;
    }

    bool Connector::SetSystemClassification(MEPSystemClassification)
    {
        return Warn(L"该方法不应该被调用");
    }

    ElementId Connector::GetMepSystemId() const
    {
        return Warn(L"该方法不应该被调用，请在子类中重写该方法");
    }

    bool Connector::SetMepSystemId(const ElementId&)
    {
        return Warn(L"该方法不应该被调用，请在子类中重写该方法");
    }

    FlowDirectionType Connector::GetFlowDirectionType() const
    {
        return Warn(L"该方法不应该被调用");
    }

    bool Connector::SetFlowDirectionType(FlowDirectionType)
    {
        return Warn(L"该方法不应该被调用");
    }

    ConnectorType Connector::GetConnectorType() const
    {
        return Warn(L"该方法不应该被调用"), ConnectorType::Invalid;
    }

    // IsAllowConnectTo and IsExactWithin build on this answer, so a derived class has to override
    // it before its connectors can be connected sensibly.
    ConnectorDomain Connector::GetConnectorDomain() const
    {
        return Warn(L"该方法不应该被调用"), ConnectorDomain::Invalid;
    }

    bool Connector::SetConnectorInfo(OwnerPtr<IConnectorInfo>)
    {
        return Warn(L"非法调用，还不支持此接口，需派生类实现。");
    }

    // Curves and instances are the two kinds of owner that are known here. ConnectTo takes this
    // overload when it is about to mark the manager; for its checks beforehand it asks the const
    // one.
    IConnectorManager* Connector::GetOwnerConnectorManager()
    {
        if (!m_OwnerElement)
            return Warn(L"pElement指针无效");
        if (IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(m_OwnerElement))
            return curve->GetConnectorManager();
        if (IMepInstance* const instance = TavoAndZundElementConverter::ToMepInstance(m_OwnerElement))
            return instance->GetConnectorManager();
        return Warn(L"暂时只支持MepCurve与MepInstance的转换");
    }

    const IConnectorManager* Connector::GetOwnerConnectorManager() const
    {
        const IConnectorManager* const manager = ConnectorUtils::GetConnectorManager(GetOwnerElement());
        if (!manager)
            return Warn(L"暂时只支持MepCurve与MepInstance的转换");
        return manager;
    }

    // False is also the answer when the owner or its document is missing, so it doesn't prove that
    // the connector is in a main document.
    bool Connector::IsInLinkDocument() const
    {
        if (!m_OwnerElement)
            return Warn(L"无效pOwnerElement指针");
        if (!m_OwnerElement->GetDocument())
            return Warn(L"无效pDocument指针");
        return m_OwnerElement->GetDocument()->IsLinkedDocument();
    }

    // --- what it is connected to ---

    ElementId Connector::GetConnectedElementId() const
    {
        // Only the first record is read. A connector that is connected by a join alone gives an
        // invalid id here although IsConnected is true, and GetConnectedConnector relies on that
        // to turn to the join.
        return m_ConnectedDatas.empty() || !m_ConnectedDatas.front() ? ElementId() : m_ConnectedDatas.front()->GetConnectedConnectorOwnerElementId();
    }

    int32_t Connector::GetConnectedConnectorId() const
    {
        // Goes with GetConnectedElementId and reads the same first record; -1 when there is none.
        return m_ConnectedDatas.empty() || !m_ConnectedDatas.front() ? -1 : m_ConnectedDatas.front()->GetConnectedConnectorId();
    }

    const IElement* Connector::GetConnectedElement() const
    {
        // IsConnected is false for a disabled connector, so its records are not followed here.
        // GetConnectedConnector makes no such check.
        if (!IsConnected())
            return nullptr;
        if (!m_OwnerElement)
            return Warn(L"无效pOwnerElement指针");
        const IDocument* const pDocument = m_OwnerElement->GetDocument();
        if (!pDocument)
            return Warn(L"无效pDocument指针");
        // The join is the second choice, taken when the id of the first record finds no element in
        // this document.
        const IElement* const element = pDocument->GetElement(GetConnectedElementId());
        return element ? element : GetConnectedElementViaElementJoin();
    }

    // The lookup is written once, in the const overload. The cast gives back the access that the
    // caller had through a connector that isn't const.
    IElement* Connector::GetConnectedElement()
    {
        return const_cast<IElement*>(std::as_const(*this).GetConnectedElement());
    }

    const IConnector* Connector::GetConnectedConnector() const
    {
        if (!m_OwnerElement)
            return Warn(L"无效pOwnerElement指针");
        const IDocument* const pDocument = m_OwnerElement->GetDocument();
        if (!pDocument)
            return Warn(L"无效pDocument指针");
        // A valid record decides alone: if its element can't be found, the result is null with a
        // warning, and the join is not tried.
        if (!GetConnectedElementId().IsValid())
            return GetConnectedConnectorViaElementJoin();
        const IElement* const pElement = pDocument->GetElement(GetConnectedElementId());
        if (!pElement)
            return Warn(L"无效pElement指针");
        return FindConnector(*pElement, GetConnectedConnectorId());
    }

    IConnector* Connector::GetConnectedConnector()
    {
        return const_cast<IConnector*>(std::as_const(*this).GetConnectedConnector());
    }

    // The result has the connectors of the records in the order of connecting, then the joined
    // one, if there is one. It can be shorter than m_ConnectedDatas, since records whose element
    // or connector can't be found are left out.
    std::vector<const IConnector*> Connector::GetAllConnectedConnectors() const
    {
        if (!m_OwnerElement)
            return Warn(L"无效pOwnerElement指针");
        const IDocument* const pDocument = m_OwnerElement->GetDocument();
        if (!pDocument)
            return Warn(L"无效pDocument指针");
        std::vector<const IConnector*> connected;
        for (const auto& data : m_ConnectedDatas)
        {
            const IElement* const element = data ? pDocument->GetElement(data->GetConnectedConnectorOwnerElementId()) : nullptr;
            if (const IConnector* const connector = element ? FindConnector(*element, data->GetConnectedConnectorId()) : nullptr)
                connected.push_back(connector);
        }
        // This one comes from another document, so callers that deal with records only have to
        // filter it out, as UpdateForWeakParentDeletion does.
        if (const IConnector* const joined = GetConnectedConnectorViaElementJoin())
            connected.push_back(joined);
        return connected;
    }

    std::vector<IConnector*> Connector::GetAllConnectedConnectors()
    {
        std::vector<IConnector*> connected;
        for (const IConnector* const connector : std::as_const(*this).GetAllConnectedConnectors())
            connected.push_back(const_cast<IConnector*>(connector));
        return connected;
    }

    bool Connector::IsConnected() const
    {
        // The records are asked first because the join lookup costs more: from a linked document
        // it goes through the open documents. It runs only when no record is valid.
        return IsEnabled() && (std::ranges::any_of(m_ConnectedDatas, [](const auto& data) { return data && data->IsValid(); }) || IsConnectedViaElementJoin());
    }

    // Inside one document only the records of this side are read. After DisconnectFrom with
    // isOnBothSides false, this side says no while the other may still say yes.
    bool Connector::IsConnectedTo(const IConnector* other) const
    {
        if (!other)
            return Warn(L"无效pOtherConnector指针");
        if (other == this)
            return false;
        // Must come before the last line, because both AreJoined and HasConnectedDataOf use the
        // other's owner without a check.
        if (!other->GetOwnerElement())
            return Warn(L"pOtherConnectorOwnerElement为空");
        return ConnectorUtils::IsInTwoDocument(this, other) ? AreJoined(*this, *other) : HasConnectedDataOf(*other);
    }

    // A record matches when both the owner's id and the connector's id agree, so two ports of one
    // fitting are told apart. The other connector must have an owner.
    bool Connector::HasConnectedDataOf(const IConnector& other) const
    {
        return std::ranges::any_of(m_ConnectedDatas, [id = other.GetOwnerElement()->GetElementId(), connectorId = other.GetConnectorId()](const auto& data) {
            return data && data->IsSame(id, connectorId);
        });
    }

    bool Connector::IsConnectedViaElementJoin() const
    {
        return FindJoinedEnd(*this).Id.IsValid();
    }

    // The element is fetched from the main document that holds the join, not from the document of
    // this connector's owner.
    IElement* Connector::GetConnectedElementViaElementJoin() const
    {
        const JoinedEnd end = FindJoinedEnd(*this);
        return end.MainDocument ? end.MainDocument->GetElement(end.Id) : nullptr;
    }

    const IConnector* Connector::GetConnectedConnectorViaElementJoin() const
    {
        const JoinedEnd end = FindJoinedEnd(*this);
        // The connector number of the join is searched for among the connectors of that element.
        // Unlike in FindConnector, finding none gives null without a warning.
        if (const IElement* const element = end.Id.IsValid() ? end.MainDocument->GetElement(end.Id) : nullptr)
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (connector && connector->GetConnectorId() == end.ConnectorId)
                    return connector;
        return nullptr;
    }

    // --- connecting and disconnecting ---

    bool Connector::IsAllowConnectTo(const IConnector* other) const
    {
        if (!other || other == this)
            return Warn(L"无效pOtherConnector指针");
        // Both connectors must be of one domain. Misuse and a difference of domain are warned of,
        // while a disabled connector below is refused silently.
        if (GetConnectorDomain() != other->GetConnectorDomain())
            return Warn(L"专业不同，不能相连");
        if (!IsEnabled() || !other->IsEnabled())
            return false;
        // Electrical connectors are decided here and never reach the checks below, which hold each
        // connector to one connection.
        if (GetConnectorDomain() == ConnectorDomain::Electrical)
        {
            // Several wires may meet at a device. The end of a wire leads to one.
            const auto* const otherEnd = ObjectCast<MepCurveConnector>(other);
            // While this connector has no records, it takes the end of a curve only if that end
            // has none either. Any other connector it takes however many connections that one has.
            if (m_ConnectedDatas.empty())
                return !otherEnd || otherEnd->m_ConnectedDatas.empty();
            // A device that has two wires takes the end of a third, but not another device. A
            // curve's end that has a record already takes no other curve's end.
            return ObjectCast<InstanceConnector>(this) ? !ObjectCast<InstanceConnector>(other) : !otherEnd;
        }
        // Each side is asked with the other one at hand, because the project of the other decides
        // which joins count for an end in a linked document.
        if (IsTaken(*other, *this))
            return Warn(L"pOtherConnector已经与某个Connector建立了连接");
        if (IsTaken(*this, *other))
            return Warn(L"当前Connector已经与某个Connector建立了连接");
        return true;
    }

    // Writes this side only, so ConnectTo calls it once for each. A connection that is recorded
    // already is not added again, and a new one goes to the end, which leaves the first record,
    // the one that the single lookups answer with, in place.
    void Connector::AddConnectedData(const IConnector& other)
    {
        if (!HasConnectedDataOf(other))
            FieldForWrite(this, m_ConnectedDatas).push_back(std::make_unique<ConnectedData>(other.GetOwnerElement()->GetElementId(), other.GetConnectorId()));
    }

    // Removes from this side only. If there is no such record, the list stays as it was.
    void Connector::RemoveConnectedData(const IConnector& other)
    {
        const ElementId id = other.GetOwnerElement()->GetElementId();
        std::erase_if(FieldForWrite(this, m_ConnectedDatas), [&](const auto& data) { return data && data->IsSame(id, other.GetConnectorId()); });
    }

    bool Connector::AreTwisted(const IConnector& first, const IConnector& second)
    {
        // A round section looks the same however it is turned, and a connector of the Curve type
        // or one without section data has no end section to compare. If either side is such a one,
        // nothing is twisted.
        const auto canTwist = [](const IConnector& end) {
            const OwnerPtr<ISectionData> section = end.GetConnectorType() == ConnectorType::Curve ? nullptr : end.GetSectionData();
            return section && section->GetSectionType() != SectionType::Round;
        };
        return canTwist(first) && canTwist(second) && ConnectorUtils::GetSectionTurn(first, second) == ConnectorUtils::SectionTurn::Twisted;
    }

    bool Connector::IsExact(const IConnector* connector)
    {
        return IsExactWithin(connector, TavoConstants::TavoLengthTolerance, TavoConstants::TavoAngleRadianTolerance);
    }

    // A connector without a partner has nothing to be off from, and an electrical one isn't held
    // to its place, so both count as exact.
    bool Connector::IsExactWithin(const IConnector* connector, double lengthTolerance, double angleTolerance)
    {
        const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr;
        if (!partner || connector->GetConnectorDomain() == ConnectorDomain::Electrical)
            return true;
        if (ConnectorUtils::IsAirTerminalOnDuct(*connector->GetOwnerElement()) || ConnectorUtils::IsAirTerminalOnDuct(*partner->GetOwnerElement()))
            return true; // it stands on the duct's face, whatever its connector's place
        const Coordinate3d own = connector->GetCoordinate();
        const Coordinate3d other = ConnectorUtils::GetConnectedCoordinate(*connector);
        // The places must agree for every pair that gets here, including a connector of the Curve
        // type.
        if (!Vector3dUtils::IsEqual(own.GetOrigin(), other.GetOrigin(), lengthTolerance))
            return false;
        // Directions are compared only between two ends. Connected ends face each other, so the
        // partner's axis is turned round first: with (0, 0, 1) here and (0, 0, -1) there, the
        // angle measured is 0. At a connector of the Curve type the other side may leave at an
        // angle, so there the place is enough.
        return connector->GetConnectorType() == ConnectorType::Curve || partner->GetConnectorType() == ConnectorType::Curve ||
               Vector3dUtils::GetAngle(own.GetZ(), -other.GetZ()) <= angleTolerance;
    }

    // Whenever false is returned, this method has not written a record on either side.
    bool Connector::ConnectTo(IConnector* other)
    {
        // All that can be refused is refused before either side is written.
        if (!other)
            return Warn(L"pOtherConnector为空");
        if (!IsAllowConnectTo(other))
            return false;
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        if (!m_OwnerElement->GetDocument())
            return Warn(L"pDoc为空");
        if (!other->GetOwnerElement())
            return Warn(L"pOtherConnectorOwnerElement为空");
        // The records are private to Connector, and the other side's have to be written too, so
        // the interface alone is not enough.
        Connector* const pOtherConnector = ObjectCast<Connector>(other);
        if (!pOtherConnector)
            return Warn(L"无效pOtherConnector1指针");
        // Both managers are used without a check once the records are written. Finding one missing
        // only then would leave a connection without its marks.
        if (!std::as_const(*this).GetOwnerConnectorManager())
            return Warn(L"无效pConnectorManager指针");
        if (!std::as_const(*pOtherConnector).GetOwnerConnectorManager())
            return Warn(L"无效pOtherConnectorManager指针");
        // Without an event there would be nobody to make a join across documents, so this is a
        // reason to refuse.
        ConnectorEvent* const pConnectorEvent = FindConnectorEvent(*m_OwnerElement->GetDocument());
        if (!pConnectorEvent)
            return Warn(L"pConnectorEvent为空");

        // Has to precede the first event, since its handlers may already change the document.
        TransactionSteps::BeforeEdit(m_OwnerElement->GetDocument());
        const bool isAcrossDocuments = ConnectorUtils::IsInTwoDocument(this, other);
        // Only two curves in line are refused. A curve at a fitting, or two curves that meet at an
        // angle, go on even if their sections are turned.
        if (AreCurvesInLine(*this, *other) && AreTwisted(*this, *other)) // neither of them turns to the other
            return Warn(L"两个截面互相扭转，不能相连");
        Raise(pConnectorEvent, IConnectorEventArgs::BeforeConnect, this, other); // a handler makes the join across documents
        // One comparison covers two rules. Inside one document the two must not be connected yet,
        // so true against false refuses a duplicate. Across documents the handler must have made
        // the join by now, so true against true goes on, and false against true means that no join
        // came about.
        if (IsConnectedTo(other) != isAcrossDocuments)
            return false;
        if (!isAcrossDocuments)
        {
            // Both records are needed, because each side answers IsConnectedTo from its own.
            AddConnectedData(*pOtherConnector);
            pOtherConnector->AddConnectedData(*this);
        }
        Raise(pConnectorEvent, IConnectorEventArgs::AfterConnect, this, other);

        // Two instances that meet directly in one document get no connected mark; a curve on
        // either side brings it to both. Across documents this makes no difference.
        const bool areBothInstances =
            TavoAndZundElementConverter::ToMepInstance(m_OwnerElement) && TavoAndZundElementConverter::ToMepInstance(pOtherConnector->m_OwnerElement);
        for (Connector* const side : {this, pOtherConnector})
        {
            // An element of a linked document is not to be written from here, so only the side in
            // the main document is marked and updated.
            if (isAcrossDocuments && side->IsInLinkDocument())
                continue;
            if (isAcrossDocuments || !areBothInstances)
                side->GetOwnerConnectorManager()->MarkConnectedRdId();
            // Must follow the writing of the records, because the status is read from IsConnected.
            UpdateMepCurveConnectionStatus(*side->m_OwnerElement);
        }
        return true;
    }

    // With isOnBothSides false the other side keeps its record and gets no marks. That is meant
    // for an element that is being deleted and needn't be written any more.
    bool Connector::DisconnectFrom(IConnector* other, bool isOnBothSides)
    {
        if (!other || other == this)
            return Warn(L"无效pOtherConnector指针");
        Connector* const pOtherConnector = ObjectCast<Connector>(other);
        if (!pOtherConnector)
            return Warn(L"无效pOtherConnectorCast指针");
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        if (!m_OwnerElement->GetDocument())
            return Warn(L"pDoc为空");
        // RemoveConnectedData would pass silently over a connection that isn't there, so the
        // mistake is caught here, before any event is raised.
        if (!IsConnectedTo(other))
            return Warn(L"当前Connector没有和pOtherConnector建立连接");

        TransactionSteps::BeforeEdit(m_OwnerElement->GetDocument());
        const bool isAcrossDocuments = ConnectorUtils::IsInTwoDocument(this, other);
        ConnectorEvent* const pConnectorEvent = FindConnectorEvent(*m_OwnerElement->GetDocument());
        Raise(pConnectorEvent, IConnectorEventArgs::BeforeDisconnect, this, other); // a handler deletes the join across documents, and all follows from that
        if (!isAcrossDocuments)
        {
            RemoveConnectedData(*pOtherConnector);
            if (isOnBothSides)
                pOtherConnector->RemoveConnectedData(*this);
        }
        // Asked before the second event, so a handler that connects the two again doesn't change
        // the answer. Across documents it is false if no handler deleted the join.
        const bool isDisconnected = !IsConnectedTo(other);
        Raise(pConnectorEvent, IConnectorEventArgs::AfterDisconnect, this, other);

        if (!isAcrossDocuments)
            OnDisconnected(*m_OwnerElement);
        // The other owner is told only if its record was removed; otherwise its connections have
        // not changed.
        if (!isAcrossDocuments && isOnBothSides)
            OnDisconnected(*pOtherConnector->m_OwnerElement);
        return isDisconnected;
    }

    // Call it after the record is gone, as the status of a curve is computed from the connections
    // that are left. An owner without a manager just gets no marks.
    void Connector::OnDisconnected(IElement& owner)
    {
        if (IConnectorManager* const pConnectorManager = ConnectorUtils::GetConnectorManager(&owner))
        {
            pConnectorManager->MarkDisConnectedRdId();
            // A fitting therefore carries both marks after a loss, where another element has only
            // the first.
            if (TavoAndZundElementConverter::ToMepFitting(&owner)) // it takes the sizes of what is left
                pConnectorManager->MarkConnectedRdId();
        }
        UpdateMepCurveConnectionStatus(owner);
    }

    void Connector::UpdateMepCurveSimplifyStatus(IMepCurve& curve)
    {
        // Wires are curves too, but they are passed over before their connectors are looked up.
        if (ObjectCast<IWire>(&curve))
            return;
        const IConnectorManager* const pConnectorManager = std::as_const(curve).GetConnectorManager();
        if (!pConnectorManager)
            return void(Warn(L"pConnectorManager为空"));
        // The connectors with the ids 0 and 1 are the start and the end of the curve; those with
        // other ids don't count for the status.
        const IConnector* const pConnector1 = pConnectorManager->GetConnectorById(0);
        if (!pConnector1)
            return void(Warn(L"pConnector1为空"));
        const IConnector* const pConnector2 = pConnectorManager->GetConnectorById(1);
        if (!pConnector2)
            return void(Warn(L"pConnector2为空"));
        using enum MepCurveSimplifyEnum;
        const bool isEndJoined = pConnector2->IsConnected();
        // With the start connected and the end free this gives StartOnly, and the other way round
        // EndOnly. Joins count as well, because IsConnected asks for them.
        const MepCurveSimplifyEnum status = pConnector1->IsConnected() ? (isEndJoined ? BothEnds : StartOnly) : (isEndJoined ? EndOnly : NoEnd);
        // An unchanged status is not set again, so a call that finds nothing new leaves the curve
        // unwritten.
        if (curve.GetCurveSimplifyEnum() != status)
            curve.SetCurveSimplifyEnum(status);
    }

    // --- elements that are deleted and copied ---

    void Connector::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (!m_OwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        const IDocument* const pDocument = m_OwnerElement->GetDocument();
        if (!pDocument)
            return void(Warn(L"无效pDocument指针"));
        // Checked before anything is opened for writing, so a connector with no tie to the deleted
        // elements stays untouched.
        const auto isDeleted = [&](const auto& data) { return data && deletedIds.contains(data->GetConnectedConnectorOwnerElementId()); };
        if (std::ranges::none_of(m_ConnectedDatas, isDeleted))
            return;

        // The loop goes over a separate list, so DisconnectFrom may erase records meanwhile. It
        // has to come before the erasing below, since DisconnectFrom refuses when the record is
        // gone. If A and B are both deleted and only A can still be found, A leaves here with its
        // events, and B's record is dropped below.
        for (IConnector* const other : GetAllConnectedConnectors())
            if (!ConnectorUtils::IsInTwoDocument(this, other) && deletedIds.contains(other->GetOwnerElement()->GetElementId()))
                DisconnectFrom(other, false);
        // Of an element that can't be found any more there is nobody to tell of, and nothing to keep either.
        if (std::erase_if(FieldForWrite(this, m_ConnectedDatas), isDeleted) != 0)
            OnDisconnected(*m_OwnerElement);
    }

    void Connector::ReportParents(IElementParentReporter& reporter) const
    {
        // The neighbours are reported as weak parents: their deletion is to reach
        // UpdateForWeakParentDeletion, which drops the connection and keeps this element.
        for (const auto& data : m_ConnectedDatas)
            if (data)
                reporter.ReportWeak(data->GetConnectedConnectorOwnerElementId());
    }

    void Connector::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        for (const auto& data : m_ConnectedDatas)
            if (data && data->IsValid())
            {
                // If A is connected to B and C, and A and B are copied, the reference to B is to
                // lead to B's copy and the one to C is to be reset. SetOwnerElement of the copy
                // then drops the record that C has left empty.
                const ElementId& id = data->GetConnectedConnectorOwnerElementId();
                context.IsElementInCopy(id) ? reporter.ReportToCopy(id) : reporter.ReportToReset(id);
            }
    }
} // namespace tavo
