/*
 * Lets groups pass display and lock requests down to the leaves and work out their own state from
 * the answers that come back up. Nodes store numbers only, so each step up or down goes through
 * the owner element to the settings and from there to the node. A link counts only when both sides
 * agree: the child names the group and the group lists the child. InsertChild guards that
 * structure, and the recursive walks rely on it to come to an end. An owner element must be set
 * before a node can find its parent, children or tree type.
 */
#include "TavoModel/DisplayPickFilterSettings/DisplayPickFilterTreeNode.h"

#include <algorithm>

#include "TavoModel/DisplayPickFilterSettings/DisplayPickFilterSettings.h"
#include "ZundModel/IModelView.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::DisplayPickFilterGroupTreeNode)
ZUND_REGISTER_CLASS(tavo::DisplayPickFilterLeafTreeNode)
ZUND_REGISTER_CLASS(tavo::DisplayPickFilterTreeNodeBase)

namespace tavo
{
    namespace
    {
        // A node that was taken out of a group still names it as its parent.
        const DisplayPickFilterGroupTreeNode* FindGroupWithNode(const IDisplayPickFilterTreeNode& node)
        {
            // Both directions are checked because RemoveChild leaves the parent number in the
            // child. If node 5 was taken out of group 2, GetParent still finds group 2, but
            // HasChild(5) is false there, so the result is null and node 5 counts as free.
            const auto* const parent = ObjectCast<DisplayPickFilterGroupTreeNode>(node.GetParent());
            return parent && parent->HasChild(node.GetId()) ? parent : nullptr;
        }
    } // namespace

    // --- all nodes ---

    bool DisplayPickFilterTreeNodeBase::SetOwnerElement(IElement* element)
    {
        // Null is refused, so an owner once set can be exchanged but not cleared. The data is
        // bound to the same element, which keeps node and data under one owner.
        if (!element)
            return Warn(L"pOwnerElement为空");
        m_OwnerElement = element;
        BindObjects(element, m_NodeData);
        return true;
    }

    // Negative numbers are refused because -1, the default, marks a node that has no number yet.
    bool DisplayPickFilterTreeNodeBase::SetId(int32_t id)
    {
        return id < 0 ? Warn(L"id无效") : AssignField(this, m_Id, id);
    }

    bool DisplayPickFilterTreeNodeBase::SetParentId(int32_t parentId)
    {
        return parentId < 0 ? Warn(L"parentId无效") : AssignField(this, m_ParentId, parentId);
    }

    void DisplayPickFilterTreeNodeBase::ReplaceNodeData(OwnerPtr<IDisplayPickFilterTreeNodeData> data)
    {
        // Binding comes first: the next line moves the data away, and after that there would be
        // nothing left in the parameter to bind.
        BindObjects(m_OwnerElement, data);
        AssignField(this, m_NodeData, std::move(data));
    }

    // Goes from the owner element to its generic element and on to the external object. A failure
    // at one of these steps gives a warning and null, so callers need only test the pointer.
    DisplayPickFilterSettings* DisplayPickFilterTreeNodeBase::GetDisplayPickFilterSettings() const
    {
        if (!m_OwnerElement)
            return Warn(L"m_OwnerElement为空");
        auto* const pGenericElement = ObjectCast<IGenericElement>(m_OwnerElement);
        if (!pGenericElement)
            return Warn(L"pGenericElement为空");
        auto* const settings = ObjectCast<DisplayPickFilterSettings>(pGenericElement->GetExternalObject());
        return settings ? settings : Warn(L"pDisplayPickFilterSettings为空");
    }

    IDisplayPickFilterGroupTreeNode* DisplayPickFilterTreeNodeBase::FindParent()
    {
        // The number is tested first so that a node that was never in a group gets null quietly,
        // without a search for the settings that could warn. The result may also be a group that
        // no longer lists the node; FindGroupWithNode sorts that out.
        DisplayPickFilterSettings* const settings = m_ParentId >= 0 ? GetDisplayPickFilterSettings() : nullptr;
        return settings ? ObjectCast<IDisplayPickFilterGroupTreeNode>(settings->GetTreeNode(m_ParentId)) : nullptr;
    }

