/*
 * Gives the id of a transient style for a colour and a number, creating the style on first use.
 * The identity is computed from those values, so the document's own lookup of unique elements
 * serves as the cache.
 */
#include "TavoModel/GraphicsStyle/TransientStyle.h"

#include <algorithm>
#include <cmath>

#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    ElementId GetTransientStyleId(IDocument* document, const Color& color, double number)
    {
        if (!document)
            return Warn(L"pDocument为空");
        // The number counts in tenths: 0.5 becomes 5 and 1 becomes 10. Since 0.52 also gives 5, it
        // shares the style of 0.5, with the number of whichever came first.
        const int parts[] = {color.GetRed(), color.GetGreen(), color.GetBlue(), color.GetAlpha(), static_cast<int>(std::lround(number * 10))};
        std::array<char, 5> name;
        std::ranges::transform(parts, name.begin(), [](int part) { return static_cast<char>(part); });
        const UniIdentity identity{GuidUtils::FromName({name.data(), name.size()})};
        if (const IElement* const known = document->GetUniqueElement(identity))
            return known->GetElementId();
        IGraphicsStyle* const pTempStyle = IGraphicsStyle::Create(document, TransientElement);
        if (!pTempStyle)
            return Warn(L"pTempStyle为空");
        const OwnerPtr<IGraphicsStyleData> data = pTempStyle->GetGraphicsStyleData();
        data->SetColor(color).SetNumber(number);
        pTempStyle->SetGraphicsStyleData(*data);
        // Registers the style under the identity that the lookup above asks for; without this,
        // each call would create another one.
        ElementUtils::MakeElementUnique(pTempStyle, identity);
        return pTempStyle->GetElementId();
    }
} // namespace tavo
