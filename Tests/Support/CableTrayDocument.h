// A project with a level, a type of channels and one of ladders, and the fittings that join them.
#pragma once

#include "Host/CableTrayFittingFamilies.h"
#include "Support/PipeDocument.h"
#include "TavoModel/CableTray/CableTray.h"

namespace sample
{
    class CableTrayDocument : public PipeDocument
    {
    public:
        CableTrayDocument();
        tavo::CableTrayInput MakeChannel(const zund::Vector3d& start, const zund::Vector3d& end, double width = 200, double height = 100) const;
        tavo::CableTrayInput MakeLadder(const zund::Vector3d& start, const zund::Vector3d& end, double width = 200, double height = 100) const;
        tavo::CableTray* AddTray(const tavo::CableTrayInput& input) { return AddCurve<tavo::CableTray>(input); } // in a transaction of its own
        tavo::CableTray* GetTray(const zund::ElementId& id) const { return GetCurve<tavo::CableTray>(id); }

        host::CableTrayFittingTypes FittingTypes;
        zund::ElementId ChannelTypeId;
        zund::ElementId LadderTypeId;

    private:
        tavo::CableTrayInput MakeInput(const zund::ElementId& typeId, const zund::Vector3d& start, const zund::Vector3d& end, double width,
                                       double height) const;
    };
} // namespace sample
