// What is shown while something is dragged.
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <sstream>

#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "Support/WireNetwork.h"
#include "TavoModel/DebugModes.h"
#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/IModelView.h"
#include "ZundUiView/UiView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Where graphics are, and how much of them there is.
    struct Look
    {
        Box3d Box;
        double Volume = 0;

        void Add(const IGraphicsElementShape* shape)
        {
            TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(const_cast<IGraphicsElementShape*>(shape), [&](IGraphicsNode* node) {
                const auto* const body = ObjectCast<IGraphicsBRepBody>(node);
                Box3d box;
                if (!body || !body->GetBox(box))
                    return;
                Box.MergeBox(box);
                Volume += body->GetBody()->GetVolume();
            });
        }
    };

    std::string ReadFile(IDocument* document)
    {
        const std::filesystem::path path = std::filesystem::temp_directory_path() / ("preview" + std::to_string(getpid()));
        ProjectDocument::GetManager().SaveDocument(document, FromUtf8(path.string()));
        std::stringstream content;
        content << std::ifstream(path).rdbuf();
        std::filesystem::remove(path);
        return content.str();
    }

    class Preview : public IMepNetworkUpdaterObserver
    {
    public:
        Preview(IDocument* document, const ElementId& id) : m_Document(document)
        {
            const OwnerPtr<IUiDocument> uiDocument = IUiDocument::Create(document);
            IModelView* const view = IModelView::Create(document, IModelView::PlanViewType);
            IMepNetworkUpdater::Get(document)->AddObserver(this);
            Element = IMepNetworkUpdater::Get(document)->CreateElementShadow(IUiView::Create(uiDocument.get(), view, nullptr).get(), id);
        }
        ~Preview() override
        {
            IMepNetworkUpdater::Get(m_Document)->DeleteObserver(this);
            if (Element)
                m_Document->DeleteElement(Element->GetElementId());
        }
        void OnMouseStatus(const MepNetworkMouseStatus& status) override { Status = status; }
        void Step(const Vector3d& move)
        {
            Element->GetTransformationComponent()->Translate(*IElementMoveContext::CreateElementMoveContext(m_Document, {Element->GetElementId()}, move));
        }
        Look GetLook() const
        {
            Look look;
            look.Add(std::as_const(*Element->GetElementModelShape()).GetGraphicsElementShape());
            return look;
        }

        IElement* Element = nullptr;
        MepNetworkMouseStatus Status;

    private:
        IDocument* m_Document;
    };

    // A run to the east with tees at 3000 and 6000; their branches go north.
    struct TeeRun : sample::PipeNetwork
    {
        TeeRun()
        {
            for (size_t i = 0; i < 3; ++i)
                Pipes[i] = AddPipe({3000. * static_cast<double>(i), 0, 0}, {3000. * static_cast<double>(i + 1), 0, 0});
            for (size_t i = 0; i < 2; ++i)
                Branches[i] = AddPipe({3000. * static_cast<double>(i + 1), 0, 0}, {3000. * static_cast<double>(i + 1), 2000, 0});
            Change([&] {
                for (size_t i = 0; i < 2; ++i)
                    Tees[i] =
                        TavoFittingUtils::NewTeeFitting(GetConnector(Pipes[i], 1), GetConnector(Pipes[i + 1], 0), GetConnector(Branches[i], 0))->GetElementId();
            });
        }
        Look GetLook() const
        {
            Look look;
            for (const IElement* const element : std::as_const(**this).GetAllElements())
                if (!element->IsTransient() && (TavoAndZundElementConverter::ToMepCurve(element) || TavoAndZundElementConverter::ToMepFitting(element)))
                    look.Add(MepGrepUtils::CloneGRepReferenceWithGRep(element).get());
            return look;
        }

        std::array<Pipe*, 3> Pipes;
        std::array<Pipe*, 2> Branches;
        std::array<ElementId, 2> Tees;
    };

    struct RepairSwitch
    {
        RepairSwitch() { DealWithCrossFitting.IsOn = true; }
        ~RepairSwitch() { DealWithCrossFitting.IsOn = false; }
    };
} // namespace

