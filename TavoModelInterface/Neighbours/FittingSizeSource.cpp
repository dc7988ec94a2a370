/*
 * Finds whose section decides the size at one connector of a fitting and writes it into the joint
 * given. The search starts at the partner there and goes on through directly joined fittings:
 * FindSizeSource and FindSizeSourceBehind call each other until they reach a curve, a device,
 * something linked or a dead end. They share the set of passed elements, which ends rings, and the
 * map of curve joints about to change, which counts before the present connections. Where the
 * search finds nothing, GetSizeSource settles whether the partner or the fitting gives the size.
 */
#include "TavoModelInterface/Neighbours/FittingSizeSource.h"

#include <set>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"

using namespace zund;

namespace tavo
{
    using CurveJoints = FittingSizeSource::CurveJoints;
    using Partners = std::vector<const IConnector*>;

    namespace
    {
        // What decides a size: the end of a curve, a device, or a fitting at which nothing else does.
        struct SizeSource
        {
            std::shared_ptr<const ISectionData> Section;
            bool KeepsSize;
            Vector3d Up; // along the section's height, as it arrives here
        };

        SizeSource GetSourceAt(const IConnector& partner, const IElement& fitting)
        {
            const FittingJoint joint = FittingJoint::To(partner, fitting.GetDocument());
            return {joint.Section, joint.KeepsSize, joint.Up};
        }

        // Whether both always have one size; nothing where they share only their widths or their heights.
        std::optional<bool> HaveOneSize(const IConnector& a, const IConnector& b)
        {
            const OwnerPtr<ISectionData> first = a.GetSectionData();
            const OwnerPtr<ISectionData> second = b.GetSectionData();
            // Different shapes, or a connector without a section, count as nothing shared, so the
            // search skips that connector instead of stopping at it.
            if (!first || !second || first->GetSectionType() != second->GetSectionType())
                return false;
            if (first->GetSectionType() == SectionType::Round)
                return first->GetDiameterOrRadiusBindingParameterUid() == second->GetDiameterOrRadiusBindingParameterUid();
            const bool isWidthShared = first->GetWidthBindingParameterUid() == second->GetWidthBindingParameterUid();
            const bool isHeightShared = first->GetHeightBindingParameterUid() == second->GetHeightBindingParameterUid();
            // Both parameters shared gives true and neither gives false. With just one, say a
            // common height but separate widths, the answer is empty, and FindSizeSourceBehind
            // stops there.
            return isWidthShared == isHeightShared ? std::optional(isWidthShared) : std::nullopt;
        }

        // Declared ahead because it and FindSizeSourceBehind call each other. The set must already
        // hold an element, as its first one is dereferenced for its document.
        std::optional<SizeSource> FindSizeSource(const IConnector* partner, std::set<const IElement*>& passed, const CurveJoints& curves);

        // Behind the fitting's other connectors that have the size of this one. As among the joints of one fitting, devices come first, then
        // the greatest.
        std::optional<SizeSource> FindSizeSourceBehind(const IMepFitting& fitting, size_t id, const Partners& partners, std::set<const IElement*>& passed,
                                                       const CurveJoints& curves)
        {
            const IConnector& connector = *ConnectorUtils::GetConnector(fitting, id);
            const Coordinate3d frame = connector.GetCoordinate();
            // Pairs compare their first part first: a source of area 0.02 that keeps its size goes
            // before one of 0.5 that doesn't.
            const auto getOrder = [](const SizeSource& source) { return std::pair(source.KeepsSize, source.Section ? source.Section->GetArea() : 0); };
            std::optional<SizeSource> best;
            for (size_t i = 0; i < partners.size(); ++i)
            {
                const IConnector* const other = i != id ? ConnectorUtils::GetConnector(fitting, i) : nullptr;
                const auto curve = curves.find(other);
                const bool isWaiting = other && FittingSizeSource::IsWaiting(*other);
                // An entry in the map overrules the present connection: an empty one means that
                // the curve won't end here any more, so the connector counts as free even while a
                // partner is still joined.
                const bool isJoined = other && (curve == curves.end() ? partners[i] || isWaiting : curve->second.has_value());
                const std::optional<bool> isShared = isJoined ? HaveOneSize(connector, *other) : false;
                // With only one dimension shared, no source behind could give the whole section,
                // so the connector's present one decides at once, whatever was found before.
                // Unjoined connectors hold false here, not empty, and are just skipped.
                if (!isShared)
                    return SizeSource{connector.GetSectionData(), false, frame.GetY()};
                // For a waiting connector its own present section stands in for the partner that
                // can't be asked, and it keeps its size like a device.
                const std::optional<SizeSource> source = !*isShared              ? std::nullopt
                                                         : isWaiting             ? SizeSource{other->GetSectionData(), true, other->GetCoordinate().GetY()}
                                                         : curve == curves.end() ? FindSizeSource(partners[i], passed, curves)
                                                                                 : SizeSource{curve->second->Section, false, curve->second->SectionUp};
                // On equal order the earlier connector's source stays.
                if (!source || (best && getOrder(*best) >= getOrder(*source)))
                    continue;
                best = source;
                // Carries the direction over from the other connector to this one: if the height
                // arrives more than 60 degrees off the other's Y axis (cosine below 0.5), it lies
                // along the width there, and so along X here.
                best->Up = std::abs(source->Up.Dot(other->GetCoordinate().GetY())) < 0.5 ? frame.GetX() : frame.GetY();
            }
            return best;
        }

