#include "TavoModelInterface/NetworkUtils.h"

#include <array>
#include <deque>
#include <unordered_map>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;
        constexpr double MaxElectricalGap = 500; // joined electrical connectors may lie so far apart

        bool IsAirTerminalOnDuct(const IElement& element)
        {
            const IElementPosition* const position = element.GetElementPosition();
            return position && ObjectCast<IAirTerminalPositionGeometry>(position->GetPositionGeometry());
        }

        Vector3d GetPlace(const IConnector& connector)
        {
            return connector.GetCoordinate().GetOrigin();
        }

        // What the move of one element asks of the elements around it, the nearest first. Nothing is changed on the way.
        class FollowingMoves
        {
        public:
            struct CurveMove
            {
                const IMepCurve* Curve = nullptr;
                Vector3d Across;                            // of the whole curve
                std::array<Vector3d, 2> Ends;               // where they come to lie
                std::map<const IConnector*, Vector3d> Slid; // connectors along the curve, and where they come to lie
                bool IsSound = true;
            };

            FollowingMoves(const IElement& moved, const Vector3d& move)
            {
                const bool hasMoved = HasMoved(moved, move);
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&moved))
                    if (connector)
                    {
                        m_Moves[connector] = move;
                        m_Places[connector] = GetPlace(*connector) + (hasMoved ? Vector3d() : move);
                    }
                m_Visited.insert(&moved);
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&moved))
                    if (connector)
                        PassOn(*connector);
                while (!m_Waiting.empty())
                {
                    const auto [connector, place] = m_Waiting.front();
                    m_Waiting.pop_front();
                    Follow(*connector, place);
                }
                for (CurveMove& curve : m_Curves)
                    curve.IsSound = curve.IsSound && IsSound(curve);
            }

            const std::map<const IConnector*, Vector3d>& GetConnectorMoves() const { return m_Moves; }
            const std::vector<std::pair<const IElement*, Vector3d>>& GetInstances() const { return m_Instances; }
            const std::vector<CurveMove>& GetCurves() const { return m_Curves; }

        private:
            // A gap like the move at one of its joints shows that the element has gone and its neighbours have not.
            static bool HasMoved(const IElement& element, const Vector3d& move)
            {
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
                {
                    const IConnector* const partner = GetPartner(connector);
                    if (!partner || connector->GetConnectorDomain() == ConnectorDomain::Electrical)
                        continue;
                    const Vector3d gap = GetPlace(*connector) - GetPlace(*partner);
                    return (gap - move).GetLength() < gap.GetLength();
                }
                return false;
            }

            // Elements of linked documents, wires, and air terminals on ducts, follow by themselves.
            static const IConnector* GetPartner(const IConnector* connector)
            {
                if (!connector || connector->IsConnectedViaElementJoin())
                    return nullptr;
                const IConnector* const partner = connector->GetConnectedConnector();
                const IElement* const element = partner ? partner->GetOwnerElement() : nullptr;
                return element && !Converter::ToWire(element) && !IsAirTerminalOnDuct(*element) ? partner : nullptr;
            }

            void PassOn(const IConnector& connector)
            {
                const IConnector* const partner = GetPartner(&connector);
                if (!partner)
                    return;
                const double allowed = connector.GetConnectorDomain() == ConnectorDomain::Electrical ? MaxElectricalGap : Eps;
                if (!Vector3dUtils::IsEqual(m_Places.at(&connector), GetPlace(*partner), allowed))
                    m_Waiting.emplace_back(partner, m_Places.at(&connector));
            }

            void Set(const IConnector& connector, const Vector3d& move)
            {
                m_Moves[&connector] = move;
                m_Places[&connector] = GetPlace(connector) + move;
            }

            void Follow(const IConnector& connector, const Vector3d& place)
            {
                const IElement* const element = connector.GetOwnerElement();
                if (const IMepCurve* const curve = Converter::ToMepCurve(element))
                    return FollowWithCurve(*curve, connector, place);
                if (!m_Visited.insert(element).second)
                    return;
                const Vector3d move = place - GetPlace(connector);
                m_Instances.emplace_back(element, move);
                const auto connectors = ConnectorUtils::GetAllConnectors(element);
                for (const IConnector* const own : connectors)
                    if (own)
                        Set(*own, move);
                for (const IConnector* const own : connectors)
                    if (own && own != &connector)
                        PassOn(*own);
            }

            void FollowWithCurve(const IMepCurve& curve, const IConnector& connector, const Vector3d& place)
            {
                const Vector3d axis = curve.GetEndPoint() - curve.GetStartPoint();
                const Vector3d move = place - GetPlace(connector);
                const Vector3d across = move - TavoMathUtils::GetProjectVector(move, axis);
                const auto [known, isNew] = m_CurveIndexes.try_emplace(&curve, m_Curves.size());
                if (isNew)
                {
                    if (!m_Visited.insert(curve.GetOwnerElement()).second) // the moved element itself
                    {
                        m_CurveIndexes.erase(known);
                        return;
                    }
                    m_Curves.push_back({&curve, across, {curve.GetStartPoint() + across, curve.GetEndPoint() + across}, {}, true});
                }
                CurveMove& following = m_Curves[known->second];
                if (!Vector3dUtils::IsEqual(following.Across, across, Eps))
                    following.IsSound = false; // its ends ask for different shifts
                if (connector.GetConnectorType() == ConnectorType::Curve)
                    following.Slid[&connector] = place;
                else
                    following.Ends[static_cast<size_t>(connector.GetConnectorId())] = place;
                if (isNew && !across.IsZero(Eps))
                {
                    const auto connectors = ConnectorUtils::GetAllConnectors(curve.GetOwnerElement());
                    for (const IConnector* const own : connectors)
                        if (own)
                            Set(*own, across);
                    for (const IConnector* const own : connectors)
                        if (own && own != &connector)
                            PassOn(*own);
                }
                Set(connector, move);
            }

            static bool IsSound(const CurveMove& following)
            {
                const Vector3d before = following.Curve->GetEndPoint() - following.Curve->GetStartPoint();
                const Vector3d after = following.Ends[1] - following.Ends[0];
                const double length = after.GetLength();
                return after.Dot(before) > 0 && length >= TavoConstants::MinMepCurveLength && length <= TavoConstants::MaxMepCurveLength;
            }

            std::map<const IConnector*, Vector3d> m_Moves;
            std::unordered_map<const IConnector*, Vector3d> m_Places; // where the connectors come to lie
            std::set<const IElement*> m_Visited;
            std::deque<std::pair<const IConnector*, Vector3d>> m_Waiting; // connectors, and where their partners come to lie
            std::vector<std::pair<const IElement*, Vector3d>> m_Instances;
            std::vector<CurveMove> m_Curves;
            std::unordered_map<const IMepCurve*, size_t> m_CurveIndexes;
        };

        void Translate(IElement& element, const Vector3d& move)
        {
            IElementTransformationComponent* const component = element.GetTransformationComponent();
            if (component && !move.IsZero(Eps))
                component->Translate(*IElementMoveContext::CreateElementMoveContext(element.GetDocument(), {element.GetElementId()}, move));
        }
    } // namespace

    void NetworkUtils::UpdateNetwork(IDocument* document, const ElementId& movedId, const Vector3d& move, std::set<ElementId>&, bool,
                                     std::set<IMepCurve*>& unresolved)
    {
        const IElement* const moved = document ? document->GetElement(movedId) : nullptr;
        if (!moved)
            return;
        const FollowingMoves following(*moved, move);
        for (const auto& [element, translation] : following.GetInstances())
            Translate(*const_cast<IElement*>(element), translation);
        for (const FollowingMoves::CurveMove& curveMove : following.GetCurves())
        {
            auto* const curve = const_cast<IMepCurve*>(curveMove.Curve);
            Translate(*const_cast<IElement*>(curveMove.Curve->GetOwnerElement()), curveMove.Across); // with the connectors along it
            if (!Vector3dUtils::IsEqual(curve->GetStartPoint(), curveMove.Ends[0], Eps) ||
                !Vector3dUtils::IsEqual(curve->GetEndPoint(), curveMove.Ends[1], Eps))
                curve->SetStartAndEndPoint(curveMove.Ends[0], curveMove.Ends[1]);
            for (const auto& [connector, place] : curveMove.Slid)
                const_cast<IConnector*>(connector)->MoveTo(place);
            if (!curveMove.IsSound)
                unresolved.insert(curve);
        }
    }

    std::map<const IConnector*, Vector3d> NetworkUtils::CollectConnectorMoves(const IDocument* document, ElementId movedId, const Vector3d& move)
    {
        const IElement* const moved = document ? document->GetElement(movedId) : nullptr;
        return moved ? FollowingMoves(*moved, move).GetConnectorMoves() : std::map<const IConnector*, Vector3d>();
    }

    Vector3d NetworkUtils::GetRealMove(IDocument* document, const ElementId& id, const Vector3d& wanted)
    {
        const IElement* const element = document ? document->GetElement(id) : nullptr;
        if (!element || !IsAirTerminalOnDuct(*element))
            return wanted;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
            if (const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr)
                if (const IMepCurve* const duct = Converter::ToMepCurve(partner->GetOwnerElement()))
                    return TavoMathUtils::GetProjectVector(wanted, duct->GetEndPoint() - duct->GetStartPoint());
        return wanted;
    }
} // namespace tavo
