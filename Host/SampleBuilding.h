// A small office building with all its services, and what is changed in it as in every project.
#pragma once

#include "Host/SampleAir.h"
#include "Host/SamplePiping.h"
#include "ZundModel/IModelView.h"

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
        explicit SampleBuilding(zund::IDocument& document, int storeyCount = 3, int roomsOnASide = 3)
            : m_Project{document, roomsOnASide, {}, {}}, m_StoreyCount(storeyCount)
        {
        }
        std::vector<Step> GetSteps();   // that build it
        std::vector<Step> GetChanges(); // in this order, after them
        const Project& GetProject() const { return m_Project; }
        const zund::ElementId& GetDraggedDuctId() const { return GetMiddle(m_Air.MainIds.front()); }
        const zund::ElementId& GetPipeId() const { return m_Heating.MainIds.front().back(); } // of the heating, in the lowest storey

    private:
        bool AddStoreys();
        void AddStorey(); // above the others
        bool BuildWalls();
        bool NameRooms();
        bool HangMains();
        bool AddSleeves();
        bool AddTexts();
        bool ExchangeRadiator();
        bool CopyStorey();
        static const zund::ElementId& GetMiddle(const std::vector<zund::ElementId>& mainIds) { return mainIds.at((mainIds.size() - 1) / 2); }

        Project m_Project;
        int m_StoreyCount;
        zund::ElementId m_PipeTypeId;
        DeviceTypes m_DeviceTypes;
        Heating m_Heating;
        SupplyAir m_Air;
        zund::ElementId m_PartitionId; // none where a single room is on each side
    };

    bool Drag(zund::IDocument& document, const zund::ElementId& id, const zund::Vector3d& move);
    std::vector<zund::ElementId> GetDrawnElementIds(const zund::IDocument& document);
    size_t CountLooseJoints(const zund::IDocument& document); // connected ends that don't meet, or don't face each other (wires needn't)
    std::map<const char*, size_t> CountElements(const zund::IDocument& document);
} // namespace host
