// The fields that one version of a persisted class added. Objects of earlier documents have their first values in them.
#pragma once

#include "ZundDatabase/NdbUpgrade.h"

namespace tavo
{
    // One record, inserted while the module loads: `const AddedFields s_Version2(Pipe::GetClassId(), 2, {L"SerialNumber"});`
    struct AddedFields
    {
        AddedFields(const zund::ClassId& classId, unsigned version, std::initializer_list<const wchar_t*> names)
        {
            zund::NdbClassSchemaChange change(version);
            for (const wchar_t* const name : names)
                change.AddPropertyChange(zund::NdbAddPropertyChange(name));
            zund::NdbUpgradeManager::GetInstance()->InsertClassSchemaChange(classId, change);
        }
    };
} // namespace tavo
