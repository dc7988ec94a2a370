// A whole building that an earlier version saved is, once opened, like one that was drawn today.
#include <gtest/gtest.h>

#include <sstream>

#include "Host/LinkedBuilding.h"
#include "Host/SampleBuilding.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/DocumentSettings.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Each key is the element id and the parameter name, each value the parameter read as double,
    // integer and text. With all three, a change shows whatever type the parameter is stored as.
    std::map<std::string, std::string> DescribePanels(const IDocument& document)
    {
        std::map<std::string, std::string> values;
        for (const IElement* const element : document.GetAllElements())
            for (const OwnerPtr<IParameter>& parameter : element->GetElementParameters()->GetAllParameters())
            {
                std::ostringstream value;
                value << parameter->GetValueAsDouble() << " " << parameter->GetValueAsInt() << " " << ToUtf8(parameter->GetValueAsString());
                values[std::to_string(element->GetElementId().GetValue()) + " " + ToUtf8(parameter->GetName())] = value.str();
            }
        return values;
    }

    // Parameters that came later are no loss.
    std::string DescribeLosses(const std::map<std::string, std::string>& before, const std::map<std::string, std::string>& after)
    {
        // Walks through the earlier values alone, so a parameter found just in the later map is
        // passed over. Each missing or different value adds one line, and an empty text means that
        // nothing was lost.
        std::string losses;
        for (const auto& [parameter, value] : before)
            if (const auto found = after.find(parameter); found == after.end() || found->second != value)
                losses += parameter + ": " + value + " became " + (found == after.end() ? "nothing" : found->second) + "\n";
        return losses;
    }

    // Complements DescribeLosses, which is blind to added parameters: equal counts rule those out
    // too.
    size_t CountParameters(const IElement& element)
    {
        return element.GetElementParameters()->GetAllParameters().size();
    }

    // On the lower side of a duct.
    bool AddAirTerminal(IDocument& document)
    {
        // Takes the first duct of width 450 that it meets and returns false if there is none.
        for (IElement* const element : document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_HVAC_DUCT))
            if (IDuct* const duct = TavoAndZundElementConverter::ToDuct(element); duct && duct->GetWidth() == 450)
            {
                // The middle of the axis. Half the height below it lies the lower face, where the
                // terminal is placed, while the duct gets its new connector for the point on the
                // axis.
                const Vector3d point = (duct->GetStartPoint() + duct->GetEndPoint()) * 0.5;
                const ElementId typeId = host::LoadDeviceFamilies(&document).at(host::Device::AirTerminal);
                const ElementId id = host::PlaceDevice(&document, typeId, duct->GetAssociatedPlaneId(), point - Vector3d(0, 0, duct->GetHeight() / 2));
                IMepDevice* const terminal = TavoAndZundElementConverter::ToMepDevice(document.GetElement(id));
                return sample::GetConnector(terminal, 0)->ConnectTo(duct->AddCurveConnector(point));
            }
        return false;
    }

    bool AddRefrigerantPipe(IDocument& document)
    {
        // An existing pipe lends its type and level. front() needs at least one pipe, so this has
        // to run after the steps that draw the building.
        const IPipe* const sample = TavoAndZundElementConverter::ToPipe(
            TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, TavoCategoryUniIdentities::BICU_PIPE_CURVE).front());
        PipeInput input;
        input.Document = &document;
        input.TypeId = sample->GetTypeId();
        input.LevelId = IElementPosition::GetAssociatedPlaneId(sample->GetOwnerElement());
        input.CategoryUid = TavoCategoryUniIdentities::BICU_PIPE_CURVE;
        input.StartPoint = {0, -3000, 2800};
        input.EndPoint = {3000, -3000, 2800};
        input.Diameter = 50;
        IPipe* const pipe = IPipe::Create(input);
        // Half of the diameter 50, the same value that DocUpgradeRefrigerantPipe would set, so an
        // upgrade that runs the step again finds nothing to change.
        pipe->SetTrachealPipeDiameter(25);
        pipe->SetFluidPipeDiameter(25);
        const ElementId typeId = IPipingSystemType::Create({&document, MEPSystemClassification::Refrigerant, L"Refrigerant", {}, L""})->GetElementId();
        return IPipingSystem::Create({.Document = &document, .SystemTypeId = typeId})->Add(pipe->GetConnectorManager()->GetConnectorById(0));
    }

    // Collects the ids in the order of the upgrade manager and stops before the named step, so the
    // result stands for a document saved when that step did not exist yet.
    std::set<Guid> GetStepsBefore(const std::wstring& name) // all, if there is no such step
    {
        std::set<Guid> ids;
        for (const NdbDocUpgrader* const step : NdbDocUpgradeManager::GetInstance()->GetDocUpgraders())
            if (step->GetName() == name)
                break;
            else
                ids.insert(step->GetId());
        return ids;
    }

    ElementId GetTextStyleId(IDocument* document)
    {
        const ElementId typeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(document, true);
        return TavoAndZundElementConverter::ToMepAnnotationTextType(document->GetElement(typeId))->GetStyleElementId();
    }
} // namespace

