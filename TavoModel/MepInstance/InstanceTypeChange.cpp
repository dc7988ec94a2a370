// Which types an instance can get: those with its connectors, and while a fitting joins something, those of its shape that join the same.
#include <algorithm>

#include "TavoModel/MepInstance/HiddenFitting.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/Neighbours/FittingGeometry.h"
#include "TavoModelInterface/Neighbours/FittingSizes.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/TypeChange.h"

using namespace zund;

namespace tavo
{
    using Connectors = std::vector<const IConnector*>;

    namespace
    {
        // Asks the same questions of both fittings and wants the same answers: an elbow and a tee
        // already differ at the first. Two fittings that are none of these shapes count as alike.
        bool HaveOneShape(const IMepFitting& first, const IMepFitting& second)
        {
            using Utils = FittingPartTypeUtils;
            using IsOfShape = bool (*)(const IMepFitting*);
            constexpr IsOfShape shapes[] = {Utils::IsElbowFitting,      Utils::IsTeeFitting,   Utils::IsTapFitting, Utils::IsCrossFitting,
                                            Utils::IsTransitionFitting, Utils::IsUnionFitting, Utils::IsCapFitting};
            return std::ranges::all_of(shapes, [&](IsOfShape isOfShape) { return isOfShape(&first) == isOfShape(&second); });
        }

        // Brings one that joins nothing to where the other stands, in its sizes.
        void PutInPlaceOf(const IMepFitting& fitting, IMepFitting& other)
        {
            // The left matrix is applied first: it takes the other fitting out of its present
            // place into its own frame, and the right one then takes it to where the fitting
            // stands.
            IElementPosition& position = *other.GetElement()->GetElementPosition();
            const Matrix4d place = fitting.GetElement()->GetElementPosition()->ComputeLocalToWorldCoordinateSystemTransformMatrix();
            Coordinate3d present;
            present.Transform(position.ComputeLocalToWorldCoordinateSystemTransformMatrix());
            position.Transform(present.GetLocalMatrix() * place);

            // The joints of the fitting that stays are the target twice: for the sizes written
            // below and for the last motion.
            const FittingJoints joints = FittingJoint::OfAll(fitting);
            FittingSizes::For(fitting, {}).WriteTo(other); // mirrored as it is
            FittingSizes::For(other, joints).WriteTo(other);
            other.Regenerate();
            // This must come after Regenerate, since the joints of the other fitting are read anew
            // here and have to show the sizes just written. Without a motion it stays at the
            // fitting's place.
            if (const std::optional<Matrix4d> motion = FittingGeometry::GetMotion(other.GetFittingPartType(), FittingJoint::OfAll(other), joints))
                position.Transform(*motion);
        }

        // Compares section and direction, the latter within the largest joint angle. Positions are
        // not compared, as PutInPlaceOf has already dealt with them.
        bool JoinsTheSame(const IConnector& connector, const IConnector& other)
        {
            return TavoFittingUtils::DoSectionsFit(connector, other) &&
                   Vector3dUtils::GetAngle(connector.GetCoordinate().GetZ(), other.GetCoordinate().GetZ()) <= TavoConstants::MaxJointAngle;
        }

        // Changes the other fitting, so it may be called with a trial one only. The checks go from
        // cheap to costly, and the trial is moved and resized just when the earlier ones leave the
        // answer open.
        bool CanTakePlaceOf(const IMepFitting& fitting, IMepFitting& other)
        {
            const Connectors connectors = ConnectorUtils::GetAllConnectors(fitting.GetElement());
            const Connectors others = ConnectorUtils::GetAllConnectors(std::as_const(other).GetElement());
            // Connectors are paired by their order, so a different count, a different domain at
            // one place or a null connector refuses the type. The loop below relies on this when
            // it uses one index for both lists.
            if (!std::ranges::equal(connectors, others, [](const IConnector* first, const IConnector* second) {
                    return first && second && first->GetConnectorDomain() == second->GetConnectorDomain();
                }))
                return false;
            // With nothing joined there is no joint to keep, so matching domains are enough.
            if (!ConnectorUtils::HasConnectedConnector(fitting.GetElement()))
                return true;
            if (!HaveOneShape(fitting, other))
                return false;
            PutInPlaceOf(fitting, other);
            // Free connectors may end up different; those that are joined must still fit.
            for (size_t i = 0; i < connectors.size(); ++i)
                if (connectors[i]->IsConnected() && !JoinsTheSame(*connectors[i], *others[i]))
                    return false;
            return true;
        }

        // Connectors are matched by connection data id and domain, not by order as for fittings.
        // The other may have more of them: ids 1 and 2 are found among 1, 2 and 3, but not the
        // other way round.
        bool HasConnectorsOf(const IElement& device, const IElement& other)
        {
            const Connectors others = ConnectorUtils::GetAllConnectors(&other);
            return std::ranges::all_of(ConnectorUtils::GetAllConnectors(&device), [&](const IConnector* connector) {
                return connector && std::ranges::any_of(others, [&](const IConnector* candidate) {
                           return candidate && candidate->GetConnectionDataId() == connector->GetConnectionDataId() &&
                                  candidate->GetConnectorDomain() == connector->GetConnectorDomain();
                       });
            });
        }

        const class InstanceTypeChange final : public TypeChangeHandler
        {
            bool CanHaveType(const IElement& element, const IElement& type) const override
            {
                // Elements that are neither fitting nor device, and those without connectors, have
                // nothing to lose by a change and can take any type.
                const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(&element);
                if ((!fitting && !TavoAndZundElementConverter::ToMepDevice(&element)) || ConnectorUtils::GetAllConnectors(&element).empty())
                    return true;
                // A type has no connectors to compare by itself here, so a hidden instance of it
                // is made in the type's document and examined.
                IDocument* const document = type.GetDocument();
                IElement* const trial = document->GetElement(HiddenFitting::Create(document, type.GetElementId()));
                if (!trial)
                    return false;
                IMepFitting* const other = TavoAndZundElementConverter::ToMepFitting(trial);
                const bool isPossible = fitting ? other && CanTakePlaceOf(*fitting, *other) : HasConnectorsOf(element, *trial);
                // Runs whether the type fits or not, so that no trial stays behind in the
                // document. The answer is worked out before, because it reads the trial.
                document->DeleteElement(trial->GetElementId());
                return isPossible;
            }

            // Instances are called as their type until somebody gives them another name.
            void FollowType(IElement& element, const IElement& formerType) const override
            {
                // Expects the element to have its new type already. An instance named "A" after
                // its former type "A" becomes "B" with the new type "B", while one renamed "Pump
                // 3" keeps its name.
                IElementBasicInformation& information = *element.GetBasicInformation();
                if (TavoAndZundElementConverter::ToMepInstance(&element) && information.GetName() == formerType.GetBasicInformation()->GetName())
                    information.SetName(information.GetTypeElement()->GetBasicInformation()->GetName());
            }
        } s_TypeChange;
    } // namespace
} // namespace tavo
