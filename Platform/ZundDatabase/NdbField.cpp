/*
 * Walks the persisted fields of an object through its class schema: each property gives an offset
 * and a table of functions for its type, and the walk calls one of them on the field at that
 * offset. Saving turns an object into a node with class id, version and named values. Loading
 * hands such a node to the upgrade manager; LoadState fills the fields by name from a node at the
 * present version and ends with OnUnserialized. Objects inside objects come back into the same
 * functions through the tables of their fields. The current element resolver is kept for each
 * thread.
 */
#include "ZundDatabase/NdbField.h"

#include <algorithm>

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbText.h"
#include "ZundDatabase/NdbUpgrade.h"

namespace zund
{
    namespace
    {
        // The property must come from the schema of this very object: the offset counts from its
        // NdbObject part, and nothing here checks it.
        void* FieldOf(NdbObject& object, const NdbPropertySchema& property)
        {
            return reinterpret_cast<char*>(&object) + property.Offset;
        }
        const void* FieldOf(const NdbObject& object, const NdbPropertySchema& property)
        {
            return reinterpret_cast<const char*>(&object) + property.Offset;
        }

        // The schema that describes both objects; null, with a warning, when they are of two classes.
        const NdbClassSchema* GetCommonSchema(const NdbObject& a, const NdbObject& b)
        {
            if (a.GetClassSchema() != b.GetClassSchema())
                return Warn(L"Objects of two classes have no common state");
            return a.GetClassSchema();
        }

        // What a list of owned objects lacks in a damaged document: all that use it rely on its entries. Data on an element belong to
        // keys, and definitions of connectors to numbers: their gaps stay.
        bool IsLost(const NdbPropertySchema& property, const NdbValue& entry)
        {
            // A map entry is stored as [key, value], so a lost one is not null itself but has a
            // null second half.
            const auto* const pair = entry.As<NdbValue::Array>();
            const auto isOf = [&](const wchar_t* type) { return property.TypeText.find(type) != std::wstring::npos; };
            return (entry.IsNull() || (pair && pair->size() == 2 && pair->back().IsNull() && isOf(L"Map<"))) && (isOf(L"OwnerPtr<") || isOf(L"shared_ptr<")) &&
                   !isOf(L"IExternalData") && !isOf(L"IMepConnectorData");
        }

        // Takes lost entries out before the type sees them: a list of owned objects stored as [A,
        // null, B] loads as [A, B].
        bool LoadProperty(NdbObject& object, const NdbPropertySchema& property, const NdbValue& value)
        {
            // 12 is the Kind that vectors, sets, maps and pairs have in NdbField.h. Other fields,
            // and values that are no array, load as they are.
            const auto* const entries = property.Type->Kind == 12 ? value.As<NdbValue::Array>() : nullptr;
            const auto isLost = [&](const NdbValue& entry) { return IsLost(property, entry); };
            if (!entries || std::ranges::none_of(*entries, isLost))
                return property.Type->Load(FieldOf(object, property), value);
            // The stored value is const, so the entries are taken out of a copy, made only when
            // something is lost.
            NdbValue::Array whole = *entries;
            std::erase_if(whole, isLost);
            return property.Type->Load(FieldOf(object, property), NdbValue(std::move(whole)));
        }
    } // namespace

    // Returned by reference, so that a resolver can put itself in and its outer one back. Null on
    // a thread where no resolver is alive.
    NdbElementResolver*& NdbElementResolver::Current()
    {
        static thread_local NdbElementResolver* current = nullptr;
        return current;
    }

    // Copies nothing when the classes differ. Members that the schema does not list keep the value
    // they have in the target.
    void NdbObjectUtils::CopyState(NdbObject& target, const NdbObject& source)
    {
        if (const NdbClassSchema* const schema = GetCommonSchema(target, source))
            for (const NdbPropertySchema* const property : schema->GetAllPropertySchemas())
                property->Type->Copy(FieldOf(target, *property), FieldOf(source, *property));
    }

