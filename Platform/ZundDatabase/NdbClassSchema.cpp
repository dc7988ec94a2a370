/*
 * Holds the registry of persisted classes, which fills while modules load: a schema is created for
 * each class, and then its fields are added one by one. Every such step raises the library's
 * generation number. A schema compares its own number with that at each query and, if they differ,
 * rebuilds the property list that it merges from its line of parents. Retiring a module empties
 * its schemas but leaves them in memory.
 */
#include "ZundDatabase/NdbClassSchema.h"

#include <algorithm>

#include "ZundDatabase/NdbDataChange.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundFoundation/Text.h"

namespace zund
{
    OwnerPtr<NdbObject> NdbClassSchema::CreateObject() const
    {
        if (!m_Creator)
            return nullptr;
        // What the constructor announces is nobody's change.
        std::vector<NdbDataChange>* const recorder = NdbDataChangeUtils::SetRecorder(nullptr);
        OwnerPtr<NdbObject> object = m_Creator();
        // Puts back the list that was in use, so recording goes on for the caller after the object
        // is made.
        NdbDataChangeUtils::SetRecorder(recorder);
        return object;
    }

    // The library counts from 1 and a schema from 0, so the first use builds too. The merged list
    // points into the m_Properties vectors, whose entries may move when a field is added; the
    // raised generation then forces a rebuild. Don't keep these pointers across registrations.
    void NdbClassSchema::Refresh() const
    {
        const auto& library = *NdbClassSchemaLibraryOfCode::GetInstance();
        if (m_Generation == library.m_Generation)
            return;
        m_Generation = library.m_Generation;
        m_AllProperties.clear();
        m_UnstoredValues.clear();
        m_ElementOffset = 0;
        std::vector<const NdbClassSchema*> line;
        // Climbs from this class to its parents until a parent id is not registered. The search in
        // the line also ends the climb if the ids form a circle.
        for (const NdbClassSchema* schema = this; schema && std::ranges::find(line, schema) == line.end();
             schema = library.FindClassSchema(schema->m_ParentClassId))
            line.push_back(schema);
        // Backwards, so that parents come first: with two fields in the parent and three here, the
        // parent's get 0 and 1 and the own ones 2 to 4.
        for (auto schema = line.rbegin(); schema != line.rend(); ++schema)
            for (const NdbPropertySchema& property : (*schema)->m_Properties)
            {
                m_AllProperties.push_back(&property);
                // 0 means none found yet, so the first element pointer stays, a parent's before an
                // own one.
                if (m_ElementOffset == 0 && property.Type->IsElementPointer)
                    m_ElementOffset = property.Offset;
            }
    }

    const std::vector<const NdbPropertySchema*>& NdbClassSchema::GetAllPropertySchemas() const
    {
        Refresh();
        return m_AllProperties;
    }

    size_t NdbClassSchema::GetElementOffset() const
    {
        Refresh();
        return m_ElementOffset;
    }

    const std::vector<std::optional<NdbValue>>& NdbClassSchema::GetUnstoredValues() const
    {
        Refresh();
        // Refresh empties the values when the registry changes, so equal sizes mean that they are
        // made already, or that the class has no properties.
        if (m_UnstoredValues.size() == m_AllProperties.size())
            return m_UnstoredValues;
        std::vector<std::optional<NdbValue>> values(m_AllProperties.size());
        // If no object can be made, all entries stay without a value, but the vector has its full
        // size and is not made again at each call.
        if (const OwnerPtr<NdbObject> fresh = CreateObject())
            for (size_t i = 0; i < values.size(); ++i)
            {
                NdbValue value = m_AllProperties[i]->Type->Save(reinterpret_cast<const char*>(fresh.get()) + m_AllProperties[i]->Offset);
                // A default such as the 3.5 of a text style's CharHeight is not empty, so its
                // entry stays without a value.
                if (value.IsEmpty())
                    values[i] = std::move(value);
            }
        m_UnstoredValues = std::move(values);
        return m_UnstoredValues;
    }

