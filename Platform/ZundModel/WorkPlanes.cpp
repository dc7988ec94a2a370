#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/ElementStep.h"
#include "ZundModel/IModelView.h"

ZUND_REGISTER_CLASS(zund::PlaneElement)
ZUND_REGISTER_CLASS(zund::IWorkPlane)
ZUND_REGISTER_CLASS(zund::INodeReference)
ZUND_REGISTER_CLASS(zund::IReferencePlane)
ZUND_REGISTER_CLASS(zund::IPureGraphicsElement)

namespace zund
{
    // What positions on the plane follow.
    class PlaneReport final : public IElementPositionReportComponent
    {
    public:
        explicit PlaneReport(const PlaneElement* plane) : m_pPlane(plane) {}
        bool GetCoordinate3d(Coordinate3d& out) const override
        {
            out = m_pPlane->GetCoordinate3d();
            return true;
        }
        bool GetHeight(double& out) const override
        {
            out = m_pPlane->GetCoordinate3d().GetOrigin().GetZ();
            return true;
        }
        void ReportRegenDataIds(std::vector<RegenDataId>* ids) const override { ids->push_back(m_pPlane->GetPlaneRdId()); }

    private:
        const PlaneElement* m_pPlane;
    };

    namespace
    {
        IElementPositionReportComponent* FindPlaneReport(const IElement& follower, const ElementId& id)
        {
            const IElement* const element = follower.GetDocument() ? follower.GetDocument()->GetElement(id) : nullptr;
            return element ? element->GetPositionReportComponent() : nullptr;
        }

        bool IsSameFrame(const Coordinate3d& a, const Coordinate3d& b)
        {
            constexpr double eps = Constants::DOUBLE_EPS;
            return Vector3dUtils::IsEqual(a.GetOrigin(), b.GetOrigin(), eps) && Vector3dUtils::IsEqual(a.GetX(), b.GetX(), eps) &&
                   Vector3dUtils::IsEqual(a.GetY(), b.GetY(), eps);
        }

        // The plane of the face that has this number, placed in the model.
        std::optional<Coordinate3d> FindFacePlane(const IGraphicsNode* node, const GraphicsNodeId& faceId, const Matrix4d& placement, int depth = 0)
        {
            constexpr int maxDepth = 16; // a damaged document may hold shapes that refer to each other
            if (!node || depth > maxDepth)
                return std::nullopt;
            if (const auto* const reference = ObjectCast<IGraphicsElementShapeReference>(node))
                return FindFacePlane(reference->GetHolderShape(), faceId, reference->GetMatrix() * placement, depth + 1);
            if (const auto* const body = ObjectCast<IGraphicsBRepBody>(node))
            {
                for (int i = 0; i < body->GetFaceCount(); ++i)
                    if (body->GetPartValues(body->GetEdgeCount() + i).NodeId == faceId.GetValue())
                        if (const auto surface = body->GetBody()->GetFace(i)->GetSurface(); const IPlane* const plane = ObjectCast<IPlane>(surface.get()))
                        {
                            Coordinate3d frame = plane->GetCoordinate3d();
                            frame.Transform(placement);
                            return frame;
                        }
                return std::nullopt;
            }
            for (int i = 0; i < node->GetChildrenCount(); ++i)
                if (auto frame = FindFacePlane(node->GetChild(i), faceId, placement, depth + 1))
                    return frame;
            return std::nullopt;
        }
    } // namespace

    void PlaneElement::SetCoordinate3d(const zund::Coordinate3d& frame)
    {
        if (IsSameFrame(m_Coordinate3d, frame))
            return;
        AnnounceChange();
        m_Coordinate3d = frame;
        MarkPlane();
    }

    void PlaneElement::MarkPlane() const
    {
        if (const IDocument* const document = GetDocument())
            document->GetRegenerator()->MarkByPlatform(GetPlaneRdId());
    }

    void PlaneElement::OnAttached()
    {
        if (!GetPositionReportComponent())
            SetPositionReportComponent(std::make_unique<PlaneReport>(this));
    }

    IWorkPlane* IWorkPlane::Create(IDocument* document, const zund::ElementId& levelId)
    {
        if (!document)
            return nullptr;
        auto created = std::make_unique<IWorkPlane>();
        IWorkPlane* const plane = created.get();
        plane->m_AssociatedLevelId = levelId;
        document->AddElement(std::move(created), OrdinaryElement);
        plane->FollowLevel();
        return plane;
    }

