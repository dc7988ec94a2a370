/*
 * Checks that a family's definition drives its instances: parameters go in, and graphics and
 * connectors come out on regeneration. MakeValve describes a valve as one line whose end is
 * (Length, Width, height), so the end point alone shows which values were used. The fixture
 * registers that definition, loads the family, creates an instance and regenerates once; tests
 * then change parameters, type, position or definition and compare the end points again. Undo,
 * reloading and deletion are covered as well.
 */
#include "ZundModel/Family.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "Platform/ZundModel/Pole.h"
#include "QoFamilyService/MepConnectorData.h"
#include "Support/Near.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Categories.h"
#include "ZundModel/Copying.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tests
{
    // Notes how many connectors the instance has.
    class NotingProcessor : public NdbObjectSchematic, public IInstanceUpdateCustomProcessor
    {
        ZUND_PERSISTED(tests::NotingProcessor, zund::NdbObjectSchematic, "36F0B8D5-91C4-4E7A-A2B8-C05D7E6F1394", zund::IInstanceUpdateCustomProcessor)

    public:
        // Static, because the processor itself is handed over to the instance. It is shared by the
        // whole run, so a test has to clear it before counting.
        static inline std::vector<int> ConnectorCounts;
        bool IsPostProcessNeeded() const override { return true; }
        bool PostProcess(IInstance* instance) override
        {
            const auto output = instance->GetElementParameters()->GetParameterByUid(GetParamDef_OutputCustomDataBuiltInParameter()->GetUid());
            const auto* const connectors = ObjectCast<IMEPConnectorCustomDatas>(output->GetParameterValueStorage());
            // -1 is noted when the output parameter holds no connector data, which keeps that case
            // apart from an empty collection.
            ConnectorCounts.push_back(connectors ? connectors->GetCount() : -1);
            return true;
        }
    };
} // namespace tests
ZUND_REGISTER_CLASS(tests::NotingProcessor)

namespace
{
    using tests::NotingProcessor;

    // Calling this again with the same name is how the tests address an existing parameter, as the
    // uid is derived from the name. Characters are narrowed one by one, so names have to be plain
    // ASCII. The definition is created as Double whatever type is passed; type affects only the
    // storage of this one parameter.
    OwnerPtr<IParameter> MakeNumber(const wchar_t* name, double value, ParameterStorageType type = ParameterStorageType::Double)
    {
        const std::wstring text(name);
        const UniIdentity uid(GuidUtils::FromName(std::string(text.begin(), text.end())));
        IParameterDefinition::Create(uid, name, L"Dimensions", ParameterStorageType::Double);
        auto parameter = IParameter::CreateParameter(nullptr, type, {}, uid, ParameterProcessType::Type3);
        parameter->SetValueAsDouble(value);
        return parameter;
    }
    double GetNumber(const IElement& element, const wchar_t* name)
    {
        // Makes a throwaway parameter just to get the uid that belongs to the name.
        const auto parameter = element.GetElementParameters()->GetParameterByUid(MakeNumber(name, 0)->GetParameterDefinitionUid());
        return parameter ? parameter->GetValueAsDouble() : -1;
    }

