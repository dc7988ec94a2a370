// What is shown while something is dragged.
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <sstream>

#include "Host/DeviceFamilies.h"
#include "Host/FittingFamilies.h"
#include "QoFamilyService/MepConnectorData.h"
#include "Support/CableTrayDocument.h"
#include "Support/DeviceNetwork.h"
#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "Support/RepairSwitch.h"
#include "Support/RunOfCurves.h"
#include "Support/WireNetwork.h"
#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"
#include "TavoModelInterface/ICoilPipe.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/ITavoFittingConnectFactory.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundGeometry/Body.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/IModelView.h"
#include "ZundUiView/UiView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;
using sample::RepairSwitch;

namespace
{
    // Where graphics are, and how much of them there is.
    struct Look
    {
        // The union of the boxes of all bodies added so far. It tells where things are, but not
        // whether something inside it is missing.
        Box3d Box;
        // The sum over the bodies. Where two overlap, the common part counts twice, so volumes
        // compare only between looks that are made of like bodies.
        double Volume = 0;
        // One box for each body, in the order of the visit, so that single bodies can be looked
        // for in another look.
        std::vector<Box3d> Bodies;

        // Adds to what is there already, so one look can gather the shapes of many elements,
        // called once for each.
        void Add(const IGraphicsElementShape* shape)
        {
            // The visitor takes a node that isn't const. The lambda only reads, so casting const
            // away changes nothing in the shape.
            TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(const_cast<IGraphicsElementShape*>(shape), [&](IGraphicsNode* node) {
                const auto* const body = ObjectCast<IGraphicsBRepBody>(node);
                Box3d box;
                // Nodes that aren't bodies, and bodies that give no box, count neither in the
                // boxes nor in the volume.
                if (!body || !body->GetBox(box))
                    return;
                Box.MergeBox(box);
                Bodies.push_back(box);
                Volume += body->GetBody()->GetVolume();
            });
        }
    };

    // Saves the document to a temporary file and returns its content, so that two states can be
    // compared with everything that gets saved. The file is removed again before the return.
    std::string ReadFile(IDocument* document)
    {
        // The process id keeps test processes that run side by side from writing to the same file.
        // Within one process the path is used again and again, one call after the other.
        const std::filesystem::path path = std::filesystem::temp_directory_path() / ("preview" + std::to_string(getpid()));
        ProjectDocument::GetManager().SaveDocument(document, FromUtf8(path.string()));
        std::stringstream content;
        content << std::ifstream(path).rdbuf();
        std::filesystem::remove(path);
        return content.str();
    }

    // Plays the part of the user interface during a drag: it creates the shadow for an element,
    // moves it in steps and keeps the last status reported. The shadow lives as long as this
    // object, which must therefore end before its document does.
    class Preview : public IMepNetworkUpdaterObserver
    {
    public:
        // The view and its UI document are needed for the creation alone. Both are gone when the
        // constructor ends, while the shadow stays in the document.
        Preview(IDocument* document, const ElementId& id) : m_Document(document)
        {
            const OwnerPtr<IUiDocument> uiDocument = IUiDocument::Create(document);
            IModelView* const view = IModelView::Create(document, IModelView::PlanViewType);
            // Registered before the shadow is created, so that a status sent during the creation
            // would arrive too.
            IMepNetworkUpdater::Get(document)->AddObserver(this);
            Element = IMepNetworkUpdater::Get(document)->CreateElementShadow(IUiView::Create(uiDocument.get(), view, nullptr).get(), id);
        }
        // Takes back what the constructor did. The updater must not keep a pointer to an observer
        // that is gone, and the shadow element must not stay in the document. Where no shadow was
        // made, there is none to delete.
        ~Preview() override
        {
            IMepNetworkUpdater::Get(m_Document)->DeleteObserver(this);
            if (Element)
                m_Document->DeleteElement(Element->GetElementId());
        }
        void OnMouseStatus(const MepNetworkMouseStatus& status) override { Status = status; }
        // Moves the shadow, not the dragged element. Steps add up: each is counted from where the
        // last one ended, not from the start of the drag.
        void Step(const Vector3d& move)
        {
            Element->GetTransformationComponent()->Translate(*IElementMoveContext::CreateElementMoveContext(m_Document, {Element->GetElementId()}, move));
        }
        // Reads the shape that the shadow has now, so it has to be called after the step whose
        // result is wanted. The returned look holds values and outlives the preview.
        Look GetLook() const
        {
            Look look;
            look.Add(Element->GetElementModelShape()->GetGraphicsElementShape());
            return look;
        }

        // The shadow, owned by the document. It is null where the updater has none to offer, so
        // tests that expect a missing preview look at this alone.
        IElement* Element = nullptr;
        // The latest report. A new one overwrites it, so copy it before doing anything else that
        // may cause a report.
        MepNetworkMouseStatus Status;

    private:
        IDocument* m_Document;
    };

    // A pipe network and, built upon it, a run of pipes with tees. The order of the bases matters:
    // the network has to be constructed before the run draws its pipes into it.
    struct TeeRun : sample::PipeNetwork, sample::PipesWithTees
    {
        TeeRun() : PipesWithTees(static_cast<PipeNetwork&>(*this)) {}
        // Gathers the curves and fittings that belong to the document proper; transient elements
        // are left out. Devices aren't counted here, since this run has none.
        Look GetLook() const
        {
            Look look;
            for (const IElement* const element : std::as_const(**this).GetAllElements())
                if (!element->IsTransient() && (TavoAndZundElementConverter::ToMepCurve(element) || TavoAndZundElementConverter::ToMepFitting(element)))
                    look.Add(MepGrepUtils::CloneGRepReferenceWithGRep(element).get());
            return look;
        }
    };
} // namespace

TEST(MepNetworkShadow, ShowsWhatTheReleaseLeaves)
{
    const RepairSwitch repair;
    // Each way is tried with the second tee and with its branch, which makes eight cases, each in
    // a network of its own because the release changes it.
    for (const Vector3d& way : {Vector3d(-4000, 0, 0), Vector3d(-7000, 0, 0), Vector3d(0, 0, 700), Vector3d(0, 1000, 0)})
        for (const bool isBranch : {false, true})
        {
            SCOPED_TRACE(testing::Message() << way.GetX() << ' ' << way.GetY() << ' ' << way.GetZ() << ' ' << isBranch);
            TeeRun run;
            const ElementId dragged = isBranch ? run.Branches[1]->GetElementId() : run.Tees[1];
            // Declared outside the block, as the preview is gone by the time the look is compared
            // with what the release leaves.
            Look shown;
            {
                Preview preview(run, dragged);
                ASSERT_TRUE(preview.Element);
                // Read once the shadow exists, so that the comparisons below are about the steps
                // alone: dragging may change neither what would be saved nor the undo list.
                const std::string file = ReadFile(run);
                const size_t undoCount = UndoRedoUtils::GetUndoEntityBriefs(run).size();
                // Two unequal steps that add up to the whole way: for -4000, first -1000 and then
                // -3000. A shadow that took just the last step into account would end up 1000 off.
                preview.Step(way * 0.25);
                preview.Step(way * 0.75);
                EXPECT_TRUE(preview.Status.IsDragging);
                EXPECT_TRUE(preview.Status.IsNetworkValid) << ToUtf8(preview.Status.Reason);
                shown = preview.GetLook();
                const auto* const style =
                    ObjectCast<IGraphicsStyle>(run->GetElement(preview.Element->GetElementModelShape()->GetGraphicsElementShape()->GetGraphicsStyleId()));
                ASSERT_TRUE(style);
                EXPECT_EQ(style->GetGraphicsStyleData()->GetColor(), Color(0, 0, 0, 255));
                EXPECT_EQ(ReadFile(run), file);
                EXPECT_EQ(UndoRedoUtils::GetUndoEntityBriefs(run).size(), undoCount);
            }

            // The release: the dragged element itself is moved by the whole way at once, in a
            // change that tells whether it was accepted. By now the preview has been destroyed, so
            // its shadow can't be in the way.
            EXPECT_TRUE(run.Change([&] { run->GetElement(dragged)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); }));
            const Look left = run.GetLook();
            EXPECT_TRUE(IsNear(shown.Box, left.Box));
            // Compared as a ratio, within a thousandth, so the tolerance doesn't depend on the
            // size of the network. A body missing inside the common box would show up here and not
            // in the box.
            EXPECT_NEAR(shown.Volume / left.Volume, 1, 1e-3);
        }
}

