// What those who draw the sample building share: its floor plan, its storeys, and drawing runs that branch.
#pragma once

#include <functional>

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "ZundFoundation/Color.h"

namespace host
{
    // Rooms on both sides of a corridor, with a shaft at its western end. The corner of the first southern room is the origin.
    struct FloorPlan
    {
        static constexpr double RoomWidth = 5000;
        static constexpr double RoomDepth = 4500;
        static constexpr double CorridorWidth = 2400;
        static constexpr double ShaftDepth = 1600;
        static constexpr double StoreyHeight = 3600;

        static constexpr double CorridorSouth = RoomDepth;
        static constexpr double CorridorNorth = RoomDepth + CorridorWidth;
        static constexpr double North = CorridorNorth + RoomDepth;
    };

    struct Storey
    {
        zund::ElementId LevelId;
        zund::ElementId PlanId;
        double Floor; // its height
        int Number;   // from 1
    };
    struct Project
    {
        zund::IDocument& Document;
        int RoomsOnASide; // of the corridor
        std::vector<Storey> Storeys; // from below
        std::vector<zund::ElementId> WallIds;
        double GetLength() const { return RoomsOnASide * FloorPlan::RoomWidth; }
    };

    // --- runs ---

    tavo::IConnector* GetStart(tavo::IMepCurve* curve);
    tavo::IConnector* GetEnd(tavo::IMepCurve* curve);
    bool ConnectToPort(tavo::IConnector* curveEnd, tavo::IMepDevice* device); // to that which lies there

    // Where something leaves a run, or it goes on in another size.
    struct Stop
    {
        zund::Vector3d Point;
        tavo::IMepCurve* Branch; // that starts there; null for another size alone
        int Size;                // of the run from there on, for whoever draws it
    };
    using DrawPiece = std::function<tavo::IMepCurve*(const zund::Vector3d& start, const zund::Vector3d& end, int size)>;
    // Draws a straight run piece by piece, and joins its branches. Empty when a step fails.
    std::vector<tavo::IMepCurve*> DrawRun(const zund::Vector3d& start, const zund::Vector3d& end, int size, const std::vector<Stop>& stops,
                                          const DrawPiece& draw);
    // From corner to corner. Empty when a step fails.
    std::vector<tavo::IMepCurve*> DrawPath(const std::vector<zund::Vector3d>& corners, int size, const DrawPiece& draw);

    std::vector<zund::ElementId> GetIds(const std::vector<tavo::IMepCurve*>& curves);
    zund::ElementId CreateStyle(zund::IDocument& document, const zund::Color& color); // in which a system is drawn
    void SetColor(zund::IDocument& document, const zund::UniIdentity& category, const zund::Color& color);
} // namespace host
