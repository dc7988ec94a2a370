// The way from the interfaces in this library to the module that implements them. The module installs its factory while
// it loads; without one, nothing is found and nothing is created. An operation that the module lacks answers the same.
#pragma once

#include <map>
#include <set>
#include <string>
#include <unordered_set>
#include <vector>

#include "ZundFoundation/Identity.h"
#include "ZundFoundation/Object.h"

namespace zund
{
    // The signatures below only point or refer to these types, so their names are enough here.
    // Code that uses a result, or converts it to a base interface, must include the interface's
    // own header first.
    class Coordinate3d;
    class ICurve3d;
    class IDocument;
    class IElement;
    class IGroup;
    class IInstance;
    class IInstanceType;
    class IModelView;
} // namespace zund

namespace tavo
{
    // With names instead of includes, a change in one of these interfaces does not rebuild
    // everything that only passes the factory around. An interface returned by a new function
    // below needs its name in this list as well.
    class IAirTerminalPositionGeometry;
    class ICableTray;
    class ICableTrayFitting;
    class ICableTrayFittingType;
    class ICableTraySizeSettings;
    class ICableTraySystem;
    class ICableTraySystemType;
    class ICableTrayType;
    class ICircuitData;
    class ICoilPipe;
    class IConduit;
    class IConduitFitting;
    class IConduitFittingType;
    class IConduitSize;
    class IConduitSizeSettings;
    class IConduitType;
    class IConnectorEventManager;
    class ICoordinateAxes;
    class IDisplayPickFilterSettings;
    class IDisplayPickFilterTreeNodeElementIdData;
    class IDisplayPickFilterTreeNodeIntData;
    class IDisplayPickFilterTreeNodeStringData;
    class IDisplayPickFilterTreeNodeUniIdentityData;
    class IDistributionBoardData;
    class IDistributionBoardRelationships;
    class IDuct;
    class IDuctFitting;
    class IDuctFittingType;
    class IDuctInsulation;
    class IDuctInsulationType;
    class IDuctSizeSettings;
    class IDuctType;
    class IElementTranslateEventManager;
    class IGraphicsElementShapeHolderManager;
    class ILinkElementToProxyMap;
    class IMechanicalSystem;
    class IMechanicalSystemType;
    class IMepAnnotationText;
    class IMepAnnotationTextType;
    class IMepCalculatorController;
    class IMepCurveReverseProcessorManager;
    class IMepDevice;
    class IMepDeviceType;
    class IMepElementJoin;
    class IMepElementJoinManager;
    class IMepFittingInsulation;
    class IMepGraphicsStyleManager;
    class IMepInstanceBuildingStoreyData;
    class IMepLinkViewWrapper;
    class IMepNetworkUpdater;
    class IMepPositionCurve3d;
    class IMepPositionPoint3d;
    class IMepPositionPolyCurve3d;
    class IMepPositionSingleAssociatedPlane;
    class IMepPositionSingleAssociatedPlaneWithTwoOffsets;
    class IMepProvisionOpeningNew;
    class IMepProvisionOpeningTypeNew;
    class IMepProvisionOpening_Deprecated;
    class IMepSize;
    class IMepSpaceFunction;
    class IMepSpaceFunctionManager;
    class IMepSupportHanger;
    class IMepSupportHangerType;
    class IMepViewGraphicsStyle;
    class IMepViewUnderlayManager;
    class IModelSpace;
    class IPipe;
    class IPipeFitting;
    class IPipeFittingType;
    class IPipeInsulation;
    class IPipeInsulationType;
    class IPipeSegment;
    class IPipeSettings;
    class IPipeType;
    class IPipingSystem;
    class IPipingSystemType;
    class IPostCopyEventArgs;
    class IPostCopyEventManager;
    class IPrimarySizeCriterion;
    class IProtractorAxis;
    class IRoutingPreferenceRule;
    class ISingleArcAxis;
    class ISingleAxis;
    class ISpace;
    class ISpaceSeparationManager;
    class ISpaceSeparator;
    class ITimeAssign;
    class ITimeAssignManager;
    class IUnitConverterManager;
    class IWire;
    class IWireAndConduitSystem;
    class IWireAndConduitSystemType;
    class IWireSize;
    class IWireSizeSettings;
    class IWireType;

