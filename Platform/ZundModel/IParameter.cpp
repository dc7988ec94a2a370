/*
 * Implements parameters: their definitions, the typed values they hold, and the shared form in
 * which unattached ones are kept. Definitions live in one process-wide registry that gives each
 * uid a running number and stores alike definitions once; a document's library is a table of
 * pointers into it. A parameter stores only the definition's uid and looks the definition up when
 * asked, first in its document's library, then among the registered ones. Its setters replace the
 * value object as a whole, and its getters go by the kind of value actually held, giving zero,
 * empty or an invalid id when the kind doesn't match. For storage, Keep strips the document and
 * shares equal zeros, and MakeFor turns a kept parameter back into an editable one.
 */
#include "ZundModel/IParameter.h"

#include <algorithm>
#include <cmath>

#include "ZundModel/DocumentSettings.h"

namespace zund
{
    namespace
    {
        // All definitions of the process. They never change and are never freed.
        struct Registry
        {
            struct Entry
            {
                // 0 means that the uid has no number yet; GetEntry relies on this to tell a new
                // entry from a known one.
                int Id = 0;
                // Set by Create alone. It stays null for a uid that is known only from a loaded or
                // copied definition, so the process-wide Find doesn't return such a definition.
                const IParameterDefinition* Registered = nullptr;
                std::vector<const IParameterDefinition*> Known; // registered or loaded, no two alike
            };
            std::unordered_map<UniIdentity, Entry> Entries;
            // The index is the id. The invalid uid occupies index 0, so the first uid asked for
            // gets 1, the next 2, and 0 stays free to mean "none".
            std::vector<UniIdentity> UidsById{UniIdentity()};

            static Registry& Get()
            {
                // Made on first use, so static initializers can register definitions whatever
                // order they run in. As it is never deleted, pointers to definitions also hold
                // while other statics are destroyed.
                static auto* const registry = new Registry;
                return *registry;
            }
            Entry& GetEntry(const UniIdentity& uid)
            {
                // Looking up a uid here adds it and gives it a number for the rest of the process.
                // Code that only wants to know whether a uid exists must search Entries instead,
                // as Find does.
                Entry& entry = Entries[uid];
                if (entry.Id == 0)
                {
                    entry.Id = static_cast<int>(UidsById.size());
                    UidsById.push_back(uid);
                }
                return entry;
            }
            const IParameterDefinition* Keep(OwnerPtr<IParameterDefinition> definition)
            {
                // Takes ownership and returns the pointer to use from then on. If an alike
                // definition is known, the new one is freed on return, so callers must not hold on
                // to the pointer they passed in.
                Entry& entry = GetEntry(definition->GetUid());
                // The uid is the same for the whole entry, so the other four fields decide. Two
                // documents may thus store one uid under different names: both definitions are
                // kept, and each document's table points to its own.
                for (const IParameterDefinition* const known : entry.Known)
                    if (known->GetName() == definition->GetName() && known->GetGroupName() == definition->GetGroupName() &&
                        known->GetStorageType() == definition->GetStorageType() && known->GetUnitTypeUid() == definition->GetUnitTypeUid())
                        return known;
                return entry.Known.emplace_back(definition.release());
            }
        };

        // One switch for the whole process: while it is set, Get returns null for every document,
        // but still returns the library that goes with no document. Callers that pass a document
        // must therefore check for null.
        bool s_IsLibraryMissing = false;
    } // namespace

    // --- values ---

    class ParameterNumber : public NdbObjectSchematic, public IParameterValueStorage
    {
        // Holds booleans, integers and doubles alike as a double, which represents every 32-bit
        // integer exactly. The storage type is kept beside the number because it can differ from
        // that of the parameter: a text parameter may hold an integer.
        ZUND_PERSISTED(zund::ParameterNumber, zund::NdbObjectSchematic, "B0B60B4E-3B0E-4C47-8C0F-0D6D1A0A9C11", zund::IParameterValueStorage)
        ZUND_PROPERTY(zund::ParameterStorageType, StorageType, zund::ParameterStorageType::Double)
        ZUND_PROPERTY(double, Number, 0.0)

    public:
        ParameterNumber() = default;
        ParameterNumber(ParameterStorageType type, double number) : m_StorageType(type), m_Number(number) {}
        int GetStorageType() const override { return static_cast<int>(m_StorageType); }
        double GetNumber() const { return m_Number; }
    };

