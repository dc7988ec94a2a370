// What pipes cost: drawing more of them, moving one among many, lifting many at once, pictures of them, and the memory of one more.
#include <algorithm>
#include <deque>

#include "Drawing/SvgDrawing.h"
#include "Measure.h"
#include "Support/DeviceNetwork.h"
#include "TavoModel/DocumentEventHandler/TavoModelViewElementVisibilityFilter.h"
#include "TavoModelInterface/IDisplayPickFilterSettings.h"
#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Rows of equal pipes, the next one 500 mm to the north. Each is drawn in one go.
    std::vector<Pipe*> DrawPipes(sample::PipeDocument& document, int count)
    {
        constexpr int RowLength = 100;
        std::vector<Pipe*> pipes;
        for (int row = 0; row * RowLength < count; ++row)
            document.Change([&] {
                // The last row takes what is left: a count of 50 makes one row of 50, and 1,000
                // make ten full rows.
                for (int i = 0; i < std::min(RowLength, count - row * RowLength); ++i)
                {
                    const Vector3d start(i * 2000., row * 500., 2800);
                    pipes.push_back(Pipe::Create(document.MakeInput(start, start + Vector3d(1500, 0, 0))));
                }
            });
        return pipes;
    }

    // Each time in a document of its own, which stays: in memory used again, small drawings would find themselves in the processor's cache.
    double MeasureDrawing(int count)
    {
        std::deque<sample::PipeDocument> documents(1);
        // Each action draws into the newest document, and the reset adds an empty one for the
        // next. So no drawing finds pipes of an earlier one.
        return MeasureSeconds([&] { DrawPipes(documents.back(), count); }, [&] { documents.emplace_back(); });
    }

    double MeasureMove(sample::PipeDocument& document, const Pipe& pipe)
    {
        // Turns after each move, so the pipe shifts 100 to the north and back and never reaches
        // the next row, 500 away.
        double direction = 1;
        return MeasureSeconds([&] {
            document.Change([&] { pipe.GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, direction * 100, 0})); });
            direction = -direction;
        });
    }

    // Each fifty pipes are a system.
    double MeasureMove(int count)
    {
        sample::PipeDocument document;
        const std::vector<Pipe*> pipes = DrawPipes(document, count);
        document.Change([&] {
            MepSystemTypeInput type;
            type.Document = document;
            type.Name = L"Heating";
            type.SystemClassification = MEPSystemClassification::WaterSupply;
            MepSystemInput input;
            input.Document = document;
            input.SystemTypeId = IPipingSystemType::Create(type)->GetElementId();
            IPipingSystem* system = nullptr;
            for (int i = 0; i < count; ++i)
            {
                // Starts a new system at pipes 0, 50, 100 and so on. The moved pipe thus has 49
                // others in its system in both documents, and only the number of systems differs:
                // 1 against 1,000.
                if (i % 50 == 0)
                    system = IPipingSystem::Create(input);
                system->Add(pipes[i]->GetConnectorManager()->GetConnectorById(0));
            }
        });
        // From the middle, which is the first pipe of a system for 50,000 pipes and the 26th of
        // the only one for 50.
        return MeasureMove(document, *pipes[count / 2]);
    }

    void Insulate(sample::PipeDocument& document, const std::vector<Pipe*>& pipes)
    {
        // One Change for all pipes, however many. The memory measurement in main uses this too.
        document.Change([&] {
            for (const Pipe* const pipe : pipes)
                IPipeInsulation::Create({document, pipe->GetElementId(), {}, 30, TavoCategoryUniIdentities::BICU_PIPE_INSULATION, OrdinaryElement});
        });
    }

    double MeasureInsulatedMove(int count)
    {
        sample::PipeDocument document;
        const std::vector<Pipe*> pipes = DrawPipes(document, count);
        Insulate(document, pipes);
        return MeasureMove(document, *pipes[count / 2]);
    }

    // A main with branches to one side, as above sprinklers. All are selected, and one height is typed.
    double MeasureTypedHeight(int count)
    {
        sample::PipeNetwork network;
        // Starts with one pipe, and each round adds two, so the network may get one pipe more than
        // asked for: 61 for 60, and 241 for 240.
        std::vector<Pipe*> pipes{network.AddPipe({0, 0, 3000}, {2000, 0, 3000})};
        for (Pipe* last = pipes.front(); static_cast<int>(pipes.size()) < count;)
        {
            // The open end of the main, where the next piece and the branch both start. It is read
            // before the tee joins them there.
            const Vector3d joint = last->GetEndPoint();
            Pipe* const next = network.AddPipe(joint, joint + Vector3d(2000, 0, 0));
            Pipe* const branch = network.AddPipe(joint, joint + Vector3d(0, 2000, 0), 32);
            // Connector 1 of the last piece and connector 0 of both new pipes meet at the joint.
            // The first two continue the main, the third is the branch.
            network.Change([&] { TavoFittingUtils::NewTeeFitting(GetConnector(last, 1), GetConnector(next, 0), GetConnector(branch, 0)); });
            pipes.insert(pipes.end(), {next, branch});
            last = next;
        }
        double height = 3000;
        return MeasureSeconds([&] {
            // The pipes are drawn at 3000, so the first action goes to 3100 and each later one
            // changes the height again.
            height = height == 3000 ? 3100 : 3000;
            const auto setHeight = [&](Pipe* pipe) { return pipe->SetCenterHeight(height); };
            bool areSet = false;
            // All heights are set in one Change. Two things can fail: a pipe may refuse the
            // height, at which all_of stops, or Change itself may return false. Change is called
            // first, so `areSet` has its value when it is read.
            if (!network.Change([&] { areSet = std::ranges::all_of(pipes, setHeight); }) || !areSet)
                std::abort(); // nothing would be measured
        });
    }

    double MeasurePicture(const IModelView& view)
    {
        // Makes a new drawing each time, so no picture builds on what an earlier one left there.
        return MeasureSeconds([&] { SvgDrawing(1000, 1000).AddView(view, L"", 0, 0, 1000, 1000); });
    }

    // The pipes belong to the systems in turn, each system to a type of its own, and each type has a node in the tree.
    void AddSystemsAndTrees(sample::PipeDocument& document, const std::vector<Pipe*>& pipes, size_t systemTypeCount)
    {
        IDisplayPickFilterSettings* const settings = IDisplayPickFilterSettings::Get(document);
        IDisplayPickFilterGroupTreeNode* const categories = settings->CreateTree(L"Categories", DisplayPickFilterTreeType::CategoryTree);
        IDisplayPickFilterGroupTreeNode* const systemTypes = settings->CreateTree(L"System types", DisplayPickFilterTreeType::SystemTypeTree);
        // Four groups with one leaf each, all for the category of pipes, so every one of these
        // leaves applies to the drawn pipes.
        for (int i = 0; i < 4; ++i)
        {
            IDisplayPickFilterGroupTreeNode* const group = settings->CreateGroupTreeNode(L"", nullptr);
            categories->AddChild(group);
            group->AddChild(settings->CreateLeafTreeNode(L"", IDisplayPickFilterTreeNodeUniIdentityData::Create(TavoCategoryUniIdentities::BICU_PIPE_CURVE)));
        }
        // Three groups, of which only the first gets the leaves for system types further down.
        for (int i = 0; i < 3; ++i)
            systemTypes->AddChild(settings->CreateGroupTreeNode(L"", nullptr));
        for (size_t i = 0; i < systemTypeCount; ++i)
        {
            // Made from the number, so each type has an identity of its own that is the same in
            // every run.
            const UniIdentity recordId(GuidUtils::FromName(std::to_string(i)));
            MepSystemTypeInput type;
            type.Document = document;
            type.SystemClassification = MEPSystemClassification::WaterSupply;
            IPipingSystemType* const systemType = IPipingSystemType::Create(type);
            systemType->SetProjectSettingRecordId(recordId);
            MepSystemInput input;
            input.Document = document;
            input.SystemTypeId = systemType->GetOwnerElement()->GetElementId();
            IPipingSystem* const system = IPipingSystem::Create(input);
            // Steps through the pipes by the number of types: with 100 types, the first system
            // gets pipes 0, 100, 200 and so on, which makes 100 of the 10,000 pipes for each.
            for (size_t pipe = i; pipe < pipes.size(); pipe += systemTypeCount)
                system->Add(pipes[pipe]->GetConnectorManager()->GetConnectorById(0));
            const std::wstring key = recordId.GetGuidString();
            // The leaf's text holds the record id that the system type was given above, without
            // the first and last character of its string. That ties the leaf to the type.
            ObjectCast<IDisplayPickFilterGroupTreeNode>(systemTypes->GetChild(0))
                ->AddChild(settings->CreateLeafTreeNode(L"", IDisplayPickFilterTreeNodeStringData::Create(L"Water " + key.substr(1, key.size() - 2))));
        }
    }

    bool MeasurePictures()
    {
        sample::PipeDocument document;
        const std::vector<Pipe*> pipes = DrawPipes(document, 10000);
        document.Change([&] { AddSystemsAndTrees(document, pipes, 100); });
        IModelView* const view = document.AddPlan();
        // Must be taken before the filter is added to this same view below, as both comparisons
        // use it as their base.
        const double plain = MeasurePicture(*view);

        // A copy that is saved before the view gets its filter, so the picture through the link is
        // compared without it.
        const ProjectDocument linked(ProjectDocument::SaveAndOpen(document, true));
        sample::PipeDocument main;
        const IModelView* const mainView = main.AddPlan();
        main.Change([&] {
            const ILinkDocumentElement* const link = ILinkDocumentElement::Create(main, nullptr, linked);
            // The id of the view comes from the drawn document but is used for the linked copy,
            // since saving and opening keeps the ids.
            const ILinkModelViewProxy* const proxy = ILinkModelViewProxy::Create(main, link, mainView->GetElementId(), view->GetElementId());
            IMepLinkViewWrapper::Create({main, proxy->GetElementId(), link->GetElementId(), mainView->GetElementId()});
        });
        bool isGood = ReportRatio("A picture of 10,000 pipes of a linked document against the document's own", MeasurePicture(*mainView), plain, 1.5);

        // From here on the view has the filter, so no plain picture can be taken of it any more.
        view->AddElementVisibilityFilter(std::make_unique<TavoModelViewElementVisibilityFilter>());
        isGood &= ReportRatio("A picture of 10,000 pipes with the filter and 100 system types against without", MeasurePicture(*view), plain, 1.5);
        return isGood;
    }

    double MeasureValveMemory()
    {
        sample::DeviceNetwork network;
        const auto place = [&](int count) {
            network.Change([&] {
                for (int i = 0; i < count; ++i)
                    host::PlaceDevice(network, network.DeviceTypes.at(host::Device::Valve), network.LevelId, {i * 500., 0, 2800});
            });
        };
        // The first valve is placed before measuring, so what is made once for all valves isn't
        // counted among the thousand.
        place(1);
        return MeasureMemory(network, 1000, [&] { place(1000); });
    }
} // namespace