// Draws one building, notes its network and parameters, and then opens it five times as if saved
// at different ages. Each opened document is compared with the same notes, so the rounds don't
// build on each other.
TEST(UpgradeBuilding, OfAnyAgeIsLikeOneOfToday)
{
    const ProjectDocument document, neighbour;
    IModelView::Create(neighbour, IModelView::PlanViewType, L"1F");
    host::SampleBuilding building(*document, 1);
    std::vector<host::Step> steps = building.GetSteps();
    steps.push_back({"An air terminal on a duct:", [&] { return AddAirTerminal(*document); }});
    steps.push_back({"A refrigerant pipe:", [&] { return AddRefrigerantPipe(*document); }});
    steps.push_back({"A link:", [&] { return host::LinkBuilding(*document, *neighbour, {20000, 0, 0}); }});
    // The steps run in their order, since the added ones need the ducts and pipes of the building.
    for (const host::Step& step : steps)
        ASSERT_TRUE(host::Run(*document, step)) << step.Name;
    const std::string network = sample::DescribeNetwork(*document);
    const auto panels = DescribePanels(*document);
    const ElementId textStyleId = GetTextStyleId(document);
    ASSERT_TRUE(textStyleId.IsValid());

    // Each name must be that of a registered step. With an unknown one GetStepsBefore returns all
    // steps, and the round would pass without upgrading anything.
    for (const wchar_t* const firstMissing : {L"参数升级", L"文档升级5_1", L"文档升级9", L"文档升级11_1", L"文档升级14_1"})
    {
        SCOPED_TRACE(ToUtf8(firstMissing));
        // Overwrites the whole set in the source document, so nothing is left of the round before.
        document->GetSettings().GetUpgradeStepsHad() = GetStepsBefore(firstMissing);
        // Cleared right before saving and opening, so that the warnings read below come from this
        // round.
        DebugMessageMgr::GetDebugMessageMgr()->ClearDebugWarns();
        const ProjectDocument opened(ProjectDocument::SaveAndOpen(document));
        for (const DebugWarn& warn : DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns())
            if (warn.Message.find(L"DesignTemperatureParameter") == std::wstring::npos) // which radiators of that age would have
                ADD_FAILURE() << warn.Function << ": " << ToUtf8(warn.Message);
        // Upgrading on opening must not leave the user anything to undo.
        EXPECT_TRUE(UndoRedoUtils::GetUndoEntityBriefs(opened).empty());
        EXPECT_EQ(sample::DescribeNetwork(*opened), network);
        EXPECT_EQ(DescribeLosses(panels, DescribePanels(*opened)), "");
        // Spaces are held to a stricter rule than the other elements: they may not gain parameters
        // either.
        for (const IElement* const space : opened->GetElementsByCategory(TavoCategoryUniIdentities::BICU_SPACE))
            EXPECT_EQ(CountParameters(*space), CountParameters(*document->GetElement(space->GetElementId())));
        EXPECT_EQ(GetTextStyleId(opened), textStyleId);

        // The id comes from the building drawn in the source document and is valid in the opened
        // one, because saving keeps element ids.
        const ElementId draggedId = building.GetDraggedDuctId();
        ASSERT_TRUE(host::Run(*opened, {"Drag", [&] {
                                            const auto context = IElementMoveContext::CreateElementMoveContext(opened, {draggedId}, {0, 100, 0});
                                            return opened->GetElement(draggedId)->GetTransformationComponent()->Translate(*context);
                                        }}));
        // Shows that the upgraded model still reacts: moving the duct by 100 has to change the
        // description, and undoing has to restore it exactly.
        EXPECT_NE(sample::DescribeNetwork(*opened), network);
        EXPECT_TRUE(UndoRedoUtils::Undo(opened));
        EXPECT_EQ(sample::DescribeNetwork(*opened), network);
        // No step has an empty name, so this is the set of all steps: after opening, each counts
        // as done.
        EXPECT_EQ(opened->GetSettings().GetUpgradeStepsHad(), GetStepsBefore(L""));
    }
}