    class ParameterText : public NdbObjectSchematic, public IParameterValueStorage
    {
        // Serves both text types; the stored type tells them apart.
        ZUND_PERSISTED(zund::ParameterText, zund::NdbObjectSchematic, "6E1D3F07-7F0C-4F7E-9C55-6E3E2E0C6A52", zund::IParameterValueStorage)
        ZUND_PROPERTY(zund::ParameterStorageType, StorageType, zund::ParameterStorageType::Text)
        ZUND_PROPERTY(std::wstring, Text)

    public:
        ParameterText() = default;
        ParameterText(ParameterStorageType type, const std::wstring& text) : m_StorageType(type), m_Text(text) {}
        int GetStorageType() const override { return static_cast<int>(m_StorageType); }
        const std::wstring& GetText() const { return m_Text; }
    };

    class ParameterElementId : public NdbObjectSchematic, public IParameterValueElementId
    {
        // Needs no stored type, as it serves a single one. Without an argument it holds a
        // default-constructed id, which is what a new element-id parameter starts with.
        ZUND_PERSISTED(zund::ParameterElementId, zund::NdbObjectSchematic, "2A7C5D90-44E9-4E0B-A2F6-95B1C0B7E3D4", zund::IParameterValueElementId)
        ZUND_PROPERTY(ElementId, ElementId)

    public:
        ParameterElementId() = default;
        explicit ParameterElementId(const zund::ElementId& id) : m_ElementId(id) {}
        int GetStorageType() const override { return static_cast<int>(ParameterStorageType::ElementId); }
        zund::ElementId GetElementId() const override { return m_ElementId; }
    };

    OwnerPtr<IParameterValueStorage> IParameterValueElementId::Create(const ElementId& id)
    {
        return std::make_unique<ParameterElementId>(id);
    }

    namespace
    {
        bool IsNumber(ParameterStorageType type)
        {
            return type == ParameterStorageType::Boolean || type == ParameterStorageType::Integer || type == ParameterStorageType::Double;
        }

        bool IsText(ParameterStorageType type)
        {
            return type == ParameterStorageType::Text || type == ParameterStorageType::Text2;
        }

        bool FitsInt(double number)
        {
            // The limits lie one beyond the range of int because the fraction is cut off
            // afterwards: 2147483647.9 passes and becomes 2147483647, while 2147483648.0 fails.
            // Both comparisons are false for NaN. Converting a double outside this range to int
            // would be undefined behaviour.
            return number > -2147483649.0 && number < 2147483648.0; // false for no number
        }

        OwnerPtr<IParameterValueStorage> MakeFirstValue(ParameterStorageType type)
        {
            // A new parameter gets a value of its own kind at once, so that the getters find an
            // object to read: an unset id, an empty text or a zero.
            if (type == ParameterStorageType::ElementId)
                return std::make_unique<ParameterElementId>();
            if (IsText(type))
                return std::make_unique<ParameterText>(type, L"");
            return std::make_unique<ParameterNumber>(type, 0.0);
        }

        // Writes a number into a value of the parameter's kind; false, the value as it was, when that can't hold it.
        bool AssignNumber(OwnerPtr<IParameterValueStorage>& value, ParameterStorageType type, double number)
        {
            // The type passed in decides, not the value held before, which is replaced whatever
            // its kind was.
            if (!IsNumber(type))
                return false;
            // Any number other than 0 becomes 1, so 0.5 is stored as true rather than being cut to
            // 0.
            if (type == ParameterStorageType::Boolean)
                number = number != 0.0 ? 1.0 : 0.0;
            else if (type == ParameterStorageType::Integer)
            {
                // Checked before anything is written, so a refused number leaves the old value in
                // place. What passes is cut towards zero: 2.7 becomes 2 and -2.7 becomes -2.
                if (!FitsInt(number))
                    return false;
                number = std::trunc(number);
            }
            value = std::make_unique<ParameterNumber>(type, number);
            return true;
        }
    } // namespace

    // --- definitions ---

    const IParameterDefinition* IParameterDefinition::Create(const UniIdentity& uid, const std::wstring& name, const std::wstring& groupName,
                                                             ParameterStorageType storageType, const UniIdentity& unitTypeUid)
    {
        // The first registration of a uid wins. A later call with another name, group or type gets
        // the first definition back and its own arguments are ignored.
        if (const IParameterDefinition* const registered = Find(uid))
            return registered;
        auto definition = std::make_unique<IParameterDefinition>();
        definition->m_Uid = uid;
        definition->m_Name = name;
        definition->m_GroupName = groupName;
        definition->m_StorageType = storageType;
        definition->m_UnitTypeUid = unitTypeUid;
        // This may be a definition that a document brought in earlier with the same content; it
        // then becomes the registered one, and pointers already handed out stay equal to it.
        const IParameterDefinition* const kept = Registry::Get().Keep(std::move(definition));
        return Registry::Get().GetEntry(uid).Registered = kept;
    }