int main()
{
    const double smallDrawing = MeasureDrawing(1000);
    // Ten times as many pipes may take twelve times as long.
    bool isGood = ReportRatio("Drawing 10,000 pipes against 1,000, a hundred at a time", MeasureDrawing(10000), smallDrawing, 12);
    const double smallMove = MeasureMove(50);
    isGood &= ReportRatio("Moving one pipe among 50,000 against 50", MeasureMove(50000), smallMove, 1.5);

    const double smallInsulatedMove = MeasureInsulatedMove(20);
    isGood &= ReportRatio("Moving one insulated pipe among 10,000 against 20", MeasureInsulatedMove(10000), smallInsulatedMove, 1.5);

    const double fewHeights = MeasureTypedHeight(60);
    // Four times as many pipes may take six times as long, a little more than in proportion.
    isGood &= ReportRatio("Typing one height for 240 joined pipes against 60", MeasureTypedHeight(240), fewHeights, 6);

    isGood &= MeasurePictures();

    sample::PipeDocument document;
    // Draws pipes of the same kind beforehand, so that what they share exists already and only the
    // cost of further ones is counted.
    DrawPipes(document, 10000);
    std::vector<Pipe*> pipes;
    // The pipes are handed out for the insulation on the next line. The vector that holds them
    // counts as well, with at least a pointer for each pipe.
    ReportMemory("pipe of a size that exists", MeasureMemory(document, 10000, [&] { pipes = DrawPipes(document, 10000); }));
    ReportMemory("insulation", MeasureMemory(document, 10000, [&] { Insulate(document, pipes); }));
    ReportMemory("valve", MeasureValveMemory());
    return isGood ? 0 : 1;
}
