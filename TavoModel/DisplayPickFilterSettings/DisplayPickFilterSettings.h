// The trees of the display and pick filter, in an element of which each document has one.
#pragma once

#include "TavoModel/DisplayPickFilterSettings/DisplayPickFilterTreeNode.h"
#include "ZundModel/IDocument.h"

namespace tavo
{
    // Owns the filter's nodes in a map from number to node, and keeps for a tree type just the
    // number of its top node, so trees, groups and parents all refer to nodes by number. A node
    // finds its way back here through its owner element, whose external object is this class, and
    // then asks GetTreeNode for its parent or children. Node pointers given out are therefore
    // borrowed from the map. IsTree lets a group refuse a node that already stands at the top of a
    // tree.
    class DisplayPickFilterSettings final : public zund::NdbObjectSchematic, public IDisplayPickFilterSettings
    {
        using NodeMap = zund::NdbMap<int32_t, zund::OwnerPtr<IDisplayPickFilterTreeNode>>;
        using TreeMap = zund::NdbMap<DisplayPickFilterTreeType, int32_t>;
        ZUND_PERSISTED(tavo::DisplayPickFilterSettings, zund::NdbObjectSchematic, "104E6927 - D583 - 4848 - 84EF - B8F26836D6F3", IDisplayPickFilterSettings)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(int32_t, NextNodeId, 0)
        ZUND_PROPERTY_AS(L"zund::NdbMap<Int32,zund::OwnerPtr<IDisplayPickFilterTreeNode>>", NodeMap, DisplayPickFilterTreeNodes)
        ZUND_PROPERTY_AS(L"zund::NdbMap<DisplayPickFilterTreeType,Int32>", TreeMap, Trees)

    public:
        static DisplayPickFilterSettings* Create(zund::IDocument* document);
        static DisplayPickFilterSettings* Get(const zund::IDocument* document);

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }

        // The data is taken by value, so its ownership passes in with the call, while the returned
        // pointer stays a loan from these settings.
        IDisplayPickFilterGroupTreeNode* CreateGroupTreeNode(const std::wstring& name, zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data) override;
        IDisplayPickFilterLeafTreeNode* CreateLeafTreeNode(const std::wstring& name, zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data) override;
        // Groups and nodes turn their stored numbers into nodes here. Their code checks the result
        // for null, as a stored number may have no node.
        IDisplayPickFilterTreeNode* GetTreeNode(int32_t id) override;
        const IDisplayPickFilterTreeNode* GetTreeNode(int32_t id) const override;
        IDisplayPickFilterGroupTreeNode* CreateTree(const std::wstring& name, DisplayPickFilterTreeType type) override;
        void DeleteTree(DisplayPickFilterTreeType type) override;
        IDisplayPickFilterGroupTreeNode* GetTree(DisplayPickFilterTreeType type) override;
        const IDisplayPickFilterGroupTreeNode* GetTree(DisplayPickFilterTreeType type) const override;

        // DisplayPickFilterGroupTreeNode::HasPlace asks this before a node is put into a group,
        // since the top of a tree must not also be a child.
        bool IsTree(int32_t nodeId) const;

    private:
        template <class Node>
        Node* AddNode(const std::wstring& name, zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data);
    };

    // Sees to it that every new or opened document has the settings.
    class DisplayPickFilterSettingsOnCreateDocument final : public zund::IDocumentEventHandler
    {
    public:
        static DisplayPickFilterSettingsOnCreateDocument* Get();
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
