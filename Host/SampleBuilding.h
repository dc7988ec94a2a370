// A small building with a pipe run, and the steps in which a designer draws and changes it.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Host/DeviceFamilies.h"
#include "ZundModel/IModelView.h"

namespace tavo
{
    class IConnector;
}

namespace host
{
    struct Step
    {
        const char* Name;
        std::function<bool()> Do; // within one transaction
    };
    bool Run(zund::IDocument& document, const Step& step);

    class SampleBuilding
    {
    public:
        explicit SampleBuilding(zund::IDocument& document) : m_Document(document) {}
        std::vector<Step> GetSteps();
        const zund::ElementId& GetDraggedBranchId() const { return m_SecondBranchId; }

    private:
        bool AddLevelsAndViews();
        bool AddPipeType();
        bool DrawPipes();
        bool JoinPipes();
        bool PutValveIntoMain();
        bool AddTextAndRegion();
        bool Delete(const zund::ElementId& id);
        bool Drag(const zund::ElementId& id, const zund::Vector3d& move);
        bool DrawRun();
        bool DragPastNeighbour(const zund::ElementId& id, const zund::Vector3d& move);
        zund::ElementId DrawPipe(const zund::Vector3d& start, const zund::Vector3d& end, double diameter);
        tavo::IConnector* GetEnd(const zund::ElementId& pipeId, int32_t end);

        zund::IDocument& m_Document;
        zund::ElementId m_LevelId;
        zund::ElementId m_PlanId;
        zund::ElementId m_UpperLevelId;
        zund::ElementId m_UpperPlanId;
        zund::ElementId m_PipeTypeId;
        zund::ElementId m_SystemTypeId;
        zund::ElementId m_SystemId;
        DeviceTypes m_DeviceTypes;
        zund::ElementId m_MainId, m_SecondId, m_TurnId, m_RiserId, m_BranchId, m_ThinBranchId, m_SecondBranchId;
    };

    struct NamedView
    {
        zund::IModelView* View;
        std::wstring Title;
    };
    std::vector<NamedView> GetViews(const zund::IDocument& document);
    std::vector<zund::ElementId> GetDrawnElementIds(const zund::IDocument& document);
    size_t CountLooseJoints(const zund::IDocument& document); // connected ends that don't meet, or don't face each other (wires needn't)
    std::map<const char*, size_t> CountElements(const zund::IDocument& document);
} // namespace host