    // A valve from the origin to (length, width, 0), with a connector at its end; none without length.
    FamilyDefinition MakeValve(double height = 0.0)
    {
        FamilyDefinition valve;
        valve.Name = L"Valve";
        valve.CategoryUid = GuidUtils::FromName("Valves");
        valve.InstanceParameters.push_back(MakeNumber(L"Length", 100));
        valve.TypeParameters.push_back(MakeNumber(L"Width", 10));
        // Length is read from the instance and Width from its type, so a change to the type
        // reaches all its instances. The height is captured by value because the lambdas outlive
        // this call. With the defaults the end is (100, 10, 0).
        const auto getEnd = [height](const IInstance& instance) {
            return Vector3d(GetNumber(instance, L"Length"), GetNumber(*instance.GetBasicInformation()->GetTypeElement(), L"Width"), height);
        };
        valve.CreateShape = [getEnd](const IInstance& instance) -> OwnerPtr<IGraphicsElementShape> {
            // A length of zero or less makes no shape, and so does a missing Length, which reads
            // as -1. CreateConnectors uses the same condition, so the two are present or absent
            // together.
            if (getEnd(instance).GetX() <= 0)
                return nullptr;
            auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(IGraphicsLine::Create(Vector3d(), getEnd(instance)));
            return shape;
        };
        valve.CreateConnectors = [getEnd](const IInstance& instance) -> OwnerPtr<IParameterValueStorage> {
            if (getEnd(instance).GetX() <= 0)
                return nullptr;
            auto connector = IPipeConnectorData::Create();
            connector->SetCoordinate(Coordinate3d(getEnd(instance), Vector3d::UnitX));
            auto connectors = IMEPConnectorCustomDatas::Create();
            connectors->AddData(std::move(connector));
            return connectors;
        };
        return valve;
    }

    struct Family : testing::Test
    {
        Family()
        {
            FamilyLibrary::Register(L"valve", MakeValve());
            Valves = FamilyLibrary::Load(&Document, L"valve");
            Valve = Valves->GetInstanceTypes().at(0)->CreateInstance(L"V1", true, OrdinaryElement, true);
            // The first regeneration gives the valve the graphics and connectors that the tests
            // start from.
            Regenerator.Regenerate();
        }
        static Vector3d GetEnd(const IGraphicsElementShape* shape)
        {
            const auto* const line = shape ? ObjectCast<IGraphicsLine>(shape->GetChild(0)) : nullptr;
            // No test expects this point, so a missing shape or line fails the comparison instead
            // of crashing.
            return line ? line->GetEndPoint() : Vector3d(-1, -1, -1);
        }
        Vector3d GetSymbolEnd() const { return GetEnd(Valve->GetSymbolGRepComponent()->GetGraphicsElementShape()); }
        Vector3d GetModelEnd() const
        {
            const Vector3d end = GetEnd(Valve->GetElementModelShape()->GetGraphicsElementShape());
            // The model shape and the base graphics must agree, and every test that asks for the
            // model end checks this along the way.
            EXPECT_TRUE(IsNear(end, GetEnd(Valve->GetBaseGRepComponent()->GetGraphicsElementShape())));
            return end;
        }
        Vector3d GetConnectorPoint() const
        {
            const auto output = Valve->GetElementParameters()->GetParameterByUid(GetParamDef_OutputCustomDataBuiltInParameter()->GetUid());
            return ObjectCast<IMEPConnectorCustomDatas>(output->GetParameterValueStorage())->GetData(0)->GetCoordinate().GetOrigin();
        }

        IDocument Document;
        IRegenerator& Regenerator = *Document.GetRegenerator();
        IFamily* Valves = nullptr;
        IInstance* Valve = nullptr;
    };
} // namespace

