// Space functions, and their list in a document.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/SpaceFunction/RecordListObject.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepSpaceFunctionManager.h"
#include "TavoModelInterface/ITimeAssign.h"

namespace tavo
{
    // One record of the list: a pair of names, the parameters it owns and a plain pointer to the
    // owner element. That pointer is needed only to reach the document when a schedule is looked
    // up.
    class MepSpaceFunction final : public zund::NdbObjectSchematic, public IMepSpaceFunction
    {
        ZUND_PERSISTED(tavo::MepSpaceFunction, zund::NdbObjectSchematic, "7ECC88BF - A9AC - 4829 - BBA9 - 6CEEAB53B3CE", IMepSpaceFunction)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(std::wstring, SpaceFunctionTypeName)
        ZUND_PROPERTY(std::wstring, SpaceTypeName)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::IParameter>>, ParametersArr)

    public:
        // The result has neither owner nor parameters. The list gives it an owner on insertion, if
        // the list has one itself.
        static zund::OwnerPtr<IMepSpaceFunction> CreateMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName);
        bool SetOwnerElement(zund::IElement* element) override { return SetOwner(m_OwnerElement, element); }
        std::wstring GetSpaceFunctionTypeName() const override { return m_SpaceFunctionTypeName; }
        std::wstring GetSpaceTypeName() const override { return m_SpaceTypeName; }
        // This is the live list, not a copy: adding or clearing parameters invalidates iterators
        // into it. Code that walks it should test entries for null, as the methods here do.
        const std::vector<zund::OwnerPtr<zund::IParameter>>& GetParametersArr() const override { return m_ParametersArr; }
        void SetSpaceFunctionTypeName(const std::wstring& name) override { zund::AssignField(this, m_SpaceFunctionTypeName, name); }
        // The list finds functions by this name together with the function type name, so after the
        // change the old name no longer leads here.
        void SetSpaceTypeName(const std::wstring& name) override { zund::AssignField(this, m_SpaceTypeName, name); }
        // Destroys the parameters, so pointers to them are no longer valid, and the schedule names
        // read as empty afterwards.
        void ClearParametersArr() override { zund::FieldForWrite(this, m_ParametersArr).clear(); }
        bool AddParameter(zund::OwnerPtr<zund::IParameter> parameter) override;        // refuses a name that it has
        bool ModifyParametersArr(zund::OwnerPtr<zund::IParameter> parameter) override; // takes the value for the parameter of that name
        std::wstring GetEquipmentScheduleName() const override;
        // Looked up anew at each call. If a schedule is renamed while the parameter keeps the old
        // text, the result is null.
        ITimeAssign* GetEquipmentSchedule() const override { return GetTimeAssignByName(GetEquipmentScheduleName()); }
        std::wstring GetLightingScheduleName() const override;
        ITimeAssign* GetLightingSchedule() const override { return GetTimeAssignByName(GetLightingScheduleName()); }
        std::wstring GetPersonScheduleName() const override;
        ITimeAssign* GetPersonSchedule() const override { return GetTimeAssignByName(GetPersonScheduleName()); }
        std::wstring GetFreshAirScheduleName() const override;
        ITimeAssign* GetFreshAirSchedule() const override { return GetTimeAssignByName(GetFreshAirScheduleName()); }

    private:
        // Const, yet it returns a parameter that can be changed; ModifyParametersArr relies on
        // this.
        zund::IParameter* FindParameter(const std::wstring& name) const;
        std::wstring GetText(const zund::IParameterDefinition* definition) const; // of the last parameter so defined
        ITimeAssign* GetTimeAssignByName(const std::wstring& name) const;
    };

    // Adds the two-name key to the general list. The base reads the OwnerElement field and calls
    // GetRecords by name, so neither can be renamed here alone.
    class MepSpaceFunctionManager final : public RecordListObject<MepSpaceFunctionManager, IMepSpaceFunctionManager, IMepSpaceFunction>
    {
        // The base needs this to call GetRecords, which is private.
        friend RecordListObject;
        ZUND_PERSISTED(tavo::MepSpaceFunctionManager, zund::NdbObjectSchematic, "40DB6EDD - 7DFC - 4FDC - 9A67 - F8D6B22A27AE", IMepSpaceFunctionManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<tavo::IMepSpaceFunction>>, SpaceFunctionArr)

    public:
        // Repeated calls for one document return the list it already has. Without a document the
        // result is null.
        static IMepSpaceFunctionManager* Create(const MepSpaceFunctionManagerInput& input) { return GetOrCreate(input.Document); }
        const std::vector<zund::OwnerPtr<IMepSpaceFunction>>& GetSpaceFunctionArr() const override { return m_SpaceFunctionArr; }
        // A manager that isn't const picks this overload even for reading, and it opens the list
        // for writing. A function put straight into the vector also misses the owner that Insert
        // would give it.
        std::vector<zund::OwnerPtr<IMepSpaceFunction>>& GetSpaceFunctionArr() override { return GetRecordsForWrite(); }
        bool ModifyMepSpaceFunctionParameter(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName,
                                             zund::OwnerPtr<zund::IParameter> parameter) override;
        // Removes the first match and destroys it; the functions after it move up one place.
        bool DeleteMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName) override;
        bool AddMepSpaceFunctionData(zund::OwnerPtr<IMepSpaceFunction> function) override;
        void InitMepSpaceFunction(zund::IDocument* document) override;
        // Takes a finished function with its parameters, whereas the next overload makes a bare
        // one from two names.
        bool NewMepSpaceFunction(zund::OwnerPtr<IMepSpaceFunction> function, int32_t position) override;
        bool NewMepSpaceFunction(zund::IDocument* document, const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName,
                                 int32_t position) override;
        // All three arguments are strings, so the compiler won't notice a wrong order: the new
        // space type name comes first and the source's comes last.
        bool CopyMepSpaceFunction(const std::wstring& newSpaceTypeName, const std::wstring& spaceFunctionTypeName,
                                  const std::wstring& sourceSpaceTypeName) override;
        // Positions count from zero, and both must be in the list.
        bool SwapMepSpaceFunction(int32_t first, int32_t second) override { return Swap(first, second); }
        // False when the list was already empty.
        bool ClearMepSpaceFunction() override { return Clear(); }
        // The order is as in CopyMepSpaceFunction: the new name first, the present one last.
        bool RenameMepSpaceFunction(const std::wstring& newSpaceTypeName, const std::wstring& spaceFunctionTypeName,
                                    const std::wstring& spaceTypeName) override;

    private:
        zund::NdbVector<zund::OwnerPtr<IMepSpaceFunction>>& GetRecords() { return m_SpaceFunctionArr; }
    };
} // namespace tavo