    const IParameterDefinition* IParameterDefinition::Find(const UniIdentity& uid)
    {
        // Searches without GetEntry, so that asking for an unknown uid neither adds an entry nor
        // uses up a number. The result is also null for a uid that has an entry but was never
        // registered.
        const auto& entries = Registry::Get().Entries;
        const auto found = entries.find(uid);
        return found != entries.end() ? found->second.Registered : nullptr;
    }

    const IParameterDefinition* ParameterDefinitionTable::Find(const UniIdentity& uid) const
    {
        // The table's own definition goes before the registered one, so a document keeps the name
        // and type it was stored with even if the program now registers the uid differently.
        const auto found = m_Own.find(uid);
        if (found != m_Own.end())
            return found->second;
        // False after loading: a loaded table knows just what was stored in it or set since, not
        // what the running program has registered.
        return m_KnowsAllRegistered ? IParameterDefinition::Find(uid) : nullptr;
    }

    void ParameterDefinitionTable::Set(const IParameterDefinition& definition)
    {
        // Keep takes ownership, hence the clone. If the definition passed in came from the
        // registry, Keep finds it again, frees the clone and the table points to the original.
        m_Own[definition.GetUid()] = Registry::Get().Keep(OwnerCast<IParameterDefinition>(NdbObjectUtils::Clone(definition)));
    }

    NdbValue NdbField<ParameterDefinitionTable>::Save(const ParameterDefinitionTable& field)
    {
        const Registry& registry = Registry::Get();
        NdbValue::Array definitions;
        // Goes through the uids in the order of their numbers, so the output doesn't depend on the
        // order of a hash map. Through Find it also writes registered definitions that the table
        // doesn't own but knows.
        for (const UniIdentity& uid : registry.UidsById)
            if (const IParameterDefinition* const definition = field.Find(uid))
                definitions.push_back(NdbObjectUtils::Save(*definition));
        return NdbValue(std::move(definitions));
    }

    bool NdbField<ParameterDefinitionTable>::Load(ParameterDefinitionTable& field, const NdbValue& value)
    {
        // Anything but an array is refused before the field is touched. Single entries that can't
        // be read, or have no valid uid, are skipped and don't make the load fail.
        const auto* const definitions = value.As<NdbValue::Array>();
        if (!definitions)
            return false;
        field = ParameterDefinitionTable();
        field.m_KnowsAllRegistered = false;
        for (const NdbValue& stored : *definitions)
            if (auto definition = OwnerCast<IParameterDefinition>(NdbObjectUtils::Load(stored)); definition && definition->GetUid().IsValid())
            {
                // Copied first because the right side of an assignment is evaluated before the
                // left: in the subscript below, definition would already have been moved from.
                const UniIdentity uid = definition->GetUid();
                field.m_Own[uid] = Registry::Get().Keep(std::move(definition));
            }
        return true;
    }

    IParameterDefinitionLibrary* IParameterDefinitionLibrary::Get(const IDocument* document, int*)
    {
        // Without a document the caller gets one library for the whole process, which is never
        // freed.
        static auto* const libraryOfAll = new IParameterDefinitionLibrary;
        if (!document)
            return libraryOfAll;
        return s_IsLibraryMissing ? nullptr : &document->GetSettings().GetParameterDefinitionLibrary();
    }

    void IParameterDefinitionLibrary::SetIsMissing(bool isMissing)
    {
        s_IsLibraryMissing = isMissing;
    }

    int IParameterDefinitionLibrary::GetParameterDefinitionIdByUid(const UniIdentity& uid) const
    {
        // Tests for the definition first, since GetIdOfUid would give a number to any valid uid,
        // even one that this library doesn't know.
        return GetParameterDefinition(uid) ? GetIdOfUid(uid) : ParameterDefinition::InvalidId;
    }

    const IParameterDefinition* IParameterDefinitionLibrary::GetParameterDefinition(const UniIdentity& uid) const
    {
        return m_Definitions.Find(uid);
    }

