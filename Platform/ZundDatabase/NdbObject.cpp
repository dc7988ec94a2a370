/*
 * Ties the abstract IDbObject to NdbObject, whose class schema supplies the identity. The
 * DbObjectUtils functions take any IDbObject, look for the NdbObject behind it and answer from
 * that; without one, the class Guid is empty and the clone is null. Both behaviours are stateless
 * objects shared by all callers.
 */
#include "ZundDatabase/NdbObject.h"

#include "ZundDatabase/NdbClassSchema.h"

namespace zund
{
    namespace
    {
        class BuiltInCloneBehavior final : public ICloneBehavior
        {
            OwnerPtr<IDbObject> Clone(const IDbObject& object) const override
            {
                const auto* const persisted = ObjectCast<NdbObject>(&object);
                return persisted ? OwnerCast<IDbObject>(NdbObjectUtils::Clone(*persisted)) : nullptr;
            }
        };
    } // namespace

    const ClassId& IDbObject::GetClassId()
    {
        static constexpr ClassId id(GuidUtils::FromName("zund::IDbObject"));
        return id;
    }

    Guid DbObjectUtils::GetClassGuidThroughBuiltInMethod(const IDbObject* object)
    {
        const auto* const persisted = ObjectCast<NdbObject>(object);
        // Two things can be missing here, the NdbObject or its schema, as the base GetClassSchema
        // returns null; both end in an empty Guid.
        const NdbClassSchema* const schema = persisted ? persisted->GetClassSchema() : nullptr;
        return schema ? schema->GetClassId().GetGuid() : Guid();
    }

    const ISerializationBehavior* DbObjectUtils::GetBuiltInSerializationBehavior(const IDbObject*)
    {
        static const auto* const behavior = new ISerializationBehavior;
        return behavior;
    }

    const ICloneBehavior* DbObjectUtils::GetBuiltInCloneBehavior(const IDbObject*)
    {
        // Made on the first call and never deleted, so the pointer stays valid until the process
        // ends.
        static const auto* const behavior = new BuiltInCloneBehavior;
        return behavior;
    }

    void* NdbObject::QueryObject(const char* classType) const
    {
        return classType && classType == ClassType() ? const_cast<NdbObject*>(this) : nullptr;
    }

    const ClassId& NdbObject::GetClassId()
    {
        static constexpr ClassId id(GuidUtils::FromName("zund::NdbObjectSchematic"));
        return id;
    }
} // namespace zund
