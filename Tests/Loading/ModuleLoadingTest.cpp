// The module as the host meets it: loaded, initialised, uninitialised and unloaded.
#include <algorithm>

#include <gtest/gtest.h>

#include "Host/AddinModule.h"
#include "TavoCommonData/TavoPerformanceTimer.h"
#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/Categories.h"
#include "ZundModel/IGenericElement.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using host::AddinModule;

namespace
{
    // Stands in for the document manager's event source and notes what is added and deleted.
    class RecordingManager : public IDocumentManager
    {
    public:
        // Records the handlers without ever calling them, so the tests see the order of
        // registration and nothing reacts to document events.
        class Source : public IDocumentEvent
        {
        public:
            std::wstring GetName() const override { return L""; }
            // The comma records the handler and then reports success.
            bool Add(WeakReferenceable* handler) override { return Added.push_back(handler), true; }
            bool Delete(WeakReferenceable* handler) override { return Deleted.push_back(handler), true; }
            std::vector<WeakReferenceable*> Added, Deleted;
        };
        // With HasSource false the manager exists but has no event source, which is a different
        // failure from having no manager at all.
        IDocumentEvent* GetDocumentEvent() override { return HasSource ? &Events : nullptr; }
        Source Events;
        bool HasSource = true;
    };

    class ModuleLoading : public testing::Test
    {
    protected:
        // Some tests install m_Manager, which dies with the fixture. Putting the former manager
        // back keeps the global pointer from outliving it.
        void TearDown() override { IDocumentManager::Set(m_pOwnManager); }

        // Counts exact matches of the whole message, not parts of it.
        size_t CountWarns(const std::wstring& message) const
        {
            return static_cast<size_t>(std::ranges::count(DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns(), message, &DebugWarn::Message));
        }

        // Read while the fixture is constructed, before a test body can install another manager.
        IDocumentManager* const m_pOwnManager = IDocumentManager::Get();
        RecordingManager m_Manager;
    };
} // namespace

TEST_F(ModuleLoading, TheFactoryStandsBeforeTheFirstClassAndGoesWithTheModule)
{
    auto* const library = NdbClassSchemaLibraryOfCode::GetInstance();
    bool isFirst = true;
    // The checks run inside the observer, at the moment a class schema is reported. The lambda
    // refers to the local isFirst, so the observer has to be taken away before the test returns.
    library->SetObserver([&](const NdbClassSchema& schema) {
        EXPECT_NE(tavo::TavoIModelFactory::m_pFactory, nullptr) << schema.GetModuleName().size();
        EXPECT_EQ(schema.GetModuleName(), L"TavoModel");
        EXPECT_EQ(schema.GetModuleGuid(), GuidUtils::FromString(L"{1B9C9242-D3FC-42F2-8609-3A4CA054F22E}"));
        isFirst = false;
    });
    {
        // The block ends the module's life before the last check, which expects the factory
        // pointer to be null again.
        const AddinModule module(MODULE_PATH);
        ASSERT_TRUE(module.IsLoaded()) << module.GetError();
        // Shows that the observer ran at least once; without it the checks inside could pass by
        // never being reached.
        EXPECT_FALSE(isFirst);
        // The message is evaluated only when the expectation fails, and then the list has a front
        // element.
        EXPECT_TRUE(AssertHelper::GetInstance()->GetAsserts().empty()) << AssertHelper::GetInstance()->GetAsserts().front().File;
    }
    library->SetObserver(nullptr);
    EXPECT_EQ(tavo::TavoIModelFactory::m_pFactory, nullptr);
}

TEST_F(ModuleLoading, ItCanBeLoadedAgainAndItsClassesAreGoneInBetween)
{
    // A schema counts if it belongs to the module and can create an object, so a schema left
    // behind that creates nothing isn't counted.
    const auto countClasses = [] {
        size_t count = 0;
        for (const NdbClassSchema* const schema : NdbClassSchemaLibraryOfCode::GetInstance()->GetClassSchemas())
            if (schema->GetModuleName() == L"TavoModel" && schema->CreateObject())
                ++count;
        return count;
    };
    // A reference, so size() at the end reads the state after the second load, while linkCount
    // keeps the number from the first. Links added twice would make the two differ.
    const auto& links = IImplementationUidTreeManager::Get()->GetLinks();
    size_t first = 0;
    size_t linkCount = 0;
    {
        const AddinModule module(MODULE_PATH);
        ASSERT_TRUE(module.IsLoaded()) << module.GetError();
        first = countClasses();
        linkCount = links.size();
        EXPECT_GT(first, 0u);
    }
    EXPECT_EQ(countClasses(), 0u);
    const AddinModule again(MODULE_PATH);
    EXPECT_EQ(countClasses(), first);
    EXPECT_EQ(links.size(), linkCount);
}

