// Trees by which the user shows, hides, locks and unlocks groups of elements: one of categories, one of system types.
#pragma once

#include "TavoModelInterface/IDisplayPickFilterTreeNodeData.h"
#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    class IDisplayPickFilterGroupTreeNode;

    // States are 0, 2, and 1 for a group whose nodes differ. Display: 0 shown, 2 hidden. Lock: 0 locked, 2 free.
    class IDisplayPickFilterTreeNode : public zund::IDbObject
    {
    public:
        ZUND_OBJECT(tavo::IDisplayPickFilterTreeNode, zund::IDbObject)
        virtual int32_t GetId() const = 0;
        virtual const std::wstring& GetName() const = 0;
        virtual bool SetName(const std::wstring& name) = 0;
        virtual int32_t GetTreeType() const = 0;                   // -1 for a node in no tree
        virtual IDisplayPickFilterTreeNodeData* GetNodeData() = 0; // for changing it
        virtual const IDisplayPickFilterTreeNodeData* GetNodeData() const = 0;
        virtual void SetNodeData(zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data) = 0;
        virtual IDisplayPickFilterGroupTreeNode* GetParent() = 0;
        virtual const IDisplayPickFilterGroupTreeNode* GetParent() const = 0;
        virtual bool IsLeafTreeNode() const = 0;
        virtual bool Display(const zund::ElementId& modelViewId) = 0; // a group: all below it
        virtual bool Hide(const zund::ElementId& modelViewId) = 0;
        virtual bool Lock() = 0;
        virtual bool Unlock() = 0;
        virtual int32_t GetDisplayState(const zund::ElementId& modelViewId) const = 0;
        virtual int32_t GetLockState() const = 0;
    };

    class IDisplayPickFilterGroupTreeNode : public IDisplayPickFilterTreeNode
    {
    public:
        ZUND_OBJECT(tavo::IDisplayPickFilterGroupTreeNode, IDisplayPickFilterTreeNode)
        bool IsLeafTreeNode() const override { return false; }
        virtual IDisplayPickFilterTreeNode* GetChild(int32_t index) = 0;
        virtual const IDisplayPickFilterTreeNode* GetChild(int32_t index) const = 0;
        virtual std::vector<IDisplayPickFilterTreeNode*> GetChildren() = 0;
        virtual std::vector<const IDisplayPickFilterTreeNode*> GetChildren() const = 0;
        virtual std::vector<IDisplayPickFilterTreeNode*> GetDescendants() = 0; // each followed by those below it
        virtual std::vector<const IDisplayPickFilterTreeNode*> GetDescendants() const = 0;
        virtual bool AddChild(IDisplayPickFilterTreeNode* child) = 0;
        virtual bool InsertChild(IDisplayPickFilterTreeNode* child, int32_t index) = 0; // false for a node that has its place already
        virtual bool RemoveChild(int32_t childId) = 0;
    };

    class IDisplayPickFilterLeafTreeNode : public IDisplayPickFilterTreeNode
    {
    public:
        ZUND_OBJECT(tavo::IDisplayPickFilterLeafTreeNode, IDisplayPickFilterTreeNode)
        bool IsLeafTreeNode() const override { return true; }
        virtual const zund::NdbMap<zund::ElementId, bool>& GetVisibleInModelView() const = 0; // shown in all others
    };

    // Each document has one. It owns all nodes, also those that stand in no tree.
    class IDisplayPickFilterSettings : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IDisplayPickFilterSettings, IMepGenericElement)
        static IDisplayPickFilterSettings* Get(const zund::IDocument* document)
        {
            return TavoIModelFactory::GetOrNone().GetDisplayPickFilterSettings(document);
        }

        virtual IDisplayPickFilterGroupTreeNode* CreateGroupTreeNode(const std::wstring& name, zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data) = 0;
        virtual IDisplayPickFilterLeafTreeNode* CreateLeafTreeNode(const std::wstring& name, zund::OwnerPtr<IDisplayPickFilterTreeNodeData> data) = 0;
        virtual IDisplayPickFilterTreeNode* GetTreeNode(int32_t id) = 0; // for changing it
        virtual const IDisplayPickFilterTreeNode* GetTreeNode(int32_t id) const = 0;
        virtual IDisplayPickFilterGroupTreeNode* CreateTree(const std::wstring& name, DisplayPickFilterTreeType type) = 0; // null when there is one
        virtual void DeleteTree(DisplayPickFilterTreeType type) = 0;
        virtual IDisplayPickFilterGroupTreeNode* GetTree(DisplayPickFilterTreeType type) = 0; // for changing it
        virtual const IDisplayPickFilterGroupTreeNode* GetTree(DisplayPickFilterTreeType type) const = 0;
    };
} // namespace tavo
