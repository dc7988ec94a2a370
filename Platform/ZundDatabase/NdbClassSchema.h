// The registry of persisted classes, and the macros by which a class describes its state:
//
//     class Pipe final : public zund::NdbObjectSchematic, public IPipe
//     {
//         ZUND_PERSISTED(tavo::Pipe, zund::NdbObjectSchematic, "61711193 - C182 - 45B0 - 901C - 44630585EC1F", IPipe)
//
//         ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
//         ZUND_PROPERTY(double, Diameter, 100.0)
//     ...
//     ZUND_REGISTER_CLASS(tavo::Pipe)          // in the .cpp file: registers class and fields while the module loads
#pragma once

#include <cstddef>
#include <functional>
#include <utility>

#include "ZundDatabase/NdbField.h"
#include "ZundFoundation/Debug.h"

namespace zund
{
    struct NdbPropertySchema
    {
        NdbName Name;
        std::wstring TypeText;
        size_t Offset = 0;
        int Flags = 0;
        int Kind = 0;
        const NdbPropertyType* Type = nullptr;
    };

    class NdbClassSchema
    {
    public:
        using Creator = OwnerPtr<NdbObject> (*)();

        const std::wstring& GetName() const { return m_Name; } // unqualified
        const ClassId& GetClassId() const { return m_ClassId; }
        const std::wstring& GetParentName() const { return m_ParentName; }
        const Guid& GetModuleGuid() const { return m_ModuleGuid; }
        const std::wstring& GetModuleName() const { return m_ModuleName; }
        OwnerPtr<NdbObject> CreateObject() const; // null for an abstract class and for one whose module is gone
        const std::vector<NdbPropertySchema>& GetPropertySchemas() const { return m_Properties; } // own ones, in order of registration
        const std::vector<const NdbPropertySchema*>& GetAllPropertySchemas() const;               // the parent's first
        size_t GetElementOffset() const; // of the first persisted element pointer; 0 without one
        // For each of all properties: the saved value that a fresh object has there, if that is null or an empty list. It is never stored.
        const std::vector<std::optional<NdbValue>>& GetUnstoredValues() const;

        static int AddPropertySchema(int kind, int numberKind, int baseType, size_t valueSize, NdbClassSchema* schema, const std::wstring& name,
                                     const std::wstring& typeText, size_t offset, int flags, const NdbPropertyType* type);

    private:
        friend class NdbClassSchemaLibraryOfCode;

        ClassId m_ParentClassId;
        ClassId m_ClassId;
        std::wstring m_ParentName;
        std::wstring m_Name;
        Creator m_Creator = nullptr;
        Guid m_ModuleGuid;
        std::wstring m_ModuleName;
        std::vector<NdbPropertySchema> m_Properties;

        // Made at the first use, and again after further registrations.
        void Refresh() const;
        mutable unsigned m_Generation = 0;
        mutable std::vector<const NdbPropertySchema*> m_AllProperties;
        mutable size_t m_ElementOffset = 0;
        mutable std::vector<std::optional<NdbValue>> m_UnstoredValues;
    };

    class NdbClassSchemaLibraryOfCode
    {
    public:
        static NdbClassSchemaLibraryOfCode* GetInstance();

        NdbClassSchema* CreateClassSchema(const ClassId& parentClassId, const ClassId& classId, const std::wstring& parentName, const std::wstring& className,
                                          NdbClassSchema::Creator creator, const Guid& moduleGuid, const std::wstring& moduleName, size_t objectSize);
        const NdbClassSchema* FindClassSchema(const ClassId& classId) const;
        const std::vector<NdbClassSchema*>& GetClassSchemas() const { return m_Schemas; } // in order of registration
        void SetObserver(std::function<void(const NdbClassSchema&)> observer) { m_Observer = std::move(observer); }
        // The module's code is about to go: its classes can't be made any more, and its upgrades are forgotten.
        void RetireModule(const std::wstring& moduleName);

    private:
        friend class NdbClassSchema;

        unsigned m_Generation = 1; // grows with every registration
        std::vector<NdbClassSchema*> m_Schemas;
        std::vector<NdbClassSchema*> m_RetiredSchemas; // never destroyed: classes keep pointers to them
        std::unordered_map<ClassId, NdbClassSchema*> m_SchemasById;
        std::function<void(const NdbClassSchema&)> m_Observer;
    };

