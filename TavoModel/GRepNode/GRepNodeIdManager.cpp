/*
 * Hands out node ids from one counter for each kind, and numbers the edges and faces of a body.
 * The counters live in the manager, so a build gets the same ids again only with a new manager and
 * the same order of calls. It also hides end faces at connections, where the body's order of faces
 * must match the connector ids. With the debug modes on, the numbers are drawn as texts through
 * DrawLabel.
 */
#include "TavoModel/GRepNode/GRepNodeIdManager.h"

#include "TavoModel/Graphics/MepCurveVisibilityFilter.h"
#include "TavoModel/MepElement/DebugModes.h"
#include "ZundGraphics/GraphicsStyle.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        void SimplifyFace(IGraphicsBRepFace& face)
        {
            // Only the drawing is switched off; the face and its edges can still be snapped to.
            face.SetDisplayState(GraphicsDisplayState::Hidden);
            face.SetIsSnappable(true);
            face.SetIsEdgeSnappable(true);
        }
    } // namespace

    GraphicsNodeId GRepNodeIdManager::GetNextNodeId(const int32_t& kind)
    {
        // Kinds below zero or past the end share the last counter. With a new manager, kind 1
        // gives 100 and then 101, while kind 42 gives 50000.
        const bool isKnown = kind >= 0 && kind < static_cast<int32_t>(m_NextNumbers.size());
        return GraphicsNodeId((isKnown ? m_NextNumbers[static_cast<size_t>(kind)] : m_NextNumbers.back())++);
    }

    bool GRepNodeIdManager::NumberBody(IGraphicsBRepBody* body, bool addLabels, bool isLadderRung)
    {
        if (!body)
            return Warn(L"pBRepBody为空");
        // A reference, so the numbers used stay used even when a null node ends the loop early. It
        // counts up before use: in a new manager, a box with 12 edges and 6 faces gets 601 to 612
        // for the edges and 613 to 618 for the faces.
        int32_t& number = m_NextNumbers[BodyKind];
        for (int i = 0; i < body->GetEdgeCount(); ++i)
        {
            IGraphicsBRepEdge* const edge = body->GetEdge(i);
            if (!edge)
                return Warn(L"pNode为空");
            edge->SetGraphicsNodeId(GraphicsNodeId(++number));
            if (GRepNodeIdTextShowEdgeInFine.IsOn)
                DrawEdgeLabel(*edge, addLabels);
        }
        for (int i = 0; i < body->GetFaceCount(); ++i)
        {
            IGraphicsBRepFace* const face = body->GetFace(i);
            if (!face)
                return Warn(L"pNode为空");
            face->SetGraphicsNodeId(GraphicsNodeId(++number));
            // The indices depend on the order in which the rung's body was built. These faces are
            // hidden without asking any connector.
            if (isLadderRung && (i == 3 || i == 5) && !SimplifyConnectedFace.IsOn) // those at the rails
                SimplifyFace(*face);
            if (GRepNodeIdTextShowFaceInFine.IsOn)
                DrawFaceLabel(*face, addLabels);
        }
        return true;
    }

    bool GRepNodeIdManager::SimplifyBodyFace(const IMepCurve* curve, IGraphicsBRepBody* body) const
    {
        // Nothing to do counts as success, even for a null body or curve, as this comes before
        // their checks.
        if (SimplifyConnectedFace.IsOn)
            return true;
        if (!body)
            return Warn(L"pBRepBody为空");
        if (!curve)
            return Warn(L"m_pMepCurve为空");
        const IConnectorManager* const pConnectorManager = curve->GetConnectorManager();
        if (!pConnectorManager)
            return Warn(L"pConnectorManager为空");
        // Face 0 belongs to connector 0 and face 1 to connector 1, so the body must have its end
        // faces first. If only connector 0 is connected, face 0 is hidden and face 1 stays.
        for (const int end : {0, 1})
        {
            IGraphicsBRepFace* const face = body->GetFace(end);
            // A body without this face is no error; the work ends there.
            if (!face)
                return true;
            const IConnector* const connector = pConnectorManager->GetConnectorById(end);
            if (!connector)
                return Warn(end == 0 ? L"pConnector1为空" : L"pConnector2为空");
            if (connector->IsConnected())
                SimplifyFace(*face);
        }
        return true;
    }

    // --- the numbers as texts in the picture, for developers ---

    void GRepNodeIdManager::DrawLabel(OwnerPtr<IGraphicsText> text, const Color& color, bool add)
    {
        if (!text)
            return void(Warn(L"opGraphicsText为空"));
        // Each label gets a transient style of its own, which carries its color.
        IGraphicsStyle* const style = IGraphicsStyle::Create(m_pDocument, TransientElement);
        if (!style)
            return void(Warn(L"pTempStyle为空"));
        const OwnerPtr<IGraphicsStyleData> data = IGraphicsStyleData::Create();
        data->SetColor(color);
        style->SetGraphicsStyleData(*data);
        text->SetGraphicsStyleId(style->GetElementId());
        // A text that is not added is destroyed on return, as this function owns it.
        if (!add || !m_pShape)
            return;
        // The filter must be set before the move below, which leaves the pointer empty.
        MepVisibilityFilterUtils::SetVisibilityFilterOfGRepNodeForViewDetail(text.get(), std::make_unique<MepCurveVisibilityFilter>(), VisibilityType::Fine);
        m_pShape->AddChild(std::move(text));
    }

    void GRepNodeIdManager::DrawEdgeLabel(const IGraphicsBRepEdge& edge, bool add)
    {
        Vector3d start;
        Vector3d end;
        edge.GetEndPoints(start, end);
        const Vector3d direction = end - start;
        // The normal must not be parallel to the text's direction. An edge from (0,0,0) to
        // (0,0,10) takes X and has its label at (0,0,5); an edge along X takes Z.
        const Vector3d normal = Vector3dUtils::IsParallel(direction, Vector3d::UnitX, Constants::DOUBLE_EPS) ? Vector3d::UnitZ : Vector3d::UnitX;
        DrawLabel(IGraphicsText::Create(L"", (start + end) * 0.5, direction, normal, 50.0f, std::to_wstring(edge.GetGraphicsNodeId().GetValue()),
                                        AnchorAlignmentType::Center, 1.0f),
                  Color(0, 255, 255, 255), add);
    }

    void GRepNodeIdManager::DrawFaceLabel(const IGraphicsBRepFace& face, bool add)
    {
        const OwnerPtr<ISurface> surface = face.GetSurface();
        // A face without a surface goes without a label, and without a warning.
        if (!surface)
            return;
        Intervald u;
        Intervald v;
        face.GetParameterRanges(u, v);
        // The label stands at the middle of both parameter ranges: with u from 0 to 4 and v from 0
        // to 10, at (2, 5).
        const double middleU = u.Middle();
        const double middleV = v.Middle();
        DrawLabel(IGraphicsText::Create(L"", face.GetPoint(middleU, middleV), surface->GetDirection(middleU, middleV), surface->GetNormal(middleU, middleV),
                                        10.0f, std::to_wstring(face.GetGraphicsNodeId().GetValue()), AnchorAlignmentType::Center, 1.0f),
                  Color(0, 255, 0, 255), add);
    }
} // namespace tavo
