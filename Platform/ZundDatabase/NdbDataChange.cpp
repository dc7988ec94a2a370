#include "ZundDatabase/NdbDataChange.h"

namespace zund
{
    namespace
    {
        std::vector<NdbDataChange>* s_pRecorder = nullptr;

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
        if (object)
            AnnounceToElement(*object);
    }

    void NdbDataChangeUtils::NotifyElementPostChange(NdbObject* object)
    {
        Record(NdbDataChange::EnKind::PostChange, object);
    }

    void NdbDataChangeUtils::SetRecorder(std::vector<NdbDataChange>* changes)
    {
        s_pRecorder = changes;
    }
} // namespace zund
