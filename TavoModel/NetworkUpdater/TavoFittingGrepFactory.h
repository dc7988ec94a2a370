// The graphics of fittings that don't exist yet, for the drag preview. Each type has one hidden fitting in a document, which takes the
// wanted sizes and angles; what it has once shown is kept.
#pragma once

#include <map>

#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"
#include "ZundModel/DocumentEvents.h"
#include "ZundModel/IDocument.h"

namespace zund
{
    class IInstanceType;
}

namespace tavo
{
    class IMepFitting;

    // What a fitting is to join, by its connectors.
    struct TavoFittingParameterKey
    {
        std::map<int32_t, MepNetworkSectionData> SectionDatas; // with the height as the fitting has it
        std::map<int32_t, double> Angles;
        bool operator<(const TavoFittingParameterKey& other) const;
    };

    class TavoFittingGrepFactory final : public zund::IDocumentEventHandler
    {
    public:
        static TavoFittingGrepFactory* Get();
        void On(zund::IDocumentEventArgs* args) override;

        // In the fitting's own coordinates, as the frames of its connectors, which are in the order of the vertex's curves. Null where it can't be made.
        zund::OwnerPtr<zund::IGraphicsNodeGroup> GetFittingGRep(const zund::IInstanceType* type, const MepNetworkVertex* vertex,
                                                                std::vector<zund::Coordinate3d>& connectorFrames);
        // Where the vertex's fitting lies: elbows with the first curve at -X and the other towards +Y, tees and crosses with the run along X.
        static zund::Coordinate3d GetFittingFrame(const MepNetworkVertex& vertex);
        static zund::Vector3d GetSectionUp(const zund::IDocument& document, const MepNetworkEdge& edge); // along the height, as the curve has it now

        void DoPerformanceTest(zund::IDocument* document); // how long fittings take, to the debug output

    private:
        struct Look
        {
            zund::OwnerPtr<zund::IGraphicsNodeGroup> Graphics;
            std::vector<zund::Coordinate3d> ConnectorFrames;
        };
        struct Template
        {
            zund::ElementId FittingId;
            std::map<TavoFittingParameterKey, Look> Looks;
        };
        static zund::ElementId NewFitting(zund::IDocument* document, const zund::ElementId& typeId);
        static TavoFittingParameterKey GetKey(const zund::IDocument& document, const MepNetworkVertex& vertex);
        static Look NewLook(IMepFitting& fitting, const TavoFittingParameterKey& key);

        std::map<zund::RuntimeId, std::map<zund::ElementId, Template>> m_Templates; // by type
    };
} // namespace tavo
