/*
 * Reads line types and hatch patterns from two definition files and adds to a document those that
 * it has no entry for by name. Both kinds go through the template Load, which gets the lookup and
 * the creating function as arguments. The files are read anew at each call.
 */
#include "TavoModelInterface/CommonModelUtils.h"

#include "ZundFoundation/Text.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        template <class Data, class Find, class Create>
        bool Load(IDocument* document, std::vector<OwnerPtr<Data>> definitions, Find find, Create create)
        {
            if (!document)
                return Warn(L"pDoc为空");
            // A definition already present under its name is kept as the document has it, even if
            // the file differs.
            for (OwnerPtr<Data>& definition : definitions)
                if (!find(document, definition->GetName()))
                    create(document, std::move(definition));
            // Moving definitions out leaves the vector's size alone, so this still tells whether
            // the file gave any. It is true even if nothing had to be added.
            return !definitions.empty();
        }
    } // namespace

    std::vector<OwnerPtr<ILineTypeData>> CommonModelUtils::ReadLineTypes()
    {
        return ILineTypeData::Create(FileSystem::GetSdkDirPath() + L"tavo-linetypes.lin");
    }

    std::vector<OwnerPtr<IFillPatternData>> CommonModelUtils::ReadHatchPatterns()
    {
        return IFillPatternData::Create(FileSystem::GetSdkDirPath() + L"tavo-hatchpatterns.pat");
    }

    bool CommonModelUtils::LoadProductLineTypes(IDocument* document)
    {
        return Load(document, ReadLineTypes(), ILineTypeNew::GetLineTypeByName, ILineTypeNew::Create);
    }

    bool CommonModelUtils::LoadHatchPatterns(IDocument* document)
    {
        return Load(document, ReadHatchPatterns(), IFillPattern::GetFillPatternByName, IFillPattern::Create);
    }

    std::vector<std::wstring> CommonModelUtils::GetAllHatchPatterns(IDocument*)
    {
        std::vector<std::wstring> names;
        for (const OwnerPtr<IFillPatternData>& definition : ReadHatchPatterns())
            names.push_back(definition->GetName());
        return names;
    }
} // namespace tavo
