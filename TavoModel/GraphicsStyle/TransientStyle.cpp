#include "TavoModel/GraphicsStyle/TransientStyle.h"

#include <algorithm>

#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    ElementId GetTransientStyleId(IDocument* document, const Color& color)
    {
        if (!document)
            return Warn(L"pDocument为空");
        const uint8_t parts[] = {color.GetRed(), color.GetGreen(), color.GetBlue(), color.GetAlpha()};
        std::array<char, 4> name;
        std::ranges::copy(parts, name.begin());
        const UniIdentity identity{GuidUtils::FromName({name.data(), name.size()})};
        if (const IElement* const known = document->GetUniqueElement(identity))
            return known->GetElementId();
        IGraphicsStyle* const pTempStyle = IGraphicsStyle::Create(document, TransientElement);
        if (!pTempStyle)
            return Warn(L"pTempStyle为空");
        const OwnerPtr<IGraphicsStyleData> data = pTempStyle->GetGraphicsStyleData();
        data->SetColor(color);
        pTempStyle->SetGraphicsStyleData(*data);
        ElementUtils::MakeElementUnique(pTempStyle, identity);
        return pTempStyle->GetElementId();
    }
} // namespace tavo