TEST(MepNetworkShadow, LeavesOutWhatStays)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    preview.Step({-500, 0, 0});
    // The pipe between the two tees changes its length, so it is shown, while the first tee and
    // the pipe before it stay as they are. If one of them were shown too, the smallest X would lie
    // further west than this connector.
    const double tee = run.GetFitting(run.Tees[0])->GetConnectorManager()->GetConnectorById(0)->GetCoordinate().GetOrigin().GetX();
    EXPECT_NEAR(preview.GetLook().Box.GetMinPoint().GetX(), tee, 1e-6); // the far end of the pipe that is stretched
}

TEST(MepNetworkShadow, TellsWhyAMoveIsRefused)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    // No RepairSwitch is held here. With one, the same move of the same tee is accepted, as
    // ShowsWhatTheReleaseLeaves expects; without it, the move is refused and the reason reaches
    // the observer.
    preview.Step({-4000, 0, 0});
    EXPECT_FALSE(preview.Status.IsNetworkValid);
    EXPECT_EQ(preview.Status.Reason, L"位置不足，无法连接");
    // -4000 and 3500 make -500, which is allowed. The status has to become valid again and the
    // reason has to be emptied; a refusal doesn't end the drag.
    preview.Step({3500, 0, 0}); // the whole way counts
    EXPECT_TRUE(preview.Status.IsNetworkValid);
    EXPECT_EQ(preview.Status.Reason, L"");
}

TEST(MepNetworkShadow, PassesOverAStepToNowhere)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    // If this step were added to the way, the sum would stay NaN whatever is added later, and the
    // drag could never recover. It has to be dropped, so that the next step counts from the start.
    preview.Step({std::nan(""), 0, 0});
    preview.Step({-500, 0, 0});
    EXPECT_TRUE(preview.Status.IsNetworkValid);
}

TEST(MepNetworkShadow, ShowsNothingOnceTheDraggedElementIsGone)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    preview.Step({-500, 0, 0});
    // The element is deleted behind the preview's back, while the shadow still refers to it. The
    // next step has to cope with that and show an empty shape.
    run.Change([&] { run->DeleteElement(run.Tees[1]); });
    preview.Step({-500, 0, 0});
    EXPECT_EQ(preview.GetLook().Volume, 0);
    ASSERT_TRUE(UndoRedoUtils::Undo(run));
    // A step of no length is enough to have the shadow worked out anew. The look is read only
    // after it, so the undo by itself isn't expected to bring the graphics back.
    preview.Step({});
    EXPECT_GT(preview.GetLook().Volume, 0);
}

TEST(MepNetworkShadow, LeavesNoElementsBehind)
{
    TeeRun run;
    Preview preview(run, run.Tees[1]);
    // The steps go 7 back and 7 forth, so after an even number the shadow is where it began, and
    // the count covers all elements, transient ones too.
    const auto countAfter = [&](int steps) {
        for (int i = 0; i < steps; ++i)
            preview.Step({i % 2 ? 7. : -7., 0, 0});
        return run->GetAllElements().size();
    };
    // The first ten steps allow for elements that are made once and then kept. If a single element
    // were left behind at each step, the next thousand would add a thousand.
    const size_t count = countAfter(10);
    EXPECT_EQ(countAfter(1000), count);
}

TEST(MepNetworkShadow, IsMissingForWhatHasNoNetworkToShow)
{
    sample::PipeNetwork pipes;
    // The preview is a temporary here: its member is read before it is destroyed at the end of the
    // statement. A pipe that is joined to nothing has no network that would follow it.
    EXPECT_FALSE(Preview(pipes, pipes.AddPipe({}, {1000, 0, 0})->GetElementId()).Element);

    sample::WireNetwork wires;
    // Neither a lamp nor the wire that starts at it gets a shadow, although the two are connected.
    IElement* const lamp = wires.AddLamp({});
    const Wire* const wire = wires.AddWire(lamp, {{}, {1000, 0, 0}}, nullptr);
    EXPECT_FALSE(Preview(wires, lamp->GetElementId()).Element);
    EXPECT_FALSE(Preview(wires, wire->GetElementId()).Element);

    TeeRun run;
    // The same tee gets a shadow in the other tests, so the switched-off updating alone makes the
    // difference.
    IMepNetworkUpdater::Get(run)->DisableNetworkUpdate();
    EXPECT_FALSE(Preview(run, run.Tees[1]).Element);

    sample::DuctDocument ducts; // a terminal slides along its duct
    Duct* const duct = ducts.AddDuct(ducts.MakeRectangular({0, 0, 0}, {9000, 0, 0}));
    ElementId terminalId;
    ducts.Change([&] {
        terminalId = host::PlaceDevice(ducts, host::LoadDeviceFamilies(ducts).at(host::Device::AirTerminal), ducts.LevelId, {4500, 0, -100});
        // Joined to a connector in the middle of the duct, at 4500 of 9000, and not to one of its
        // ends.
        GetConnector(TavoAndZundElementConverter::ToMepInstance(ducts->GetElement(terminalId)), 0)->ConnectTo(duct->AddCurveConnector({4500, 0, 0}));
    });
    EXPECT_FALSE(Preview(ducts, terminalId).Element);
}

TEST(TavoFittingGrepFactory, DeletesTheFittingsThatItMeasures)
{
    sample::PipeNetwork network;
    // The measuring has to place fittings in the document to learn their sizes; the count before
    // and after shows whether all of them were removed.
    const size_t count = network->GetAllElements().size();
    TavoFittingGrepFactory::Get()->DoPerformanceTest(network);
    EXPECT_EQ(network->GetAllElements().size(), count);
}

namespace
{
    template <class Document>
    Look GetLook(const Document& document)
    {
        // Unlike the look of a TeeRun, this one takes in all instances, so valves, dampers and
        // terminals count along with fittings. Transient elements are left out, which matters
        // because it is called while a preview exists.
        Look look;
        for (const IElement* const element : std::as_const(*document).GetAllElements())
            if (!element->IsTransient() && (TavoAndZundElementConverter::ToMepCurve(element) || TavoAndZundElementConverter::ToMepInstance(element)))
                look.Add(MepGrepUtils::CloneGRepReferenceWithGRep(element).get());
        return look;
    }

    bool HasBody(const Look& look, const Box3d& body)
    {
        // Bodies are told apart by their boxes alone, within 0.01. Two different shapes that fill
        // the same box count as the same.
        return std::ranges::any_of(look.Bodies, [&](const Box3d& other) { return IsNear(body, other, 1e-2); });
    }

    std::string Describe(const Box3d& body)
    {
        // Gives the smallest and the largest corner, which is enough to find the body that a
        // failed comparison is about.
        std::ostringstream text;
        for (const Vector3d& corner : {body.GetMinPoint(), body.GetMaxPoint()})
            text << "(" << corner.GetX() << ", " << corner.GetY() << ", " << corner.GetZ() << ") ";
        return text.str();
    }

