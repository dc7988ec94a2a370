// Parameters: a value with its definition. Always a separate object: it changes no element until it is written back.
#pragma once

#include "ZundModel/ElementPart.h"

namespace zund
{
    enum class ParameterStorageType : int32_t
    {
        Text2 = 2,
        Boolean = 3,
        Integer = 4,
        Double = 5,
        Text = 6,
        ElementId = 8
    };
    enum class ParameterProcessType : int32_t
    {
        Type3 = 3,
        Type4 = 4
    };
    struct ParameterAttributes
    {
        bool Flag1 = false, Flag2 = false, Flag3 = false, Flag4 = false;
        bool operator==(const ParameterAttributes&) const = default;
    };

    struct ParameterDefinition
    {
        static constexpr int InvalidId = -1;
    };

    class IParameterDefinition : public NdbObjectSchematic, public IObject
    {
        ZUND_PERSISTED(zund::IParameterDefinition, zund::NdbObjectSchematic, "4073DB25-0B8C-47B9-B42C-16EEA1CEAA88", zund::IObject)
        ZUND_PROPERTY(zund::UniIdentity, Uid)
        ZUND_PROPERTY(std::wstring, Name)
        ZUND_PROPERTY(std::wstring, GroupName)
        ZUND_PROPERTY(zund::ParameterStorageType, StorageType, zund::ParameterStorageType::Double)
        ZUND_PROPERTY(zund::UniIdentity, UnitTypeUid)

    public:
        // Registers the definition for the whole process; for a known UID the one that is there.
        static const IParameterDefinition* Create(const UniIdentity& uid, const std::wstring& name, const std::wstring& groupName,
                                                  ParameterStorageType storageType, const UniIdentity& unitTypeUid = UniIdentity());
        static const IParameterDefinition* Find(const UniIdentity& uid);
        UniIdentity GetUid() const { return m_Uid; }
        std::wstring GetName() const { return m_Name; }
        std::wstring GetGroupName() const { return m_GroupName; }
        ParameterStorageType GetStorageType() const { return m_StorageType; }
        UniIdentity GetUnitTypeUid() const { return m_UnitTypeUid; }
    };

    // Definitions by UID. A new table knows every registered one, also those registered later; it is stored with all that it knows,
    // and a loaded one knows only that.
    class ParameterDefinitionTable
    {
    public:
        const IParameterDefinition* Find(const UniIdentity& uid) const;
        void Set(const IParameterDefinition& definition); // replaces one of the same UID

    private:
        friend struct NdbField<ParameterDefinitionTable>;
        bool m_KnowsAllRegistered = true;
        std::unordered_map<UniIdentity, const IParameterDefinition*> m_Own; // definitions never change and are never freed: equal ones are one
    };
    template <>
    struct NdbField<ParameterDefinitionTable> : NdbValueField<ParameterDefinitionTable>
    {
        static NdbValue Save(const ParameterDefinitionTable& field);
        static bool Load(ParameterDefinitionTable& field, const NdbValue& value);
    };

    // The definitions that a document knows. One id for each UID in the whole process, from 1 up.
    class IParameterDefinitionLibrary : public ElementPart
    {
        ZUND_PERSISTED(zund::IParameterDefinitionLibrary, zund::NdbObjectSchematic, "C3FE28A6-FB41-4D14-9059-03FDD601F873")
        ZUND_PROPERTY(zund::ParameterDefinitionTable, Definitions)

    public:
        static IParameterDefinitionLibrary* Get(const IDocument* document,
                                                int* result = nullptr); // without a document one that holds every registered definition
        static void SetIsMissing(bool isMissing);                       // for tests: no document has one
        int GetParameterDefinitionIdByUid(const UniIdentity& uid) const;
        const IParameterDefinition* GetParameterDefinition(const UniIdentity& uid) const;
        bool AddParameterDefinition(const IParameterDefinition* definition); // replaces one of the same UID

        // For the whole process, whatever a document's library holds.
        static int GetIdOfUid(const UniIdentity& uid);
        static UniIdentity GetUidOfId(int definitionId); // invalid for an id that was never given
    };

    class IParameterValueStorage : public IDbObject
    {
        ZUND_OBJECT(zund::IParameterValueStorage, IDbObject)
        virtual int GetStorageType() const = 0; // kind of the value now held
    };

    class IParameterValueElementId : public IParameterValueStorage
    {
        ZUND_OBJECT(zund::IParameterValueElementId, IParameterValueStorage)
        static OwnerPtr<IParameterValueStorage> Create(const ElementId& id);
        virtual ElementId GetElementId() const = 0;
    };

    class IParameterType
    {
    public:
        explicit IParameterType(ParameterStorageType type) : m_StorageType(type) {}
        ParameterStorageType GetStorageType() const { return m_StorageType; }

    private:
        ParameterStorageType m_StorageType;
    };

