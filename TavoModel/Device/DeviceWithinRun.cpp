/*
 * Finds the curves that a device within a run joins, picks the one that governs it, and works out
 * the device's sideways move and size from that curve. GetCurves collects the candidates and
 * FindLarger chooses among them; its result feeds GetMoveOntoAxis and GetSize. Nothing is changed
 * here, callers apply the results.
 */
#include "TavoModel/Device/DeviceWithinRun.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        double GetSizeToCompare(const ISectionData& section)
        {
            // A diameter for round sections, an area for the rest: 200 for a round 200, 80000 for
            // 400 by 200. The two must not be compared with each other, which FindLarger sees to.
            return section.GetSectionType() == SectionType::Round ? section.GetDiameter() : section.GetWidth() * section.GetHeight();
        }

        bool IsComparable(const ISectionData& section)
        {
            return section.GetSectionType() == SectionType::Round || section.GetSectionType() == SectionType::Rectangular;
        }
    } // namespace

    std::vector<DeviceWithinRun::Curve> DeviceWithinRun::GetCurves(const IMepDevice& device)
    {
        std::vector<Curve> curves;
        // The empty list makes FindLarger return none, so callers leave devices of other part
        // types as they are.
        if (device.GetDevicePartType() != PartType)
            return curves;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(device.GetOwnerElement()))
        {
            if (!connector || connector->GetConnectorDomain() == ConnectorDomain::Electrical || !connector->IsConnected())
                continue;
            const IConnector* const partner = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
            const std::optional<ConnectorUtils::Anchor> anchor = ConnectorUtils::GetAnchor(*connector);
            // A linked partner counts only if it has an anchor, whose place then replaces the
            // end's point below.
            if (!partner || (ConnectorUtils::IsLinked(*partner) && !anchor) || !TavoAndZundElementConverter::ToMepCurve(partner->GetOwnerElement()))
                continue;
            curves.push_back({partner->GetOwnerElement()->GetElementId(), connector, FittingJoint::To(*partner, device.GetOwnerElement()->GetDocument())});
            if (anchor)
                curves.back().End.Point = anchor->Place;
        }
        return curves;
    }

    std::optional<DeviceWithinRun::Curve> DeviceWithinRun::FindLarger(std::vector<Curve> curves)
    {
        // Must come first: the comparisons below dereference Section without a check.
        std::erase_if(curves, [](const Curve& curve) { return !curve.End.Section; });
        if (curves.size() < 2)
            return std::nullopt;
        // Makes the choice among equal curves depend on their ids and not on the order of the
        // connectors.
        std::ranges::stable_sort(curves, {}, &Curve::Id);
        const Curve* larger = &curves.front();
        // True if b should replace a. Equal sizes count as before, so of two curves of 200 the
        // later one wins; 300 followed by 200 stays at 300. A curve that keeps its size beats one
        // that doesn't, whatever their sizes.
        const auto isBefore = [](const Curve& a, const Curve& b) {
            return a.End.KeepsSize != b.End.KeepsSize
                       ? b.End.KeepsSize // of a linked document: no transition can come between
                       : !MathUtils::IsGreaterThan(GetSizeToCompare(*a.End.Section), GetSizeToCompare(*b.End.Section), Constants::DOUBLE_EPS);
        };
        for (const Curve& curve : curves)
        {
            // The first curve is also compared with itself, which checks its own shape. One curve
            // of another shape means no result at all.
            if (!IsComparable(*curve.End.Section) || curve.End.Section->GetSectionType() != larger->End.Section->GetSectionType())
            {
                Warn(L"Illegal section types!");
                return std::nullopt;
            }
            if (isBefore(*larger, curve))
                larger = &curve;
        }
        return *larger;
    }

    Vector3d DeviceWithinRun::GetMoveOntoAxis(const Vector3d& connector, const FittingJoint& end)
    {
        const Vector3d aside = connector - end.Point;
        // Takes away the part of the offset across the axis and leaves the part along it: with the
        // end at the origin, Away (1, 0, 0) and the connector at (5, 2, 0), the move is (0, -2,
        // 0).
        return TavoMathUtils::GetProjectVector(aside, end.Away) - aside;
    }

    bool DeviceWithinRun::TakesSizeOfRun(const IMepDevice& device)
    {
        const IElement* const type = device.GetOwnerElement()->GetBasicInformation()->GetTypeElement();
        // The type is recognised by its literal name, so renaming it ends the sizing.
        return device.GetDevicePartType() == PartType && type && type->GetBasicInformation()->GetName() == L"标准" &&
               DeviceUtils::IsAccessoryOrValve(device.GetCategoryUid());
    }

    FittingSizes::Section DeviceWithinRun::GetSize(const IMepDevice& device, const Curve& larger)
    {
        // The curve must have a section, as those from FindLarger do.
        const ISectionData& section = *larger.End.Section;
        if (section.GetSectionType() == SectionType::Round)
            return {0, SectionType::Round, section.GetDiameter(), 0};
        const IConnector* const main = device.GetConnectorManager()->GetConnectorById(0);
        const bool isTurned = main && FittingJoint::Of(*main).IsAcross(larger.End);
        // Width and height swap if the device is turned across the run: for a duct 400 wide and
        // 200 high, such a device gets 200 by 400.
        return {0, section.GetSectionType(), isTurned ? section.GetHeight() : section.GetWidth(), isTurned ? section.GetWidth() : section.GetHeight()};
    }
} // namespace tavo