    // Tells whether the move was made.
    template <class Document>
    bool ExpectPreviewAndReleaseToAgree(Document& document, const ElementId& dragged, const Vector3d& way)
    {
        // The heart of most tests below. It previews the move, then makes it in the same document,
        // and expects both to agree on whether it is allowed and on the bodies that result. The
        // description taken here is what a refused move has to leave untouched.
        const std::string before = sample::DescribeNetwork(*document);
        const std::string badJoints = sample::DescribeBadJoints(*document); // ends that were free before
        // A preview may leave out what doesn't change, so the bodies from before are needed to
        // tell such an omission from a mistake.
        const Look former = GetLook(document);
        Preview preview(document, dragged);
        preview.Step(way);
        // Copied before the release, as the preview still observes the updater then and a report
        // caused by the release would overwrite its status.
        const MepNetworkMouseStatus status = preview.Status;
        const bool isAllowed = document.Change([&] { document->GetElement(dragged)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); });
        EXPECT_EQ(status.IsNetworkValid, isAllowed) << ToUtf8(status.Reason);
        // Compared with the state before, not with an empty text. It has to hold for a refused
        // move as well as for one that was made.
        EXPECT_EQ(sample::DescribeBadJoints(*document), badJoints);
        // After a refusal, only the unchanged document is checked. What the preview showed isn't
        // compared, as there is no result to compare it with.
        if (!isAllowed)
        {
            EXPECT_EQ(sample::DescribeNetwork(*document), before);
            return false;
        }
        const Look shown = preview.GetLook();
        const Look left = GetLook(document);
        // The two directions differ on purpose. What is shown has to be there after the release,
        // without exception. What is there after the release has to have been shown, or to have
        // been there before at the same place, like a pipe at the far end of the run.
        for (const Box3d& body : shown.Bodies)
            EXPECT_TRUE(HasBody(left, body)) << "shown, not left: " << Describe(body);
        for (const Box3d& body : left.Bodies)
            EXPECT_TRUE(HasBody(shown, body) || HasBody(former, body)) << "left, not shown: " << Describe(body);
        return true;
    }

    // A run with two tees; behind the second it is narrower or not, and ends free or at an elbow.
    template <class Kind>
    void DragAlongARun()
    {
        // An index into the ids below, right after the two tees, which have 0 and 1.
        constexpr int FirstCurve = 2;
        struct Drag
        {
            int Dragged; // one of the tees, or the first curve
            // Along X; negative ways lead back towards the start of the run.
            double Way;
            double Scale;
            bool HasElbow;
        };
        const RepairSwitch repair;
        // Only the first entry names its type. The others are plain braces, which take no part in
        // the deduction and so become Drags as well.
        for (const auto& [dragged, way, scale, hasElbow] : {Drag{1, -4000, 0.75, false},
                                                            {1, -7000, 1, true},
                                                            {0, 5000, 0.75, false},
                                                            {0, 11500, 0.75, true},
                                                            {1, 8500, 0.75, true},
                                                            {1, 6300, 0.75, true},
                                                            {FirstCurve, 7300, 0.75, false}})
        {
            SCOPED_TRACE(testing::Message() << dragged << " by " << way << ", scale " << scale << (hasElbow ? ", elbow" : ""));
            sample::RunWithTees<Kind> document(scale);
            if (hasElbow)
            {
                // The run ends at X = 12000, where this curve starts and turns off to negative Y.
                // It has the scale of the run's last curve, so the elbow joins equal sizes.
                IMepCurve* const aside = document.Draw({12000, 0, 0}, {12000, -3000, 0}, scale);
                document.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(document.Run.back(), 1), GetConnector(aside, 0)); });
            }
            // The order has to match Dragged: 0 and 1 are the tees, 2 is FirstCurve.
            const ElementId ids[] = {document.Tees[0]->GetElementId(), document.Tees[1]->GetElementId(), document.Run[0]->GetElementId()};
            // The result isn't looked at. Kinds differ in the room that their fittings need, so a
            // drag may be allowed for one and refused for another; preview and release just have
            // to agree.
            ExpectPreviewAndReleaseToAgree(document, ids[dragged], {way, 0, 0});
        }
    }
} // namespace

TEST(MepNetworkShadow, AllKindsShowWhatTheReleaseLeaves)
{
    {
        // The trace ends with its block, so a failure names the kind it belongs to and no other.
        SCOPED_TRACE("pipes");
        DragAlongARun<sample::Pipes>();
    }
    {
        SCOPED_TRACE("rectangular ducts");
        DragAlongARun<sample::RectangularDucts>();
    }
    {
        SCOPED_TRACE("round ducts");
        DragAlongARun<sample::RoundDucts>();
    }
    {
        SCOPED_TRACE("trays");
        DragAlongARun<sample::CableTrays>();
    }
}

// The second tee becomes an elbow, and the duct that leads there as narrow as the one behind it was.
TEST(MepNetworkShadow, TheNextFittingTakesOtherSizes)
{
    const RepairSwitch repair;
    for (const bool isTransition : {true, false})
    {
        SCOPED_TRACE(isTransition ? "transition" : "tee");
        sample::DuctDocument document;
        const auto draw = [&](const Vector3d& start, const Vector3d& end, double width) {
            return document.AddDuct(document.MakeRectangular(start, end, width));
        };
        // The second tee sits at 6000. Dragged by 5000 it gets to 11000, past the free end of the
        // last duct at 9000. The duct that leads there changes from 300 to 200 behind a
        // transition, or from 400 to 300 behind a tee, so the fitting at 3000, which isn't
        // dragged, has to be made for other sizes.
        Duct* const ducts[] = {draw({0, 0, 0}, {3000, 0, 0}, isTransition ? 400 : 250), draw({3000, 0, 0}, {6000, 0, 0}, isTransition ? 300 : 400),
                               draw({6000, 0, 0}, {9000, 0, 0}, isTransition ? 200 : 300)};
        // Needed for the first tee alone; with a transition it stays null and isn't used.
        Duct* const firstBranch = isTransition ? nullptr : draw({3000, 0, 0}, {3000, 3000, 0}, 300);
        Duct* const branch = draw({6000, 0, 0}, {6000, 3000, 0}, 300);
        ElementId teeId;
        document.Change([&] {
            if (isTransition)
                TavoFittingUtils::NewTransitionFitting(GetConnector(ducts[0], 1), GetConnector(ducts[1], 0));
            else
                TavoFittingUtils::NewTeeFitting(GetConnector(ducts[0], 1), GetConnector(ducts[1], 0), GetConnector(firstBranch, 0));
            teeId = TavoFittingUtils::NewTeeFitting(GetConnector(ducts[1], 1), GetConnector(ducts[2], 0), GetConnector(branch, 0))->GetElementId();
        });
        EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(document, teeId, {5000, 0, 0}));
    }
}

// The run goes past the end of its branch, which comes to lie on the other side, where it may get too short for the tee.
TEST(MepNetworkShadow, ASlantedBranchTurnsOver)
{
    const RepairSwitch repair;
    // The slanted branch ends at Y = -2000. Dragged to -5000, the run lies 3000 beyond that end,
    // which is enough; at -4140 it is 2140, and the move has to be refused by both preview and
    // release.
    for (const auto& [way, hasRoom] : {std::pair(5000., true), {4140., false}})
    {
        SCOPED_TRACE(way);
        sample::PipeNetwork network;
        const std::array pipes{network.AddPipe({0, 0, 0}, {3000, 0, 0}), network.AddPipe({3000, 0, 0}, {6500, 0, 0}),
                               network.AddPipe({6500, 0, 0}, {10000, 0, 0})};
        // The first branch belongs to the joint at 3000 and the second to the one at 6500. The
        // second one is square to the run and simply gets longer.
        sample::AddTees(network, pipes, {network.AddPipe({3000, 0, 0}, {5000, -2000, 0}), network.AddPipe({6500, 0, 0}, {6500, 3000, 0})});
        EXPECT_EQ(ExpectPreviewAndReleaseToAgree(network, pipes[1]->GetElementId(), {0, -way, 0}), hasRoom);
    }
}

// Two pipes without a fitting between them can't change places.
TEST(MepNetworkShadow, RefusesWhatTheReleaseRefusesAtABareJoint)
{
    const RepairSwitch repair;
    sample::PipeNetwork network;
    Pipe* const first = network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const second = network.AddPipe({3000, 0, 0}, {6000, 0, 0});
    network.Change([&] { GetConnector(first, 1)->ConnectTo(GetConnector(second, 0)); });
    // The start of the second pipe would come to 3000 - 3250 = -250, beyond the far end of the
    // first at 0, so the two would have to swap their order.
    EXPECT_FALSE(ExpectPreviewAndReleaseToAgree(network, second->GetElementId(), {-3250, 0, 0}));
}