    // The inputs are plain structs and are declared with that keyword on purpose to match:
    // Microsoft's compiler encodes class and struct differently in exported names, so a
    // declaration that differs from the definition can end in an unresolved symbol.
    struct CableTrayInput;
    struct CableTrayTypeInput;
    struct CircuitDataInput;
    struct CoilPipeInput;
    struct ConduitInput;
    struct ConduitSizeInput;
    struct ConduitTypeInput;
    struct CoordinateAxesInput;
    struct DuctInput;
    struct DuctInsulationInput;
    struct DuctInsulationTypeInput;
    struct DuctTypeInput;
    struct MepAnnotationTextInput;
    struct MepAnnotationTextTypeInput;
    struct MepElementJoinInput;
    struct MepFittingInsulationInput;
    struct MepInstanceInput;
    struct MepLinkViewWrapperInput;
    struct MepProvisionOpeningInput;
    struct MepSizeInput;
    struct MepSupportHangerInput;
    struct MepSystemInput;
    struct MepSystemTypeInput;
    struct MepViewGraphicsStyleCreationData;
    struct ModelSpaceInput;
    struct PipeInput;
    struct PipeInsulationInput;
    struct PipeInsulationTypeInput;
    struct PipeSegmentInput;
    struct PipeTypeInput;
    struct ProtractorAxisInput;
    struct SingleArcAxisInput;
    struct SingleAxisInput;
    struct SpaceInput;
    struct SpaceSeparatorInput;
    struct WireInput;
    struct WireSizeInput;
    struct WireTypeInput;

    // A table of virtual functions with a fallback body for each operation. Callers reach it
    // through the static pointer at the end, and the call lands in the installed module's override
    // or, where there is none, in the fallback. The implementing module and the callers must be
    // built against the same declaration: inserting, removing or moving a virtual function shifts
    // the slots after it, and a module built earlier would then be called at the wrong one.
    class TavoIModelFactory
    {
    public:
        // Virtual, so that deleting a derived factory through a pointer to this class runs the
        // derived destructor too.
        virtual ~TavoIModelFactory();

