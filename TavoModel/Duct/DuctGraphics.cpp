/*
 * Supplies a duct's shape key, its graphics and the outline drawn for it as a riser. The key
 * carries the section sizes and the length, and AddGraphics also uses it as the test for a
 * drawable section. The riser outline comes from the shape the duct already has, whose body is
 * projected onto a plane of the view.
 */
#include "RukView/ModelViewUtils.h"
#include "TavoModel/Duct/Duct.h"
#include "TavoModel/Duct/DuctGRepHolderKey.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/SpaceUtils.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    // Null, with a warning, when the size that belongs to the section type is not above zero: a
    // round duct of diameter 0 falls past both tests.
    OwnerPtr<IGraphicsElementShapeHolderKey> Duct::CreateHolderKey() const
    {
        const SectionType type = GetSectionType();
        if (type == SectionType::Round && m_Diameter > 0)
            return std::make_unique<DuctRoundGRepHolderKey>(m_Diameter, GetLength(), m_CurveSimplifyEnum);
        if (type == SectionType::Rectangular && m_Width > 0 && m_Height > 0)
            return std::make_unique<DuctRectangularGRepHolderKey>(m_Width, m_Height, GetLength(), m_CurveSimplifyEnum);
        return Warn(L"无效截面形状");
    }

    bool Duct::AddGraphics(IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points) const
    {
        // The key is built here only to be tested, so a duct without a valid section adds nothing.
        return CreateHolderKey() && MepCurveObject::AddGraphics(shape, ids, points);
    }

    // At coarse detail, the outline of its body.
    bool Duct::AddRiserSymbol(IGraphicsElementShape& shape, GRepNodeIdManager& ids, const IModelView& view) const
    {
        if (view.GetDetailLevel() != CoarseDetail)
            return false;
        const OwnerPtr<IPlane> opBottomPlane = GetWorkPlane(m_OwnerElement, &view);
        if (!opBottomPlane)
            return Warn(L"opBottomPlane为空");
        // From here on a missing piece yields true without a symbol; the wrong detail level or no
        // work plane yields false.
        if (!GetGraphicsElementShape())
            return true;
        const OwnerPtr<IGraphicsBRepBody> opBRepBody = ruk::GraphicsNodeUtils::GetGRepBody(GetDocument(), GetGraphicsElementShape());
        if (!opBRepBody)
            return Warn(L"opBRepBody为空"), true;
        Coordinate3d plane = opBottomPlane->GetCoordinate3d();
        const Vector3d normal = plane.GetZ();
        // Shifts the plane along its normal only: with normal (0, 0, 1), origin height 0 and a
        // point at height 3000 it rises by 3000.
        plane.Transform(Matrix4d::MakeTranslate(normal * normal.Dot(MepCurveGeometryUtils::GetCanSeePoint(&view, this) - plane.GetOrigin())));
        const OwnerPtr<IPolygon> opPolygon = AlgorithmProject::Project(plane, opBRepBody->GetBody());
        if (!opPolygon)
            return Warn(L"opPolygon为空"), true;
        // Joined to the shape after the last curve, so a failed curve leaves no partial outline.
        OwnerPtr<IGraphicsNodeGroup> group = IGraphicsNodeGroup::Create();
        for (int loop = 0; loop < opPolygon->GetLoopCount(); ++loop)
        {
            const OwnerPtr<IPolyCurve> curves = opPolygon->GetLoop(loop);
            for (int i = 0; i < curves->GetCurveCount(); ++i)
            {
                OwnerPtr<IGraphicsCurve3d> line = IGraphicsCurve3d::Create(SpaceUtils::ICurve2dToICurve3d(curves->GetCurve(i).get(), plane).get());
                if (!line)
                    return Warn(L"opGCurve为空"), true;
                line->SetGraphicsNodeId(ids.GetNodeIdOfPlanSymbol());
                group->AddChild(std::move(line));
            }
        }
        shape.AddChild(std::move(group));
        return true;
    }
} // namespace tavo
