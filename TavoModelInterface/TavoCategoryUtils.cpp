/*
 * Tells whether a category is the electrical one or lies below it, by climbing the document's
 * category tree, and whether an element's own category is exactly that of distribution boards.
 */
#include "TavoModelInterface/TavoCategoryUtils.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/Categories.h"

using namespace zund;

namespace tavo
{
    bool TavoCategoryUtils::IsElectricalCategory(IDocument* document, const UniIdentity& category)
    {
        const ICategoryLibrary* const library = document ? ICategoryLibrary::Get(document) : nullptr;
        const IUidTree* const tree = library ? library->GetUiTree() : nullptr;
        UniIdentity uid = category;
        // The climb stops at the electrical category or once there is no valid parent. Without a
        // tree, only the electrical category itself gives true.
        while (tree && uid.IsValid() && uid != TavoCategoryUniIdentities::BICU_ELECTRICAL)
            uid = tree->GetParentUid(uid);
        return uid == TavoCategoryUniIdentities::BICU_ELECTRICAL;
    }

    bool TavoElectricalCategoryUtil::IsElectricalDistributionBoard(const IElement* element)
    {
        return element && element->GetBasicInformation()->GetCategoryUid() == TavoCategoryUniIdentities::BICU_ELECTRICAL_DISTRIBUTION_BOARD;
    }
} // namespace tavo
