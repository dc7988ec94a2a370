// What moved elements ask of those around them, the nearest first. Nothing is changed on the way: previewing a move and
// carrying it out are one computation.
//
// Curves stretch: they ask for what is across them alone, and are asked for no more. Where nobody has asked for anything, fittings and devices slide along
// the curves that can stay, and what is dragged in plan goes up or down with its slopes. Of two that ask for different things the first one holds. Where a
// curve would lean or be used up then, all is computed again with less left open, so that more goes along.
#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <unordered_map>

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/Neighbours/AskedMove.h"
#include "TavoModelInterface/Neighbours/RefusalReason.h"

namespace tavo
{
    class FollowingMoves
    {
    public:
        static constexpr double MaxElectricalGap = 500;                              // joined electrical connectors may lie so far apart
        using Moves = std::vector<std::pair<const zund::IElement*, zund::Vector3d>>; // each element once
        struct CurveMove
        {
            const IMepCurve* Curve = nullptr;
            zund::Vector3d Across;                            // of the whole curve
            std::array<zund::Vector3d, 2> Ends;               // where they come to lie
            std::map<const IConnector*, zund::Vector3d> Slid; // connectors along the curve, and where they come to lie
            double Turn = 0;                                  // in radians; about pi where it comes to point the other way
            bool HasLength = true;

            bool IsSound() const;
        };

        enum class Bridges // past which nothing follows
        {
            None,
            WhereSizesDiffer, // transitions, there already or still to come
            AtMoved           // and where the moved ones end, as they are about to get other sizes
        };

        // The moved ones go as told from where they stand. Those that are held neither follow nor pass anything on.
        explicit FollowingMoves(const Moves& moved, std::set<const zund::IElement*> held = {}, Bridges bridges = Bridges::None);
        FollowingMoves(const std::vector<const zund::IElement*>& moved, const zund::Vector3d& move); // all by the same way

        // How far a fitting or curve goes when its end is to lie that far aside.
        static zund::Vector3d GetMoveAside(const IConnector& end, const zund::Vector3d& move);

        // Whether a curve that is lifted goes up by just that: where it is slanted itself, or what it leads to, its ends slide along the slants.
        static bool GoesStraightUp(const IMepCurve& curve);

        const std::map<const IConnector*, zund::Vector3d>& GetConnectorMoves() const { return m_Moves; }
        const std::vector<std::pair<const zund::IElement*, zund::Vector3d>>& GetInstances() const { return m_Instances; }
        const std::vector<CurveMove>& GetCurves() const { return m_Curves; }
        // Where what is joined would come apart, or a curve would lean or be used up. Those that can be turned round may point the other way.
        std::optional<RefusalReason> FindRefusal(const std::function<bool(const IMepCurve&)>& canTurnRound = {}) const;
        bool AreAllSound() const { return !FindRefusal(); }
        void CarryOut(const std::set<zund::ElementId>& unstretchedIds = {}) const; // curves whose ends others put in place

    private:
        struct Element
        {
            const zund::IElement* Element;
            const IMepCurve* Curve; // null for what doesn't stretch
            AskedMove Asked;
            zund::Vector3d LineOffset; // from where it stands to the lines on which it slides
            zund::Vector3d Whole;      // how far it goes when no curve that leads to it gets longer or shorter
        };

        enum class Open // to those who follow
        {
            Heights, // how high what is dragged in plan comes to lie, too
            Slides,  // how far fittings and devices slide
            Nothing
        };

        FollowingMoves(const Moves& moved, std::set<const zund::IElement*> held, Bridges bridges, Open open);
        bool DoAllFit() const;
        bool IsBridged(const IConnector& connector, const IConnector& partner) const;
        const IConnector* TakeNeedlessTransition(size_t index, const IConnector& connector);
        bool IsMoved(const zund::IElement* element) const;
        zund::Vector3d GetMove(const zund::IElement* element) const;
        void LeaveHeightOpen(Element& moved) const;
        void SlideAlongCurves(Element& element) const;
        bool HasRoom(const Element& element, const zund::Vector3d& move) const;
        bool CanBeAsked(const IConnector& connector, const IConnector& partner) const;
        bool PassOn(size_t index, const IConnector& connector, const IConnector& partner);
        bool AddFollower(size_t index, const IConnector& connector, const IConnector& partner, const zund::Vector3d& wanted);
        static bool BeginCurve(const Element& from, const IConnector& end, Element& curve);
        bool BeginInstance(const Element& from, const IConnector& joint, Element& instance) const;
        void CollectInstances();
        void CollectCurves();
        void AddCurve(const IMepCurve& curve, const zund::Vector3d& across);
        bool IsTorn(const IConnector& connector, const zund::Vector3d& move) const;
        zund::Vector3d GetJointMove(const IConnector& connector, const zund::Vector3d& axis, const zund::Vector3d& across) const;

        size_t m_MovedCount;
        std::set<const zund::IElement*> m_Held;
        Bridges m_Bridges;
        std::vector<Element> m_Elements; // the moved ones first
        std::unordered_map<const zund::IElement*, size_t> m_Indexes;
        std::map<const IConnector*, zund::Vector3d> m_Moves;
        std::vector<std::pair<const zund::IElement*, zund::Vector3d>> m_Instances;
        std::vector<CurveMove> m_Curves;
    };
} // namespace tavo
