// Systems: connected elements that serve one purpose, and the types that give them classification, code and style.
#pragma once

#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    class IMepSystemType : public IMepGenericElementType
    {
    public:
        ZUND_OBJECT(tavo::IMepSystemType, IMepGenericElementType)
        virtual MEPSystemClassification GetSystemClassification() const = 0;
        virtual bool SetSystemClassification(MEPSystemClassification classification) = 0; // false for one that the kind can't have
        virtual const zund::UniIdentity& GetProjectSettingRecordId() const = 0;
        virtual bool SetProjectSettingRecordId(const zund::UniIdentity& id) = 0;
        virtual zund::ElementId GetGraphicsStyleId() const = 0;
        virtual bool SetGraphicsStyleId(const zund::ElementId& id) = 0; // false for the one that it has
        virtual std::wstring GetSystemCode() const = 0;
        virtual void SetSystemCode(const std::wstring& code) = 0;
        virtual RegenDataId GetSystemTypeCodeChangeRdId() const = 0;
        virtual MEPDisciplineId GetMepDiscipline() const; // as noted on the type's element
    };

    class IMepSystem : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IMepSystem, IMepGenericElement)
        // The connectors' elements become members. For each: whether its style may follow the system type, and the second style flag.
        virtual std::map<zund::ElementId, std::pair<bool, bool>> Add(const std::set<IConnector*>& connectors) = 0;
        virtual bool Add(IConnector* connector) = 0;
        virtual IMepSystem* Clone() const { return nullptr; }
        virtual bool Delete(IConnector* connector) = 0; // its element stays a member while another of its connectors belongs to the system
        virtual bool IsEmpty() const = 0;
        virtual RegenDataId GetElementIdsRdId() const = 0;
        virtual IMepSystemType* GetSystemType() { return FindSystemType<IMepSystemType>(); } // each kind of system gives its own kind of type
        virtual const IMepSystemType* GetSystemType() const { return FindSystemType<IMepSystemType>(); }
        virtual const std::set<zund::ElementId>& GetElementIds() const = 0;
        virtual std::set<zund::ElementId>& GetElementIdsFW() = 0;                          // for changing them
        virtual std::shared_ptr<const void> GetElementIdsStamp() const { return nullptr; } // another one after each change
        virtual void ClearElementIds() = 0;
        virtual RegenDataId GetMepSystemTypeCodeUpdateRdId() const = 0;
        virtual void AddCalculators(zund::ICalculatorCollection*) const {} // those of its kind alone

    protected:
        template <class Type>
        Type* FindSystemType() const // null when the type is of another kind
        {
            return static_cast<Type*>(FindSystemType(Type::ClassType()));
        }

    private:
        void* FindSystemType(const char* classType) const;
    };
} // namespace tavo
