/*
 * Checks what opening a project does to a document whose list of upgrade steps is empty. Each test
 * builds elements in a sample network and sets them back to an older state by deleting, blanking
 * or spoiling data in transactions. OpenAsOld then empties the list, saves and opens the document,
 * and the test looks up the opened copy by element ids taken before the save. The network stays
 * untouched by the upgrade, so ids and expected values can still be read from it while the opened
 * document is examined.
 */
#include <gtest/gtest.h>

#include "Support/DeviceNetwork.h"
#include "TavoModelInterface/ICableTraySystem.h"
#include "TavoModelInterface/IMepSpaceFunctionManager.h"
#include "TavoModelInterface/IMepViewUnderlayManager.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/ISpaceSeparationManager.h"
#include "TavoModelInterface/ITimeAssignManager.h"
#include "TavoModelInterface/IUnitConverterManager.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/DocumentSettings.h"

using namespace zund;
using namespace tavo;

namespace
{
    class UpgradeSystemsTest : public testing::Test
    {
    protected:
        // The document as one that has had no step, opened.
        void OpenAsOld()
        {
            // The list has to be emptied before the save, because the opened document sees only
            // what was written. With the steps still listed, they would count as done.
            m_Network->GetSettings().GetUpgradeStepsHad().clear();
            // The opened document goes into a member rather than a return value, since the ASSERT
            // below needs a function that returns void.
            m_Opened = std::make_unique<ProjectDocument>(ProjectDocument::SaveAndOpen(m_Network));
            ASSERT_TRUE(static_cast<IDocument*>(*m_Opened));
        }

        sample::DeviceNetwork m_Network;
        // Declared after the network, so it is destroyed before it.
        std::unique_ptr<ProjectDocument> m_Opened;
    };
} // namespace

TEST_F(UpgradeSystemsTest, MissingManagersAreAddedAndSettingsStay)
{
    m_Network.Change([&] {
        // Deleting the manager gives a document from before there was one.
        m_Network->DeleteElement(ISpaceSeparationManager::Get(m_Network)->GetElementId());
        IUnitConverterManager* const units = IUnitConverterManager::Get(m_Network);
        // Both converters get the same 0.5, but they fare differently: the length keeps it as a
        // setting of the user, while the consumption power is set to 0.01 by the upgrade.
        units->GetUnitConverterFW(GetUnitUid_TavoLength())->SetPrecision(0.5);
        units->GetUnitConverterFW(GetUnitUid_TavoConsumptionPower())->SetPrecision(0.5);
        EXPECT_TRUE(units->DeleteUnitConverter(GetUnitUid_TavoApparentPower()));
    });
    // Without this check the test could pass although nothing had been deleted, and so nothing
    // added.
    ASSERT_FALSE(ISpaceSeparationManager::Get(m_Network));

    OpenAsOld();
    IDocument* const opened = *m_Opened;
    EXPECT_TRUE(ISpaceSeparationManager::Get(opened));
    EXPECT_TRUE(ITimeAssignManager::Get(opened));
    EXPECT_TRUE(IMepSpaceFunctionManager::Get(opened));
    EXPECT_TRUE(IMepViewUnderlayManager::Get(opened));
    const IUnitConverterManager* const units = IUnitConverterManager::Get(opened);
    EXPECT_EQ(units->GetUnitConverter(GetUnitUid_TavoLength())->GetPrecision(), 0.5);
    EXPECT_EQ(units->GetUnitConverter(GetUnitUid_TavoConsumptionPower())->GetPrecision(), 0.01);
    // The converter deleted above is back, while the one for length beside it was not replaced by
    // a fresh one.
    EXPECT_TRUE(units->HasUnitConverter(GetUnitUid_TavoApparentPower()));
}