    const IDisplayPickFilterGroupTreeNode* DisplayPickFilterTreeNodeBase::FindParent() const
    {
        const DisplayPickFilterSettings* const settings = m_ParentId >= 0 ? GetDisplayPickFilterSettings() : nullptr;
        return settings ? ObjectCast<IDisplayPickFilterGroupTreeNode>(settings->GetTreeNode(m_ParentId)) : nullptr;
    }

    // Climbs from this node to the topmost one and returns the number in that node's int data.
    // With node 7 in group 3 and group 3 in group 1, the data of node 1 decides. A node without
    // settings, or a top node with other data, gives -1.
    int32_t DisplayPickFilterTreeNodeBase::FindTreeType() const
    {
        constexpr int32_t none = -1;
        const DisplayPickFilterSettings* const settings = GetDisplayPickFilterSettings();
        const IDisplayPickFilterTreeNode* treeNode = settings ? settings->GetTreeNode(m_Id) : nullptr;
        if (!treeNode)
            return Warn(L"treeNode为空"), none;
        // Climbing by confirmed links stops at a node that was taken out of its group, so such a
        // node is treated as a top of its own.
        while (const IDisplayPickFilterTreeNode* const parent = FindGroupWithNode(*treeNode))
            treeNode = parent;
        const auto* const pIntData = ObjectCast<IDisplayPickFilterTreeNodeIntData>(treeNode->GetNodeData());
        return pIntData ? pIntData->GetValue() : (Warn(L"pIntData为空"), none);
    }

    // --- groups ---

    template <class Action>
    bool DisplayPickFilterGroupTreeNode::ForEachChild(Action action)
    {
        // The action stands before the && so that it still runs for later children after one has
        // failed. If the second of three children refuses, the third is still asked and the result
        // is false. A group without children gives true.
        bool isComplete = true;
        for (IDisplayPickFilterTreeNode* const child : GetChildren())
            isComplete = (child ? action(*child) : static_cast<bool>(Warn(L"child为空"))) && isComplete;
        return isComplete;
    }

    bool DisplayPickFilterGroupTreeNode::Display(const ElementId& modelViewId)
    {
        return ForEachChild([&](IDisplayPickFilterTreeNode& child) { return child.Display(modelViewId); });
    }
    bool DisplayPickFilterGroupTreeNode::Hide(const ElementId& modelViewId)
    {
        return ForEachChild([&](IDisplayPickFilterTreeNode& child) { return child.Hide(modelViewId); });
    }
    bool DisplayPickFilterGroupTreeNode::Lock()
    {
        return ForEachChild([](IDisplayPickFilterTreeNode& child) { return child.Lock(); });
    }
    bool DisplayPickFilterGroupTreeNode::Unlock()
    {
        return ForEachChild([](IDisplayPickFilterTreeNode& child) { return child.Unlock(); });
    }

    // Collects the distinct states of the children. {0, 0} gives 0, {2} gives 2 and {0, 2} gives
    // 1, the mixed state; a group without children gives 0. A child that can't be found ends the
    // search at once with the caller's value. Subgroups answer by the same rule, so a mixed
    // subgroup makes the groups above it mixed too.
    template <class GetState>
    int32_t DisplayPickFilterGroupTreeNode::GetCommonState(int32_t stateOfMissingNode, GetState getState) const
    {
        constexpr int32_t mixed = 1;
        std::set<int32_t> states;
        for (const IDisplayPickFilterTreeNode* const child : GetChildren())
        {
            if (!child)
                return Warn(L"child为空"), stateOfMissingNode;
            states.insert(getState(*child));
        }
        return states.empty() ? 0 : states.size() == 1 ? *states.begin() : mixed;
    }

