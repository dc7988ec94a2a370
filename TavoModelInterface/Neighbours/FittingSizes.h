// What a fitting's parameters have to say for it to suit its joints.
#pragma once

#include <map>

#include "TavoModelInterface/Neighbours/FittingJoint.h"

namespace tavo
{
    struct FittingSizes
    {
        struct Section
        {
            int32_t ConnectorId;
            SectionType Type;
            double Width; // of a round one the diameter
            double Height;

            void WriteTo(IConnector& connector) const;
        };
        std::vector<Section> Sections; // in the order in which they are written
        std::map<int32_t, double> Angles;
        std::optional<std::pair<double, double>> Offset; // of a transition's second end
        bool IsMirrored = false;

        static FittingSizes For(const IMepFitting& fitting, const FittingJoints& joints);
        void WriteTo(IMepInstance& instance) const; // of a device, too
    };
} // namespace tavo
