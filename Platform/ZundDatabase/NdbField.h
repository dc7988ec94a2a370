// How a persisted field of each type is copied, exchanged, searched, saved and loaded. One table for each type;
// documents, copies and undo all run on it.
#pragma once

#include <array>
#include <concepts>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "ZundDatabase/NdbObject.h"
#include "ZundDatabase/NdbValue.h"
#include "ZundFoundation/Color.h"

namespace zund
{
    class IDocument;

    // These names are aliases and no new types, so the NdbField specialisations for the standard
    // containers apply to them.
    template <class T>
    using NdbVector = std::vector<T>;
    template <class T, class Compare = std::less<T>>
    using NdbSet = std::set<T, Compare>;
    // Takes no comparator, because NdbField<std::map<K, V>> is written for the default one only.
    template <class K, class V>
    using NdbMap = std::map<K, V>;
    template <class K, class V, class Hash = std::hash<K>, class EqualTo = std::equal_to<K>>
    using NdbUnorderedMap = std::unordered_map<K, V, Hash, EqualTo>;

    class NdbObjectCopyUtils
    {
    public:
        template <class T>
        static void EmplaceCopyObject(T& target, const T& source)
        {
            target = source;
        }
    };

    NdbValue SortByText(const NdbValue& array); // equal maps are stored alike, whatever order they keep

    // Sees all that the fields of an object refer to, nested ones included. A reference may be changed in place.
    class NdbFieldVisitor
    {
    public:
        virtual ~NdbFieldVisitor() = default;
        virtual void VisitObject(NdbObject&) {} // before what it refers to itself
        virtual void VisitElementId(ElementId&) {}
        virtual void VisitElement(IElement*&) {}
        virtual void VisitDocument(IDocument*&) {}
        virtual bool SeesOnlyObjects() const { return false; } // then large values without objects are left out
    };

    // Gives loaded fields the elements that they name. Whoever opens a document keeps one while it loads; it may answer with
    // an element that is made but not loaded yet. Without one, loaded fields name no elements.
    class NdbElementResolver
    {
    public:
        // Resolvers nest: each remembers the one before it and puts it back when it ends. They
        // must therefore end in reverse order and on the thread that made them, as local variables
        // do.
        NdbElementResolver() : m_pOuter(Current()) { Current() = this; }
        virtual ~NdbElementResolver() { Current() = m_pOuter; }
        // A copy would put m_pOuter back a second time, at the wrong moment.
        NdbElementResolver(const NdbElementResolver&) = delete;
        NdbElementResolver& operator=(const NdbElementResolver&) = delete;

        virtual IElement* GetElement(const ElementId& id) = 0;
        static NdbElementResolver*& Current();

    private:
        NdbElementResolver* m_pOuter;
    };

    // The functions have lost the type of the field: a void pointer given to them must point to a
    // field of exactly the type that the table was made for. GetNdbPropertyType fills the table
    // from NdbField<T>.
    struct NdbPropertyType
    {
        int Kind = 0; // 7 for a raw pointer
        int NumberKind = 0;
        int BaseType = 0;
        size_t Size = 0;
        // True for IElement* itself, not for lists of it or for pointers to other classes.
        bool IsElementPointer = false;
        void (*Copy)(void* target, const void* source) = nullptr;       // a full copy; owned objects are cloned
        void (*Exchange)(void* a, void* b) = nullptr;                   // swaps the values; owned objects of one class stay where they are and swap theirs
        void (*Visit)(void* field, NdbFieldVisitor& visitor) = nullptr; // null: the type refers to nothing
        NdbValue (*Save)(const void* field) = nullptr;
        bool (*Load)(void* field, const NdbValue& value) = nullptr; // false, the field as it was, when the value is of another type
    };

