// A fitting gets another type only while that can join what the present one joins.
#include <gtest/gtest.h>

#include "Host/FittingTypes.h"
#include "Support/CableTrayDocument.h"
#include "Support/ConduitDocument.h"
#include "Support/DuctDocument.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/IConduitFitting.h"
#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Whether the fitting has the type afterwards. The joints are sound in any case, and a refusal changes nothing.
    bool GetsType(sample::PipeDocument& document, IMepFitting* fitting, const ElementId& typeId)
    {
        // Taken before the transaction opens, so that a refused type can be compared with the
        // state of the whole document, neighbours included, and not of this fitting alone.
        const std::string before = sample::DescribeNetwork(*document);
        IElementBasicInformation* const information = fitting->GetElement()->GetBasicInformation();
        // The transaction is expected to commit even when the type is refused. Whether the type
        // was taken is therefore read from the type id below, not from what Change returns.
        EXPECT_TRUE(document.Change([&] { information->SetTypeId(typeId); }));
        // A free end counts as a bad joint in the description, so sound joints are demanded only
        // of a fitting whose ends are all connected.
        EXPECT_TRUE(ConnectorUtils::HasUnconnectedConnector(fitting->GetElement()) || sample::DescribeBadJoints(*document).empty());
        // Holds after a refusal too: the name must go with whichever type the fitting ends up
        // with.
        EXPECT_EQ(information->GetName(), information->GetTypeElement()->GetBasicInformation()->GetName());
        if (information->GetTypeId() == typeId)
            return true;
        EXPECT_EQ(sample::DescribeNetwork(*document), before);
        return false;
    }

    // Adds a second type to the family of the given one, with the same part type but an id of its
    // own. Taking it is thus a real change of type that asks for no other shape. FittingType says
    // which kind of fitting the new type serves.
    template <class FittingType>
    ElementId AddTypeLike(sample::PipeDocument& document, const ElementId& typeId)
    {
        const auto* const like = ObjectCast<IInstanceType>(document->GetElement(typeId));
        ElementId id;
        document.Change([&] {
            IInstanceType* const type = FamilyLibrary::AddInstanceType(like->GetFamily(), L"Another");
            host::SetUpFittingType<FittingType>(type, TavoAndZundElementConverter::ToMepFittingType(like)->GetPartType());
            id = type->GetElementId();
        });
        return id;
    }

    // Two curves give an elbow and any other number is read as a tee, so the list must hold two or
    // three. For a tee the first two are the run and the third is the branch.
    template <class Curve>
    IMepFitting* Join(sample::PipeDocument& document, const std::vector<Curve*>& curves) // at their first ends
    {
        IMepFitting* fitting = nullptr;
        document.Change([&] {
            fitting = curves.size() == 2 ? TavoFittingUtils::NewElbowFitting(GetConnector(curves[0], 0), GetConnector(curves[1], 0))
                                         : TavoFittingUtils::NewTeeFitting(GetConnector(curves[0], 0), GetConnector(curves[1], 0), GetConnector(curves[2], 0));
        });
        return fitting;
    }
    // Far ends of curves that begin at the origin, so connector 0 of each lies at the common
    // corner.
    const Vector3d West(-3000, 0, 0), East(3000, 0, 0), North(0, 3000, 0);
} // namespace

