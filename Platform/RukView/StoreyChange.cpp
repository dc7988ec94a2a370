/*
 * Moves elements to other storeys by exchanging the ids they hold. A constructor fills one map
 * from old to new ids, levels first, because AddPlans derives the entries for views and work
 * planes from them. Apply replaces the ids in an element's fields; Raise does so for a copy and
 * returns how far its base rose. The static initialiser hooks this into copying.
 */
#include "RukView/StoreyChange.h"

#include <algorithm>

#include "RukView/ILevel.h"
#include "RukView/ModelViewUtils.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/Copying.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;

namespace ruk
{
    namespace
    {
        // A level may keep what stands on it without being a storey.
        const ILevel* FindNearest(const std::vector<ILevel*>& storeys, const ILevel* level, double distance)
        {
            const auto getGap = [&](const ILevel* other) { return std::fabs(level->GetElevation() + distance - other->GetElevation()); };
            // Starting with the level itself keeps it unless a storey is clearly nearer. From 0
            // with a distance of 3100 and storeys at 0, 3000 and 6000, the gaps are 3100, 100 and
            // 2900, so 3000 wins.
            const ILevel* nearest = level;
            for (const ILevel* const storey : storeys)
                if (getGap(storey) < getGap(nearest) - Constants::DOUBLE_EPS)
                    nearest = storey;
            return nearest;
        }

        class IdReplacer final : public NdbFieldVisitor
        {
        public:
            explicit IdReplacer(const std::unordered_map<ElementId, ElementId>& newIds) : m_NewIds(newIds) {}
            void VisitElementId(ElementId& id) override
            {
                // Looks up once and does not follow chains. If 1 becomes 2 and 2 becomes 3, an id
                // of 1 ends as 2.
                if (const auto entry = m_NewIds.find(id); entry != m_NewIds.end())
                    id = entry->second;
            }

        private:
            const std::unordered_map<ElementId, ElementId>& m_NewIds;
        };

        [[maybe_unused]] const bool s_AreCopiesRaised = [] {
            ICopyOperator::SetStoreyCallback([](IDocument* document, double distance, const ElementId& modelViewId) -> ICopyOperator::RaiseCallback {
                StoreyChange change(document, distance, modelViewId);
                if (change.IsEmpty())
                    return nullptr;
                // The callback owns the change, so one map serves each copy it is called for.
                return [change = std::move(change)](IElement& copy) { return change.Raise(copy); };
            });
            return true;
        }();
    } // namespace

    StoreyChange::StoreyChange(IDocument* document, double distance, const ElementId& modelViewId)
    {
        const std::vector<ILevel*> storeys = LevelUtils::GetStoreyLevelsFromLowToHigh(document);
        // Goes through all levels, while only storeys can be the new ones.
        for (const ILevel* const level : LevelUtils::GetLevels(document))
            if (const ILevel* const nearest = FindNearest(storeys, level, distance); nearest != level)
                m_NewIds[level->GetElementId()] = nearest->GetElementId();
        AddPlans(document, modelViewId);
    }

    StoreyChange::StoreyChange(IDocument* document, const ElementId& levelId, const ElementId& newLevelId)
    {
        // Unless both ids name levels and differ, the map stays empty and Apply does nothing.
        if (levelId != newLevelId && LevelUtils::GetLevelById(document, levelId) && LevelUtils::GetLevelById(document, newLevelId))
            m_NewIds[levelId] = newLevelId;
        AddPlans(document, {});
    }

    // Those of the same kind, with their work planes.
    void StoreyChange::AddPlans(const IDocument* document, const ElementId& modelViewId)
    {
        if (IsEmpty())
            return;
        std::map<std::pair<ElementId, std::wstring>, const IModelView*> plans;
        const std::vector<IModelView*> views = IModelView::GetAllModelViews(document);
        for (const IModelView* const view : views)
            if (DrelModelViewUtil::IsPlanOrCeilingView(view))
            {
                // A reference to the map's slot, null at first. The first view of a level and type
                // takes it, and the view named by modelViewId displaces that one.
                const IModelView*& plan = plans[{DrelModelViewUtil::GetWorkLevelId(view), view->GetViewType()}];
                if (!plan || view->GetElementId() == modelViewId)
                    plan = view;
            }
        for (const IModelView* const view : views)
        {
            // Searches by level while the loop adds ids of views and work planes to the same map.
            const auto newLevel = m_NewIds.find(DrelModelViewUtil::GetWorkLevelId(view));
            // The view type is part of the key, so a ceiling view is never exchanged for a floor
            // plan.
            const auto plan = newLevel == m_NewIds.end() ? plans.end() : plans.find({newLevel->second, view->GetViewType()});
            if (plan == plans.end())
                continue;
            m_NewIds[view->GetElementId()] = plan->second->GetElementId();
            m_NewIds[view->GetWorkPlaneId()] = plan->second->GetWorkPlaneId();
        }
    }

    void StoreyChange::Apply(IElement& element) const
    {
        if (IsEmpty())
            return;
        IElementPosition* const position = element.GetElementPosition();
        auto* const room = position ? ObjectCast<IPositionTwoAssociatedPlanes>(position->GetPositionAssociatedPlane()) : nullptr;
        // Read before the ids change, because afterwards the height follows from the new levels.
        const double height = room ? room->GetHeight() : 0;
        // Must precede the visitor, which writes through references into the fields.
        NdbDataChangeUtils::NotifyElementPreChange(&element);
        IdReplacer replacer(m_NewIds);
        NdbObjectUtils::VisitState(element, replacer);
        // Keeps the old height: if 3000 has become 3300, the top offset falls by 300.
        if (room && room->GetTopAssociatedPlaneId().IsValid()) // the storeys may differ in height
            room->SetTopOffset(room->GetTopOffset() + height - room->GetHeight());
        if (position)
            position->MarkAssociatedPlaneRdId();
    }

    double StoreyChange::Raise(IElement& element) const
    {
        const IElementPosition* const position = element.GetElementPosition();
        // Without a position the ids are still exchanged, but there is no rise to report.
        if (!position)
            return Apply(element), 0;
        // A copy whose own plane stays is left alone entirely, even if other ids in it are in the
        // map.
        if (!m_NewIds.contains(position->GetPlaneElementId()))
            return 0;
        // Taken before Apply, to be compared with the base on the new plane: from 0 to 3000
        // returns 3000.
        const double height = position->GetBaseCoordinate3d().GetOrigin().GetZ();
        Apply(element);
        return position->GetBaseCoordinate3d().GetOrigin().GetZ() - height;
    }
} // namespace ruk
