/*
 * Keeps the filter trees of a document as one flat map of nodes by id and a second map from tree
 * type to the id of its root. Nodes are made through AddNode, which numbers them and passes on the
 * owner; CreateTree then records a group node as a root. Owner changes, parent reports and
 * deletions of elements are handed on to the nodes. The event handler at the end makes sure that a
 * new or opened document has its settings.
 */
#include "TavoModel/DisplayPickFilterSettings/DisplayPickFilterSettings.h"

#include <algorithm>

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/MepElement/UniqueElement.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::DisplayPickFilterSettings)

namespace tavo
{
    DisplayPickFilterSettings* DisplayPickFilterSettings::Create(IDocument* document)
    {
        return CreateUniqueObject<DisplayPickFilterSettings>(document);
    }

    DisplayPickFilterSettings* DisplayPickFilterSettings::Get(const IDocument* document)
    {
        return GetUniqueObject<DisplayPickFilterSettings>(document);
    }

    bool DisplayPickFilterSettings::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"pOwnerElement为空");
        m_OwnerElement = element;
        // A null or unknown node is noted and makes the result false, but the remaining nodes
        // still get their owner.
        bool isComplete = true;
        for (const auto& [id, owned] : m_DisplayPickFilterTreeNodes)
            if (auto* const node = ObjectCast<DisplayPickFilterTreeNodeBase>(owned.get()))
                node->SetOwnerElement(element);
            else
                isComplete = Warn(owned ? L"未知的数据类型" : L"pNode为空");
        return isComplete;
    }

    void DisplayPickFilterSettings::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // Only leaves react to deleted elements; groups and other nodes are passed over.
        for (const auto& [id, node] : FieldForWrite(this, m_DisplayPickFilterTreeNodes))
            if (auto* const leaf = ObjectCast<DisplayPickFilterLeafTreeNode>(node.get()))
                leaf->UpdateForWeakParentDeletion(deletedIds);
    }

    void DisplayPickFilterSettings::ReportParents(IElementParentReporter& reporter) const
    {
        for (const auto& [id, owned] : m_DisplayPickFilterTreeNodes)
        {
            const IDisplayPickFilterTreeNode* const node = owned.get();
            if (!node)
            {
                Warn(L"pTreeNode为空");
                continue;
            }
            if (const auto* const leaf = ObjectCast<DisplayPickFilterLeafTreeNode>(node))
                leaf->ReportParents(reporter);
            // Applies to groups as well as leaves: a node whose data is an element id reports that
            // element as a weak parent.
            if (const auto* const data = ObjectCast<IDisplayPickFilterTreeNodeElementIdData>(node->GetNodeData()))
                reporter.ReportWeak(data->GetValue());
        }
    }

    template <class Node>
    Node* DisplayPickFilterSettings::AddNode(const std::wstring& name, OwnerPtr<IDisplayPickFilterTreeNodeData> data)
    {
        auto& nodes = FieldForWrite(this, m_DisplayPickFilterTreeNodes);
        // Ids rise and deleted ones aren't handed out again: with 9 next and 3 the highest left,
        // the id is 9. Should the map hold a higher key, with 5 next and 7 present, the id is 8.
        const int32_t id = nodes.empty() ? m_NextNodeId : std::max(m_NextNodeId, nodes.rbegin()->first + 1);
        m_NextNodeId = id + 1;
        auto node = std::make_unique<Node>(name, std::move(data));
        Node* const created = node.get();
        created->SetId(id);
        created->SetOwnerElement(m_OwnerElement);
        nodes.emplace(id, std::move(node));
        return created;
    }

    IDisplayPickFilterGroupTreeNode* DisplayPickFilterSettings::CreateGroupTreeNode(const std::wstring& name, OwnerPtr<IDisplayPickFilterTreeNodeData> data)
    {
        return AddNode<DisplayPickFilterGroupTreeNode>(name, std::move(data));
    }
    IDisplayPickFilterLeafTreeNode* DisplayPickFilterSettings::CreateLeafTreeNode(const std::wstring& name, OwnerPtr<IDisplayPickFilterTreeNodeData> data)
    {
        return AddNode<DisplayPickFilterLeafTreeNode>(name, std::move(data));
    }

    const IDisplayPickFilterTreeNode* DisplayPickFilterSettings::GetTreeNode(int32_t id) const
    {
        const auto found = m_DisplayPickFilterTreeNodes.find(id);
        return found == m_DisplayPickFilterTreeNodes.end() ? nullptr : found->second.get();
    }
    IDisplayPickFilterTreeNode* DisplayPickFilterSettings::GetTreeNode(int32_t id)
    {
        // Looking up goes through FieldForWrite here, since the caller can change the node it
        // gets.
        const auto& nodes = FieldForWrite(this, m_DisplayPickFilterTreeNodes);
        const auto found = nodes.find(id);
        return found == nodes.end() ? nullptr : found->second.get();
    }

    IDisplayPickFilterGroupTreeNode* DisplayPickFilterSettings::CreateTree(const std::wstring& name, DisplayPickFilterTreeType type)
    {
        // There is one tree for each type; a second request warns and returns null before any node
        // is made.
        if (m_Trees.contains(type))
            return Warn(L"该类型的树已存在");
        // The root carries its type as a number, while m_Trees holds just its id.
        IDisplayPickFilterGroupTreeNode* const pTree = CreateGroupTreeNode(name, IDisplayPickFilterTreeNodeIntData::Create(static_cast<int32_t>(type)));
        FieldForWrite(this, m_Trees).emplace(type, pTree->GetId());
        return pTree;
    }

    void DisplayPickFilterSettings::DeleteTree(DisplayPickFilterTreeType type)
    {
        const auto tree = m_Trees.find(type);
        if (tree == m_Trees.end())
            return;
        const IDisplayPickFilterGroupTreeNode* const root = std::as_const(*this).GetTree(type);
        if (!root)
            return void(Warn(L"pDisplayPickFilterGroupTreeNode为空"));
        // The ids are collected first because erasing destroys the nodes, and the descendants
        // couldn't be walked once the root is gone.
        std::vector<int32_t> ids{root->GetId()};
        for (const IDisplayPickFilterTreeNode* const node : root->GetDescendants())
            ids.push_back(node->GetId());
        for (const int32_t id : ids)
            FieldForWrite(this, m_DisplayPickFilterTreeNodes).erase(id);
        m_Trees.erase(tree);
    }

    const IDisplayPickFilterGroupTreeNode* DisplayPickFilterSettings::GetTree(DisplayPickFilterTreeType type) const
    {
        const auto tree = m_Trees.find(type);
        // Null also when the stored id leads to no node or to one that isn't a group.
        return tree == m_Trees.end() ? nullptr : ObjectCast<IDisplayPickFilterGroupTreeNode>(GetTreeNode(tree->second));
    }
    IDisplayPickFilterGroupTreeNode* DisplayPickFilterSettings::GetTree(DisplayPickFilterTreeType type)
    {
        const auto tree = m_Trees.find(type);
        return tree == m_Trees.end() ? nullptr : ObjectCast<IDisplayPickFilterGroupTreeNode>(GetTreeNode(tree->second));
    }

    bool DisplayPickFilterSettings::IsTree(int32_t nodeId) const
    {
        // True for roots only, not for nodes within a tree.
        return std::ranges::any_of(m_Trees, [&](const auto& tree) { return tree.second == nodeId; });
    }

    DisplayPickFilterSettingsOnCreateDocument* DisplayPickFilterSettingsOnCreateDocument::Get()
    {
        // One handler for the whole process, made on the first call; callers must not delete it.
        static DisplayPickFilterSettingsOnCreateDocument handler;
        return &handler;
    }

    void DisplayPickFilterSettingsOnCreateDocument::On(IDocumentEventArgs* args)
    {
        if (!args || !IsNewOrOpened(*args))
            return;
        IDocument* const pDocument = GetServedDocument(args);
        // An opened document that already has settings keeps them.
        if (pDocument && !DisplayPickFilterSettings::Get(pDocument))
            DisplayPickFilterSettings::Create(pDocument);
    }
} // namespace tavo
