/*
 * Checks the record of which spaces each separation scheme shows and which spaces are shared. The
 * first test feeds the manager plain ids and follows its lists through a chain of updates, where
 * each expectation builds on the one before. The others use real elements: deleting a space must
 * clear it from every scheme without a call to the manager, and a view's parameter selects the
 * current scheme.
 */
#include <gtest/gtest.h>

#include "Support/SpaceDocument.h"
#include "TavoModel/SpacesSeparationManager/SpaceSeparationManager.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    using Ids = std::vector<ElementId>;

    class SpaceSeparationManagerTest : public testing::Test
    {
    protected:
        const sample::SpaceDocument m_Document;
        // The manager is fetched and not created, so it depends on the document being initialised
        // first.
        ISpaceSeparationManager* m_Manager = ISpaceSeparationManager::Get(static_cast<IDocument*>(m_Document)); // a new document has one
    };
} // namespace

TEST_F(SpaceSeparationManagerTest, KeepsWhatEachSchemeShows)
{
    ASSERT_TRUE(m_Manager);
    // A document has one manager, and a second one is refused.
    EXPECT_FALSE(SpaceSeparationManager::Create(m_Document));
    const std::wstring scheme = L"方案一";
    const ElementId a(5), b(7), c(9);
    // Nothing is recorded for the scheme yet, so there is nothing to update, and an empty list of
    // created spaces doesn't start a record either.
    EXPECT_FALSE(m_Manager->UpdateDataAfterDeleteSpaces(scheme, {a}) || m_Manager->UpdateDataAfterCreateSpaceSeparator(scheme, {a}, {}) ||
                 m_Manager->UpdateDataAfterDeleteSpaceSeparator(scheme, {a}, {}) || m_Manager->UpdateDataAfterCreateSpaces(scheme, {}));
    // A false flag makes the space shared, so a is in both lists and b only in that of the scheme.
    // The invalid id is skipped without failing the call.
    EXPECT_TRUE(m_Manager->UpdateDataAfterCreateSpaces(scheme, {{a, false}, {b, true}, {ElementId(), false}}));
    EXPECT_EQ(m_Manager->GetAllVisibleSpaceIdsBySeparationScheme(scheme), (Ids{a, b}));
    EXPECT_EQ(m_Manager->GetAllSharedSpaceIds(), (Ids{a}));
    // The first list is added and the second removed afterwards: b is in both and disappears, so
    // a, b becomes a, c.
    EXPECT_TRUE(m_Manager->UpdateDataAfterCreateSpaceSeparator(scheme, {b, c}, {b}));
    EXPECT_EQ(m_Manager->GetAllVisibleSpaceIdsBySeparationScheme(scheme), (Ids{a, c}));
    // Here the order is reversed: b and c are removed, then b is added again. Its flag is now
    // false, which makes it shared as well.
    EXPECT_TRUE(m_Manager->UpdateDataAfterDeleteSpaceSeparator(scheme, {b, c}, {{b, false}}));
    EXPECT_EQ(m_Manager->GetAllVisibleSpaceIdsBySeparationScheme(scheme), (Ids{a, b}));
    EXPECT_EQ(m_Manager->GetAllSharedSpaceIds(), (Ids{a, b}));
    // This only takes a out of the scheme. It stays among the shared spaces, as the last
    // expectation shows.
    EXPECT_TRUE(m_Manager->UpdateDataAfterDeleteSpaces(scheme, {a}));
    EXPECT_EQ(m_Manager->GetAllVisibleSpaceIdsBySeparationScheme(scheme), (Ids{b}));
    // Cleaning empties the named schemes, ignores a name that has no record and leaves the shared
    // spaces alone.
    m_Manager->CleanData({scheme, L"another"});
    EXPECT_TRUE(m_Manager->GetAllVisibleSpaceIdsBySeparationScheme(scheme).empty());
    EXPECT_EQ(m_Manager->GetAllSharedSpaceIds(), (Ids{a, b}));
}

TEST_F(SpaceSeparationManagerTest, ADeletedSpaceDisappearsFromAllSchemes)
{
    ElementId id;
    m_Document.Change([&] {
        id = Space::Create(m_Document.MakeInput(m_Document.AddRoom()))->GetElementId();
        for (const wchar_t* const scheme : {L"方案一", L"方案二"})
            m_Manager->UpdateDataAfterCreateSpaces(scheme, {{id, false}});
    });
    // Only the element is deleted. The manager has to notice by itself and drop the id from both
    // schemes and from the shared spaces.
    m_Document.Change([&] { m_Document->DeleteElement(id); });
    EXPECT_TRUE(m_Manager->GetAllSharedSpaceIds().empty());
    EXPECT_TRUE(m_Manager->GetAllVisibleSpaceIdsBySeparationScheme(L"方案一").empty());
    EXPECT_TRUE(m_Manager->GetAllVisibleSpaceIdsBySeparationScheme(L"方案二").empty());
    EXPECT_TRUE(UndoRedoUtils::Undo(m_Document));
    // The manager is fetched again after the undo instead of relying on the earlier pointer.
    m_Manager = ISpaceSeparationManager::Get(static_cast<IDocument*>(m_Document));
    EXPECT_EQ(m_Manager->GetAllVisibleSpaceIdsBySeparationScheme(L"方案二"), (Ids{id}));
}

TEST_F(SpaceSeparationManagerTest, AViewTellsItsScheme)
{
    IModelView* view = nullptr;
    m_Document.Change([&] { view = IModelView::Create(m_Document, IModelView::PlanViewType); });
    std::wstring scheme;
    // Writes the index to the view in a change of its own, then asks the manager, so the result
    // reflects what was committed.
    const auto choose = [&](int index) {
        const OwnerPtr<IParameter> parameter = view->GetElementParameters()->GetParameterByUid(GetParamDef_SpaceSeparationScheme()->GetUid());
        parameter->SetValueAsInt(index);
        m_Document.Change([&] { view->GetElementParameters()->SetParameter(parameter.get()); });
        return m_Manager->GetCurrentSeparationScheme(view, scheme);
    };
    EXPECT_TRUE(m_Manager->GetCurrentSeparationScheme(view, scheme));
    EXPECT_EQ(scheme, L"方案一");
    EXPECT_TRUE(choose(2));
    // Indexes count from zero, so 2 is the third scheme and 3 is already outside. When the call
    // fails, the text keeps its last valid value.
    EXPECT_FALSE(choose(3) || choose(-1));
    EXPECT_EQ(scheme, L"方案三");
}
