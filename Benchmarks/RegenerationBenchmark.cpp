// What a change costs that ten other elements follow: the same in a large building as in a small one.
#include "Measure.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Family.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace
{
    // Used as the period of the loop below, so each type gets this many instances as long as the
    // element count is a multiple of it.
    constexpr int FollowerCount = 10;

    OwnerPtr<IParameter> MakeWidth(double value)
    {
        // Built once, on the first call, so the parameter of the family, the one that is looked up
        // and the one that is set share one definition and one uid.
        static const IParameterDefinition* const definition =
            IParameterDefinition::Create(GuidUtils::FromName("width"), L"Width", L"Dimensions", ParameterStorageType::Double);
        auto width = IParameter::CreateParameter(nullptr, definition->GetStorageType(), {}, definition->GetUid(), ParameterProcessType::Type3);
        width->SetValueAsDouble(value);
        return width;
    }

    void RegisterValve()
    {
        FamilyDefinition valve;
        valve.Name = L"Valve";
        valve.TypeParameters.push_back(MakeWidth(100));
        valve.CreateShape = [](const IInstance& instance) {
            // The width is read from the type, not from the instance, so one edit of the type
            // concerns all its instances. The parameter made here only lends its uid; its 0 is not
            // used.
            const auto width =
                instance.GetBasicInformation()->GetTypeElement()->GetElementParameters()->GetParameterByUid(MakeWidth(0)->GetParameterDefinitionUid());
            auto shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(IGraphicsLine::Create(Vector3d(), Vector3d(width->GetValueAsDouble(), 0, 0)));
            return shape;
        };
        FamilyLibrary::Register(L"valve", std::move(valve));
    }

    // Each type has ten instances, which follow its width.
    double MeasureChangeOfType(int elementCount)
    {
        IDocument document;
        IFamily* const family = FamilyLibrary::Load(&document, L"valve");
        IInstanceType* type = nullptr;
        for (int i = 0; i < elementCount; ++i)
        {
            // With 100 elements, types are made at 0, 10 and so on to 90. The last one stays in
            // type and is the one widened below, so elementCount must be above zero.
            if (i % FollowerCount == 0)
                type = FamilyLibrary::AddInstanceType(family, L"Type");
            type->CreateInstance(L"Valve", true, OrdinaryElement, true);
        }
        IUserTransaction::Create(&document, L"Draws them", true)->Commit();

        double width = 100;
        return MeasureSeconds([&] {
            const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&document, L"Widen", true);
            // The undo brings back 100, while the counter goes on to 101, 102 and so on, so each
            // run sets a value that differs from the present one.
            type->GetElementParameters()->SetParameter(MakeWidth(++width).get());
            transaction->Commit();
            UndoRedoUtils::Undo(&document); // else the history grows, and with it the time that its memory takes
        });
    }
} // namespace

int main()
{
    RegisterValve();
    const double small = MeasureChangeOfType(100);
    const double large = MeasureChangeOfType(100000);
    return ReportRatio("Regenerating one element with ten dependants, among 100,000 elements against 100", large, small, 1.5) ? 0 : 1;
}
