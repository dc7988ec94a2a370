/*
 * Reads line types and fill patterns from text files and keeps them in a document, where they can
 * be found by name. A file becomes a list of data records, each with a name and rows of numbers. A
 * pattern object takes over one record, and a generic element of the matching category carries
 * that object in the document. Searches go the other way, from the category through the elements
 * to the pattern objects. Both kinds share the templates at the top and differ in their data,
 * their category and the mark for solid fills.
 */
#include "ZundGraphics/StylePatterns.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <optional>

#include "ZundDatabase/NdbDataChange.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/Categories.h"

ZUND_REGISTER_CLASS(zund::StylePatternData)
ZUND_REGISTER_CLASS(zund::ILineTypeData)
ZUND_REGISTER_CLASS(zund::IFillPatternData)
ZUND_REGISTER_CLASS(zund::StylePattern)
ZUND_REGISTER_CLASS(zund::ILineTypeNew)
ZUND_REGISTER_CLASS(zund::IFillPattern)

namespace zund
{
    namespace
    {
        // The id is derived from this text. Changing the text would change the id, and elements
        // filed under the old one would no longer be found.
        constexpr UniIdentity LineTypes{GuidUtils::FromName("BICU_LINE_TYPE")};
        constexpr UniIdentity FillPatterns{GuidUtils::FromName("BICU_FILL_PATTERN")};
        // Initializing this constant is what adds the categories when the program starts; its
        // value is not read. The second is added only if the first call returns true.
        [[maybe_unused]] const bool s_AreCategoriesAdded =
            ICategoryLibrary::AddBuiltInCategory(LineTypes, L"线型") && ICategoryLibrary::AddBuiltInCategory(FillPatterns, L"填充图案");

        // Numbers between commas; nothing for any other text.
        std::optional<NdbVector<double>> ParseRow(const std::string& text)
        {
            NdbVector<double> row;
            const char* const end = text.data() + text.size();
            // Each round reads one number, and the step at its end skips the comma. For "0.5,
            // -0.25" the first round stops at the comma, and the second skips the blank, reads
            // -0.25 and returns at the end of the text.
            for (const char* place = text.data();; ++place)
            {
                while (place != end && *place == ' ')
                    ++place;
                const auto [next, error] = std::from_chars(place, end, row.emplace_back());
                place = next;
                // Blanks are accepted before a number but not after it, so "1 ,2" gives nothing.
                // Neither does "1,", since no number follows the comma.
                if (error != std::errc() || (place != end && *place != ','))
                    return {};
                if (place == end)
                    return row;
            }
        }

        template <class Data>
        std::vector<OwnerPtr<Data>> ReadFile(const std::wstring& path)
        {
            std::vector<OwnerPtr<Data>> definitions;
            // If the file can't be opened, the loop below does not run and the result is an empty
            // list.
            std::ifstream file(ToUtf8(path));
            for (std::string line; std::getline(file, line);)
            {
                const std::wstring text = StringUtil::TrimSpace(FromUtf8(line));
                if (text.empty() || text.front() == L';')
                    continue;
                // A star starts a new definition, and the whole rest of the line is its name. The
                // rows that follow belong to it until the next star. A row before the first star
                // has no definition to go to, so it is reported and skipped like an unreadable
                // one.
                if (text.front() == L'*')
                    definitions.emplace_back(std::make_unique<Data>())->SetName(StringUtil::TrimSpace(text.substr(1)));
                else if (const auto row = ParseRow(ToUtf8(text)); row && !definitions.empty())
                    definitions.back()->AddRow(*row);
                else
                    Warn(path + L" has a line that can't be read: " + text);
            }
            return definitions;
        }

        template <class Data>
        OwnerPtr<Data> CloneData(const Data& data)
        {
            return OwnerCast<Data>(NdbObjectUtils::Clone(data));
        }

        template <class Pattern>
        std::vector<Pattern*> GetPatterns(const IDocument* document, const UniIdentity& category)
        {
            std::vector<Pattern*> patterns;
            // No document gives an empty list. Elements of the category that carry something other
            // than this kind of pattern are passed over.
            if (document)
                for (IElement* const element : document->GetElementsByCategory(category))
                    if (auto* const carrier = ObjectCast<IGenericElement>(element))
                        if (auto* const pattern = ObjectCast<Pattern>(carrier->GetExternalObject()))
                            patterns.push_back(pattern);
            return patterns;
        }