TEST_F(Family, AWrittenDrivingParameterGivesNewGraphicsAndConnectorsAndCallsTheProcessor)
{
    EXPECT_TRUE(IsNear(GetModelEnd(), {100, 10, 0}));
    // Counts start at zero here; attaching the processor is then enough for the next regeneration
    // to call it once.
    NotingProcessor::ConnectorCounts.clear();
    Valve->SetInstanceUpdateCustomProcessor(std::make_unique<NotingProcessor>());
    Regenerator.Regenerate();
    EXPECT_EQ(NotingProcessor::ConnectorCounts, std::vector{1});

    const auto transaction = IUserTransaction::Create(&Document, L"Longer", true);
    EXPECT_TRUE(Valve->GetElementParameters()->SetParameter(MakeNumber(L"Length", 250).get()));
    // Regenerates the symbol graphics alone. The connectors come up to date with them, while the
    // model shape still ends at 100 until the commit regenerates the rest.
    Regenerator.RegenerateRegenData(Valve->GetSymbolGRepComponent()->GetGraphicsShapeRdId());
    EXPECT_TRUE(IsNear(GetSymbolEnd(), {250, 10, 0}));
    EXPECT_TRUE(IsNear(GetConnectorPoint(), {250, 10, 0}));
    EXPECT_TRUE(IsNear(GetModelEnd(), {100, 10, 0})) << "not asked for";
    transaction->Commit();
    EXPECT_TRUE(IsNear(GetModelEnd(), {250, 10, 0}));
    // The partial regeneration and the commit together add one call, not two.
    EXPECT_EQ(NotingProcessor::ConnectorCounts, (std::vector{1, 1}));

    UndoRedoUtils::Undo(&Document);
    EXPECT_TRUE(IsNear(GetModelEnd(), {100, 10, 0}));
    EXPECT_TRUE(IsNear(GetConnectorPoint(), {100, 10, 0}));

    // Width belongs to the type, so it is written there and must still reach the instance: (100,
    // 30, 0).
    Valve->GetBasicInformation()->GetTypeElement()->GetElementParameters()->SetParameter(MakeNumber(L"Width", 30).get());
    Regenerator.Regenerate();
    EXPECT_TRUE(IsNear(GetModelEnd(), {100, 30, 0}));
}

TEST_F(Family, AnotherTypeIsAChangeOfParameters)
{
    IInstanceType* const wide = FamilyLibrary::AddInstanceType(Valves, L"Wide");
    wide->GetElementParameters()->SetParameter(MakeNumber(L"Width", 40).get());
    // Cleared after the new type has been set up, so the mark looked for below comes from the
    // change of type.
    Regenerator.ClearMarkLists();
    Valve->GetBasicInformation()->SetTypeId(wide->GetElementId());
    EXPECT_TRUE(std::ranges::count(Regenerator.GetPlatformMarks(), Valve->GetElementParameters()->GetDrivenParametersRdId()));
    Regenerator.Regenerate();
    EXPECT_TRUE(IsNear(GetModelEnd(), {100, 40, 0}));
}

TEST_F(Family, AnInstanceStandsWhereItsPositionLevelAndMirrorSignPutIt)
{
    ruk::ILevel* const level = ruk::ILevel::Create(&Document, L"F2", 3000);
    IElementPosition::Create(Valve, std::make_unique<sample::PoleGeometry>(std::vector{Vector3d(1000, 0, 50)}),
                             std::make_unique<sample::PolePlane>(level->GetElementId()));
    Regenerator.Regenerate();
    // The valve's own end is added to its position and level: 1000 + 100, 0 + 10, and 50 + 3000
    // for the height.
    EXPECT_TRUE(IsNear(GetModelEnd(), {1100, 10, 3050}));

    level->SetElevation(4000);
    Regenerator.Regenerate();
    EXPECT_TRUE(IsNear(GetModelEnd(), {1100, 10, 4050}));

    const auto points = IInstancePositionPoints::CreateBaseOnElementPosition(Valve);
    // The control point is an absolute one: with z = 0 the valve ends at height 0, although its
    // level stands at 4000.
    points->SetControlPoint(0, Vector3d(0, 0, 0));
    auto mirrorSign = Valve->GetElementParameters()->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
    mirrorSign->SetValueAsBool(true);
    // The parameter read above is a copy, so the sign takes effect only when written back.
    Valve->GetElementParameters()->SetParameter(mirrorSign.get());
    Regenerator.Regenerate();
    EXPECT_TRUE(IsNear(GetModelEnd(), {100, -10, 0}));
    // The mirror sign turns y from 10 to -10 in the model, while the symbol keeps the valve's own
    // coordinates.
    EXPECT_TRUE(IsNear(GetSymbolEnd(), {100, 10, 0}));
}