TEST_F(UpgradeSystemsTest, SystemsHoldNoStrangersAndKnowDisciplineAndCode)
{
    Pipe* const pipe = m_Network.AddPipe({}, {3000, 0, 0});
    Pipe* const stranger = m_Network.AddPipe({0, 1000, 0}, {3000, 1000, 0});
    Pipe* const without = m_Network.AddPipe({0, 2000, 0}, {3000, 2000, 0}); // a system of its own: stops nothing
    // The system properly holds just this one pipe; the two others are pushed into its set further
    // down.
    const ElementId typeId = m_Network.AddSystemType(L"Supply"), systemId = m_Network.AddSystem(typeId, {pipe});
    m_Network.AddSystem(m_Network.AddSystemType(L"Return"), {stranger});
    std::vector<ElementId> electrical;
    ElementId traySystemId;
    m_Network.Change([&] {
        ICableTraySystem* const traySystem = ICableTraySystem::Create({.Document = m_Network, .SystemTypeId = {}});
        // The tray system needs a member to outlast the transaction.
        traySystem->GetElementIdsFW().insert(without->GetElementId()); // an empty one goes
        traySystemId = traySystem->GetElementId();
        // Taking the copy strategy away imitates a system stored without one; after opening, both
        // systems must have one again.
        m_Network->GetElement(traySystemId)->SetElementCopyStrategyComponent(nullptr);
        // Written straight into the set, so the pipes themselves are not told. One of them is a
        // member of the Return system and the other is not, which decides who may stay.
        m_Network.GetSystem(systemId)->GetElementIdsFW().insert({without->GetElementId(), stranger->GetElementId()});
        m_Network->GetElement(systemId)->SetElementCopyStrategyComponent(nullptr);
        // Overwrites the discipline with 0, so that Piping after opening can come only from the
        // upgrade.
        m_Network->GetElement(typeId)->GetAttributes()->SetInt(TavoElementAttributeKey::DisciplineOfMepSystemType, 0);
        // Both types start with the code "old". The first name is matched as a whole and gets ZM;
        // the second has one more character and keeps its code.
        for (const wchar_t* const name : {L"照明", L"照明2"})
            electrical.push_back(IWireAndConduitSystemType::Create({m_Network, MEPSystemClassification::Lighting, name, {}, L"old"})->GetElementId());
    });

    OpenAsOld();
    const IElement* const system = (*m_Opened)->GetElement(systemId);
    // Of the three ids in the set, the stranger is gone, as it belongs to Return.
    EXPECT_EQ(TavoAndZundElementConverter::ToMepSystem(system)->GetElementIds(), (std::set{pipe->GetElementId(), without->GetElementId()}));
    EXPECT_TRUE(system->GetElementCopyStrategyComponent());
    EXPECT_TRUE((*m_Opened)->GetElement(traySystemId)->GetElementCopyStrategyComponent());
    const auto getType = [&](const ElementId& id) { return TavoAndZundElementConverter::ToMepSystemType((*m_Opened)->GetElement(id)); };
    EXPECT_EQ(getType(typeId)->GetMepDiscipline(), MEPDisciplineId::Piping);
    EXPECT_EQ(getType(electrical[0])->GetSystemCode(), L"ZM");
    EXPECT_EQ(getType(electrical[1])->GetSystemCode(), L"old");
}

TEST_F(UpgradeSystemsTest, ElementsCarryTheMarkOfTheirKind)
{
    const Pipe* const pipe = m_Network.AddPipe({}, {3000, 0, 0});
    // One element of each kind: pipe, fitting and device here, and the insulation of the pipe in
    // the next transaction.
    std::vector<ElementId> ids{pipe->GetElementId(), m_Network.AddFitting(FittingPartType::Elbow, {0, 5000, 0})->GetElementId(),
                               m_Network.AddDevice(host::Device::Radiator, {5000, 5000, 0})->GetElementId()};
    m_Network.Change([&] {
        ids.push_back(IPipeInsulation::Create({m_Network, pipe->GetElementId(), {}, 30, TavoCategoryUniIdentities::BICU_PIPE_INSULATION, {}})->GetElementId());
    });
    std::vector<UniIdentity> marks;
    m_Network.Change([&] {
        for (const ElementId& id : ids)
        {
            IElementBasicInformation* const information = m_Network->GetElement(id)->GetBasicInformation();
            // The mark is read before it is blanked, and pushed in the order of the ids, so that
            // marks[i] belongs to ids[i] in the loop at the end.
            marks.push_back(information->GetImplementationUid());
            information->SetImplementationUid({});
        }
    });

    OpenAsOld();
    for (size_t i = 0; i < ids.size(); ++i)
        EXPECT_EQ((*m_Opened)->GetElement(ids[i])->GetBasicInformation()->GetImplementationUid(), marks[i]) << i;
}
