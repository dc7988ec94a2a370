// The owner of a component or of product data: the element tells each whose it is, when it takes it and again after
// loading, copying and undo.
#pragma once

#include "ZundDatabase/NdbDataChange.h"
#include "ZundFoundation/Debug.h"

namespace tavo
{
    // For what is never without an owner.
    inline bool SetOwner(zund::IElement*& owner, zund::IElement* element)
    {
        // Tested before the field is touched, so a refused null leaves the earlier owner in place
        // and the caller gets false with a warning. TAVO_DATA_OWNER sends its SetOwnerElement
        // through here. TAVO_COMPONENT_OWNER does not: it stores whatever it is given, null
        // included, and returns true. Code that clears an owner by passing null therefore works on
        // a component but not on product data, and a reader of a component's owner has to reckon
        // with null even after SetOwnerElement has returned true.
        if (!element)
            return zund::Warn(L"pOwnerElement为空");
        // The parameter is a reference to the pointer, so this writes the caller's own field,
        // which the macro passes as m_ followed by the field's name. The pointer is borrowed:
        // nothing here takes the element over or deletes it, and the element must outlive its use
        // through the field. An earlier owner is replaced without being told. Since the element
        // announces itself again after loading, copying and undo, the call has to work any number
        // of times on the same field, and a plain overwrite does: the last element that was passed
        // is the owner.
        owner = element;
        // True says that the element was accepted, not that the field changed: passing the present
        // owner again also gives true. For example, a field that holds A and is given B ends with
        // B and true; given null after that, it still holds B and the result is false. The readers
        // of the field don't repeat the test, so before the first accepted call they return
        // whatever the field was initialised with.
        return true;
    }
} // namespace tavo

// Stands in the body of a component whose persisted field `Field` is its owner element.
#define TAVO_COMPONENT_OWNER(Field)                                                                                                                            \
public:                                                                                                                                                        \
    bool SetOwnerElement(zund::IElement* element) override                                                                                                     \
    {                                                                                                                                                          \
        m_##Field = element;                                                                                                                                   \
        return true;                                                                                                                                           \
    }                                                                                                                                                          \
    zund::IElement* GetOwnerElement() override                                                                                                                 \
    {                                                                                                                                                          \
        return m_##Field;                                                                                                                                      \
    }                                                                                                                                                          \
    const zund::IElement* GetOwnerElement() const override                                                                                                     \
    {                                                                                                                                                          \
        return m_##Field;                                                                                                                                      \
    }

// Likewise for a component that doesn't store its owner.
#define TAVO_UNSTORED_OWNER                                                                                                                                    \
    TAVO_COMPONENT_OWNER(pOwnerElement)                                                                                                                        \
                                                                                                                                                               \
private:                                                                                                                                                       \
    zund::IElement* m_pOwnerElement = nullptr;                                                                                                                 \
                                                                                                                                                               \
public:

// Likewise for product data, which is never without an owner, and which the owner's readers may change.
#define TAVO_DATA_OWNER(Field)                                                                                                                                 \
public:                                                                                                                                                        \
    bool SetOwnerElement(zund::IElement* element) override                                                                                                     \
    {                                                                                                                                                          \
        return tavo::SetOwner(m_##Field, element);                                                                                                             \
    }                                                                                                                                                          \
    zund::IElement* GetOwnerElement() override                                                                                                                 \
    {                                                                                                                                                          \
        return zund::FieldForWrite(this, m_##Field);                                                                                                           \
    }                                                                                                                                                          \
    const zund::IElement* GetOwnerElement() const override                                                                                                     \
    {                                                                                                                                                          \
        return m_##Field;                                                                                                                                      \
    }
