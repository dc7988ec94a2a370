// What still does nothing.
#include "TavoModel/DocUpgrate/DocUpgrade.h"

namespace tavo
{
    // With an empty body the step can be called like the others, and the document passes through
    // it unchanged and without a warning. The parameter has no name because nothing reads it.
    void DocUpgradeElementVisibility(zund::IDocument&) {}
    void DocRebuildTavoCategoryUidTree(zund::IDocument&) {}
    // The line types and hatch patterns stay as they were saved, because the steps for them in
    // this group are all empty.
    void DocUpgradeLineTypesAndHatchPatterns(zund::IDocument&) {}
    void DocUpgradeLineTypeAndHatchPatternNames(zund::IDocument&) {}
    void DocUpgradeHatchPatternScale(zund::IDocument&) {}
    void DocUpgradeCategoryUidTreeIncrementally1(zund::IDocument&) {}
    void DocUpgradeLineTypeAndHatchPattern2(zund::IDocument&) {}
    // This step and the two for link views that follow depend on no order, as they neither read
    // nor write.
    void DocUpgradePickDisplayData(zund::IDocument&) {}
    void DocUpgradeLinkViewWrapper(zund::IDocument&) {}
    void DocUpgradeLinkViewWrapper7(zund::IDocument&) {}
    void DocUpgradeCadImportElements(zund::IDocument&) {}
    void DocUpgradeLineTypeAndHatchPatternNames8_2(zund::IDocument&) {}
    void DocUpgradeSolidHatchPattern(zund::IDocument&) {}
    void DocUpgradeUnifiedLineTypes(zund::IDocument&) {}
    void DocUpgradeCheckSectionViewDirection(zund::IDocument&) {}
    void DocUpgradeStyleElements(zund::IDocument&) {}
    // DocUpgradeDuctTeeFamily does go through the family configuration elements; this step leaves
    // them alone.
    void DocUpgradeFamilyConfigurations(zund::IDocument&) {}
    void DocUpgradeCategoryUidTreeIncrementally2(zund::IDocument&) {}
    void DocUpgradeViewSettings(zund::IDocument&) {}
    void DocUpgradeSpigotCagetory(zund::IDocument&) {}
    void DocUpgradeAnnotationTextType(zund::IDocument&) {}
    void DocUpgradeDisplayPickFilterTree(zund::IDocument&) {}
    void DocUpgradeSoilPattern(zund::IDocument&) {}
    void DocUpgradeCategoryName(zund::IDocument&) {}
    void DocUpgradeImportCadLayerCategory(zund::IDocument&) {}
    void DocUpgradeModelViewContourLineThrehold(zund::IDocument&) {}
    void DocUpgradeCategoryName14_4(zund::IDocument&) {}
} // namespace tavo
