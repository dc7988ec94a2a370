// What a node of the display and pick filter stands for: a category, an element, a text or a number.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundDatabase/NdbObject.h"

namespace tavo
{
    class IDisplayPickFilterTreeNodeData : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IDisplayPickFilterTreeNodeData, zund::IDbObject)
        virtual int32_t GetDataKind() const { return 0; }
    };

#define TAVO_TREE_NODE_DATA(Kind, Type)                                                                                                                        \
    class IDisplayPickFilterTreeNode##Kind##Data : public IDisplayPickFilterTreeNodeData                                                                       \
    {                                                                                                                                                          \
        ZUND_OBJECT(tavo::IDisplayPickFilterTreeNode##Kind##Data, IDisplayPickFilterTreeNodeData)                                                              \
        static zund::OwnerPtr<IDisplayPickFilterTreeNode##Kind##Data> Create(Type value)                                                                       \
        {                                                                                                                                                      \
            return TavoIModelFactory::GetOrNone().CreateDisplayPickFilterTreeNode##Kind##Data(value);                                                          \
        }                                                                                                                                                      \
        virtual Type GetValue() const = 0;                                                                                                                     \
        virtual bool SetValue(Type value) = 0;                                                                                                                 \
    };
    TAVO_TREE_NODE_DATA(UniIdentity, const zund::UniIdentity&)
    TAVO_TREE_NODE_DATA(ElementId, const zund::ElementId&)
    TAVO_TREE_NODE_DATA(String, const std::wstring&)
    TAVO_TREE_NODE_DATA(Int, int32_t)
#undef TAVO_TREE_NODE_DATA
} // namespace tavo