// The narrow pipe goes, and the cap closes the thick one.
TEST(MepNetworkShadow, ACapTakesTheSizeOfItsNewPipe)
{
    const RepairSwitch repair;
    sample::PipeNetwork network;
    Pipe* const narrow = network.AddPipe({0, 0, 0}, {6000, 0, 0}, 32);
    Pipe* const thick = network.AddPipe({6000, 0, 0}, {7500, 0, 0});
    Pipe* const branch = network.AddPipe({6000, 0, 0}, {6000, 2000, 0});
    IPipeFitting* const cap = network.AddFitting(FittingPartType::Cap, {0, 0, 0});
    network.Change([&] {
        // The cap closes the narrow pipe's start, so it was made for a diameter of 32 before the
        // drag.
        GetConnector(cap, 0)->ConnectTo(GetConnector(narrow, 0));
        TavoFittingUtils::NewTeeFitting(GetConnector(narrow, 1), GetConnector(thick, 0), GetConnector(branch, 0));
    });
    // The way brings the tee from 6000 to 7750, just past the thick pipe's far end at 7500.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(network, narrow->GetElementId(), {1750, 0, 0}));
}

// The branch opens to the west, as a bend at the eastern end does, but none at the western. A bend that stays keeps its sizes.
TEST(MepNetworkShadow, BendsOfTraysOpenToOneSide)
{
    const RepairSwitch repair;
    // The tee sits at 3000. By 5000 it gets to 8000, past the eastern end at 6000, where a bend
    // opens to the west like the riser. By -5000 it gets to -2000, past the western end at 0,
    // where the bend would have to open to the east, so the move is refused.
    for (const double way : {5000, -5000})
    {
        SCOPED_TRACE(way);
        sample::CableTrayDocument document;
        const auto draw = [&](const Vector3d& start, const Vector3d& end, const Vector3d& opening, double width) {
            CableTrayInput input = document.MakeChannel(start, end, width);
            // Replaces the normal that MakeChannel has set. For a riser it decides to which side
            // the tray is open, and so which bends fit on it.
            input.CurveNormal = opening;
            return document.AddTray(input);
        };
        CableTray* const first = draw({0, 0, 0}, {3000, 0, 0}, Vector3d::UnitZ, 300);
        CableTray* const second = draw({3000, 0, 0}, {6000, 0, 0}, Vector3d::UnitZ, 200);
        CableTray* const riser = draw({3000, 0, 0}, {3000, 0, 3000}, -Vector3d::UnitX, 300);
        // Exists just for the way to the east. It puts an elbow at the western end, which is the
        // bend that stays and has to keep its sizes while the trays beside it change.
        CableTray* const drop = way > 0 ? draw({0, 0, 0}, {0, 0, -3000}, -Vector3d::UnitX, 300) : nullptr;
        ElementId teeId;
        document.Change([&] {
            teeId = TavoFittingUtils::NewTeeFitting(GetConnector(first, 1), GetConnector(second, 0), GetConnector(riser, 0))->GetElementId();
            if (drop)
                TavoFittingUtils::NewElbowFitting(GetConnector(first, 0), GetConnector(drop, 0));
        });
        EXPECT_EQ(ExpectPreviewAndReleaseToAgree(document, teeId, {way, 0, 0}), way > 0);
    }
}

// Above the end of its riser, the level tray would need a bend that opens downwards.
TEST(MepNetworkShadow, BendsOfTraysThatLeadUpDontTurnOver)
{
    const RepairSwitch repair;
    sample::CableTrayDocument document;
    CableTray* const level = document.AddTray(document.MakeChannel({0, 0, 0}, {3000, 0, 0}));
    CableTrayInput input = document.MakeChannel({0, 0, 0}, {0, 0, 3000});
    // The riser opens towards the level tray, which leads to positive X from the same point.
    input.CurveNormal = Vector3d::UnitX;
    CableTray* const riser = document.AddTray(input);
    // Both trays start at the origin, so the elbow joins connector 0 of each.
    document.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(level, 0), GetConnector(riser, 0)); });
    // The riser ends at 3000, so the level tray would come to lie 2000 above that end and the
    // riser would have to lead down from it.
    EXPECT_FALSE(ExpectPreviewAndReleaseToAgree(document, level->GetElementId(), {0, 0, 5000}));
}

namespace
{
    // In place of the curve between them. The second, with all behind it, comes to the first.
    template <class Document>
    void JoinDirectly(Document& document, IConnector* first, IConnector* second)
    {
        // ASSERT_TRUE leaves just this helper when it fails, not the test that calls it. The steps
        // share one change, so that the network is put right for the new joint and not for the
        // states between.
        ASSERT_TRUE(document.Change([&] {
            // The curve is found through the first connector, so it has to be deleted while the
            // two are still connected.
            document->DeleteElement(first->GetConnectedElementId());
            const Vector3d gap = second->GetCoordinate().GetOrigin() - first->GetCoordinate().GetOrigin();
            // Moving by the negative gap puts the second connector exactly on the first: with the
            // first at X = 3100 and the second at 5900, the gap is 2800 and the owner moves by
            // -2800. Only then can the two be connected without a bad joint.
            second->GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(-gap));
            first->ConnectTo(second);
        }));
    }
} // namespace

// Their branches come to lie on the other side.
TEST(MepNetworkShadow, TeesOfTraysThatAreJoinedDirectlyTurnOver)
{
    const RepairSwitch repair;
    sample::RunWithTees<sample::CableTrays> document(1);
    JoinDirectly(document, GetConnector(document.Tees[0], 1), GetConnector(document.Tees[1], 0));
    // The run's last curve is dragged sideways, and both tees have to go with it. No curve between
    // them can give way, so they have to be worked out together.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(document, document.Run[2]->GetElementId(), {0, 5000, 0}));
}

// The wide duct between the tees goes. Then the second tee gets as narrow as the duct behind the elbow that sits on it, and so does that.
TEST(MepNetworkShadow, FittingsThatAreJoinedDirectlyTakeOtherSizesTogether)
{
    const RepairSwitch repair;
    sample::DuctDocument document;
    const auto draw = [&](const Vector3d& start, const Vector3d& end, double width) { return document.AddDuct(document.MakeRectangular(start, end, width)); };
    const std::array ducts{draw({0, 0, 0}, {3000, 0, 0}, 400), draw({3000, 0, 0}, {6000, 0, 0}, 500), draw({6000, 0, 0}, {9000, 0, 0}, 500)};
    const auto tees = sample::AddTees(document, ducts, {draw({3000, 0, 0}, {3000, 3000, 0}, 400), draw({6000, 0, 0}, {6000, 3000, 0}, 400)});
    Duct* const last = draw({9000, 0, 0}, {9000, -3000, 0}, 400);
    IMepFitting* elbow = nullptr;
    document.Change([&] { elbow = TavoFittingUtils::NewElbowFitting(GetConnector(ducts[2], 1), GetConnector(last, 0)); });
    // Deletes the third duct and brings the elbow up to the second tee. From here on they share a
    // joint, and neither can change its size without the other.
    JoinDirectly(document, GetConnector(tees[1], 1), GetConnector(elbow, 0));
    // Makes sure that the elbow still has the wide size before the drag. Otherwise the 400 at the
    // end would prove nothing.
    ASSERT_EQ(GetConnector(elbow, 1)->GetSectionData()->GetWidth(), 500);
    // The first tee goes from 3000 to -1000, past the free end of the first duct at 0.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(document, tees[0]->GetElementId(), {-4000, 0, 0}));
    EXPECT_EQ(GetConnector(elbow, 1)->GetSectionData()->GetWidth(), 400);
}