TEST_F(ModuleLoading, HandlersAreAddedInOrderAndDeletedInReverse)
{
    // Installed before Initialize, so that the handlers are registered with the recording source.
    IDocumentManager::Set(&m_Manager);
    AddinModule module(MODULE_PATH);
    ASSERT_TRUE(module.IsLoaded()) << module.GetError();
    module.Initialize();
    // A copy, because it is reversed below while the record itself must stay as it is.
    std::vector<WeakReferenceable*> added = m_Manager.Events.Added;
    EXPECT_FALSE(added.empty());
    module.UnInitialize();
    // Handlers added as A, B, C have to be deleted as C, B, A.
    std::ranges::reverse(added);
    EXPECT_EQ(m_Manager.Events.Deleted, added);

    // A second call must delete nothing more, and Initialize after it must add nothing. Both
    // records grow over the whole test, so unchanged sizes prove it.
    module.UnInitialize();
    module.Initialize(); // the list was emptied
    EXPECT_EQ(m_Manager.Events.Deleted.size(), added.size());
    EXPECT_EQ(m_Manager.Events.Added.size(), added.size());
}

TEST_F(ModuleLoading, WithoutManagerOrEventSourceNothingIsAddedAndOneWarningGiven)
{
    AddinModule module(MODULE_PATH);
    ASSERT_TRUE(module.IsLoaded()) << module.GetError();
    // Taken away after loading, so the warning comes from Initialize. The next step tries the
    // other failure: a manager without a source.
    IDocumentManager::Set(nullptr);
    module.Initialize();
    EXPECT_EQ(CountWarns(L"pDocumentManager==nullptr"), 1u);
    m_Manager.HasSource = false;
    IDocumentManager::Set(&m_Manager);
    module.UnInitialize(); // the list stays
    EXPECT_EQ(CountWarns(L"pDocEvent==nullptr"), 1u);
    m_Manager.HasSource = true;
    // The attempt without a source must have kept the handlers, or there would be nothing left to
    // delete now.
    module.UnInitialize();
    EXPECT_FALSE(m_Manager.Events.Deleted.empty());
}

TEST_F(ModuleLoading, SwitchesAndTimerTreesStandInTheirOrder)
{
    const AddinModule module(MODULE_PATH);
    ASSERT_TRUE(module.IsLoaded()) << module.GetError();
    std::vector<std::wstring> names;
    for (const DebugMode* const mode : DebugMode::GetAll())
    {
        names.push_back(mode->GetName());
        EXPECT_FALSE(mode->IsOn);
        // The timer group has to match the prefix exactly: UpdateNetworkShadow and
        // UpdateNetworkAll belong to it, CloseAutoConnectInUpdateNetwork merely contains the word.
        // The name was already pushed, so the message gives its position counted from 1.
        EXPECT_EQ(mode->GetGroup() == DebugModeGroup::Timer, mode->GetName().starts_with(L"UpdateNetwork")) << names.size();
    }
    // Comparing whole vectors fixes number and order together, so a new switch has to be entered
    // here at its place.
    EXPECT_EQ(names, (std::vector<std::wstring>{L"CheckDocumentConsistency", L"FamilyUpdate", L"GRepNodeIdTextShowEdgeInFine", L"GRepNodeIdTextShowFaceInFine",
                                                L"SimplifyConnectedFace", L"EnableShareModelViewGRepForMEPElements", L"PerformanceTest",
                                                L"CloseAutoConnectInUpdateNetwork", L"UpdateNetworkShadow", L"CloseNetworkUpdater", L"DealWithCrossFitting",
                                                L"CloseTavoCalculator", L"UpdateNetworkAll", L"ReportStandardCodeParameterDefiniton",
                                                L"DisableShareGRepForMEPElements"}));

    // Each key is a timer and its value the direct children in order. Children with children of
    // their own appear again as keys: UpdateNetworkAll leads to Adjust, then NetworkGraphRebuild,
    // then CreateFitting.
    const std::map<std::wstring, std::vector<std::wstring>> trees{
        {L"UpdateNetworkShadow", {L"InitGraph", L"InitGrepStyle", L"GenerateGraphicsMepInstance", L"GenerateGraphicsMepCurve"}},
        {L"UpdateNetworkAll", {L"Update", L"Adjust", L"Regenerate"}},
        {L"Update", {L"UpdateInit1", L"UpdateInit2", L"RealUpdate"}},
        {L"Adjust", {L"NetworkGraphInit", L"NetworkGraphAdjust", L"NetworkGraphRebuild"}},
        {L"NetworkGraphRebuild", {L"Disconnect", L"CreateCurve", L"CreateFitting", L"DeleteElements"}},
        {L"CreateFitting", {L"CreateTransition", L"CreateElbow", L"CreateTee", L"CreateCross"}},
    };
    for (const auto& [name, expected] : trees)
    {
        const auto* const timer = ruk::TavoPerformanceTimer::Find(name);
        // Stops the test here, since the pointer is used next.
        ASSERT_NE(timer, nullptr);
        std::vector<std::wstring> subtimers;
        for (const auto* const subtimer : timer->GetSubtimers())
            subtimers.push_back(subtimer->GetName());
        EXPECT_EQ(subtimers, expected);
    }
}