TEST_F(Family, AReloadedFamilyKeepsTypesInstancesAndTheirValues)
{
    Valve->GetElementParameters()->SetParameter(MakeNumber(L"Length", 250).get());
    Regenerator.Regenerate();

    std::wstring error;
    // An unknown path gives null and an error text, and the family stays usable for the reload
    // below.
    EXPECT_FALSE(FamilyUtils::ReloadFamily(&Document, {L"nowhere", -1, -1, {}}, error, nullptr));
    EXPECT_FALSE(error.empty());

    FamilyDefinition taller = MakeValve(70);
    taller.InstanceParameters.push_back(MakeNumber(L"Height", 70));
    // Replaces Width, the only type parameter, by one stored as an integer.
    taller.TypeParameters.front() = MakeNumber(L"Width", 10, ParameterStorageType::Integer);
    FamilyLibrary::Register(L"valve", std::move(taller));
    // Getting the same pointer back means that the family was updated in place, so Valves, its
    // types and Valve remain usable.
    EXPECT_EQ(FamilyUtils::ReloadFamily(&Document, {L"valve", -1, -1, {}}, error, nullptr), Valves);
    EXPECT_EQ(GetNumber(*Valve, L"Height"), 70);
    Regenerator.Regenerate();
    // 250 was written before the reload and is kept, 10 is the type's width, and 70 comes from the
    // new definition.
    EXPECT_TRUE(IsNear(GetModelEnd(), {250, 10, 70}));
    // The integer storage cuts 20.5 down to 20.
    Valves->GetInstanceTypes().at(0)->GetElementParameters()->SetParameter(MakeNumber(L"Width", 20.5).get());
    Regenerator.Regenerate();
    EXPECT_TRUE(IsNear(GetModelEnd(), {250, 20, 70})) << "a whole number now";
    EXPECT_EQ(Valves->GetInstanceTypes().at(0)->GetInstances(), std::vector{Valve});
}

TEST_F(Family, AnInstanceKeepsItsGraphicsAndConnectorsWhereItsFamilyMakesNone)
{
    // The two passes fail for different reasons. With -250 the family is found but makes neither
    // shape nor connectors. With 250 it could make both, but by then its path leads nowhere. Each
    // time the old result, ending at 100, has to stay.
    for (const double length : {-250, 250})
    {
        Valve->GetElementParameters()->SetParameter(MakeNumber(L"Length", length).get());
        Regenerator.Regenerate();
        EXPECT_TRUE(IsNear(GetModelEnd(), {100, 10, 0}));
        EXPECT_TRUE(IsNear(GetConnectorPoint(), {100, 10, 0}));
        Valves->SetPath(L"lost");
    }
}

TEST_F(Family, TypesAndInstancesGoWithTheirFamily)
{
    IInstanceType* const type = Valves->GetInstanceTypes().at(0);
    IInstanceType* const copy = ObjectCast<IInstanceType>(ICopyOperator::Get()->CopyElement(type));
    // A copied type joins the same family without being added by hand.
    EXPECT_EQ(Valves->GetInstanceTypes(), (std::vector{type, copy}));

    // The ids are taken beforehand, since the elements may not be asked for them once deleted.
    const std::vector ids{Valve->GetElementId(), type->GetElementId(), copy->GetElementId()};
    const auto transaction = IUserTransaction::Create(&Document, L"Delete", true);
    Document.DeleteElement(Valves->GetElementId());
    transaction->Commit();
    for (const ElementId& id : ids)
        EXPECT_FALSE(Document.GetElement(id));
    EXPECT_TRUE(Document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_FAMILY_CONFIG_ELEMENT).empty());

    UndoRedoUtils::Undo(&Document);
    // The pointers from before the deletion are used again, so undo has to bring back the same
    // objects, with the links from family to types and from type to instance.
    EXPECT_EQ(Valves->GetInstanceTypes().size(), 2u);
    EXPECT_EQ(type->GetInstances(), std::vector{Valve});
}
