// What edits cost in a large piping system, against a small one.
#include "Measure.h"
#include "Support/DeviceNetwork.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // A closed square of eight pipes, and a long run that leaves it by a tee: all in one system.
    class Ring
    {
    public:
        // Pipes 0 to 7 form the square, two to a side, and the run begins with pipe 8. The tee
        // needs that one, so pipeCount must be at least 9.
        explicit Ring(size_t pipeCount)
        {
            m_Network.Change([&] {
                Vector3d start;
                // Moves start to the end of the new pipe, so consecutive pipes touch and can be
                // connected by index later.
                const auto add = [&](const Vector3d& way) {
                    m_Pipes.push_back(Pipe::Create(m_Network.MakeInput(start, start + way)));
                    start = start + way;
                };
                for (const Vector3d& way : {Vector3d(1000, 0, 0), Vector3d(0, 1000, 0), Vector3d(-1000, 0, 0), Vector3d(0, -1000, 0)})
                {
                    add(way);
                    add(way);
                }
                // The middle of the first side, where pipes 0 and 1 meet. The run goes from there
                // towards -Y, out of the square.
                start = Vector3d(1000, 0, 0);
                while (m_Pipes.size() < pipeCount)
                    add({0, -1000, 0});
            });
            m_Network.AddSystem(m_Network.AddSystemType(L"Supply"), m_Pipes);
            m_Network.Change([&] { // fittings join the system of their pipes
                const auto getEnd = [&](size_t pipe, int end) { return GetConnector(m_Pipes[pipe], end); };
                for (size_t side = 0; side < 4; ++side)
                {
                    // The middle of side 0 is left free for the tee. On side 1 this joins pipe 2
                    // to pipe 3.
                    if (side > 0)
                        getEnd(2 * side, 1)->ConnectTo(getEnd(2 * side + 1, 0));
                    // Joins the end of a side to the start of the next one; for side 3 the
                    // remainder turns 8 into 0, which closes the ring.
                    TavoFittingUtils::NewElbowFitting(getEnd(2 * side + 1, 1), getEnd((2 * side + 2) % 8, 0));
                }
                TavoFittingUtils::NewTeeFitting(getEnd(0, 1), getEnd(1, 0), getEnd(8, 0));
                // Starts at 9, because the start of pipe 8 already belongs to the tee.
                for (size_t i = 9; i < m_Pipes.size(); ++i)
                    getEnd(i - 1, 1)->ConnectTo(getEnd(i, 0));
            });
        }

        // Pipes 4 and 5 meet in the middle of the side opposite the tee. The ring still holds
        // together the other way round while they are apart, and each run ends joined as it began.
        double MeasureCut()
        {
            IConnector* const end = GetConnector(m_Pipes[4], 1);
            IConnector* const next = GetConnector(m_Pipes[5], 0);
            return MeasureSeconds([&] {
                m_Network.Change([&] { end->DisconnectFrom(next); });
                m_Network.Change([&] { end->ConnectTo(next); });
            });
        }

        // A free member is dragged: nothing follows, so what remains is the system's share.
        double MeasureDrag()
        {
            Pipe* const pipe = m_Network.AddPipe({5000, 0, 0}, {6000, 0, 0});
            const ElementId systemId = m_Pipes.front()->GetMepSystemId();
            m_Network.Change([&] { m_Network.GetSystem(systemId)->Add(GetConnector(pipe, 0)); });
            double direction = 1;
            return MeasureSeconds([&] {
                m_Network.Change([&] { pipe->GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({direction * 100, 0, 0})); });
                direction = -direction;
            });
        }

        // Opens the ring so that the end of pipe 4 is free, and leaves it open. MeasureCut expects
        // the joint closed, so on the same ring it has to run first.
        double MeasureJoin()
        {
            m_Network.Change([&] { GetConnector(m_Pipes[4], 1)->DisconnectFrom(GetConnector(m_Pipes[5], 0)); });
            Pipe* pipe = nullptr;
            const auto leave = [&] { m_Network.Change([&] { m_Network->DeleteElement(pipe->GetElementId()); }); };
            // Removes the pipe of the run before, which frees the end of pipe 4 again, and lays a
            // new one in its place. On the first call there is none to remove.
            const auto prepare = [&] {
                if (pipe)
                    leave();
                pipe = m_Network.AddPipe({1000, 2000, 0}, {0, 2000, 0});
            };
            prepare();
            return MeasureSeconds([&] { m_Network.Connect(GetConnector(m_Pipes[4], 1), GetConnector(pipe, 0)); }, prepare);
        }

    private:
        sample::DeviceNetwork m_Network;
        std::vector<Pipe*> m_Pipes;
    };
} // namespace

int main()
{
    Ring small(20), medium(2000), large(20000);
    // The results are gathered with &= rather than &&, so a failed ratio does not keep the later
    // ones from being measured.
    bool isGood = ReportRatio("Taking a ring apart and joining it again in a system of 20,000 members against 20", large.MeasureCut(), small.MeasureCut(), 1.5);
    isGood &= ReportRatio("Dragging a pipe in a system of 20,000 members against 20", large.MeasureDrag(), small.MeasureDrag(), 1.5);
    isGood &= ReportRatio("Joining one more pipe to a system of 20,000 members against 2,000", large.MeasureJoin(), medium.MeasureJoin(), 20);
    return isGood ? 0 : 1;
}
