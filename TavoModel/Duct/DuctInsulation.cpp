/*
 * Creates the insulation around a duct, states its outer size as text and builds its body. Create
 * ties the two elements together in both directions, and the other methods then read the duct's
 * present sizes through GetHost. The insulation stores a thickness but no section of its own, so
 * its text and body follow from the duct each time they are asked for.
 */
#include "TavoModel/Duct/DuctInsulation.h"

#include "TavoModel/MepCurve/MepCurveRegenGRepUtils.h"
#include "TavoModel/Duct/Duct.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundFoundation/Text.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DuctInsulation)
    ZUND_REGISTER_CLASS(DuctInsulationCopyStrategyComponent)
    ZUND_REGISTER_CLASS(DuctInsulationParametersCustomizer)
    ZUND_REGISTER_CLASS(DuctInsulationRegenerationComponent)

    namespace
    {
        // Handed to CreateAround as one template argument, which tells the shared code which
        // component classes belong to a duct's insulation.
        struct Components
        {
            using Regeneration = DuctInsulationRegenerationComponent;
            using Customizer = DuctInsulationParametersCustomizer;
            using CopyStrategy = DuctInsulationCopyStrategyComponent;
        };
    } // namespace

    // Returns null, with a warning, when the document, the duct or the new insulation is missing.
    DuctInsulation* DuctInsulation::Create(const DuctInsulationInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        IDuct* const pDuct = TavoAndZundElementConverter::ToDuct(input.Document->GetElement(input.DuctId));
        if (!pDuct)
            return Warn(L"pDuct为空");
        DuctInsulation* const pDuctInsulation = CreateAround<Components>(pDuct, pDuct->GetDuctInsulationId(), input);
        if (!pDuctInsulation)
            return Warn(L"创建pDuctInsulation失败");
        // Set only after creation has succeeded, so this function never points the duct at an
        // insulation that does not exist.
        pDuct->SetDuctInsulationId(pDuctInsulation->GetElementId());
        return pDuctInsulation;
    }

    // A 400 by 200 duct with thickness 30 reads "460 mm X 260 mm"; a round one gives a single
    // size.
    std::wstring DuctInsulation::GetInsulationSize() const
    {
        const IDuct* const pHostDuct = GetHost();
        // A missing host or connector passes null down this chain and ends in the one warning
        // below.
        const IConnector* const pConnector = pHostDuct ? pHostDuct->GetConnectorManager()->GetConnectorById(0) : nullptr;
        const OwnerPtr<ISectionData> opSectionData = pConnector ? pConnector->GetSectionData() : nullptr;
        if (!opSectionData)
            return Warn(L"opSectionData为空");
        // The thickness counts twice because the insulation lies on both sides of the duct.
        const auto show = [this](double size) { return StringUtil::ToWString(size + 2 * GetThickness(), 0) + L" mm"; };
        return opSectionData->GetSectionType() == SectionType::Round ? show(pHostDuct->GetDiameter())
                                                                     : show(pHostDuct->GetWidth()) + L" X " + show(pHostDuct->GetHeight());
    }

    // Round as the duct, or standing as its section does.
    bool DuctInsulation::RegenGRep()
    {
        const IDuct* const pHostDuct = GetHost();
        const IMepCurveType* const pMepCurveType = pHostDuct ? pHostDuct->GetMepCurveType() : nullptr;
        if (!pMepCurveType)
            return Warn(L"pMepCurveType为空");
        const Vector3d start = pHostDuct->GetStartPoint(), end = pHostDuct->GetEndPoint();
        const double growth = 2 * GetThickness();
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        // A diameter of 300 with thickness 25 gives a growth of 50 and a radius of 175.
        if (pMepCurveType->GetSectionType() == static_cast<int32_t>(SectionType::Round))
            shape->AddChild(TavoGraphicsNodeUtils::CreateCylinder(start, end, (pHostDuct->GetDiameter() + growth) / 2));
        else if (pMepCurveType->GetSectionType() == static_cast<int32_t>(SectionType::Rectangular))
        {
            // The section's up direction is read through MepCurveKind; a host of another kind
            // makes this reference cast throw std::bad_cast.
            const Vector3d up = *dynamic_cast<const MepCurveKind&>(*pHostDuct).GetSectionUp();
            // The third axis must run from start to end. For a duct along (1, 0, 0) with up (0, 0,
            // 1), the first axis is (0, 1, 0), and its cross product with up is (1, 0, 0) again.
            shape->AddChild(MepCurveRegenGRepUtils::CreateRectangularBRepBody(pHostDuct->GetWidth() + growth, pHostDuct->GetHeight() + growth,
                                                                              Coordinate3d(start, up.Cross(end - start), up),
                                                                              Vector3dUtils::Distance(start, end)));
        }
        // A section type that is neither round nor rectangular arrives here with an empty shape.
        return InsulationUtils::SetGraphics(m_OwnerElement, std::move(shape), TavoCategoryUniIdentities::BICU_HVAC_DUCT_INSULATION);
    }
} // namespace tavo
