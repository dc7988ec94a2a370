#include "TavoModel/CableTrayFitting/CableTrayFitting.h"
#include "TavoModel/CableTrayFitting/CableTrayFittingType.h"
#include "TavoModel/CableTraySystem/CableTraySystem.h"
#include "TavoModel/CableTraySystem/CableTraySystemType.h"
#include "TavoModel/MechanicalSystem/MechanicalSystem.h"
#include "TavoModel/MechanicalSystem/MechanicalSystemType.h"
#include "TavoModel/Device/MepDevice.h"
#include "TavoModel/Device/MepDeviceType.h"
#include "TavoModel/TavoModelFactory.h"

#include "TavoModel/3DMepCurve/CoordinateAxes.h"
#include "TavoModel/3DMepCurve/ProtractorAxis.h"
#include "TavoModel/3DMepCurve/SingleArcAxis.h"
#include "TavoModel/3DMepCurve/SingleAxis.h"
#include "TavoModel/CableTray/CableTray.h"
#include "TavoModel/CableTray/CableTraySizeSettings.h"
#include "TavoModel/CableTray/CableTrayType.h"
#include "TavoModel/Conduit/Conduit.h"
#include "TavoModel/Conduit/ConduitFitting.h"
#include "TavoModel/Conduit/ConduitFittingType.h"
#include "TavoModel/Conduit/ConduitSizeSettings.h"
#include "TavoModel/Conduit/ConduitType.h"
#include "TavoModel/Connector/ConnectorEventManager.h"
#include "TavoModel/CopyEvent/PostCopyEventManager.h"
#include "TavoModel/DisplayPickFilterSettings/DisplayPickFilterSettings.h"
#include "TavoModel/DisplayPickFilterSettings/DisplayPickFilterTreeNodeData.h"
#include "TavoModel/DistributionBoard/DistributionBoardData.h"
#include "TavoModel/DistributionBoard/DistributionBoardRelationships.h"
#include "TavoModel/DocumentEventHandler/MepCurveReverseProcessorManager.h"
#include "TavoModel/Duct/Duct.h"
#include "TavoModel/Duct/DuctInsulation.h"
#include "TavoModel/Duct/DuctInsulationType.h"
#include "TavoModel/Duct/DuctSizeSettings.h"
#include "TavoModel/Duct/DuctType.h"
#include "TavoModel/DuctFitting/DuctFitting.h"
#include "TavoModel/DuctFitting/DuctFittingType.h"
#include "TavoModel/ElementPosition/AirTerminalPositionGeometry.h"
#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "TavoModel/ElementPosition/MepPositionCurve3d.h"
#include "TavoModel/ElementPosition/MepPositionPoint3d.h"
#include "TavoModel/ElementPosition/MepPositionPolyCurve3d.h"
#include "TavoModel/ElementPosition/MepPositionSingleAssociatedPlane.h"
#include "TavoModel/ElementPosition/MepPositionSingleAssociatedPlaneWithTwoOffsets.h"
#include "TavoModel/GraphicsStyle/MepGraphicsStyleManager.h"
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolderManager.h"
#include "TavoModel/LinkView/MepLinkViewWrapper.h"
#include "TavoModel/MepAnnotationText/MepAnnotationTextType.h"
#include "TavoModel/MepAnnotationText/TavoAnnotationText.h"
#include "TavoModel/MepCalculatorController/MepCalculatorController.h"
#include "TavoModel/MepElementJoin/LinkElementToProxyMap.h"
#include "TavoModel/MepElementJoin/MepElementJoin.h"
#include "TavoModel/MepInstance/CreateMepInstanceType.h"
#include "TavoModel/MepInstance/MepInstanceBuildingStoreyData.h"
#include "TavoModel/ModelSpace/ModelSpace.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "TavoModel/Pipe/CoilPipe.h"
#include "TavoModel/Pipe/Pipe.h"
#include "TavoModel/Pipe/PipeInsulation.h"
#include "TavoModel/Pipe/PipeInsulationType.h"
#include "TavoModel/Pipe/PipeSegment.h"
#include "TavoModel/Pipe/PipeSettings.h"
#include "TavoModel/Pipe/PipeType.h"
#include "TavoModel/PipingFitting/MepFittingInsulation.h"
#include "TavoModel/PipingFitting/PipeFitting.h"
#include "TavoModel/PipingFitting/PipeFittingType.h"
#include "TavoModel/PipingFitting/TransitionManager.h"
#include "TavoModel/PipingSystem/PipingSystem.h"
#include "TavoModel/PipingSystem/PipingSystemType.h"
#include "TavoModel/ProvisionOpening/MepProvisionOpeningNew.h"
#include "TavoModel/ProvisionOpening/MepProvisionOpeningTypeNew.h"
#include "TavoModel/ProvisionOpening/MepProvisionOpening_Deprecated.h"
#include "TavoModel/Rules/MepSize.h"
#include "TavoModel/Rules/RoutingPreferenceRule.h"
#include "TavoModel/Space/Space.h"
#include "TavoModel/SpaceFunction/MepSpaceFunctionManager.h"
#include "TavoModel/SpaceFunction/TimeAssignManager.h"
#include "TavoModel/SpaceSeparator/SpaceSeparator.h"
#include "TavoModel/SpacesSeparationManager/SpaceSeparationManager.h"
#include "TavoModel/SupportHanger/MepSupportHanger.h"
#include "TavoModel/SupportHanger/MepSupportHangerType.h"
#include "TavoModel/TavoElementChangeObserver/TavoElementChangeObserver.h"
#include "TavoModel/TavoGroup/TavoGroup.h"
#include "TavoModel/UnitConvert/UnitConverterManager.h"
#include "TavoModel/ViewGraphicsStyle/MepViewGraphicsStyle.h"
#include "TavoModel/ViewUnderlay/MepViewUnderlayManager.h"
#include "TavoModel/Wire/Wire.h"
#include "TavoModel/Wire/WireSizeSettings.h"
#include "TavoModel/Wire/WireType.h"
#include "TavoModel/WireAndConduitSystem/WireAndConduitSystem.h"
#include "TavoModel/WireAndConduitSystem/WireAndConduitSystemType.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        TavoModelFactory s_Factory;

        // Under which kind of element each kind of the product's stands.
        const ImplementationUidTreeRegisterHelper<IGenericElement, IPipe> s_Pipe(L"IGenericElement", L"Pipe");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IDuct> s_Duct(L"IGenericElement", L"Duct");
        const ImplementationUidTreeRegisterHelper<IGenericElement, ICableTray> s_CableTray(L"IGenericElement", L"CableTray");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IWire> s_Wire(L"IGenericElement", L"Wire");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IConduit> s_Conduit(L"IGenericElement", L"Conduit");
        const ImplementationUidTreeRegisterHelper<IGenericElement, ICoilPipe> s_CoilPipe(L"IGenericElement", L"CoilPipe");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IMepAnnotationText> s_MepAnnotationText(L"IGenericElement", L"MepAnnotationText");
        const ImplementationUidTreeRegisterHelper<IGenericElement, ISpace> s_Space(L"IGenericElement", L"ISpace");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IModelSpace> s_ModelSpace(L"IGenericElement", L"IModelSpace");
        const ImplementationUidTreeRegisterHelper<IGenericElement, ISpaceSeparator> s_SpaceSeparator(L"IGenericElement", L"ISpaceSeparator");
        const ImplementationUidTreeRegisterHelper<IInstance, IDuctFitting> s_DuctFitting(L"IInstance", L"DuctFitting");
        const ImplementationUidTreeRegisterHelper<IInstance, ICableTrayFitting> s_CableTrayFitting(L"IInstance", L"CableTrayFitting");
        const ImplementationUidTreeRegisterHelper<IInstance, IConduitFitting> s_ConduitFitting(L"IInstance", L"ConduitFitting");
        const ImplementationUidTreeRegisterHelper<IInstance, IMepDevice> s_MepDevice(L"IInstance", L"MepDevice");
        const ImplementationUidTreeRegisterHelper<IInstance, IPipeFitting> s_PipeFitting(L"IInstance", L"PipeFitting");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IPipeInsulation> s_PipeInsulation(L"IGenericElement", L"PipeInsulation");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IDuctInsulation> s_DuctInsulation(L"IGenericElement", L"DuctInsulation");
    } // namespace

    TavoModelFactory::TavoModelFactory()
    {
        m_pFactory = this;
    }

    TavoModelFactory::~TavoModelFactory()
    {
        m_pFactory = nullptr;
    }

    IPipeFitting* TavoModelFactory::CreatePipeFitting(const MepInstanceInput& input)
    {
        return PipeFitting::Create(input);
    }

    IPipeFittingType* TavoModelFactory::CreatePipeFittingType(IInstanceType* type)
    {
        return PipeFittingType::Create(type);
    }

    ICableTrayFitting* TavoModelFactory::CreateCableTrayFitting(const MepInstanceInput& input)
    {
        return CableTrayFitting::Create(input);
    }

    ICableTrayFittingType* TavoModelFactory::CreateCableTrayFittingType(IInstanceType* type)
    {
        return CableTrayFittingType::Create(type);
    }

    ICableTrayFitting* TavoModelFactory::CreateViewCableTrayFitting(const MepInstanceInput& input, const ElementId& modelViewId)
    {
        return CableTrayFitting::CreateViewCableTrayFitting(input, modelViewId);
    }

    IPipe* TavoModelFactory::CreatePipe(const PipeInput& input)
    {
        return Pipe::Create(input);
    }

    ICoilPipe* TavoModelFactory::CreateCoilPipe(const CoilPipeInput& input)
    {
        return CoilPipe::Create(input);
    }

    IPipeInsulation* TavoModelFactory::CreatePipeInsulation(const PipeInsulationInput& input)
    {
        return PipeInsulation::Create(input);
    }

    IDuctInsulation* TavoModelFactory::CreateDuctInsulation(const DuctInsulationInput& input)
    {
        return DuctInsulation::Create(input);
    }

    IDuctInsulationType* TavoModelFactory::CreateDuctInsulationType(const DuctInsulationTypeInput& input)
    {
        return DuctInsulationType::Create(input);
    }

    IMepFittingInsulation* TavoModelFactory::CreateMepFittingInsulation(const MepFittingInsulationInput& input)
    {
        return MepFittingInsulation::Create(input);
    }

    IPipeInsulationType* TavoModelFactory::CreatePipeInsulationType(const PipeInsulationTypeInput& input)
    {
        return PipeInsulationType::Create(input);
    }

    IPipingSystem* TavoModelFactory::CreatePipingSystem(const MepSystemInput& input)
    {
        return PipingSystem::Create(input);
    }

    IPipingSystemType* TavoModelFactory::CreatePipingSystemType(const MepSystemTypeInput& input)
    {
        return PipingSystemType::Create(input);
    }

    ICableTraySystem* TavoModelFactory::CreateCableTraySystem(const MepSystemInput& input)
    {
        return CableTraySystem::Create(input);
    }

    ICableTraySystemType* TavoModelFactory::CreateCableTraySystemType(const MepSystemTypeInput& input)
    {
        return CableTraySystemType::Create(input);
    }

    IWireAndConduitSystem* TavoModelFactory::CreateWireAndConduitSystem(const MepSystemInput& input)
    {
        return WireAndConduitSystem::Create(input);
    }

    IWireAndConduitSystemType* TavoModelFactory::CreateWireAndConduitSystemType(const MepSystemTypeInput& input)
    {
        return WireAndConduitSystemType::Create(input);
    }

    IMechanicalSystem* TavoModelFactory::CreateMechanicalSystem(const MepSystemInput& input)
    {
        return MechanicalSystem::Create(input);
    }

    IMechanicalSystemType* TavoModelFactory::CreateMechanicalSystemType(const MepSystemTypeInput& input)
    {
        return MechanicalSystemType::Create(input);
    }

    IMepDevice* TavoModelFactory::CreateMepDevice(const MepInstanceInput& input)
    {
        return MepDevice::Create(input);
    }

    IMepDeviceType* TavoModelFactory::CreateMepDeviceType(IInstanceType* type)
    {
        return MepDeviceType::Create(type);
    }

    IMepDevice* TavoModelFactory::CreateViewDevice(const MepInstanceInput& input, const ElementId& modelViewId)
    {
        return MepDevice::CreateViewDevice(input, modelViewId);
    }

    IPipeType* TavoModelFactory::CreatePipeType(const PipeTypeInput& input)
    {
        return PipeType::Create(input);
    }

    IPipeSegment* TavoModelFactory::CreatePipeSegment(const PipeSegmentInput& input)
    {
        return PipeSegment::Create(input);
    }

    OwnerPtr<IMepSize> TavoModelFactory::CreateMepSize(const MepSizeInput& input)
    {
        return std::make_unique<MepSize>(input);
    }

    ICableTrayType* TavoModelFactory::CreateCableTrayType(const CableTrayTypeInput& input)
    {
        return CableTrayType::Create(input);
    }

    ICableTray* TavoModelFactory::CreateCableTray(const CableTrayInput& input)
    {
        return CableTray::Create(input);
    }

    ICableTraySizeSettings* TavoModelFactory::GetCableTraySizeSettings(const IDocument* document)
    {
        return CableTraySizeSettings::GetCableTraySizeSettings(document);
    }

    IDuctType* TavoModelFactory::CreateDuctType(const DuctTypeInput& input)
    {
        return DuctType::Create(input);
    }

    IDuct* TavoModelFactory::CreateDuct(const DuctInput& input)
    {
        return Duct::Create(input);
    }

    IDuctFitting* TavoModelFactory::CreateDuctFitting(const MepInstanceInput& input)
    {
        return DuctFitting::Create(input);
    }

    IDuctFittingType* TavoModelFactory::CreateDuctFittingType(IInstanceType* type)
    {
        return DuctFittingType::Create(type);
    }

    IDuctFitting* TavoModelFactory::CreateViewDuctFitting(const MepInstanceInput& input, const ElementId& modelViewId)
    {
        return DuctFitting::CreateViewDuctFitting(input, modelViewId);
    }

    IDuctSizeSettings* TavoModelFactory::GetDuctSizeSettings(const IDocument* document)
    {
        return DuctSizeSettings::GetDuctSizeSettings(document);
    }

    IPipeSettings* TavoModelFactory::GetPipeSettings(const IDocument* document)
    {
        return PipeSettings::GetPipeSettings(document);
    }

    IMepElementJoin* TavoModelFactory::CreateMepElementJoin(const MepElementJoinInput& input)
    {
        return MepElementJoin::Create(input);
    }

    ICoordinateAxes* TavoModelFactory::CreateCoordinateAxes(const CoordinateAxesInput& input)
    {
        return CoordinateAxes::Create(input);
    }

    const ICoordinateAxes* TavoModelFactory::GetCoordinateAxes(const IDocument* document)
    {
        return CoordinateAxes::Get(document);
    }

    ICoordinateAxes* TavoModelFactory::GetCoordinateAxes(IDocument* document)
    {
        return CoordinateAxes::Get(document);
    }

    ISingleAxis* TavoModelFactory::CreateSingleAxis(const SingleAxisInput& input)
    {
        return SingleAxis::Create(input);
    }

    const ISingleAxis* TavoModelFactory::GetSingleAxis(const IDocument* document, const ElementId& id)
    {
        return SingleAxis::Get(document, id);
    }

    ISingleAxis* TavoModelFactory::GetSingleAxis(IDocument* document, const ElementId& id)
    {
        return SingleAxis::Get(document, id);
    }

    ISingleArcAxis* TavoModelFactory::CreateSingleArcAxis(const SingleArcAxisInput& input)
    {
        return SingleArcAxis::Create(input);
    }

    const ISingleArcAxis* TavoModelFactory::GetSingleArcAxis(const IDocument* document, const ElementId& id)
    {
        return SingleArcAxis::Get(document, id);
    }

    ISingleArcAxis* TavoModelFactory::GetSingleArcAxis(IDocument* document, const ElementId& id)
    {
        return SingleArcAxis::Get(document, id);
    }

    IProtractorAxis* TavoModelFactory::CreateProtractorAxis(const ProtractorAxisInput& input)
    {
        return ProtractorAxis::Create(input);
    }

    const IProtractorAxis* TavoModelFactory::GetProtractorAxis(const IDocument* document, const ElementId& id)
    {
        return ProtractorAxis::Get(document, id);
    }

    IProtractorAxis* TavoModelFactory::GetProtractorAxis(IDocument* document, const ElementId& id)
    {
        return ProtractorAxis::Get(document, id);
    }

    IConduitType* TavoModelFactory::CreateConduitType(const ConduitTypeInput& input)
    {
        return ConduitType::Create(input);
    }

    IConduit* TavoModelFactory::CreateConduit(const ConduitInput& input)
    {
        return Conduit::Create(input);
    }

    IConduitFitting* TavoModelFactory::CreateConduitFitting(const MepInstanceInput& input)
    {
        return ConduitFitting::Create(input);
    }

    IConduitFittingType* TavoModelFactory::CreateConduitFittingType(IInstanceType* type)
    {
        return ConduitFittingType::Create(type);
    }

    IConduitFitting* TavoModelFactory::CreateViewConduitFitting(const MepInstanceInput& input, const ElementId& modelViewId)
    {
        return ConduitFitting::CreateViewConduitFitting(input, modelViewId);
    }

    OwnerPtr<IConduitSize> TavoModelFactory::CreateConduitSize(const ConduitSizeInput& input)
    {
        return std::make_unique<ConduitSize>(input);
    }

    IConduitSizeSettings* TavoModelFactory::GetConduitSizeSettings(const IDocument* document)
    {
        return ConduitSizeSettings::GetConduitSizeSettings(document);
    }

    OwnerPtr<IWireSize> TavoModelFactory::CreateWireSize(const WireSizeInput& input)
    {
        return std::make_unique<WireSize>(input);
    }

    IWireSizeSettings* TavoModelFactory::GetWireSizeSettings(const IDocument* document)
    {
        return WireSizeSettings::GetWireSizeSettings(document);
    }

    IMepAnnotationTextType* TavoModelFactory::CreateMepAnnotationTextType(const MepAnnotationTextTypeInput& input)
    {
        return MepAnnotationTextType::Create(input);
    }

    ElementId TavoModelFactory::CreateAndGetMepAnnotationTypeId(IDocument* document, bool isInTransaction)
    {
        return MepAnnotationTextType::CreateAndGetMepAnnotationTypeId(document, isInTransaction);
    }

    IMepAnnotationText* TavoModelFactory::CreateMepAnnotationText(const MepAnnotationTextInput& input)
    {
        return MepAnnotationText::Create(input);
    }

    IWire* TavoModelFactory::CreateWire(const WireInput& input)
    {
        return Wire::Create(input);
    }

    IWireType* TavoModelFactory::CreateWireType(const WireTypeInput& input)
    {
        return WireType::Create(input);
    }

    IDistributionBoardRelationships* TavoModelFactory::GetDistributionBoardRelationships(const IDocument* document)
    {
        return DistributionBoardRelationships::Get(document);
    }

    OwnerPtr<ICircuitData> TavoModelFactory::CreateCircuitData(const CircuitDataInput& input)
    {
        return CircuitData::Create(input);
    }

    OwnerPtr<IDistributionBoardData> TavoModelFactory::CreateDistributionBoardData()
    {
        return std::make_unique<DistributionBoardData>();
    }

    OwnerPtr<IMepPositionCurve3d> TavoModelFactory::CreateMepPositionCurve3d(IElement* owner, OwnerPtr<ICurve3d> curve)
    {
        return MepPositionCurve3d::Create(owner, std::move(curve));
    }

    OwnerPtr<IMepPositionPoint3d> TavoModelFactory::CreateMepPositionPoint3d(IElement* owner, const Coordinate3d& frame)
    {
        return MepPositionPoint3d::Create(owner, frame);
    }

    OwnerPtr<IAirTerminalPositionGeometry> TavoModelFactory::CreateAirTerminalPositionGeometry(IElement* owner, const Coordinate3d& frame)
    {
        return AirTerminalPositionGeometry::Create(owner, frame);
    }

    OwnerPtr<IMepPositionPolyCurve3d> TavoModelFactory::CreateMepPositionPolyCurve3d(IElement* owner, std::vector<OwnerPtr<ICurve3d>> curves)
    {
        return MepPositionPolyCurve3d::Create(owner, std::move(curves));
    }

    OwnerPtr<IMepPositionSingleAssociatedPlaneWithTwoOffsets> TavoModelFactory::CreateMepPositionSingleAssociatedPlaneWithTwoOffsets(IElement* owner,
                                                                                                                                     const ElementId& plane)
    {
        return MepPositionSingleAssociatedPlaneWithTwoOffsets::Create(owner, plane);
    }

    OwnerPtr<IMepPositionSingleAssociatedPlane> TavoModelFactory::CreateMepPositionSingleAssociatedPlane(IElement* owner, const ElementId& plane)
    {
        return MepPositionSingleAssociatedPlane::Create(owner, plane);
    }

    IMepNetworkUpdater* TavoModelFactory::GetMepNetworkUpdater(const IDocument* document)
    {
        return MepNetworkUpdaterManager::GetNetworkUpdater(document);
    }

    OwnerPtr<IRoutingPreferenceRule> TavoModelFactory::CreateRoutingPreferenceRule(const ElementId& partId, const std::wstring& description)
    {
        return RoutingPreferenceRule::Create(partId, description);
    }

    OwnerPtr<IPrimarySizeCriterion> TavoModelFactory::CreateAllPrimarySizeCriterion()
    {
        return std::make_unique<PrimarySizeCriterion>(PrimarySizeCriterion::All());
    }

    OwnerPtr<IPrimarySizeCriterion> TavoModelFactory::CreateNonePrimarySizeCriterion()
    {
        return std::make_unique<PrimarySizeCriterion>(PrimarySizeCriterion::None());
    }

    OwnerPtr<IPrimarySizeCriterion> TavoModelFactory::CreatePrimarySizeCriterion(double minimum, double maximum)
    {
        return std::make_unique<PrimarySizeCriterion>(minimum, maximum);
    }

    IConnectorEventManager* TavoModelFactory::GetConnectorEventManager()
    {
        return ConnectorEventManager::Get();
    }

    IElementTranslateEventManager* TavoModelFactory::GetElementTranslateEventManager()
    {
        return ElementTranslateEventManager::Get();
    }

    ISpace* TavoModelFactory::CreateSpace(const SpaceInput& input)
    {
        return Space::Create(input);
    }

    ISpaceSeparator* TavoModelFactory::CreateSpaceSeparator(SpaceSeparatorInput* input)
    {
        return SpaceSeparator::Create(input);
    }

    const ISpaceSeparationManager* TavoModelFactory::GetSpaceSeparationManager(const IDocument* document)
    {
        return SpaceSeparationManager::Get(document);
    }

    ISpaceSeparationManager* TavoModelFactory::GetSpaceSeparationManager(IDocument* document)
    {
        return SpaceSeparationManager::Get(document);
    }

    IModelSpace* TavoModelFactory::CreateModelSpace(const ModelSpaceInput& input)
    {
        return ModelSpace::Create(input);
    }

    IMepProvisionOpening_Deprecated* TavoModelFactory::CreateMepProvisionOpening_Deprecated(const MepProvisionOpeningInput& input)
    {
        return MepProvisionOpening_Deprecated::Create(input);
    }

    IMepProvisionOpeningNew* TavoModelFactory::CreateMepProvisionOpeningNew(const MepInstanceInput& input)
    {
        return MepProvisionOpeningNew::Create(input);
    }

    IMepProvisionOpeningTypeNew* TavoModelFactory::CreateMepProvisionOpeningTypeNew(IInstanceType* type)
    {
        return CreateMepInstanceType<MepProvisionOpeningTypeNew>(type);
    }

    IMepSupportHanger* TavoModelFactory::CreateMepSupportHanger(const MepSupportHangerInput& input)
    {
        return MepSupportHanger::Create(input);
    }

    IMepSupportHangerType* TavoModelFactory::CreateMepSupportHangerType(IInstanceType* type)
    {
        return CreateMepInstanceType<MepSupportHangerType>(type);
    }

    IMepInstanceBuildingStoreyData* TavoModelFactory::CreateMepInstanceBuildingStoreyData(IInstance* instance, const ElementId& storeyId)
    {
        return MepInstanceBuildingStoreyData::Create(instance, storeyId);
    }

    IMepInstanceBuildingStoreyData* TavoModelFactory::GetMepInstanceBuildingStoreyData(IInstance* instance)
    {
        return MepInstanceBuildingStoreyData::Get(instance);
    }

    const IMepInstanceBuildingStoreyData* TavoModelFactory::GetMepInstanceBuildingStoreyData(const IInstance* instance)
    {
        return MepInstanceBuildingStoreyData::Get(instance);
    }

    IPipeFitting* TavoModelFactory::CreateViewPipeFitting(const MepInstanceInput& input, const ElementId& modelViewId)
    {
        return PipeFitting::CreateViewPipeFitting(input, modelViewId);
    }

    OwnerPtr<IDisplayPickFilterTreeNodeUniIdentityData> TavoModelFactory::CreateDisplayPickFilterTreeNodeUniIdentityData(const UniIdentity& value)
    {
        return DisplayPickFilterTreeNodeUniIdentityData::Create(value);
    }

    OwnerPtr<IDisplayPickFilterTreeNodeElementIdData> TavoModelFactory::CreateDisplayPickFilterTreeNodeElementIdData(const ElementId& value)
    {
        return DisplayPickFilterTreeNodeElementIdData::Create(value);
    }

    OwnerPtr<IDisplayPickFilterTreeNodeStringData> TavoModelFactory::CreateDisplayPickFilterTreeNodeStringData(const std::wstring& value)
    {
        return DisplayPickFilterTreeNodeStringData::Create(value);
    }

    OwnerPtr<IDisplayPickFilterTreeNodeIntData> TavoModelFactory::CreateDisplayPickFilterTreeNodeIntData(int32_t value)
    {
        return DisplayPickFilterTreeNodeIntData::Create(value);
    }

    IDisplayPickFilterSettings* TavoModelFactory::GetDisplayPickFilterSettings(const IDocument* document)
    {
        return DisplayPickFilterSettings::Get(document);
    }

    IMepGraphicsStyleManager* TavoModelFactory::GetMepGraphicsStyleManager(IDocument* document)
    {
        return MepGraphicsStyleManager::Get(document);
    }

    const IMepGraphicsStyleManager* TavoModelFactory::GetMepGraphicsStyleManager(const IDocument* document)
    {
        return MepGraphicsStyleManager::Get(document);
    }

    const ITimeAssignManager* TavoModelFactory::GetTimeAssignManager(const IDocument* document)
    {
        return TimeAssignManager::Get(document);
    }

    ITimeAssignManager* TavoModelFactory::GetTimeAssignManager(IDocument* document)
    {
        return TimeAssignManager::Get(document);
    }

    ITimeAssignManager* TavoModelFactory::CreateTimeAssignManager(IDocument* document)
    {
        return TimeAssignManager::Create({document});
    }

    const IMepSpaceFunctionManager* TavoModelFactory::GetMepSpaceFunctionManager(const IDocument* document)
    {
        return MepSpaceFunctionManager::Get(document);
    }

    IMepSpaceFunctionManager* TavoModelFactory::GetMepSpaceFunctionManager(IDocument* document)
    {
        return MepSpaceFunctionManager::Get(document);
    }

    IMepSpaceFunctionManager* TavoModelFactory::CreateMepSpaceFunctionManager(IDocument* document)
    {
        return MepSpaceFunctionManager::Create({document});
    }

    OwnerPtr<IMepSpaceFunction> TavoModelFactory::CreateMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName)
    {
        return MepSpaceFunction::CreateMepSpaceFunction(spaceTypeName, spaceFunctionTypeName);
    }

    OwnerPtr<ITimeAssign> TavoModelFactory::CreateTimeAssign(const std::wstring& name, const std::map<int, double>& times)
    {
        return TimeAssign::Create(name, times);
    }

    IMepCurveReverseProcessorManager* TavoModelFactory::GetMepCurveReverseProcessorManager()
    {
        return MepCurveReverseProcessorManager::Get();
    }

    IMepCalculatorController* TavoModelFactory::GetMepCalculatorController(const IDocument* document)
    {
        return MepCalculatorController::GetMepCalculatorController(document);
    }

    const IMepViewUnderlayManager* TavoModelFactory::GetMepViewUnderlayManager(const IDocument* document)
    {
        return MepViewUnderlayManager::Get(document);
    }

    IMepViewUnderlayManager* TavoModelFactory::GetMepViewUnderlayManager(IDocument* document)
    {
        return MepViewUnderlayManager::Get(document);
    }

    OwnerPtr<IPostCopyEventArgs> TavoModelFactory::CreatePostCopyEventArgs(IDocument* document, const std::map<ElementId, ElementId>& copies)
    {
        return std::make_unique<PostCopyEventArgs>(document, copies);
    }

    IPostCopyEventManager* TavoModelFactory::GetPostCopyEventManager()
    {
        return PostCopyEventManager::Get();
    }

    OwnerPtr<IMepViewGraphicsStyle> TavoModelFactory::CreateMepViewGraphicsStyle()
    {
        return MepViewGraphicsStyle::Create();
    }

    IMepViewGraphicsStyle* TavoModelFactory::CreateMepViewGraphicsStyle(const MepViewGraphicsStyleCreationData& input)
    {
        return MepViewGraphicsStyle::Create(input);
    }

    IMepLinkViewWrapper* TavoModelFactory::CreateMepLinkViewWrapper(const MepLinkViewWrapperInput& input)
    {
        return MepLinkViewWrapper::Create(input);
    }

    IGraphicsElementShapeHolderManager* TavoModelFactory::GetGraphicsElementShapeHolderManager(const IDocument* document)
    {
        return GraphicsElementShapeHolderManager::Get(document);
    }

    IUnitConverterManager* TavoModelFactory::GetUnitConverterManager(const IDocument* document)
    {
        return UnitConverterManager::Get(document);
    }

    IUnitConverterManager* TavoModelFactory::CreateUnitConverterManager(IDocument* document)
    {
        return UnitConverterManager::Create(document);
    }

    IMepElementJoinManager* TavoModelFactory::GetMepElementJoinManager(IDocument* document)
    {
        return MepElementJoinManager::Get(document);
    }

    const IMepElementJoinManager* TavoModelFactory::GetMepElementJoinManager(const IDocument* document)
    {
        return MepElementJoinManager::Get(document);
    }

    ILinkElementToProxyMap* TavoModelFactory::GetLinkElementToProxyMap()
    {
        return LinkElementToProxyMap::Get();
    }

    void TavoModelFactory::GetChangedElementIdsInCurrentUserTransaction(const IDocument* document, std::vector<ElementId>* created,
                                                                        std::vector<ElementId>* deleted, std::vector<ElementId>* changed)
    {
        TavoElementChangeObserver::Get()->GetChangedElementIdsInCurrentUserTransaction(document, created, deleted, changed);
    }

    std::vector<ElementId> TavoModelFactory::AddTransitionsBetweenConnnectorsIfNeeded(IDocument* document, const std::unordered_set<ElementId>& ids,
                                                                                      bool isExcludedIgnored)
    {
        return TransitionManager(isExcludedIgnored).AddTransitionsBetweenConnnectorsIfNeeded(document, ids);
    }

    bool TavoModelFactory::DeleteTransitionsBetweenConnnectorsIfNeeded(IDocument* document, const std::unordered_set<ElementId>& ids, bool isExcludedIgnored)
    {
        return TransitionManager(isExcludedIgnored).DeleteTransitionsBetweenConnnectorsIfNeeded(document, ids);
    }

    IGroup* TavoModelFactory::CreateGroup(IDocument* document, const IModelView* view, std::wstring name, ElementId& groupTypeId, std::set<ElementId> memberIds,
                                          std::wstring typeName, const bool& hasPanel)
    {
        return TavoGroup::Create(document, view, name, groupTypeId, memberIds, typeName, hasPanel);
    }
} // namespace tavo