        template <class Pattern>
        Pattern* FindPattern(const std::vector<Pattern*>& patterns, const std::wstring& name)
        {
            // The comparison is exact, including upper and lower case. Creating a pattern does not
            // check for an equal name, so there may be several; the first in the document's order
            // is returned.
            const auto found = std::ranges::find(patterns, name, &Pattern::GetName);
            return found == patterns.end() ? nullptr : *found;
        }

        template <class Pattern>
        Pattern* AddPattern(IDocument* document, const UniIdentity& category, OwnerPtr<Pattern> pattern)
        {
            // The pointer has to be taken before the move empties the owner. It is handed out only
            // if the element was created, as only then does something carry the pattern.
            Pattern* const added = pattern.get();
            return IGenericElement::Create(document, std::move(pattern), Pattern::GetClassId().GetGuid(), category, OrdinaryElement) ? added : nullptr;
        }
    } // namespace

    std::vector<OwnerPtr<ILineTypeData>> ILineTypeData::Create(const std::wstring& path)
    {
        return ReadFile<ILineTypeData>(path);
    }

    OwnerPtr<ILineTypeData> ILineTypeData::Clone() const
    {
        return CloneData(*this);
    }

    std::vector<OwnerPtr<IFillPatternData>> IFillPatternData::Create(const std::wstring& path)
    {
        std::vector<OwnerPtr<IFillPatternData>> definitions = ReadFile<IFillPatternData>(path);
        // A definition without rows, such as a name line followed directly by the next one, is a
        // solid fill. This can be told only after the whole file is read, since rows may still
        // follow a name.
        for (const OwnerPtr<IFillPatternData>& definition : definitions)
            definition->SetIsSolidFill(definition->GetRows().empty());
        return definitions;
    }

    OwnerPtr<IFillPatternData> IFillPatternData::Clone() const
    {
        return CloneData(*this);
    }

    std::wstring StylePattern::GetName() const
    {
        return m_Data ? m_Data->GetName() : std::wstring();
    }

    void StylePattern::SetData(OwnerPtr<StylePatternData> data)
    {
        // A null leaves the present data in place, so data once set can be replaced but not
        // removed this way.
        if (!data)
            return;
        // Binding has to come first: after the move below, the local owner no longer holds the new
        // data.
        BindObjects(m_OwnerElement, data);
        AssignField(this, m_Data, std::move(data));
    }

    ILineTypeNew* ILineTypeNew::Create(IDocument* document, OwnerPtr<ILineTypeData> data)
    {
        // Checked here because the setter would ignore a null, and a line type without data or
        // name would end up in the document.
        if (!data)
            return nullptr;
        auto lineType = std::make_unique<ILineTypeNew>();
        // The data goes in before the line type is added, so the document receives it complete
        // with its name.
        lineType->SetLineTypeData(std::move(data));
        return AddPattern(document, LineTypes, std::move(lineType));
    }

    ILineTypeNew* ILineTypeNew::GetLineTypeByName(const IDocument* document, const std::wstring& name)
    {
        // Each call goes through all line types of the document. For many names, fetch the list
        // once and search that.
        return FindPattern(GetAllLineTypes(document), name);
    }

    std::vector<ILineTypeNew*> ILineTypeNew::GetAllLineTypes(const IDocument* document)
    {
        return GetPatterns<ILineTypeNew>(document, LineTypes);
    }

    IFillPattern* IFillPattern::Create(IDocument* document, OwnerPtr<IFillPatternData> data)
    {
        // As with line types, no data means no pattern, and the document stays unchanged.
        if (!data)
            return nullptr;
        auto pattern = std::make_unique<IFillPattern>();
        pattern->SetFillPatternData(std::move(data));
        return AddPattern(document, FillPatterns, std::move(pattern));
    }

    IFillPattern* IFillPattern::GetFillPatternByName(const IDocument* document, const std::wstring& name)
    {
        return FindPattern(GetPatterns<IFillPattern>(document, FillPatterns), name);
    }
} // namespace zund
