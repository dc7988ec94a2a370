// A project with a level, and a pipe type that takes all its pipes from one segment.
#pragma once

#include "RukView/ILevel.h"
#include "Support/ProjectDocument.h"
#include "TavoModel/Pipe/Pipe.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"

namespace sample
{
    class PipeDocument : public ProjectDocument
    {
    public:
        PipeDocument();
        tavo::PipeInput MakeInput(const zund::Vector3d& start, const zund::Vector3d& end, double diameter = 100) const;
        tavo::Pipe* AddPipe(const zund::Vector3d& start, const zund::Vector3d& end, double diameter = 100); // in a transaction of its own
        tavo::Pipe* GetPipe(const zund::ElementId& id) const;
        zund::IModelView* AddPlan(); // of the level; in a transaction of its own

        template <class Action>
        bool Change(Action action)
        {
            const auto transaction = zund::IUserTransaction::Create(*this, L"Change", false);
            action();
            return transaction->Commit();
        }

        zund::ElementId LevelId;
        zund::ElementId SegmentId; // with the nominal diameters 15, 20, 25, 32 and 100
        zund::ElementId PipeTypeId;
    };
} // namespace sample
