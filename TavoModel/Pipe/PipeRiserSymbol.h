// How a vertical pipe shows in a plan view: a circle that opens towards the elbow or tee that it comes from, in the way that the
// type of its system says.
#pragma once

#include "TavoModel/GRepNode/GRepNodeIdManager.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeFitting.h"

namespace tavo
{
    class PipeRiserSymbol
    {
    public:
        static const IConnector* GetPresentConnector(const zund::IModelView* view,
                                                     const IConnectorManager* connectors); // the connected end in the view's range, the upper first
        // What the fitting at that end says about the symbol; nothing is written where there is none.
        static void GetPipeAscendDescentSymbolDirection(const zund::IModelView* view, const IPipe* pipe, bool& isAscend, bool& isElbow, bool& isTee,
                                                        zund::Vector3d& direction);
        static zund::Vector3d GetElbowDirection(const IPipeFitting* fitting, int32_t connectorId); // in which the elbow's outlet leaves it
        static zund::Vector3d GetTDirection(const IPipeFitting* fitting);                          // of the main run
        static zund::OwnerPtr<zund::IGraphicsNodeGroup> CreatePipeVerticalGNodeGroup(const GRepNodeIdManager* ids, const zund::IModelView* view,
                                                                                     const IPipe* pipe, const zund::Vector3d& centre, double diameter);
    };
} // namespace tavo
