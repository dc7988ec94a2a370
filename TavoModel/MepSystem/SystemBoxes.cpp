/*
 * Keeps the boxes around the members of systems and works out which systems have to be drawn
 * again. Events append the ids of changed elements to one journal for the document, and GetBox
 * later applies the entries that a system has not seen yet. Each system's boxes form a tree, so
 * that one changed member costs a walk to the root instead of a new measurement of the whole
 * system. Shape changes also mark the system for regeneration, and MarkOutdated marks it once more
 * if its drawn box still differs.
 */
#include "TavoModel/MepSystem/SystemBoxes.h"

#include <algorithm>
#include <array>

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr std::array ElementChanges{IElementsChangeEvent::Added, IElementsChangeEvent::Changed};
        // Bounds the journal at 65536 entries.
        constexpr size_t MostChanges = 1 << 16;

        std::map<const IDocument*, SystemBoxes*>& GetAll()
        {
            static std::map<const IDocument*, SystemBoxes*> all;
            return all;
        }

        std::set<ElementId> GetSystemIds(const IElement* element)
        {
            if (const IMepCurve* const curve = Converter::ToMepCurve(element))
                return {curve->GetMepSystemId()};
            // A device can be in several systems at once, unlike a curve or another instance,
            // which gives one id, possibly an invalid one.
            if (const IMepDevice* const device = Converter::ToMepDevice(element))
                return device->GetMepSystemIds();
            const IMepInstance* const instance = Converter::ToMepInstance(element);
            return instance ? std::set<ElementId>{instance->GetMepSystemId()} : std::set<ElementId>();
        }
    } // namespace

    SystemBoxes::SystemBoxes(IDocument& document) : m_Document(document)
    {
        GetAll()[&document] = this;
        document.GetElementModelShapeChangeEvent()->Add(this);
        for (const int kind : ElementChanges)
            document.AddElementsChangeEventHandler(kind, this);
    }

    SystemBoxes::~SystemBoxes()
    {
        m_Document.GetElementModelShapeChangeEvent()->Delete(this);
        // Goes through the same list as the constructor, so that each handler added there is
        // removed.
        for (const int kind : ElementChanges)
            m_Document.RemoveElementsChangeEventHandler(kind, this);
        GetAll().erase(&m_Document);
    }

    SystemBoxes* SystemBoxes::Get(const IDocument* document)
    {
        const auto found = GetAll().find(document);
        return found == GetAll().end() ? nullptr : found->second;
    }

    void SystemBoxes::On(IElementModelShapeChangeEventArgs* args)
    {
        if (!args)
            return;
        AddChange(args->GetElementId());
        for (const ElementId& id : GetSystemIds(std::as_const(m_Document).GetElement(args->GetElementId())))
            if (const IMepSystem* const system = MepSystemUtils::GetMepSystem(&m_Document, id))
            {
                // The system's element list has not changed, but marking its data id gets the box
                // calculated again.
                m_Document.GetRegenerator()->MarkRegenDataId(system->GetElementIdsRdId());
                m_Redrawn.insert(id);
            }
    }

    void SystemBoxes::On(IElementsChangeEventArgs* args)
    {
        if (args)
            for (const IElement* const element : args->GetChangedElements())
                if (element)
                    AddChange(element->GetElementId());
    }

    void SystemBoxes::AddChange(const ElementId& id)
    {
        if (m_Changes.size() == MostChanges)
        {
            // The boxes hold positions in the journal, which mean nothing once it is emptied, so
            // both are cleared together.
            m_Changes.clear();
            m_Boxes.clear(); // each system is measured anew
        }
        m_Changes.push_back(id);
    }

    Box3d SystemBoxes::Measure(const ElementId& id) const
    {
        const IElement* const element = std::as_const(m_Document).GetElement(id);
        const IGraphicsElementShape* const shape = element ? element->GetElementModelShape()->GetGraphicsElementShape() : nullptr;
        Box3d box;
        // An element that is gone, has no shape or gives no box counts as a default box.
        return shape && shape->GetBox(box) ? box : Box3d();
    }

    // No value means that there is nothing to draw: the box is empty, or the one already drawn
    // matches it.
    std::optional<Box3d> SystemBoxes::GetBoxToDraw(const IMepSystem& system)
    {
        Box3d box = GetBox(system);
        if (box.IsEmpty())
            return {};
        // A flat box is given height: with Z from 3 to 3 it becomes 2 to 4.
        if (!MathUtils::IsGreaterThan(box.GetSize().GetZ(), 0, Constants::DOUBLE_EPS))
            box = Box3d(box.GetMinPoint() - Vector3d::UnitZ, box.GetMaxPoint() + Vector3d::UnitZ);
        const IGraphicsElementShape* const drawn = system.GetElement()->GetElementModelShape()->GetGraphicsElementShape();
        constexpr double Tolerance = TavoConstants::TavoLengthTolerance;
        Box3d drawnBox;
        // Each box lying within the other, up to the tolerance, means that they are equal.
        const bool isDrawn = drawn && drawn->GetBox(drawnBox) && drawnBox.IsIn(box, Tolerance) && box.IsIn(drawnBox, Tolerance);
        return isDrawn ? std::nullopt : std::optional(box);
    }

    // A regeneration runs each calculator once, and members may be drawn after their system.
    void SystemBoxes::MarkOutdated()
    {
        // The set is emptied before the loop, so that ids noted from now on wait for the next
        // call.
        for (const ElementId& id : std::exchange(m_Redrawn, {}))
            if (const IMepSystem* const system = MepSystemUtils::GetMepSystem(&m_Document, id); system && GetBoxToDraw(*system))
                m_Document.GetRegenerator()->MarkRegenDataId(system->GetElementIdsRdId());
    }

    Box3d SystemBoxes::GetBox(const IMepSystem& system)
    {
        Boxes& boxes = m_Boxes[system.GetElementId()];
        // With n members the leaves are nodes n to 2n - 1, and node i joins nodes 2i and 2i + 1.
        // For three members, node 2 joins leaves 4 and 5, and the root, node 1, joins node 2 and
        // leaf 3.
        const auto merge = [&](size_t node) {
            boxes.Tree[node] = boxes.Tree[2 * node];
            boxes.Tree[node].MergeBox(boxes.Tree[2 * node + 1]);
        };
        // The kept stamp holds on to what it points to, so a new set cannot turn up at the same
        // address and pass for the old one.
        if (!boxes.Stamp || boxes.Stamp != system.GetElementIdsStamp())
        {
            const std::set<ElementId>& members = system.GetElementIds();
            // Boxes taken over from the former tree may lack recent changes, so its position is
            // kept; a first measurement is up to date and starts at the end.
            const size_t seenChanges = boxes.Stamp ? boxes.SeenChanges : m_Changes.size();
            const Boxes former = std::exchange(
                boxes, {system.GetElementIdsStamp(), {members.begin(), members.end()}, std::vector<Box3d>(2 * members.size()), seenChanges});
            auto known = former.Members.begin(); // in the same order
            auto box = boxes.Tree.begin() + members.size();
            for (const ElementId& id : boxes.Members)
            {
                // Both lists are sorted, so the search just moves forward. From members 2, 5, 9 to
                // 2, 7, 9, the boxes of 2 and 9 are taken over and 7 is measured.
                known = std::find_if(known, former.Members.end(), [&](const ElementId& each) { return !(each < id); });
                const bool isKnown = known != former.Members.end() && *known == id;
                *box++ = isKnown ? former.Tree[former.Members.size() + (known - former.Members.begin())] : Measure(id);
            }
            // Runs down from n - 1 to 1, so that both children are ready before their parent.
            for (size_t node = members.size(); node-- > 1;)
                merge(node);
        }
        for (size_t i = boxes.SeenChanges; i < m_Changes.size(); ++i)
        {
            const auto member = std::ranges::lower_bound(boxes.Members, m_Changes[i]);
            if (member == boxes.Members.end() || *member != m_Changes[i])
                continue;
            // Measures the leaf anew and then joins its ancestors: with three members, leaf 5
            // leads to nodes 2 and 1. A single member is itself the root.
            size_t node = boxes.Members.size() + static_cast<size_t>(member - boxes.Members.begin());
            boxes.Tree[node] = Measure(*member);
            while ((node /= 2) > 0)
                merge(node);
        }
        boxes.SeenChanges = m_Changes.size();
        return boxes.Members.empty() ? Box3d() : boxes.Tree[1];
    }
} // namespace tavo
