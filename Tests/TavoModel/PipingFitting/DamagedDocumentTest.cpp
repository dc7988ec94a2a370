// Documents that somebody wrote by hand, or that lost something on the way: they open without it or are refused, and what opens can be worked with.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "Support/PipeNetwork.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using json = nlohmann::ordered_json;
using sample::GetConnector;

namespace
{
    // Its lines, the last one without the checksum.
    std::vector<json> MakeDocument(const std::wstring& path)
    {
        // The network has a tee at x = 3000, an elbow at x = 6000, a system and a plan, so that
        // the file holds the classes which the tests damage.
        sample::PipeNetwork network;
        Pipe* const main = network.AddPipe({0, 0, 0}, {3000, 0, 0});
        Pipe* const second = network.AddPipe({3000, 0, 0}, {6000, 0, 0});
        Pipe* const branch = network.AddPipe({3000, 0, 0}, {3000, 3000, 0});
        Pipe* const turn = network.AddPipe({6000, 0, 0}, {6000, 3000, 0}, 32);
        network.Change([&] {
            TavoFittingUtils::NewTeeFitting(GetConnector(main, 1), GetConnector(second, 0), GetConnector(branch, 0));
            TavoFittingUtils::NewElbowFitting(GetConnector(second, 1), GetConnector(turn, 0));
            MepSystemTypeInput type;
            type.Document = network;
            type.Name = L"Water";
            type.SystemClassification = MEPSystemClassification::WaterSupply;
            MepSystemInput system;
            system.Document = network;
            system.SystemTypeId = IPipingSystemType::Create(type)->GetElementId();
            IPipingSystem::Create(system)->Add(GetConnector(main, 0));
            IModelView::Create(network, IModelView::PlanViewType, L"Plan");
        });
        EXPECT_TRUE(ProjectDocument::GetManager().SaveDocument(network, path));
        std::vector<json> lines;
        std::ifstream file(ToUtf8(path));
        for (std::string line; std::getline(file, line);)
            lines.push_back(json::parse(line));
        // The checksum is in the last line. Without it the lines can be changed and written again.
        lines.back().erase("Checksum");
        return lines;
    }

    // The first place of each property of each class.
    void CollectProperties(json& value, std::map<std::string, json*>& properties)
    {
        // Goes through arrays and through objects that name their class. Other objects are not
        // entered.
        if (value.is_array())
            for (json& item : value)
                CollectProperties(item, properties);
        else if (value.is_object() && value.contains("Class"))
            for (auto& [name, property] : value.items())
                if (name != "Class")
                {
                    // An entry that exists is kept, so the first place found stays. The pointers
                    // lead into the lines themselves, which must therefore not be moved or resized
                    // while the map is in use.
                    properties.emplace(value["Class"].get<std::string>() + "." + name, &property);
                    CollectProperties(property, properties);
                }
    }

    // Moves what is joined, draws it and deletes it.
    void Work(IDocument& document)
    {
        // At least one element with connectors and a transformation is needed, because the first
        // and the last id are used below without a check.
        std::vector<ElementId> ids;
        for (const IElement* const element : document.GetAllElements())
            if (!ConnectorUtils::GetAllConnectors(element).empty() && element->GetTransformationComponent())
                ids.push_back(element->GetElementId());
        const auto change = [&](auto action) {
            // Each action is a transaction of its own, so the undo at the end takes back the
            // deletion alone.
            const auto transaction = IUserTransaction::Create(&document, L"Change", false);
            action();
            transaction->Commit();
        };
        for (const ElementId& id : {ids.front(), ids.back()})
            change([&] { document.GetElement(id)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 50, 10})); });
        for (IModelView* const view : IModelView::GetAllModelViews(&document))
            view->UpdateViewSpecificShapes(ids);
        change([&] { document.DeleteElement(ids.back()); });
        UndoRedoUtils::Undo(&document);
    }
} // namespace

