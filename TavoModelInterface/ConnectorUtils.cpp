/*
 * Finds the connectors of elements, follows their connections and judges whether joints hold, also
 * across linked documents. Elements there are reached through proxies, and GetCoordinateIn brings
 * their frames into the project before anything is compared. GetPartner filters connections by
 * purpose and relies on GetAnchor for those into another document. GetAnchor in turn compares the
 * partner's place with the place that the connector would have without the present transaction's
 * changes. Most functions take null and answer with null, false or a default; those that take
 * references expect a connector with an owner element.
 */
#include "TavoModelInterface/ConnectorUtils.h"

#include <algorithm>
#include <array>

#include "RukView/ModelViewUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepElementJoin.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/IGenericElement.h"
#include "ZundModel/LinkedDocuments.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // A proxy has no connectors to ask for, so its counterpart in the linked document is
        // returned. Ordinary elements, and proxies whose linked document can't be had, come back
        // as they are.
        const IElement* GetRealElement(const IElement* element)
        {
            const auto* const proxy = ObjectCast<ILinkElementProxy>(element);
            const ILinkDocumentElement* const link = proxy ? proxy->GetLinkDocumentElement() : nullptr;
            const IDocument* const linkedDocument = link ? link->GetLinkedDocument() : nullptr;
            return linkedDocument ? linkedDocument->GetElement(proxy->GetLinkedElementId()) : element;
        }

        bool IsOnTransition(const IConnector& connector)
        {
            return FittingPartTypeUtils::IsTransitionFitting(ConnectorUtils::GetFitting(&connector));
        }

        // Caps, and transitions at a curve: they go to what they are joined to, and the curve ends there.
        bool FollowsByItself(const IElement& element)
        {
            const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(&element);
            return FittingPartTypeUtils::IsCapFitting(fitting) ||
                   (FittingPartTypeUtils::IsTransitionFitting(fitting) && std::ranges::any_of(ConnectorUtils::GetPartners(*fitting), [](const auto* partner) {
                        // A null partner is a free side, and it counts like a curve.
                        return !partner || TavoAndZundElementConverter::ToMepCurve(partner->GetOwnerElement());
                    }));
        }

        const IConnector* FindConnector(const IConnectorManager* connectors, int32_t id)
        {
            return connectors ? connectors->GetConnectorById(id) : nullptr;
        }

        // For a fitting with two connectors this is the far side; with more it is the first other
        // one in the manager's order. They are told apart by address.
        const IConnector* GetOtherConnector(const IConnector& connector)
        {
            for (const IConnector* const other : ConnectorUtils::GetAllConnectors(connector.GetOwnerElement()))
                if (other && other != &connector)
                    return other;
            return nullptr;
        }

        // No connector or no section counts as area 0.
        double GetArea(const IConnector* connector)
        {
            const OwnerPtr<ISectionData> section = connector ? connector->GetSectionData() : nullptr;
            return section ? section->GetArea() : 0.0;
        }

        // By its point and directions: a mirroring matrix would turn it round.
        Coordinate3d PlaceFrame(const Coordinate3d& frame, const Matrix4d& matrix)
        {
            const Vector3d y = Vector3dUtils::TransformVector(frame.GetY(), matrix);
            const Vector3d z = Vector3dUtils::TransformVector(frame.GetZ(), matrix);
            // The x axis is computed as y cross z, which keeps the frame right-handed. Mirrored in
            // x, a frame along the world axes keeps its y and z, and y cross z is again (1,0,0),
            // where the matrix alone would give (-1,0,0).
            return Coordinate3d(Vector3dUtils::TransformPoint(frame.GetOrigin(), matrix), y.Cross(z), y);
        }

        // Where the connector would lie now if its element hadn't been changed in the present transaction. The level may have been.
        Coordinate3d GetUnchangedCoordinate(const IConnector& connector)
        {
            const IElement& element = *connector.GetOwnerElement();
            const IElement* const former = UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId());
            const IConnector* const old = ConnectorUtils::GetConnector(former, connector.GetConnectorId());
            // Without a former state of the element, or without this connector in it, the present
            // place is the only one there is.
            if (!old)
                return connector.GetCoordinate();
            // The parts of a former element go on asking the present one for its place and its level.
            const IElementPosition& position = *element.GetElementPosition();
            const IElementPosition& formerPosition = *former->GetElementPosition();
            // This frame already contains the present place, as said above, so the steps below
            // have to exchange it for the former one.
            Coordinate3d frame = old->GetCoordinate();
            if (TavoAndZundElementConverter::ToMepInstance(&element))
            {
                const Matrix4d place = position.ComputeLocalToWorldCoordinateSystemTransformMatrix();
                // Read from left to right: out of the present placement into the instance's own
                // coordinates, then out into the world by the former placement. The frame is built
                // from the placement's translation and two axes to get the inverse as its local
                // matrix.
                frame.Transform(Coordinate3d(place.GetTranslation(), place.GetX(), place.GetY()).GetLocalMatrix() *
                                formerPosition.ComputeLocalToWorldCoordinateSystemTransformMatrix());
            }
            else if (connector.GetConnectorType() == ConnectorType::End && TavoMepCurveUtils::IsStraight(TavoAndZundElementConverter::ToMepCurve(&element)))
            {
                // The ids of the ends serve as point indices, 0 and 1, so 1 - id is the opposite
                // end. The direction points out of the curve: with points (0,0,0) and (10,0,0),
                // connector 1 gets (10,0,0) as both place and direction.
                const Vector3d end = formerPosition.GetPointByIndex(connector.GetConnectorId());
                frame = Coordinate3d(end, end - formerPosition.GetPointByIndex(1 - connector.GetConnectorId()));
            }
            // Exchanges the present base for the former one in the same way. If the element's base
            // rose from 0 to 3, the frame goes down by 3; with equal bases nothing changes.
            frame.Transform(position.GetBaseCoordinate3d().GetLocalMatrix() * formerPosition.GetBaseCoordinate3d().GetWorldMatrix());
            return frame;
        }

        // The join manager belongs to an element, so its own former state shows which joins
        // existed before. If there is no such state, the join counts as an old one.
        bool IsMadeInTransaction(const IMepElementJoinManager& joins, const ElementId& ownId, const IMepElementJoin& join)
        {
            const IElement* const element = joins.GetOwnerElement();
            const auto* const former = ObjectCast<IGenericElement>(UserTransactionUtils::GetFormerElement(element->GetDocument(), element->GetElementId()));
            const auto* const formerJoins = former ? ObjectCast<IMepElementJoinManager>(former->GetExternalObject()) : nullptr;
            return formerJoins && !formerJoins->GetMepElementJoinIds(ownId).contains(join.GetOwnerElementId());
        }
    } // namespace

    // Proxies aren't resolved here; GetAllConnectors does that before it calls this.
    const IConnectorManager* ConnectorUtils::GetConnectorManager(const IElement* element)
    {
        if (const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(element))
            return curve->GetConnectorManager();
        const IMepInstance* const instance = TavoAndZundElementConverter::ToMepInstance(element);
        return instance ? instance->GetConnectorManager() : nullptr;
    }

    IConnectorManager* ConnectorUtils::GetConnectorManager(IElement* element)
    {
        // The cast to const picks the other overload; without it the function would call itself
        // for ever. Casting constness away again is sound because the caller passed a non-const
        // element.
        return const_cast<IConnectorManager*>(GetConnectorManager(static_cast<const IElement*>(element)));
    }

    const IConnector* ConnectorUtils::GetConnector(const IElement* element, int32_t id)
    {
        return FindConnector(GetConnectorManager(element), id);
    }

    const IConnector* ConnectorUtils::GetConnector(const IMepCurve& curve, int32_t id)
    {
        return FindConnector(curve.GetConnectorManager(), id);
    }

    const IConnector* ConnectorUtils::GetConnector(const IMepInstance& instance, int32_t id)
    {
        return FindConnector(instance.GetConnectorManager(), id);
    }

    IConnector* ConnectorUtils::GetConnector(IMepInstance& instance, int32_t id)
    {
        // as_const selects the const overload, for the same reason as in GetConnectorManager.
        return const_cast<IConnector*>(GetConnector(std::as_const(instance), id));
    }

    // Matched by connector id. Null if the element has no former state or had no such connector
    // then.
    const IConnector* ConnectorUtils::GetFormer(const IConnector& connector)
    {
        const IElement& element = *connector.GetOwnerElement();
        return GetConnector(UserTransactionUtils::GetFormerElement(element.GetDocument(), element.GetElementId()), connector.GetConnectorId());
    }

    const IMepFitting* ConnectorUtils::GetFitting(const IConnector* connector)
    {
        return connector ? TavoAndZundElementConverter::ToMepFitting(connector->GetOwnerElement()) : nullptr;
    }

    // Joined::Anywhere lets wires through, and a partner in another document as long as GetAnchor
    // finds the joint intact. InNetwork and Following both leave out wires and other documents;
    // Following also leaves out air terminals that sit on a duct.
    const IConnector* ConnectorUtils::GetPartner(const IConnector* connector, Joined who)
    {
        const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr;
        const IElement* const element = partner ? partner->GetOwnerElement() : nullptr;
        if (!element || (IsInTwoDocument(connector, partner) && (who != Joined::Anywhere || !GetAnchor(*connector))))
            return nullptr;
        const bool areWiresLeftOut = who == Joined::InNetwork || who == Joined::Following;
        const bool isLeftOut = (areWiresLeftOut && TavoAndZundElementConverter::ToWire(element)) || (who == Joined::Following && IsAirTerminalOnDuct(*element));
        return isLeftOut ? nullptr : partner;
    }

    // Told by the kind of position geometry, not by the category or by what the terminal is
    // connected to.
    bool ConnectorUtils::IsAirTerminalOnDuct(const IElement& element)
    {
        const IElementPosition* const position = element.GetElementPosition();
        return position && ObjectCast<IAirTerminalPositionGeometry>(position->GetPositionGeometry());
    }

    // The index in the result is the connector's id, and null marks a side without a partner. Ids
    // 0 and 2 give three entries, the middle one null, so callers must check each entry.
    std::vector<const IConnector*> ConnectorUtils::GetPartners(const IMepInstance& instance)
    {
        std::vector<const IConnector*> partners;
        if (const IConnectorManager* const connectors = instance.GetConnectorManager())
            for (const auto& connector : connectors->GetConnectors())
            {
                // A negative id would turn into a huge index in the cast below.
                if (!connector || connector->GetConnectorId() < 0)
                    continue;
                const auto index = static_cast<size_t>(connector->GetConnectorId());
                if (partners.size() <= index)
                    partners.resize(index + 1);
                partners[index] = GetPartner(connector.get(), Joined::Anywhere);
            }
        return partners;
    }

    // A joint made in this transaction allows any place. An older one allows places no farther
    // from the partner than the unchanged connector would be: if that was 2 away, 1.5 holds and 3
    // doesn't. An existing gap may therefore shrink but not grow.
    bool ConnectorUtils::Anchor::Holds(const Vector3d& place) const
    {
        return IsNew ||
               Vector3dUtils::Distance(place, Frame.GetOrigin()) <= Vector3dUtils::Distance(Place, Frame.GetOrigin()) + TavoConstants::TavoLengthTolerance;
    }

    // The place that a joint made through an element join ties the connector to. Empty when there
    // is no such join, when the connector is electrical, or when the two sides have drifted too
    // far apart to count as joined.
    std::optional<ConnectorUtils::Anchor> ConnectorUtils::GetAnchor(const IConnector& connector)
    {
        const IElement* const element = connector.GetOwnerElement();
        const IMepElementJoinManager* const joins = element ? IMepElementJoinManager::Get(std::as_const(*element).GetDocument()) : nullptr;
        const IMepElementJoin* const join = joins ? joins->GetMepElementJoin(element->GetElementId(), connector.GetConnectorId()) : nullptr;
        const IConnector* const partner = join ? connector.GetConnectedConnectorViaElementJoin() : nullptr;
        if (!partner || connector.GetConnectorDomain() == ConnectorDomain::Electrical)
            return std::nullopt;
        // The partner's frame, brought into this element's document, so that it can be compared
        // with the connector's own.
        const Coordinate3d frame = GetConnectedCoordinate(connector);
        // A new joint skips the checks for gap and angle, since the element's former place says
        // nothing about it.
        if (IsMadeInTransaction(*joins, element->GetElementId(), *join))
            return Anchor{frame, frame.GetOrigin(), true};
        // Measured from the unchanged place, so that the change under way can't dissolve the joint
        // that is meant to limit it; Holds then judges the new place.
        const Coordinate3d own = GetUnchangedCoordinate(connector);
        // Where either side is a connector along a curve, only the gap counts.
        const bool isAlong = connector.GetConnectorType() == ConnectorType::Curve || partner->GetConnectorType() == ConnectorType::Curve;
        // Joined connectors face each other, so the partner's z is reversed: z axes (1,0,0) and
        // (-1,0,0) make an angle of 0.
        if (Vector3dUtils::Distance(own.GetOrigin(), frame.GetOrigin()) > TavoConstants::MaxJointGap ||
            (!isAlong && Vector3dUtils::GetAngle(own.GetZ(), -frame.GetZ()) > TavoConstants::MaxJointAngle))
            return std::nullopt;
        return Anchor{frame, own.GetOrigin(), false};
    }

    // A connector without an anchor may lie anywhere.
    bool ConnectorUtils::CanLieAt(const IConnector& connector, const Vector3d& place)
    {
        const std::optional<Anchor> anchor = GetAnchor(connector);
        return !anchor || anchor->Holds(place);
    }

    // Tells whether the element, or one that hangs together with it through instances alone, has
    // an anchor. Curves aren't entered, so the search ends at them, and for a curve itself the
    // answer is false.
    bool ConnectorUtils::IsAnchored(const IElement* element)
    {
        std::vector<const IElement*> elements; // without a curve between them
        const auto add = [&](const IElement* joined) {
            // Skipping elements already listed keeps the search finite when fittings form a ring.
            if (TavoAndZundElementConverter::ToMepInstance(joined) && std::ranges::find(elements, joined) == elements.end())
                elements.push_back(joined);
        };
        add(element);
        // The list grows inside the loop, so it is walked by index; iterators would become
        // invalid.
        for (size_t i = 0; i < elements.size(); ++i)
            for (const IConnector* const connector : GetAllConnectors(elements[i]))
                if (connector && GetAnchor(*connector))
                    return true;
                else if (const IConnector* const partner = GetPartner(connector, Joined::Following))
                    add(partner->GetOwnerElement());
        return false;
    }

    // True for two instances that meet without a curve between them, neither of which
    // FollowsByItself. A linked partner doesn't count.
    bool ConnectorUtils::IsJoinedDirectly(const IConnector& connector)
    {
        const IConnector* const partner = connector.GetConnectedConnector();
        return partner && !IsLinked(*partner) && std::ranges::all_of(std::array{&connector, partner}, [](const IConnector* end) {
                   return TavoAndZundElementConverter::ToMepInstance(end->GetOwnerElement()) && !FollowsByItself(*end->GetOwnerElement());
               });
    }

    // For a proxy these are the connectors of the element in the linked document, with coordinates
    // in that document. The pointers still belong to the connector manager, and callers check the
    // entries for null.
    std::vector<const IConnector*> ConnectorUtils::GetAllConnectors(const IElement* element)
    {
        std::vector<const IConnector*> connectors;
        if (const IConnectorManager* const manager = GetConnectorManager(GetRealElement(element)))
            for (const auto& connector : manager->GetConnectors())
                connectors.push_back(connector.get());
        return connectors;
    }

    std::vector<IConnector*> ConnectorUtils::GetAllConnectors(IElement* element)
    {
        std::vector<IConnector*> connectors;
        for (const IConnector* const connector : GetAllConnectors(static_cast<const IElement*>(element)))
            connectors.push_back(const_cast<IConnector*>(connector));
        return connectors;
    }

    // Each element appears once, in the order found, even if several connectors lead to it. No
    // filter applies here, unlike in GetPartner: wires are included.
    std::vector<IElement*> ConnectorUtils::GetAllConnectedElements(const IElement* element)
    {
        std::vector<IElement*> elements;
        for (const IConnector* const connector : GetAllConnectors(element))
            if (connector)
                for (const IConnector* const other : connector->GetAllConnectedConnectors())
                {
                    IElement* const connected = const_cast<IElement*>(other->GetOwnerElement());
                    if (connected && std::ranges::find(elements, connected) == elements.end())
                        elements.push_back(connected);
                }
        return elements;
    }

    bool ConnectorUtils::HasConnectedConnector(const IElement* element)
    {
        return std::ranges::any_of(GetAllConnectors(element), [](const IConnector* connector) { return connector && connector->IsConnected(); });
    }

    // Not the opposite of HasConnectedConnector: a tee with two of three sides joined answers true
    // to both, an element without connectors false to both.
    bool ConnectorUtils::HasUnconnectedConnector(const IElement* element)
    {
        return std::ranges::any_of(GetAllConnectors(element), [](const IConnector* connector) { return connector && !connector->IsConnected(); });
    }

    // Compares the documents themselves; if either connector or its element is missing, the answer
    // is false.
    bool ConnectorUtils::IsInTwoDocument(const IConnector* first, const IConnector* second)
    {
        const IElement* const firstElement = first ? first->GetOwnerElement() : nullptr;
        const IElement* const secondElement = second ? second->GetOwnerElement() : nullptr;
        return firstElement && secondElement && firstElement->GetDocument() != secondElement->GetDocument();
    }

    // The document of the side that isn't linked. If neither is, the first one's is taken.
    const IDocument& ConnectorUtils::GetProject(const IConnector& first, const IConnector& second)
    {
        return *(first.IsInLinkDocument() ? second : first).GetOwnerElement()->GetDocument();
    }

    // Walks over any number of transitions in a row: from a duct through a transition to a tee, it
    // returns the tee's connector. The result is null if the last transition has nothing on its
    // far side.
    const IConnector* ConnectorUtils::GetConnectedConnectorSkipTransition(const IConnector* connector)
    {
        std::vector<const IConnector*> passed;
        const IConnector* connected = connector ? connector->GetConnectedConnector() : nullptr;
        while (connected && IsOnTransition(*connected))
        {
            // Coming back to a connector already passed would otherwise make the loop endless.
            if (std::ranges::find(passed, connected) != passed.end())
                return nullptr; // transitions in a ring
            passed.push_back(connected);
            const IConnector* const farSide = GetOtherConnector(*connected);
            connected = farSide ? farSide->GetConnectedConnector() : nullptr;
        }
        return connected;
    }

    IConnector* ConnectorUtils::GetConnectedConnectorSkipTransition(IConnector* connector)
    {
        return const_cast<IConnector*>(GetConnectedConnectorSkipTransition(static_cast<const IConnector*>(connector)));
    }

    // True also when there was nothing to disconnect.
    bool ConnectorUtils::DisconnectAll(IElement* element)
    {
        bool isDone = true;
        for (IConnector* const connector : GetAllConnectors(element))
            if (connector)
                for (IConnector* const other : connector->GetAllConnectedConnectors())
                    isDone = connector->DisconnectFrom(other) && isDone;
        return isDone;
    }

    // Ordered by section area. One without a section has 0 and comes before every real section;
    // for equal areas neither is less, as sorting requires.
    bool ConnectorUtils::IsConnectorLessThan(const IConnector* first, const IConnector* second)
    {
        return GetArea(first) < GetArea(second);
    }

    bool ConnectorUtils::ModifyConnectorRadiusBindingParameter(IConnector* connector, double radius)
    {
        // The section names the element parameter that the size is bound to, and tells whether it
        // holds a radius or a diameter. A radius of 50 is written as 100 into a diameter.
        const OwnerPtr<ISectionData> section = connector ? connector->GetSectionData() : nullptr;
        return section && TavoElementUtils::SetParameterValue(connector->GetOwnerElement(), section->GetDiameterOrRadiusBindingParameterUid(),
                                                              section->IsUseRadiusUid() ? radius : 2 * radius);
    }

    bool ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(IConnector* connector, double width, double height)
    {
        const OwnerPtr<ISectionData> section = connector ? connector->GetSectionData() : nullptr;
        if (!section)
            return false;
        const bool isWidthWritten = TavoElementUtils::SetParameterValue(connector->GetOwnerElement(), section->GetWidthBindingParameterUid(), width);
        // The height is written before the width's result is looked at, so both are tried even if
        // the first fails. True means that both succeeded.
        return TavoElementUtils::SetParameterValue(connector->GetOwnerElement(), section->GetHeightBindingParameterUid(), height) && isWidthWritten;
    }

    // Compares how two sections are turned about their common axis, after bringing both frames
    // into the project.
    ConnectorUtils::SectionTurn ConnectorUtils::GetSectionTurn(const IConnector& first, const IConnector& second)
    {
        // Ten degrees, in radians.
        constexpr double MaxTilt = 10 * Constants::MATH_PI / 180;
        const IDocument& project = GetProject(first, second);
        const Coordinate3d frame = GetCoordinateIn(project, second);
        const Vector3d up = GetCoordinateIn(project, first).GetY();
        // A tray upside down doesn't fit, so the full angle between the height axes counts, and a
        // half turn is twisted.
        if (first.GetConnectorDomain() == ConnectorDomain::CableTray) // one side is open
            return Vector3dUtils::GetAngle(up, frame.GetY()) > MaxTilt ? SectionTurn::Twisted : SectionTurn::None;
        // Absolute values, because a closed section looks the same after a half turn.
        const double alongHeight = std::abs(up.Dot(frame.GetY()));
        const double alongWidth = std::abs(up.Dot(frame.GetX()));
        // The smaller over the larger part gives the tilt from the nearer axis. Turned by 30
        // degrees, the parts are 0.87 and 0.5, the tilt is 30 and the section is twisted. Turned
        // by 85, they are 0.09 and 1.0, the tilt is only 5, and the larger share along the width
        // makes it a quarter turn.
        if (std::atan2(std::min(alongHeight, alongWidth), std::max(alongHeight, alongWidth)) > MaxTilt)
            return SectionTurn::Twisted;
        return alongHeight < alongWidth ? SectionTurn::Quarter : SectionTurn::None;
    }

    // Names the side of the family that the view looks at. Views that are neither plan, ceiling
    // nor elevation get an empty name.
    std::wstring ConnectorUtils::GetModelViewUserDataIdInFamily(const IModelView* view)
    {
        if (ruk::DrelModelViewUtil::IsPlanOrCeilingView(view))
            return L"BMVI_BaseLevel";
        if (!view || view->GetViewType() != IModelView::ElevationViewType)
            return {};
        const Vector3d towardsViewer = view->GetDirectionZ();
        // An elevation that looks aslant is given to the axis it follows more closely, and at
        // exactly 45 degrees to front or back. A direction of (-1,0,0) gives left, (0,-1,0) front.
        if (std::fabs(towardsViewer.GetX()) > std::fabs(towardsViewer.GetY()))
            return towardsViewer.GetX() < 0 ? L"BMVI_Left" : L"BMVI_Right";
        return towardsViewer.GetY() < 0 ? L"BMVI_Front" : L"BMVI_Back";
    }

    Coordinate3d ConnectorUtils::GetConnectorCoordinateForModelView(const IConnector* connector, const IModelView* view)
    {
        return connector ? connector->Get2dCoordinate(GetModelViewUserDataIdInFamily(view)) : Coordinate3d();
    }

    // In the document of the given connector. An unconnected one gets a default frame that can't
    // be told from a real one, so callers should know beforehand that there is a partner.
    Coordinate3d ConnectorUtils::GetConnectedCoordinate(const IConnector& connector)
    {
        const IConnector* const partner = connector.GetConnectedConnector();
        return partner ? GetCoordinateIn(*connector.GetOwnerElement()->GetDocument(), *partner) : Coordinate3d();
    }

    Coordinate3d ConnectorUtils::GetCoordinateIn(const IDocument& project, const IConnector& connector)
    {
        const Coordinate3d frame = connector.GetCoordinate();
        const IElement* const element = connector.GetOwnerElement();
        // Frames in the project itself need no transform.
        if (!element || element->GetDocument() == &project)
            return frame;
        const auto* const proxy = ObjectCast<ILinkElementProxy>(project.GetElement(GetIdIn(project, *element)));
        // Without a proxy no link transform can be found, and the frame stays in the linked
        // document's coordinates.
        return proxy ? PlaceFrame(frame, GetLinkedDatasetToHostDatasetLatestTransformMat(proxy)) : frame;
    }

    // The id under which the project knows an element: its own, or that of the proxy for an
    // element of a linked document. An invalid id means that the project has none.
    ElementId ConnectorUtils::GetIdIn(const IDocument& project, const IElement& element)
    {
        if (element.GetDocument() == &project)
            return element.GetElementId();
        const std::wstring linkDocDatasetId = TavoDocumentUtils::GetLinkDocumentDatasetId(&project, element.GetDocument());
        if (linkDocDatasetId.empty())
            return Warn(L"linkDocDatasetId为空");
        const ILinkElementToProxyMap* const linkElementToProxyMap = ILinkElementToProxyMap::Get();
        if (!linkElementToProxyMap)
            return Warn(L"linkElementToProxyMap为空");
        // The map serves several documents, so the key needs the project's runtime id as well as
        // the dataset and the element's id.
        const ElementId proxyId = linkElementToProxyMap->GetProxy(project.GetRuntimeId(), {linkDocDatasetId, element.GetElementId()});
        // The map lies outside the project, so the proxy that it names is looked up there before
        // its id is given out.
        return project.GetElement(proxyId) ? proxyId : ElementId();
    }

    // Takes the proxy from the caller, which saves the search that GetCoordinateIn makes for it.
    Vector3d ConnectorUtils::GetLinkedConnectorPoint(const IConnector* connector, const ILinkElementProxy* proxy)
    {
        return connector ? Vector3dUtils::TransformPoint(connector->GetCoordinate().GetOrigin(), GetLinkedDatasetToHostDatasetLatestTransformMat(proxy))
                         : Vector3d();
    }

    // Read from the link element at each call, so it follows the link when that is moved. Don't
    // keep the result across such a change.
    Matrix4d ConnectorUtils::GetLinkedDatasetToHostDatasetLatestTransformMat(const ILinkElementProxy* proxy)
    {
        const ILinkDocumentElement* const link = proxy ? proxy->GetLinkDocumentElement() : nullptr;
        return link ? link->GetLinkTransform() : Matrix4d();
    }
} // namespace tavo
