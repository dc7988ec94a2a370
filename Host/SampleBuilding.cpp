#include "Host/SampleBuilding.h"

#include <algorithm>

#include "Host/PipeFittingFamilies.h"
#include "Host/SampleConduits.h"
#include "Host/SampleDucts.h"
#include "Host/SampleHangers.h"
#include "Host/SampleHeating.h"
#include "Host/SampleRooms.h"
#include "Host/SampleTrays.h"
#include "Host/SampleWiring.h"
#include "RukView/ILevel.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IConduit.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/IModelSpace.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IDrawingAnnotationText.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double StoreyHeight = 3600;
        constexpr double PipeHeight = 2800;

        ElementId AddView(IDocument& document, const wchar_t* type, const std::wstring& name, int detailLevel, const ElementId& workPlaneId)
        {
            IModelView* const view = IModelView::Create(&document, type, name);
            view->SetDetailLevel(detailLevel);
            view->SetViewScale(0.02);
            for (const UniIdentity& boxes : {TavoCategoryUniIdentities::BICU_PIPING_SYSTEM, TavoCategoryUniIdentities::BICU_HVAC_MECHANICAL_SYSTEM})
                view->HideCategory(boxes, true); // those around all that belongs together
            view->HideCategory(TavoCategoryUniIdentities::BICU_3D_COORDINATE, view->GetViewType() == IModelView::PlanViewType);
            if (workPlaneId.IsValid())
                view->SetWorkPlaneId(workPlaneId);
            return view->GetElementId();
        }
    } // namespace

    bool Run(IDocument& document, const Step& step)
    {
        const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&document, FromUtf8(step.Name), false);
        return transaction && step.Do() && transaction->Commit();
    }

    std::vector<Step> SampleBuilding::GetSteps()
    {
        return {
            {"Levels and views:", [this] { return AddLevelsAndViews(); }},
            {"A type of pipe:", [this] { return AddPipeType(); }},
            {"Pipes drawn:", [this] { return DrawPipes(); }},
            {"Joined by fittings:", [this] { return JoinPipes(); }},
            {"A valve in the main pipe:", [this] { return PutValveIntoMain(); }},
            {"A text on the main pipe, and a design region:", [this] { return AddTextAndRegion(); }},
            {"Two pipes insulated:",
             [this] {
                 return InsulatePipesAndFittings(m_Document, {m_SecondId, m_TurnId});
             }},
            {"A coil pipe laid:", [this] { return LayCoilPipe(m_Document, m_LevelId, m_PipeTypeId); }},
            {"The main pipe dragged:",
             [this] {
                 return Drag(m_MainId, {0, -500, 100});
             }},
            {"The riser dragged:",
             [this] {
                 return Drag(m_RiserId, {400, 0, 0});
             }},
            {"A run with two branches:", [this] { return DrawRun(); }},
            {"The second branch dragged past the first:",
             [this] {
                 return DragPastNeighbour(m_SecondBranchId, {-2500, 0, 0});
             }},
            {"Hangers under the main pipe, and a sleeve:", [this] { return AddHangersAndSleeve(m_Document, m_LevelId, m_MainId, m_SecondId); }},
            {"The main pipe's diameter changed:", [this] { return TavoAndZundElementConverter::ToPipe(m_Document.GetElement(m_MainId))->SetDiameter(65); }},
            {"The thin branch deleted:", [this] { return Delete(m_ThinBranchId); }},
            {"Ducts drawn and joined:", [this] { return DrawDucts(m_Document, m_LevelId); }},
            {"Cable trays drawn and joined:", [this] { return DrawTrays(m_Document, m_LevelId); }},
            {"Rooms drawn:", [this] { return DrawRooms(m_Document, m_LevelId); }},
            {"Conduits drawn and joined:", [this] { return DrawConduits(m_Document, m_LevelId); }},
            {"Lamps wired on two storeys:",
             [this] {
                 return DrawWiring(m_Document, {{m_LevelId, m_PlanId}, {m_UpperLevelId, m_UpperPlanId}});
             }},
        };
    }

    bool SampleBuilding::AddLevelsAndViews()
    {
        m_LevelId = ruk::ILevel::Create(&m_Document, L"1F", 0)->GetElementId();
        m_UpperLevelId = ruk::ILevel::Create(&m_Document, L"2F", StoreyHeight)->GetElementId();
        const ElementId workPlaneId = IWorkPlane::Create(&m_Document, m_LevelId)->GetElementId();
        m_PlanId = AddView(m_Document, IModelView::PlanViewType, L"1F, fine", 2, workPlaneId);
        AddView(m_Document, IModelView::PlanViewType, L"1F, medium", 1, workPlaneId);
        AddView(m_Document, IModelView::PlanViewType, L"1F, coarse", 0, workPlaneId);
        AddView(m_Document, IModelView::View3DViewType, L"3D", 2, workPlaneId);
        m_UpperPlanId = AddView(m_Document, IModelView::PlanViewType, L"2F, fine", 2, IWorkPlane::Create(&m_Document, m_UpperLevelId)->GetElementId());
        return true;
    }

    bool SampleBuilding::AddPipeType()
    {
        const std::vector<IElement*> segments = m_Document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_SEGMENT);
        if (segments.empty())
            return false;
        PipeTypeInput input;
        input.Document = &m_Document;
        input.Name = L"Copper";
        AddPipeFittingRules(LoadPipeFittingFamilies(&m_Document), input.RoutingPreferenceInput);
        input.RoutingPreferenceInput.Rules[RoutingPreferenceRuleGroupType::Segments] = {{1000, 0, segments.back()->GetElementId()}};
        const IPipeType* const type = IPipeType::Create(input);
        if (!type)
            return false;
        m_PipeTypeId = type->GetElementId();

        MepSystemTypeInput systemType;
        systemType.Document = &m_Document;
        systemType.Name = L"Heating";
        systemType.SystemCode = L"RH";
        systemType.SystemClassification = static_cast<MEPSystemClassification>(21);
        const IPipingSystemType* const createdType = IPipingSystemType::Create(systemType);
        if (!createdType)
            return false;
        m_SystemTypeId = createdType->GetElementId();
        m_DeviceTypes = LoadDeviceFamilies(&m_Document);
        return !m_DeviceTypes.empty();
    }

    ElementId SampleBuilding::DrawPipe(const Vector3d& start, const Vector3d& end, double diameter)
    {
        PipeInput input;
        input.Document = &m_Document;
        input.TypeId = m_PipeTypeId;
        input.LevelId = m_LevelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_PIPE_CURVE;
        input.StartPoint = start;
        input.EndPoint = end;
        input.Diameter = diameter;
        IPipe* const pipe = IPipe::Create(input);
        if (!m_SystemId.IsValid()) // it exists as long as it has members
        {
            MepSystemInput system;
            system.Document = &m_Document;
            system.SystemTypeId = m_SystemTypeId;
            const IPipingSystem* const created = IPipingSystem::Create(system);
            m_SystemId = created ? created->GetElementId() : ElementId();
        }
        const bool isInSystem = pipe && MepSystemUtils::GetMepSystem(&m_Document, m_SystemId)->Add(pipe->GetConnectorManager()->GetConnectorById(0));
        return isInSystem ? pipe->GetElementId() : ElementId();
    }

    bool SampleBuilding::DrawPipes()
    {
        m_MainId = DrawPipe({0, 0, PipeHeight}, {3000, 0, PipeHeight}, 100);
        m_SecondId = DrawPipe({3000, 0, PipeHeight}, {6000, 0, PipeHeight}, 100);
        m_TurnId = DrawPipe({6000, 0, PipeHeight}, {6000, 3000, PipeHeight}, 100);
        m_RiserId = DrawPipe({6000, 3000, PipeHeight}, {6000, 3000, 0}, 100);
        m_BranchId = DrawPipe({3000, 0, PipeHeight}, {3000, 2000, PipeHeight}, 50);
        m_ThinBranchId = DrawPipe({3000, 2000, PipeHeight}, {3000, 4000, PipeHeight}, 25);
        const ElementId ids[] = {m_MainId, m_SecondId, m_TurnId, m_RiserId, m_BranchId, m_ThinBranchId};
        return std::ranges::all_of(ids, &ElementId::IsValid);
    }

    IConnector* SampleBuilding::GetEnd(const ElementId& pipeId, int32_t end)
    {
        return TavoAndZundElementConverter::ToPipe(m_Document.GetElement(pipeId))->GetConnectorManager()->GetConnectorById(end);
    }

    bool SampleBuilding::JoinPipes()
    {
        return TavoFittingUtils::NewTeeFitting(GetEnd(m_MainId, 1), GetEnd(m_SecondId, 0), GetEnd(m_BranchId, 0)) &&
               TavoFittingUtils::NewElbowFitting(GetEnd(m_SecondId, 1), GetEnd(m_TurnId, 0)) &&
               TavoFittingUtils::NewElbowFitting(GetEnd(m_TurnId, 1), GetEnd(m_RiserId, 0)) &&
               TavoFittingUtils::NewTransitionFitting(GetEnd(m_BranchId, 1), GetEnd(m_ThinBranchId, 0));
    }

    bool SampleBuilding::PutValveIntoMain()
    {
        const ElementId valveId = PlaceDevice(&m_Document, m_DeviceTypes.at(Device::Valve), m_LevelId, {-50, 0, PipeHeight});
        IMepDevice* const valve = TavoAndZundElementConverter::ToMepDevice(m_Document.GetElement(valveId));
        const ElementId inletId = DrawPipe({-1500, 0, PipeHeight}, {-100, 0, PipeHeight}, 100);
        return valve && GetEnd(inletId, 1)->ConnectTo(valve->GetConnectorManager()->GetConnectorById(0)) &&
               GetEnd(m_MainId, 0)->ConnectTo(valve->GetConnectorManager()->GetConnectorById(1));
    }

    bool SampleBuilding::AddTextAndRegion()
    {
        MepAnnotationTextInput text;
        text.Document = &m_Document;
        text.ModelViewId = m_PlanId;
        text.HostElementId = m_MainId;
        text.TypeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(&m_Document, true);
        text.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
        text.CadStyleString = L"?"; // gives way to the code of the pipe's system
        text.VerticalAnchorPointType = AnnotationTextAlignment::End;
        text.TextAreaHeight = 3.5;
        text.WidthFactor = 0.7;
        text.Position = {1200, 0, 0};

        ModelSpaceInput region;
        region.Document = &m_Document;
        region.PtList = {{-500, -3500}, {6500, -3500}, {6500, -1000}, {-500, -1000}};
        region.Height = StoreyHeight;
        region.StandardArea = 17.5;
        return IMepAnnotationText::Create(text) && IModelSpace::Create(region);
    }

    bool SampleBuilding::Delete(const ElementId& id)
    {
        m_Document.DeleteElement(id);
        return !m_Document.GetElement(id);
    }

    bool SampleBuilding::Drag(const ElementId& id, const Vector3d& move)
    {
        const auto context = IElementMoveContext::CreateElementMoveContext(&m_Document, {id}, move);
        return m_Document.GetElement(id)->GetTransformationComponent()->Translate(*context);
    }

    bool SampleBuilding::DrawRun()
    {
        const ElementId run[] = {DrawPipe({0, 4900, PipeHeight}, {2000, 4900, PipeHeight}, 100),
                                 DrawPipe({2000, 4900, PipeHeight}, {3500, 4900, PipeHeight}, 100),
                                 DrawPipe({3500, 4900, PipeHeight}, {6000, 4900, PipeHeight}, 100)};
        const ElementId firstBranchId = DrawPipe({2000, 4900, PipeHeight}, {2000, 3900, PipeHeight}, 50);
        m_SecondBranchId = DrawPipe({3500, 4900, PipeHeight}, {3500, 4200, PipeHeight}, 100);
        return TavoFittingUtils::NewTeeFitting(GetEnd(run[0], 1), GetEnd(run[1], 0), GetEnd(firstBranchId, 0)) &&
               TavoFittingUtils::NewTeeFitting(GetEnd(run[1], 1), GetEnd(run[2], 0), GetEnd(m_SecondBranchId, 0));
    }

    // The product puts the run in order only while its switch is on.
    bool SampleBuilding::DragPastNeighbour(const ElementId& id, const Vector3d& move)
    {
        DebugMode* const repair = DebugMode::Find(L"DealWithCrossFitting");
        if (!repair)
            return false;
        repair->IsOn = true;
        return Drag(id, move);
    }

    std::vector<NamedView> GetViews(const IDocument& document)
    {
        std::vector<NamedView> views;
        for (IModelView* const view : IModelView::GetAllModelViews(&document))
            views.push_back({view, view->GetBasicInformation()->GetName()});
        return views;
    }

    std::vector<ElementId> GetDrawnElementIds(const IDocument& document)
    {
        std::vector<ElementId> ids;
        for (const IElement* const element : document.GetAllElements())
            if (element->GetElementModelShape()->GetGraphicsElementShape())
                ids.push_back(element->GetElementId());
        return ids;
    }

    size_t CountLooseJoints(const IDocument& document)
    {
        size_t count = 0;
        for (const IElement* const element : document.GetAllElements())
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (const IConnector* const partner = connector->GetConnectedConnector())
                {
                    const Coordinate3d own = connector->GetCoordinate();
                    const Coordinate3d other = partner->GetCoordinate();
                    const bool isFacing =
                        connector->GetConnectorDomain() == ConnectorDomain::Electrical || Vector3dUtils::IsEqual(own.GetZ(), -other.GetZ(), 1e-6);
                    if (!isFacing || !Vector3dUtils::IsEqual(own.GetOrigin(), other.GetOrigin(), 1e-3))
                        ++count;
                }
        return count;
    }

    std::map<const char*, size_t> CountElements(const IDocument& document)
    {
        std::map<const char*, size_t> counts;
        for (const IElement* const element : document.GetAllElements())
            ++counts[TavoAndZundElementConverter::ToPipe(element)                  ? "pipes"
                     : TavoAndZundElementConverter::ToMepFitting(element)          ? "fittings"
                     : TavoAndZundElementConverter::ToSupportHanger(element)       ? "hangers"
                     : TavoAndZundElementConverter::ToProvisionOpeningNew(element) ? "openings"
                     : TavoAndZundElementConverter::ToSpace(element)               ? "spaces"
                     : TavoAndZundElementConverter::ToWire(element)                ? "wires"
                     : TavoAndZundElementConverter::ToConduit(element)             ? "conduits"
                                                                                   : "other elements"];
        return counts;
    }
} // namespace host
