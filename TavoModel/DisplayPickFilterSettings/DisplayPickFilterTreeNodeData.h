// What a node of the display and pick filter stands for.
#pragma once

#include "TavoModelInterface/IDisplayPickFilterTreeNodeData.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Gives the four data classes below their creation, reading and writing of a single value,
    // while each class declares the stored field itself. Self is the derived class, so the
    // template reaches m_Value by casting itself to Self, and no virtual call is needed for that.
    // This holds only if a class passes itself as the first argument. Type is the form in which
    // the value travels: numbers by value, ids and strings by const reference.
    template <class Self, class Interface, class Type>
    class DisplayPickFilterTreeNodeData : public zund::NdbObjectSchematic, public Interface
    {
    public:
        // Writes the field directly, as the object is new and has no other holder yet. Later
        // changes go through SetValue and so through AssignField.
        static zund::OwnerPtr<Self> Create(Type value)
        {
            auto data = std::make_unique<Self>();
            data->m_Value = value;
            return data;
        }
        // If Type is a reference, the result points into this object. It ends with the object, for
        // instance when SetNodeData puts other data in the node.
        Type GetValue() const override { return static_cast<const Self*>(this)->m_Value; }
        bool SetValue(Type value) override { return zund::AssignField(this, static_cast<Self*>(this)->m_Value, value); }
    };

    class DisplayPickFilterTreeNodeElementIdData final
        : public DisplayPickFilterTreeNodeData<DisplayPickFilterTreeNodeElementIdData, IDisplayPickFilterTreeNodeElementIdData, const zund::ElementId&>
    {
        // Lets the template reach the stored field. The short name stands for this exact base,
        // with its arguments, so the other data classes gain no access.
        friend DisplayPickFilterTreeNodeData;
        ZUND_PERSISTED(tavo::DisplayPickFilterTreeNodeElementIdData, zund::NdbObjectSchematic, "FA3BF908 - 9866 - 489B - A1F5 - 1B07C64E6B54",
                       IDisplayPickFilterTreeNodeElementIdData)
        ZUND_PROPERTY(ElementId, Value)
    };

    // On the topmost node of a tree this is the data that FindTreeType reads; another data class
    // there makes it return -1. A value not set otherwise is 0.
    class DisplayPickFilterTreeNodeIntData final
        : public DisplayPickFilterTreeNodeData<DisplayPickFilterTreeNodeIntData, IDisplayPickFilterTreeNodeIntData, int32_t>
    {
        friend DisplayPickFilterTreeNodeData;
        ZUND_PERSISTED(tavo::DisplayPickFilterTreeNodeIntData, zund::NdbObjectSchematic, "46417804 - CA30 - 4BF3 - B534 - 8B1FA41A79FF",
                       IDisplayPickFilterTreeNodeIntData)
        ZUND_PROPERTY(int32_t, Value, 0)
    };

    // The value is handed in and out by const reference, but the field is a string of its own, so
    // the caller's string may end after Create or SetValue.
    class DisplayPickFilterTreeNodeStringData final
        : public DisplayPickFilterTreeNodeData<DisplayPickFilterTreeNodeStringData, IDisplayPickFilterTreeNodeStringData, const std::wstring&>
    {
        friend DisplayPickFilterTreeNodeData;
        ZUND_PERSISTED(tavo::DisplayPickFilterTreeNodeStringData, zund::NdbObjectSchematic, "3A8FDF8B - 6CE6 - 4DF9 - A7FD - 497EE47823E3",
                       IDisplayPickFilterTreeNodeStringData)
        ZUND_PROPERTY(std::wstring, Value)
    };

    class DisplayPickFilterTreeNodeUniIdentityData final
        : public DisplayPickFilterTreeNodeData<DisplayPickFilterTreeNodeUniIdentityData, IDisplayPickFilterTreeNodeUniIdentityData, const zund::UniIdentity&>
    {
        friend DisplayPickFilterTreeNodeData;
        ZUND_PERSISTED(tavo::DisplayPickFilterTreeNodeUniIdentityData, zund::NdbObjectSchematic, "5F834D47 - D406 - 4F34 - BE28 - 3E157D241279",
                       IDisplayPickFilterTreeNodeUniIdentityData)
        ZUND_PROPERTY(zund::UniIdentity, Value)
    };
} // namespace tavo
