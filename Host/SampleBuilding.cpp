/*
 * Builds a sample building in a document and then changes it, as lists of named steps. GetSteps
 * and GetChanges only return the lists; the work is done when Run executes a step inside a
 * transaction of its own. Steps hand their results on through members: the storeys and walls in
 * m_Project, the ids of the heating and air mains, the pipe type and the device types. They
 * therefore have to run in the order given, and the changes after all the steps. The functions at
 * the end look over a document and count what is in it.
 */
#include "Host/SampleBuilding.h"

#include <algorithm>

#include "Host/HangerFamilies.h"
#include "Host/SampleElectricity.h"
#include "Host/WallFamily.h"
#include "RukView/ILevel.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IConduit.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/IMepSpaceFunctionManager.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IDrawingAnnotationText.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        // Used for the walls and for the spaces between them, so that both end at the same height.
        constexpr double WallHeight = 3400;

        // The view is set up alike for plans and for 3D, at a scale of 1:100. The 3D view passes
        // an empty id as its work plane.
        IModelView* AddView(IDocument& document, const wchar_t* type, const std::wstring& name, const ElementId& workPlaneId)
        {
            IModelView* const view = IModelView::Create(&document, type, name);
            view->SetDetailLevel(2);
            view->SetViewScale(0.01);
            for (const UniIdentity& boxes : {TavoCategoryUniIdentities::BICU_PIPING_SYSTEM, TavoCategoryUniIdentities::BICU_HVAC_MECHANICAL_SYSTEM})
                view->HideCategory(boxes, true); // those around all that belongs together
            // The second argument is the condition for hiding: the coordinate axes disappear in
            // plans and stay in 3D.
            view->HideCategory(TavoCategoryUniIdentities::BICU_3D_COORDINATE, view->GetViewType() == IModelView::PlanViewType);
            view->SetWorkPlaneId(workPlaneId);
            return view;
        }
    } // namespace

    // Commit is reached only if the step returns true. After a failure the transaction goes out of
    // scope uncommitted, and the caller gets false.
    bool Run(IDocument& document, const Step& step)
    {
        const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&document, FromUtf8(step.Name), false);
        return transaction && step.Do() && transaction->Commit();
    }

    // The lambdas hold this and a reference to the document, so the list must not outlive the
    // building. Insulation, hangers and texts need the ids of mains that earlier steps store, and
    // the sleeves look for pipes that must already be drawn.
    std::vector<Step> SampleBuilding::GetSteps()
    {
        IDocument& document = m_Project.Document;
        return {
            {"Storeys and views:", [this] { return AddStoreys(); }},
            {"Walls:", [this] { return BuildWalls(); }},
            {"Rooms:", [this] { return NameRooms(); }},
            {"Heating:",
             [this, &document] {
                 // Heating is the first step to need the pipe type and the devices, so it loads
                 // them for all. Drains, supply air and wiring read these members later, and so
                 // does the exchange of a radiator.
                 m_PipeTypeId = CreatePipeType(document);
                 m_DeviceTypes = LoadDeviceFamilies(&document);
                 return !m_DeviceTypes.empty() && DrawHeating(m_Project, m_PipeTypeId, m_DeviceTypes, m_Heating);
             }},
            {"Insulation:",
             [this, &document] {
                 // Goes storey by storey and stops at the first main that can't be insulated.
                 return std::ranges::all_of(m_Heating.MainIds, [&](const auto& ids) { return InsulatePipesAndFittings(document, ids); });
             }},
            {"Drains:", [this] { return DrawDrains(m_Project, m_PipeTypeId, m_DeviceTypes); }},
            {"Supply air:", [this] { return DrawSupplyAir(m_Project, m_DeviceTypes, m_Air); }},
            {"Cable trays and conduits:", [this] { return DrawTraysAndConduits(m_Project); }},
            {"Boards, lamps and switches:", [this] { return DrawWiring(m_Project, m_DeviceTypes); }},
            {"Hangers:", [this] { return HangMains(); }},
            {"Sleeves:", [this] { return AddSleeves(); }},
            {"Texts:", [this] { return AddTexts(); }},
        };
    }

    bool SampleBuilding::AddStoreys()
    {
        using Categories = TavoCategoryUniIdentities;
        IDocument& document = m_Project.Document;
        SetColor(document, WallCategory, {150, 150, 150, 255});
        SetColor(document, Categories::BICU_SPACE, {225, 225, 225, 255});
        SetColor(document, Categories::BICU_PIPE_INSULATION, {235, 150, 150, 255});
        SetColor(document, Categories::BICU_CABLETRAY_CURVE, {130, 70, 160, 255});
        SetColor(document, Categories::BICU_CABLETRAY_FITTING, {130, 70, 160, 255});
        SetColor(document, Categories::BICU_CONDUIT_CURVE, {180, 140, 210, 255});
        SetColor(document, Categories::BICU_CONDUIT_FITTING, {180, 140, 210, 255});
        for (int i = 0; i < m_StoreyCount; ++i)
            AddStorey();
        AddView(document, IModelView::View3DViewType, L"3D", {});
        return true;
    }

    // Puts one more storey on top of those there are. The first stands at 0, each further one a
    // StoreyHeight above the one before. CopyStorey uses it too, so it takes number and height
    // from the list and not from a loop counter.
    void SampleBuilding::AddStorey()
    {
        IDocument& document = m_Project.Document;
        const int number = static_cast<int>(m_Project.Storeys.size()) + 1;
        const double floor = number == 1 ? 0 : m_Project.Storeys.back().Floor + FloorPlan::StoreyHeight;
        const std::wstring name = std::to_wstring(number) + L"F";
        const ElementId levelId = ruk::ILevel::Create(&document, name, floor)->GetElementId();
        // A plan needs a work plane, and that needs the level, hence this order.
        IModelView* const plan = AddView(document, IModelView::PlanViewType, name, IWorkPlane::Create(&document, levelId)->GetElementId());
        // The plan looks at its own storey: the origin lies on the floor, and the range goes from
        // there up by one storey height.
        plan->SetOrigin({0, 0, floor});
        plan->SetViewRange(FloorPlan::StoreyHeight, 0);
        m_Project.Storeys.push_back({levelId, plan->GetElementId(), floor, number});
    }

    // Appends the walls storey by storey, with the same number and order on each. NameRooms
    // depends on this to find the walls of a storey. With four rooms on a side there are 13: seven
    // around rooms, corridor and shaft, and six partitions.
    bool SampleBuilding::BuildWalls()
    {
        const ElementId typeId = LoadWallFamily(&m_Project.Document);
        using Plan = FloorPlan;
        for (const Storey& storey : m_Project.Storeys)
        {
            const auto build = [&](const Vector2d& start, const Vector2d& end) {
                m_Project.WallIds.push_back(BuildWall(&m_Project.Document, typeId, storey.LevelId, start, end, WallHeight));
            };
            for (const double y : {0.0, Plan::North})
                build({0, y}, {m_Project.GetLength(), y});
            // The corridor walls reach beyond x = 0 by the depth of the shaft, and the short wall
            // further down closes it.
            for (const double y : {Plan::CorridorSouth, Plan::CorridorNorth})
                build({-Plan::ShaftDepth, y}, {m_Project.GetLength(), y});
            for (const double x : {0.0, m_Project.GetLength()})
                build({x, 0}, {x, Plan::North});
            build({-Plan::ShaftDepth, Plan::CorridorSouth}, {-Plan::ShaftDepth, Plan::CorridorNorth});
            for (int room = 1; room < m_Project.RoomsOnASide; ++room)
                for (const auto& [south, north] : {std::pair(0.0, Plan::CorridorSouth), std::pair(Plan::CorridorNorth, Plan::North)})
                {
                    build({room * Plan::RoomWidth, south}, {room * Plan::RoomWidth, north});
                    // Keeps the first valid partition, normally the southern one between the first
                    // two rooms of the lowest storey, for the change that moves a wall. With one
                    // room on a side there is none and the id stays invalid.
                    m_PartitionId = m_PartitionId.IsValid() ? m_PartitionId : m_Project.WallIds.back();
                }
        }
        // The results of single walls aren't looked at while building, so this one test covers all
        // of them.
        return std::ranges::all_of(m_Project.WallIds, &ElementId::IsValid);
    }

    // Makes a space for each room and one for the corridor on every storey. It needs the walls, as
    // they bound the spaces.
    bool SampleBuilding::NameRooms()
    {
        IMepSpaceFunctionManager* const functions = IMepSpaceFunctionManager::Create(&m_Project.Document);
        if (!functions)
            return false;
        // The functions have to be set up before a space is given one by name below.
        functions->InitMepSpaceFunction(&m_Project.Document);
        // Every storey has equally many walls, so the division leaves no remainder.
        const size_t wallCount = m_Project.WallIds.size() / m_Project.Storeys.size();
        for (const Storey& storey : m_Project.Storeys)
        {
            // Storey numbers begin at 1. With 13 walls to a storey, the second storey's begin at
            // index 13.
            const auto firstWall = m_Project.WallIds.begin() + (storey.Number - 1) * wallCount;
            // The lambda counts this up before use, so the first room of storey 2 is 201. South
            // comes before north in each pair, which gives the southern rooms odd numbers and the
            // northern ones even numbers; the corridor comes last.
            int number = storey.Number * 100;
            const auto name = [&](const std::wstring& spaceName, const std::wstring& function, double x, double y) {
                SpaceInput input;
                input.Document = &m_Project.Document;
                input.BottomAssociatedPlaneId = storey.LevelId;
                input.Position = {x, y, 0};
                input.Height = WallHeight;
                input.SpaceName = spaceName;
                input.SpaceNumber = ++number;
                // From the first wall of this storey up to, but not including, the first of the
                // next, so walls of other storeys don't bound the space.
                input.ReferenceElementIds = {firstWall, firstWall + wallCount};
                ISpace* const space = ISpace::Create(input);
                if (!space)
                    return false;
                space->SetSpaceFunctionName(function);
                space->SetSpaceFunctionTypeName(L"公共建筑");
                // Setting the names reports nothing here, so the step asks whether the space now
                // has a function.
                return space->GetMepSpaceFunction() != nullptr;
            };
            for (int room = 0; room < m_Project.RoomsOnASide; ++room)
                for (const bool isNorth : {false, true})
                {
                    // The first room to the north on each storey, for example 102 and 202.
                    const bool isWashroom = isNorth && room == 0;
                    // The position is the middle of the room, well inside its walls: half a room
                    // width past the partition and half a room depth from the outer or the
                    // corridor wall.
                    if (!name(isWashroom ? L"Washroom" : L"Office", isWashroom ? L"卫生间" : L"办公室", (room + 0.5) * FloorPlan::RoomWidth,
                              isNorth ? FloorPlan::CorridorNorth + FloorPlan::RoomDepth / 2 : FloorPlan::RoomDepth / 2))
                        return false;
                }
            if (!name(L"Corridor", L"走廊", m_Project.GetLength() / 2, (FloorPlan::CorridorSouth + FloorPlan::CorridorNorth) / 2))
                return false;
        }
        return true;
    }

    // Hangs every piece of the heating and air mains at a regular distance. Only the mains are
    // hung, not the branches.
    bool SampleBuilding::HangMains()
    {
        constexpr double gap = 1500;
        const ElementId typeId = LoadHangerFamilies(&m_Project.Document).Hanger;
        std::vector<ElementId> hungIds;
        // Both lists hold one list of ids for each storey; this makes a single flat one of them.
        for (const auto* const mains : {&m_Heating.MainIds, &m_Air.MainIds})
            for (const std::vector<ElementId>& ids : *mains)
                hungIds.insert(hungIds.end(), ids.begin(), ids.end());
        for (const ElementId& id : hungIds)
        {
            const IMepCurve& hung = *TavoAndZundElementConverter::ToMepCurve(m_Project.Document.GetElement(id));
            MepSupportHangerInput hanger;
            hanger.Document = &m_Project.Document;
            hanger.InstanceTypeId = typeId;
            hanger.AssociatedPlaneId = hung.GetAssociatedPlaneId();
            hanger.CategoryUid = TavoCategoryUniIdentities::BICU_UNIVERSAL_SUPPORT_HANGER;
            hanger.MepCurveIds = {id};
            const Vector3d way = hung.GetEndPoint() - hung.GetStartPoint();
            // Begins half a gap from the start of the piece. One of 4000 gets hangers at 750, 2250
            // and 3750; one no longer than 750 gets none.
            for (double distance = gap / 2; distance < way.GetLength(); distance += gap)
            {
                // way keeps its full length, so the distance is turned into a share of it first.
                hanger.Position = hung.GetStartPoint() + way * (distance / way.GetLength());
                const IMepSupportHanger* const created = IMepSupportHanger::Create(hanger);
                if (!created)
                    return false;
                // Ducts have a height and pipes a diameter; the larger of the two values serves
                // for both kinds without asking which it is.
                const double bottom = hanger.Position.GetZ() - std::max(hung.GetHeight(), hung.GetDiameter()) / 2;
                // The underside of the next storey, taken as the next multiple of the storey
                // height. If that were 4000, a bottom at 7100 would give 8000 and a rod of 900.
                // This holds because storeys are evenly spaced from 0, so hangers have to be made
                // before a level is moved.
                const double ceiling = std::ceil(bottom / FloorPlan::StoreyHeight) * FloorPlan::StoreyHeight;
                SetRodLength(*m_Project.Document.GetElement(created->GetElementId()), ceiling - bottom);
            }
        }
        return true;
    }

    // Where pipes go through the walls of the corridor.
    bool SampleBuilding::AddSleeves()
    {
        const ElementId typeId = LoadHangerFamilies(&m_Project.Document).Casing;
        // Takes all pipes of the document by category, whatever system they belong to, so it has
        // to run after heating and drains.
        for (const IElement* const element : m_Project.Document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_CURVE))
        {
            const IPipe* const pipe = TavoAndZundElementConverter::ToPipe(element);
            if (!pipe)
                continue;
            const Vector3d start = pipe->GetStartPoint(), way = pipe->GetEndPoint() - start;
            for (const double y : {FloorPlan::CorridorSouth, FloorPlan::CorridorNorth})
            {
                // How far along the pipe the axis of the wall lies. A pipe from y = 4000 to 7000
                // would meet a wall at 5000 after a third of its length.
                const double share = (y - start.GetY()) / way.GetY();
                // A pipe along the corridor or a vertical one has no extent in y, and the division
                // gives infinity or NaN. Written as a negation, the test turns away both; share <=
                // 0 || share >= 1 would let NaN through. A pipe that merely ends at the wall's
                // axis gets no sleeve.
                if (!(share > 0 && share < 1))
                    continue;
                MepInstanceInput input;
                input.Document = &m_Project.Document;
                input.InstanceTypeId = typeId;
                input.AssociatedPlaneId = pipe->GetAssociatedPlaneId();
                input.CategoryUid = TavoCategoryUniIdentities::BICU_PROVISION_CASING_OPENING;
                // A sleeve starts at its position and runs along the pipe for the thickness of the
                // wall, so it is set back by half of that from the wall's axis. A copy is
                // normalized because way is still needed at full length, here and for the second
                // wall.
                input.Position = start + way * share - Vector3d(way).Normalize() * (WallThickness / 2);
                IMepProvisionOpeningNew* const sleeve = IMepProvisionOpeningNew::Create(input);
                // Leaves 20 all round between pipe and sleeve.
                const double diameter = pipe->GetDiameter() + 40;
                if (!sleeve || !sleeve->SetDirection(way) || !sleeve->SetLength(WallThickness) || !sleeve->SetDiameter(diameter) ||
                    !sleeve->SetMepCurveIds({element->GetElementId()}))
                    return false;
                // The element itself gets the same diameter as the opening, so that the two agree.
                SetOpeningDiameter(*sleeve->GetOwnerElement(), diameter);
            }
        }
        return true;
    }

    // The code of its system on each main.
    bool SampleBuilding::AddTexts()
    {
        // Storey numbers begin at 1 and the lists of mains at 0. Both lists must have an entry for
        // every storey, so heating and supply air come first.
        for (const Storey& storey : m_Project.Storeys)
            for (const auto& [id, alignment] : {std::pair(GetMiddle(m_Heating.MainIds[storey.Number - 1]), AnnotationTextAlignment::Start),
                                                {GetMiddle(m_Air.MainIds[storey.Number - 1]), AnnotationTextAlignment::End}})
            {
                const IMepCurve& host = *TavoAndZundElementConverter::ToMepCurve(m_Project.Document.GetElement(id));
                MepAnnotationTextInput text;
                text.Document = &m_Project.Document;
                // The text belongs to the plan of its storey alone. CopyStorey finds it again by
                // this id.
                text.ModelViewId = storey.PlanId;
                text.HostElementId = id;
                text.TypeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(&m_Project.Document, true);
                text.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
                text.CadStyleString = L"?"; // gives way to the code
                text.VerticalAnchorPointType = alignment; // below or above
                text.TextAreaHeight = 3.5;
                text.WidthFactor = 0.7;
                // The middle of the chosen piece, which is itself taken from the middle of the
                // main.
                text.Position = (host.GetStartPoint() + host.GetEndPoint()) * 0.5;
                if (!IMepAnnotationText::Create(text))
                    return false;
            }
        return true;
    }

    // --- changes ---

    std::vector<Step> SampleBuilding::GetChanges()
    {
        // The changes work on what the steps stored and need a finished building. Like the steps,
        // they hold this and the document by reference and are meant to be run one after the
        // other.
        IDocument& document = m_Project.Document;
        const auto getCurve = [&document](const ElementId& id) { return TavoAndZundElementConverter::ToMepCurve(document.GetElement(id)); };
        return {
            {"A heating main is dragged:",
             [this, &document] {
                 // Sideways by 150 and up by 50, so what is joined to the main has to follow in
                 // two directions.
                 return Drag(document, m_Heating.MainIds.front().front(), {0, -150, 50});
             }},
            {"The second storey rises:",
             [this, &document] {
                 // Needs at least two storeys. The new elevation is 200 more than the one the
                 // storey was built with.
                 ruk::LevelUtils::GetLevelById(&document, m_Project.Storeys[1].LevelId)->SetElevation(FloorPlan::StoreyHeight + 200);
                 return true;
             }},
            {"Ducts get wider, their bottoms held:",
             [this, getCurve] {
                 // Only the lowest storey's main. The alignment is set before the height, so the
                 // bottom is held while the duct grows: from 300 to 350 the top rises by 50 and
                 // the axis by 25.
                 return std::ranges::all_of(m_Air.MainIds.front(), [&](const ElementId& id) {
                     IMepCurve* const duct = getCurve(id);
                     return duct->SetVerticalAlignment(VerticalAlignment::Bottom) && duct->SetHeight(duct->GetHeight() + 50);
                 });
             }},
            {"A wall moves:",
             [this, &document] {
                 // Without a partition there is nothing to move, and the change counts as done.
                 return !m_PartitionId.IsValid() || Drag(document, m_PartitionId, {600, 0, 0});
             }},
            {"A radiator is exchanged:", [this] { return ExchangeRadiator(); }},
            {"A storey is copied:", [this] { return CopyStorey(); }},
        };
    }

    // Gives the first radiator another type in place, so the element keeps its id. The type is
    // read back because that shows whether the exchange took effect.
    bool SampleBuilding::ExchangeRadiator()
    {
        IElementBasicInformation& radiator = *m_Project.Document.GetElement(m_Heating.RadiatorIds.front())->GetBasicInformation();
        radiator.SetTypeId(m_DeviceTypes.at(Device::LongRadiator));
        return radiator.GetTypeId() == m_DeviceTypes.at(Device::LongRadiator);
    }

    // The topmost, with all that stands on it, once more above.
    bool SampleBuilding::CopyStorey()
    {
        // A copy and not a reference, as AddStorey appends to the same vector and may move its
        // elements.
        const Storey top = m_Project.Storeys.back();
        // The new level and its plan have to be there before the copying, which needs the plan as
        // its target.
        AddStorey();
        using Converter = TavoAndZundElementConverter;
        // Wires and texts are told by the plan they are drawn in. Vertical wires are left out here
        // and are copied only if their associated plane is that of the storey.
        const auto isInPlan = [&](const IElement* element) {
            const IWire* const wire = Converter::ToWire(element);
            const IMepAnnotationText* const text = Converter::ToMepAnnotationText(element);
            return wire ? wire->GetModelViewId() == top.PlanId && !wire->IsVerticalWire() : text && text->GetModelViewId() == top.PlanId;
        };
        // The ids are gathered before anything is copied, so the copies can't turn up in the loop.
        // An element that passes both tests is still listed once.
        std::vector<ElementId> ids;
        for (const IElement* const element : m_Project.Document.GetAllElements())
            if (IElementPosition::GetAssociatedPlaneId(element) == top.LevelId || isInPlan(element))
                ids.push_back(element->GetElementId());
        // Now the new storey's plan, since AddStorey has put that storey at the end.
        const ElementId& planId = m_Project.Storeys.back().PlanId;
        // The shift equals the distance at which AddStorey placed the new level. An empty result
        // means that nothing was copied, and the change fails.
        return !ICopyOperator::Get()->CopyElements(&m_Project.Document, ids, planId, {0, 0, FloorPlan::StoreyHeight}).empty();
    }

    // Moves a single element through a move context, made for its id and the vector. The element
    // must exist, as its pointer is used unchecked.
    bool Drag(IDocument& document, const ElementId& id, const Vector3d& move)
    {
        const auto context = IElementMoveContext::CreateElementMoveContext(&document, {id}, move);
        return document.GetElement(id)->GetTransformationComponent()->Translate(*context);
    }

    // Leaves out elements without a graphics shape, which have nothing to show.
    std::vector<ElementId> GetDrawnElementIds(const IDocument& document)
    {
        std::vector<ElementId> ids;
        for (const IElement* const element : document.GetAllElements())
            if (element->GetElementModelShape()->GetGraphicsElementShape())
                ids.push_back(element->GetElementId());
        return ids;
    }

    // Counts connected pairs that don't meet in space; zero means that all joints fit. Connectors
    // without a partner are passed over. Each end is looked at from its own element, so a bad
    // joint counts twice if both ends name each other.
    size_t CountLooseJoints(const IDocument& document)
    {
        size_t count = 0;
        for (const IElement* const element : document.GetAllElements())
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (const IConnector* const partner = connector->GetConnectedConnector())
                {
                    const Coordinate3d own = connector->GetCoordinate();
                    const Coordinate3d other = partner->GetCoordinate();
                    // Connectors that meet look at each other, so their Z axes are opposite, such
                    // as (1, 0, 0) and (-1, 0, 0). Electrical ones may point anywhere but still
                    // have to share the same place, which is tested for all.
                    const bool isFacing =
                        connector->GetConnectorDomain() == ConnectorDomain::Electrical || Vector3dUtils::IsEqual(own.GetZ(), -other.GetZ(), 1e-6);
                    if (!isFacing || !Vector3dUtils::IsEqual(own.GetOrigin(), other.GetOrigin(), 1e-3))
                        ++count;
                }
        return count;
    }

    // Sorts each element under the first kind that fits, so the counts add up to the number of
    // elements. Kinds that don't occur have no entry.
    std::map<const char*, size_t> CountElements(const IDocument& document)
    {
        std::map<const char*, size_t> counts;
        // The order of the tests matters: pipes are curves too and must be asked for before the
        // general test for curves, which then gets the ducts, trays and conduits. The map compares
        // keys by address, which works because each literal is written once, but its order is not
        // alphabetical.
        for (const IElement* const element : document.GetAllElements())
            ++counts[TavoAndZundElementConverter::ToPipe(element)                  ? "pipes"
                     : TavoAndZundElementConverter::ToMepFitting(element)          ? "fittings"
                     : TavoAndZundElementConverter::ToMepDevice(element)           ? "devices"
                     : TavoAndZundElementConverter::ToSupportHanger(element)       ? "hangers"
                     : TavoAndZundElementConverter::ToProvisionOpeningNew(element) ? "openings"
                     : TavoAndZundElementConverter::ToSpace(element)               ? "spaces"
                     : TavoAndZundElementConverter::ToWire(element)                ? "wires"
                     : TavoAndZundElementConverter::ToMepCurve(element)            ? "other curves"
                                                                                   : "other elements"];
        return counts;
    }
} // namespace host
