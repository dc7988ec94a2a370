// The same run of curves for each kind that fittings join.
#pragma once

#include <array>

#include "Support/CableTrayDocument.h"
#include "Support/ConduitDocument.h"
#include "Support/DuctDocument.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/TavoFittingUtils.h"

namespace sample
{
    // A tee between each curve of a run and the next, with a branch that begins there.
    template <class Curve>
    std::array<tavo::IMepFitting*, 2> AddTees(PipeDocument& document, const std::array<Curve*, 3>& run, const std::array<Curve*, 2>& branches)
    {
        std::array<tavo::IMepFitting*, 2> tees{};
        document.Change([&] {
            for (const size_t i : {0, 1})
                tees[i] = tavo::TavoFittingUtils::NewTeeFitting(GetConnector(run[i], 1), GetConnector(run[i + 1], 0), GetConnector(branches[i], 0));
        });
        return tees;
    }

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
    struct Conduits : ConduitDocument
    {
        tavo::IMepCurve* Draw(const zund::Vector3d& start, const zund::Vector3d& end, double scale = 1) { return AddConduit(start, end, scale == 1 ? 50 : 25); }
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
              Branches{this->Draw({3000, 0, 0}, {3000, 3000, 0}), this->Draw({6000, 0, 0}, {6000, 3000, 0})}, Tees(AddTees(*this, Run, Branches))
        {
        }

        std::array<tavo::IMepCurve*, 3> Run;
        std::array<tavo::IMepCurve*, 2> Branches;
        std::array<tavo::IMepFitting*, 2> Tees;
    };

    // Three pipes of 3 m along the X axis; tees between them, each with a branch of 2 m.
    struct PipesWithTees
    {
        explicit PipesWithTees(PipeDocument& document, const std::array<double, 3>& diameters = {100, 100, 100})
            : Pipes{document.AddPipe({0, 0, 0}, {3000, 0, 0}, diameters[0]), document.AddPipe({3000, 0, 0}, {6000, 0, 0}, diameters[1]),
                    document.AddPipe({6000, 0, 0}, {9000, 0, 0}, diameters[2])},
              Branches{document.AddPipe({3000, 0, 0}, {3000, 2000, 0}, diameters[0]), document.AddPipe({6000, 0, 0}, {6000, 2000, 0}, diameters[1])}
        {
            const auto tees = AddTees(document, Pipes, Branches);
            Tees = {tees[0]->GetElementId(), tees[1]->GetElementId()};
        }

        std::array<tavo::Pipe*, 3> Pipes;
        std::array<tavo::Pipe*, 2> Branches;
        std::array<zund::ElementId, 2> Tees;
    };
} // namespace sample