    bool IParameterDefinitionLibrary::AddParameterDefinition(const IParameterDefinition* definition)
    {
        if (!definition || !definition->GetUid().IsValid())
            return false;
        // Compares pointers, which is enough for definitions from the registry. Adding one that is
        // already there announces no change. An alike definition at another address does announce
        // one, though the table ends up with the same pointer as before.
        if (GetParameterDefinition(definition->GetUid()) == definition)
            return true;
        // Comes before the table is altered, and after the checks, so refused or needless calls
        // announce nothing.
        AnnounceChange();
        m_Definitions.Set(*definition);
        return true;
    }

    int IParameterDefinitionLibrary::GetIdOfUid(const UniIdentity& uid)
    {
        // Numbers are given in the order in which uids are first met, so the same uid can have
        // another number in the next run. Store the uid, never the number.
        return uid.IsValid() ? Registry::Get().GetEntry(uid).Id : ParameterDefinition::InvalidId;
    }

    UniIdentity IParameterDefinitionLibrary::GetUidOfId(int definitionId)
    {
        const auto& uids = Registry::Get().UidsById;
        // The reverse of GetIdOfUid. Zero, negative numbers and numbers not given out yet yield
        // the invalid uid instead of reading outside the vector.
        return definitionId > 0 && static_cast<size_t>(definitionId) < uids.size() ? uids[static_cast<size_t>(definitionId)] : UniIdentity();
    }

    // --- parameters ---

    OwnerPtr<IParameter> IParameter::CreateParameter(IDocument* document, ParameterStorageType storageType, const ParameterAttributes& attributes,
                                                     const UniIdentity& definitionUid, ParameterProcessType processType)
    {
        // The uid must be valid but need not belong to a known definition; without one, GetName
        // returns an empty string. Callers must expect null here.
        if (!definitionUid.IsValid())
            return nullptr;
        auto parameter = std::make_unique<IParameter>();
        parameter->m_Document = document;
        parameter->m_DefinitionUid = definitionUid;
        parameter->m_StorageType = storageType;
        // Packs the four flags into bits 0 to 3, which GetAttributes unpacks: Flag1 and Flag3
        // together give 1 | 4 = 5. Shifts bind tighter than |, so no further parentheses are
        // needed.
        parameter->m_Attributes = int(attributes.Flag1) | int(attributes.Flag2) << 1 | int(attributes.Flag3) << 2 | int(attributes.Flag4) << 3;
        parameter->m_ProcessType = processType;
        parameter->m_Value = MakeFirstValue(storageType);
        return parameter;
    }

    OwnerPtr<IParameter> IParameter::CreateInvalidParameter()
    {
        return std::make_unique<IParameter>();
    }

    bool IParameter::IsValidParameter(const OwnerPtr<IParameter>& parameter)
    {
        // Validity rests on the uid alone; neither the value nor the existence of a definition is
        // looked at.
        return parameter && parameter->m_DefinitionUid.IsValid();
    }

    OwnerPtr<IParameter> IParameter::Clone() const
    {
        return OwnerCast<IParameter>(NdbObjectUtils::Clone(*this));
    }

    int IParameter::GetParameterDefinitionId() const
    {
        // Unlike GetParameterDefinition, this doesn't fall back on the registered definitions. A
        // parameter can therefore have a name and still no valid id, if its document's library
        // lacks the definition.
        const IParameterDefinitionLibrary* const library = IParameterDefinitionLibrary::Get(m_Document);
        return library ? library->GetParameterDefinitionIdByUid(m_DefinitionUid) : 0;
    }

    const IParameterDefinition* IParameter::GetParameterDefinition() const
    {
        const IParameterDefinitionLibrary* const library = IParameterDefinitionLibrary::Get(m_Document);
        const IParameterDefinition* const definition = library ? library->GetParameterDefinition(m_DefinitionUid) : nullptr;
        // Reached when the library is missing or doesn't know the uid, as with a document stored
        // before the program registered the definition.
        return definition ? definition : IParameterDefinition::Find(m_DefinitionUid);
    }

    std::wstring IParameter::GetName() const
    {
        const IParameterDefinition* const definition = GetParameterDefinition();
        return definition ? definition->GetName() : std::wstring();
    }

    const IParameterType* IParameter::GetParameterType() const
    {
        // One type object per storage type, made when first asked for. The nodes of a std::map
        // don't move as others are added, so the returned pointers stay good, and the map is never
        // freed.
        static auto* const types = new std::map<ParameterStorageType, IParameterType>;
        return &types->try_emplace(m_StorageType, m_StorageType).first->second;
    }

