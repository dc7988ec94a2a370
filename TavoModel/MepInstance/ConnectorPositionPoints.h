// One grip at each connector of a fitting or device. Dragging one moves the whole instance.
#pragma once

#include "TavoModel/MepElement/MepElementPositionPoints.h"

namespace tavo
{
    class IConnector;

    class ConnectorPositionPoints : public MepInstancePositionPoints
    {
    public:
        using MepInstancePositionPoints::MepInstancePositionPoints;
        int GetControlPointCount() const override;
        zund::Vector3d GetControlPoint(int index) const override;
        void SetControlPoint(int index, const zund::Vector3d& point) override;

    private:
        const IConnector* FindConnector(int index) const;
    };
} // namespace tavo
