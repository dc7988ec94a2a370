/*
 * Checks the callbacks through which independent tags ask about their targets: which ids to watch,
 * where a curve runs, how a value reads with its unit and which text a choice has. The fixture is
 * itself a document with pipes, so most tests pass *this as the document, while the room test
 * builds its own. All of them reach the callbacks through one static factory pointer. The last
 * test registers a display under a key and puts null in its place at the end.
 */
#include "IndependentTag/IIndependentTagTargetElementCustomizeManager.h"

#include "Support/Near.h"
#include "Support/PipeDocument.h"
#include "Support/SpaceDocument.h"
#include "TavoModelInterface/IParameterDisplayManager.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/Units.h"

using namespace zund;
using namespace tavo;

namespace
{
    class TagCallbackTest : public testing::Test, protected sample::PipeDocument
    {
    protected:
        // Dereferenced while the fixture is built, so the factory pointer has to be set before a
        // test starts.
        tag::IIndependentTagTargetElementCustomizeManager& m_Callbacks = *tag::IIndependentTagTargetElementCustomizeManager::m_pFactory;
    };

    // "2" reads as "two".
    class Numbers final : public IParameterValueList, public IParameterDisplayDropdownList
    {
    public:
        void* QueryObject(const char* classType) const override { return IParameterDisplayDropdownList::QueryObject(classType); }
        std::wstring GetDisplayString(IDocument*, const std::wstring& value, std::vector<std::wstring>&) const override { return value == L"2" ? L"two" : L""; }
        // The object is its own value list, so one registration serves both interfaces and the
        // list lives as long as the display.
        const IParameterValueList* GetValueList() const override { return this; }
    };
} // namespace

TEST_F(TagCallbackTest, TellsOfAPipeWhatItsTagsDependOn)
{
    const Pipe* const pipe = AddPipe({0, 0, 0}, {3000, 0, 0});
    const ElementId id = pipe->GetElementId();
    const IElementPositionPoints* const points = pipe->GetElement()->GetElementPositionPoints();
    // Vectors compare in order, so the ids must come as the pipe's own parameters, its start, its
    // end and then its system.
    EXPECT_EQ(m_Callbacks.ReportIndependentParameterUpdateRdId(*this, id),
              (std::vector{pipe->GetIndependentParameterUpdateRdId(), points->GetControlPointRdId(0), points->GetControlPointRdId(1),
                           pipe->GetMepSystemChangeRdId()}));
    EXPECT_TRUE(m_Callbacks.ReportIndependentParameterUpdateRdId(*this, LevelId).empty());
    // Stops the test here if the count is wrong, because the next line reads index 1.
    ASSERT_EQ(m_Callbacks.GetCurveElementLocationPoints(*this, id).size(), 2u);
    EXPECT_TRUE(IsNear(m_Callbacks.GetCurveElementLocationPoints(*this, id)[1], {3000, 0, 0}));
    EXPECT_EQ(m_Callbacks.GetIMepCurveSize(pipe->GetElement(), true), 100);
    EXPECT_EQ(m_Callbacks.GetIMepCurveSize(pipe->GetElement(), false), 0);
    EXPECT_FALSE(m_Callbacks.IsElementWire(pipe->GetElement()));
    EXPECT_FALSE(m_Callbacks.IsAirTerminal(pipe->GetElement()));
}

TEST_F(TagCallbackTest, TagsOfARoomFollowItsArea)
{
    const sample::SpaceDocument document;
    const Space* space = nullptr;
    document.Change([&] { space = Space::Create(document.MakeInput(document.AddRoom())); });
    EXPECT_EQ(m_Callbacks.ReportIndependentParameterUpdateRdId(document, space->GetElementId()),
              (std::vector{space->GetIndependentParameterUpdateRdId(), space->GetElement()->GetElementModelShape()->GetGraphicsShapeRdId()}));
}

TEST_F(TagCallbackTest, WritesValuesInTheWantedUnit)
{
    tag::TagValueUnitFormat format;
    format.UnitType = GetUnitUid_TavoLength();
    format.UnitIndex = static_cast<int32_t>(LengthUnit::Millimetre);
    format.Precision = 1;
    format.IsUsePlusSign = true;
    const UniIdentity height = GetParamDef_CenterHeightParameter()->GetUid(), length = GetParamDef_LengthParameter()->GetUid();
    // With the plus sign switched on, a zero height gets one but a zero length doesn't; a length
    // of 1200 does.
    EXPECT_EQ(m_Callbacks.GetValueWithUnit(*this, 0, format, height), L"+0 mm");
    EXPECT_EQ(m_Callbacks.GetValueWithUnit(*this, 0, format, length), L"0 mm");
    EXPECT_EQ(m_Callbacks.GetValueWithUnit(*this, 1200, format, length), L"+1200 mm");
    // The format is made from an empty identity here, so the number comes back without unit or
    // sign.
    EXPECT_EQ(m_Callbacks.GetValueWithUnit(*this, 1.5, UniIdentity(), length), L"1.5");
}

TEST_F(TagCallbackTest, ReadsChoicesByTheirText)
{
    const UniIdentity key(GuidUtils::FromName("TagCallbackTest"));
    bool isDropDownList = false;
    // Nothing is registered under the key yet: the text is empty and the flag stays false.
    EXPECT_EQ(m_Callbacks.GetParameterDropDownListDisplayString(*this, key, L"2", isDropDownList), L"");
    EXPECT_FALSE(isDropDownList);
    IParameterDisplayManager::Get(*this)->SetParameterDisplay(key, std::make_unique<Numbers>());
    EXPECT_EQ(m_Callbacks.GetParameterDropDownListDisplayString(*this, key, L"2", isDropDownList), L"two");
    EXPECT_TRUE(isDropDownList);
    IParameterDisplayManager::Get(*this)->SetParameterDisplay(key, nullptr);
}