// A sharp elbow becomes two with a short pipe between, or is refused.
TEST(MepNetworkShadow, AsksTheInstalledConnectFactory)
{
    // Answers for elbows alone, as the drag below asks for nothing else. The other functions are
    // there because the interface demands them.
    class Factory : public ITavoFittingConnectFactory
    {
    public:
        void ConnectTwo(Lines& lines, const CurveEnd& first, const CurveEnd& second) override
        {
            // Adding no lines is how the factory says that the ends can't be connected. The
            // preview has to turn that into a refusal with its usual reason.
            if (!CanConnect)
                return;
            // Both curves are taken to start at the corner where they would meet, and to lead away
            // from it.
            const Vector3d corner = first.second->GetStartPoint();
            // Cuts 1000 off each curve. With the corner at (-2000, 0, 0) the point on the level
            // pipe is (-1000, 0, 0). A curve shorter than 1000 would be turned round, which the
            // lengths in this test rule out.
            const Vector3d onFirst = corner + (first.second->GetEndPoint() - corner).Normalize() * 1000;
            const Vector3d onSecond = corner + (second.second->GetEndPoint() - corner).Normalize() * 1000;
            // Three lines from one far end to the other: what is left of the first curve, the
            // short piece across the corner, and what is left of the second.
            lines.push_back(ILine3d::Create(onFirst, first.second->GetEndPoint()));
            lines.push_back(ILine3d::Create(onFirst, onSecond));
            lines.push_back(ILine3d::Create(onSecond, second.second->GetEndPoint()));
        }
        void ConnectThree(Lines&, const CurveEnd&, const CurveEnd&, const CurveEnd&) override {}
        void ConnectElbow(IConnector*, IConnector*) override {}
        void ConnectTee(IConnector*, IConnector*, IConnector*) override {}
        void ConnectCross(IConnector*, IConnector*, IConnector*, IConnector*) override {}
        // Switched off in the middle of the drag, to see that the factory is asked again at the
        // next step.
        bool CanConnect = true;
    } factory;
    const RepairSwitch repair;
    sample::PipeNetwork network;
    Pipe* const pipe = network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const slant = network.AddPipe({3000, 0, 0}, {6000, 3000, 0});
    ElementId elbowId;
    network.Change([&] { elbowId = TavoFittingUtils::NewElbowFitting(GetConnector(pipe, 1), GetConnector(slant, 0))->GetElementId(); });
    // Installed for the whole process, and it points to a local object, so it must be taken out
    // before the test ends. The elbow is made first, without it.
    ITavoFittingConnectFactory::Set(&factory);
    Preview preview(network, elbowId);
    preview.Step({-5000, 0, 0}); // both pipes lead east from there
    EXPECT_TRUE(preview.Status.IsNetworkValid);
    // The two long pipes, the short one between them, and an elbow at either end of that.
    EXPECT_EQ(preview.GetLook().Bodies.size(), 5u);
    factory.CanConnect = false;
    // The shadow doesn't move; only the factory's answer has changed since the last step.
    preview.Step({});
    // Comes before the last checks, and nothing since the installation can leave the test early,
    // so the pointer never outlasts the factory.
    ITavoFittingConnectFactory::Set(nullptr);
    EXPECT_FALSE(preview.Status.IsNetworkValid);
    EXPECT_EQ(preview.Status.Reason, L"位置不足，无法连接");
}

namespace
{
    // Pipes of 3000 each, one after the other to the east.
    struct PipeRun : sample::DeviceNetwork
    {
        // Takes one diameter for each pipe, from west to east. The pipes touch but aren't joined;
        // that is left to AddTee or to the test.
        explicit PipeRun(const std::vector<double>& diameters)
        {
            for (const double diameter : diameters)
            {
                // The number of pipes made so far gives the place: the third starts at 2 * 3000 =
                // 6000 and ends at 9000.
                const double start = 3000. * static_cast<double>(Pipes.size());
                Pipes.push_back(AddPipe({start, 0, 0}, {start + 3000, 0, 0}, diameter));
            }
        }
        // Puts a tee between the pipe with the given index and the next one, which has to exist.
        // The branch leads 2000 towards positive Y. AddTee(0) makes a tee at 3000, AddTee(1) one
        // at 6000.
        ElementId AddTee(size_t before, double branchDiameter = 100)
        {
            const Vector3d place = Pipes[before]->GetEndPoint();
            Pipe* const branch = AddPipe(place, place + Vector3d(0, 2000, 0), branchDiameter);
            ElementId id;
            Change([&] {
                id = TavoFittingUtils::NewTeeFitting(GetConnector(Pipes[before], 1), GetConnector(Pipes[before + 1], 0), GetConnector(branch, 0))
                         ->GetElementId();
            });
            return id;
        }

        // From west to east, as drawn. Tests shorten them and join them through these pointers.
        std::vector<Pipe*> Pipes;
    };

    // It stands on its duct's underside, and is half as long as wide.
    ElementId LoadDamper(IDocument* document)
    {
        // Makes a parameter from its definition. It has no value yet; the callers set that right
        // after.
        const auto make = [](const IParameterDefinition* definition) {
            return IParameter::CreateParameter(nullptr, definition->GetStorageType(), {}, definition->GetUid(), ParameterProcessType::Type3);
        };
        FamilyDefinition definition;
        definition.Name = L"Damper";
        definition.CategoryUid = TavoCategoryUniIdentities::BICU_HVAC_DUCT_VALVE;
        // The sizes are parameters of the instance, not of the type, so each damper can take the
        // size of its own ducts. New ones are 400 wide and 200 high.
        for (const auto& [size, value] : {std::pair(host::Width(), 400.), {host::Height(), 200.}})
        {
            definition.InstanceParameters.push_back(make(size));
            definition.InstanceParameters.back()->SetValueAsDouble(value);
        }
        definition.TypeParameters.push_back(make(GetParamDef_DevicePartType()));
        definition.TypeParameters.back()->SetValueAsInt(6);
        // Captured by value below, since the two functions go into the library with the definition
        // and are called long after this one has returned.
        const auto read = [](const IInstance& instance, const IParameterDefinition* size) {
            return instance.GetElementParameters()->GetParameterByUid(size->GetUid())->GetValueAsDouble();
        };
        // Reads the sizes at each call, so the shape follows when they change. At 400 by 200 it is
        // 200 long, from -100 to 100 along X, centred across, and rises from 0 to 200.
        definition.CreateShape = [=](const IInstance& instance) {
            const double width = read(instance, host::Width()), height = read(instance, host::Height());
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(IGraphicsBRepBody::Create(
                QoBodyBuilder::CreateSolidCuboid(Coordinate3d({-width / 4, -width / 2, 0}, Vector3d::UnitX, Vector3d::UnitY), {width / 2, width, height})));
            return shape;
        };
        definition.CreateConnectors = [=](const IInstance& instance) -> OwnerPtr<IParameterValueStorage> {
            OwnerPtr<IMEPConnectorCustomDatas> connectors = IMEPConnectorCustomDatas::Create();
            for (const int id : {0, 1})
            {
                // Connector 0 looks to negative X and connector 1 to positive X.
                const Vector3d away(id ? 1 : -1, 0, 0);
                OwnerPtr<IDuctConnectorData> connector = IDuctConnectorData::Create();
                // Hands over the value together with the parameter that it comes from, so the
                // connector's size is tied to the instance's.
                connector->SetWidth({read(instance, host::Width()), host::Width()->GetUid()});
                connector->SetHeight({read(instance, host::Height()), host::Height()->GetUid()});
                connector->SetConnectorId(id);
                // In the middle of an end face: at 400 by 200 that is 100 from the centre and 100
                // above the base. The two axes are chosen so that their cross product points
                // outwards: for connector 1, Z x X = Y, and Y x Z = X.
                connector->SetCoordinate(Coordinate3d(away * (read(instance, host::Width()) / 4) + Vector3d(0, 0, read(instance, host::Height()) / 2),
                                                      Vector3d::UnitZ.Cross(away), Vector3d::UnitZ));
                connector->SetIsPrimary(id == 0);
                // Each names the other as the opposite end of the passage: 0 has 1 and 1 has 0.
                connector->SetLinkedNumber(1 - id);
                connectors->AddData(std::move(connector));
            }
            return connectors;
        };
        // The definition is moved away here and must not be used afterwards.
        FamilyLibrary::Register(L"Damper", std::move(definition));
        IInstanceType* const type = FamilyLibrary::Load(document, L"Damper")->GetInstanceTypes().front();
        IMepDeviceType::Create(type);
        type->GetBasicInformation()->SetName(L"标准");
        return type->GetElementId();
    }
} // namespace

// A valve that grows may get too long for the end of the run.
TEST(MepNetworkShadow, AValveTakesTheSizeOfThePipesBetweenWhichItComes)
{
    const RepairSwitch repair;
    // The valve's centre is at 6000. By -4000 it gets to 2000, well within the thick pipe. By
    // -5930 it is 70 from the end of the run: the gap for the small valve is 100, half of which
    // would still fit, but half of the grown one doesn't.
    for (const auto& [way, hasRoom] : {std::pair(-4000., true), {-5930., false}})
    {
        SCOPED_TRACE(way);
        PipeRun run({100, 50, 50});
        run.AddTee(0);
        // Opens a gap of 100 around 6000, in which the valve is then placed.
        run.Change([&] {
            run.Pipes[1]->SetEndPoint({5950, 0, 0});
            run.Pipes[2]->SetStartPoint({6050, 0, 0});
        });
        const ElementId valveId = run.AddValve(run.Pipes[1], run.Pipes[2])->GetElementId();
        EXPECT_EQ(ExpectPreviewAndReleaseToAgree(run, valveId, {way, 0, 0}), hasRoom);
    }
}

