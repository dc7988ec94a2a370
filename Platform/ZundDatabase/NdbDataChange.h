// Announcing changes. Before a persisted object changes, its element's state is kept for undo; that one
// announcement is all that undo, rollback and the lists of changed elements need.
#pragma once

#include <vector>

#include "ZundDatabase/NdbObject.h"

namespace zund
{
    struct NdbDataChange
    {
        enum class EnKind
        {
            Validate,
            PreChange,
            PostChange
        };
        EnKind Kind = EnKind::Validate;
        const NdbObject* Object = nullptr;
    };

    class NdbDataChangeUtils
    {
    public:
        static bool ValidatePropertyChange(NdbObject* object); // always true
        static void NotifyElementPreChange(NdbObject* object);
        static void NotifyElementPostChange(NdbObject* object);
        // Every call is appended from now on; null ends it. Answers the list that was in use.
        static std::vector<NdbDataChange>* SetRecorder(std::vector<NdbDataChange>* changes);

    private:
        static void AnnounceToElement(const NdbObject& object);
    };

    // Validates, announces, writes, announces again. True: setters hand it on.
    template <class Field, class Value>
    bool AssignField(NdbObject* object, Field& field, Value&& value)
    {
        NdbDataChangeUtils::ValidatePropertyChange(object);
        NdbDataChangeUtils::NotifyElementPreChange(object);
        field = std::forward<Value>(value);
        NdbDataChangeUtils::NotifyElementPostChange(object);
        return true;
    }

    // Announces a change and hands the field out for writing.
    template <class Field>
    Field& FieldForWrite(NdbObject* object, Field& field)
    {
        NdbDataChangeUtils::ValidatePropertyChange(object);
        NdbDataChangeUtils::NotifyElementPreChange(object);
        return field;
    }
} // namespace zund
