// What each kind of curve tells the components, calculators, connectors and graphics that all kinds share. Pipes, ducts and
// the others implement it beside IMepCurve.
#pragma once

#include <vector>

#include "TavoModel/Connector/ConnectedCurve.h"
#include "TavoModel/ElementPosition/TurningSection.h"
#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModel/GRepHolderManager/IGraphicsElementShapeHolderManager.h"
#include "TavoModel/GRepNode/GRepNodeIdManager.h"

namespace tavo
{
    struct MepCurve2dConnectedPoints;

    class MepCurveKind : public ConnectedCurve, public TurningSection
    {
    public:
        virtual zund::ElementId GetInsulationId() const { return {}; } // of the element that covers the curve
        virtual bool SetInsulationId(const zund::ElementId&) { return false; }
        virtual void FollowType() {} // another one than before

        virtual bool RegenGRep() = 0;                                                                 // builds the model graphics anew
        virtual void ReportGraphicsInputs(std::vector<RegenDataId>*) const {}                         // what they depend on besides place and section
        virtual zund::OwnerPtr<IGraphicsElementShapeHolderKey> CreateHolderKey() const { return {}; } // null: the section can't be drawn
        virtual bool IsShapeShared() const { return true; }                                           // false: what the key doesn't tell is as the curve has it
        virtual int GetBodyDetailLevel() const { return FineDetail; }                                 // below it, a line stands for the curve
        virtual bool EndsAtSymbols(int detailLevel) const { return detailLevel != FineDetail; }       // of what it is joined to, in views of that detail
        virtual bool AddGraphics(zund::IGraphicsElementShape&, GRepNodeIdManager&, const MepCurve2dConnectedPoints&) const { return false; }
        // What a plan shows of a curve that is seen end-on; false: its model graphics.
        virtual bool AddRiserSymbol(zund::IGraphicsElementShape&, GRepNodeIdManager&, const zund::IModelView&) const { return false; }

        virtual RegenDataId GetCurveConnectorPositionRdId() const { return {}; } // invalid for kinds without connectors along the curve
        virtual RegenDataId GetMepSystemChangeRdId() const { return {}; }        // invalid for kinds whose system has no code
    };
} // namespace tavo
