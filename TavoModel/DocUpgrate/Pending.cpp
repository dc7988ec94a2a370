// What still does nothing.
#include "TavoModel/DocUpgrate/DocUpgrade.h"

namespace tavo
{
    void DocUpgradeMepGraphicsStyleManager(zund::IDocument&) {}
    void DocUpgradeElementVisibility(zund::IDocument&) {}
    void DocUpgradeShapeHolderManager(zund::IDocument&) {}
    void DocUpgradeRefrigerantPipe(zund::IDocument&) {}
    void DocUpgradeViewUnderlayManager(zund::IDocument&) {}
    void DocUpgradeSpaceSeparationManager(zund::IDocument&) {}
    void DocRebuildTavoCategoryUidTree(zund::IDocument&) {}
    void DocUpgradeUnitConverterManager(zund::IDocument&) {}
    void DocUpgradeMepElementJoinManager(zund::IDocument&) {}
    void DocUpgradeLineTypesAndHatchPatterns(zund::IDocument&) {}
    void UpdateWireRendering(zund::IDocument&) {}
    void DocUpgradeAirTerminalData(zund::IDocument&) {}
    void DocUpgradeWireAndConduitSystemCode(zund::IDocument&) {}
    void DocUpgradeUnitConverterManager2(zund::IDocument&) {}
    void DocUpgradeCoilPipeGRep(zund::IDocument&) {}
    void DocUpgradeLineTypeAndHatchPatternNames(zund::IDocument&) {}
    void DocUpgradeHatchPatternScale(zund::IDocument&) {}
    void DocUpgradeCategoryUidTreeIncrementally1(zund::IDocument&) {}
    void DocUpgradeNewAirterminal(zund::IDocument&) {}
    void DocUpgradeGRepForMiddleLineTag(zund::IDocument&) {}
    void DocUpgradeLineTypeAndHatchPattern2(zund::IDocument&) {}
    void DocUpgradePickDisplayData(zund::IDocument&) {}
    void DocUpgradeUnitConverterManager3(zund::IDocument&) {}
    void DocUpgradeLinkViewWrapper(zund::IDocument&) {}
    void DocUpgradeAddDisciplineAttributeForSystemType(zund::IDocument&) {}
    void DocUpgradeLinkViewWrapper7(zund::IDocument&) {}
    void DocUpgradeCadImportElements(zund::IDocument&) {}
    void DocUpgradeSimplifyBodyFace(zund::IDocument&) {}
    void DocUpgradeSuperfluousTransitionFitting(zund::IDocument&) {}
    void DocUpdateAddImplementationUid(zund::IDocument&) {}
    void DocUpgradeLineTypeAndHatchPatternNames8_2(zund::IDocument&) {}
    void DocUpgradeSolidHatchPattern(zund::IDocument&) {}
    void DocUpgradeUnifiedLineTypes(zund::IDocument&) {}
    void DocUpgradeSpaceFunctionManager(zund::IDocument&) {}
    void DocUpgradeAirTerminalFamily(zund::IDocument&) {}
    void DocUpgradeCheckSectionViewDirection(zund::IDocument&) {}
    void DocUpgradeDuctTeeFamily(zund::IDocument&) {}
    void DocUpgradeTimeAssignManager(zund::IDocument&) {}
    void DocUpgradeWireTypes(zund::IDocument&) {}
    void DocUpgradeSystemMembers(zund::IDocument&) {}
    void DocUpgradeStyleElements(zund::IDocument&) {}
    void DocUpgradeFamilyConfigurations(zund::IDocument&) {}
    void DocUpgradeCategoryUidTreeIncrementally2(zund::IDocument&) {}
    void DocUpgradeViewSettings(zund::IDocument&) {}
    void DocUpgradeSpigotCagetory(zund::IDocument&) {}
    void DocUpgradeAnnotationTextType(zund::IDocument&) {}
    void DocUpgradeDisplayPickFilterTree(zund::IDocument&) {}
    void DocUpgradeSystemCopying(zund::IDocument&) {}
    void DocUpgradeSoilPattern(zund::IDocument&) {}
    void DocUpgradeCategoryName(zund::IDocument&) {}
    void DocUpgradeImportCadLayerCategory(zund::IDocument&) {}
    void DocUpgradeModelViewContourLineThrehold(zund::IDocument&) {}
    void DocUpgradeUnitConverterManager3_3(zund::IDocument&) {}
    void DocUpgradeSpaceFunctionManager_1(zund::IDocument&) {}
    void DocUpgradeTimeAssignManager_1(zund::IDocument&) {}
    void DocUpgradeUnitConverterManager14(zund::IDocument&) {}
    void DocUpgradeCategoryName14_4(zund::IDocument&) {}
} // namespace tavo