    int32_t DisplayPickFilterGroupTreeNode::GetDisplayState(const ElementId& modelViewId) const
    {
        // A missing node shows up as -1 here, whereas GetLockState gives 0 for it, the same number
        // as a locked leaf.
        return GetCommonState(-1, [&](const IDisplayPickFilterTreeNode& child) { return child.GetDisplayState(modelViewId); });
    }
    int32_t DisplayPickFilterGroupTreeNode::GetLockState() const
    {
        return GetCommonState(0, [](const IDisplayPickFilterTreeNode& child) { return child.GetLockState(); });
    }

    const IDisplayPickFilterTreeNode* DisplayPickFilterGroupTreeNode::GetChild(int32_t index) const
    {
        const DisplayPickFilterSettings* const settings = GetDisplayPickFilterSettings();
        if (!settings)
            return nullptr;
        // With three children the indexes 0 to 2 are valid; 3 gives a warning and null.
        if (index < 0 || index >= static_cast<int32_t>(m_ChildrenIds.size()))
            return Warn(L"下标越界");
        return settings->GetTreeNode(m_ChildrenIds[static_cast<size_t>(index)]);
    }
    IDisplayPickFilterTreeNode* DisplayPickFilterGroupTreeNode::GetChild(int32_t index)
    {
        // The const overload does the range check, and the node is then looked up again by number
        // to get a pointer that may be written through. A child that was found proves that the
        // settings exist, so they need no second test.
        const IDisplayPickFilterTreeNode* const child = std::as_const(*this).GetChild(index);
        return child ? GetDisplayPickFilterSettings()->GetTreeNode(child->GetId()) : nullptr;
    }

    // Keeps the order of the numbers and puts in whatever the settings find for each, null
    // included, so callers must test the entries. Without settings the list is empty.
    std::vector<const IDisplayPickFilterTreeNode*> DisplayPickFilterGroupTreeNode::GetChildren() const
    {
        std::vector<const IDisplayPickFilterTreeNode*> children;
        if (const DisplayPickFilterSettings* const settings = GetDisplayPickFilterSettings())
        {
            children.reserve(m_ChildrenIds.size());
            for (const int32_t id : m_ChildrenIds)
                children.push_back(settings->GetTreeNode(id));
        }
        return children;
    }
    std::vector<IDisplayPickFilterTreeNode*> DisplayPickFilterGroupTreeNode::GetChildren()
    {
        std::vector<IDisplayPickFilterTreeNode*> children;
        if (DisplayPickFilterSettings* const settings = GetDisplayPickFilterSettings())
            for (const int32_t id : m_ChildrenIds)
                children.push_back(settings->GetTreeNode(id));
        return children;
    }

    // Lists each child directly before its own descendants. If group 1 holds group 2 and leaf 5,
    // and group 2 holds 3 and 4, the order is 2, 3, 4, 5. Missing nodes are skipped with a
    // warning. The recursion has no depth limit and relies on InsertChild to refuse cycles.
    std::vector<const IDisplayPickFilterTreeNode*> DisplayPickFilterGroupTreeNode::GetDescendants() const
    {
        std::vector<const IDisplayPickFilterTreeNode*> descendants;
        for (const IDisplayPickFilterTreeNode* const child : GetChildren())
        {
            if (!child)
            {
                Warn(L"child为空");
                continue;
            }
            descendants.push_back(child);
            if (const auto* const group = ObjectCast<IDisplayPickFilterGroupTreeNode>(child))
                for (const IDisplayPickFilterTreeNode* const descendant : group->GetDescendants())
                    descendants.push_back(descendant);
        }
        return descendants;
    }
    std::vector<IDisplayPickFilterTreeNode*> DisplayPickFilterGroupTreeNode::GetDescendants()
    {
        std::vector<IDisplayPickFilterTreeNode*> descendants;
        // Casting const away is sound here because the settings own the nodes as non-const
        // objects.
        for (const IDisplayPickFilterTreeNode* const descendant : std::as_const(*this).GetDescendants())
            descendants.push_back(const_cast<IDisplayPickFilterTreeNode*>(descendant));
        return descendants;
    }