// The damper goes from a duct of 400 by 200 to one of 500 by 300. It has to grow and, as its
// connectors are at half its height, to sink as well: from a base 100 below the axis to one 150
// below.
TEST(MepNetworkShadow, ADamperTakesTheSizeOfTheDuctsBetweenWhichItComesAndStaysOnTheirAxis)
{
    const RepairSwitch repair;
    sample::DuctDocument document;
    const auto draw = [&](double start, double end, double width, double height) {
        return document.AddDuct(document.MakeRectangular({start, 0, 0}, {end, 0, 0}, width, height));
    };
    // The gap between the second and the third duct is 200, which is the length of a damper 400
    // wide. The first duct is the larger one and ends at a transition.
    Duct* const ducts[] = {draw(0, 3000, 500, 300), draw(3000, 5900, 400, 200), draw(6100, 9000, 400, 200)};
    ElementId damperId;
    // Placed 100 below the axis, so that the connectors, 100 above its base, lie on it.
    document.Change([&] { damperId = host::PlaceDevice(document, LoadDamper(document), document.LevelId, {6000, 0, -100}); });
    IMepInstance* const damper = TavoAndZundElementConverter::ToMepInstance(document->GetElement(damperId));
    document.Change([&] {
        TavoFittingUtils::NewTransitionFitting(GetConnector(ducts[0], 1), GetConnector(ducts[1], 0));
        GetConnector(damper, 0)->ConnectTo(GetConnector(ducts[1], 1));
        GetConnector(damper, 1)->ConnectTo(GetConnector(ducts[2], 0));
    });
    // The damper goes from 6000 to 1500, past the transition at 3000 and into the first duct.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(document, damperId, {-4500, 0, 0}));
    // Shows that the damper itself was resized, which equal boxes in preview and release wouldn't
    // tell.
    EXPECT_EQ(GetConnector(damper, 0)->GetSectionData()->GetHeight(), 300);
}

// The thick pipe comes to where the tap is, or the transition at its end does.
TEST(MepNetworkShadow, ATapTakesTheSizeOfItsNewPipe)
{
    const RepairSwitch repair;
    // The tap sits at 4500 and the tee at 3000. By 2500 the tee gets to 5500, so the tap is on the
    // thick pipe then. By 1380 it gets to 4380, just 120 before the tap, where the transition
    // needs the place.
    for (const auto& [way, hasPlace] : {std::pair(2500., true), {1380., false}})
    {
        SCOPED_TRACE(way);
        PipeRun run({100, 50});
        const ElementId teeId = run.AddTee(0);
        Pipe* const branch = run.AddPipe({4500, 0, 500}, {4500, 0, 2000}, 25);
        IPipeFitting* const tap = run.AddFitting(FittingPartType::Tap, {4500, 0, 0});
        run.Change([&] {
            // A tap sits on a connector made for it along the pipe, not on an end, so the pipe
            // isn't cut.
            GetConnector(tap, 0)->ConnectTo(run.Pipes[1]->AddCurveConnector({4500, 0, 0}));
            GetConnector(tap, 1)->ConnectTo(GetConnector(branch, 0));
        });
        EXPECT_EQ(ExpectPreviewAndReleaseToAgree(run, teeId, {way, 0, 0}), hasPlace);
    }
}

// The duct is dragged with the terminal below it, or the transition past that.
TEST(MepNetworkShadow, AirTerminalsStayOnTheFacesOfTheirDucts)
{
    const RepairSwitch repair;
    // In the first case the terminal follows its duct aside. In the second, the transition goes
    // from 3000 to 6000 and so passes the terminal at 4500, which then hangs below the high duct:
    // its face is 150 below the axis instead of 100, so the terminal has to go down by 50.
    for (const Vector3d& way : {Vector3d(0, 500, 0), Vector3d(3000, 0, 0)})
    {
        SCOPED_TRACE(way.GetX());
        sample::DuctDocument document;
        Duct* const high = document.AddDuct(document.MakeRectangular({0, 0, 0}, {3000, 0, 0}, 400, 300));
        Duct* const flat = document.AddDuct(document.MakeRectangular({3000, 0, 0}, {9000, 0, 0}, 400, 200));
        ElementId transitionId, terminalId;
        document.Change([&] {
            transitionId = TavoFittingUtils::NewTransitionFitting(GetConnector(high, 1), GetConnector(flat, 0))->GetElementId();
            terminalId = host::PlaceDevice(document, host::LoadDeviceFamilies(document).at(host::Device::AirTerminal), document.LevelId, {4500, 0, -100});
        });
        IConnector* const throat = GetConnector(TavoAndZundElementConverter::ToMepInstance(document->GetElement(terminalId)), 0);
        // A change of its own, after the one that places the terminal, because the connector can
        // be fetched only from the finished instance.
        document.Change([&] { throat->ConnectTo(flat->AddCurveConnector({4500, 0, 0})); });
        EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(document, way.GetX() > 0 ? transitionId : flat->GetElementId(), way));
    }
}

// The pipe behind the transition lies lower.
TEST(MepNetworkShadow, ATapGoesToTheAxisOfItsNewPipe)
{
    const RepairSwitch repair;
    sample::PipeNetwork network;
    Pipe* const pipes[] = {network.AddPipe({0, 0, 0}, {3000, 0, 0}), network.AddPipe({3000, 0, -25}, {9000, 0, -25}, 50)};
    Pipe* const branch = network.AddPipe({4500, 0, 500}, {4500, 0, 2000}, 25);
    IPipeFitting* const tap = network.AddFitting(FittingPartType::Tap, {4500, 0, -25});
    ElementId transitionId;
    network.Change([&] {
        transitionId = TavoFittingUtils::NewTransitionFitting(GetConnector(pipes[0], 1), GetConnector(pipes[1], 0))->GetElementId();
        GetConnector(tap, 0)->ConnectTo(pipes[1]->AddCurveConnector({4500, 0, -25}));
        GetConnector(tap, 1)->ConnectTo(GetConnector(branch, 0));
    });
    // The transition goes from 3000 to 6000, past the tap at 4500. There the axis is at 0 and no
    // longer at -25, so the tap has to rise by 25 and its branch has to fit.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(network, transitionId, {3000, 0, 0}));
}

// The pipe behind the transition lies lower: the branch goes there as a whole, and aside as far as it is dragged.
TEST(MepNetworkShadow, ABranchThatGoesToAnotherAxisKeepsItsLength)
{
    const RepairSwitch repair;
    sample::PipeNetwork network;
    // All three meet end to end along X, but the last one lies 25 lower, which the transition at
    // 6000 makes up for.
    Pipe* const pipes[] = {network.AddPipe({0, 0, 0}, {3000, 0, 0}), network.AddPipe({3000, 0, 0}, {6000, 0, 0}),
                           network.AddPipe({6000, 0, -25}, {9000, 0, -25}, 50)};
    Pipe* const branch = network.AddPipe({3000, 0, 0}, {3000, 2000, 0});
    network.Change([&] {
        TavoFittingUtils::NewTransitionFitting(GetConnector(pipes[1], 1), GetConnector(pipes[2], 0));
        TavoFittingUtils::NewTeeFitting(GetConnector(pipes[0], 1), GetConnector(pipes[1], 0), GetConnector(branch, 0));
    });
    // The branch goes from 3000 to 7500, past the transition and onto the lower pipe. The 25
    // downwards aren't part of the drag and come from the new axis.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(network, branch->GetElementId(), {4500, 500, 0}));
}