    void IWorkPlane::SetAssociatedLevelId(const zund::ElementId& id)
    {
        if (m_AssociatedLevelId == id)
            return;
        AnnounceChange();
        m_AssociatedLevelId = id;
        FollowLevel();
        MarkPlane(); // views show what belongs to the level, also when it is as high as the former one
    }

    void IWorkPlane::FollowLevel()
    {
        const IElementPositionReportComponent* const level = FindPlaneReport(*this, m_AssociatedLevelId);
        if (zund::Coordinate3d frame; level && level->GetCoordinate3d(frame))
            SetCoordinate3d(frame);
    }

    RegenDataId IWorkPlane::GetWorkPlaneRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"WorkPlane", L"IWorkPlane");
        return {GetElementId(), kind, -1};
    }

    void IWorkPlane::CollectCalculators(ICalculatorCollection& calculators) const
    {
        IElement::CollectCalculators(calculators);
        const IElementPositionReportComponent* const level = FindPlaneReport(*this, m_AssociatedLevelId);
        if (!level)
            return;
        std::vector<RegenDataId> inputs;
        level->ReportRegenDataIds(&inputs);
        IWorkPlane* const self = const_cast<IWorkPlane*>(this);
        calculators.AddCalculator(
            std::make_unique<ElementStep>(self, L"WorkPlaneFollowsLevel", GetWorkPlaneRdId(), std::move(inputs), [self] { self->FollowLevel(); }), false);
    }

    void IWorkPlane::ReportParents(IElementParentReporter& reporter) const
    {
        IElement::ReportParents(reporter);
        if (m_AssociatedLevelId.IsValid())
            reporter.ReportWeak(m_AssociatedLevelId);
    }

    OwnerPtr<INodeReference> INodeReference::Create(const zund::ElementId& elementId, const GraphicsNodeId& faceId)
    {
        auto reference = std::make_unique<INodeReference>();
        reference->m_ElementId = elementId;
        reference->m_NodeId = faceId.GetValue();
        return reference;
    }

    IReferencePlane* IReferencePlane::Create(IDocument* document, OwnerPtr<INodeReference> face, const zund::Coordinate3d& frame)
    {
        if (!document)
            return nullptr;
        auto created = std::make_unique<IReferencePlane>();
        IReferencePlane* const plane = created.get();
        plane->m_NodeReference = std::move(face);
        plane->m_Coordinate3d = frame;
        document->AddElement(std::move(created), OrdinaryElement);
        return plane;
    }

    OwnerPtr<INodeReference> IReferencePlane::GetNodeReference() const
    {
        return m_NodeReference ? INodeReference::Create(m_NodeReference->GetElementId(), m_NodeReference->GetGraphicsNodeId()) : nullptr;
    }

    RegenDataId IReferencePlane::GetReferencePlaneRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"ReferencePlane", L"IReferencePlane");
        return {GetElementId(), kind, -1};
    }

    const IElement* IReferencePlane::FindCarrier() const
    {
        return m_NodeReference && GetDocument() ? GetDocument()->GetElement(m_NodeReference->GetElementId()) : nullptr;
    }

    void IReferencePlane::FollowFace()
    {
        if (const IElement* const carrier = FindCarrier())
            if (const auto frame = FindFacePlane(carrier->GetElementModelShape()->GetGraphicsElementShape(), m_NodeReference->GetGraphicsNodeId(), Matrix4d()))
                SetCoordinate3d(*frame);
    }

    void IReferencePlane::CollectCalculators(ICalculatorCollection& calculators) const
    {
        IElement::CollectCalculators(calculators);
        IReferencePlane* const self = const_cast<IReferencePlane*>(this);
        if (const IElement* const carrier = FindCarrier())
            calculators.AddCalculator(std::make_unique<ElementStep>(self, L"ReferencePlaneFollowsFace", GetReferencePlaneRdId(),
                                                                    std::vector{carrier->GetElementModelShape()->GetGraphicsShapeRdId()},
                                                                    [self] { self->FollowFace(); }),
                                      false);
    }

    void IReferencePlane::ReportParents(IElementParentReporter& reporter) const
    {
        IElement::ReportParents(reporter);
        if (m_NodeReference && m_NodeReference->GetElementId().IsValid())
            reporter.ReportWeak(m_NodeReference->GetElementId());
    }

    IPureGraphicsElement* IPureGraphicsElement::Create(IDocument* document, OwnerPtr<IGraphicsElementShape> shape, ElementCreationOptions options)
    {
        if (!document)
            return nullptr;
        IElement* const element = document->AddElement(std::make_unique<IPureGraphicsElement>(), options);
        element->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
        return ObjectCast<IPureGraphicsElement>(element);
    }
} // namespace zund