    // Derives the descriptor of a field from its type and adds it; answers its kind.
    template <class FieldType>
    int InferTypeAndAddPropertySchema(NdbClassSchema* schema, const std::wstring& name, const std::wstring& typeText, size_t offset, int flags)
    {
        if (!schema)
            return Warn(L"pClassSchema是空？");
        const NdbPropertyType* const type = GetNdbPropertyType<FieldType>();
        return NdbClassSchema::AddPropertySchema(type->Kind, type->NumberKind, type->BaseType, type->Size, schema, name, typeText, offset, flags, type);
    }

    // --- behind the macros ---

    // C++ can't list the fields of a class. So each ZUND_PROPERTY declares a function for the source line on which it stands, and the
    // registration calls those of all lines from ZUND_PERSISTED on: no list of the fields has to be kept beside them.
    template <int Line>
    struct AtLine
    {
    };
    constexpr int NdbMaxClassLines = 250; // from ZUND_PERSISTED to the last ZUND_PROPERTY

    void ReportFailedAssert(const std::wstring& message, const char* file, int line, const char* function);
    // Reports a class that is declared under another name than its own.
    void CheckDeclaredName(const std::string& runtimeName, const char* declaredName, const char* file, int line, const char* function);

    template <class C>
    NdbClassSchema* RegisterNdbClass(const char* className, const char* parentName, const char* file, int line, const char* moduleName, const char* moduleGuid)
    {
        const std::string function = std::string(className) + "::AddNdbSchema";
        CheckDeclaredName(GetRuntimeTypeName<C>(), className, file, line, function.c_str());
        CheckDeclaredName(GetRuntimeTypeName<typename C::NdbParent>(), parentName, file, line, function.c_str());
        NdbClassSchema::Creator creator = nullptr;
        if constexpr (std::is_default_constructible_v<C> && !std::is_abstract_v<C>)
            creator = []() -> OwnerPtr<NdbObject> { return std::make_unique<C>(); };
        const std::string qualified = className;
        const std::string name = qualified.substr(qualified.rfind(':') + 1);
        const std::string parent = parentName;
        const std::string module = moduleName;
        return NdbClassSchemaLibraryOfCode::GetInstance()->CreateClassSchema(C::NdbParent::GetClassId(), C::GetClassId(), std::wstring(parent.begin(), parent.end()),
                                                                             std::wstring(name.begin(), name.end()), creator, GuidUtils::FromDigits(moduleGuid),
                                                                             std::wstring(module.begin(), module.end()), sizeof(C));
    }

    template <class C, int Line>
    void AddNdbPropertyOfLine(NdbClassSchema* schema)
    {
        if constexpr (requires { C::AddNdbPropertyAt(AtLine<Line>(), schema); })
            C::AddNdbPropertyAt(AtLine<Line>(), schema);
    }
    template <class C, int... Offsets>
    void AddNdbPropertiesOfLines(NdbClassSchema* schema, std::integer_sequence<int, Offsets...>)
    {
        (AddNdbPropertyOfLine<C, C::NdbFirstLine + 1 + Offsets>(schema), ...);
    }
    // The fields, in the order in which they stand in the class.
    template <class C>
    void AddNdbProperties(NdbClassSchema* schema)
    {
        AddNdbPropertiesOfLines<C>(schema, std::make_integer_sequence<int, NdbMaxClassLines>());
    }
}

#define ZUND_WIDE_TEXT(Text) L"" Text

