/*
 * Turns a set of curve ids into a straight axis with a start, a unit direction and a length, on
 * which a hanger's distance can be measured. Find does the checks and is the way to get an object,
 * so the private constructor can rely on a curve that isn't null.
 */
#include "TavoModel/SupportHanger/HostingCurve.h"

#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    std::optional<HostingCurve> HostingCurve::Find(const IDocument* document, const std::set<ElementId>& curveIds)
    {
        const auto refuse = [](const wchar_t* reason) {
            Warn(reason);
            return std::nullopt;
        };
        // No document or no curves is an ordinary case and gives no warning; the failures below
        // do.
        if (!document || curveIds.empty())
            return std::nullopt;
        // The set is ordered, so the first curve is the one with the smallest id.
        IElement* const pMepCurveEle = document->GetElement(*curveIds.begin());
        if (!pMepCurveEle)
            return refuse(L"pMepCurveEle为空");
        IMepCurve* const pMepCurve = TavoAndZundElementConverter::ToMepCurve(pMepCurveEle);
        if (!pMepCurve)
            return refuse(L"pMepCurve为空");
        const IMepCurveType* const pMepCurveType = std::as_const(*pMepCurve).GetMepCurveType();
        if (!pMepCurveType)
            return refuse(L" pMepCurveType为空");
        return HostingCurve(pMepCurve, pMepCurveType->GetSectionType() == static_cast<int32_t>(SectionType::Round));
    }

    HostingCurve::HostingCurve(IMepCurve* curve, bool isRound) : m_pCurve(curve), m_IsRound(isRound), m_Start(curve->GetStartPoint())
    {
        m_Direction = curve->GetEndPoint() - m_Start;
        // The length has to be taken before Normalize makes the vector a unit one. From (0, 0, 0)
        // to (3000, 0, 4000) the length is 5000 and the direction (0.6, 0, 0.8).
        m_Length = m_Direction.GetLength();
        m_Direction.Normalize();
    }

    double HostingCurve::GetWidth() const
    {
        return m_IsRound ? m_pCurve->GetDiameter() : m_pCurve->GetWidth();
    }

    double HostingCurve::GetHeight() const
    {
        return m_IsRound ? m_pCurve->GetDiameter() : m_pCurve->GetHeight();
    }
} // namespace tavo
