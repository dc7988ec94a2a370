/*
 * Keeps one set of axes in a document and draws it as ten separate elements, whose ids sit in a
 * list by fixed number: 0 to 2 the arrows of the frame, 3 to 5 the quarter rings, 6 the connector,
 * 7 to 9 the arrows of the world. DrawAxes goes through them in that order, and each part ends in
 * DrawOneAxis, which updates the element in its slot or creates one. The parts report this element
 * as a strong parent, while it reports them weakly, so a deleted part just empties its slot until
 * the next drawing.
 */
#include "TavoModel/3DMepCurve/CoordinateAxes.h"

#include "TavoModel/MepElement/UniqueElement.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::CoordinateAxes)

namespace tavo
{
    namespace
    {
        // Length of the id list: 3 arrows + 3 rings + 1 connector + 3 world arrows. A further part
        // needs a higher count here, or its number would index past the end.
        constexpr size_t AxisCount = 10;
        constexpr double Degree = Constants::MATH_PI / 180;
    } // namespace

    ICoordinateAxes* CoordinateAxes::Create(const CoordinateAxesInput& input)
    {
        CoordinateAxes* const axes = CreateElement(input);
        if (!axes)
            return nullptr;
        // The element exists from here on, so the guard has to stand before the next step, which
        // can fail; Complete is called once the axes are drawn.
        CreationGuard guard(axes->m_pOwnerElement);
        if (!ElementUtils::MakeElementUnique(axes->m_pOwnerElement, GetClassId().GetGuid()))
            return Warn(L"转变成唯一对象失败");
        axes->DrawAxes(Vector3d::UnitY);
        guard.Complete();
        return axes;
    }

    ICoordinateAxes* CoordinateAxes::Get(const IDocument* document)
    {
        return GetUniqueObject<CoordinateAxes>(document);
    }

