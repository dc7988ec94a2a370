// Brings documents that earlier versions saved up to date. The steps stand in one table (DocUpgrade.cpp); what they are
// made of is declared here. Each of these functions changes a document in place, warns of an element that it can't
// change and goes on with the next.
#pragma once

#include "ZundModel/IDocument.h"

namespace tavo
{
    // Parameters and stored values
    void AddParameterDefinitions(zund::IDocument& document); // those of a new document
    // Like the other steps, it takes only the document and returns nothing, so a caller learns of
    // trouble through warnings and not through a result.
    void DocUpgradeParameters(zund::IDocument& document);
    void DocUpgradeModelViewParameters(zund::IDocument& document);
    void DocUpgradeKdParameterAndInstallationTypeParameter(zund::IDocument& document);
    void DocUpgradeParameterUnit(zund::IDocument& document);
    void DocUpgradeForStandardCodeV3_1(zund::IDocument& document);
    void DocUpgradeEmbeddedParameters(zund::IDocument& document);
    void DocUpgradeParameters7(zund::IDocument& document);
    void DocUpgradeDisciplineModeParameter(zund::IDocument& document);
    void DocUpgradeForStandardCodeV3_3(zund::IDocument& document);
    void DocUpgradeParametersToDevice14_5(zund::IDocument& document);

    // Managers and converters that the document lacks
    void DocUpgradeShapeHolderManager(zund::IDocument& document);
    void DocUpgradeViewUnderlayManager(zund::IDocument& document);
    void DocUpgradeUnitConverterManager(zund::IDocument& document);
    void DocUpgradeUnitConverterManager3(zund::IDocument& document);
    void DocUpgradeSpaceFunctionManager(zund::IDocument& document);
    void DocUpgradeTimeAssignManager(zund::IDocument& document);
    void DocUpgradeSpaceFunctionManager_1(zund::IDocument& document);
    void DocUpgradeTimeAssignManager_1(zund::IDocument& document);

    // Categories
    void DocRebuildTavoCategoryUidTree(zund::IDocument& document);
    // Adds to the category tree and leaves the rest of it standing, whereas
    // DocRebuildTavoCategoryUidTree takes the product's categories out and hangs them anew.
    void DocUpgradeCategoryUidTreeIncrementally1(zund::IDocument& document);
    // Moves each imported drawing away and back by the same vector, since it is the move that has
    // it built anew. Its place is meant to be the same afterwards.
    void DocUpgradeCadImportElements(zund::IDocument& document);
    // Takes a single uid out of the category tree. The category's entry in the library is not
    // touched.
    void DocUpgradeCategoryUidTreeIncrementally2(zund::IDocument& document);
    // Picks families by their exact name and gives the family, its types and their instances the
    // same new category, so that the three levels agree.
    void DocUpgradeSpigotCagetory(zund::IDocument& document);
    // Finds the categories by fixed ids and not by their old names, so it works whatever they were
    // called. One that already bears the new name is left alone, and a second run changes nothing.
    void DocUpgradeCategoryName(zund::IDocument& document);
    // Adds the categories that style elements refer to and the library lacks. Those already in the
    // library keep their names.
    void DocUpgradeImportCadLayerCategory(zund::IDocument& document);

    // Line types, patterns and styles
    void DocUpgradeLineTypesAndHatchPatterns(zund::IDocument& document);
    void DocUpgradeLineTypeAndHatchPatternNames(zund::IDocument& document);
    void DocUpgradeHatchPatternScale(zund::IDocument& document);
    void DocUpgradeLineTypeAndHatchPattern2(zund::IDocument& document);
    void DocUpgradeSolidHatchPattern(zund::IDocument& document);
    void DocUpgradeUnifiedLineTypes(zund::IDocument& document);
    void DocUpgradeStyleElements(zund::IDocument& document);
    void DocUpgradeSoilPattern(zund::IDocument& document);

    // Views and texts
    void DocUpgradeElementVisibility(zund::IDocument& document);
    void DocUpgradePickDisplayData(zund::IDocument& document);
    void DocUpgradeLinkViewWrapper(zund::IDocument& document);
    void DocUpgradeLinkViewWrapper7(zund::IDocument& document);
    void DocUpgradeCheckSectionViewDirection(zund::IDocument& document);
    void DocUpgradeViewSettings(zund::IDocument& document);
    void DocUpgradeAnnotationTextType(zund::IDocument& document);
    void DocUpgradeDisplayPickFilterTree(zund::IDocument& document);
    void DocUpgradeModelViewContourLineThrehold(zund::IDocument& document);

    // Elements, systems and the network
    void DocUpgradeRefrigerantPipe(zund::IDocument& document);
    void UpdateWireRendering(zund::IDocument& document);
    // Gives data to the air terminals that have none. It has to come before
    // DocUpgradeNewAirterminal, which removes the same entry; run afterwards, it would put the
    // entry back.
    void DocUpgradeAirTerminalData(zund::IDocument& document);
    void DocUpgradeWireAndConduitSystemCode(zund::IDocument& document);
    void DocUpgradeDeviceTypeParametersCustomizer(zund::IDocument& document);
    void DocUpgradeCoilPipeGRep(zund::IDocument& document);
    // Removes what DocUpgradeAirTerminalData stored, moves the terminals to the plane of their
    // duct and deletes the old planes on which nothing stands any more.
    void DocUpgradeNewAirterminal(zund::IDocument& document);
    void DocUpgradeGRepForMiddleLineTag(zund::IDocument& document);
    void DocUpgradeAddDisciplineAttributeForSystemType(zund::IDocument& document);
    void DocUpgradeFittingTypeParametersCustomizer7(zund::IDocument& document);
    void DocUpgradeSimplifyBodyFace(zund::IDocument& document);
    void DocUpgradeSuperfluousTransitionFitting(zund::IDocument& document);
    void DocUpdateAddImplementationUid(zund::IDocument& document);
    // Sets only the 2D coordinates of the connectors, from the first connector that the terminal's
    // own parameter describes. The terminal itself doesn't move.
    void DocUpgradeAirTerminalFamily(zund::IDocument& document);
    // Loads families again from their files, so the result depends on what lies at the configured
    // path when the document is upgraded.
    void DocUpgradeDuctTeeFamily(zund::IDocument& document);
    void DocUpgradeWireTypes(zund::IDocument& document);
    void DocUpgradeSystemMembers(zund::IDocument& document);
    void DocUpgradeFamilyConfigurations(zund::IDocument& document);
    void DocUpgradeSystemCopying(zund::IDocument& document);
    void DocUpgradeProvisionOpenings(zund::IDocument& document);
    void DocUpgradeCableTrayShapes(zund::IDocument& document);
    void DocUpgradeDrawingAnnotationTextViewSpecificShapeComponent(zund::IDocument& document);
    // Renames by id in the same way as DocUpgradeCategoryName, for three other categories.
    void DocUpgradeCategoryName14_4(zund::IDocument& document);
} // namespace tavo
