/*
 * Carries insulation and coating over from curves as they lay before to curves as they lie now.
 * The covers have to be recorded while the curves are still in their old places. Handing them out
 * afterwards goes by position, and the element id decides only among covers that fit. An
 * insulation element is reused for one curve, copied for others that lie where it was, and deleted
 * when no curve takes it.
 */
#include "TavoModelInterface/Neighbours/CurveCovers.h"

#include <algorithm>

#include "TavoModelInterface/ICableTray.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IDuctInsulation.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        ElementId GetInsulationId(const IMepCurve& curve)
        {
            const IPipe* const pipe = ObjectCast<IPipe>(&curve);
            const IDuct* const duct = ObjectCast<IDuct>(&curve);
            return pipe ? pipe->GetPipeInsulationId() : duct ? duct->GetDuctInsulationId() : ElementId();
        }

        void SetInsulationId(IMepCurve& curve, const ElementId& id)
        {
            if (IPipe* const pipe = ObjectCast<IPipe>(&curve))
                pipe->SetPipeInsulationId(id);
            else if (IDuct* const duct = ObjectCast<IDuct>(&curve))
                duct->SetDuctInsulationId(id);
        }

        IInsulationLiningBase* ToInsulation(IElement* element)
        {
            return ObjectCast<IInsulationLiningBase>(TavoAndZundElementConverter::ToMepCurve(element));
        }

        void Move(IInsulationLiningBase& insulation, IMepCurve& host)
        {
            insulation.SetHostCurveId(host.GetElementId());
            SetInsulationId(host, insulation.GetElementId());
            insulation.MarkThicknessRdId(); // it is drawn anew, around its new host
        }

        void Copy(const IInsulationLiningBase& insulation, const IMepCurve& host)
        {
            IDocument* const document = insulation.GetDocument();
            if (ObjectCast<IPipe>(&host))
                IPipeInsulation::Create({document, host.GetElementId(), insulation.GetTypeId(), insulation.GetThickness(), insulation.GetCategoryUid()});
            else
                IDuctInsulation::Create({document, host.GetElementId(), insulation.GetTypeId(), insulation.GetThickness(), insulation.GetCategoryUid()});
        }
    } // namespace

    void CurveCovers::Add(const IMepCurve& curve)
    {
        const ICableTray* const tray = ObjectCast<ICableTray>(&curve);
        const ElementId insulationId = GetInsulationId(curve);
        // An id whose element no longer exists counts as no insulation. For a tray the id is
        // invalid, so that only its coating counts.
        if ((tray && tray->GetHasFireProofCoating()) || curve.GetDocument()->GetElement(insulationId))
            m_Covers.push_back({curve.GetElementId(), {curve.GetStartPoint(), curve.GetEndPoint()}, insulationId});
    }

    // Its own first.
    const CurveCovers::Cover* CurveCovers::Find(const IMepCurve& curve) const
    {
        const std::array ends{curve.GetStartPoint(), curve.GetEndPoint()};
        // The middles decide. When a covered curve from 0 to 10 is cut at 4, the middles 2 and 7
        // both lie in the old stretch: the piece that kept the id gets 3, the other one 2. When a
        // covered piece from 0 to 4 grows to 20, the new middle 10 is outside, but the old middle
        // 2 lies within the curve, and the id gives 3 again. A different curve over that piece
        // would get 1.
        const auto getRank = [&](const Cover& cover) {
            const bool isWithin = TavoMathUtils::IsAlong(cover.Ends, (ends[0] + ends[1]) * 0.5);
            const bool isAround = TavoMathUtils::IsAlong(ends, (cover.Ends[0] + cover.Ends[1]) * 0.5);
            return !isWithin && !isAround ? 0 : cover.CurveId == curve.GetElementId() ? 3 : isWithin ? 2 : 1;
        };
        // Of several covers with equal rank the first recorded one wins. The end iterator comes
        // back only for an empty list and has to be ruled out before the rank is read.
        const auto cover = std::ranges::max_element(m_Covers, {}, getRank);
        return cover == m_Covers.end() || getRank(*cover) == 0 ? nullptr : &*cover;
    }

    void CurveCovers::PutOn(const std::vector<IMepCurve*>& curves) const
    {
        if (m_Covers.empty())
            return;
        for (IMepCurve* const curve : curves)
            if (ICableTray* const tray = ObjectCast<ICableTray>(curve))
                tray->SetHasFireProofCoating(Find(*curve) != nullptr);
        PutInsulationOn(curves);
    }

    void CurveCovers::PutInsulationOn(const std::vector<IMepCurve*>& curves) const
    {
        std::vector<std::pair<IMepCurve*, const Cover*>> covered;
        for (IMepCurve* const curve : curves)
        {
            // The old reference goes first, so that a curve which is no longer covered doesn't
            // keep one. Move sets it again where the insulation stays.
            SetInsulationId(*curve, {});
            if (const Cover* const cover = Find(*curve); cover && cover->InsulationId.IsValid())
                covered.emplace_back(curve, cover);
        }
        // Curves that had the insulation before come to the front: the first one to ask for an
        // element gets the element itself, later ones only a copy.
        std::ranges::stable_partition(covered, [](const auto& entry) { return entry.first->GetElementId() == entry.second->CurveId; });
        std::set<ElementId> usedIds;
        for (const auto& [curve, cover] : covered)
            if (IInsulationLiningBase* const insulation = ToInsulation(curve->GetDocument()->GetElement(cover->InsulationId)))
                usedIds.insert(cover->InsulationId).second ? Move(*insulation, *curve) : Copy(*insulation, *curve);
        // What is left belongs to stretches where no curve lies any more. The document comes from
        // the first curve, so the list mustn't be empty when insulation was recorded.
        for (const Cover& cover : m_Covers)
            if (cover.InsulationId.IsValid() && !usedIds.contains(cover.InsulationId))
                curves.front()->GetDocument()->DeleteElement(cover.InsulationId);
    }
} // namespace tavo
