// A conduit from its drawing to its storing.
#include <gtest/gtest.h>

#include <limits>

#include "Support/ConduitDocument.h"
#include "Support/Near.h"
#include "TavoModelInterface/IConduitSizeSettings.h"
#include "TavoModelInterface/IConduitType.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Sizes that must be refused wherever a diameter is taken. The first two are finite and the
    // last two are not, and the test of the panel expects a different message for each kind.
    constexpr double NoSizes[] = {0, -5, std::numeric_limits<double>::infinity(), std::numeric_limits<double>::quiet_NaN()};

    // gtest builds a new fixture for each test, so each starts with a document of its own. The
    // helpers reach parameters through the owner element rather than through the conduit's own
    // getters, so a test that mixes both also checks that the two agree.
    class ConduitTest : public testing::Test
    {
    protected:
        static Box3d GetBox(const IGraphicsElementShape& shape)
        {
            Box3d box;
            shape.GetBox(box);
            return box;
        }
        // The parameter is fetched anew at each call, so a number read after a change is never one
        // kept from before it. The definition must be one that the element has, because the
        // callers use the result without a check.
        static OwnerPtr<IParameter> GetParameter(const Conduit& conduit, const IParameterDefinition* definition)
        {
            return conduit.GetOwnerElement()->GetElementParameters()->GetParameterByUid(definition->GetUid());
        }
        static double GetNumber(const Conduit& conduit, const IParameterDefinition* definition)
        {
            return GetParameter(conduit, definition)->GetValueAsDouble();
        }
        // Does the whole write in one Change, so that a single Undo takes it back. The answer
        // leaves the lambda through isWritten, and a refusal is reported by it and not by a
        // failure here, which lets tests expect either outcome.
        template <class Value>
        bool Write(Conduit& conduit, const IParameterDefinition* definition, const Value& value, std::wstring* error = nullptr)
        {
            bool isWritten = false;
            m_Document.Change([&] {
                const OwnerPtr<IParameter> parameter = GetParameter(conduit, definition);
                WriteValueInto(*parameter, value);
                // Setting the value has only altered the parameter object; the element takes or
                // refuses it here. The reason for a refusal goes to the string, if the caller gave
                // one.
                isWritten = conduit.GetOwnerElement()->GetElementParameters()->SetParameter(parameter.get(), error);
            });
            return isWritten;
        }

        sample::ConduitDocument m_Document;
    };
} // namespace

TEST_F(ConduitTest, EqualConduitsShareOneCylinder)
{
    // Gives the id of the element that holds the shared shape, or an invalid id if the shape is no
    // reference. Two shapes that share nothing would therefore compare as equal, which is why
    // validity is checked before equality below.
    const auto getShared = [](const Conduit& conduit) {
        const auto* const reference = MepGrepUtils::GetGRepReference(conduit.GetGraphicsElementShape());
        return reference ? reference->GetHolderElementId() : ElementId();
    };
    const Conduit& level = *m_Document.AddConduit({0, 0, 1000}, {2000, 0, 1000});
    const Conduit& upright = *m_Document.AddConduit({500, 0, 0}, {500, 0, 2000});
    const Pipe& pipe = *m_Document.AddPipe({0, 900, 0}, {2000, 900, 0}, 25);
    // The box follows the nominal diameter of 25: 1000 - 12.5 = 987.5 and 1000 + 12.5 = 1012.5.
    // The outer diameter of 26 would give 987 and 1013, outside the tolerance of 0.1.
    EXPECT_TRUE(IsNear(GetBox(*level.GetGraphicsElementShape()), Box3d({0, -12.5, 987.5}, {2000, 12.5, 1012.5}), 0.1));
    EXPECT_TRUE(getShared(level).IsValid());
    // Both conduits are 2000 long and equally thick, so only place and direction differ, and these
    // must not lead to a second cylinder.
    EXPECT_EQ(getShared(level), getShared(upright));
    // The pipe has the same length and is given 25 as well, yet it must have a holder of its own.
    EXPECT_NE(getShared(level), MepGrepUtils::GetGRepReference(pipe.GetGraphicsElementShape())->GetHolderElementId());
}