        std::optional<SizeSource> FindSizeSource(const IConnector* partner, std::set<const IElement*>& passed, const CurveJoints& curves)
        {
            const IMepFitting* const fitting = ConnectorUtils::GetFitting(partner);
            if (!partner || FittingPartTypeUtils::IsCapFitting(fitting))
                return std::nullopt;
            if (!fitting || ConnectorUtils::IsLinked(*partner))
                return GetSourceAt(*partner, **passed.begin());
            // A fitting that was passed before adds nothing new; without this a ring of fittings
            // would recurse without end.
            if (!passed.insert(partner->GetOwnerElement()).second)
                return std::nullopt;
            if (!FittingPartTypeUtils::IsTransitionFitting(fitting))
                return FindSizeSourceBehind(*fitting, static_cast<size_t>(partner->GetConnectorId()), ConnectorUtils::GetPartners(*fitting), passed, curves);
            // The two ends of a transition have ids 0 and 1, so 1 - id is the opposite one.
            const IConnector* const far = ConnectorUtils::GetConnector(*fitting, 1 - partner->GetConnectorId());
            std::optional<SizeSource> source = FindSizeSource(far ? far->GetConnectedConnector() : nullptr, passed, curves);
            // The transition in between can take up a difference in size, so even a device behind
            // it no longer insists on its own.
            if (source)
                source->KeepsSize = false;
            return source;
        }

        // Whose section the fitting takes over at this partner; nothing where the partner takes its own from the fitting.
        std::optional<SizeSource> GetSizeSource(const IMepFitting& fitting, size_t id, const Partners& partners, const CurveJoints& curves)
        {
            const IConnector* const partner = partners[id];
            // A transition suits each end to its direct partner, so nothing is searched behind it.
            if (!partner || FittingPartTypeUtils::IsTransitionFitting(&fitting))
                return partner ? std::optional(GetSourceAt(*partner, *fitting.GetOwnerElement())) : std::nullopt;
            std::set<const IElement*> passed{fitting.GetOwnerElement()};
            std::optional<SizeSource> source = FindSizeSource(partner, passed, curves);
            // A transition or cap with no source behind it follows the fitting, so the empty
            // result is final.
            if (source || FittingPartTypeUtils::IsTransitionOrCapFitting(ConnectorUtils::GetFitting(partner)))
                return source;
            // The first search has filled the set; left as it is, it would block fittings that
            // this second one has to go through.
            passed = {fitting.GetOwnerElement()};
            // If something behind the fitting's other connectors decides, the result stays empty
            // and the partner follows. Otherwise nobody decides, and the partner's present size is
            // taken, without insisting on it.
            if (!FindSizeSourceBehind(fitting, id, partners, passed, curves))
            {
                source = GetSourceAt(*partner, *fitting.GetOwnerElement());
                source->KeepsSize = false;
            }
            return source;
        }
    } // namespace

    void FittingSizeSource::SetSection(FittingJoint& joint, const IMepFitting& fitting, size_t id, const Partners& partners, const CurveJoints& curves)
    {
        const std::optional<SizeSource> source = GetSizeSource(fitting, id, partners, curves);
        joint.Section = source ? source->Section : nullptr;
        // Without a source the joint's own direction is kept, so that SectionUp is set in either
        // case.
        joint.SectionUp = source ? source->Up : joint.Up;
        joint.KeepsSize = source && source->KeepsSize;
    }

    bool FittingSizeSource::IsWaiting(const IConnector& connector)
    {
        return !connector.GetConnectedConnector() && connector.IsConnectedViaElementJoin();
    }

    FittingJoint FittingSizeSource::GetOwnJoint(const IMepFitting& fitting, size_t id, const CurveJoints& curves)
    {
        // Starts from the fitting's own connector as it stands and uses its present partners, with
        // the curves given overruling them.
        FittingJoint joint = FittingJoint::Of(*ConnectorUtils::GetConnector(fitting, id));
        SetSection(joint, fitting, id, ConnectorUtils::GetPartners(fitting), curves);
        return joint;
    }
} // namespace tavo
