// The same run of curves for each kind that fittings join.
#pragma once

#include <array>

#include "Support/CableTrayDocument.h"
#include "Support/DuctDocument.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/TavoFittingUtils.h"

namespace sample
{
    // Documents that draw one kind of curve each; the scale makes some narrower than others.
    struct Pipes : PipeNetwork
    {
        tavo::IMepCurve* Draw(const zund::Vector3d& start, const zund::Vector3d& end, double scale = 1) { return AddPipe(start, end, scale == 1 ? 100 : 80); }
    };
    struct RectangularDucts : DuctDocument
    {
        tavo::IMepCurve* Draw(const zund::Vector3d& start, const zund::Vector3d& end, double scale = 1)
        {
            return AddDuct(MakeRectangular(start, end, 400 * scale, 200));
        }
    };
    struct RoundDucts : DuctDocument
    {
        tavo::IMepCurve* Draw(const zund::Vector3d& start, const zund::Vector3d& end, double scale = 1) { return AddDuct(MakeRound(start, end, 400 * scale)); }
    };
    struct CableTrays : CableTrayDocument
    {
        tavo::IMepCurve* Draw(const zund::Vector3d& start, const zund::Vector3d& end, double scale = 1)
        {
            return AddTray(MakeChannel(start, end, 400 * scale, 100));
        }
    };

    // Along the X axis; tees at 3 m and 6 m, each with a branch of 3 m.
    template <class Kind>
    struct RunWithTees : Kind
    {
        explicit RunWithTees(double scaleOfLast)
            : Run{this->Draw({0, 0, 0}, {3000, 0, 0}), this->Draw({3000, 0, 0}, {6000, 0, 0}), this->Draw({6000, 0, 0}, {12000, 0, 0}, scaleOfLast)},
              Branches{this->Draw({3000, 0, 0}, {3000, 3000, 0}), this->Draw({6000, 0, 0}, {6000, 3000, 0})}
        {
            this->Change([&] {
                for (const size_t i : {0, 1})
                    Tees[i] = tavo::TavoFittingUtils::NewTeeFitting(GetConnector(Run[i], 1), GetConnector(Run[i + 1], 0), GetConnector(Branches[i], 0));
            });
        }

        std::array<tavo::IMepCurve*, 3> Run;
        std::array<tavo::IMepCurve*, 2> Branches;
        std::array<tavo::IMepFitting*, 2> Tees{};
    };
} // namespace sample