TEST(MepNetworkShadow, ShowsWhatTheReleaseLeaves)
{
    const RepairSwitch repair;
    for (const Vector3d& way : {Vector3d(-4000, 0, 0), Vector3d(-7000, 0, 0), Vector3d(0, 0, 700), Vector3d(0, 1000, 0)})
        for (const bool isBranch : {false, true})
        {
            SCOPED_TRACE(testing::Message() << way.GetX() << ' ' << way.GetY() << ' ' << way.GetZ() << ' ' << isBranch);
            TeeRun run;
            const ElementId dragged = isBranch ? run.Branches[1]->GetElementId() : run.Tees[1];
            Look shown;
            {
                Preview preview(run, dragged);
                ASSERT_TRUE(preview.Element);
                const std::string file = ReadFile(run);
                const size_t undoCount = UndoRedoUtils::GetUndoEntityBriefs(run).size();
                preview.Step(way * 0.25);
                preview.Step(way * 0.75);
                EXPECT_TRUE(preview.Status.IsDragging);
                EXPECT_TRUE(preview.Status.IsNetworkValid) << ToUtf8(preview.Status.Reason);
                shown = preview.GetLook();
                const auto* const style = ObjectCast<IGraphicsStyle>(
                    run->GetElement(std::as_const(*preview.Element->GetElementModelShape()).GetGraphicsElementShape()->GetGraphicsStyleId()));
                ASSERT_TRUE(style);
                EXPECT_EQ(style->GetGraphicsStyleData()->GetColor(), Color(0, 0, 0, 255));
                EXPECT_EQ(ReadFile(run), file);
                EXPECT_EQ(UndoRedoUtils::GetUndoEntityBriefs(run).size(), undoCount);
            }

            EXPECT_TRUE(run.Change([&] { run->GetElement(dragged)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); }));
            const Look left = run.GetLook();
            EXPECT_TRUE(IsNear(shown.Box, left.Box));
            EXPECT_NEAR(shown.Volume / left.Volume, 1, 1e-3);
        }
}

TEST(MepNetworkShadow, LeavesOutWhatStays)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    preview.Step({-500, 0, 0});
    const double tee = run.GetFitting(run.Tees[0])->GetConnectorManager()->GetConnectorById(0)->GetCoordinate().GetOrigin().GetX();
    EXPECT_NEAR(preview.GetLook().Box.GetMinPoint().GetX(), tee, 1e-6); // the far end of the pipe that is stretched
}

TEST(MepNetworkShadow, TellsWhyAMoveIsRefused)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    preview.Step({-4000, 0, 0});
    EXPECT_FALSE(preview.Status.IsNetworkValid);
    EXPECT_EQ(preview.Status.Reason, L"位置不足，无法连接");
    preview.Step({3500, 0, 0}); // the whole way counts
    EXPECT_TRUE(preview.Status.IsNetworkValid);
    EXPECT_EQ(preview.Status.Reason, L"");
}

TEST(MepNetworkShadow, PassesOverAStepToNowhere)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    preview.Step({std::nan(""), 0, 0});
    preview.Step({-500, 0, 0});
    EXPECT_TRUE(preview.Status.IsNetworkValid);
}

TEST(MepNetworkShadow, ShowsNothingOnceTheDraggedElementIsGone)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    preview.Step({-500, 0, 0});
    run.Change([&] { run->DeleteElement(run.Tees[1]); });
    preview.Step({-500, 0, 0});
    EXPECT_EQ(preview.GetLook().Volume, 0);
    ASSERT_TRUE(UndoRedoUtils::Undo(run));
    preview.Step({});
    EXPECT_GT(preview.GetLook().Volume, 0);
}

TEST(MepNetworkShadow, LeavesNoElementsBehind)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    const auto countAfter = [&](int steps) {
        for (int i = 0; i < steps; ++i)
            preview.Step({i % 2 ? 7. : -7., 0, 0});
        return run->GetAllElements().size();
    };
    const size_t count = countAfter(10);
    EXPECT_EQ(countAfter(1000), count);
}

TEST(MepNetworkShadow, IsMissingForWhatHasNoNetworkToShow)
{
    sample::PipeNetwork pipes;
    EXPECT_FALSE(Preview(pipes, pipes.AddPipe({}, {1000, 0, 0})->GetElementId()).Element);

    sample::WireNetwork wires;
    IElement* const lamp = wires.AddLamp({});
    const Wire* const wire = wires.AddWire(lamp, {{}, {1000, 0, 0}}, nullptr);
    EXPECT_FALSE(Preview(wires, lamp->GetElementId()).Element);
    EXPECT_FALSE(Preview(wires, wire->GetElementId()).Element);
}

TEST(TavoFittingGrepFactory, DeletesTheFittingsThatItMeasures)
{
    sample::PipeNetwork network;
    const size_t count = network->GetAllElements().size();
    TavoFittingGrepFactory::Get()->DoPerformanceTest(network);
    EXPECT_EQ(network->GetAllElements().size(), count);
}