    class IParameter : public NdbObjectSchematic, public IDbObject
    {
        ZUND_PERSISTED(zund::IParameter, zund::NdbObjectSchematic, "E755F2E9-2C3A-49AB-B99C-DFA888877F91", zund::IDbObject)
        ZUND_PROPERTY(zund::IDocument*, Document, nullptr)
        ZUND_PROPERTY(zund::UniIdentity, DefinitionUid)
        ZUND_PROPERTY(zund::ParameterStorageType, StorageType, zund::ParameterStorageType::Double)
        ZUND_PROPERTY(int32_t, Attributes, 0) // one bit for each flag
        ZUND_PROPERTY(zund::ParameterProcessType, ProcessType, zund::ParameterProcessType::Type3)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IParameterValueStorage>, Value)

    public:
        static OwnerPtr<IParameter> CreateParameter(IDocument* document, ParameterStorageType storageType, const ParameterAttributes& attributes,
                                                    const UniIdentity& definitionUid, ParameterProcessType processType);
        static OwnerPtr<IParameter> CreateInvalidParameter(); // "this id is not mine"
        static bool IsValidParameter(const OwnerPtr<IParameter>& parameter);

        OwnerPtr<IParameter> Clone() const;
        IDocument* GetDocument() const { return m_Document; }
        int GetParameterDefinitionId() const;
        UniIdentity GetParameterDefinitionUid() const { return m_DefinitionUid; }
        const IParameterDefinition* GetParameterDefinition() const;
        std::wstring GetName() const;
        const IParameterType* GetParameterType() const; // as made, also when the library's definition has another kind by now
        ParameterAttributes GetAttributes() const;
        ParameterProcessType GetProcessType() const { return m_ProcessType; }
        const IParameterValueStorage* GetParameterValueStorage() const { return m_Value.get(); }
        void SetParameterValueStorage(OwnerPtr<IParameterValueStorage> value);

        bool GetValueAsBool() const;
        bool SetValueAsBool(bool value);
        int GetValueAsInt() const;
        bool SetValueAsInt(int value);
        double GetValueAsDouble() const;
        bool SetValueAsDouble(double value);
        std::wstring GetValueAsString() const;
        bool SetValueAsString(const std::wstring& value);
        ElementId GetValueAsElementId() const;
        bool SetValueAsElementId(const ElementId& value);
        bool SetValueOf(const IParameter& other); // as far as this one's kind can take it

        // As an element keeps it: it never changes and belongs to no document. All elements share one that is still zero.
        static std::shared_ptr<const IParameter> Keep(OwnerPtr<IParameter> parameter);
        OwnerPtr<IParameter> MakeFor(IDocument* document) const; // from a kept one

    private:
        bool IsZero() const;
    };
    template <>
    struct NdbField<std::shared_ptr<const IParameter>> : NdbValueField<std::shared_ptr<const IParameter>>
    {
        using Kept = std::shared_ptr<const IParameter>;
        static void Visit(Kept& field, NdbFieldVisitor& visitor);
        static NdbValue Save(const Kept& field);
        static bool Load(Kept& field, const NdbValue& value);
    };

    // Asked before a value is written, with the element's old values still readable.
    class IParameterValidator : public IDbObject
    {
        ZUND_OBJECT(zund::IParameterValidator, IDbObject)
        virtual OwnerPtr<IParameterValidator> Clone() const = 0;
        virtual bool Validate(const IParameter* newValue, const IElement* element, std::wstring* message) const = 0;
    };

    // Brings a validator to one parameter of an element.
    class IParameterOverride : public IDbObject
    {
        ZUND_OBJECT(zund::IParameterOverride, IDbObject)
        virtual UniIdentity GetParameterUid() const = 0;
        virtual bool HostQuery2() const = 0;
        virtual bool HostQuery3() const = 0;
        virtual bool HostQuery4() const = 0;
        virtual bool HostQuery5() const = 0;
        virtual bool HostQuery6() const = 0;
        virtual std::wstring HostQuery7() const = 0;
        virtual bool HostQuery8() const = 0;
        virtual const IParameterValidator* GetValidator() const = 0;
        virtual const void* HostQuery10() const = 0;
        virtual const void* HostQuery11() const = 0;
        virtual bool HostQuery12() const = 0;
    };
} // namespace zund

// The platform's own definitions.
const zund::IParameterDefinition* GetParamDef_InstanceMirrorSignBuiltInParameter();
const zund::IParameterDefinition* GetParamDef_OutputCustomDataBuiltInParameter();
const zund::IParameterDefinition* GetParamDef_ElementAssociatedLevelBuiltInParameter();
const zund::IParameterDefinition* GetParamDef_BottomAssociatedLevelBuiltInParameter();
const zund::IParameterDefinition* GetParamDef_TopAssociatedLevelBuiltInParameter();
const zund::IParameterDefinition* GetParamDef_BottomOffsetBuiltInParameter();
const zund::IParameterDefinition* GetParamDef_TopOffsetBuiltInParameter();
