// The module's side of the factory through which the product's other modules create and find its objects.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    // Code that works with the factory through TavoIModelFactory reaches these methods by virtual
    // call; final closes the class to further overriding. As the methods are marked override, the
    // compiler rejects a signature that drifts from the interface, so a change has to be made in
    // both headers. The return type tells who owns a result: an OwnerPtr passes the object to the
    // caller, while a raw pointer gives the caller no ownership.
    class TavoModelFactory final : public TavoIModelFactory
    {
    public:
        TavoModelFactory();
        // Overrides a virtual destructor of the base, so deleting the factory through a
        // TavoIModelFactory pointer runs this one too.
        ~TavoModelFactory() override;

        // Fittings and devices of the different disciplines are built from the same
        // MepInstanceInput. The compiler can't tell a record meant for a pipe fitting from one
        // meant for a duct fitting; the method called decides what it becomes.
        IPipeFitting* CreatePipeFitting(const MepInstanceInput& input) override;
        // A fitting type is made from an existing zund::IInstanceType, not from an input record,
        // so the instance type has to be there first.
        IPipeFittingType* CreatePipeFittingType(zund::IInstanceType* type) override;
        ICableTrayFitting* CreateCableTrayFitting(const MepInstanceInput& input) override;
        ICableTrayFittingType* CreateCableTrayFittingType(zund::IInstanceType* type) override;
        // Takes the id of a model view besides the usual input, as do the view variants for
        // devices and for the pipe, duct and conduit fittings.
        ICableTrayFitting* CreateViewCableTrayFitting(const MepInstanceInput& input, const zund::ElementId& modelViewId) override;
        IPipe* CreatePipe(const PipeInput& input) override;
        ICoilPipe* CreateCoilPipe(const CoilPipeInput& input) override;
        IPipeInsulation* CreatePipeInsulation(const PipeInsulationInput& input) override;
        IDuctInsulation* CreateDuctInsulation(const DuctInsulationInput& input) override;
        IDuctInsulationType* CreateDuctInsulationType(const DuctInsulationTypeInput& input) override;
        IMepFittingInsulation* CreateMepFittingInsulation(const MepFittingInsulationInput& input) override;
        IPipeInsulationType* CreatePipeInsulationType(const PipeInsulationTypeInput& input) override;
        // The four kinds of system share MepSystemInput, and their types share MepSystemTypeInput.
        // The record's C++ type doesn't show the discipline, so the creator of the system and the
        // creator of its type must be chosen to match.
        IPipingSystem* CreatePipingSystem(const MepSystemInput& input) override;
        IPipingSystemType* CreatePipingSystemType(const MepSystemTypeInput& input) override;
        ICableTraySystem* CreateCableTraySystem(const MepSystemInput& input) override;
        ICableTraySystemType* CreateCableTraySystemType(const MepSystemTypeInput& input) override;
        IWireAndConduitSystem* CreateWireAndConduitSystem(const MepSystemInput& input) override;
        IWireAndConduitSystemType* CreateWireAndConduitSystemType(const MepSystemTypeInput& input) override;
        IMechanicalSystem* CreateMechanicalSystem(const MepSystemInput& input) override;
        IMechanicalSystemType* CreateMechanicalSystemType(const MepSystemTypeInput& input) override;
        IMepDevice* CreateMepDevice(const MepInstanceInput& input) override;
        IMepDeviceType* CreateMepDeviceType(zund::IInstanceType* type) override;
        IMepDevice* CreateViewDevice(const MepInstanceInput& input, const zund::ElementId& modelViewId) override;
        IPipeType* CreatePipeType(const PipeTypeInput& input) override;
        IPipeSegment* CreatePipeSegment(const PipeSegmentInput& input) override;
        // Sizes come back in an OwnerPtr, here and for conduits and wires: a result that the
        // caller doesn't store is destroyed at the end of the statement.
        zund::OwnerPtr<IMepSize> CreateMepSize(const MepSizeInput& input) override;
        // Takes a const document yet returns a mutable object, so a const document doesn't protect
        // the settings from change. The getters for cable tray, duct, conduit and wire size
        // settings follow the same pattern.
        IPipeSettings* GetPipeSettings(const zund::IDocument* document) override;
        ICableTrayType* CreateCableTrayType(const CableTrayTypeInput& input) override;
        ICableTray* CreateCableTray(const CableTrayInput& input) override;
        ICableTraySizeSettings* GetCableTraySizeSettings(const zund::IDocument* document) override;
        IDuctType* CreateDuctType(const DuctTypeInput& input) override;
        IDuct* CreateDuct(const DuctInput& input) override;
        IDuctFitting* CreateDuctFitting(const MepInstanceInput& input) override;
        IDuctFittingType* CreateDuctFittingType(zund::IInstanceType* type) override;
        IDuctFitting* CreateViewDuctFitting(const MepInstanceInput& input, const zund::ElementId& modelViewId) override;
        IDuctSizeSettings* GetDuctSizeSettings(const zund::IDocument* document) override;
        IMepElementJoin* CreateMepElementJoin(const MepElementJoinInput& input) override;
        ICoordinateAxes* CreateCoordinateAxes(const CoordinateAxesInput& input) override;
        // The two overloads differ in the constness of the document: a const document yields const
        // axes, a mutable one yields axes that can be changed. Code that merely reads should hold
        // a const document, so that the compiler stops accidental changes.
        const ICoordinateAxes* GetCoordinateAxes(const zund::IDocument* document) override;
        ICoordinateAxes* GetCoordinateAxes(zund::IDocument* document) override;
        ISingleAxis* CreateSingleAxis(const SingleAxisInput& input) override;
        // An axis of this kind is looked up by document and id together, whereas GetCoordinateAxes
        // needs the document alone. The arc and protractor axes are found in the same way.
        const ISingleAxis* GetSingleAxis(const zund::IDocument* document, const zund::ElementId& id) override;
        ISingleAxis* GetSingleAxis(zund::IDocument* document, const zund::ElementId& id) override;
        ISingleArcAxis* CreateSingleArcAxis(const SingleArcAxisInput& input) override;
        const ISingleArcAxis* GetSingleArcAxis(const zund::IDocument* document, const zund::ElementId& id) override;
        ISingleArcAxis* GetSingleArcAxis(zund::IDocument* document, const zund::ElementId& id) override;
        IProtractorAxis* CreateProtractorAxis(const ProtractorAxisInput& input) override;
        const IProtractorAxis* GetProtractorAxis(const zund::IDocument* document, const zund::ElementId& id) override;
        IProtractorAxis* GetProtractorAxis(zund::IDocument* document, const zund::ElementId& id) override;
        IConduitType* CreateConduitType(const ConduitTypeInput& input) override;
        IConduit* CreateConduit(const ConduitInput& input) override;
        IConduitFitting* CreateConduitFitting(const MepInstanceInput& input) override;
        IConduitFittingType* CreateConduitFittingType(zund::IInstanceType* type) override;
        IConduitFitting* CreateViewConduitFitting(const MepInstanceInput& input, const zund::ElementId& modelViewId) override;
        zund::OwnerPtr<IConduitSize> CreateConduitSize(const ConduitSizeInput& input) override;
        IConduitSizeSettings* GetConduitSizeSettings(const zund::IDocument* document) override;
        zund::OwnerPtr<IWireSize> CreateWireSize(const WireSizeInput& input) override;
        IWireSizeSettings* GetWireSizeSettings(const zund::IDocument* document) override;
        IMepAnnotationTextType* CreateMepAnnotationTextType(const MepAnnotationTextTypeInput& input) override;
        // Gives back an id, not a pointer, and needs a mutable document because creating the type
        // changes it. The caller states the transaction state through isInTransaction; a wrong
        // value can't be noticed at compile time.
        zund::ElementId CreateAndGetMepAnnotationTypeId(zund::IDocument* document, bool isInTransaction) override;
        IMepAnnotationText* CreateMepAnnotationText(const MepAnnotationTextInput& input) override;
        IWire* CreateWire(const WireInput& input) override;
        IWireType* CreateWireType(const WireTypeInput& input) override;
        IDistributionBoardRelationships* GetDistributionBoardRelationships(const zund::IDocument* document) override;
        zund::OwnerPtr<ICircuitData> CreateCircuitData(const CircuitDataInput& input) override;
        zund::OwnerPtr<IDistributionBoardData> CreateDistributionBoardData() override;
        // The curve's OwnerPtr is taken by value, so the caller has to move it in and no longer
        // has the curve afterwards, whatever the call returns. The owner element is a plain
        // pointer, and its ownership doesn't change hands.
        zund::OwnerPtr<IMepPositionCurve3d> CreateMepPositionCurve3d(zund::IElement* owner, zund::OwnerPtr<zund::ICurve3d> curve) override;
        // The frame is passed by const reference, so unlike with the curve above the caller keeps
        // its own object.
        zund::OwnerPtr<IMepPositionPoint3d> CreateMepPositionPoint3d(zund::IElement* owner, const zund::Coordinate3d& frame) override;
        zund::OwnerPtr<IAirTerminalPositionGeometry> CreateAirTerminalPositionGeometry(zund::IElement* owner, const zund::Coordinate3d& frame) override;
        // The vector holds owning pointers and so can't be copied; pass it with std::move. The
        // move keeps the order of the curves.
        zund::OwnerPtr<IMepPositionPolyCurve3d> CreateMepPositionPolyCurve3d(zund::IElement* owner,
                                                                             std::vector<zund::OwnerPtr<zund::ICurve3d>> curves) override;
        // The plane is given by id, not by pointer, so the caller need not have the element itself
        // at hand.
        zund::OwnerPtr<IMepPositionSingleAssociatedPlaneWithTwoOffsets> CreateMepPositionSingleAssociatedPlaneWithTwoOffsets(
            zund::IElement* owner, const zund::ElementId& plane) override;
        zund::OwnerPtr<IMepPositionSingleAssociatedPlane> CreateMepPositionSingleAssociatedPlane(zund::IElement* owner, const zund::ElementId& plane) override;
        IMepNetworkUpdater* GetMepNetworkUpdater(const zund::IDocument* document) override;
        zund::OwnerPtr<IRoutingPreferenceRule> CreateRoutingPreferenceRule(const zund::ElementId& partId, const std::wstring& description) override;
        // The three criterion creators share one return type, so a holder can treat an all, a none
        // and a range criterion alike without knowing which it has.
        zund::OwnerPtr<IPrimarySizeCriterion> CreateAllPrimarySizeCriterion() override;
        zund::OwnerPtr<IPrimarySizeCriterion> CreateNonePrimarySizeCriterion() override;
        // Both bounds are doubles, so exchanging them compiles without complaint. Mind the order:
        // a range from 15 to 50 is passed as (15.0, 50.0).
        zund::OwnerPtr<IPrimarySizeCriterion> CreatePrimarySizeCriterion(double minimum, double maximum) override;
        // No document is asked for, here or in the getter below, so a caller can't choose a
        // manager per document.
        IConnectorEventManager* GetConnectorEventManager() override;
        IElementTranslateEventManager* GetElementTranslateEventManager() override;
        ISpace* CreateSpace(const SpaceInput& input) override;
        // Takes its record by pointer to non-const, unlike the other creators with an input
        // record, which use a const reference. A temporary can't be passed directly, and the call
        // is able to write to the caller's record.
        ISpaceSeparator* CreateSpaceSeparator(SpaceSeparatorInput* input) override;
        const ISpaceSeparationManager* GetSpaceSeparationManager(const zund::IDocument* document) override;
        ISpaceSeparationManager* GetSpaceSeparationManager(zund::IDocument* document) override;
        IModelSpace* CreateModelSpace(const ModelSpaceInput& input) override;
        // The two kinds of provision opening are not interchangeable for callers: this one has an
        // input record of its own, while the new one is created from MepInstanceInput like a
        // fitting and has a type made from an IInstanceType.
        IMepProvisionOpening_Deprecated* CreateMepProvisionOpening_Deprecated(const MepProvisionOpeningInput& input) override;
        IMepProvisionOpeningNew* CreateMepProvisionOpeningNew(const MepInstanceInput& input) override;
        IMepProvisionOpeningTypeNew* CreateMepProvisionOpeningTypeNew(zund::IInstanceType* type) override;
        IMepSupportHanger* CreateMepSupportHanger(const MepSupportHangerInput& input) override;
        IMepSupportHangerType* CreateMepSupportHangerType(zund::IInstanceType* type) override;
        // Creating the data needs the storey's id; the two getters that follow find it by the
        // instance alone.
        IMepInstanceBuildingStoreyData* CreateMepInstanceBuildingStoreyData(zund::IInstance* instance, const zund::ElementId& storeyId) override;
        IMepInstanceBuildingStoreyData* GetMepInstanceBuildingStoreyData(zund::IInstance* instance) override;
        const IMepInstanceBuildingStoreyData* GetMepInstanceBuildingStoreyData(const zund::IInstance* instance) override;
        IPipeFitting* CreateViewPipeFitting(const MepInstanceInput& input, const zund::ElementId& modelViewId) override;
        // The four node data creators differ in the value they take: an identity, an element id, a
        // string or a 32-bit integer. As they have separate names, an implicit conversion can't
        // silently select another kind, as it could among overloads.
        zund::OwnerPtr<IDisplayPickFilterTreeNodeUniIdentityData> CreateDisplayPickFilterTreeNodeUniIdentityData(const zund::UniIdentity& value) override;
        zund::OwnerPtr<IDisplayPickFilterTreeNodeElementIdData> CreateDisplayPickFilterTreeNodeElementIdData(const zund::ElementId& value) override;
        zund::OwnerPtr<IDisplayPickFilterTreeNodeStringData> CreateDisplayPickFilterTreeNodeStringData(const std::wstring& value) override;
        zund::OwnerPtr<IDisplayPickFilterTreeNodeIntData> CreateDisplayPickFilterTreeNodeIntData(int32_t value) override;
        IDisplayPickFilterSettings* GetDisplayPickFilterSettings(const zund::IDocument* document) override;
        IMepGraphicsStyleManager* GetMepGraphicsStyleManager(zund::IDocument* document) override;
        const IMepGraphicsStyleManager* GetMepGraphicsStyleManager(const zund::IDocument* document) override;
        const ITimeAssignManager* GetTimeAssignManager(const zund::IDocument* document) override;
        ITimeAssignManager* GetTimeAssignManager(zund::IDocument* document) override;
        // Creation is kept apart from the two getters and needs a mutable document. The managers
        // for space functions and unit converters have a separate creator as well.
        ITimeAssignManager* CreateTimeAssignManager(zund::IDocument* document) override;
        const IMepSpaceFunctionManager* GetMepSpaceFunctionManager(const zund::IDocument* document) override;
        IMepSpaceFunctionManager* GetMepSpaceFunctionManager(zund::IDocument* document) override;
        IMepSpaceFunctionManager* CreateMepSpaceFunctionManager(zund::IDocument* document) override;
        // Both arguments are wide strings, so swapping them compiles; the space type comes first,
        // then the function type.
        zund::OwnerPtr<IMepSpaceFunction> CreateMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName) override;
        // A std::map keeps one value per key and iterates by ascending key. With 8 mapped to 0.5
        // and 9 to 1.0, key 8 is visited first, and a second insert for key 8 would be ignored.
        zund::OwnerPtr<ITimeAssign> CreateTimeAssign(const std::wstring& name, const std::map<int, double>& times) override;
        IMepCurveReverseProcessorManager* GetMepCurveReverseProcessorManager() override;
        IMepCalculatorController* GetMepCalculatorController(const zund::IDocument* document) override;
        const IMepViewUnderlayManager* GetMepViewUnderlayManager(const zund::IDocument* document) override;
        IMepViewUnderlayManager* GetMepViewUnderlayManager(zund::IDocument* document) override;
        // Being a map, copies has one partner for an id used as key, though the same id may occur
        // as the value of several keys.
        zund::OwnerPtr<IPostCopyEventArgs> CreatePostCopyEventArgs(zund::IDocument* document,
                                                                   const std::map<zund::ElementId, zund::ElementId>& copies) override;
        IPostCopyEventManager* GetPostCopyEventManager() override;
        // The two overloads differ in ownership, not just in arguments: without input the caller
        // gets an OwnerPtr, with creation data a raw pointer. Adding or dropping the argument
        // therefore changes who is responsible for the style.
        zund::OwnerPtr<IMepViewGraphicsStyle> CreateMepViewGraphicsStyle() override;
        IMepViewGraphicsStyle* CreateMepViewGraphicsStyle(const MepViewGraphicsStyleCreationData& input) override;
        IMepLinkViewWrapper* CreateMepLinkViewWrapper(const MepLinkViewWrapperInput& input) override;
        IGraphicsElementShapeHolderManager* GetGraphicsElementShapeHolderManager(const zund::IDocument* document) override;
        // The manager is mutable although the document is const, just as with
        // UnitConverterManager::Get.
        IUnitConverterManager* GetUnitConverterManager(const zund::IDocument* document) override;
        IUnitConverterManager* CreateUnitConverterManager(zund::IDocument* document) override;
        IMepElementJoinManager* GetMepElementJoinManager(zund::IDocument* document) override;
        const IMepElementJoinManager* GetMepElementJoinManager(const zund::IDocument* document) override;
        ILinkElementToProxyMap* GetLinkElementToProxyMap() override;
        // Reports through three output vectors of the same type, so swapped arguments compile;
        // keep the order created, deleted, changed.
        void GetChangedElementIdsInCurrentUserTransaction(const zund::IDocument* document, std::vector<zund::ElementId>* created,
                                                          std::vector<zund::ElementId>* deleted, std::vector<zund::ElementId>* changed) override;
        // The ids come as an unordered set: duplicates have already collapsed, and there is no
        // order to rely on. This call returns element ids, whereas its delete counterpart below
        // reports just a bool.
        std::vector<zund::ElementId> AddTransitionsBetweenConnnectorsIfNeeded(zund::IDocument* document, const std::unordered_set<zund::ElementId>& ids,
                                                                              bool isExcludedIgnored) override;
        bool DeleteTransitionsBetweenConnnectorsIfNeeded(zund::IDocument* document, const std::unordered_set<zund::ElementId>& ids,
                                                         bool isExcludedIgnored) override;
        // groupTypeId is a non-const reference: the caller has to pass a variable, and the call
        // can change it. The name, member ids and type name are taken by value and can be moved
        // in. As a std::set, memberIds is sorted and free of duplicates, so the order in which the
        // members were gathered is lost.
        zund::IGroup* CreateGroup(zund::IDocument* document, const zund::IModelView* view, std::wstring name, zund::ElementId& groupTypeId,
                                  std::set<zund::ElementId> memberIds, std::wstring typeName, const bool& hasPanel) override;
    };
} // namespace tavo