    ParameterAttributes IParameter::GetAttributes() const
    {
        return {(m_Attributes & 1) != 0, (m_Attributes & 2) != 0, (m_Attributes & 4) != 0, (m_Attributes & 8) != 0};
    }

    void IParameter::SetParameterValueStorage(OwnerPtr<IParameterValueStorage> value)
    {
        // Takes the value as it is, without comparing its kind with the parameter's storage type.
        // The typed setters do make that check.
        m_Value = std::move(value);
    }

    bool IParameter::GetValueAsBool() const
    {
        return GetValueAsDouble() != 0.0;
    }

    bool IParameter::SetValueAsBool(bool value)
    {
        return AssignNumber(m_Value, m_StorageType, value);
    }

    int IParameter::GetValueAsInt() const
    {
        // Goes through the double, so a fraction is cut off (-2.7 gives -2) and a text or element
        // id gives 0. A number outside the range of int also gives 0, which can't be told from a
        // stored zero.
        const double number = GetValueAsDouble();
        return FitsInt(number) ? static_cast<int>(number) : 0;
    }

    bool IParameter::SetValueAsInt(int value)
    {
        // A text parameter may hold an integer: the last setter decides.
        return AssignNumber(m_Value, m_StorageType == ParameterStorageType::Text ? ParameterStorageType::Integer : m_StorageType, value);
    }

    double IParameter::GetValueAsDouble() const
    {
        // Asks the value, not m_StorageType, so that an integer held by a text parameter is found
        // as well.
        const auto* const number = ObjectCast<ParameterNumber>(m_Value.get());
        return number ? number->GetNumber() : 0.0;
    }

    bool IParameter::SetValueAsDouble(double value)
    {
        return AssignNumber(m_Value, m_StorageType, value);
    }

    std::wstring IParameter::GetValueAsString() const
    {
        // Numbers are not converted to text: a text parameter whose last setter was SetValueAsInt
        // returns an empty string here.
        const auto* const text = ObjectCast<ParameterText>(m_Value.get());
        return text ? text->GetText() : std::wstring();
    }

    bool IParameter::SetValueAsString(const std::wstring& value)
    {
        // The way back for a text parameter that holds an integer: its storage type is still a
        // text type, so a string is accepted and replaces the number.
        if (!IsText(m_StorageType))
            return false;
        m_Value = std::make_unique<ParameterText>(m_StorageType, value);
        return true;
    }

    ElementId IParameter::GetValueAsElementId() const
    {
        const auto* const id = ObjectCast<IParameterValueElementId>(m_Value.get());
        return id ? id->GetElementId() : ElementId();
    }

    bool IParameter::SetValueAsElementId(const ElementId& value)
    {
        if (m_StorageType != ParameterStorageType::ElementId)
            return false;
        m_Value = std::make_unique<ParameterElementId>(value);
        return true;
    }

    bool IParameter::SetValueOf(const IParameter& other)
    {
        // With equal storage types the value is copied whatever its kind, so an integer in a text
        // parameter arrives as an integer. Otherwise the kind of the value held by the other
        // parameter picks the setter, and that setter may refuse.
        if (m_StorageType == other.m_StorageType)
            NdbField<OwnerPtr<IParameterValueStorage>>::Copy(m_Value, other.m_Value);
        else if (ObjectCast<ParameterText>(other.m_Value.get()))
            return SetValueAsString(other.GetValueAsString());
        else if (const auto* const number = ObjectCast<ParameterNumber>(other.m_Value.get()))
            return number->GetStorageType() == int(ParameterStorageType::Integer) ? SetValueAsInt(other.GetValueAsInt())
                                                                                  : SetValueAsDouble(number->GetNumber());
        else
            return false;
        return true;
    }

    // --- kept ones ---

    bool IParameter::IsZero() const
    {
        const auto* const number = ObjectCast<ParameterNumber>(m_Value.get());
        // The last condition leaves out a text parameter that holds the integer 0. Keep doesn't
        // compare values, so it would otherwise share that one with parameters whose storage type
        // says text.
        return number && number->GetNumber() == 0 && number->GetStorageType() == static_cast<int>(m_StorageType);
    }