    // Both objects stay at their address; only the fields in the schema change sides.
    void NdbObjectUtils::ExchangeState(NdbObject& a, NdbObject& b)
    {
        if (const NdbClassSchema* const schema = GetCommonSchema(a, b))
            for (const NdbPropertySchema* const property : schema->GetAllPropertySchemas())
                property->Type->Exchange(FieldOf(a, *property), FieldOf(b, *property));
    }

    // A value that is no array comes back unchanged. The order has no meaning of its own, it only
    // has to be the same for the same entries.
    NdbValue SortByText(const NdbValue& array)
    {
        const auto* const values = array.As<NdbValue::Array>();
        if (!values)
            return array;
        // Points into the array, which outlives the sort, so each value is copied just once, into
        // the result.
        std::vector<std::pair<std::string, const NdbValue*>> texts;
        NdbTextWriter writer;
        for (const NdbValue& value : *values)
            writer.Write(value, texts.emplace_back(std::string(), &value).first);
        // Equal texts are ordered by the pointers, that is by their place in the array.
        std::ranges::sort(texts);
        NdbValue::Array sorted;
        for (const auto& [text, value] : texts)
            sorted.push_back(*value);
        return NdbValue(std::move(sorted));
    }

    // Does not call VisitObject for the object itself; the Visit functions of NdbField do that
    // before they come here.
    void NdbObjectUtils::VisitState(NdbObject& object, NdbFieldVisitor& visitor)
    {
        if (const NdbClassSchema* const schema = object.GetClassSchema())
            for (const NdbPropertySchema* const property : schema->GetAllPropertySchemas())
                if (property->Type->Visit)
                    property->Type->Visit(FieldOf(object, *property), visitor);
    }

    // Makes a new object from the schema and fills it by CopyState, which does not call
    // OnUnserialized as LoadState does.
    OwnerPtr<NdbObject> NdbObjectUtils::Clone(const NdbObject& object)
    {
        const NdbClassSchema* const schema = object.GetClassSchema();
        OwnerPtr<NdbObject> clone = schema ? schema->CreateObject() : nullptr;
        if (!clone)
            return Warn(L"An object that no class schema can make is not copied");
        CopyState(*clone, object);
        return clone;
    }

    NdbValue NdbObjectUtils::Save(const NdbObject& object)
    {
        const NdbClassSchema* const schema = object.GetClassSchema();
        if (!schema)
            return Warn(L"An object without class schema is not stored");
        auto node = std::make_shared<NdbObjectMemoryModelGroupNode>();
        node->Class = schema->GetClassId();
        // Stored with the node, so that a later load can tell how old the state is.
        node->Version = NdbUpgradeManager::GetInstance()->GetCurrentVersion(node->Class);
        const auto& properties = schema->GetAllPropertySchemas();
        const auto& unstoredValues = schema->GetUnstoredValues();
        node->Properties.reserve(properties.size());
        // The two lists run side by side: entry i of both belongs to the same property.
        for (size_t i = 0; i < properties.size(); ++i)
        {
            NdbValue value = properties[i]->Type->Save(FieldOf(object, *properties[i]));
            // An empty value is left out only where the schema knows what stands for an unstored
            // one; LoadInto puts that back.
            if (!unstoredValues[i] || !value.IsEmpty())
                node->Properties.push_back({properties[i]->Name, std::move(value)});
        }
        return NdbValue(NdbValue::Object(std::move(node)));
    }

    OwnerPtr<NdbObject> NdbObjectUtils::Load(const NdbValue& value)
    {
        const auto* const node = value.As<NdbValue::Object>();
        return node && *node ? NdbUpgradeManager::GetInstance()->LoadObject((*node)->Class, (*node)->Version, **node) : nullptr;
    }

    bool NdbObjectUtils::LoadInto(NdbObject& object, const NdbValue& value)
    {
        const auto* const node = value.As<NdbValue::Object>();
        const NdbClassSchema* const schema = object.GetClassSchema();
        // Tested before anything changes, so an object of another class stays as it was.
        if (!schema || !node || !*node || (*node)->Class != schema->GetClassId())
            return false;
        // The object may hold something where a fresh one is empty.
        const auto& unstoredValues = schema->GetUnstoredValues();
        // Has to come before the stored values, which then overwrite it. A property that the node
        // lacks keeps what is set here.
        for (size_t i = 0; i < unstoredValues.size(); ++i)
            if (const NdbPropertySchema& property = *schema->GetAllPropertySchemas()[i]; unstoredValues[i])
                property.Type->Load(FieldOf(object, property), *unstoredValues[i]);
        return NdbUpgradeManager::GetInstance()->LoadState(object, (*node)->Version, **node);
    }

