// The graphics of fittings that don't exist yet, or are to take other sizes, and the room that they take; of devices, too. Each type has
// one hidden fitting in a document, which takes the wanted sizes and angles; what it has once shown is kept.
#pragma once

#include <map>

#include "TavoModel/MepElement/PerDocument.h"
#include "TavoModel/NetworkUpdater/MepNetworkSectionData.h"
#include "TavoModelInterface/Neighbours/FittingSizes.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/DocumentEvents.h"
#include "ZundModel/IElementModelShape.h"

namespace zund
{
    class IInstanceType;
}

namespace tavo
{
    // What a fitting is to suit, by its connectors.
    struct TavoFittingParameterKey
    {
        std::map<int32_t, MepNetworkSectionData> SectionDatas; // with the height as the fitting has it
        std::map<int32_t, double> Angles;
        std::map<int32_t, std::pair<double, double>> ValuePairs; // how far an end lies aside
        bool IsMirrored = false;
        std::vector<double> OwnValues; // of the one that is to change
        bool operator<(const TavoFittingParameterKey& other) const;
    };

    // Standing at the origin.
    struct TavoFittingGrep
    {
        zund::OwnerPtr<zund::IGraphicsNodeGroup> Graphics;
        FittingJoints Connectors; // with the sections that the fitting has there
    };

    class TavoFittingGrepFactory final : public zund::IDocumentEventHandler
    {
    public:
        static TavoFittingGrepFactory* Get();
        void On(zund::IDocumentEventArgs* args) override;

        // Kept here while the type and its family stay as they are. Null where the fitting can't be made, or has another number of connectors. One that is there
        // already keeps what was typed for it.
        const TavoFittingGrep* GetFittingGRep(const zund::IInstanceType* type, const FittingJoints& joints, const IMepInstance* present = nullptr);
        const TavoFittingGrep* GetResizedGRep(const IMepInstance& present, const FittingSizes& sizes); // the same for a device, too

        void DoPerformanceTest(zund::IDocument* document); // how long fittings take, to the debug output

    private:
        using Values = std::vector<std::pair<zund::UniIdentity, double>>;
        struct Template
        {
            zund::ElementId FittingId;
            std::vector<double> TypeValues; // that the graphics were made with
            Values OwnValues;               // of a new fitting
            bool IsAsNew = true;            // it has these
            zund::SharedGraphicsShape Shape; // when it was last looked at; another one comes with a family that is loaded again
            std::map<TavoFittingParameterKey, TavoFittingGrep> Greps;
        };
        Template* GetTemplate(const zund::IInstanceType& type);
        static Values GetOwnValues(const IMepInstance& instance);
        static void PutBack(Template& known, IMepInstance& hidden); // what was measured last has no say in the next sizes
        static const TavoFittingGrep* GetGRep(Template& known, IMepInstance& hidden, const FittingSizes& sizes, const IMepInstance* present);

        PerDocument<std::map<zund::ElementId, Template>> m_Templates; // by type
    };
} // namespace tavo