    std::shared_ptr<const IParameter> IParameter::Keep(OwnerPtr<IParameter> parameter)
    {
        // Each thread has its own list and needs no lock, but equal zeros from two threads are
        // different objects. Compare kept parameters by content, not by address. The list only
        // grows while its thread lives.
        static thread_local std::vector<std::shared_ptr<const IParameter>> zeros; // several threads load a document
        // A kept parameter may be shared between documents, so it must not point to one. MakeFor
        // sets the document again on a copy.
        parameter->m_Document = nullptr;
        if (!parameter->IsZero())
            return parameter;
        // The value needs no comparison, as everything in the list has passed IsZero. The four
        // fields compared are the rest of what tells two kept parameters apart.
        const auto known = std::ranges::find_if(zeros, [&](const auto& zero) {
            return zero->m_DefinitionUid == parameter->m_DefinitionUid && zero->m_StorageType == parameter->m_StorageType &&
                   zero->m_Attributes == parameter->m_Attributes && zero->m_ProcessType == parameter->m_ProcessType;
        });
        return known != zeros.end() ? *known : zeros.emplace_back(std::move(parameter));
    }

    OwnerPtr<IParameter> IParameter::MakeFor(IDocument* document) const
    {
        // A copy, because the kept one is const and may have other holders. Changes to the copy
        // don't reach the kept parameter; the result has to be passed to Keep again.
        OwnerPtr<IParameter> parameter = Clone();
        parameter->m_Document = document;
        return parameter;
    }

    void NdbField<std::shared_ptr<const IParameter>>::Visit(Kept& field, NdbFieldVisitor& visitor)
    {
        if (visitor.SeesOnlyObjects())
            return;
        // The visitor may change what it sees, and the kept object may be shared, so it works on a
        // clone. Keeping the clone anew also picks the right form if its value became zero or
        // stopped being zero.
        OwnerPtr<IParameter> visited = field->Clone();
        NdbObjectUtils::VisitState(*visited, visitor);
        field = IParameter::Keep(std::move(visited));
    }

    NdbValue NdbField<std::shared_ptr<const IParameter>>::Save(const Kept& field)
    {
        return NdbObjectUtils::Save(*field);
    }

    bool NdbField<std::shared_ptr<const IParameter>>::Load(Kept& field, const NdbValue& value)
    {
        OwnerPtr<IParameter> loaded;
        // An empty pointer that loads without error is refused too, since Keep, Save and Visit all
        // dereference the parameter. On failure the field keeps what it had.
        if (!NdbField<OwnerPtr<IParameter>>::Load(loaded, value) || !loaded)
            return false;
        field = IParameter::Keep(std::move(loaded));
        return true;
    }
} // namespace zund

// The three value classes are defined in this source file alone, so they have to be registered
// here. The built-in definitions further down derive their uid from the macro's first argument:
// renaming one gives it another uid, and parameters stored under the old uid no longer find it.
ZUND_REGISTER_CLASS(zund::IParameterDefinition)
ZUND_REGISTER_CLASS(zund::IParameterDefinitionLibrary)
ZUND_REGISTER_CLASS(zund::ParameterNumber)
ZUND_REGISTER_CLASS(zund::ParameterText)
ZUND_REGISTER_CLASS(zund::ParameterElementId)
ZUND_REGISTER_CLASS(zund::IParameter)

// Registered while the platform loads, so that every document knows them.
#define BUILT_IN_PARAMETER(Name, DisplayName, GroupName, StorageType)                                                                                          \
    const zund::IParameterDefinition* GetParamDef_##Name()                                                                                                     \
    {                                                                                                                                                          \
        static const auto* const definition =                                                                                                                  \
            zund::IParameterDefinition::Create(zund::GuidUtils::FromName(#Name), DisplayName, GroupName, zund::ParameterStorageType::StorageType);             \
        return definition;                                                                                                                                     \
    }                                                                                                                                                          \
    [[maybe_unused]] static const auto* const s_p##Name = GetParamDef_##Name();

BUILT_IN_PARAMETER(InstanceMirrorSignBuiltInParameter, L"镜像", L"其他", Boolean)
BUILT_IN_PARAMETER(OutputCustomDataBuiltInParameter, L"自定义数据", L"其他", Text)
BUILT_IN_PARAMETER(ElementAssociatedLevelBuiltInParameter, L"参照标高", L"基本属性", ElementId)
BUILT_IN_PARAMETER(BottomAssociatedLevelBuiltInParameter, L"底部标高", L"基本属性", ElementId)
BUILT_IN_PARAMETER(TopAssociatedLevelBuiltInParameter, L"顶部标高", L"基本属性", ElementId)
BUILT_IN_PARAMETER(BottomOffsetBuiltInParameter, L"底部偏移", L"基本属性", Double)
BUILT_IN_PARAMETER(TopOffsetBuiltInParameter, L"顶部偏移", L"基本属性", Double)