TEST(FittingTypeChange, PipesKeepTheirJoints)
{
    sample::PipeNetwork network;
    auto& types = network.FittingTypes;
    const auto add = [&](const Vector3d& end) { return network.AddPipe({}, end); };
    IMepFitting* const elbow = Join<Pipe>(network, {add(West), add(North)});
    EXPECT_FALSE(GetsType(network, elbow, types[FittingPartType::Tee]));
    EXPECT_FALSE(GetsType(network, elbow, types[FittingPartType::Transition]));
    // The type of a pipe is no type of a fitting at all, and has to be refused like a wrong shape.
    EXPECT_FALSE(GetsType(network, elbow, network.PipeTypeId));
    EXPECT_TRUE(GetsType(network, elbow, AddTypeLike<IPipeFittingType>(network, types[FittingPartType::Elbow])));

    // The thinner branch makes the tee hold two sizes, 100 and 32 if pipes are added with the
    // usual size, through the change of type.
    IMepFitting* const tee = Join<Pipe>(network, {add(West), add(East), network.AddPipe({}, North, 32)});
    // Two connectors cannot hold three pipes, just as the elbow above could not fill a tee.
    EXPECT_FALSE(GetsType(network, tee, types[FittingPartType::Elbow]));
    EXPECT_TRUE(GetsType(network, tee, AddTypeLike<IPipeFittingType>(network, types[FittingPartType::Tee])));

    // Joined to nothing, so no pipe forbids a type here. The number of connectors still does: an
    // elbow and a transition both have two, a tee has three.
    IMepFitting* const free = network.AddFitting(FittingPartType::Elbow, {0, 0, 5000});
    EXPECT_FALSE(GetsType(network, free, types[FittingPartType::Tee])) << "its connectors would stay two";
    EXPECT_TRUE(GetsType(network, free, types[FittingPartType::Transition]));
}

TEST(FittingTypeChange, DuctsKeepTheirSections)
{
    sample::DuctDocument document;
    IMepFitting* const elbow = Join<Duct>(
        document, {document.AddDuct(document.MakeRectangular({}, West)), document.AddDuct(document.MakeRectangular({}, North))});
    // The part type is the same; the refusal comes from the round section against rectangular
    // ducts.
    EXPECT_FALSE(GetsType(document, elbow, document.FittingTypes.Round[FittingPartType::Elbow]));
    EXPECT_TRUE(GetsType(document, elbow, AddTypeLike<IDuctFittingType>(document, document.FittingTypes.Rectangular[FittingPartType::Elbow])));
}

TEST(FittingTypeChange, CableTraysGoOnOpeningToTheirSide)
{
    sample::CableTrayDocument document;
    // Bound by reference to the two tables of types, one for channels and one for ladders.
    auto& [channel, ladder] = document.FittingTypes;
    CableTray* const west = document.AddTray(document.MakeChannel({}, West));
    CableTray* const north = document.AddTray(document.MakeChannel({}, North));
    IMepFitting* const bend = Join<CableTray>(document, {west, north});
    // The two trays lie level, so an elbow that turns up or down cannot join them, while a flat
    // one can, even of the other table. The last step puts the bend back on a channel type, which
    // lets the lambda run again from there.
    const auto expectFlatOnesOnly = [&] {
        EXPECT_FALSE(GetsType(document, bend, channel[FittingPartType::ChannelVerticalInsideElbow]));
        EXPECT_FALSE(GetsType(document, bend, channel[FittingPartType::ChannelVerticalOutsideElbow]));
        EXPECT_TRUE(GetsType(document, bend, ladder[FittingPartType::LadderHorizontalElbow]));
        EXPECT_TRUE(GetsType(document, bend, channel[FittingPartType::ChannelHorizontalElbow]));
    };
    expectFlatOnesOnly();
    // One end is now free, so the joints are no longer checked in GetsType. The remaining tray
    // alone must bring about the same refusals, and still be connected after them.
    document.Change([&] { document->DeleteElement(west->GetElementId()); });
    expectFlatOnesOnly();
    EXPECT_TRUE(GetConnector(north, 0)->IsConnected());
}

TEST(FittingTypeChange, ConduitsKeepTheirJoints)
{
    sample::ConduitDocument document;
    auto& types = document.ConduitFittingTypes;
    IMepFitting* const elbow = Join<Conduit>(document, {document.AddConduit({}, West), document.AddConduit({}, North)});
    EXPECT_FALSE(GetsType(document, elbow, types[FittingPartType::Tee]));
    // The document has a table for conduits and one for pipes. Both know an elbow, so the part
    // type alone does not make a type acceptable.
    EXPECT_FALSE(GetsType(document, elbow, document.FittingTypes[FittingPartType::Elbow])) << "one of pipes";
    EXPECT_TRUE(GetsType(document, elbow, AddTypeLike<IConduitFittingType>(document, types[FittingPartType::Elbow])));
}
