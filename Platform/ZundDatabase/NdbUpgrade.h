// Versions of persisted classes, and the steps that bring documents of earlier versions up to date.
#pragma once

#include <functional>
#include <set>

#include "ZundDatabase/NdbField.h"

namespace zund
{
    struct NdbPropertyChange
    {
        enum class EnKind
        {
            Add,
            Delete,
            Rename
        };
        EnKind Kind = EnKind::Add;
        std::wstring Name;
        std::wstring NewName;
    };

    struct NdbAddPropertyChange : NdbPropertyChange
    {
        explicit NdbAddPropertyChange(const std::wstring& name, const ClassId& propertyClassId = ClassId(), const ClassId& classId = ClassId(),
                                      int schemaType = 0, int valueSize = 0, int numberKind = 0, int secondNumberKind = 0);
    };
    struct NdbDeletePropertyChange : NdbPropertyChange
    {
        explicit NdbDeletePropertyChange(const std::wstring& name) : NdbPropertyChange{EnKind::Delete, name, {}} {}
    };
    struct NdbRenamePropertyChange : NdbPropertyChange
    {
        NdbRenamePropertyChange(const std::wstring& oldName, const std::wstring& newName) : NdbPropertyChange{EnKind::Rename, oldName, newName} {}
    };

    // What a new version of a class changes in its stored objects.
    class NdbClassSchemaChange
    {
    public:
        using Upgrader = std::function<bool(const NdbObjectMemoryModelGroupNode* oldNode, NdbObjectMemoryModelGroupNode* newNode)>;

        explicit NdbClassSchemaChange(unsigned targetVersion) : m_TargetVersion(targetVersion) {}
        void AddPropertyChange(const NdbPropertyChange& change) { m_Changes.push_back(change); }
        void AddCustomizedUpgrader(Upgrader upgrader) { m_Upgrader = std::move(upgrader); }

        unsigned GetTargetVersion() const { return m_TargetVersion; }
        const std::vector<NdbPropertyChange>& GetPropertyChanges() const { return m_Changes; }
        const Upgrader& GetCustomizedUpgrader() const { return m_Upgrader; }

    private:
        unsigned m_TargetVersion;
        std::vector<NdbPropertyChange> m_Changes;
        Upgrader m_Upgrader;
    };

    class NdbClassIdUtils
    {
    public:
        static ClassId GetClassIdOfPropertySchemaType(int) { return ClassId(); } // added properties are known by their names alone
    };

    class NdbUpgradeManager
    {
    public:
        static NdbUpgradeManager* GetInstance();

        void InsertClassSchemaChange(const ClassId& classId, const NdbClassSchemaChange& change, const char* moduleName = ZUND_MODULE_NAME);
        unsigned GetCurrentVersion(const ClassId& classId) const;
        // The object as the present version of its class has it; null for an unknown class.
        OwnerPtr<NdbObject> LoadObject(const ClassId& classId, unsigned version, const NdbObjectMemoryModelGroupNode& stored) const;
        // Writes the state into an object of the same class; false, the object as it was, when it has no schema.
        bool LoadState(NdbObject& object, unsigned version, const NdbObjectMemoryModelGroupNode& stored) const;
        // The stored object after all later changes of its class.
        NdbObjectMemoryModelGroupNode Upgrade(const ClassId& classId, unsigned version, const NdbObjectMemoryModelGroupNode& stored) const;
        void RetireModule(const std::string& moduleName);

    private:
        std::unordered_map<ClassId, std::map<unsigned, NdbClassSchemaChange>> m_Changes;
        std::vector<std::pair<ClassId, unsigned>> m_Insertions;
        std::vector<std::string> m_Modules; // of each insertion
    };

    // One record, inserted while the module loads: `static const NdbClassSchemaVersion s_Version2(Pipe::GetClassId(), 2, NDBUpgradePipeToVersion2);`
    struct NdbClassSchemaVersion
    {
        NdbClassSchemaVersion(const ClassId& classId, unsigned version, void (*build)(const ClassId&, NdbClassSchemaChange&))
        {
            NdbClassSchemaChange change(version);
            build(classId, change);
            NdbUpgradeManager::GetInstance()->InsertClassSchemaChange(classId, change);
        }
    };

    template <class T>
    class NdbCustomUpgraderPropertyGetter
    {
    public:
        static bool GetPropertyValue(const NdbObjectMemoryModelGroupNode* node, const std::wstring& name, T& value)
        {
            const auto* const property = node ? node->FindProperty(name) : nullptr;
            return property && property->Value && NdbField<T>::Load(value, *property->Value);
        }
    };

    template <class T>
    class NdbCustomUpgraderPropertySetter
    {
    public:
        static bool SetPropertyValue(NdbObjectMemoryModelGroupNode* node, const std::wstring& name, const T& value)
        {
            auto* const property = node ? node->FindProperty(name) : nullptr;
            return property && (property->Value = NdbField<T>::Save(value), true);
        }
    };

    // One upgrade step of a document.
    class NdbDocUpgrader
    {
    public:
        NdbDocUpgrader(const Guid& id, const std::wstring& name, std::function<void(void*)> step) : m_Id(id), m_Name(name), m_Step(std::move(step)) {}
        void AddPreId(const Guid& id) { m_PreIds.push_back(id); }

        const Guid& GetId() const { return m_Id; }
        const std::wstring& GetName() const { return m_Name; }
        const std::vector<Guid>& GetPreIds() const { return m_PreIds; }
        const std::function<void(void*)>& GetStep() const { return m_Step; }

    private:
        Guid m_Id;
        std::wstring m_Name;
        std::function<void(void*)> m_Step;
        std::vector<Guid> m_PreIds;
    };

    class NdbDocUpgradeManager
    {
    public:
        static NdbDocUpgradeManager* GetInstance();

        void AddDocUpgrader(OwnerPtr<NdbDocUpgrader> upgrader, const char* moduleName = ZUND_MODULE_NAME);
        // Runs the steps that the document has not had, each after its predecessors, and adds them to `stepsHad`.
        void UpgradeDocument(IDocument* document, std::set<Guid>& stepsHad) const;
        std::vector<const NdbDocUpgrader*> GetDocUpgraders() const; // in order of registration
        void RetireModule(const std::string& moduleName);

    private:
        std::vector<std::pair<std::string, OwnerPtr<NdbDocUpgrader>>> m_Upgraders; // each with its module
    };
} // namespace zund
