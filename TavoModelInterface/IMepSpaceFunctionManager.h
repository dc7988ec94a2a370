// The space functions of a document, in the order in which they are listed.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/IMepSpaceFunction.h"

namespace tavo
{
    class IMepSpaceFunctionManager : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IMepSpaceFunctionManager, IMepGenericElement)
        // Null until `Create` was called for the document.
        static IMepSpaceFunctionManager* Get(zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetMepSpaceFunctionManager(document); }
        static const IMepSpaceFunctionManager* Get(const zund::IDocument* document)
        {
            return TavoIModelFactory::GetOrNone().GetMepSpaceFunctionManager(document);
        }
        static IMepSpaceFunctionManager* Create(zund::IDocument* document) // the one that is there, if any
        {
            return TavoIModelFactory::GetOrNone().CreateMepSpaceFunctionManager(document);
        }

        // A function is named by its own name and that of its type.
        virtual const std::vector<zund::OwnerPtr<IMepSpaceFunction>>& GetSpaceFunctionArr() const = 0;
        virtual std::vector<zund::OwnerPtr<IMepSpaceFunction>>& GetSpaceFunctionArr() = 0; // for changing it
        virtual bool ModifyMepSpaceFunctionParameter(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName,
                                                     zund::OwnerPtr<zund::IParameter> parameter) = 0;
        virtual bool DeleteMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName) = 0;
        virtual bool AddMepSpaceFunctionData(zund::OwnerPtr<IMepSpaceFunction> function) = 0; // refuses names that it has
        virtual void InitMepSpaceFunction(zund::IDocument* document) = 0;
        virtual bool NewMepSpaceFunction(zund::OwnerPtr<IMepSpaceFunction> function, int32_t position) = 0;
        virtual bool NewMepSpaceFunction(zund::IDocument* document, const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName,
                                         int32_t position) = 0;
        virtual bool CopyMepSpaceFunction(const std::wstring& newSpaceTypeName, const std::wstring& spaceFunctionTypeName,
                                          const std::wstring& sourceSpaceTypeName) = 0; // puts the copy after its source
        virtual bool SwapMepSpaceFunction(int32_t first, int32_t second) = 0;
        virtual bool ClearMepSpaceFunction() = 0;
        virtual bool RenameMepSpaceFunction(const std::wstring& newSpaceTypeName, const std::wstring& spaceFunctionTypeName,
                                            const std::wstring& spaceTypeName) = 0;
    };
} // namespace tavo