// Both are longer than new ones. Where the pipes at the ends are equal, neither is left.
TEST(MepNetworkShadow, TransitionsStayOnlyBetweenDifferentSizes)
{
    const RepairSwitch repair;
    // The second transition, dragged from 6000 to 2000, passes the first at 3000, and the pipe of
    // 50 between them goes. Then 100 meets 100 and one pipe is left, or 100 meets 80 and there are
    // two pipes with one transition.
    for (const auto& [last, bodyCount] : {std::pair(100., 1u), {80., 3u}})
    {
        SCOPED_TRACE(last);
        PipeRun run({100, 50, last});
        ElementId id;
        for (const size_t i : {0, 1})
            run.Change([&] {
                // After the loop this is the second transition, the one that is dragged.
                id = TavoFittingUtils::NewTransitionFitting(GetConnector(run.Pipes[i], 1), GetConnector(run.Pipes[i + 1], 0))->GetElementId();
                TavoElementUtils::SetParameterValue(run->GetElement(id), GetParamDef_TransitionLengthParameter()->GetUid(), 250);
            });
        EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(run, id, {-4000, 0, 0}));
        // Checks the count in the document as well, since the comparison of boxes would accept a
        // needless body that both preview and release have.
        EXPECT_EQ(GetLook(run).Bodies.size(), bodyCount);
    }
}

// The tee goes from 3000 to -2000, past the free end at 0, and the pipe between it and the
// coupling takes another size. A union joins equal pipes alone, so it can't stay, though nobody
// has dragged it.
TEST(MepNetworkShadow, ATransitionTakesThePlaceOfAUnionBetweenDifferentSizes)
{
    const RepairSwitch repair;
    PipeRun run({100, 80, 80});
    const ElementId teeId = run.AddTee(0);
    IPipeFitting* const coupling = run.AddFitting(FittingPartType::Union, {6000, 0, 0});
    run.Change([&] {
        GetConnector(coupling, 0)->ConnectTo(GetConnector(run.Pipes[1], 1));
        GetConnector(coupling, 1)->ConnectTo(GetConnector(run.Pipes[2], 0));
    });
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(run, teeId, {-5000, 0, 0}));
    // The dragged fitting and the transition. A union kept beside them would make it three.
    EXPECT_EQ(run.GetFittings().size(), 2u);
}

// It sits on the tee's branch, without a pipe between.
TEST(MepNetworkShadow, WhatSitsOnATeeMakesRoomWhenThatGrows)
{
    const RepairSwitch repair;
    // What sits on the tee: one valve, two valves in a row, or a transition followed by a valve.
    for (const auto& [hasTransition, valveCount] : {std::pair(false, 1u), {false, 2u}, {true, 1u}})
    {
        SCOPED_TRACE(testing::Message() << (hasTransition ? "transition, " : "") << valveCount);
        PipeRun run({100, 50, 50});
        run.Change([&] { TavoFittingUtils::NewTransitionFitting(GetConnector(run.Pipes[0], 1), GetConnector(run.Pipes[1], 0)); });
        const ElementId teeId = run.AddTee(1, 50);
        IConnector* const port = GetConnector(run.GetFitting(teeId), 2);
        // Fetched before the two are separated, as the port no longer leads to the pipe
        // afterwards.
        IConnector* const pipeEnd = port->GetConnectedConnector();
        // Keeps the port's first position for the comparison at the end, when the tee has grown.
        const Vector3d place = port->GetCoordinate().GetOrigin();
        std::vector<IMepInstance*> parts;
        if (hasTransition)
            parts.push_back(run.AddFitting(FittingPartType::Transition, place));
        for (size_t i = 0; i < valveCount; ++i)
            parts.push_back(run.AddDevice(host::Device::Valve, place));
        run.Change([&] {
            port->DisconnectFrom(pipeEnd);
            // The free end of the chain so far. It starts at the tee and moves on to the far
            // connector of each part that is added.
            IConnector* last = port;
            for (IMepInstance* const part : parts)
            {
                IElementTransformationComponent& component = *part->GetElement()->GetTransformationComponent();
                // Parts are placed along X, while the branch leads along Y. The turn has to come
                // before the shift below, which reads where connector 0 has got to.
                component.Rotate(place, Vector3d::UnitZ, Constants::MATH_PI / 2);
                component.Transform(Matrix4d::MakeTranslate(last->GetCoordinate().GetOrigin() - GetConnector(part, 0)->GetCoordinate().GetOrigin()));
                last->ConnectTo(GetConnector(part, 0));
                last = GetConnector(part, 1);
            }
            // The pipe gives up the length that the parts take, so that it starts where the last
            // of them ends.
            TavoAndZundElementConverter::ToMepCurve(pipeEnd->GetOwnerElement())->SetStartPoint(last->GetCoordinate().GetOrigin());
            last->ConnectTo(pipeEnd);
        });
        // The tee goes from 6000 to 2000, past the transition at 3000 and into the pipe of 100.
        EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(run, teeId, {-4000, 0, 0}));
        // The port has moved outwards, so the tee really has grown and the parts had to make room.
        // The next check shows that the first of them is still joined to it.
        EXPECT_GT(port->GetCoordinate().GetOrigin().GetY(), place.GetY() + 10);
        EXPECT_EQ(port->GetConnectedElementId(), parts.front()->GetElementId());
    }
}

// The elbow goes along with the end of the tee's branch, and the pipe behind it keeps its direction.
TEST(MepNetworkShadow, AnElbowOnATeeStaysSquareWhenThatGrows)
{
    const RepairSwitch repair;
    PipeRun run({100, 50, 50});
    run.Change([&] { TavoFittingUtils::NewTransitionFitting(GetConnector(run.Pipes[0], 1), GetConnector(run.Pipes[1], 0)); });
    const ElementId teeId = run.AddTee(1, 50);
    IConnector* const port = GetConnector(run.GetFitting(teeId), 2);
    Pipe* const aside = run.AddPipe({6000, 2000, 0}, {8000, 2000, 0}, 50);
    IMepFitting* elbow = nullptr;
    run.Change([&] {
        IMepCurve* const branch = TavoAndZundElementConverter::ToMepCurve(port->GetConnectedConnector()->GetOwnerElement());
        elbow = TavoFittingUtils::NewElbowFitting(GetConnector(branch, 1), GetConnector(aside, 0));
    });
    // Deletes the branch and pulls the elbow down to the tee. Then no pipe is left between them
    // that could take up the tee's growth.
    JoinDirectly(run, port, GetConnector(elbow, 0));
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(run, teeId, {-4000, 0, 0}));
}

// A tee without its first duct gets as narrow as the last, and a transition without its second comes along.
TEST(MepNetworkShadow, FreeEndsOfFittingsTakeSizeAndPlaceFromTheOthers)
{
    const RepairSwitch repair;
    {
        sample::RunWithTees<sample::RectangularDucts> document(0.75);
        // Leaves the first tee with a free end. That end has no duct to take its size from, so it
        // has to follow the others.
        document.Change([&] { document->DeleteElement(document.Run[0]->GetElementId()); });
        EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(document, document.Tees[1]->GetElementId(), {8000, 0, 0}));
    }
    sample::RectangularDucts document;
    IMepCurve* const ducts[] = {document.Draw({0, 0, 0}, {3000, 0, 0}), document.Draw({3000, 0, 0}, {6000, 0, 0}, 1.25),
                                document.Draw({6000, 0, 0}, {9000, 0, 0}, 0.75)};
    IMepCurve* const branch = document.Draw({3000, 0, 0}, {3000, 3000, 0});
    document.Change([&] {
        TavoFittingUtils::NewTeeFitting(GetConnector(ducts[0], 1), GetConnector(ducts[1], 0), GetConnector(branch, 0));
        TavoFittingUtils::NewTransitionFitting(GetConnector(ducts[1], 1), GetConnector(ducts[2], 0));
    });
    // The duct is deleted in a change of its own, once the transition has been made between both
    // ducts. What remains is a transition with one free end.
    document.Change([&] { document->DeleteElement(ducts[2]->GetElementId()); });
    // The middle duct takes the tee from 3000 to -1000, past the first duct's free end at 0.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(document, ducts[1]->GetElementId(), {-4000, 0, 0}));
}

