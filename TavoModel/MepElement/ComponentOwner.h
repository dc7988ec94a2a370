// The owner of a component: the element tells each component whose it is, when it takes it and again after loading,
// copying and undo.
#pragma once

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