TEST_F(ConduitTest, AFailedCreationLeavesNothing)
{
    // Counted before the first attempt and again after the change has ended, so an element that
    // was added and then refused would show as a difference.
    const size_t count = m_Document->GetAllElements().size();
    EXPECT_FALSE(Conduit::Create(ConduitInput()));
    m_Document.Change([&] {
        // Start and end are the same point, so the conduit would have no length.
        EXPECT_FALSE(Conduit::Create(m_Document.MakeConduit({1, 2, 3}, {1, 2, 3})));
        for (const double diameter : NoSizes)
            EXPECT_FALSE(Conduit::Create(m_Document.MakeConduit({0, 0, 0}, {2000, 0, 0}, diameter)));
        // Points and diameter are good here, which leaves the type as the only reason for a
        // refusal.
        ConduitInput input = m_Document.MakeConduit({0, 0, 0}, {2000, 0, 0});
        // One id leads to nothing, the other to a type that exists but belongs to pipes.
        for (const ElementId& typeId : {ElementId(), m_Document.PipeTypeId})
        {
            input.TypeId = typeId;
            EXPECT_FALSE(Conduit::Create(input));
        }
    });
    EXPECT_EQ(m_Document->GetAllElements().size(), count);
}

TEST_F(ConduitTest, HasTheDiametersOfItsStandard)
{
    Conduit& conduit = *m_Document.AddConduit({0, 0, 0}, {2000, 0, 0});
    // Nominal, inside and outer diameter in this order, read anew at each call. The conduit itself
    // is not touched after it gets its 80, so later differences come from the size settings alone.
    const auto getDiameters = [&] {
        return std::vector{GetNumber(conduit, GetParamDef_ConduitSpecListParameter()), GetNumber(conduit, GetParamDef_InsideDiameterParameter()),
                           GetNumber(conduit, GetParamDef_OuterDiameterParameter())};
    };
    EXPECT_EQ(getDiameters(), (std::vector<double>{25, 24, 26}));
    // The standard has no entry for 80 yet. The size is accepted all the same, and inside and
    // outer diameter fall back to the nominal one.
    m_Document.Change([&] { conduit.SetDiameter(80); });
    EXPECT_EQ(getDiameters(), (std::vector<double>{80, 80, 80})) << "not in this standard";
    IConduitSizeSettings& sizes = *IConduitSizeSettings::GetConduitSizeSettings(m_Document);
    // The new entry brings an inside diameter of 76 and an outer one of 84, and the conduit that
    // is already drawn must show them without being edited.
    m_Document.Change([&] { EXPECT_TRUE(sizes.AddConduitSize(L"SC", IConduitSize::Create({80, 76, 84, 160}))); });
    EXPECT_EQ(getDiameters(), (std::vector<double>{80, 76, 84}));
    // With the whole standard gone the conduit keeps its 80 and falls back as before, instead of
    // keeping 76 and 84.
    m_Document.Change([&] { EXPECT_TRUE(sizes.DeleteConduitStandardType(L"SC")); });
    EXPECT_EQ(getDiameters(), (std::vector<double>{80, 80, 80}));
}