    // Goes by name: a property missing in the node leaves its field alone, an unknown one is
    // skipped, and a value of the wrong type gives a warning without stopping the rest.
    bool NdbObjectUtils::LoadState(NdbObject& object, const NdbObjectMemoryModelGroupNode& stored)
    {
        const NdbClassSchema* const schema = object.GetClassSchema();
        if (!schema)
            return false;
        // Stored properties mostly come in the order of the schema: each search goes on where the last one ended.
        const auto& properties = schema->GetAllPropertySchemas();
        // With A, B, C in the schema and A, C, B stored, A and C are found going forward; for B
        // nothing is left ahead, and the search starts again at the front.
        auto next = properties.begin();
        for (const auto& [name, value] : stored.Properties)
        {
            const auto isMeant = [&](const NdbPropertySchema* property) { return property->Name == name; };
            auto found = std::find_if(next, properties.end(), isMeant);
            if (found == properties.end())
                found = std::find_if(properties.begin(), next, isMeant);
            // When the second search fails it returns next, which may be a property of another
            // name, so the name is tested once more.
            if (found == properties.end() || !isMeant(*found))
                continue;
            const NdbPropertySchema& property = **found;
            next = found + 1;
            if (value && !LoadProperty(object, property, *value))
                Warn(L"The stored value of " + schema->GetName() + L"." + static_cast<const std::wstring&>(name) + L" is of another type");
        }
        // Called once, after the last field, even if some values were refused.
        object.OnUnserialized();
        return true;
    }

    bool NdbField<std::wstring>::Load(std::wstring& field, const NdbValue& value)
    {
        const auto* const text = value.As<std::wstring>();
        // The comma makes the assignment part of the condition: field is written only if the value
        // is a text.
        return text && (field = *text, true);
    }

    NdbValue NdbField<Guid>::Save(const Guid& field)
    {
        // The empty Guid is stored as null, and Load turns null back into it.
        return field == Guid() ? NdbValue() : NdbValue(GuidUtils::ToString(field));
    }

    bool NdbField<Guid>::Load(Guid& field, const NdbValue& value)
    {
        const auto* const text = value.As<std::wstring>();
        const Guid guid = text ? GuidUtils::FromString(*text) : Guid();
        // A text that gives the empty Guid is refused, since that one is stored as null and not as
        // text.
        return (value.IsNull() || guid != Guid()) && (field = guid, true);
    }

    NdbValue NdbField<UniIdentity>::Save(const UniIdentity& field)
    {
        return NdbField<Guid>::Save(field.GetGuid());
    }

    bool NdbField<UniIdentity>::Load(UniIdentity& field, const NdbValue& value)
    {
        Guid guid;
        return NdbField<Guid>::Load(guid, value) && (field = UniIdentity(guid), true);
    }

    NdbValue NdbField<Color>::Save(const Color& field)
    {
        return NdbValue(NdbValue::Array{int(field.GetRed()), int(field.GetGreen()), int(field.GetBlue()), int(field.GetAlpha())});
    }

    bool NdbField<Color>::Load(Color& field, const NdbValue& value)
    {
        std::vector<uint8_t> bytes;
        // Reading bytes checks the range as well: 256 does not fit a uint8_t, so the load fails
        // and the color stays.
        return NdbField<std::vector<uint8_t>>::Load(bytes, value) && bytes.size() == 4 && (field = Color(bytes[0], bytes[1], bytes[2], bytes[3]), true);
    }

    bool NdbField<ElementId>::Load(ElementId& field, const NdbValue& value)
    {
        const auto* const id = value.As<int64_t>();
        // Null is refused here, which is why NdbField<IElement*>::Load tests for it first.
        return id && (field = ElementId(*id), true);
    }
} // namespace zund
