// A project whose pipes can be joined by fittings.
#pragma once

#include "Host/PipeFittingFamilies.h"
#include "Support/PipeDocument.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/TavoConstants.h"

namespace sample
{
    class PipeNetwork : public PipeDocument
    {
    public:
        PipeNetwork();
        // Free, at its place; committed.
        tavo::IPipeFitting* AddFitting(tavo::FittingPartType shape, const zund::Vector3d& point);
        tavo::IMepFitting* GetFitting(const zund::ElementId& id) const;
        std::vector<tavo::IMepFitting*> GetFittings() const;

        host::PipeFittingTypes FittingTypes;
    };

    tavo::IConnector* GetConnector(tavo::IMepCurve* curve, int id);
    tavo::IConnector* GetConnector(tavo::IMepInstance* instance, int id);

    // What is wrong where elements meet: gaps, ends that don't face each other, different sizes, fittings that are cut off, taps beside their pipe.
    // Empty when all is sound.
    std::string DescribeBadJoints(const zund::IDocument& document, double allowedAngle = tavo::TavoConstants::TavoAngleRadianTolerance);
    std::string DescribeNetwork(const zund::IDocument& document); // every connector: its place, its size and what it is connected to
} // namespace sample