// Further arguments: the class's other bases, which are asked for interfaces after the parent.
#define ZUND_PERSISTED(QualifiedClass, QualifiedParent, Uid, ...)                                                                      \
public:                                                                                                                                \
    using NdbSelf = QualifiedClass;                                                                                                    \
    using NdbParent = QualifiedParent;                                                                                                 \
    static constexpr int NdbFirstLine = __LINE__;                                                                                      \
    static constexpr const char* NdbFile = __FILE__;                                                                                   \
    static constexpr const char* NdbClassName = #QualifiedClass;                                                                       \
    static constexpr const char* NdbParentName = #QualifiedParent;                                                                     \
    ZUND_CLASS_TYPE(QualifiedClass)                                                                                                    \
    static const ::zund::ClassId& GetClassId()                                                                                         \
    {                                                                                                                                  \
        static const ::zund::ClassId id(ZUND_WIDE_TEXT(Uid));                                                                          \
        return id;                                                                                                                     \
    }                                                                                                                                  \
    void* QueryObject(const char* classType) const override                                                                            \
    {                                                                                                                                  \
        return ::zund::QueryObjectAndBases<QualifiedClass, QualifiedParent __VA_OPT__(, ) __VA_ARGS__>(this, classType);               \
    }                                                                                                                                  \
    const ::zund::NdbClassSchema* GetClassSchema() const override { return s_pClassSchema; }                                           \
    virtual ::zund::Guid GetClassGuid() const { return GetClassId().GetGuid(); }                                                       \
    virtual const ::zund::ISerializationBehavior* GetSerializationBehavior() const { return ::zund::DbObjectUtils::GetBuiltInSerializationBehavior(nullptr); } \
    virtual const ::zund::ICloneBehavior* GetCloneBehavior() const { return ::zund::DbObjectUtils::GetBuiltInCloneBehavior(nullptr); } \
    static void AddNdbSchema();                                                                                                        \
    static void AddNdbPropertyAt(::zund::AtLine<0>, ::zund::NdbClassSchema*) {}                                                        \
                                                                                                                                       \
private:                                                                                                                               \
    static ::zund::NdbClassSchema* s_pClassSchema;

// A field, with the value that a new object has there.
#define ZUND_PROPERTY(Type, Name, ...) ZUND_PROPERTY_AS(L"" #Type, Type, Name, __VA_ARGS__)

// For a type that documents know by another text than its name here (an alias for one with commas).
#define ZUND_PROPERTY_AS(TypeText, Type, Name, ...) ZUND_PROPERTY_WITH_FLAGS(273, TypeText, Type, Name, __VA_ARGS__)

#define ZUND_PROPERTY_WITH_FLAGS(Flags, TypeText, Type, Name, ...)                                                                      \
public:                                                                                                                                 \
    template <int = 0> /* compiled where the class is registered, not wherever it is seen */                                            \
    static void AddNdb##Name##Property(::zund::NdbClassSchema* schema)                                                                  \
    {                                                                                                                                   \
        static_assert(__LINE__ - NdbFirstLine <= ::zund::NdbMaxClassLines);                                                             \
        const int kind = ::zund::InferTypeAndAddPropertySchema<Type>(schema, L"" #Name, TypeText, offsetof(NdbSelf, m_##Name), Flags);          \
        if (kind == 7 && !std::is_same_v<Type, ::zund::IElement*> && !std::is_same_v<Type, ::zund::IDocument*>)                         \
            ::zund::ReportFailedAssert(L"!\"Raw pointer as property who supports archive must be only zund::IDocument* or IElement*\"", \
                                       __FILE__, __LINE__, #Name);                                                                      \
    }                                                                                                                                   \
    template <int = 0>                                                                                                                  \
    static void AddNdbPropertyAt(::zund::AtLine<__LINE__>, ::zund::NdbClassSchema* schema) { AddNdb##Name##Property(schema); }          \
                                                                                                                                        \
protected:                                                                                                                              \
    Type m_##Name{__VA_ARGS__};

#define ZUND_JOIN_AGAIN(A, B) A##B
#define ZUND_JOIN(A, B) ZUND_JOIN_AGAIN(A, B)

// The .cpp file of a persisted class: its schema, registered while the module loads.
#define ZUND_REGISTER_CLASS(QualifiedClass)                                                                                    \
    ::zund::NdbClassSchema* QualifiedClass::s_pClassSchema = nullptr;                                                          \
    void QualifiedClass::AddNdbSchema()                                                                                        \
    {                                                                                                                          \
        s_pClassSchema = ::zund::RegisterNdbClass<QualifiedClass>(NdbClassName, NdbParentName, NdbFile, NdbFirstLine, ZUND_MODULE_NAME, ZUND_MODULE_GUID); \
        ::zund::AddNdbProperties<QualifiedClass>(s_pClassSchema);                                                              \
    }                                                                                                                          \
    [[maybe_unused]] static const bool ZUND_JOIN(s_IsRegisteredAt, __LINE__) = (QualifiedClass::AddNdbSchema(), true);
