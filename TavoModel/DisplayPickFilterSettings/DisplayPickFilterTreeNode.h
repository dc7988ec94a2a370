// The nodes of the display and pick filter. Leaves keep what is shown and locked, groups ask those below them. Nodes know
// each other by their numbers alone: the settings own them and find them.
#pragma once

#include "TavoModelInterface/IDisplayPickFilterSettings.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Splits a node into three layers: a base with the stored fields and the lookups, a template
    // that answers the interface methods common to both kinds, and the final group and leaf
    // classes. Calls to Display, Hide, Lock and Unlock run from a group through its children to
    // the leaves, where alone the state is stored. States come back as 0 or 2 from a leaf, and a
    // group adds 1 for a mixture. The links between nodes are numbers, so the settings must be
    // reachable before a group can act on its children.
    class DisplayPickFilterSettings;

    // Does not derive from a node interface, so its methods cannot pass themselves off as one;
    // FindTreeType looks the node up by its own number for that reason. Both numbers start at -1,
    // which stands for not set, and the setters accept only 0 and above.
    class DisplayPickFilterTreeNodeBase : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(tavo::DisplayPickFilterTreeNodeBase, zund::NdbObjectSchematic, "959B7438-3C82-4EE8-A300-95FA2BC02D3E")
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(int32_t, Id, -1)
        ZUND_PROPERTY(std::wstring, Name)
        ZUND_PROPERTY(zund::OwnerPtr<IDisplayPickFilterTreeNodeData>, NodeData)
        ZUND_PROPERTY(int32_t, ParentId, -1) // of the group that lists the node, or did so last

    public:
        DisplayPickFilterTreeNodeBase() = default;
        DisplayPickFilterTreeNodeBase(const std::wstring& name, zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data) : m_Name(name), m_NodeData(std::move(data))
        {
        }

        bool SetOwnerElement(zund::IElement* element);
        bool SetId(int32_t id);
        // Changes the child's side of the link only. InsertChild calls it after entering the child
        // in the group's list.
        bool SetParentId(int32_t parentId);

    protected:
        DisplayPickFilterSettings* GetDisplayPickFilterSettings() const;
        int32_t FindTreeType() const;
        IDisplayPickFilterGroupTreeNode* FindParent();
        const IDisplayPickFilterGroupTreeNode* FindParent() const;
        void ReplaceNodeData(zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data);
    };

    // Interface is the group's or the leaf's interface. Its common methods are answered here once,
    // by forwarding to the base, which keeps the base itself free of templates and its bodies in
    // the .cpp.
    template <class Interface>
    class DisplayPickFilterTreeNode : public DisplayPickFilterTreeNodeBase, public Interface
    {
    public:
        using DisplayPickFilterTreeNodeBase::DisplayPickFilterTreeNodeBase;

        int32_t GetId() const override { return m_Id; }
        const std::wstring& GetName() const override { return m_Name; }
        bool SetName(const std::wstring& name) override { return zund::AssignField(this, m_Name, name); }
        int32_t GetTreeType() const override { return FindTreeType(); }
        // Goes through FieldForWrite even if the caller only reads. Use the const overload for
        // reading, as FindTreeType does.
        IDisplayPickFilterTreeNodeData* GetNodeData() override { return zund::FieldForWrite(this, m_NodeData).get(); }
        const IDisplayPickFilterTreeNodeData* GetNodeData() const override { return m_NodeData.get(); }
        void SetNodeData(zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data) override { ReplaceNodeData(std::move(data)); }
        // May name a group that the node has already been taken out of, since RemoveChild leaves
        // the parent number alone.
        IDisplayPickFilterGroupTreeNode* GetParent() override { return FindParent(); }
        const IDisplayPickFilterGroupTreeNode* GetParent() const override { return FindParent(); }
    };

    // Keeps nothing but the ordered numbers of its children. Its display and lock states are
    // worked out anew at each call, so there is no stored copy that could fall behind the leaves.
    class DisplayPickFilterGroupTreeNode final : public DisplayPickFilterTreeNode<IDisplayPickFilterGroupTreeNode>
    {
        ZUND_PERSISTED(tavo::DisplayPickFilterGroupTreeNode, tavo::DisplayPickFilterTreeNodeBase, "72F57DC1 - C3CD - 4A67 - 8411 - 1CA75BBCAE35",
                       IDisplayPickFilterGroupTreeNode)
        ZUND_PROPERTY(zund::NdbVector<Int32>, ChildrenIds)

    public:
        using DisplayPickFilterTreeNode::DisplayPickFilterTreeNode;

        bool Display(const zund::ElementId& modelViewId) override;
        bool Hide(const zund::ElementId& modelViewId) override;
        bool Lock() override;
        bool Unlock() override;
        int32_t GetDisplayState(const zund::ElementId& modelViewId) const override;
        int32_t GetLockState() const override;

        IDisplayPickFilterTreeNode* GetChild(int32_t index) override;
        const IDisplayPickFilterTreeNode* GetChild(int32_t index) const override;
        std::vector<IDisplayPickFilterTreeNode*> GetChildren() override;
        std::vector<const IDisplayPickFilterTreeNode*> GetChildren() const override;
        std::vector<IDisplayPickFilterTreeNode*> GetDescendants() override;
        std::vector<const IDisplayPickFilterTreeNode*> GetDescendants() const override;
        // Appends by inserting at the index equal to the size, the highest one that InsertChild
        // accepts: 3 in a group of three.
        bool AddChild(IDisplayPickFilterTreeNode* child) override { return InsertChild(child, static_cast<int32_t>(m_ChildrenIds.size())); }
        bool InsertChild(IDisplayPickFilterTreeNode* child, int32_t index) override;
        bool RemoveChild(int32_t childId) override;

        // Public because FindGroupWithNode, a free function, needs it to confirm a link from the
        // group's side.
        bool HasChild(int32_t id) const;

    private:
        template <class Action>
        bool ForEachChild(Action action); // false when a number has no node, or one refuses; the others have had their turn
        // The first argument is the answer if a child's number has no node: -1 for the display
        // state, 0 for the lock state.
        template <class GetState>
        int32_t GetCommonState(int32_t stateOfMissingNode, GetState getState) const;
        bool HasPlace(const IDisplayPickFilterTreeNode& node) const; // in another group, as a tree, or at or above this one
    };

    // Holds the state that groups pass on and sum up: one flag for picking, valid for all views,
    // and a visibility for each view that was set.
    class DisplayPickFilterLeafTreeNode final : public DisplayPickFilterTreeNode<IDisplayPickFilterLeafTreeNode>
    {
        using VisibilityMap = zund::NdbMap<zund::ElementId, bool>;
        ZUND_PERSISTED(tavo::DisplayPickFilterLeafTreeNode, tavo::DisplayPickFilterTreeNodeBase, "5105F216 - B360 - 4DAB - BF2F - 399536089FA3",
                       IDisplayPickFilterLeafTreeNode)
        ZUND_PROPERTY(Bool, Pickable, true)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::ElementId,Bool>", VisibilityMap, VisibleInModelView)

    public:
        using DisplayPickFilterTreeNode::DisplayPickFilterTreeNode;

        bool Display(const zund::ElementId& modelViewId) override { return SetIsVisible(modelViewId, true); }
        bool Hide(const zund::ElementId& modelViewId) override { return SetIsVisible(modelViewId, false); }
        // The flag says the opposite of the method's name: locking stores false, which
        // GetLockState reports as 0, and unlocking stores true, reported as 2.
        bool Lock() override { return zund::AssignField(this, m_Pickable, false); }
        bool Unlock() override { return zund::AssignField(this, m_Pickable, true); }
        int32_t GetDisplayState(const zund::ElementId& modelViewId) const override;
        int32_t GetLockState() const override { return m_Pickable ? 2 : 0; }
        // The map holds only views for which Display or Hide succeeded. A view that is not in it
        // shows the leaf, so callers must not read a missing entry as hidden.
        const zund::NdbMap<zund::ElementId, bool>& GetVisibleInModelView() const override { return m_VisibleInModelView; }

        // Not an override, and absent from the node base, so a caller needs the leaf type itself
        // to reach it. The same goes for ReportParents.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds);
        void ReportParents(zund::IElementParentReporter& reporter) const;

    private:
        bool SetIsVisible(const zund::ElementId& modelViewId, bool isVisible);
    };
} // namespace tavo