TEST(DamagedDocument, OpensWithoutWhatItLostOrIsRefused)
{
    const std::wstring path = FromUtf8(testing::TempDir() + "damaged" + std::to_string(getpid()));
    std::vector<json> lines = MakeDocument(path);
    std::map<std::string, json*> properties;
    // The first and the last line are left out. Adding 1 on the left also keeps the bound from
    // wrapping round if there are no lines.
    for (size_t i = 1; i + 1 < lines.size(); ++i)
        CollectProperties(lines[i], properties);

    // The braces make an array with a single null in it, which stands for a list that lost an
    // item. A plain nullptr in the table makes the whole property null.
    const json gap{nullptr};
    // The lists in the upper rows can do without the lost item. In the last four rows a position,
    // a curve or a connector is missing or wrong, and the document must be refused.
    const struct
    {
        const char* Property;
        json Value;
        bool IsOpened;
    } cases[] = {
        {"IFamily.InstanceParameters", gap, true},
        {"IParameter.DefinitionUid", nullptr, true},
        {"IElementParameters.FamilyParameters", gap, true},
        {"IExternalDataComponent.Keys", json::array(), true},
        {"IGraphicsElementShape.Children", gap, true},
        {"IPolygon.Loops", gap, true},
        {"IPolyCurve.Curves", gap, true},
        {"BodyShape.Path", gap, true},
        {"IInstance.Position", nullptr, false},
        {"MepPositionCurve3d.BaseCurve", nullptr, false},
        {"ConnectorManager.Connectors", gap, false},
        {"MepCurveConnector.ConnectorId", 7, false},
    };
    for (const auto& damage : cases)
    {
        // A property that the file does not contain would leave nothing to damage, so the test
        // stops here.
        ASSERT_TRUE(properties.contains(damage.Property)) << damage.Property;
        // The map may also point to values nested in this one. Moving it out and back keeps them
        // where they are, while a copy would leave those pointers without a target for the later
        // cases.
        json& property = *properties.at(damage.Property);
        json sound = std::move(property); // what lies in it keeps its place
        property = damage.Value;
        std::ofstream file(ToUtf8(path));
        for (const json& line : lines)
            file << line << '\n';
        // What is still in the buffer has to reach the file before the document is opened from it.
        file.close();
        // The property is put back at once, so that each case has only its own damage.
        property = std::move(sound);
        IDocument* const document = ProjectDocument::GetManager().OpenDocument(path, false);
        EXPECT_EQ(document != nullptr, damage.IsOpened) << damage.Property;
        if (!document)
            continue;
        Work(*document);
        // The document is held by a plain pointer, so it is closed by hand before the next round
        // writes to the same path.
        ProjectDocument::GetManager().CloseDocument(document);
    }
    std::filesystem::remove(ToUtf8(path));
}

TEST(DamagedDocument, GetsNewSettingsForThoseThatItLost)
{
    const std::wstring path = FromUtf8(testing::TempDir() + "damaged" + std::to_string(getpid()));
    std::vector<json> lines = MakeDocument(path);
    std::ofstream file(ToUtf8(path));
    for (json& line : lines)
    {
        // Only elements with a unique identity lose their object. The other lines are written as
        // they were.
        if (line.contains("UniqueIdentity"))
            line["ExternalObject"] = nullptr;
        file << line << '\n';
    }
    file.close();
    const ProjectDocument document(ProjectDocument::GetManager().OpenDocument(path, false));
    std::filesystem::remove(ToUtf8(path));
    ASSERT_TRUE(static_cast<IDocument*>(document));
    for (const IElement* const element : document->GetAllElements())
    {
        const auto* const generic = ObjectCast<IGenericElement>(element);
        // The condition asks for an object only where a generic element has a valid unique
        // identity, and other elements pass.
        EXPECT_TRUE(!generic || !element->GetUniqueIdentity().IsValid() || generic->GetExternalObject()) << element->GetElementId().GetValue();
    }
    Work(*document);
}

TEST(DamagedDocument, CanBeEditedWhereAPipeIsLost)
{
    const std::wstring path = FromUtf8(testing::TempDir() + "damaged" + std::to_string(getpid()));
    std::vector<json> lines = MakeDocument(path);
    // The search relies on the class being written first in the object, which the ordered JSON
    // type keeps as it was in the file. The closing quote keeps out classes whose names only begin
    // with Pipe.
    const auto isPipe = [](const json& line) { return line.dump().find(R"("ExternalObject":{"Class":"Pipe",)") != std::string::npos; };
    lines.erase(std::ranges::find_if(lines, isPipe));
    // The last line tells the number of elements, which has to go down with the line taken out.
    lines.back()["Elements"] = lines.back()["Elements"].get<int>() - 1;
    std::ofstream file(ToUtf8(path));
    for (const json& line : lines)
        file << line << '\n';
    file.close();
    const ProjectDocument document(ProjectDocument::GetManager().OpenDocument(path, false));
    std::filesystem::remove(ToUtf8(path));
    ASSERT_TRUE(static_cast<IDocument*>(document));
    for (const IElement* const fitting : document->GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_FITTING))
    {
        const auto transaction = IUserTransaction::Create(document, L"Change", false);
        // The fittings are regenerated without having changed, so that the one joined to the lost
        // pipe is worked out again too. The commit must succeed for each of them.
        document->GetRegenerator()->RegenerateElements({fitting->GetElementId()});
        EXPECT_TRUE(transaction->Commit());
    }
}
