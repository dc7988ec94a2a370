// Answers the panel of an element from the table of its object's parameters, and then from what `Base` adds to every panel.
#pragma once

#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"

namespace tavo
{
    // `Object` gives its table as GetParameters; `Base` is an IElementParametersCustomizer with an owner.
    template <class Object, class Base>
    class TableCustomizer : public Base
    {
    public:
        using Base::Base;

        // The table's shown rows come first, then those of Base. An owner without the object
        // reports nothing, not even what Base would add.
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override
        {
            if (!definitionIds)
                return void(zund::Warn(L"pParamDefUids为空"));
            const Object* const object = FindObjectOn<Object>(this->GetOwnerElement());
            if (!object)
                return;
            Object::GetParameters().Report(*object, *definitionIds);
            Base::ReportParameterDefinitions(definitionIds);
        }

        // Null means that there is no object or document, or that the row found no value. An id
        // outside the table gives an invalid parameter instead, and Base is not asked.
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override
        {
            const Object* const object = FindObjectOn<Object>(this->GetOwnerElement());
            if (!object)
                return nullptr;
            if (!object->GetDocument())
                return zund::Warn(L"pDoc为空");
            return Object::GetParameters().Read(*object, object->GetDocument(), definitionId);
        }

        bool IsParameterModifiable(int definitionId) const override
        {
            if (!this->GetOwnerElement())
                return zund::Warn(L"pElement为空");
            const auto* const row = Object::GetParameters().Find(definitionId);
            // An excluded element lets nothing be changed. Otherwise a row decides for itself, and
            // an id without a row, such as one that Base reports, counts as modifiable.
            return !this->GetOwnerElement()->GetBasicInformation()->IsExcluded() && (!row || row->IsModifiable);
        }

        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override
        {
            // Base can refuse before the object is touched. After that the table still checks that
            // the row has a setter and can hold the value.
            if (!Base::SetNativeParameter(parameter, error))
                return false;
            Object* const object = FindObjectOn<Object>(this->GetOwnerElement());
            return object && Object::GetParameters().Write(*object, *parameter, error);
        }
    };
} // namespace tavo
