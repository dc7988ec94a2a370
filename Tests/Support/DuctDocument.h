// A project with a level, a type of round and one of rectangular ducts, and the fittings that join them.
#pragma once

#include "Host/DuctFittingFamilies.h"
#include "Support/PipeDocument.h"
#include "TavoModel/Duct/Duct.h"
#include "TavoModelInterface/IMepFitting.h"

namespace sample
{
    class DuctDocument : public PipeDocument
    {
    public:
        DuctDocument();
        tavo::DuctInput MakeRectangular(const zund::Vector3d& start, const zund::Vector3d& end, double width = 400, double height = 200) const;
        tavo::DuctInput MakeRound(const zund::Vector3d& start, const zund::Vector3d& end, double diameter = 300) const;
        tavo::Duct* AddDuct(const tavo::DuctInput& input) { return AddCurve<tavo::Duct>(input); } // in a transaction of its own
        tavo::Duct* GetDuct(const zund::ElementId& id) const { return GetCurve<tavo::Duct>(id); }

        tavo::IMepFitting* AddFitting(const zund::ElementId& typeId, const zund::Vector3d& point); // free; in a transaction of its own
        std::vector<tavo::IMepFitting*> GetFittings() const;

        host::DuctFittingTypes FittingTypes;
        zund::ElementId RoundTypeId;
        zund::ElementId RectangularTypeId;
    };
} // namespace sample
