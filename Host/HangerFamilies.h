// A hanger as wide as what it carries, and a hole and a sleeve for pipes that go through a wall.
#pragma once

#include "ZundFoundation/Identity.h"

namespace zund
{
    class IDocument;
    class IElement;
} // namespace zund

namespace host
{
    void RegisterHangerFamilies(); // before a document that has them is opened

    // One type for each; invalid when it can't be loaded.
    struct HangerTypes
    {
        zund::ElementId Hanger;
        zund::ElementId Void;
        zund::ElementId Casing;
    };
    HangerTypes LoadHangerFamilies(zund::IDocument* document);
    void SetOpeningDiameter(zund::IElement& opening, double diameter); // as it is drawn
    void SetRodLength(zund::IElement& hanger, double length);
} // namespace host
