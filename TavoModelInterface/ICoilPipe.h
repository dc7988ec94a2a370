// A pipe of floor heating: laid on a level along a path of lines and arcs.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class ICoilPipe : public IMepCurve
    {
    public:
        ZUND_OBJECT(tavo::ICoilPipe, IMepCurve)
        static const zund::UniIdentity& GetImplementationUid();
        static ICoilPipe* Create(const CoilPipeInput& input);
        virtual double GetLength() const = 0;
        virtual double GetTotalLength() const = 0;                                         // with all coil pipes that are joined to it in a row
        virtual const zund::IPolyCurve* GetCoilPipePath() const = 0;                       // null for one that doesn't follow a plan path
        virtual std::vector<zund::OwnerPtr<zund::ICurve3d>> GetCoilPipePath3d() const = 0; // on the level; empty for one that doesn't follow a chain
        virtual bool SetCoilPipePath(zund::OwnerPtr<zund::IPolyCurve> path) = 0;
        virtual zund::ElementId GetCoilPipeInsulationId() const = 0;
        virtual bool SetCoilPipeInsulationId(const zund::ElementId& id) = 0;
        virtual zund::ElementId GetCoilPipeSegmentId() const = 0;
    };

    class CoilPipeUtils
    {
    public:
        // The coil pipe itself, and those that are reached from it over joined ends.
        static void GetAllConnectedCoilPipes(ICoilPipe* coilPipe, std::set<ICoilPipe*>& connected);
    };
} // namespace tavo
