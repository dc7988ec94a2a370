/*
 * Recomputes a region after its level or its own shape has changed. The level calculator moves the
 * region through SetShape, which marks the body's id; the graphics calculator names that id as its
 * input and so draws the result. Edits by the user enter at the same id. The drawing consists of
 * the edges of the body and a text with the area, whose styles are shared by the regions of a
 * document.
 */
#include "TavoModel/ModelSpace/ModelSpaceCalculator.h"

#include "RukView/ILevel.h"
#include "TavoModel/ModelSpace/ModelSpace.h"
#include "ZundFoundation/Text.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // One for all regions of a document, made when the first of them needs it.
        ElementId GetStyleId(IDocument& document, const char* name, const Color& color, const Color& lineColor = Color::Black, double lineWidth = 1.0)
        {
            // The identity follows from the name alone, so the colours and the width count only
            // when the style is first made. Another look needs another name, or the existing style
            // is returned.
            const UniIdentity identity(GuidUtils::FromName(name));
            if (const IElement* const existing = document.GetUniqueElement(identity))
                return existing->GetElementId();
            IGraphicsStyle* const style = IGraphicsStyle::Create(&document, OrdinaryElement);
            const OwnerPtr<IGraphicsStyleData> data = IGraphicsStyleData::Create();
            constexpr auto width = LineWidthMode::Default;
            constexpr auto smart = SmartColorMode::Default;
            data->Reset(color, 1.0, lineColor, lineWidth, L"", Color::Black, 1.0, L"", Color::Black, L"", 1.0, 0.0, Color::Black, L"", 1.0, 0.0, width, width,
                        1.0, 1.0, 1.0, smart, smart, smart, false, smart, smart, Color::Black, 1.0, L"DASHED", width, 1.0, smart, Color::Gray, smart, nullptr,
                        0, 0, 0, 0, 0, 0);
            style->SetGraphicsStyleData(*data);
            // Without this the lookup above would find nothing next time, and each drawing would
            // add another style.
            ElementUtils::MakeElementUnique(style, identity);
            return style->GetElementId();
        }

        ElementId GetTextStyleId(IDocument& document, double area, double wantedArea)
        {
            // Areas within 0.01 square metres count as equal, about what the two decimals of the
            // text can show. For an area of 12, a wanted 12.005 gives black, 10 gives orange and
            // 15 gives red.
            if (std::fabs(area - wantedArea) < 0.01)
                return GetStyleId(document, "ModelSpaceAreaAsWanted", Color::Black);
            return area > wantedArea ? GetStyleId(document, "ModelSpaceAreaTooLarge", Color::Orange)
                                     : GetStyleId(document, "ModelSpaceAreaTooSmall", Color::Red);
        }

        // Between the two corners that are furthest from each other.
        Vector3d GetCentre(const ModelSpace& space)
        {
            Vector2d centre;
            // Every pair is compared. A rectangle of 4000 by 3000 has its longest distance, 5000,
            // on a diagonal, so the centre is (2000, 1500) from its corner. The second diagonal is
            // no longer than the first and changes nothing.
            double longest = 0;
            const std::vector<Vector2d>& points = space.GetPtList();
            for (size_t i = 0; i < points.size(); ++i)
                for (size_t j = i + 1; j < points.size(); ++j)
                    if (const double distance = Vector2dUtils::Distance(points[i], points[j]); distance > longest)
                    {
                        longest = distance;
                        centre = (points[i] + points[j]) * 0.5;
                    }
            // At the upper end, so that the text lies on top of the prism.
            return Vector3d(centre, space.GetBaseElev() + space.GetHeight());
        }
    } // namespace

    void ModelSpaceLevelCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const ModelSpace* const space = FindObjectOn<ModelSpace>(GetTarget());
        const ruk::ILevel* const level = space ? ruk::LevelUtils::GetLevelById(GetDocument(), space->GetLevelId()) : nullptr;
        // Makes the calculator depend on the position of the level. A region without a level
        // reports no input.
        if (level)
            level->GetOwnerElement()->GetPositionReportComponent()->ReportRegenDataIds(ids);
    }

    void ModelSpaceLevelCalculator::Execute()
    {
        ModelSpace* const space = FindObjectOn<ModelSpace>(GetTarget());
        const ruk::ILevel* const level = space ? ruk::LevelUtils::GetLevelById(GetDocument(), space->GetLevelId()) : nullptr;
        // The level as it was before the current change, needed to tell whether the region stood
        // on it.
        const IElement* const former = level ? UserTransactionUtils::GetFormerElement(GetDocument(), level->GetElementId()) : nullptr;
        // If a level goes from 3000 to 3500, a region with its base at 3000 follows to 3500, while
        // one at 3200 was placed apart from it and stays. A level without a former state moves
        // nothing. That former is set implies that space is, too.
        if (former && MathUtils::IsEqual(space->GetBaseElev(), FindObjectOn<ruk::ILevel>(former)->GetElevation(), Constants::DOUBLE_EPS))
            space->SetShape(space->GetPtList(), level->GetElevation(), space->GetHeight());
    }

    void ModelSpaceGraphicsElementShapeCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        // One id is enough for edges and text, because SetStandardArea marks it as well.
        if (const ModelSpace* const space = FindObjectOn<ModelSpace>(GetTarget()))
            ids->push_back(space->GetBodyRdId());
    }

    void ModelSpaceGraphicsElementShapeCalculator::Execute()
    {
        IElement* const element = GetTarget();
        const ModelSpace* const space = FindObjectOn<ModelSpace>(element);
        // Without a body the method leaves early, and the shape that the element has is not
        // replaced.
        if (!space || !space->GetBody())
            return;
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->SetElementId(element->GetElementId());
        // Applies to the shape as a whole; the curves get no style of their own, but the text
        // does.
        shape->SetGraphicsStyleId(GetStyleId(*GetDocument(), "ModelSpaceOutline", Color::Gray, Color::Gray, 2.0));
        for (int i = 0; i < space->GetBody()->GetEdgeCount(); ++i)
            shape->AddChild(IGraphicsCurve3d::Create(space->GetBody()->GetEdge(i)->GetCurve().get()));

        OwnerPtr<IGraphicsText> textArea = IGraphicsText::Create();
        textArea->SetContent(StringUtil::ToWString(space->GetArea(), 2) + TranslatorManager::Get()->Translate(L"TavoModel", L"㎡"));
        textArea->SetHeight(800.0f);
        // The text runs along X and is set 1500 back from the centre, whatever its length.
        textArea->SetPosition(GetCentre(*space) + Vector3d::NegaUnitX * 1500);
        textArea->SetDirection(Vector3d::UnitX);
        textArea->SetNormal(Vector3d::UnitZ);
        textArea->SetAnchorAlignmentType(AnchorAlignmentType::Default);
        textArea->SetGraphicsStyleId(GetTextStyleId(*GetDocument(), space->GetArea(), space->GetStandardArea()));
        shape->AddChild(std::move(textArea));
        // Handed over when complete. The space is only read here, so drawing doesn't mark the
        // body's id again.
        element->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
    }
} // namespace tavo
