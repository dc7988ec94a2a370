/*
 * Brings stored objects and documents of earlier versions up to the present one. Class changes are
 * kept by class and target version. LoadObject creates an instance and passes it to LoadState,
 * which has Upgrade run the later changes on a copy of the stored node before the values are
 * written. Document steps are separate: they run in order of their predecessors, and the caller's
 * set of ids tells which ones a document has had. Both managers note the module of each
 * registration, so that RetireModule can take out what that module added.
 */
#include "ZundDatabase/NdbUpgrade.h"

#include <algorithm>

#include "ZundDatabase/NdbClassSchema.h"

namespace zund
{
    namespace
    {
        void Apply(const NdbPropertyChange& change, NdbObjectMemoryModelGroupNode& node)
        {
            switch (change.Kind)
            {
            // AddProperty does nothing when the name is there, so a stored value survives an Add.
            case NdbPropertyChange::EnKind::Add:
                node.AddProperty(change.Name);
                break;
            case NdbPropertyChange::EnKind::Delete:
                std::erase_if(node.Properties, [&](const auto& property) { return property.Name == change.Name; });
                break;
            case NdbPropertyChange::EnKind::Rename:
                // Keeps the value and the place in the list. The name may be missing, because null
                // and empty values are not stored; then there is nothing to rename.
                if (auto* const property = node.FindProperty(change.Name))
                    property->Name = change.NewName;
                break;
            }
        }

        // Null and empty values are not stored, but an upgrader may want to write them.
        void AddUnstoredProperties(const ClassId& classId, NdbObjectMemoryModelGroupNode& node)
        {
            // The names come from the schema of the running code, not from that of the step's
            // version. Properties already in the node keep their values.
            if (const NdbClassSchema* const schema = NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(classId))
                for (const NdbPropertySchema* const property : schema->GetAllPropertySchemas())
                    node.AddProperty(property->Name);
        }
    } // namespace

    // Only the name is used; the types and sizes are accepted and dropped.
    NdbAddPropertyChange::NdbAddPropertyChange(const std::wstring& name, const ClassId&, const ClassId&, int, int, int, int)
        : NdbPropertyChange{EnKind::Add, name, {}}
    {
    }

    NdbUpgradeManager* NdbUpgradeManager::GetInstance()
    {
        // Created at the first call, so static records can register in any order of
        // initialization, and never deleted, so it is still there while other statics are
        // destroyed.
        static auto* const manager = new NdbUpgradeManager;
        return manager;
    }

    void NdbUpgradeManager::InsertClassSchemaChange(const ClassId& classId, const NdbClassSchemaChange& change, const char* moduleName)
    {
        // A second change for the same class and version replaces the first.
        m_Changes[classId].insert_or_assign(change.GetTargetVersion(), change);
        // Entry i here belongs to entry i of m_Modules; RetireModule relies on the two lists
        // staying in step.
        m_Insertions.emplace_back(classId, change.GetTargetVersion());
        m_Modules.emplace_back(moduleName);
    }

    unsigned NdbUpgradeManager::GetCurrentVersion(const ClassId& classId) const
    {
        const auto found = m_Changes.find(classId);
        // The map is sorted by version, so the last key is the highest: changes to 2 and 5 give 5.
        // A class without changes is at version 1.
        return found == m_Changes.end() ? 1 : found->second.rbegin()->first;
    }

    OwnerPtr<NdbObject> NdbUpgradeManager::LoadObject(const ClassId& classId, unsigned version, const NdbObjectMemoryModelGroupNode& stored) const
    {
        const NdbClassSchema* const schema = NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(classId);
        OwnerPtr<NdbObject> object = schema ? schema->CreateObject() : nullptr;
        if (!object)
            return Warn(L"No class " + GuidUtils::ToString(classId.GetGuid()) + L" is there to load an object");
        LoadState(*object, version, stored);
        return object;
    }

    bool NdbUpgradeManager::LoadState(NdbObject& object, unsigned version, const NdbObjectMemoryModelGroupNode& stored) const
    {
        const NdbClassSchema* const schema = object.GetClassSchema();
        if (!schema)
            return false;
        // At the current version or above, the stored node is loaded as it is, without a copy.
        if (version >= GetCurrentVersion(schema->GetClassId()))
            return NdbObjectUtils::LoadState(object, stored);
        return NdbObjectUtils::LoadState(object, Upgrade(schema->GetClassId(), version, stored));
    }