    int NdbClassSchema::AddPropertySchema(int kind, int, int, size_t, NdbClassSchema* schema, const std::wstring& name, const std::wstring& typeText,
                                          size_t offset, int flags, const NdbPropertyType* type)
    {
        schema->m_Properties.push_back({name, typeText, offset, flags, kind, type});
        // Needed for each field: a merged list made since the class was registered would lack this
        // one.
        ++NdbClassSchemaLibraryOfCode::GetInstance()->m_Generation;
        return kind;
    }

    NdbClassSchemaLibraryOfCode* NdbClassSchemaLibraryOfCode::GetInstance()
    {
        // Made at the first call, because registrations run in static initializers, whose order
        // between source files is not fixed. It is never deleted, so it also outlasts static
        // destruction.
        static auto* const library = new NdbClassSchemaLibraryOfCode;
        return library;
    }

    NdbClassSchema* NdbClassSchemaLibraryOfCode::CreateClassSchema(const ClassId& parentClassId, const ClassId& classId, const std::wstring& parentName,
                                                                   const std::wstring& className, NdbClassSchema::Creator creator, const Guid& moduleGuid,
                                                                   const std::wstring& moduleName, size_t)
    {
        auto* const schema = new NdbClassSchema;
        schema->m_ParentClassId = parentClassId;
        schema->m_ClassId = classId;
        schema->m_ParentName = parentName;
        schema->m_Name = className;
        schema->m_Creator = creator;
        schema->m_ModuleGuid = moduleGuid;
        schema->m_ModuleName = moduleName;
        m_Schemas.push_back(schema);
        ++m_Generation;
        // A new id gets a null entry here. With an id already in use, the later class takes the
        // entry, while the earlier one stays in m_Schemas.
        NdbClassSchema*& known = m_SchemasById[classId];
        if (known)
            Warn(L"The classes " + known->m_Name + L" and " + className + L" have one id");
        known = schema;
        // The observer sees the schema before its fields: ZUND_REGISTER_CLASS adds them after this
        // call returns.
        if (m_Observer)
            m_Observer(*schema);
        return schema;
    }

    const NdbClassSchema* NdbClassSchemaLibraryOfCode::FindClassSchema(const ClassId& classId) const
    {
        const auto found = m_SchemasById.find(classId);
        return found == m_SchemasById.end() ? nullptr : found->second;
    }

    void NdbClassSchemaLibraryOfCode::RetireModule(const std::wstring& moduleName)
    {
        const auto isKept = [&](const NdbClassSchema* schema) { return schema->m_ModuleName != moduleName; };
        // Kept schemas move to the front in their old order; the result is the range of retired
        // ones behind them.
        const auto retired = std::ranges::stable_partition(m_Schemas, isKept);
        for (NdbClassSchema* const schema : retired)
        {
            // The creator points into the module's code, so it must not be called once that is
            // gone.
            schema->m_Creator = nullptr;
            schema->m_Properties.clear();
            // Compares the schema, not the id: if a class of another module has taken over the id,
            // its entry stays.
            std::erase_if(m_SchemasById, [&](const auto& entry) { return entry.second == schema; });
        }
        // Must come before the erase, which ends the range that is copied here.
        m_RetiredSchemas.insert(m_RetiredSchemas.end(), retired.begin(), retired.end());
        m_Schemas.erase(retired.begin(), retired.end());
        // Merged lists of other classes may point to the fields just cleared, so they must be
        // rebuilt.
        ++m_Generation;
        NdbUpgradeManager::GetInstance()->RetireModule(ToUtf8(moduleName));
        NdbDocUpgradeManager::GetInstance()->RetireModule(ToUtf8(moduleName));
    }

    void ReportFailedAssert(const std::wstring& message, const char* file, int line, const char* function)
    {
        if (IsAssertEnabled())
            AssertHelper::GetInstance()->Assert(message, file, line);
        else
            DumpAssertToLog(message, file, line, function);
    }

    void CheckDeclaredName(const std::string& runtimeName, const char* declaredName, const char* file, int line, const char* function)
    {
        // A class declared as ruk::TextStyle must have the runtime name "class ruk::TextStyle";
        // declaring it as TextStyle, without the namespace, is reported.
        if (runtimeName != std::string("class ") + declaredName)
            ReportFailedAssert(L"!\"Please declare \"\"" + FromUtf8(declaredName) + L"\"\" with full namespace\"", file, line, function);
    }
} // namespace zund
