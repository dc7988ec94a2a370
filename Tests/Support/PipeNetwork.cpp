#include "Support/PipeNetwork.h"

#include <sstream>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    PipeNetwork::PipeNetwork()
    {
        Change([&] {
            FittingTypes = host::LoadPipeFittingFamilies(*this);
            RoutingPreferenceManagerInput preferences;
            // The segment rule is listed again beside the fitting rules, so that the map given to
            // SetRules is complete in itself.
            preferences.Rules[RoutingPreferenceRuleGroupType::Segments] = {{1000, 0, SegmentId}};
            host::AddPipeFittingRules(FittingTypes, preferences);
            TavoAndZundElementConverter::ToPipeType((*this)->GetElement(PipeTypeId))->GetRoutingPreferenceManager()->SetRules(preferences.Rules);
        });
    }

    IPipeFitting* PipeNetwork::AddFitting(FittingPartType shape, const Vector3d& point)
    {
        PipeFittingInput input;
        input.Document = *this;
        // The constructor fills FittingTypes, so the shape must be one that was loaded there.
        input.InstanceTypeId = FittingTypes.at(shape);
        input.AssociatedPlaneId = LevelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_PIPE_FITTING;
        input.Position = point;
        IPipeFitting* fitting = nullptr;
        Change([&] { fitting = IPipeFitting::Create(input); });
        return fitting;
    }

    IMepFitting* PipeNetwork::GetFitting(const ElementId& id) const
    {
        return TavoAndZundElementConverter::ToMepFitting((*this)->GetElement(id));
    }

    std::vector<IMepFitting*> PipeNetwork::GetFittings() const
    {
        std::vector<IMepFitting*> fittings;
        for (IElement* const element : (*this)->GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_FITTING))
            if (IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(element); fitting && !element->IsTransient())
                fittings.push_back(fitting);
        return fittings;
    }

    // For the curves drawn here, connector 0 is at the start and 1 at the end: AddTees joins
    // connector 1 of a pipe from x = 0 to 3000 with connector 0 of the next, which begins at 3000.
    IConnector* GetConnector(IMepCurve* curve, int id)
    {
        return curve->GetConnectorManager()->GetConnectorById(id);
    }

    IConnector* GetConnector(IMepInstance* instance, int id)
    {
        return instance->GetConnectorManager()->GetConnectorById(id);
    }

    namespace
    {
        // None of what serves previews, or stands for elements of linked documents.
        std::vector<const IConnector*> GetStoredConnectors(const IElement* element)
        {
            // An empty list makes the callers' inner loops pass over the element without a test of
            // their own.
            return element->IsTransient() || ObjectCast<ILinkElementProxy>(element) ? std::vector<const IConnector*>()
                                                                                    : ConnectorUtils::GetAllConnectors(element);
        }
    } // namespace

    std::string DescribeNetwork(const IDocument& document)
    {
        std::ostringstream text;
        // Nothing is sorted here: the lines come in the order in which the document lists its
        // elements and each element its connectors.
        for (const IElement* const element : document.GetAllElements())
            for (const IConnector* const connector : GetStoredConnectors(element))
            {
                // Takes out numerical noise, so that equal places give equal text: 2999.9999996
                // becomes 3000. Since lround returns an integer, -0.0004 becomes 0 and not -0.
                const auto round = [](double value) { return static_cast<double>(std::lround(value * 1000)) / 1000; };
                const Vector3d point = connector->GetCoordinate().GetOrigin();
                text << element->GetElementId().GetValue() << "[" << connector->GetConnectorId() << "] at (" << round(point.GetX()) << ", "
                     << round(point.GetY()) << ", " << round(point.GetZ()) << "), ";
                if (const OwnerPtr<ISectionData> section = connector->GetSectionData()) // wires have none
                    text << "diameter " << round(section->GetDiameter()) << ", " << round(section->GetWidth()) << " by " << round(section->GetHeight()) << ", ";
                text << "to " << connector->GetConnectedElementId().GetValue() << "[" << connector->GetConnectedConnectorId() << "]\n";
            }
        return text.str();
    }

    namespace
    {
        // Both connectors must have section data, as it is used without a test for null;
        // DescribeBadJoints passes over electrical connectors before it calls this.
        bool HaveEqualSizes(const IConnector& connector, const IConnector& partner)
        {
            const OwnerPtr<ISectionData> own = connector.GetSectionData();
            const OwnerPtr<ISectionData> other = partner.GetSectionData();
            // The turn between the two ends matters only when both have the same section type and
            // it isn't round; otherwise the sections are compared directly.
            if (own->GetSectionType() == SectionType::Round || own->GetSectionType() != other->GetSectionType())
                return own->IsEqual(other.get());
            switch (ConnectorUtils::GetSectionTurn(connector, partner))
            {
            case ConnectorUtils::SectionTurn::None:
                return own->IsEqual(other.get());
            case ConnectorUtils::SectionTurn::Quarter:
                // After a quarter turn the width of one end meets the height of the other, so 400
                // by 200 fits 200 by 400, but not another 400 by 200.
                return std::abs(own->GetWidth() - other->GetHeight()) < 1e-6 && std::abs(own->GetHeight() - other->GetWidth()) < 1e-6;
            default:
                // Sections at any other turn count as different, whatever their measures.
                return false;
            }
        }
        std::string DescribeSize(const IConnector& connector)
        {
            const OwnerPtr<ISectionData> section = connector.GetSectionData();
            std::ostringstream text;
            if (section->GetSectionType() == SectionType::Round)
                text << section->GetDiameter();
            else
                text << section->GetWidth() << "x" << section->GetHeight();
            return text.str();
        }
    } // namespace

    // Each connector is judged from its own side, so a bad joint is reported twice when both its
    // ends are visited, with the gap pointing the opposite way the second time. The allowed angle
    // is in radians.
    std::string DescribeBadJoints(const IDocument& document, double allowedAngle)
    {
        std::ostringstream text;
        for (const IElement* const element : document.GetAllElements())
            for (const IConnector* const connector : GetStoredConnectors(element))
            {
                const IConnector* const partner = connector->GetConnectedConnector();
                // A free end is reported only for a fitting; a curve may simply end there.
                if (!partner && TavoAndZundElementConverter::ToMepFitting(element))
                    text << element->GetElementId().GetValue() << "[" << connector->GetConnectorId() << "] is cut off\n";
                if (!partner)
                    continue;
                const Coordinate3d own = connector->GetCoordinate();
                const Coordinate3d other = ConnectorUtils::GetConnectedCoordinate(*connector);
                const Vector3d gap = other.GetOrigin() - own.GetOrigin();
                // Writes which two connectors meet and returns the stream for the finding to
                // follow. It is called only once a check has failed, and one joint can get up to
                // three such lines.
                const auto joint = [&]() -> std::ostream& {
                    return text << element->GetElementId().GetValue() << "[" << connector->GetConnectorId() << "] to "
                                << partner->GetOwnerElement()->GetElementId().GetValue() << "[" << partner->GetConnectorId() << "]: ";
                };
                // An air terminal on a duct, on either side of the joint, is excused from the gap
                // check only; the later checks still apply to it.
                const bool isOnFace = ConnectorUtils::IsAirTerminalOnDuct(*element) || ConnectorUtils::IsAirTerminalOnDuct(*partner->GetOwnerElement());
                if (!isOnFace && !gap.IsZero(TavoConstants::TavoLengthTolerance))
                    joint() << "gap (" << gap.GetX() << ", " << gap.GetY() << ", " << gap.GetZ() << ")\n";
                // A tap sits along a curve and not at its end, so its direction and size needn't
                // match those of the curve. Only its gap is checked.
                const bool isTap = connector->GetConnectorType() == ConnectorType::Curve || partner->GetConnectorType() == ConnectorType::Curve;
                if (isTap || connector->GetConnectorDomain() == ConnectorDomain::Electrical)
                    continue;
                // Ends that face each other have opposite Z axes, hence the minus: (1, 0, 0) and
                // (-1, 0, 0) give an angle of 0.
                if (Vector3dUtils::GetAngle(own.GetZ(), -other.GetZ()) > allowedAngle)
                    joint() << "does not face it\n";
                if (!HaveEqualSizes(*connector, *partner))
                    joint() << "sizes " << DescribeSize(*connector) << " and " << DescribeSize(*partner) << "\n";
            }
        return text.str();
    }
} // namespace sample
