// What single views draw in place of a curve's model graphics: the plan symbol of a riser, and lines or bodies that end where the
// symbols begin that the curve is joined to. A kind adds its class id and its owner.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepCurve.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    class MepCurveViewShape : public zund::NdbObjectSchematic, public zund::IElementViewSpecificShapeComponent
    {
    public:
        using zund::IElementViewSpecificShapeComponent::GetOwnerElement;
        bool IsVisibleInModelView(const zund::IModelView* view) const override;
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateViewSpecificElementShape(const zund::IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return true; }
        void LastHostOperation() override {}

        // Moves the ends of a curve's line onto the symbols that they are joined to, which keep their size on the sheet.
        static void ZoomsToViewScale(const IMepCurve* curve, const zund::IModelView* view, zund::Vector3d& start, zund::Vector3d& end, bool doStart,
                                     bool doEnd);
    };
} // namespace tavo
