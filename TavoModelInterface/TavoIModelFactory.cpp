/*
 * Gives the fallback behaviour for creating the product's data objects: each Create method here
 * ignores its arguments and returns an empty pointer. GetOrNone leads to the factory in m_pFactory
 * or, while that is null, to a plain object of this class. Callers can therefore use the factory
 * without a null test, but have to test what it creates.
 */
#include "TavoModelInterface/TavoIModelFactory.h"

#include "TavoModelInterface/ICircuitData.h"
#include "TavoModelInterface/IDisplayPickFilterTreeNodeData.h"
#include "TavoModelInterface/IDistributionBoardData.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IMepSpaceFunction.h"
#include "TavoModelInterface/IMepViewGraphicsStyle.h"
#include "TavoModelInterface/IPostCopyEvent.h"
#include "TavoModelInterface/IRoutingPreferenceRule.h"
#include "TavoModelInterface/ITimeAssign.h"
#include "TavoModelInterface/MepSizes.h"

using namespace zund;

namespace tavo
{
    // A bare pointer that nothing here deletes. While it is null, GetOrNone answers with its
    // fallback.
    TavoIModelFactory* TavoIModelFactory::m_pFactory = nullptr;

    TavoIModelFactory::~TavoIModelFactory() = default;

    TavoIModelFactory& TavoIModelFactory::GetOrNone()
    {
        // Made once, on the first call, even when a factory is set. It is deliberately not
        // deleted, so the reference stays valid while other static objects are destroyed at exit.
        static TavoIModelFactory& none = *new TavoIModelFactory();
        // The pointer is read on each call, so a factory set later is used from the next call on.
        // A reference kept from before still leads to the earlier object.
        return m_pFactory ? *m_pFactory : none;
    }

    OwnerPtr<IMepSize> TavoIModelFactory::CreateMepSize(const MepSizeInput&)
    {
        return {};
    }

    OwnerPtr<IConduitSize> TavoIModelFactory::CreateConduitSize(const ConduitSizeInput&)
    {
        return {};
    }

    OwnerPtr<IWireSize> TavoIModelFactory::CreateWireSize(const WireSizeInput&)
    {
        return {};
    }

    // The curve is handed over by value, so it is gone after the call even though nothing was made
    // from it.
    OwnerPtr<IMepPositionCurve3d> TavoIModelFactory::CreateMepPositionCurve3d(IElement*, OwnerPtr<ICurve3d>)
    {
        return {};
    }

    OwnerPtr<IMepPositionPoint3d> TavoIModelFactory::CreateMepPositionPoint3d(IElement*, const Coordinate3d&)
    {
        return {};
    }

    OwnerPtr<IAirTerminalPositionGeometry> TavoIModelFactory::CreateAirTerminalPositionGeometry(IElement*, const Coordinate3d&)
    {
        return {};
    }

    // Takes over the whole list of curves in the same way; a caller that still needs them has to
    // keep copies.
    OwnerPtr<IMepPositionPolyCurve3d> TavoIModelFactory::CreateMepPositionPolyCurve3d(IElement*, std::vector<OwnerPtr<ICurve3d>>)
    {
        return {};
    }

    OwnerPtr<IMepPositionSingleAssociatedPlaneWithTwoOffsets> TavoIModelFactory::CreateMepPositionSingleAssociatedPlaneWithTwoOffsets(IElement*,
                                                                                                                                      const ElementId&)
    {
        return {};
    }

    OwnerPtr<IMepPositionSingleAssociatedPlane> TavoIModelFactory::CreateMepPositionSingleAssociatedPlane(IElement*, const ElementId&)
    {
        return {};
    }

    OwnerPtr<IRoutingPreferenceRule> TavoIModelFactory::CreateRoutingPreferenceRule(const ElementId&, const std::wstring&)
    {
        return {};
    }

    // The result is null as for the other two criteria, so it must not be read as a criterion that
    // admits all sizes.
    OwnerPtr<IPrimarySizeCriterion> TavoIModelFactory::CreateAllPrimarySizeCriterion()
    {
        return {};
    }

    OwnerPtr<IPrimarySizeCriterion> TavoIModelFactory::CreateNonePrimarySizeCriterion()
    {
        return {};
    }

    OwnerPtr<IPrimarySizeCriterion> TavoIModelFactory::CreatePrimarySizeCriterion(double, double)
    {
        return {};
    }

    OwnerPtr<ICircuitData> TavoIModelFactory::CreateCircuitData(const CircuitDataInput&)
    {
        return {};
    }

    OwnerPtr<IDistributionBoardData> TavoIModelFactory::CreateDistributionBoardData()
    {
        return {};
    }

    OwnerPtr<IDisplayPickFilterTreeNodeUniIdentityData> TavoIModelFactory::CreateDisplayPickFilterTreeNodeUniIdentityData(const UniIdentity&)
    {
        return {};
    }

    OwnerPtr<IDisplayPickFilterTreeNodeElementIdData> TavoIModelFactory::CreateDisplayPickFilterTreeNodeElementIdData(const ElementId&)
    {
        return {};
    }

    OwnerPtr<IDisplayPickFilterTreeNodeStringData> TavoIModelFactory::CreateDisplayPickFilterTreeNodeStringData(const std::wstring&)
    {
        return {};
    }

    OwnerPtr<IDisplayPickFilterTreeNodeIntData> TavoIModelFactory::CreateDisplayPickFilterTreeNodeIntData(int32_t)
    {
        return {};
    }

    OwnerPtr<IMepSpaceFunction> TavoIModelFactory::CreateMepSpaceFunction(const std::wstring&, const std::wstring&)
    {
        return {};
    }

    OwnerPtr<ITimeAssign> TavoIModelFactory::CreateTimeAssign(const std::wstring&, const std::map<int, double>&)
    {
        return {};
    }

    // The map of ids is neither read nor copied here and stays with the caller.
    OwnerPtr<IPostCopyEventArgs> TavoIModelFactory::CreatePostCopyEventArgs(IDocument*, const std::map<ElementId, ElementId>&)
    {
        return {};
    }

    OwnerPtr<IMepViewGraphicsStyle> TavoIModelFactory::CreateMepViewGraphicsStyle()
    {
        return {};
    }
} // namespace tavo