// The family gets longer transitions for new fittings; the tee was measured before.
TEST(MepNetworkShadow, FittingsAreMeasuredAnewWhenTheirFamilyIsLoadedAgain)
{
    const RepairSwitch repair;
    // The first tee goes to 8000, past the second at 6000, or to 5650, which leaves 350 between
    // them. There the length of a transition can decide whether there is room.
    for (const double way : {5000., 2650.})
    {
        SCOPED_TRACE(way);
        PipeRun run({100, 100, 50});
        const ElementId teeIds[] = {run.AddTee(0), run.AddTee(1)};
        // Makes a step with the old family, so that sizes measured for it exist before the reload.
        // The temporary preview takes its shadow with it at the end of the statement.
        Preview(run, teeIds[0]).Step({5000, 0, 0});
        const std::wstring path = ObjectCast<IInstanceType>(run->GetElement(run.FittingTypes.at(FittingPartType::Transition)))->GetFamily()->GetPath();
        // Changes the definition in the library, which documents share. What this document has
        // loaded changes with the reload.
        const auto setLength = [&](double length) {
            for (const OwnerPtr<IParameter>& parameter : FamilyLibrary::Find(path)->InstanceParameters)
                if (parameter->GetParameterDefinitionUid() == GetParamDef_TransitionLengthParameter()->GetUid())
                    parameter->SetValueAsDouble(length);
        };
        setLength(300);
        std::wstring error;
        // An EXPECT and not an ASSERT, so that the library's length is put back even if the reload
        // fails.
        run.Change([&] { EXPECT_TRUE(FamilyUtils::ReloadFamily(run, {path, -1, -1, {}}, error, nullptr)); });
        // Back to the usual 100, or whatever loads the family later would get the long
        // transitions.
        setLength(100);
        ExpectPreviewAndReleaseToAgree(run, teeIds[0], {way, 0, 0});
    }
}

// It stands behind the second tee; between them comes a pipe as narrow as the one behind it.
TEST(MepNetworkShadow, ATransitionThatIsMadeAnewKeepsItsTypedLength)
{
    const RepairSwitch repair;
    PipeRun run({100, 100, 50});
    const ElementId teeId = run.AddTee(0, 50);
    run.AddTee(1);
    // Gives one length for each transition, so comparing the list checks their number as well.
    const auto getLengths = [&] {
        std::vector<double> lengths;
        for (const IMepFitting* const fitting : run.GetFittings())
            if (fitting->GetFittingPartType() == FittingPartType::Transition)
                lengths.push_back(fitting->GetElement()
                                      ->GetElementParameters()
                                      ->GetParameterByUid(GetParamDef_TransitionLengthParameter()->GetUid())
                                      ->GetValueAsDouble());
        return lengths;
    };
    // The one transition belongs to the second tee, which joins 100 to 50, and has the family's
    // length. The 250 set below stands for a length typed by the user.
    ASSERT_EQ(getLengths(), std::vector{100.});
    run.Change([&] {
        for (const IMepFitting* const fitting : run.GetFittings())
            if (fitting->GetFittingPartType() == FittingPartType::Transition)
                TavoElementUtils::SetParameterValue(fitting->GetElement(), GetParamDef_TransitionLengthParameter()->GetUid(), 250);
    });
    // The first tee goes from 3000 to 8000, past the second one at 6000, so the transition is
    // needed at another place and made there again.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(run, teeId, {5000, 0, 0}));
    EXPECT_EQ(getLengths(), std::vector{250.});
}

TEST(MepNetworkShadow, ShowsCoilPipesAndWhatIsJoinedWithoutCurves)
{
    sample::DeviceNetwork network;
    IMepFitting* const elbow = network.AddFitting(FittingPartType::Elbow, {0, 0, 0});
    IMepFitting* const other = network.AddFitting(FittingPartType::Elbow, {5000, 0, 0});
    // Here the gap leads from the other elbow to this one, so the other moves by it unchanged;
    // JoinDirectly measures the opposite way and needs the minus.
    const Vector3d gap = GetConnector(elbow, 1)->GetCoordinate().GetOrigin() - GetConnector(other, 0)->GetCoordinate().GetOrigin();
    network.Change([&] { other->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(gap)); });
    network.Change([&] { GetConnector(elbow, 1)->ConnectTo(GetConnector(other, 0)); });
    // The case is about a joint without a curve. If the connection had failed, the drag below
    // would test something else.
    ASSERT_TRUE(GetConnector(elbow, 1)->IsConnected());
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(network, elbow->GetElementId(), {0, 300, 0}));
    {
        Preview preview(network, elbow->GetElementId());
        preview.Step({0, 300, 0});
        // Both elbows: the one that isn't dragged has nothing between that could stretch, so it
        // moves and has to be shown.
        EXPECT_EQ(preview.GetLook().Bodies.size(), 2u);
    }

    // The coil consists of two lines with a corner at (2000, 9000, 0). It lies far from the
    // elbows, so the two parts of the test don't meet.
    CoilPipeInput input;
    input.Document = network;
    input.TypeId = network.PipeTypeId;
    input.AssociatedPlaneId = network.LevelId;
    input.CategoryUid = TavoCategoryUniIdentities::BICU_COILPIPE_CURVE;
    input.Curves.push_back(ILine3d::Create({0, 9000, 0}, {2000, 9000, 0}));
    input.Curves.push_back(ILine3d::Create({2000, 9000, 0}, {2000, 12000, 0}));
    input.Diameter = 100;
    ICoilPipe* coil = nullptr;
    network.Change([&] { coil = ICoilPipe::Create(input); });
    Pipe* const behind = network.AddPipe({2000, 12000, 0}, {2000, 15000, 0});
    // Connector 1 is at the coil's end, (2000, 12000, 0), where the pipe starts.
    network.Change([&] { GetConnector(coil, 1)->ConnectTo(GetConnector(behind, 0)); });
    ASSERT_TRUE(GetConnector(behind, 0)->IsConnected());
    // Dragging the pipe aside forces the coil to follow, though it is neither a straight pipe nor
    // a fitting.
    EXPECT_TRUE(ExpectPreviewAndReleaseToAgree(network, behind->GetElementId(), {500, 0, 0}));
}

// The damper goes along, and the branch stays level.
TEST(MepNetworkShadow, ABranchWithADamperGoesAlongWithItsDuctThatGetsHigher)
{
    sample::DuctDocument document;
    const auto draw = [&](const Vector3d& start, const Vector3d& end) { return document.AddDuct(document.MakeRectangular(start, end)); };
    Duct* const held = draw({0, 0, 0}, {3000, 0, 0});
    Duct* const next = draw({3000, 0, 0}, {6000, 0, 0});
    Duct* const branch = draw({3000, 0, 0}, {3000, 3000, 0});
    // Leaves 200 behind the branch for the damper, which is as long as that when it is 400 wide.
    Duct* const behind = draw({3000, 3200, 0}, {3000, 6000, 0});
    ElementId damperId;
    document.Change([&] { damperId = host::PlaceDevice(document, LoadDamper(document), document.LevelId, {3000, 3100, -100}); });
    IElement* const element = document->GetElement(damperId);
    IMepInstance* const damper = TavoAndZundElementConverter::ToMepInstance(element);
    document.Change([&] {
        // Turns the damper from X to Y about its own centre. Connector 0 then lies at Y = 3000, on
        // the branch, and connector 1 at 3200, on the duct behind.
        element->GetTransformationComponent()->Transform(Matrix4d::MakeRotate({3000, 3100, 0}, Vector3d::UnitZ, Constants::MATH_PI_2));
        EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(held, 1), GetConnector(next, 0), GetConnector(branch, 0)));
        GetConnector(damper, 0)->ConnectTo(GetConnector(branch, 1));
        GetConnector(damper, 1)->ConnectTo(GetConnector(behind, 0));
    });
    // With the bottom held, a greater height lifts the duct's axis, and the tee with the branch
    // has to go up with it.
    document.Change([&] { held->SetVerticalAlignment(VerticalAlignment::Bottom); });
    EXPECT_TRUE(document.Change([&] { EXPECT_TRUE(held->SetHeight(400)); }));
    // If the damper stayed where it was, the branch would rise at the tee alone and slope down to
    // its other end.
    EXPECT_NEAR(branch->GetStartPoint().GetZ(), branch->GetEndPoint().GetZ(), 1e-6);
    EXPECT_EQ(sample::DescribeBadJoints(*document), "");
}
