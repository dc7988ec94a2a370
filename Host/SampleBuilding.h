// A small building with a pipe run, and the steps in which a designer draws and changes it.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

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
        explicit SampleBuilding(zund::IDocument& document) : m_Document(document) {}
        std::vector<Step> GetSteps();

    private:
        bool AddLevelsAndViews();
        bool AddPipeType();
        bool DrawPipes();
        zund::ElementId DrawPipe(const zund::Vector3d& start, const zund::Vector3d& end, double diameter);

        zund::IDocument& m_Document;
        zund::ElementId m_LevelId;
        zund::ElementId m_PipeTypeId;
        zund::ElementId m_MainId;
    };

    struct NamedView
    {
        zund::IModelView* View;
        std::wstring Title;
    };
    std::vector<NamedView> GetViews(const zund::IDocument& document);
    std::vector<zund::ElementId> GetDrawnElementIds(const zund::IDocument& document);
    std::map<const char*, size_t> CountElements(const zund::IDocument& document);
} // namespace host