TEST_F(ModuleLoading, AProjectKeepsItsLatestFiftyUndoStepsAndForgetsItsServicesWhenItCloses)
{
    AddinModule module(MODULE_PATH);
    ASSERT_TRUE(module.IsLoaded()) << module.GetError();
    module.Initialize();
    IDocument* const document = IDocumentManager::Get()->NewDocument(false);
    // Two steps more than are kept: 0 to 51 are committed, 2 to 51 should remain, and the newest,
    // 51, comes first.
    for (int i = 0; i < 52; ++i)
    {
        const auto transaction = IUserTransaction::Create(document, L"type " + std::to_wstring(i), false);
        IGenericType::Create(document, L"type");
        transaction->Commit();
    }
    const auto briefs = UndoRedoUtils::GetUndoEntityBriefs(document);
    ASSERT_EQ(briefs.size(), 50u);
    EXPECT_EQ(briefs.front().Name, L"type 51");

    std::vector<ElementId> created, deleted, changed;
    // Created outside a user transaction, so no commit follows and the element is still listed as
    // a current change when asked for.
    const ElementId id = IGenericType::Create(document, L"outside")->GetElementId();
    tavo::TavoIModelFactory::Get()->GetChangedElementIdsInCurrentUserTransaction(document, &created, &deleted, &changed);
    EXPECT_EQ(created, std::vector<ElementId>{id}); // those of the transactions before are forgotten
    // Emptied so that an id from the first query can't be mistaken for a result of the second.
    created.clear();
    UndoRedoUtils::Undo(document);
    tavo::TavoIModelFactory::Get()->GetChangedElementIdsInCurrentUserTransaction(document, &created, &deleted, &changed);
    EXPECT_TRUE(created.empty() && deleted.empty() && changed.empty());
    IDocumentManager::Get()->CloseDocument(document);
    module.UnInitialize();
    // Both counts are unsigned, so a sum of 0 means that neither warning was given.
    EXPECT_EQ(CountWarns(L"文档没有EndOfProcessor?") + CountWarns(L"数据不存在?"), 0u);
}

TEST_F(ModuleLoading, ADocumentMayCloseAfterTheModuleWasUninitialised)
{
    AddinModule module(MODULE_PATH);
    ASSERT_TRUE(module.IsLoaded()) << module.GetError();
    module.Initialize();
    IDocument* const document = IDocumentManager::Get()->NewDocument(false);
    // The document is still open here, unlike in the test above; a commit and the closing have to
    // work without the module's handlers.
    module.UnInitialize();
    EXPECT_TRUE(IUserTransaction::Create(document, L"", false)->Commit());
    IDocumentManager::Get()->CloseDocument(document);
    EXPECT_EQ(tavo::TavoIModelFactory::Get()->GetMepNetworkUpdater(document), nullptr);
    module.Unload();
}