        // The functions are not pure, so a module may override only some of them and its factory
        // can still be created. The price is that a slip in a signature goes unnoticed: an
        // override that takes the input without const is a new function, and callers go on getting
        // null from this one. Mark overrides with the override keyword so that the compiler
        // reports it.
        virtual IPipeFitting* CreatePipeFitting(const MepInstanceInput&) { return {}; }
        // A fitting is made from an input struct, its type from an instance type that must exist
        // beforehand. So the caller first needs the zund object and then asks for the tavo one.
        // Null from here says nothing about the instance type passed in, which the fallback does
        // not touch.
        virtual IPipeFittingType* CreatePipeFittingType(zund::IInstanceType*) { return {}; }
        // Pipe, cable tray, conduit and duct fittings as well as devices share MepInstanceInput.
        // The argument does not keep them apart for the compiler, so the function called decides
        // which kind is asked for.
        virtual ICableTrayFitting* CreateCableTrayFitting(const MepInstanceInput&) { return {}; }
        virtual ICableTrayFittingType* CreateCableTrayFittingType(zund::IInstanceType*) { return {}; }
        virtual IConduitFitting* CreateConduitFitting(const MepInstanceInput&) { return {}; }
        virtual IConduitFittingType* CreateConduitFittingType(zund::IInstanceType*) { return {}; }
        virtual IPipe* CreatePipe(const PipeInput&) { return {}; }
        virtual IPipeInsulation* CreatePipeInsulation(const PipeInsulationInput&) { return {}; }
        virtual IMepFittingInsulation* CreateMepFittingInsulation(const MepFittingInsulationInput&) { return {}; }
        virtual IDuctInsulation* CreateDuctInsulation(const DuctInsulationInput&) { return {}; }
        virtual IPipeInsulationType* CreatePipeInsulationType(const PipeInsulationTypeInput&) { return {}; }
        virtual IDuctInsulationType* CreateDuctInsulationType(const DuctInsulationTypeInput&) { return {}; }
        // The four kinds of system, piping, wire and conduit, cable tray and mechanical, take the
        // same MepSystemInput, and their types the same MepSystemTypeInput. An input passed to the
        // wrong one of them still compiles.
        virtual IPipingSystem* CreatePipingSystem(const MepSystemInput&) { return {}; }
        virtual IPipingSystemType* CreatePipingSystemType(const MepSystemTypeInput&) { return {}; }
        virtual IPipeType* CreatePipeType(const PipeTypeInput&) { return {}; }
        virtual IPipeSegment* CreatePipeSegment(const PipeSegmentInput&) { return {}; }
        // The return type tells who holds the result. An OwnerPtr hands the object to the caller,
        // while the raw pointers of the neighbours carry no ownership. These functions have no
        // body here because IMepSize is only a name at this point, and a pointer that deletes its
        // object generally needs the full type.
        virtual zund::OwnerPtr<IMepSize> CreateMepSize(const MepSizeInput& input);
        // Takes a const document yet answers settings that can be changed, as do the size settings
        // of cable trays, conduits, wires and ducts. Holding a const document is therefore no
        // guarantee that its settings stay as they are.
        virtual IPipeSettings* GetPipeSettings(const zund::IDocument*) { return {}; }
        virtual IMepDevice* CreateMepDevice(const MepInstanceInput&) { return {}; }
        virtual IMepDeviceType* CreateMepDeviceType(zund::IInstanceType*) { return {}; }
        virtual ICoilPipe* CreateCoilPipe(const CoilPipeInput&) { return {}; }
        virtual IMepElementJoin* CreateMepElementJoin(const MepElementJoinInput&) { return {}; }
        virtual IMepAnnotationTextType* CreateMepAnnotationTextType(const MepAnnotationTextTypeInput&) { return {}; }
        // Answers an id by value, so there is no null to test for. The fallback gives a
        // default-constructed ElementId, and the caller has to check the id itself before looking
        // up an element with it.
        virtual zund::ElementId CreateAndGetMepAnnotationTypeId(zund::IDocument*, bool) { return {}; }
        virtual ICoordinateAxes* CreateCoordinateAxes(const CoordinateAxesInput&) { return {}; }
        // The constness of the document selects the overload: a const document gives a const
        // result. A module must override both, because each falls back to null on its own and one
        // would otherwise find nothing while the other works. Overriding just one also hides the
        // other from calls made through the derived class.
        virtual const ICoordinateAxes* GetCoordinateAxes(const zund::IDocument*) { return {}; }
        virtual ICoordinateAxes* GetCoordinateAxes(zund::IDocument*) { return {}; }
        virtual ISingleAxis* CreateSingleAxis(const SingleAxisInput&) { return {}; }
        // Single, arc and protractor axes are looked up by document and id, unlike the coordinate
        // axes above, for which the document alone is enough.
        virtual const ISingleAxis* GetSingleAxis(const zund::IDocument*, const zund::ElementId&) { return {}; }
        virtual ISingleAxis* GetSingleAxis(zund::IDocument*, const zund::ElementId&) { return {}; }
        virtual ISingleArcAxis* CreateSingleArcAxis(const SingleArcAxisInput&) { return {}; }
        virtual const ISingleArcAxis* GetSingleArcAxis(const zund::IDocument*, const zund::ElementId&) { return {}; }
        virtual ISingleArcAxis* GetSingleArcAxis(zund::IDocument*, const zund::ElementId&) { return {}; }
        virtual IProtractorAxis* CreateProtractorAxis(const ProtractorAxisInput&) { return {}; }
        virtual const IProtractorAxis* GetProtractorAxis(const zund::IDocument*, const zund::ElementId&) { return {}; }
        virtual IProtractorAxis* GetProtractorAxis(zund::IDocument*, const zund::ElementId&) { return {}; }
        virtual ICableTrayType* CreateCableTrayType(const CableTrayTypeInput&) { return {}; }
        virtual ICableTray* CreateCableTray(const CableTrayInput&) { return {}; }
        virtual ICableTraySizeSettings* GetCableTraySizeSettings(const zund::IDocument*) { return {}; }
        virtual IConduitType* CreateConduitType(const ConduitTypeInput&) { return {}; }
        virtual IConduit* CreateConduit(const ConduitInput&) { return {}; }
        // Like the sizes of pipes and wires, this is an object owned by the caller, not an element
        // pointer. Dropping the returned OwnerPtr ends it.
        virtual zund::OwnerPtr<IConduitSize> CreateConduitSize(const ConduitSizeInput& input);
        virtual IConduitSizeSettings* GetConduitSizeSettings(const zund::IDocument*) { return {}; }
        virtual IWire* CreateWire(const WireInput&) { return {}; }
        virtual IWireType* CreateWireType(const WireTypeInput&) { return {}; }
        virtual IWireAndConduitSystem* CreateWireAndConduitSystem(const MepSystemInput&) { return {}; }
        virtual IWireAndConduitSystemType* CreateWireAndConduitSystemType(const MepSystemTypeInput&) { return {}; }
        virtual ICableTraySystem* CreateCableTraySystem(const MepSystemInput&) { return {}; }
        virtual ICableTraySystemType* CreateCableTraySystemType(const MepSystemTypeInput&) { return {}; }
        virtual zund::OwnerPtr<IWireSize> CreateWireSize(const WireSizeInput& input);
        virtual IWireSizeSettings* GetWireSizeSettings(const zund::IDocument*) { return {}; }
        virtual IDuctType* CreateDuctType(const DuctTypeInput&) { return {}; }
        virtual IDuct* CreateDuct(const DuctInput&) { return {}; }
        virtual IDuctFitting* CreateDuctFitting(const MepInstanceInput&) { return {}; }
        virtual IDuctFittingType* CreateDuctFittingType(zund::IInstanceType*) { return {}; }
        virtual IDuctSizeSettings* GetDuctSizeSettings(const zund::IDocument*) { return {}; }
        virtual IMechanicalSystem* CreateMechanicalSystem(const MepSystemInput&) { return {}; }
        virtual IMechanicalSystemType* CreateMechanicalSystemType(const MepSystemTypeInput&) { return {}; }
        // The curve is passed by value as an owner, so it must be moved in and is gone for the
        // caller after the call, even if the result is null. Read what is still needed from it
        // beforehand. The element named owner is a plain pointer and stays with whoever holds it.
        virtual zund::OwnerPtr<IMepPositionCurve3d> CreateMepPositionCurve3d(zund::IElement* owner, zund::OwnerPtr<zund::ICurve3d> curve);
        // The frame comes by const reference, so unlike the curve above it remains the caller's
        // and can be used again after the call.
        virtual zund::OwnerPtr<IMepPositionPoint3d> CreateMepPositionPoint3d(zund::IElement* owner, const zund::Coordinate3d& frame);
        virtual zund::OwnerPtr<IAirTerminalPositionGeometry> CreateAirTerminalPositionGeometry(zund::IElement* owner, const zund::Coordinate3d& frame);
        // Takes over all curves at once. Move the whole vector in; the single curves cannot be
        // used through it afterwards.
        virtual zund::OwnerPtr<IMepPositionPolyCurve3d> CreateMepPositionPolyCurve3d(zund::IElement* owner, std::vector<zund::OwnerPtr<zund::ICurve3d>> curves);
        // The plane is given by its id and not by a pointer, so the caller needs no loaded plane
        // object to make the position.
        virtual zund::OwnerPtr<IMepPositionSingleAssociatedPlaneWithTwoOffsets> CreateMepPositionSingleAssociatedPlaneWithTwoOffsets(
            zund::IElement* owner, const zund::ElementId& plane);
        virtual zund::OwnerPtr<IMepPositionSingleAssociatedPlane> CreateMepPositionSingleAssociatedPlane(zund::IElement* owner, const zund::ElementId& plane);
        virtual IMepNetworkUpdater* GetMepNetworkUpdater(const zund::IDocument*) { return {}; }
        virtual zund::OwnerPtr<IRoutingPreferenceRule> CreateRoutingPreferenceRule(const zund::ElementId& partId, const std::wstring& description);
        // Three ways to a criterion behind one interface: two without bounds and one with a range.
        // The caller treats the results alike.
        virtual zund::OwnerPtr<IPrimarySizeCriterion> CreateAllPrimarySizeCriterion();
        virtual zund::OwnerPtr<IPrimarySizeCriterion> CreateNonePrimarySizeCriterion();
        // Both bounds are doubles, so the compiler does not notice when they are swapped. Pass the
        // minimum first.
        virtual zund::OwnerPtr<IPrimarySizeCriterion> CreatePrimarySizeCriterion(double minimum, double maximum);
        virtual IDistributionBoardRelationships* GetDistributionBoardRelationships(const zund::IDocument*) { return {}; }
        // Takes no document, so the answer cannot depend on one. The same holds for the managers
        // of translate events, curve reversal and copy events and for the link element map;
        // whoever uses them must tell documents apart in some other way.
        virtual IConnectorEventManager* GetConnectorEventManager() { return {}; }
        virtual IElementTranslateEventManager* GetElementTranslateEventManager() { return {}; }
        virtual zund::OwnerPtr<ICircuitData> CreateCircuitData(const CircuitDataInput& input);
        virtual zund::OwnerPtr<IDistributionBoardData> CreateDistributionBoardData();
        virtual ISpace* CreateSpace(const SpaceInput&) { return {}; }
        // The only input that comes as a pointer that is not const. The function may therefore
        // write to the struct, and an override has to repeat exactly this parameter type to be
        // called.
        virtual ISpaceSeparator* CreateSpaceSeparator(SpaceSeparatorInput*) { return {}; }
        virtual const ISpaceSeparationManager* GetSpaceSeparationManager(const zund::IDocument*) { return {}; }
        virtual ISpaceSeparationManager* GetSpaceSeparationManager(zund::IDocument*) { return {}; }
        virtual IModelSpace* CreateModelSpace(const ModelSpaceInput&) { return {}; }
        // Creating takes an id besides the instance, finding takes the instance alone. Null from
        // the create function can mean that the module lacks it, so it does not prove that the
        // instance already has such data.
        virtual IMepInstanceBuildingStoreyData* CreateMepInstanceBuildingStoreyData(zund::IInstance*, const zund::ElementId&) { return {}; }
        virtual IMepInstanceBuildingStoreyData* GetMepInstanceBuildingStoreyData(zund::IInstance*) { return {}; }
        virtual const IMepInstanceBuildingStoreyData* GetMepInstanceBuildingStoreyData(const zund::IInstance*) { return {}; }
        // Two kinds of opening stand side by side with unrelated result types. This one has an
        // input of its own, whereas the New one is made from MepInstanceInput like the fittings. A
        // pointer to one cannot stand in for the other.
        virtual IMepProvisionOpening_Deprecated* CreateMepProvisionOpening_Deprecated(const MepProvisionOpeningInput&) { return {}; }
        virtual IMepProvisionOpeningNew* CreateMepProvisionOpeningNew(const MepInstanceInput&) { return {}; }
        virtual IMepProvisionOpeningTypeNew* CreateMepProvisionOpeningTypeNew(zund::IInstanceType*) { return {}; }
        virtual IMepSupportHanger* CreateMepSupportHanger(const MepSupportHangerInput&) { return {}; }
        virtual IMepSupportHangerType* CreateMepSupportHangerType(zund::IInstanceType*) { return {}; }
        // The five CreateView functions answer the same interfaces as their plain counterparts and
        // differ in the additional id. The result's static type thus does not show which of the
        // two ways it was made.
        virtual IMepDevice* CreateViewDevice(const MepInstanceInput&, const zund::ElementId&) { return {}; }
        virtual IPipeFitting* CreateViewPipeFitting(const MepInstanceInput&, const zund::ElementId&) { return {}; }
        virtual IDuctFitting* CreateViewDuctFitting(const MepInstanceInput&, const zund::ElementId&) { return {}; }
        virtual IConduitFitting* CreateViewConduitFitting(const MepInstanceInput&, const zund::ElementId&) { return {}; }
        virtual ICableTrayFitting* CreateViewCableTrayFitting(const MepInstanceInput&, const zund::ElementId&) { return {}; }
        // One function for each kind of value, with the kind in the name instead of an overload.
        // That way a literal or a convertible argument cannot silently pick another kind of node
        // data.
        virtual zund::OwnerPtr<IDisplayPickFilterTreeNodeUniIdentityData> CreateDisplayPickFilterTreeNodeUniIdentityData(const zund::UniIdentity& value);
        virtual zund::OwnerPtr<IDisplayPickFilterTreeNodeElementIdData> CreateDisplayPickFilterTreeNodeElementIdData(const zund::ElementId& value);
        virtual zund::OwnerPtr<IDisplayPickFilterTreeNodeStringData> CreateDisplayPickFilterTreeNodeStringData(const std::wstring& value);
        virtual zund::OwnerPtr<IDisplayPickFilterTreeNodeIntData> CreateDisplayPickFilterTreeNodeIntData(int32_t value);
        virtual IDisplayPickFilterSettings* GetDisplayPickFilterSettings(const zund::IDocument*) { return {}; }
        virtual IMepGraphicsStyleManager* GetMepGraphicsStyleManager(zund::IDocument*) { return {}; }
        virtual const IMepGraphicsStyleManager* GetMepGraphicsStyleManager(const zund::IDocument*) { return {}; }
        virtual const ITimeAssignManager* GetTimeAssignManager(const zund::IDocument*) { return {}; }
        virtual ITimeAssignManager* GetTimeAssignManager(zund::IDocument*) { return {}; }
        // Needs a document that can be changed, whereas the lookup also works on a const one. Test
        // the result of both, as each answers null where the module does not provide it.
        virtual ITimeAssignManager* CreateTimeAssignManager(zund::IDocument*) { return {}; }
        virtual const IMepSpaceFunctionManager* GetMepSpaceFunctionManager(const zund::IDocument*) { return {}; }
        virtual IMepSpaceFunctionManager* GetMepSpaceFunctionManager(zund::IDocument*) { return {}; }
        virtual IMepSpaceFunctionManager* CreateMepSpaceFunctionManager(zund::IDocument*) { return {}; }
        virtual zund::OwnerPtr<IMepSpaceFunction> CreateMepSpaceFunction(const std::wstring& spaceTypeName, const std::wstring& spaceFunctionTypeName);
        // A map holds each int key once and yields the entries in ascending order of the keys,
        // whatever order they were filled in.
        virtual zund::OwnerPtr<ITimeAssign> CreateTimeAssign(const std::wstring& name, const std::map<int, double>& times);
        virtual const IMepViewUnderlayManager* GetMepViewUnderlayManager(const zund::IDocument*) { return {}; }
        virtual IMepViewUnderlayManager* GetMepViewUnderlayManager(zund::IDocument*) { return {}; }
        virtual IMepCurveReverseProcessorManager* GetMepCurveReverseProcessorManager() { return {}; }
        virtual IMepCalculatorController* GetMepCalculatorController(const zund::IDocument*) { return {}; }
        // Each id can be a key only once, so a single call cannot express two different values for
        // the same first id.
        virtual zund::OwnerPtr<IPostCopyEventArgs> CreatePostCopyEventArgs(zund::IDocument* document, const std::map<zund::ElementId, zund::ElementId>& copies);
        virtual IPostCopyEventManager* GetPostCopyEventManager() { return {}; }
        // The two overloads differ in ownership, not just in arguments: without arguments the
        // caller receives an owner, with creation data a raw pointer. Adding or removing the
        // argument at a call therefore changes who holds the style.
        virtual zund::OwnerPtr<IMepViewGraphicsStyle> CreateMepViewGraphicsStyle();
        virtual IMepViewGraphicsStyle* CreateMepViewGraphicsStyle(const MepViewGraphicsStyleCreationData&) { return {}; }
        virtual IGraphicsElementShapeHolderManager* GetGraphicsElementShapeHolderManager(const zund::IDocument*) { return {}; }
        virtual IMepLinkViewWrapper* CreateMepLinkViewWrapper(const MepLinkViewWrapperInput&) { return {}; }
        virtual IMepAnnotationText* CreateMepAnnotationText(const MepAnnotationTextInput&) { return {}; }
        virtual IUnitConverterManager* GetUnitConverterManager(const zund::IDocument*) { return {}; }
        virtual IUnitConverterManager* CreateUnitConverterManager(zund::IDocument*) { return {}; }
        virtual IMepElementJoinManager* GetMepElementJoinManager(zund::IDocument*) { return {}; }
        virtual const IMepElementJoinManager* GetMepElementJoinManager(const zund::IDocument*) { return {}; }
        virtual ILinkElementToProxyMap* GetLinkElementToProxyMap() { return {}; }
        // The three lists are told apart by position alone, since they have the same type. The
        // fallback does not write to them and does not clear them either, so pass empty vectors;
        // old content would otherwise look like an answer.
        virtual void GetChangedElementIdsInCurrentUserTransaction(const zund::IDocument*, std::vector<zund::ElementId>*, std::vector<zund::ElementId>*,
                                                                  std::vector<zund::ElementId>*)
        {
        }
        // The three n in the name belong to it, here and in the delete function below. An override
        // spelled otherwise is a separate function that is never reached through this class.
        virtual std::vector<zund::ElementId> AddTransitionsBetweenConnnectorsIfNeeded(zund::IDocument*, const std::unordered_set<zund::ElementId>&, bool)
        {
            // An empty list, which is also what a caller would see if there was nothing to add.
            return {};
        }
        // The braces give false here, so a missing operation cannot be told from one that reports
        // false.
        virtual bool DeleteTransitionsBetweenConnnectorsIfNeeded(zund::IDocument*, const std::unordered_set<zund::ElementId>&, bool) { return {}; }
        // The id is a reference that an override may write to; the fallback leaves it alone, so do
        // not read it as a result when null comes back. The two texts have the same type and are
        // distinguished only by their place. The set arrives as a copy, so changes to it do not
        // reach the caller.
        virtual zund::IGroup* CreateGroup(zund::IDocument*, const zund::IModelView*, std::wstring, zund::ElementId&, std::set<zund::ElementId>, std::wstring,
                                          const bool&)
        {
            return {};
        }

        // One pointer for the whole program, without ownership or locking of its own. The
        // installed factory must outlive the last call through it, and it should be set before
        // other threads start asking.
        static TavoIModelFactory* m_pFactory;
        // Hands out the pointer as it stands, null until a factory is installed. Use it where the
        // caller must know whether the module is there.
        static TavoIModelFactory* Get() { return m_pFactory; }
        // Returns a reference, so calls can be chained without testing for the factory. The
        // results still need their own test, since they may be null, empty or false.
        static TavoIModelFactory& GetOrNone(); // without an installed factory one that answers nothing
    };
} // namespace tavo