TEST_F(ConduitTest, EditsInThePanelChangeItOrSayWhyNot)
{
    Conduit& conduit = *m_Document.AddConduit({0, 0, 1000}, {4000, 0, 1000});
    // The size comes before the height, because half of it goes into the axis: a bottom at 2000
    // puts the axis at 2000 + 35 / 2 = 2017.5. With the former 25 it would be 2012.5.
    EXPECT_TRUE(Write(conduit, GetParamDef_ConduitSpecListParameter(), 35.0));
    EXPECT_TRUE(Write(conduit, GetParamDef_BottomHeightParameter(), 2000.0));
    EXPECT_TRUE(IsNear(conduit.GetEndPoint(), Vector3d(4000, 0, 2017.5), 0.1));
    std::wstring error;
    for (const double diameter : NoSizes)
    {
        EXPECT_FALSE(Write(conduit, GetParamDef_NominalDiameterParameter(), diameter, &error));
        // 0 and -5 are finite and get the message about the diameter; infinity and NaN get the one
        // about an invalid value.
        EXPECT_EQ(error, std::isfinite(diameter) ? L"直径不能小于0" : L"参数值无效");
    }
    // Four refused writes have left the 35 that was written through the other parameter, so both
    // parameters stand for the same diameter.
    EXPECT_EQ(conduit.GetDiameter(), 35);
    EXPECT_EQ(GetParameter(conduit, GetParamDef_ConduitTypeParameter())->GetValueAsString(), L"Steel conduit");

    EXPECT_TRUE(Write(conduit, GetParamDef_LayingModeParameter(), 3));
    EXPECT_EQ(static_cast<int>(conduit.GetLayingMode()), 3);
    // Takes back the laying mode alone, since each Write is a step of its own. The size and height
    // written earlier remain, and the last check of this test builds on them.
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(conduit.GetLayingMode(), LayingMode::Default);

    ElementId upperId;
    // The level gets its own change and exists before its id is written.
    m_Document.Change([&] { upperId = ruk::ILevel::Create(m_Document, L"2F", 3000)->GetElementId(); });
    EXPECT_TRUE(Write(conduit, GetParamDef_ReferenceLevelParameter(), upperId));
    // The height above the level is kept, so the conduit rises with it: 2017.5 + 3000 = 5017.5.
    EXPECT_TRUE(IsNear(conduit.GetStartPoint(), Vector3d(0, 0, 5017.5), 0.1));
}

TEST_F(ConduitTest, ARiserIsACircleInPlans)
{
    const Conduit& riser = *m_Document.AddConduit({500, 0, 0}, {500, 0, 2000});
    const Conduit& level = *m_Document.AddConduit({0, 900, 0}, {2000, 900, 0});
    IModelView* const plan = m_Document.AddPlan();
    // Each pair is a detail level and the width expected of the symbol in the plan. The conduit is
    // 25 thick, so the symbol is not drawn at its true size.
    for (const auto& [detailLevel, size] : {std::pair(0, 100.0), std::pair(1, 100.0), std::pair(2, 50.0)}) // at fine detail with a cross
    {
        m_Document.Change([&] { plan->SetDetailLevel(detailLevel); });
        // The symbol depends on the detail level, so the shapes are updated after each change of
        // it and before they are read. Both conduits are passed, so the missing symbol of the
        // level one is a decision and not an omission.
        plan->UpdateViewSpecificShapes({riser.GetElementId(), level.GetElementId()});
        const IGraphicsElementShape* const symbol = plan->GetElementViewSpecificShape(riser.GetElementId());
        ASSERT_TRUE(symbol);
        const Box3d box = GetBox(*symbol);
        // Only the extent in x and y is compared, not the place of the symbol.
        EXPECT_TRUE(IsNear((box.GetMaxPoint() - box.GetMinPoint()).Vec2d(), Vector2d(size, size), 0.1)) << detailLevel;
        EXPECT_FALSE(plan->GetElementViewSpecificShape(level.GetElementId()));
    }
}

TEST_F(ConduitTest, KeepsItsConnectorsOnItsAxis)
{
    Conduit& conduit = *m_Document.AddConduit({0, 0, 0}, {2000, 0, 0});
    m_Document.Change([&] {
        // The point lies 70 beside the axis and must be put on it, at (500, 0, 0). The two ends
        // have the ids 0 and 1, so the first added connector gets 2.
        const IConnector* const added = conduit.AddCurveConnector({500, 70, 0});
        // Leaves only the lambda if it fails; Change and the rest of the test still go on.
        ASSERT_TRUE(added);
        EXPECT_EQ(added->GetConnectorId(), 2);
        EXPECT_TRUE(IsNear(added->GetCoordinate().GetOrigin(), Vector3d(500, 0, 0)));
        // Moves the element, not the connector. The same connector must then report the new place,
        // 300 further in y.
        conduit.GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 300, 0}));
        EXPECT_TRUE(IsNear(added->GetCoordinate().GetOrigin(), Vector3d(500, 300, 0)));
        EXPECT_TRUE(conduit.RemoveCurveConnector(2));
        // Connector 1 is an end of the conduit, and ends cannot be removed.
        EXPECT_FALSE(conduit.RemoveCurveConnector(1));
        // Number 2 has become free but is not given again, so an id kept elsewhere cannot come to
        // mean another connector.
        EXPECT_EQ(conduit.AddCurveConnector({500, 0, 0})->GetConnectorId(), 3);
    });
}