    NdbObjectMemoryModelGroupNode NdbUpgradeManager::Upgrade(const ClassId& classId, unsigned version, const NdbObjectMemoryModelGroupNode& stored) const
    {
        NdbObjectMemoryModelGroupNode node = stored;
        const auto found = m_Changes.find(classId);
        if (found == m_Changes.end())
            return node;
        // Starts at the first target version above the stored one and goes upwards. With changes
        // to 2, 3 and 5, an object of version 2 gets 3, then 5.
        for (auto step = found->second.upper_bound(version); step != found->second.end(); ++step)
        {
            const NdbClassSchemaChange& change = step->second;
            // Taken before the property changes, so that the customized upgrader can still read
            // deleted and renamed properties under their old names. The copy is made only when
            // there is such an upgrader.
            const auto oldNode = change.GetCustomizedUpgrader() ? std::optional(node) : std::nullopt;
            for (const NdbPropertyChange& propertyChange : change.GetPropertyChanges())
                Apply(propertyChange, node);
            node.Version = step->first;
            if (!oldNode)
                continue;
            // Must come before the upgrader runs: SetPropertyValue returns false for a property
            // that the node doesn't list.
            AddUnstoredProperties(classId, node);
            change.GetCustomizedUpgrader()(&*oldNode, &node); // what it wrote stays even when it fails: losing the object would be worse
        }
        return node;
    }

    void NdbUpgradeManager::RetireModule(const std::string& moduleName)
    {
        size_t kept = 0;
        for (size_t i = 0; i < m_Insertions.size(); ++i)
            if (m_Modules[i] != moduleName)
            {
                // Moves the entries to keep down over ones already looked at, since kept never
                // passes i. Retiring A from A, B, A moves B to index 0 and leaves one entry.
                m_Insertions[kept] = m_Insertions[i];
                m_Modules[kept++] = m_Modules[i];
            }
            else if (const auto changes = m_Changes.find(m_Insertions[i].first); changes != m_Changes.end())
            {
                changes->second.erase(m_Insertions[i].second);
                // GetCurrentVersion reads the last entry of a class it finds, so no empty map may
                // stay behind.
                if (changes->second.empty())
                    m_Changes.erase(changes);
            }
        m_Insertions.resize(kept);
        m_Modules.resize(kept);
    }

    NdbDocUpgradeManager* NdbDocUpgradeManager::GetInstance()
    {
        static auto* const manager = new NdbDocUpgradeManager;
        return manager;
    }

    void NdbDocUpgradeManager::AddDocUpgrader(OwnerPtr<NdbDocUpgrader> upgrader, const char* moduleName)
    {
        if (upgrader)
            m_Upgraders.emplace_back(moduleName, std::move(upgrader));
    }

    void NdbDocUpgradeManager::UpgradeDocument(IDocument* document, std::set<Guid>& stepsHad) const
    {
        // A predecessor that no loaded module registered counts as met; otherwise its followers
        // would never become due.
        std::set<Guid> registered;
        for (const auto& [module, upgrader] : m_Upgraders)
            registered.insert(upgrader->GetId());
        const auto isDue = [&](const auto& entry) {
            const NdbDocUpgrader& upgrader = *entry.second;
            return !stepsHad.contains(upgrader.GetId()) &&
                   std::ranges::all_of(upgrader.GetPreIds(), [&](const Guid& id) { return stepsHad.contains(id) || !registered.contains(id); });
        };
        // Searches from the start after each step, because a finished step can make an earlier
        // registration due: if B waits for A and was registered first, A runs, then B. Steps that
        // wait for each other never become due and are not recorded.
        for (auto due = std::ranges::find_if(m_Upgraders, isDue); due != m_Upgraders.end(); due = std::ranges::find_if(m_Upgraders, isDue))
        {
            const NdbDocUpgrader& upgrader = *due->second;
            // Calling an empty std::function would throw; such an upgrader is only recorded as
            // had. The step gets the document as void*.
            if (upgrader.GetStep())
                upgrader.GetStep()(document);
            // Recorded after the step, so one that throws is not marked as had. Without this the
            // loop would find the same step again.
            stepsHad.insert(upgrader.GetId());
        }
    }

    std::vector<const NdbDocUpgrader*> NdbDocUpgradeManager::GetDocUpgraders() const
    {
        // The manager keeps ownership; the pointers are good only until RetireModule removes their
        // upgraders.
        std::vector<const NdbDocUpgrader*> upgraders;
        for (const auto& [module, upgrader] : m_Upgraders)
            upgraders.push_back(upgrader.get());
        return upgraders;
    }

    void NdbDocUpgradeManager::RetireModule(const std::string& moduleName)
    {
        std::erase_if(m_Upgraders, [&](const auto& entry) { return entry.first == moduleName; });
    }
} // namespace zund
