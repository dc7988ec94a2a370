/*
 * Creates the insulation of a fitting, carries it over to a replacement fitting and redraws it.
 * Insulation and fitting hold each other's ids: Create builds the insulation and then writes its
 * id back to the fitting. Copy reads that id from the former fitting and goes through Create again
 * for the new one. RegenGRep follows the link the other way, from the insulation to the fitting
 * whose shape it wraps.
 */
#include "TavoModel/PipingFitting/MepFittingInsulation.h"

#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepFittingInsulation)
    ZUND_REGISTER_CLASS(MepFittingInsulationCopyStrategyComponent)
    ZUND_REGISTER_CLASS(MepFittingInsulationParametersCustomizer)
    ZUND_REGISTER_CLASS(MepFittingInsulationRegenerationComponent)

    namespace
    {
        // Insulation stored before version 2 kept its host under PipeId. The rename lets that
        // value arrive in MepFittingId, so old documents keep the link to the fitting.
        void NDBUpgradeMepFittingInsulationToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbRenamePropertyChange(L"PipeId", L"MepFittingId"));
        }
        const NdbClassSchemaVersion s_Version2(MepFittingInsulation::GetClassId(), 2, NDBUpgradeMepFittingInsulationToVersion2);

        struct Components
        {
            using Regeneration = MepFittingInsulationRegenerationComponent;
            using Customizer = MepFittingInsulationParametersCustomizer;
            using CopyStrategy = MepFittingInsulationCopyStrategyComponent;
        };
    } // namespace

    MepFittingInsulation* MepFittingInsulation::Create(const MepFittingInsulationInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        IMepFitting* const pMepFitting = TavoAndZundElementConverter::ToMepFitting(input.Document->GetElement(input.HostElementId));
        if (!pMepFitting)
            return Warn(L"pMepFitting为空");
        // The fitting's present insulation id is passed along too, so CreateAround knows of any
        // insulation that is already there.
        MepFittingInsulation* const pMepFittingInsulation = CreateAround<Components>(pMepFitting, pMepFitting->GetMepFittingInsulationId(), input);
        if (!pMepFittingInsulation)
            return Warn(L"创建pMepFittingInsulation失败");
        // The way back from the fitting. Copy, the fitting's copy report and its insulation
        // parameters all start from this id.
        pMepFitting->SetMepFittingInsulationId(pMepFittingInsulation->GetElementId());
        return pMepFittingInsulation;
    }

    void MepFittingInsulation::Copy(const IMepFitting& former, const ElementId& fittingId)
    {
        IDocument* const document = former.GetDocument();
        // A former fitting without insulation gives null here, and the new one then gets none.
        // Only type, thickness and category are handed over.
        if (const auto* const insulation = TavoAndZundElementConverter::ToMepFittingInsulation(document->GetElement(former.GetMepFittingInsulationId())))
            Create({document, fittingId, insulation->GetTypeId(), insulation->GetThickness(), insulation->GetCategoryUid()});
    }

    // Builds the shape anew from the fitting as it is now, so the insulation follows its changes.
    // Without a document, or when the id no longer leads to a fitting, it warns and returns false,
    // and the graphics are not set.
    bool MepFittingInsulation::RegenGRep()
    {
        IMepFitting* const pMepFitting = GetDocument() ? TavoAndZundElementConverter::ToMepFitting(GetDocument()->GetElement(m_MepFittingId)) : nullptr;
        if (!pMepFitting)
            return Warn(L"pMepFitting为空");
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        MepGrepUtils::CreateMepFittingInsulationModelGrep(shape.get(), pMepFitting, GetThickness());
        return InsulationUtils::SetGraphics(m_OwnerElement, std::move(shape), m_OwnerElement->GetBasicInformation()->GetCategoryUid());
    }
} // namespace tavo
