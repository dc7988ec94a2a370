/*
 * Describes connectors as joints, seen either from the partner or from the fitting itself. Both
 * views point away from the fitting, so that they can be compared and brought onto each other
 * directly. Lists of joints keep the connector ids as indices, with empty entries where nothing is
 * joined. Sizes are compared with regard to how the sections lie.
 */
#include "TavoModelInterface/Neighbours/FittingJoint.h"

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // Whether the partner keeps its place, and the fitting has to come to it.
        bool KeepsItsPlace(const IConnector& partner)
        {
            // Curves, transitions and caps give way to the fitting; whatever else it is joined to
            // makes it come.
            return !Converter::ToMepCurve(partner.GetOwnerElement()) &&
                   !FittingPartTypeUtils::IsTransitionOrCapFitting(Converter::ToMepFitting(partner.GetOwnerElement()));
        }

        FittingJoint MakeJoint(const IConnector& connector, const Coordinate3d& frame)
        {
            FittingJoint joint{frame.GetOrigin(), frame.GetZ(), frame.GetY()};
            joint.Section = connector.GetSectionData();
            joint.SectionUp = joint.Up;
            // Without a section there is no height to go by, so it counts as round.
            joint.IsRound = !joint.Section || joint.Section->GetSectionType() == SectionType::Round;
            joint.IsOfTray = connector.GetConnectorDomain() == ConnectorDomain::CableTray;
            return joint;
        }
    } // namespace

    FittingJoint FittingJoint::To(const IConnector& partner, const IDocument* project)
    {
        // Without a project, no partner is taken for a linked one, and its coordinates are used as
        // they are.
        const bool isLinked = project && partner.GetOwnerElement()->GetDocument() != project;
        FittingJoint joint = MakeJoint(partner, isLinked ? ConnectorUtils::GetCoordinateIn(*project, partner) : partner.GetCoordinate());
        // The partner's connector points out of the partner, towards the fitting. Reversed, it
        // agrees with what Of gives for the fitting's own connector.
        joint.Away = -joint.Away;
        joint.IsLoose = !isLinked && FittingPartTypeUtils::IsTransitionFitting(Converter::ToMepFitting(partner.GetOwnerElement()));
        joint.IsFixed = isLinked || KeepsItsPlace(partner);
        joint.KeepsSize = isLinked || Converter::ToMepDevice(partner.GetOwnerElement()); // only at its own curves a fitting can get a transition
        return joint;
    }

    FittingJoint FittingJoint::Of(const IConnector& connector)
    {
        FittingJoint joint = MakeJoint(connector, connector.GetCoordinate());
        const IConnector* const partner = connector.GetConnectedConnector();
        // Looseness and fixedness stay false here: they say something about a partner, and this
        // joint describes the fitting's own side.
        joint.KeepsSize = partner && (ConnectorUtils::IsLinked(*partner) || Converter::ToMepDevice(partner->GetOwnerElement()));
        return joint;
    }

    FittingJoints FittingJoint::OfAll(const IMepInstance& instance)
    {
        FittingJoints joints;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(instance.GetOwnerElement()))
            joints.push_back(connector ? std::optional(Of(*connector)) : std::nullopt);
        return joints;
    }

    FittingJoints FittingJoint::OfJoined(const IMepInstance& instance, const FittingJoints& joints)
    {
        // As long as the given joints, so that equal indices mean the same connector. An entry is
        // filled only where both sides exist.
        FittingJoints own(joints.size());
        for (size_t i = 0; i < joints.size(); ++i)
            if (const IConnector* const connector = joints[i] ? ConnectorUtils::GetConnector(instance, i) : nullptr)
                own[i] = Of(*connector);
        return own;
    }

    bool FittingJoint::IsAcross(const FittingJoint& other) const
    {
        // Heights more than 60 and less than 120 degrees apart count as across. The sign doesn't
        // matter, as a section upside down has the same size.
        return std::abs(SectionUp.Dot(other.SectionUp)) < 0.5;
    }

    bool FittingJoint::HasSizeOf(const FittingJoint& other) const
    {
        if (!Section || !other.Section)
            return false;
        const SectionType type = Section->GetSectionType();
        if (type == SectionType::Round || !IsAcross(other))
            return Section->IsEqual(other.Section.get());
        // Width and height change roles: 400 x 200 has the size of 200 x 400 when one lies a
        // quarter turn from the other.
        return type == other.Section->GetSectionType() && MathUtils::IsEqual(Section->GetWidth(), other.Section->GetHeight(), Constants::DOUBLE_EPS) &&
               MathUtils::IsEqual(Section->GetHeight(), other.Section->GetWidth(), Constants::DOUBLE_EPS);
    }
} // namespace tavo
