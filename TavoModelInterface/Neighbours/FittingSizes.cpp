/*
 * Works out from the joints that a fitting is to meet which sections, angles, offset and mirroring
 * it needs, and writes these to an instance. For() only reads: it compares the fitting's own
 * joints with the targets and gathers the values, and WriteTo() applies them later. The order of
 * the sections matters, because connectors can share a parameter and the last value written wins.
 * Mirroring is settled before the offset, whose sideways sign depends on it.
 */
#include "TavoModelInterface/Neighbours/FittingSizes.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/Neighbours/FittingGeometry.h"
#include "TavoModelInterface/Neighbours/FittingSizeSource.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoConstants.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        OwnerPtr<IParameter> GetMirrorSign(const IMepInstance& instance)
        {
            return instance.GetElement()->GetElementParameters()->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
        }

        bool StandsMirrored(const IMepInstance& instance)
        {
            // An instance without a valid sign parameter counts as not mirrored.
            const OwnerPtr<IParameter> sign = GetMirrorSign(instance);
            return IParameter::IsValidParameter(sign) && sign->GetValueAsBool();
        }

        void Mirror(IMepInstance& instance)
        {
            const OwnerPtr<IParameter> sign = GetMirrorSign(instance);
            // Flips the present state, so callers have to check first whether a change is needed.
            // The parameter is handed back to the element only if it took the new value.
            if (IParameter::IsValidParameter(sign) && sign->SetValueAsBool(!sign->GetValueAsBool()))
                instance.GetElement()->GetElementParameters()->SetParameter(sign.get());
        }

        // A flat fitting of cable trays opens to where they open: where it would come to lie upside down, it is mirrored. What else it is joined to may
        // still have to be mirrored itself.
        bool LiesUpsideDown(FittingPartType partType, const FittingJoints& own, const FittingJoints& targets)
        {
            // A tray that isn't fixed is preferred as the measure, and a fixed one serves only
            // when there is no other.
            auto tray = std::ranges::find_if(targets, [](const auto& target) { return target && target->IsOfTray && !target->IsFixed; });
            if (tray == targets.end())
                tray = std::ranges::find_if(targets, [](const auto& target) { return target && target->IsOfTray; });
            // Without a tray this index lies past the end; the check below returns before it is
            // used.
            const auto index = static_cast<size_t>(tray - targets.begin());
            const std::optional<Coordinate3d> from = FittingGeometry::GetFamilyFrame(partType, own);
            const std::optional<Coordinate3d> to = FittingGeometry::GetFamilyFrame(partType, targets);
            if (tray == targets.end() || !own[index] || !from || !to)
                return false;
            const Vector3d up = from->GetLocalVector(own[index]->Up);
            // The first test lets only flat fittings through, where the tray opens along the
            // frame's Z axis; those that lead up or down have it in the plane of the bend. If Z is
            // the opening side, the target frame's Z points down and the target's Up points up,
            // the product is -1 and the fitting would lie upside down.
            return std::abs(up.GetZ()) > 0.5 && to->GetWorldVector(up).Dot(targets[index]->Up) < 0;
        }

        // What the height of a connector's section lies along when the fitting stands where it is to: in bent fittings the width lies in
        // the plane of the bend, but for those of cable trays that lead up or down; a tap's main section shows its height to the branch.
        // Nothing where that isn't known yet.
        std::optional<Vector3d> GetHeightAxis(FittingPartType partType, size_t index, const FittingJoints& own, const FittingJoints& targets)
        {
            // Each of a tap's two connectors takes the direction of the other one, so both targets
            // have to be known for both axes.
            if (FittingPartTypeUtils::IsTapFitting(partType))
                return targets.size() == 2 && targets[1 - index] ? std::optional(targets[1 - index]->Away) : std::nullopt;
            const std::optional<Coordinate3d> frame = FittingGeometry::GetFamilyFrame(partType, targets);
            const bool isBent = FittingPartTypeUtils::IsElbowFitting(partType) || FittingPartTypeUtils::IsTeeOrCrossFitting(partType);
            if (!frame)
                return std::nullopt;
            // For trays the axis is read from the fitting as it stands and carried over into the
            // target frame, which covers flat bends and those that lead up or down alike. It needs
            // the own joint at this index, which GetSections checks beforehand.
            if (const std::optional<Coordinate3d> from = targets[index]->IsOfTray ? FittingGeometry::GetFamilyFrame(partType, own) : std::nullopt)
                return frame->GetWorldVector(from->GetLocalVector(own[index]->Up));
            return isBent ? frame->GetZ() : frame->GetY();
        }

        // Whether the section's width lies nearer to the axis than its height.
        bool IsTurned(const FittingJoint& joint, const Vector3d& heightAxis)
        {
            // The cross product gives the direction of the width. With SectionUp (0,1,0), Away
            // (1,0,0) and the axis (0,0,1), the height gives 0 and the width 1, so the section is
            // turned. On a tie it isn't.
            return std::abs(joint.SectionUp.Dot(heightAxis)) < std::abs(joint.SectionUp.Cross(joint.Away).Dot(heightAxis));
        }

        // Written last, they stay as they are.
        void AddHeldSections(const IMepFitting& fitting, std::vector<FittingSizes::Section>& sections)
        {
            // Connectors that wait for a linked document get their present size written again;
            // otherwise a parameter they share would keep what another connector wrote.
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(fitting.GetOwnerElement()))
                if (const OwnerPtr<ISectionData> section = connector && FittingSizeSource::IsWaiting(*connector) ? connector->GetSectionData() : nullptr)
                {
                    const SectionType type = section->GetSectionType();
                    // For round sections the width carries the diameter, as Section::WriteTo
                    // expects, and the height isn't used.
                    const double width = type == SectionType::Round ? section->GetDiameter() : section->GetWidth();
                    sections.push_back({connector->GetConnectorId(), type, width, section->GetHeight()});
                }
        }

        std::vector<FittingSizes::Section> GetSections(const IMepFitting& fitting, const FittingJoints& own, const FittingJoints& joints)
        {
            struct Size
            {
                FittingSizes::Section Section;
                double Area;
                int Rank;
            };
            const FittingPartType partType = fitting.GetFittingPartType();
            std::vector<Size> sizes;
            for (size_t i = 0; i < joints.size(); ++i)
            {
                // A joint without a section gets no entry, so the connector keeps its size unless
                // it shares a parameter with another.
                const ISectionData* const section = joints[i] && own[i] ? joints[i]->Section.get() : nullptr;
                if (!section)
                    continue;
                const auto id = static_cast<int32_t>(i);
                FittingSizes::Section size{id, section->GetSectionType(), section->GetWidth(), section->GetHeight()};
                // A turned section swaps its sides: a curve of 400 by 200 that arrives on its side
                // is written as width 200 and height 400. If the axis isn't known yet, the
                // connector's present Up serves instead.
                if (size.Type == SectionType::Round)
                    size = {id, size.Type, section->GetDiameter(), 0};
                else if (IsTurned(*joints[i], GetHeightAxis(partType, i, own, joints).value_or(own[i]->Up)))
                    std::swap(size.Width, size.Height);
                const bool isBranchOfTap = FittingPartTypeUtils::IsTapFitting(partType) && i == 1;
                // A higher rank is written later and so prevails: the branch of a tap over
                // everything, then what keeps its size, then the rest.
                sizes.push_back({size, section->GetArea(), isBranchOfTap ? 2 : joints[i]->KeepsSize ? 1 : 0});
            }
            // Two connectors may be bound to one parameter: the last value written is the one that both get.
            const bool isGreatestFirst = InternalTavoElementUtils::IsUseSmallFitting(&fitting);
            // Within a rank, areas of 0.02 and 0.06 are written in this order, so that the greater
            // one stays; where small fittings are wanted, the order is reversed and 0.02 stays.
            // Equal ones keep the order of their connectors, so the higher id wins.
            std::ranges::stable_sort(sizes, [&](const Size& a, const Size& b) {
                if (a.Rank != b.Rank)
                    return a.Rank < b.Rank;
                return isGreatestFirst ? a.Area > b.Area : a.Area < b.Area;
            });
            std::vector<FittingSizes::Section> sections;
            for (const Size& size : sizes)
                sections.push_back(size.Section);
            AddHeldSections(fitting, sections);
            return sections;
        }

        bool Has(const FittingJoints& joints, size_t index)
        {
            // Also false for an index past the end, so that a tee can be asked for a fourth joint.
            return index < joints.size() && joints[index].has_value();
        }

        std::map<int32_t, double> GetAngles(FittingPartType partType, const FittingJoints& joints)
        {
            // The first direction is reversed so that a straight run gives 0: with Away (-1,0,0)
            // and (0,1,0) the angle is a quarter turn. It is kept under connector 0 alone.
            if (FittingPartTypeUtils::IsElbowFitting(partType) && Has(joints, 0) && Has(joints, 1))
                return {{0, Vector3dUtils::GetAngle(-joints[0]->Away, joints[1]->Away)}};
            std::map<int32_t, double> angles;
            const bool hasBranches = FittingPartTypeUtils::IsTeeOrCrossFitting(partType);
            // Branches are measured against the direction of the run; if that can't be determined,
            // no angles are written and the present ones stay.
            if (const std::optional<FittingJoint> run = hasBranches ? FittingGeometry::GetRun(joints) : std::nullopt)
                for (const size_t branch : {2, 3})
                    if (Has(joints, branch))
                        angles[static_cast<int32_t>(branch)] = Vector3dUtils::GetAngle(run->Away, joints[branch]->Away);
            return angles;
        }

        std::optional<std::pair<double, double>> GetOffset(FittingPartType partType, const FittingJoints& joints, bool isMirrored)
        {
            // An empty result leaves the present offset alone, unlike the zero offset set below,
            // which makes the transition straight.
            if (!FittingPartTypeUtils::IsTransitionFitting(partType) || !Has(joints, 0) || !Has(joints, 1) ||
                !Vector3dUtils::IsParallel(joints[0]->Away, joints[1]->Away, TavoConstants::MaxJointAngle)) // it is to turn first
                return std::nullopt;
            const Vector3d x = -joints[0]->Away;
            // Only the part across the axis counts: with x (1,0,0) and a way of (500,30,40)
            // between the ends, (0,30,40) is left.
            Vector3d aside = FittingGeometry::GetSquarePart(joints[1]->Point - joints[0]->Point, x);
            // Between ends that slope against each other it stays straight, and for what nobody sees: its curve comes to it.
            if (!Vector3dUtils::IsParallel(x, joints[1]->Away, TavoConstants::MaxUnseenTurn) || aside.GetLength() <= TavoConstants::MaxUnseenOffset)
                aside = {};
            const Vector3d& up = FittingGeometry::GetSharedUp(*joints[0], *joints[1]);
            // First the offset along the height, then the one sideways. For the example above,
            // with up (0,0,1), this gives 40 and -30, or 40 and 30 when mirrored, since mirroring
            // reverses the sideways axis.
            return std::pair(aside.Dot(up), aside.Dot(isMirrored ? up.Cross(x) : x.Cross(up)));
        }
    } // namespace

    FittingSizes FittingSizes::For(const IMepFitting& fitting, const FittingJoints& joints)
    {
        const FittingPartType partType = fitting.GetFittingPartType();
        const FittingJoints own = FittingJoint::OfJoined(fitting, joints);
        FittingSizes sizes;
        // Lying upside down reverses the present state: a fitting that already stands mirrored and
        // would lie wrong is turned back to unmirrored.
        sizes.IsMirrored = StandsMirrored(fitting) != LiesUpsideDown(partType, own, joints);
        sizes.Sections = GetSections(fitting, own, joints);
        sizes.Angles = GetAngles(partType, joints);
        sizes.Offset = GetOffset(partType, joints, sizes.IsMirrored);
        return sizes;
    }

    void FittingSizes::Section::WriteTo(IConnector& connector) const
    {
        // Width holds the diameter here, while the connector's parameter is set by the radius.
        if (Type == SectionType::Round)
            ConnectorUtils::ModifyConnectorRadiusBindingParameter(&connector, Width / 2);
        else
            ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(&connector, Width, Height);
    }

    void FittingSizes::WriteTo(IMepInstance& instance) const
    {
        // Mirrors only on a difference, so that writing the same sizes again doesn't flip the
        // instance back.
        if (StandsMirrored(instance) != IsMirrored)
            Mirror(instance);
        // Has to keep the order of the list, as later sections overwrite earlier ones in shared
        // parameters. Ids that the instance has no connector for are skipped.
        for (const Section& section : Sections)
            if (IConnector* const connector = ConnectorUtils::GetConnector(instance, section.ConnectorId))
                section.WriteTo(*connector);
        for (const auto& [id, angle] : Angles)
            if (IConnector* const connector = ConnectorUtils::GetConnector(instance, id))
                InternalTavoElementUtils::ModifyConnectorAngleBindingParameter(connector, angle);
        // The offset belongs to the second end, connector 1, as GetOffset measures it from
        // connector 0.
        if (IConnector* const connector = Offset ? ConnectorUtils::GetConnector(instance, 1) : nullptr)
            InternalTavoElementUtils::SetFittingConnectorOffset(connector, Offset->first, Offset->second);
    }
} // namespace tavo
