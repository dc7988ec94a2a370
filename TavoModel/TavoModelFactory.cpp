// The module's side of the factory through which the product's other modules create and find its objects.
#include "TavoModel/3DMepCurve/CoordinateAxes.h"
#include "TavoModel/3DMepCurve/ProtractorAxis.h"
#include "TavoModel/3DMepCurve/SingleArcAxis.h"
#include "TavoModel/3DMepCurve/SingleAxis.h"
#include "TavoModel/CableTray/CableTray.h"
#include "TavoModel/CableTray/CableTraySizeSettings.h"
#include "TavoModel/CableTray/CableTrayType.h"
#include "TavoModel/CableTrayFitting/CableTrayFitting.h"
#include "TavoModel/CableTrayFitting/CableTrayFittingType.h"
#include "TavoModel/CableTraySystem/CableTraySystem.h"
#include "TavoModel/CableTraySystem/CableTraySystemType.h"
#include "TavoModel/Conduit/Conduit.h"
#include "TavoModel/Conduit/ConduitFitting.h"
#include "TavoModel/Conduit/ConduitFittingType.h"
#include "TavoModel/Conduit/ConduitSizeSettings.h"
#include "TavoModel/Conduit/ConduitType.h"
#include "TavoModel/Connector/ConnectorEventManager.h"
#include "TavoModel/CopyEvent/PostCopyEventManager.h"
#include "TavoModel/Device/MepDevice.h"
#include "TavoModel/Device/MepDeviceType.h"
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
#include "TavoModel/MechanicalSystem/MechanicalSystem.h"
#include "TavoModel/MechanicalSystem/MechanicalSystemType.h"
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
        // Holds no data of its own: each method is a single statement that passes its arguments to
        // a class of the module, so checks and failures are that class's business and a null
        // result reaches the caller unchanged. The return type tells who owns the object. An
        // OwnerPtr belongs to the caller, while a plain pointer hands over no ownership and must
        // not be deleted on the strength of this interface. A new method has to be declared in
        // TavoIModelFactory first, or override won't compile.
        class TavoModelFactory final : public TavoIModelFactory
        {
        public:
            // The pointer isn't a field of this class; it is set here and reset in the destructor.
            // There should be one factory object at a time, since a second would replace the first
            // here and its destructor would leave null behind while the first still lives.
            TavoModelFactory() { m_pFactory = this; }
            // Set back to null so that no pointer to a destroyed factory remains. Code that may
            // run while the module is being unloaded has to reckon with the null.
            ~TavoModelFactory() override { m_pFactory = nullptr; }

            // MepInstanceInput is shared by the fittings, the devices and the new provision
            // openings. The input's type therefore doesn't settle which class is made; the method
            // called does.
            IPipeFitting* CreatePipeFitting(const MepInstanceInput& input) override { return PipeFitting::Create(input); }
            // Fitting and device types start from an instance type the caller already has, not
            // from an input structure as pipe, duct or cable tray types do.
            IPipeFittingType* CreatePipeFittingType(IInstanceType* type) override { return PipeFittingType::Create(type); }
            // The variant for a model view goes through a function of its own, with the view's id
            // as a second argument. The id is passed on as it comes, without a check that it names
            // a view.
            IPipeFitting* CreateViewPipeFitting(const MepInstanceInput& input, const ElementId& modelViewId) override
            {
                return PipeFitting::CreateViewPipeFitting(input, modelViewId);
            }
            ICableTrayFitting* CreateCableTrayFitting(const MepInstanceInput& input) override { return CableTrayFitting::Create(input); }
            ICableTrayFittingType* CreateCableTrayFittingType(IInstanceType* type) override { return CableTrayFittingType::Create(type); }
            ICableTrayFitting* CreateViewCableTrayFitting(const MepInstanceInput& input, const ElementId& modelViewId) override
            {
                return CableTrayFitting::CreateViewCableTrayFitting(input, modelViewId);
            }
            // Curve elements have an input type each, unlike the fittings, so a PipeInput can't be
            // passed to CreateDuct by mistake.
            IPipe* CreatePipe(const PipeInput& input) override { return Pipe::Create(input); }
            ICoilPipe* CreateCoilPipe(const CoilPipeInput& input) override { return CoilPipe::Create(input); }
            IPipeInsulation* CreatePipeInsulation(const PipeInsulationInput& input) override { return PipeInsulation::Create(input); }
            IDuctInsulation* CreateDuctInsulation(const DuctInsulationInput& input) override { return DuctInsulation::Create(input); }
            IDuctInsulationType* CreateDuctInsulationType(const DuctInsulationTypeInput& input) override { return DuctInsulationType::Create(input); }
            // One insulation class serves fittings, next to the separate ones for pipes and ducts;
            // it has its own input type and no type-creating method of its own here.
            IMepFittingInsulation* CreateMepFittingInsulation(const MepFittingInsulationInput& input) override { return MepFittingInsulation::Create(input); }
            IPipeInsulationType* CreatePipeInsulationType(const PipeInsulationTypeInput& input) override { return PipeInsulationType::Create(input); }
            // The four systems, piping, cable tray, wire and conduit, and mechanical, all take a
            // MepSystemInput, and their types a MepSystemTypeInput. Calling the wrong one of the
            // four compiles without complaint and yields a system of another kind.
            IPipingSystem* CreatePipingSystem(const MepSystemInput& input) override { return PipingSystem::Create(input); }
            IPipingSystemType* CreatePipingSystemType(const MepSystemTypeInput& input) override { return PipingSystemType::Create(input); }
            ICableTraySystem* CreateCableTraySystem(const MepSystemInput& input) override { return CableTraySystem::Create(input); }
            ICableTraySystemType* CreateCableTraySystemType(const MepSystemTypeInput& input) override { return CableTraySystemType::Create(input); }
            IWireAndConduitSystem* CreateWireAndConduitSystem(const MepSystemInput& input) override { return WireAndConduitSystem::Create(input); }
            IWireAndConduitSystemType* CreateWireAndConduitSystemType(const MepSystemTypeInput& input) override
            {
                return WireAndConduitSystemType::Create(input);
            }
            IMechanicalSystem* CreateMechanicalSystem(const MepSystemInput& input) override { return MechanicalSystem::Create(input); }
            IMechanicalSystemType* CreateMechanicalSystemType(const MepSystemTypeInput& input) override { return MechanicalSystemType::Create(input); }
            IMepDevice* CreateMepDevice(const MepInstanceInput& input) override { return MepDevice::Create(input); }
            IMepDeviceType* CreateMepDeviceType(IInstanceType* type) override { return MepDeviceType::Create(type); }
            // Follows the view variants of the fittings, although the method's name leaves out the
            // Mep that CreateMepDevice has.
            IMepDevice* CreateViewDevice(const MepInstanceInput& input, const ElementId& modelViewId) override
            {
                return MepDevice::CreateViewDevice(input, modelViewId);
            }
            IPipeType* CreatePipeType(const PipeTypeInput& input) override { return PipeType::Create(input); }
            IPipeSegment* CreatePipeSegment(const PipeSegmentInput& input) override { return PipeSegment::Create(input); }
            // Built directly on the heap instead of through a Create function, so the result is
            // never null: if allocation or the constructor fails, the exception passes through to
            // the caller. The size belongs to the caller until it is moved elsewhere.
            OwnerPtr<IMepSize> CreateMepSize(const MepSizeInput& input) override { return std::make_unique<MepSize>(input); }
            ICableTrayType* CreateCableTrayType(const CableTrayTypeInput& input) override { return CableTrayType::Create(input); }
            ICableTray* CreateCableTray(const CableTrayInput& input) override { return CableTray::Create(input); }
            // The document is const but the settings handed back are not. A caller that only has
            // read access to the document can still reach the settings' non-const methods through
            // this pointer.
            ICableTraySizeSettings* GetCableTraySizeSettings(const IDocument* document) override
            {
                return CableTraySizeSettings::GetCableTraySizeSettings(document);
            }
            IDuctType* CreateDuctType(const DuctTypeInput& input) override { return DuctType::Create(input); }
            IDuct* CreateDuct(const DuctInput& input) override { return Duct::Create(input); }
            IDuctFitting* CreateDuctFitting(const MepInstanceInput& input) override { return DuctFitting::Create(input); }
            IDuctFittingType* CreateDuctFittingType(IInstanceType* type) override { return DuctFittingType::Create(type); }
            IDuctFitting* CreateViewDuctFitting(const MepInstanceInput& input, const ElementId& modelViewId) override
            {
                return DuctFitting::CreateViewDuctFitting(input, modelViewId);
            }
            // As with the cable tray sizes, a const document yields settings that can be written
            // to. The pipe, conduit and wire settings follow the same pattern.
            IDuctSizeSettings* GetDuctSizeSettings(const IDocument* document) override { return DuctSizeSettings::GetDuctSizeSettings(document); }
            IPipeSettings* GetPipeSettings(const IDocument* document) override { return PipeSettings::GetPipeSettings(document); }
            IMepElementJoin* CreateMepElementJoin(const MepElementJoinInput& input) override { return MepElementJoin::Create(input); }
            // The axes are later found by the document alone, with no id. The lookup thus has
            // nothing to tell two of them in one document apart, unlike the single axes below.
            ICoordinateAxes* CreateCoordinateAxes(const CoordinateAxesInput& input) override { return CoordinateAxes::Create(input); }
            // The getters that come in pairs are told apart by the constness of the document
            // pointer. A const IDocument* gives a const result; an IDocument* picks the other
            // overload and gives a writable one. Code that only reads should pass the const
            // pointer, as otherwise it gets write access without asking for it.
            const ICoordinateAxes* GetCoordinateAxes(const IDocument* document) override { return CoordinateAxes::Get(document); }
            ICoordinateAxes* GetCoordinateAxes(IDocument* document) override { return CoordinateAxes::Get(document); }
            ISingleAxis* CreateSingleAxis(const SingleAxisInput& input) override { return SingleAxis::Create(input); }
            // Straight, arc and protractor axes are each looked up by document and id in their own
            // class. The caller has to know which kind an id stands for, as no method here tries
            // one kind after the other.
            const ISingleAxis* GetSingleAxis(const IDocument* document, const ElementId& id) override { return SingleAxis::Get(document, id); }
            ISingleAxis* GetSingleAxis(IDocument* document, const ElementId& id) override { return SingleAxis::Get(document, id); }
            ISingleArcAxis* CreateSingleArcAxis(const SingleArcAxisInput& input) override { return SingleArcAxis::Create(input); }
            const ISingleArcAxis* GetSingleArcAxis(const IDocument* document, const ElementId& id) override { return SingleArcAxis::Get(document, id); }
            ISingleArcAxis* GetSingleArcAxis(IDocument* document, const ElementId& id) override { return SingleArcAxis::Get(document, id); }
            IProtractorAxis* CreateProtractorAxis(const ProtractorAxisInput& input) override { return ProtractorAxis::Create(input); }
            const IProtractorAxis* GetProtractorAxis(const IDocument* document, const ElementId& id) override { return ProtractorAxis::Get(document, id); }
            IProtractorAxis* GetProtractorAxis(IDocument* document, const ElementId& id) override { return ProtractorAxis::Get(document, id); }
            IConduitType* CreateConduitType(const ConduitTypeInput& input) override { return ConduitType::Create(input); }
            IConduit* CreateConduit(const ConduitInput& input) override { return Conduit::Create(input); }
            IConduitFitting* CreateConduitFitting(const MepInstanceInput& input) override { return ConduitFitting::Create(input); }
            IConduitFittingType* CreateConduitFittingType(IInstanceType* type) override { return ConduitFittingType::Create(type); }
            IConduitFitting* CreateViewConduitFitting(const MepInstanceInput& input, const ElementId& modelViewId) override
            {
                return ConduitFitting::CreateViewConduitFitting(input, modelViewId);
            }
            // Conduit and wire sizes are made like MepSize: a new object for each call, owned by
            // the caller and never null.
            OwnerPtr<IConduitSize> CreateConduitSize(const ConduitSizeInput& input) override { return std::make_unique<ConduitSize>(input); }
            IConduitSizeSettings* GetConduitSizeSettings(const IDocument* document) override { return ConduitSizeSettings::GetConduitSizeSettings(document); }
            OwnerPtr<IWireSize> CreateWireSize(const WireSizeInput& input) override { return std::make_unique<WireSize>(input); }
            IWireSizeSettings* GetWireSizeSettings(const IDocument* document) override { return WireSizeSettings::GetWireSizeSettings(document); }
            IMepAnnotationTextType* CreateMepAnnotationTextType(const MepAnnotationTextTypeInput& input) override
            {
                return MepAnnotationTextType::Create(input);
            }
            // Hands back an id instead of a pointer, so the caller looks the type up in the
            // document when it needs the object. Whether a transaction is open is taken from the
            // caller's flag as it stands; nothing here compares it with the document's state.
            ElementId CreateAndGetMepAnnotationTypeId(IDocument* document, bool isInTransaction) override
            {
                return MepAnnotationTextType::CreateAndGetMepAnnotationTypeId(document, isInTransaction);
            }
            IMepAnnotationText* CreateMepAnnotationText(const MepAnnotationTextInput& input) override { return MepAnnotationText::Create(input); }
            IWire* CreateWire(const WireInput& input) override { return Wire::Create(input); }
            IWireType* CreateWireType(const WireTypeInput& input) override { return WireType::Create(input); }
            // Relationships are only looked up here, and the factory has no method to create them.
            // The pointer is writable although the document is const.
            IDistributionBoardRelationships* GetDistributionBoardRelationships(const IDocument* document) override
            {
                return DistributionBoardRelationships::Get(document);
            }
            // Goes through CircuitData::Create and not through make_unique as the board data does,
            // so a null result can't be ruled out from here.
            OwnerPtr<ICircuitData> CreateCircuitData(const CircuitDataInput& input) override { return CircuitData::Create(input); }
            // Takes no input: what the data holds at first is settled by its default constructor,
            // and the caller fills in the rest through the interface.
            OwnerPtr<IDistributionBoardData> CreateDistributionBoardData() override { return std::make_unique<DistributionBoardData>(); }
            // The curve is taken over: the caller has to move its pointer in and is left with an
            // empty one, whether or not a position comes back. The owner is a plain pointer and
            // doesn't change hands.
            OwnerPtr<IMepPositionCurve3d> CreateMepPositionCurve3d(IElement* owner, OwnerPtr<ICurve3d> curve) override
            {
                // The std::move is needed because a named parameter is an lvalue, and a sole owner
                // can't be copied from.
                return MepPositionCurve3d::Create(owner, std::move(curve));
            }
            // The frame is passed by reference to const, so the caller keeps its own and may pass
            // a temporary.
            OwnerPtr<IMepPositionPoint3d> CreateMepPositionPoint3d(IElement* owner, const Coordinate3d& frame) override
            {
                return MepPositionPoint3d::Create(owner, frame);
            }
            // Same arguments as for the point position; only the method chosen makes it an air
            // terminal's geometry.
            OwnerPtr<IAirTerminalPositionGeometry> CreateAirTerminalPositionGeometry(IElement* owner, const Coordinate3d& frame) override
            {
                return AirTerminalPositionGeometry::Create(owner, frame);
            }
            // The vector is moved as a whole, so the curves reach the position in the order the
            // caller gave them, and an empty vector is passed on like a full one. None of the
            // curves remains with the caller.
            OwnerPtr<IMepPositionPolyCurve3d> CreateMepPositionPolyCurve3d(IElement* owner, std::vector<OwnerPtr<ICurve3d>> curves) override
            {
                return MepPositionPolyCurve3d::Create(owner, std::move(curves));
            }
            // No offset is passed in, in spite of the name; the position starts from the owner and
            // the plane's id alone. The plain variant below takes the very same arguments, so the
            // two are easily confused.
            OwnerPtr<IMepPositionSingleAssociatedPlaneWithTwoOffsets> CreateMepPositionSingleAssociatedPlaneWithTwoOffsets(IElement* owner,
                                                                                                                           const ElementId& plane) override
            {
                return MepPositionSingleAssociatedPlaneWithTwoOffsets::Create(owner, plane);
            }
            OwnerPtr<IMepPositionSingleAssociatedPlane> CreateMepPositionSingleAssociatedPlane(IElement* owner, const ElementId& plane) override
            {
                return MepPositionSingleAssociatedPlane::Create(owner, plane);
            }
            // The manager asked here is also in the list of handlers in TavoModel.cpp, so it
            // receives document events from InitializeAddin until UnInitializeAddin. The updater
            // comes back writable although the document is const.
            IMepNetworkUpdater* GetMepNetworkUpdater(const IDocument* document) override { return MepNetworkUpdaterManager::GetNetworkUpdater(document); }
            // The new rule belongs to the caller, and the part is named only by its id, so no
            // pointer to the part is passed along.
            OwnerPtr<IRoutingPreferenceRule> CreateRoutingPreferenceRule(const ElementId& partId, const std::wstring& description) override
            {
                return RoutingPreferenceRule::Create(partId, description);
            }
            // All() supplies a criterion which make_unique uses to construct a new one on the
            // heap. Two calls thus give two separate objects, and changing one leaves the other as
            // it was.
            OwnerPtr<IPrimarySizeCriterion> CreateAllPrimarySizeCriterion() override
            {
                return std::make_unique<PrimarySizeCriterion>(PrimarySizeCriterion::All());
            }
            // Made in the same way from None(). A caller that wants no size to match should use
            // this instead of making up a range for CreatePrimarySizeCriterion.
            OwnerPtr<IPrimarySizeCriterion> CreateNonePrimarySizeCriterion() override
            {
                return std::make_unique<PrimarySizeCriterion>(PrimarySizeCriterion::None());
            }
            // The two limits go on in this order and unchanged, without a test that the minimum is
            // the smaller. Both are double, so with 50 and 100 swapped the call still compiles and
            // the constructor receives 100 as its minimum.
            OwnerPtr<IPrimarySizeCriterion> CreatePrimarySizeCriterion(double minimum, double maximum) override
            {
                return std::make_unique<PrimarySizeCriterion>(minimum, maximum);
            }
            IConnectorEventManager* GetConnectorEventManager() override { return ConnectorEventManager::Get(); }
            // Calls the same Get() whose result stands in the list of handlers in TavoModel.cpp.
            // No document is asked for, as the manager isn't looked up by document.
            IElementTranslateEventManager* GetElementTranslateEventManager() override { return ElementTranslateEventManager::Get(); }
            ISpace* CreateSpace(const SpaceInput& input) override { return Space::Create(input); }
            // The input comes as a pointer to non-const, not as the const reference its neighbours
            // take. Space separators may therefore write to the caller's structure, and the
            // pointer is passed on without a test for null.
            ISpaceSeparator* CreateSpaceSeparator(SpaceSeparatorInput* input) override { return SpaceSeparator::Create(input); }
            const ISpaceSeparationManager* GetSpaceSeparationManager(const IDocument* document) override { return SpaceSeparationManager::Get(document); }
            ISpaceSeparationManager* GetSpaceSeparationManager(IDocument* document) override { return SpaceSeparationManager::Get(document); }
            IModelSpace* CreateModelSpace(const ModelSpaceInput& input) override { return ModelSpace::Create(input); }
            // The two generations of openings differ in their input: this one takes a structure of
            // its own, the new one the MepInstanceInput of the fittings. They also return
            // unrelated pointer types here, so callers can't switch by changing the method name
            // alone.
            IMepProvisionOpening_Deprecated* CreateMepProvisionOpening_Deprecated(const MepProvisionOpeningInput& input) override
            {
                return MepProvisionOpening_Deprecated::Create(input);
            }
            IMepProvisionOpeningNew* CreateMepProvisionOpeningNew(const MepInstanceInput& input) override { return MepProvisionOpeningNew::Create(input); }
            IMepProvisionOpeningTypeNew* CreateMepProvisionOpeningTypeNew(IInstanceType* type) override
            {
                // The class to be made is named explicitly, since the argument is a plain
                // IInstanceType* and says nothing about it. Support hanger types are made by the
                // same template.
                return CreateMepInstanceType<MepProvisionOpeningTypeNew>(type);
            }
            IMepSupportHanger* CreateMepSupportHanger(const MepSupportHangerInput& input) override { return MepSupportHanger::Create(input); }
            IMepSupportHangerType* CreateMepSupportHangerType(IInstanceType* type) override { return CreateMepInstanceType<MepSupportHangerType>(type); }
            // Creating and finding the storey data are separate steps here. Create needs the
            // storey's id as well, while Get needs only the instance.
            IMepInstanceBuildingStoreyData* CreateMepInstanceBuildingStoreyData(IInstance* instance, const ElementId& storeyId) override
            {
                return MepInstanceBuildingStoreyData::Create(instance, storeyId);
            }
            IMepInstanceBuildingStoreyData* GetMepInstanceBuildingStoreyData(IInstance* instance) override
            {
                return MepInstanceBuildingStoreyData::Get(instance);
            }
            // Here it is the instance's constness, not a document's, that decides between the
            // read-only and the writable result.
            const IMepInstanceBuildingStoreyData* GetMepInstanceBuildingStoreyData(const IInstance* instance) override
            {
                return MepInstanceBuildingStoreyData::Get(instance);
            }
            // A tree node's data comes in four kinds, by the value it carries: a UniIdentity, an
            // element id, a string or an integer. Each has its own method name, so the caller
            // states the kind instead of leaving it to overload resolution.
            OwnerPtr<IDisplayPickFilterTreeNodeUniIdentityData> CreateDisplayPickFilterTreeNodeUniIdentityData(const UniIdentity& value) override
            {
                return DisplayPickFilterTreeNodeUniIdentityData::Create(value);
            }
            OwnerPtr<IDisplayPickFilterTreeNodeElementIdData> CreateDisplayPickFilterTreeNodeElementIdData(const ElementId& value) override
            {
                return DisplayPickFilterTreeNodeElementIdData::Create(value);
            }
            OwnerPtr<IDisplayPickFilterTreeNodeStringData> CreateDisplayPickFilterTreeNodeStringData(const std::wstring& value) override
            {
                return DisplayPickFilterTreeNodeStringData::Create(value);
            }
            // Takes exactly 32 bits. A wider integer is narrowed at the call, before this method
            // sees it: 4294967297, which is 2^32 + 1, would arrive as 1.
            OwnerPtr<IDisplayPickFilterTreeNodeIntData> CreateDisplayPickFilterTreeNodeIntData(int32_t value) override
            {
                return DisplayPickFilterTreeNodeIntData::Create(value);
            }
            // There is only the overload for a const document, and its result is writable; callers
            // that merely read should keep it in a pointer to const.
            IDisplayPickFilterSettings* GetDisplayPickFilterSettings(const IDocument* document) override { return DisplayPickFilterSettings::Get(document); }
            IMepGraphicsStyleManager* GetMepGraphicsStyleManager(IDocument* document) override { return MepGraphicsStyleManager::Get(document); }
            const IMepGraphicsStyleManager* GetMepGraphicsStyleManager(const IDocument* document) override { return MepGraphicsStyleManager::Get(document); }
            const ITimeAssignManager* GetTimeAssignManager(const IDocument* document) override { return TimeAssignManager::Get(document); }
            ITimeAssignManager* GetTimeAssignManager(IDocument* document) override { return TimeAssignManager::Get(document); }
            // The braces initialise the parameter of Create from the document alone. Get and
            // Create stay apart: no getter in this class falls back on creating, so a caller that
            // gets null has to decide for itself whether to call this.
            ITimeAssignManager* CreateTimeAssignManager(IDocument* document) override { return TimeAssignManager::Create({document}); }
            const IMepSpaceFunctionManager* GetMepSpaceFunctionManager(const IDocument* document) override { return MepSpaceFunctionManager::Get(document); }
            IMepSpaceFunctionManager* GetMepSpaceFunctionManager(IDocument* document) override { return MepSpaceFunctionManager::Get(document); }
            // Same form as for the time assign manager: the document is all that Create is given.
            IMepSpaceFunctionManager* CreateMepSpaceFunctionManager(IDocument* document) override { return MepSpaceFunctionManager::Create({document}); }
            // Both names are wide strings, so swapping them compiles unnoticed: the space type
            // comes first, the space function type second.
            OwnerPtr<IMepSpaceFunction> CreateMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName) override
            {
                return MepSpaceFunction::CreateMepSpaceFunction(spaceTypeName, spaceFunctionTypeName);
            }
            // The map holds one value for each key, in ascending order of the keys. Inserting 9
            // and then 8 still gives 8 before 9, and an insert for a key already there leaves the
            // old value. Neither keys nor values are checked for range here.
            OwnerPtr<ITimeAssign> CreateTimeAssign(const std::wstring& name, const std::map<int, double>& times) override
            {
                return TimeAssign::Create(name, times);
            }
            IMepCurveReverseProcessorManager* GetMepCurveReverseProcessorManager() override { return MepCurveReverseProcessorManager::Get(); }
            // The controller is found through a const document but can be written to.
            IMepCalculatorController* GetMepCalculatorController(const IDocument* document) override
            {
                return MepCalculatorController::GetMepCalculatorController(document);
            }
            const IMepViewUnderlayManager* GetMepViewUnderlayManager(const IDocument* document) override { return MepViewUnderlayManager::Get(document); }
            IMepViewUnderlayManager* GetMepViewUnderlayManager(IDocument* document) override { return MepViewUnderlayManager::Get(document); }
            // Only builds the arguments; passing them to the manager is left to the caller. Each
            // id can stand once as a key, so one object pairs a key with a single other id, and a
            // second counterpart for the same key needs another object. The document is a plain
            // pointer and isn't owned.
            OwnerPtr<IPostCopyEventArgs> CreatePostCopyEventArgs(IDocument* document, const std::map<ElementId, ElementId>& copies) override
            {
                return std::make_unique<PostCopyEventArgs>(document, copies);
            }
            // The result of this same Get() is among the handlers InitializeAddin registers, so
            // the manager also receives the document events.
            IPostCopyEventManager* GetPostCopyEventManager() override { return PostCopyEventManager::Get(); }
            // The two overloads differ in ownership, not just in arguments. Without arguments the
            // style belongs to the caller; with creation data a plain pointer comes back, which
            // the caller doesn't own.
            OwnerPtr<IMepViewGraphicsStyle> CreateMepViewGraphicsStyle() override { return MepViewGraphicsStyle::Create(); }
            IMepViewGraphicsStyle* CreateMepViewGraphicsStyle(const MepViewGraphicsStyleCreationData& input) override
            {
                return MepViewGraphicsStyle::Create(input);
            }
            IMepLinkViewWrapper* CreateMepLinkViewWrapper(const MepLinkViewWrapperInput& input) override { return MepLinkViewWrapper::Create(input); }
            IGraphicsElementShapeHolderManager* GetGraphicsElementShapeHolderManager(const IDocument* document) override
            {
                return GraphicsElementShapeHolderManager::Get(document);
            }
            IUnitConverterManager* GetUnitConverterManager(const IDocument* document) override { return UnitConverterManager::Get(document); }
            // Passes the document itself, without the braces used for the managers above. As
            // there, looking up and creating are separate calls.
            IUnitConverterManager* CreateUnitConverterManager(IDocument* document) override { return UnitConverterManager::Create(document); }
            IMepElementJoinManager* GetMepElementJoinManager(IDocument* document) override { return MepElementJoinManager::Get(document); }
            const IMepElementJoinManager* GetMepElementJoinManager(const IDocument* document) override { return MepElementJoinManager::Get(document); }
            // Found without a document, and also one of the handlers in TavoModel.cpp, so its
            // content follows document events only while those are registered.
            ILinkElementToProxyMap* GetLinkElementToProxyMap() override { return LinkElementToProxyMap::Get(); }
            // The three results go into vectors the caller supplies. All are of the same type, so
            // a mixed-up order of created, deleted and changed compiles and silently swaps the
            // meanings.
            void GetChangedElementIdsInCurrentUserTransaction(const IDocument* document, std::vector<ElementId>* created, std::vector<ElementId>* deleted,
                                                              std::vector<ElementId>* changed) override
            {
                // The observer is one of the handlers that InitializeAddin registers. It can only
                // know of changes that reached it as events, so none from before that call or
                // after UnInitializeAddin.
                TavoElementChangeObserver::Get()->GetChangedElementIdsInCurrentUserTransaction(document, created, deleted, changed);
            }
            // The ids come as an unordered set: a repeated id counts once, so 7, 7 and 9 make two
            // entries, and the order in which they are worked through isn't fixed. Callers
            // shouldn't rely on the order of the ids returned.
            std::vector<ElementId> AddTransitionsBetweenConnnectorsIfNeeded(IDocument* document, const std::unordered_set<ElementId>& ids,
                                                                            bool isExcludedIgnored) override
            {
                // The manager is a temporary that lives for this one call. The flag goes to its
                // constructor, not to the method, and nothing is carried over to the next call.
                return TransitionManager(isExcludedIgnored).AddTransitionsBetweenConnnectorsIfNeeded(document, ids);
            }
            // Counterpart of the method above, with the same arguments, but it answers with a bool
            // and doesn't say which elements went. The flag should be the same in both calls if
            // they are to treat excluded elements alike.
            bool DeleteTransitionsBetweenConnnectorsIfNeeded(IDocument* document, const std::unordered_set<ElementId>& ids, bool isExcludedIgnored) override
            {
                return TransitionManager(isExcludedIgnored).DeleteTransitionsBetweenConnnectorsIfNeeded(document, ids);
            }
            // The name, the type name and the member ids come by value, so the caller's own are
            // copied and stay as they are. Only groupTypeId is a reference that can be written to:
            // a caller that keeps the variable and passes it again gets a further group of the
            // type the first call made. It therefore has to be reset before a group of a new type
            // is wanted.
            IGroup* CreateGroup(IDocument* document, const IModelView* view, std::wstring name, ElementId& groupTypeId, std::set<ElementId> memberIds,
                                std::wstring typeName, const bool& hasPanel) override
            {
                // The set leaves each member in once and sorts the ids, so the order in which the
                // caller collected them is lost before the group is made.
                return TavoGroup::Create(document, view, name, groupTypeId, memberIds, typeName, hasPanel);
            }
        };

        // The one factory object, constructed while the module loads. Objects of one source file
        // are initialised from top to bottom and destroyed in reverse, so it exists before the
        // registrations below and outlives them. No such order holds against the handlers in
        // TavoModel.cpp, so the constructor must not depend on them.
        TavoModelFactory s_Factory;

        // Under which kind of element each kind of the product's stands.
        const ImplementationUidTreeRegisterHelper<IGenericElement, IPipe> s_Pipe(L"IGenericElement", L"Pipe");
        // These objects are there for what their constructors do during loading; nothing reads
        // them afterwards. The template arguments give the parent and the child interface, and the
        // strings name the same pair. The strings are written by hand, so renaming an interface
        // doesn't change them.
        const ImplementationUidTreeRegisterHelper<IGenericElement, IDuct> s_Duct(L"IGenericElement", L"Duct");
        const ImplementationUidTreeRegisterHelper<IGenericElement, ICableTray> s_CableTray(L"IGenericElement", L"CableTray");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IWire> s_Wire(L"IGenericElement", L"Wire");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IConduit> s_Conduit(L"IGenericElement", L"Conduit");
        const ImplementationUidTreeRegisterHelper<IGenericElement, ICoilPipe> s_CoilPipe(L"IGenericElement", L"CoilPipe");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IMepAnnotationText> s_MepAnnotationText(L"IGenericElement", L"MepAnnotationText");
        // This name and the next two keep the leading I, whereas the other child names drop it.
        // Code that uses these names has to spell them exactly so.
        const ImplementationUidTreeRegisterHelper<IGenericElement, ISpace> s_Space(L"IGenericElement", L"ISpace");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IModelSpace> s_ModelSpace(L"IGenericElement", L"IModelSpace");
        const ImplementationUidTreeRegisterHelper<IGenericElement, ISpaceSeparator> s_SpaceSeparator(L"IGenericElement", L"ISpaceSeparator");
        // The fittings and the device stand under IInstance, in keeping with their creation from a
        // MepInstanceInput, whereas the curves and spaces above stand under IGenericElement.
        const ImplementationUidTreeRegisterHelper<IInstance, IDuctFitting> s_DuctFitting(L"IInstance", L"DuctFitting");
        const ImplementationUidTreeRegisterHelper<IInstance, ICableTrayFitting> s_CableTrayFitting(L"IInstance", L"CableTrayFitting");
        const ImplementationUidTreeRegisterHelper<IInstance, IConduitFitting> s_ConduitFitting(L"IInstance", L"ConduitFitting");
        const ImplementationUidTreeRegisterHelper<IInstance, IMepDevice> s_MepDevice(L"IInstance", L"MepDevice");
        const ImplementationUidTreeRegisterHelper<IInstance, IPipeFitting> s_PipeFitting(L"IInstance", L"PipeFitting");
        // Insulation goes back under IGenericElement: pipe and duct insulation are made from
        // inputs of their own, not from a MepInstanceInput.
        const ImplementationUidTreeRegisterHelper<IGenericElement, IPipeInsulation> s_PipeInsulation(L"IGenericElement", L"PipeInsulation");
        const ImplementationUidTreeRegisterHelper<IGenericElement, IDuctInsulation> s_DuctInsulation(L"IGenericElement", L"DuctInsulation");
    } // namespace
} // namespace tavo