    bool DisplayPickFilterGroupTreeNode::HasChild(int32_t id) const
    {
        return std::ranges::find(m_ChildrenIds, id) != m_ChildrenIds.end();
    }

    bool DisplayPickFilterGroupTreeNode::HasPlace(const IDisplayPickFilterTreeNode& node) const
    {
        const DisplayPickFilterSettings* const settings = GetDisplayPickFilterSettings();
        if (&node == this || FindGroupWithNode(node) || (settings && settings->IsTree(node.GetId())))
            return true;
        const auto* const group = ObjectCast<IDisplayPickFilterGroupTreeNode>(&node);
        // Putting a group into one of its own descendants would close a loop, and then
        // GetDescendants and FindTreeType would not end.
        return group && std::ranges::count(group->GetDescendants(), this);
    }

    bool DisplayPickFilterGroupTreeNode::InsertChild(IDisplayPickFilterTreeNode* child, int32_t index)
    {
        if (!child)
            return Warn(L"pChild为空");
        if (index < 0 || index > static_cast<int32_t>(m_ChildrenIds.size()))
            return Warn(L"下标越界!");
        // HasChild looks at this group's list alone, so it also catches a listed child whose
        // parent number points elsewhere. HasPlace covers the other ties. A node must be removed
        // from its old group before it can join a new one.
        if (HasChild(child->GetId()) || HasPlace(*child))
            return Warn(L"请勿重复添加");
        auto* const node = ObjectCast<DisplayPickFilterTreeNodeBase>(child);
        if (!node)
            return Warn(L"未知的节点类型");
        // The index may equal the size, which appends: inserting 9 at index 2 into {4, 6} gives
        // {4, 6, 9}. The parent number follows, so that both sides of the link agree.
        auto& ids = FieldForWrite(this, m_ChildrenIds);
        ids.insert(ids.begin() + index, child->GetId());
        return node->SetParentId(m_Id);
    }

    bool DisplayPickFilterGroupTreeNode::RemoveChild(int32_t childId)
    {
        // Only the link goes: the settings still own the node, and it keeps this group's number as
        // its parent. False means that the number was not in the list.
        return std::erase(FieldForWrite(this, m_ChildrenIds), childId) > 0;
    }

    // --- leaves ---

    bool DisplayPickFilterLeafTreeNode::SetIsVisible(const ElementId& modelViewId, bool isVisible)
    {
        const IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        // The id must belong to a view in the leaf's own document, which keeps ids of other
        // elements out of the map.
        if (!document || !ObjectCast<IModelView>(document->GetElement(modelViewId)))
            return Warn(L"The element " + std::to_wstring(modelViewId.GetValue()) + L" is no view");
        FieldForWrite(this, m_VisibleInModelView)[modelViewId] = isVisible;
        return true;
    }

    int32_t DisplayPickFilterLeafTreeNode::GetDisplayState(const ElementId& modelViewId) const
    {
        const auto found = m_VisibleInModelView.find(modelViewId);
        // A view without an entry counts as showing the leaf, so both that and a stored true give
        // 0, and only a stored false gives 2. The value 1 is left to groups with mixed children.
        return found == m_VisibleInModelView.end() || found->second ? 0 : 2;
    }

    void DisplayPickFilterLeafTreeNode::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // Drops the entries of deleted views. These are the same ids that ReportParents names as
        // weak parents, so the two methods must cover the same map.
        std::erase_if(FieldForWrite(this, m_VisibleInModelView), [&](const auto& entry) { return deletedIds.contains(entry.first); });
    }

    void DisplayPickFilterLeafTreeNode::ReportParents(IElementParentReporter& reporter) const
    {
        for (const auto& [modelViewId, isVisible] : m_VisibleInModelView)
            reporter.ReportWeak(modelViewId);
    }
} // namespace tavo
