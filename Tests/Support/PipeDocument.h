// A project with a level, and a pipe type that takes all its pipes from one segment.
#pragma once

#include "RukView/ILevel.h"
#include "Support/ProjectDocument.h"
#include "TavoModel/Pipe/Pipe.h"
#include "ZundModel/IGenericElement.h"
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
        tavo::Pipe* GetPipe(const zund::ElementId& id) const { return GetCurve<tavo::Pipe>(id); }
        zund::IModelView* AddPlan(); // of the level; in a transaction of its own

        template <class Action>
        bool Change(Action action)
        {
            const auto transaction = zund::IUserTransaction::Create(*this, L"Change", false);
            action();
            return transaction->Commit();
        }

        template <class Curve>
        static zund::Box3d GetBox(const Curve& curve) // of its graphics
        {
            zund::Box3d box;
            if (curve.GetGraphicsElementShape())
                curve.GetGraphicsElementShape()->GetBox(box);
            return box;
        }

        zund::ElementId LevelId;
        zund::ElementId SegmentId; // with the nominal diameters 15, 20, 25, 32 and 100
        zund::ElementId PipeTypeId;

    protected:
        // For all kinds of curves.
        template <class Input>
        Input MakeCurveInput(const zund::ElementId& typeId, const zund::UniIdentity& categoryUid, const zund::Vector3d& start, const zund::Vector3d& end) const
        {
            Input input;
            input.Document = *this;
            input.TypeId = typeId;
            input.LevelId = LevelId;
            input.CategoryUid = categoryUid;
            input.StartPoint = start;
            input.EndPoint = end;
            return input;
        }
        template <class Curve, class Input>
        Curve* AddCurve(const Input& input)
        {
            Curve* curve = nullptr;
            Change([&] { curve = Curve::Create(input); });
            return curve;
        }
        template <class Curve>
        Curve* GetCurve(const zund::ElementId& id) const
        {
            auto* const element = zund::ObjectCast<zund::IGenericElement>((*this)->GetElement(id));
            return element ? zund::ObjectCast<Curve>(element->GetExternalObject()) : nullptr;
        }
    };
} // namespace sample