    // Works on all persisted fields of an object, inherited ones first.
    class NdbObjectUtils
    {
    public:
        static void CopyState(NdbObject& target, const NdbObject& source); // both of one class
        static void ExchangeState(NdbObject& a, NdbObject& b);
        static void VisitState(NdbObject& object, NdbFieldVisitor& visitor); // what the object refers to, itself left out
        // Null, with a warning, when there is no schema or the schema makes no object.
        static OwnerPtr<NdbObject> Clone(const NdbObject& object);
        static NdbValue Save(const NdbObject& object);
        static OwnerPtr<NdbObject> Load(const NdbValue& value);         // brought up to the present version of its class; null for an unknown class
        static bool LoadInto(NdbObject& object, const NdbValue& value); // likewise; false when the value is no object of its class
        static bool LoadState(NdbObject& object, const NdbObjectMemoryModelGroupNode& stored); // stored at the present version
    };

    // --- the types, one after the other ---

    template <class T>
    struct NdbField;

    // T must be a complete class here, since its bases are looked at.
    template <class T>
    constexpr bool IsNdbObject = std::derived_from<T, NdbObject>;

    // Numbers and enumerations.
    template <class T>
    requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) struct NdbField<T>
    {
        static constexpr int Kind = 1, NumberKind = std::is_enum_v<T> ? 9 : std::is_floating_point_v<T> ? 2 : 3, BaseType = 1;
        static void Copy(T& target, const T& source) { target = source; }
        static void Exchange(T& a, T& b) { std::swap(a, b); }
        // There are three stored forms: bool, double and int64_t. An enumeration is stored by its
        // number, so giving its values other numbers changes what existing documents mean.
        static NdbValue Save(const T& field)
        {
            // Comes first because bool is an arithmetic type too: the last branch would store it
            // as 0 or 1, which Load does not accept for a bool.
            if constexpr (std::is_same_v<T, bool>)
                return NdbValue(field);
            else if constexpr (std::is_floating_point_v<T>)
                return NdbValue(static_cast<double>(field));
            else
                return NdbValue(static_cast<int64_t>(field));
        }
        static bool Load(T& field, const NdbValue& value)
        {
            if constexpr (std::is_same_v<T, bool>)
            {
                const bool* const stored = value.As<bool>();
                return stored && (field = *stored, true);
            }
            else if constexpr (std::is_floating_point_v<T>)
            {
                const double* const stored = value.As<double>();
                const int64_t* const whole = value.As<int64_t>(); // as one writes it by hand
                // A stored 4 is taken for 4.0; the double wins if there is one.
                return (stored || whole) && (field = stored ? static_cast<T>(*stored) : static_cast<T>(*whole), true);
            }
            else
            {
                const int64_t* const stored = value.As<int64_t>();
                // The way there and back finds numbers that T cannot hold: 300 becomes 44 in a
                // uint8_t, differs from 300 and is refused. An enumeration is held to the range of
                // its underlying type, not to its named values.
                if (!stored || static_cast<int64_t>(static_cast<T>(*stored)) != *stored)
                    return false;
                field = static_cast<T>(*stored);
                return true;
            }
        }
    };

    // Values with a stored form of their own (NdbField.cpp, and beside the value's class).
    template <class T>
    struct NdbValueField
    {
        static constexpr int Kind = 1, NumberKind = 9, BaseType = 1;
        // NdbIsPlain knows by this base that assignment makes a full copy, and vectors of such
        // types are then assigned whole. A type whose copy needs more must not derive from it.
        static void Copy(T& target, const T& source) { target = source; }
        static void Exchange(T& a, T& b) { std::swap(a, b); }
    };
    // Text is stored as it is, and empty text stays a text: null is not read as an empty one.
    template <>
    struct NdbField<std::wstring> : NdbValueField<std::wstring>
    {
        static NdbValue Save(const std::wstring& field) { return NdbValue(field); }
        static bool Load(std::wstring& field, const NdbValue& value);
    };
    template <>
    struct NdbField<Guid> : NdbValueField<Guid>
    {
        static NdbValue Save(const Guid& field);
        static bool Load(Guid& field, const NdbValue& value);
    };
    // Stored as its Guid alone, in the same form as a Guid field.
    template <>
    struct NdbField<UniIdentity> : NdbValueField<UniIdentity>
    {
        static NdbValue Save(const UniIdentity& field);
        static bool Load(UniIdentity& field, const NdbValue& value);
    };
    template <>
    struct NdbField<Color> : NdbValueField<Color>
    {
        static NdbValue Save(const Color& field);
        static bool Load(Color& field, const NdbValue& value);
    };
    template <>
    struct NdbField<ElementId> : NdbValueField<ElementId>
    {
        // Hands over the field itself, not a copy, so the visitor can put another id in its place.
        static void Visit(ElementId& field, NdbFieldVisitor& visitor) { visitor.VisitElementId(field); }
        static NdbValue Save(const ElementId& field); // invalid for an element that isn't saved itself
        static bool Load(ElementId& field, const NdbValue& value);
    };

    // Values that are a fixed number of doubles: vectors, frames, matrices. Specialise NdbDoubles<T> beside the class:
    // `static std::array<double, N> Get(const T&)` and `static T Make(const std::array<double, N>&)`.
    template <class T>
    struct NdbDoubles;
    // Chosen when NdbDoubles<T> has a Get for the type. NdbDoubles is only declared in general, so
    // for other types the test fails quietly. The specialisation must be visible before
    // NdbField<T> is first used.
    template <class T>
    requires requires(const T& value)
    {
        NdbDoubles<T>::Get(value);
    }
    struct NdbField<T> : NdbValueField<T>
    {
        static NdbValue Save(const T& field)
        {
            const auto numbers = NdbDoubles<T>::Get(field);
            return NdbValue(NdbValue::Array(numbers.begin(), numbers.end()));
        }
        static bool Load(T& field, const NdbValue& value)
        {
            // Called for the size of the array; each number in it is overwritten before Make sees
            // it.
            auto numbers = NdbDoubles<T>::Get(field);
            const auto* const stored = value.As<NdbValue::Array>();
            // The count must match exactly: two stored numbers for a type of three are refused,
            // not filled up.
            if (!stored || stored->size() != numbers.size())
                return false;
            for (size_t i = 0; i < numbers.size(); ++i)
                if (!NdbField<double>::Load(numbers[i], (*stored)[i]))
                    return false;
            // Made only after all numbers have loaded, so a bad one in the middle leaves the field
            // as it was.
            field = NdbDoubles<T>::Make(numbers);
            return true;
        }
    };

    // A value that may be missing.
    template <class T>
    struct NdbField<std::optional<T>> : NdbValueField<std::optional<T>>
    {
        // A missing value is stored as null, and Load reads null as missing without asking the
        // type T.
        static NdbValue Save(const std::optional<T>& field) { return field ? NdbField<T>::Save(*field) : NdbValue(); }
        static bool Load(std::optional<T>& field, const NdbValue& value)
        {
            std::optional<T> loaded;
            // emplace makes the value that is loaded into. For null it is not reached, and loaded
            // stays empty.
            if (!value.IsNull() && !NdbField<T>::Load(loaded.emplace(), value))
                return false;
            field = std::move(loaded);
            return true;
        }
    };

    // Pointers to an element or to the document. An element is stored as its id, the document not at all.
    template <>
    struct NdbField<IElement*>
    {
        static constexpr int Kind = 7, NumberKind = 6, BaseType = 4;
        // Copies the pointer and not the element: both fields then refer to the same one.
        static void Copy(IElement*& target, IElement* const& source) { target = source; }
        static void Exchange(IElement*& a, IElement*& b) { std::swap(a, b); }
        static void Visit(IElement*& field, NdbFieldVisitor& visitor) { visitor.VisitElement(field); }
        static NdbValue Save(IElement* const& field);
        static bool Load(IElement*& field, const NdbValue& value); // through the document that is being opened
    };
    template <>
    struct NdbField<IDocument*>
    {
        static constexpr int Kind = 7, NumberKind = 6, BaseType = 4;
        static void Copy(IDocument*& target, IDocument* const& source) { target = source; }
        static void Exchange(IDocument*& a, IDocument*& b) { std::swap(a, b); }
        static void Visit(IDocument*& field, NdbFieldVisitor& visitor) { visitor.VisitDocument(field); }
        static NdbValue Save(IDocument* const&) { return {}; }
        // Accepts whatever is stored and leaves the pointer that the object already has.
        static bool Load(IDocument*&, const NdbValue&) { return true; }
    };

    // Any other raw pointer: registered with an assertion, never stored.
    template <class T>
    requires(!std::same_as<T, IElement> && !std::same_as<T, IDocument>) struct NdbField<T*>
    {
        static constexpr int Kind = 7, NumberKind = 6, BaseType = 4;
        // The source is ignored: a copied object starts without the pointer instead of sharing it.
        static void Copy(T*& target, T* const&) { target = nullptr; }
        // Each side keeps its own pointer while the other fields of the two objects change places.
        static void Exchange(T*&, T*&) {}
        static NdbValue Save(T* const&) { return {}; }
        static bool Load(T*&, const NdbValue&) { return true; }
    };

    // Persisted objects by value.
    template <class T>
    requires IsNdbObject<T>
    struct NdbField<T>
    {
        static constexpr int Kind = 1, NumberKind = 9, BaseType = 1;
        // Goes field by field through the schema and not through the assignment operator of the
        // class, so the target keeps what is not persisted.
        static void Copy(T& target, const T& source) { NdbObjectUtils::CopyState(target, source); }
        static void Exchange(T& a, T& b) { NdbObjectUtils::ExchangeState(a, b); }
        static void Visit(T& field, NdbFieldVisitor& visitor)
        {
            visitor.VisitObject(field);
            NdbObjectUtils::VisitState(field, visitor);
        }
        static NdbValue Save(const T& field) { return NdbObjectUtils::Save(field); }
        // Null is refused, unlike for an owning pointer: an object held by value cannot be
        // missing.
        static bool Load(T& field, const NdbValue& value) { return NdbObjectUtils::LoadInto(field, value); }
    };

    // Owned objects, also through an interface.
    template <class T>
    NdbObject* ToNdbObject(const T* object)
    {
        // A class derived from NdbObject converts directly, null included. Behind an interface the
        // object is asked for its NdbObject part, and null comes back when it has none. The const
        // is dropped so that one function serves callers that read and callers that write.
        if constexpr (IsNdbObject<T>)
            return const_cast<T*>(object);
        else
            return object ? static_cast<NdbObject*>(object->QueryObject(NdbObject::ClassType())) : nullptr;
    }
    template <class T>
    struct NdbField<std::unique_ptr<T>>
    {
        static constexpr int Kind = 2, NumberKind = 7, BaseType = 5;
        using Pointer = std::unique_ptr<T>;
        static void Copy(Pointer& target, const Pointer& source)
        {
            // The clone is made from the schema of the object itself, so it keeps its real class
            // even if the field is declared with a base or an interface. A null source empties the
            // target.
            const NdbObject* const object = ToNdbObject(source.get());
            target = object ? OwnerCast<T>(NdbObjectUtils::Clone(*object)) : nullptr;
        }
        static void Exchange(Pointer& a, Pointer& b)
        {
            NdbObject* const first = ToNdbObject(a.get());
            NdbObject* const second = ToNdbObject(b.get());
            // Two objects of one class stay where they are and swap their fields, so raw pointers
            // to either remain good. If one is null or the classes differ there is no common
            // state, and the owning pointers change hands instead.
            if (first && second && first->GetClassSchema() == second->GetClassSchema())
                NdbObjectUtils::ExchangeState(*first, *second);
            else
                std::swap(a, b);
        }
        static void Visit(Pointer& field, NdbFieldVisitor& visitor)
        {
            if (NdbObject* const object = ToNdbObject(field.get()))
            {
                visitor.VisitObject(*object);
                NdbObjectUtils::VisitState(*object, visitor);
            }
        }
        static NdbValue Save(const Pointer& field)
        {
            const NdbObject* const object = ToNdbObject(field.get());
            // An empty pointer is stored as null, and so is an object that has no NdbObject part.
            return object ? NdbObjectUtils::Save(*object) : NdbValue();
        }
        static bool Load(Pointer& field, const NdbValue& value)
        {
            // Null is a proper value here and means an empty pointer; anything else must be an
            // object.
            if (!value.IsNull() && !value.As<NdbValue::Object>())
                return false;
            OwnerPtr<NdbObject> object = NdbObjectUtils::Load(value);
            // Kept before the cast, because object is moved from on the next line and the result
            // has to tell two cases of null apart.
            const bool isKnown = object != nullptr;
            Pointer loaded = OwnerCast<T>(std::move(object));
            // Null and an object of unknown class both empty the field and count as loaded. An
            // object that was made but is no T is refused, and the field keeps what it had.
            return (loaded || !isKnown) && (field = std::move(loaded), true);
        }
    };

    // True if NdbField<T> has a Visit that can be called. Containers ask this of their items, so
    // the answer comes from the innermost type: a vector of vectors of ElementId is visited, one
    // of vectors of double is not and gets a null Visit in its table.
    template <class T>
    concept NdbVisits = requires(T& field, NdbFieldVisitor& visitor)
    {
        NdbField<T>::Visit(field, visitor);
    };

    // Fields that are copied by assignment.
    template <class T>
    concept NdbIsPlain = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::derived_from<NdbField<T>, NdbValueField<T>>;

    // Fields with persisted objects in them. Those keep their place when values are exchanged.
    template <class T>
    constexpr bool NdbHoldsObjects = IsNdbObject<T>;
    template <class T>
    constexpr bool NdbHoldsObjects<std::unique_ptr<T>> = true;
    // Looks through nested lists, so a vector of vectors of owned objects counts too.
    template <class T>
    constexpr bool NdbHoldsObjects<std::vector<T>> = NdbHoldsObjects<T>;
    // Only the values matter: the key of a map entry is const and cannot be exchanged in place.
    template <class K, class V>
    constexpr bool NdbHoldsObjects<std::map<K, V>> = NdbHoldsObjects<V>;

    // Also serves as the item type of maps, which read their stored entries through the Load
    // below.
    template <class A, class B>
    struct NdbField<std::pair<A, B>>
    {
        static constexpr int Kind = 12, NumberKind = 0, BaseType = 0;
        using Pair = std::pair<A, B>;
        static void Copy(Pair& target, const Pair& source)
        {
            NdbField<A>::Copy(target.first, source.first);
            NdbField<B>::Copy(target.second, source.second);
        }
        static void Exchange(Pair& a, Pair& b)
        {
            NdbField<A>::Exchange(a.first, b.first);
            NdbField<B>::Exchange(a.second, b.second);
        }
        // Exists if at least one half can be visited. The tests inside leave out the other half,
        // which has no Visit to call.
        static void Visit(Pair& field, NdbFieldVisitor& visitor) requires(NdbVisits<A> || NdbVisits<B>)
        {
            if constexpr (NdbVisits<A>)
                NdbField<A>::Visit(field.first, visitor);
            if constexpr (NdbVisits<B>)
                NdbField<B>::Visit(field.second, visitor);
        }
        static NdbValue Save(const Pair& field)
        {
            // The same form as a map entry has: an array of two, the first half in front.
            NdbValue::Array both;
            both.push_back(NdbField<A>::Save(field.first));
            both.push_back(NdbField<B>::Save(field.second));
            return NdbValue(std::move(both));
        }
        static bool Load(Pair& field, const NdbValue& value)
        {
            const auto* const both = value.As<NdbValue::Array>();
            return both && both->size() == 2 && NdbField<A>::Load(field.first, (*both)[0]) && NdbField<B>::Load(field.second, (*both)[1]);
        }
    };

    template <class T>
    struct NdbField<std::vector<T>>
    {
        static constexpr int Kind = 12, NumberKind = 0, BaseType = 0;
        using Vector = std::vector<T>;
        static void Copy(Vector& target, const Vector& source)
        {
            // Plain items are assigned all at once. Others are made empty and filled one by one,
            // because an owned object has to be cloned and a unique_ptr cannot be assigned from a
            // const source.
            if constexpr (NdbIsPlain<T>)
                target = source;
            else
            {
                // Target and source must be two vectors: the target is emptied before the source
                // is read.
                target.clear();
                target.reserve(source.size());
                for (const T& item : source)
                    NdbField<T>::Copy(target.emplace_back(), item);
            }
        }
        static void Exchange(Vector& a, Vector& b)
        {
            if constexpr (NdbHoldsObjects<T>)
            {
                // In place as far as both lists reach; the rest of the longer one moves over.
                Vector& longer = a.size() > b.size() ? a : b;
                // With 3 items in a and 5 in b, the first 3 of each exchange in place, b[3] and
                // b[4] move to the end of a, and b is cut to 3. Items of equal size lists all
                // exchange in place.
                Vector& shorter = &longer == &a ? b : a;
                // Taken before the loops, since shorter grows in the second one.
                const size_t common = shorter.size();
                for (size_t i = 0; i < common; ++i)
                    NdbField<T>::Exchange(a[i], b[i]);
                for (size_t i = common; i < longer.size(); ++i)
                    shorter.push_back(std::move(longer[i]));
                // What is left behind the common part has been moved from and is dropped.
                while (longer.size() > common)
                    longer.pop_back();
            }
            else
                std::swap(a, b);
        }
        static void Visit(Vector& field, NdbFieldVisitor& visitor) requires NdbVisits<T>
        {
            for (T& item : field)
                NdbField<T>::Visit(item, visitor);
        }
        static NdbValue Save(const Vector& field)
        {
            NdbValue::Array items;
            items.reserve(field.size());
            for (const auto& item : field)
                items.push_back(NdbField<T>::Save(item));
            return NdbValue(std::move(items));
        }
        static bool Load(Vector& field, const NdbValue& value)
        {
            const auto* const items = value.As<NdbValue::Array>();
            if (!items)
                return false;
            // Filled aside and moved in at the end: one item of another type refuses the whole
            // list, and the field keeps its old items.
            Vector loaded;
            loaded.reserve(items->size());
            for (const NdbValue& item : *items)
            {
                // Each item starts from its default value, so T must be default constructible.
                T one{};
                if (!NdbField<T>::Load(one, item))
                    return false;
                loaded.push_back(std::move(one));
            }
            field = std::move(loaded);
            return true;
        }
    };

    // Sets and maps keep their own comparator or hash, with its tolerance: they are refilled in place.
    template <class Container, class Item>
    struct NdbAssociativeField
    {
        static constexpr int Kind = 12, NumberKind = 0, BaseType = 0;
        using Key = typename Container::key_type;
        // Sets have no mapped_type. This decides whether an entry is a key alone or a key with a
        // value.
        static constexpr bool IsMap = requires { typename Container::mapped_type; };

        static void Copy(Container& target, const Container& source)
        {
            // As with vectors, target and source must be two containers. Clearing leaves the
            // comparator or hash of the target in place.
            target.clear();
            for (const auto& item : source)
            {
                // For maps Item is a pair whose key can still be written. The entry type of the
                // container has a const key, which could not be filled after it is made.
                Item copy{};
                if constexpr (IsMap)
                {
                    NdbField<Key>::Copy(copy.first, item.first);
                    NdbField<typename Container::mapped_type>::Copy(copy.second, item.second);
                }
                else
                    NdbField<Item>::Copy(copy, item);
                // Sorted containers deliver their entries in order, so with the same comparator
                // the end is the right place and the insert is quick. For hash maps it is only a
                // hint.
                target.insert(target.end(), std::move(copy));
            }
        }
        // Entries move as nodes and are not copied. Swapping the containers themselves would also
        // swap their comparators or hashes, which are to stay.
        static void Exchange(Container& a, Container& b)
        {
            Container left = MakeEmptyLike(a); // what only a has
            // Two tests, one inside the other: a set has no mapped_type, so naming it in a single
            // condition would not compile.
            if constexpr (IsMap)
                if constexpr (NdbHoldsObjects<typename Container::mapped_type>)
                {
                    Container right = MakeEmptyLike(b); // what only b has
                    // With keys 1, 2 in a and 2, 3 in b, left takes 1 and right takes 3. The
                    // objects under 2 exchange their state in place, and after the merges a has 2,
                    // 3 and b has 1, 2.
                    TakeOthers(a, b, left);
                    TakeOthers(b, a, right);
                    // Both maps are down to the keys they share, which is why the result of find
                    // is used without a test.
                    for (auto& [key, value] : a)
                        NdbField<typename Container::mapped_type>::Exchange(value, b.find(key)->second);
                    a.merge(right);
                    b.merge(left);
                    return;
                }
            // A swap by way of left: each merge moves the nodes into a container that is empty at
            // that moment.
            left.merge(a);
            a.merge(b);
            b.merge(left);
        }
        static void Visit(Container& field, NdbFieldVisitor& visitor) requires NdbVisits<Item>
        {
            // A changed key takes its entry to another place.
            std::vector<Node> moved;
            for (auto next = field.begin(); next != field.end();)
            {
                // Steps on before entry can be extracted; afterwards there would be no way from
                // entry to the next one.
                const auto entry = next++;
                if constexpr (IsMap)
                    if constexpr (NdbVisits<typename Container::mapped_type>)
                        NdbField<typename Container::mapped_type>::Visit(entry->second, visitor);
                // A plain key, such as an ElementId, is visited on a copy, so entries whose key
                // stays the same are never taken out.
                if constexpr (NdbVisits<Key> && NdbIsPlain<Key>)
                {
                    Key key = GetKey(*entry);
                    NdbField<Key>::Visit(key, visitor);
                    if (key == GetKey(*entry))
                        continue;
                    // Kept aside until the walk is over. Put back at once, an entry whose key goes
                    // from 1 to 5 could be met again at 5 and visited twice.
                    moved.push_back(field.extract(entry));
                    // The new key may equal one that is in the container by then: insert keeps the
                    // entry that is there, and this one is dropped.
                    GetKey(moved.back()) = key;
                }
                else if constexpr (NdbVisits<Key>)
                {
                    // Other keys are visited inside their node, whether they change or not,
                    // because only there can they be written.
                    moved.push_back(field.extract(entry));
                    NdbField<Key>::Visit(GetKey(moved.back()), visitor);
                }
            }
            // From the last to the first: then hash maps keep the order of entries that stay in their bucket.
            for (; !moved.empty(); moved.pop_back())
                field.insert(std::move(moved.back()));
        }
        // Writes the entries in the order in which the container keeps them, a map entry as [key,
        // value].
        static NdbValue Save(const Container& field)
        {
            NdbValue::Array items;
            items.reserve(field.size());
            for (const auto& item : field)
                if constexpr (IsMap)
                {
                    NdbValue::Array both;
                    both.push_back(NdbField<Key>::Save(item.first));
                    both.push_back(NdbField<typename Container::mapped_type>::Save(item.second));
                    items.emplace_back(std::move(both));
                }
                else
                    items.push_back(NdbField<Item>::Save(item));
            return NdbValue(std::move(items));
        }
        static bool Load(Container& field, const NdbValue& value)
        {
            // Read as a list first, so an entry of another type is found before the container is
            // cleared.
            std::vector<Item> items;
            if (!NdbField<std::vector<Item>>::Load(items, value))
                return false;
            field.clear();
            // Of several entries with equal keys the first one stays.
            for (Item& item : items)
                field.insert(std::move(item));
            return true;
        }

    private:
        using Node = typename Container::node_type;

        static const Key& GetKey(const typename Container::value_type& entry)
        {
            if constexpr (IsMap)
                return entry.first;
            else
                return entry;
        }
        // Outside its container a node gives out its key without const, which is what lets Visit
        // change it.
        static Key& GetKey(Node& node)
        {
            if constexpr (IsMap)
                return node.key();
            else
                return node.value();
        }
        // The comparator or hash may carry a tolerance. A container made without it could take
        // other keys for equal, so it is passed on.
        static Container MakeEmptyLike(const Container& field)
        {
            // Only hash containers have hash_function. They are made from a bucket count, hash and
            // equality, the sorted ones from a comparator.
            if constexpr (requires { field.hash_function(); })
                return Container(0, field.hash_function(), field.key_eq());
            else
                return Container(field.key_comp());
        }
        // Moves the entries whose key is not in kept from field to others. The lookup uses the
        // comparison of kept, and next steps on before each extract.
        static void TakeOthers(Container& field, const Container& kept, Container& others)
        {
            for (auto next = field.begin(); next != field.end();)
                if (const auto entry = next++; !kept.contains(GetKey(*entry)))
                    others.insert(field.extract(entry));
        }
    };
    template <class T, class Compare>
    struct NdbField<std::set<T, Compare>> : NdbAssociativeField<std::set<T, Compare>, T>
    {
    };
    // The item is a pair with a key that is not const, so that Copy and Load can fill it.
    template <class K, class V>
    struct NdbField<std::map<K, V>> : NdbAssociativeField<std::map<K, V>, std::pair<K, V>>
    {
    };
    template <class K, class V, class Hash, class EqualTo>
    struct NdbField<std::unordered_map<K, V, Hash, EqualTo>> : NdbAssociativeField<std::unordered_map<K, V, Hash, EqualTo>, std::pair<K, V>>
    {
        // Hides the Save of the base class. GetNdbPropertyType and the containers call Save
        // through NdbField of the type, so they get this one with its sorted entries.
        static NdbValue Save(const std::unordered_map<K, V, Hash, EqualTo>& field)
        {
            return SortByText(NdbAssociativeField<std::unordered_map<K, V, Hash, EqualTo>, std::pair<K, V>>::Save(field));
        }
    };

    // Turns the static functions of NdbField<T> into one table. It is a static constant, so the
    // pointer stays good and each call for the same T returns the same one.
    template <class T>
    const NdbPropertyType* GetNdbPropertyType()
    {
        // The plus turns the lambda into a plain function pointer, the type that the Visit member
        // has. A type without Visit gets null, which VisitState tests for.
        static constexpr auto visit = [] {
            if constexpr (NdbVisits<T>)
                return +[](void* field, NdbFieldVisitor& visitor) { NdbField<T>::Visit(*static_cast<T*>(field), visitor); };
            else
                return static_cast<void (*)(void*, NdbFieldVisitor&)>(nullptr);
        }();
        // The values follow the order of the members of NdbPropertyType: a member that is added or
        // moved there has to be added or moved here too.
        static constexpr NdbPropertyType type{
            NdbField<T>::Kind,
            NdbField<T>::NumberKind,
            NdbField<T>::BaseType,
            sizeof(T),
            std::is_same_v<T, IElement*>,
            [](void* target, const void* source) { NdbField<T>::Copy(*static_cast<T*>(target), *static_cast<const T*>(source)); },
            [](void* a, void* b) { NdbField<T>::Exchange(*static_cast<T*>(a), *static_cast<T*>(b)); },
            visit,
            [](const void* field) { return NdbField<T>::Save(*static_cast<const T*>(field)); },
            [](void* field, const NdbValue& value) { return NdbField<T>::Load(*static_cast<T*>(field), value); },
        };
        return &type;
    }
} // namespace zund
