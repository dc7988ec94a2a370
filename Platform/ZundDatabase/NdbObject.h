// The bases of everything that a document stores.
#pragma once

#include "ZundFoundation/Identity.h"
#include "ZundFoundation/Object.h"

namespace zund
{
    class IElement;
    class NdbClassSchema;
    class NdbObject;
    class IDbObject;

    class ISerializationBehavior
    {
    public:
        virtual ~ISerializationBehavior() = default;
    };

    class ICloneBehavior
    {
    public:
        virtual ~ICloneBehavior() = default;
        virtual OwnerPtr<IDbObject> Clone(const IDbObject& object) const = 0; // a full copy
    };

    // Root of external objects and data, components, connectors, sizes and shape keys.
    class IDbObject : public IObject
    {
        ZUND_OBJECT(zund::IDbObject, IObject)

        virtual Guid GetClassGuid() const = 0;
        virtual const ISerializationBehavior* GetSerializationBehavior() const = 0;
        virtual const ICloneBehavior* GetCloneBehavior() const = 0;
        static const ClassId& GetClassId();
    };

    class INoElementIdDbObject : public IDbObject
    {
        ZUND_OBJECT(zund::INoElementIdDbObject, IDbObject)
    };

    class DbObjectUtils
    {
    public:
        static Guid GetClassGuidThroughBuiltInMethod(const IDbObject* object);
        static const ISerializationBehavior* GetBuiltInSerializationBehavior(const IDbObject* object);
        static const ICloneBehavior* GetBuiltInCloneBehavior(const IDbObject* object);
    };

    // An object whose state is described by a class schema. It knows the element that holds it: through its own
    // element pointer, where it has one, else through the element, which binds all that it holds.
    class NdbObject
    {
    public:
        virtual void* QueryObject(const char* classType) const;
        virtual NdbObject* GetTopOwnerObject() const; // the element that holds the object; null for a free one
        virtual const NdbClassSchema* GetClassSchema() const { return nullptr; }
        virtual bool CheckClassInheritanceRelationship() const { return true; }
        virtual bool IsComplete() const { return true; }
        virtual void SetIsComplete(bool) {}
        virtual void* GetContaineeData() const { return nullptr; }
        virtual ~NdbObject()
        {
            if (m_pElement)
                BindToElement(nullptr);
        }
        virtual void OnCloned() {}
        virtual void OnUnserialized() {}

        ZUND_CLASS_TYPE(zund::NdbObject)
        static const ClassId& GetClassId();

        NdbObject() = default;
        NdbObject(const NdbObject&) {} // a copy is free until an element takes it
        NdbObject& operator=(const NdbObject&) { return *this; }

        void BindToElement(const IElement* element);

    private:
        WeakReferenceable::Proxy* m_pElement = nullptr;
    };

    class NdbObjectSchematic : public NdbObject
    {
    };
} // namespace zund