TEST_F(ConduitTest, ShowsTheSystemThatItBelongsTo)
{
    Conduit& conduit = *m_Document.AddConduit({0, 0, 0}, {2000, 0, 0});
    // Asks at each call, so the same lambda shows the code with the system, without it and after
    // the undo.
    const auto getCode = [&] { return GetParameter(conduit, GetParamDef_SystemCodeParameter())->GetValueAsString(); };
    IWireAndConduitSystemType* type = nullptr;
    IWireAndConduitSystem* system = nullptr;
    // The order matters: the system is created with the id of its type, and the connector can join
    // only a system that exists.
    m_Document.Change([&] {
        type = IWireAndConduitSystemType::Create({m_Document, MEPSystemClassification::Lighting, L"Lighting", {}, L"ZM"});
        system = IWireAndConduitSystem::Create({m_Document, OrdinaryElement, type->GetElementId()});
        system->Add(GetConnector(&conduit, 0));
    });
    EXPECT_EQ(getCode(), L"ZM");
    EXPECT_EQ(GetParameter(conduit, GetParamDef_SystemTypeValueListParameter())->GetValueAsElementId(), type->GetElementId());
    // Only the system is deleted, yet the conduit must lose its membership and its code in the
    // same step, because one Undo has to bring both back.
    m_Document.Change([&] { m_Document->DeleteElement(system->GetElementId()); });
    EXPECT_FALSE(conduit.GetMepSystemId().IsValid());
    EXPECT_EQ(getCode(), L"");
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(getCode(), L"ZM");
}

TEST_F(ConduitTest, ATypeShowsAndChangesItsFittings)
{
    IElement& type = *m_Document->GetElement(m_Document.ConduitTypeId);
    using Shape = FittingPartType;
    for (const auto& [definition, shape] :
         {std::pair(GetParamDef_BendTypeParameter(), Shape::Elbow), std::pair(GetParamDef_TeeTypeParameter(), Shape::Tee),
          std::pair(GetParamDef_CrossTypeParameter(), Shape::Cross), std::pair(GetParamDef_TransitionTypeParameter(), Shape::Transition)})
    {
        const OwnerPtr<IParameter> parameter = type.GetElementParameters()->GetParameterByUid(definition->GetUid());
        ASSERT_TRUE(parameter);
        // The parameter starts with the fitting type that the document has for this shape.
        EXPECT_EQ(parameter->GetValueAsElementId(), m_Document.ConduitFittingTypes.at(shape));
        m_Document.Change([&] {
            // Offers the fitting types of all shapes to the parameter of one shape; only the
            // matching one may be taken. That one equals the value already held, so the type
            // enters the next round unchanged.
            for (const auto& [otherShape, id] : m_Document.ConduitFittingTypes)
            {
                parameter->SetValueAsElementId(id);
                EXPECT_EQ(type.GetElementParameters()->SetParameter(parameter.get(), nullptr), otherShape == shape) << static_cast<int>(otherShape);
            }
        });
    }
}

TEST(ConduitVersionsTest, OpenFromTheFirstOne)
{
    // A record of version 1 built by hand, with the diameter as its only property. Loading it as
    // version 1 sends it through the upgrade, and no document is needed.
    NdbObjectMemoryModelGroupNode node;
    node.Class = Conduit::GetClassId();
    node.Version = 1;
    node.SetProperty(L"Diameter", NdbValue(35.0));
    const OwnerPtr<NdbObject> object = NdbUpgradeManager::GetInstance()->LoadObject(Conduit::GetClassId(), 1, node);
    ASSERT_TRUE(object);
    // The cast is unchecked and holds because the object was loaded by the class id of Conduit.
    EXPECT_EQ(static_cast<const Conduit&>(*object).GetDiameter(), 35);
    // The record says nothing about this value, so it must come out as the default of its type.
    EXPECT_EQ(static_cast<const Conduit&>(*object).GetCurveSimplifyEnum(), MepCurveSimplifyEnum());
}
