/*
 * Takes the announcements that AssignField and FieldForWrite make around a write, appends each to
 * the recorder if one is set, and passes those made before a change on to the element.
 */
#include "ZundDatabase/NdbDataChange.h"

#include <utility>

namespace zund
{
    namespace
    {
        // Each thread has its own recorder. The list stays the caller's and must live until
        // another or null is set.
        thread_local std::vector<NdbDataChange>* s_pRecorder = nullptr;

        void Record(NdbDataChange::EnKind kind, const NdbObject* object)
        {
            if (s_pRecorder)
                s_pRecorder->push_back({kind, object});
        }
    } // namespace

    bool NdbDataChangeUtils::ValidatePropertyChange(NdbObject* object)
    {
        Record(NdbDataChange::EnKind::Validate, object);
        return true;
    }

    void NdbDataChangeUtils::NotifyElementPreChange(NdbObject* object)
    {
        Record(NdbDataChange::EnKind::PreChange, object);
        // A null object is recorded, but there is no element to tell.
        if (object)
            AnnounceToElement(*object);
    }

    void NdbDataChangeUtils::NotifyElementPostChange(NdbObject* object)
    {
        Record(NdbDataChange::EnKind::PostChange, object);
    }

    std::vector<NdbDataChange>* NdbDataChangeUtils::SetRecorder(std::vector<NdbDataChange>* changes)
    {
        return std::exchange(s_pRecorder, changes);
    }
} // namespace zund
