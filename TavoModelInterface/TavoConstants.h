#pragma once

namespace tavo
{
    struct TavoConstants
    {
        static constexpr double MinMepCurveLength = 1.0; // itself allowed
        static constexpr double MaxMepCurveLength = 1e7; // itself allowed
        static constexpr double MinSizeTolerance = 1e-3; // sizes and slopes closer than this are one
        static constexpr double TavoLengthTolerance = 1e-3;
        static constexpr double TavoAngleRadianTolerance = 1e-4;       // also taken as a length
        static constexpr double MaxUnseenOffset = 1;                   // nobody sees that axes miss each other so far: fittings take it up
        static constexpr double MaxUnseenTurn = 1e-3;                  // nor in radians that they lean so
        static constexpr double MaxJointGap = 10;                      // joined ends may lie so far apart
        static constexpr double MaxJointAngle = 0.0872664625997164788; // and differ by 5 degrees in direction
    };
} // namespace tavo