    // Empties a slot but keeps its place, since the position tells which part it holds: with part
    // 4 deleted, slot 4 becomes invalid and parts 5 to 9 keep their numbers.
    void CoordinateAxes::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        for (ElementId& id : FieldForWrite(this, m_CoordinateAxesElementIds))
            if (deletedIds.contains(id))
                id = ElementId();
    }

    void CoordinateAxes::ReportParents(IElementParentReporter& reporter) const
    {
        for (const ElementId& id : m_CoordinateAxesElementIds)
            reporter.ReportWeak(id);
    }

    void CoordinateAxes::DrawAxes(const Vector3d& reference)
    {
        if (m_CoordinateAxesElementIds.size() < AxisCount) // also in older documents, which forgot deleted ones
            FieldForWrite(this, m_CoordinateAxesElementIds).resize(AxisCount);
        DrawLocalAxes();
        auto connector = MakeInput<SingleAxisInput>(L"connector", m_LocalCoordinate3d.GetOrigin());
        // Sets the colour as well when it falls back to an axis of the world; otherwise the input
        // record's own colour stays.
        connector.Direction = GetConnectorDirection(reference, connector.AxisColor);
        connector.CylinderHeight = 1000;
        connector.CylinderReverseHeight = 0;
        // A head of size zero isn't built, so the shaft ends exactly where the world arrows begin:
        // from (0, 0, 0) along (1, 0, 0) that is (1000, 0, 0).
        connector.ConeRadius = 0;
        connector.ConeHeight = 0;
        DrawOneAxis<ISingleAxis>(connector, 6);
        DrawWorldAxes(connector.OriginPoint + connector.Direction * connector.CylinderHeight);
    }

    template <class Input>
    Input CoordinateAxes::MakeInput(const wchar_t* name, const Vector3d& origin) const
    {
        Input input;
        input.Document = GetDocument();
        input.ParentId = GetOwnerElementId();
        input.Name = name;
        input.OriginPoint = origin;
        return input;
    }

    template <class Axis, class Input>
    void CoordinateAxes::DrawOneAxis(const Input& input, size_t nAxisNo)
    {
        const ElementId id = m_CoordinateAxesElementIds[nAxisNo];
        // The document is asked first because GizmoObject's Get warns about an id without an
        // element, and an empty slot is normal here.
        if (Axis* const axis = GetDocument()->GetElement(id) ? Axis::Get(GetDocument(), id) : nullptr)
        {
            // UpdateInput changes the fields alone; without RegenGRep the former picture would
            // stay.
            axis->UpdateInput(input);
            axis->RegenGRep();
        }
        else if (const Axis* const created = Axis::Create(input))
            FieldForWrite(this, m_CoordinateAxesElementIds)[nAxisNo] = created->GetElementId();
    }

    void CoordinateAxes::DrawLocalAxes()
    {
        const Vector3d &x = m_LocalCoordinate3d.GetX(), &y = m_LocalCoordinate3d.GetY(), &z = m_LocalCoordinate3d.GetZ();
        const auto drawArrow = [&](size_t number, const wchar_t* name, const Vector3d& direction, const Color& color) {
            auto input = MakeInput<SingleAxisInput>(name, m_LocalCoordinate3d.GetOrigin());
            input.Direction = direction;
            input.AxisColor = color;
            DrawOneAxis<ISingleAxis>(input, number);
        };
        const auto drawRing = [&](size_t number, const wchar_t* name, const Vector3d& from, const Vector3d& to, const Color& color) {
            auto input = MakeInput<SingleArcAxisInput>(name, m_LocalCoordinate3d.GetOrigin());
            input.FirstDirection = from;
            input.SecondDirection = to;
            input.AxisColor = color;
            DrawOneAxis<ISingleArcAxis>(input, number);
        };
        drawArrow(0, L"localZ", z, Color::Blue);
        drawArrow(1, L"localX", x, Color::Red);
        drawArrow(2, L"localY", y, Color::Green);
        drawRing(3, L"arcXY", x, y, Color::Red);
        drawRing(4, L"arcYZ", y, z, Color::Green);
        drawRing(5, L"arcZX", z, x, Color::Blue);
    }

    void CoordinateAxes::DrawWorldAxes(const Vector3d& origin)
    {
        size_t number = 7;
        for (const auto& [name, direction] : {std::pair{L"X", Vector3d::UnitX}, {L"Y", Vector3d::UnitY}, {L"Z", Vector3d::UnitZ}})
        {
            auto input = MakeInput<SingleAxisInput>(name, origin);
            input.Direction = direction;
            input.CylinderHeight = 350;
            input.CylinderReverseHeight = 0;
            input.ConeHeight = 90;
            DrawOneAxis<ISingleAxis>(input, number++);
        }
    }

    // Horizontal: where the frame's Z axis leans, or else along an axis of the world that isn't the reference.
    Vector3d CoordinateAxes::GetConnectorDirection(const Vector3d& reference, Color& color) const
    {
        const Vector3d& z = m_LocalCoordinate3d.GetZ();
        const Vector3d lean = Vector3d(z.GetX(), z.GetY(), 0).Normalize();
        const auto isReference = [&](const Vector3d& direction) { return Vector3dUtils::IsParallel(reference, direction, 10 * Degree); };
        // The lean is dropped when Z is within 1 degree of vertical, or when Z is horizontal and
        // leans within 10 degrees of the reference. With reference Y, Z = (0.6, 0, 0.8) gives (1,
        // 0, 0), but Z = (0, 1, 0) falls through to the red X axis. Z = (0, 0.6, 0.8) still gives
        // (0, 1, 0), as it isn't horizontal.
        if (!Vector3dUtils::IsParallel(z, Vector3d::UnitZ, Degree) && (!Vector3dUtils::IsPerpendicular(z, Vector3d::UnitZ, Degree) || !isReference(lean)))
            return lean;
        color = isReference(Vector3d::UnitY) ? Color::Red : Color::Green;
        return isReference(Vector3d::UnitY) ? Vector3d::UnitX : Vector3d::UnitY;
    }
} // namespace tavo
