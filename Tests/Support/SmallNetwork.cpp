/*
 * Builds piping networks from elements that carry little beyond connectors, joins them and
 * measures how well the joints hold. The Add methods create an element in the document and record
 * it in m_Elements; fittings and devices are instances that get their connectors from Attach, as
 * external data. Join then pairs recorded connectors that share a place, so it has to run after
 * the elements are added. GetJointGaps is for later, when a change may have pulled joined
 * connectors apart.
 */
#include "Support/SmallNetwork.h"

#include <array>
#include <cmath>
#include <map>

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/Connector/InstanceConnector.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IDocument.h"

using namespace zund;

ZUND_REGISTER_CLASS(sample::SmallFittingType)
ZUND_REGISTER_CLASS(sample::SmallFitting)
ZUND_REGISTER_CLASS(sample::SmallDevice)

namespace sample
{
    namespace
    {
        // The data gets its manager before it goes to the instance, so the instance is not handed
        // data without one. No directions give an empty manager, not a null one.
        template <class TInstance>
        void Attach(IInstance& instance, const std::vector<Vector3d>& directions)
        {
            auto data = std::make_unique<TInstance>();
            auto manager = std::make_unique<tavo::ConnectorManager>();
            manager->SetOwnerElement(&instance);
            for (const Vector3d& direction : directions)
            {
                // x must not be parallel to the direction, or the cross product would vanish. For
                // direction (1, 0, 0) x is (0, 0, 1) and the third argument (0, -1, 0), and the
                // cross product of these two is the direction again; for (0, 0, 1) x becomes (1,
                // 0, 0).
                const Vector3d x = Vector3dUtils::IsParallel(direction, Vector3d::UnitZ, Constants::DOUBLE_EPS) ? Vector3d::UnitX : Vector3d::UnitZ;
                // The origin is relative to the instance, as its point is not added here.
                // Directions are not normalised, so they must be unit vectors to land 50 mm out.
                const Coordinate3d frame(direction * 50, x, direction.Cross(x));
                manager->AddConnector(std::make_unique<tavo::InstanceConnector>(frame, nullptr, tavo::ConnectorDomain::Piping));
            }
            data->SetConnectorManager(std::move(manager));
            instance.GetExternalDataComponent()->SetExternalData(tavo::TavoExternalDataKey::MepInstance, std::move(data));
        }

        // Far finer than the whole millimetres of Join: connectors 0.4 mm apart may be joined
        // there and still count as a gap here.
        bool DoMeet(const tavo::IConnector& a, const tavo::IConnector& b)
        {
            return Vector3dUtils::IsEqual(a.GetCoordinate().GetOrigin(), b.GetCoordinate().GetOrigin(), 1e-3);
        }
    } // namespace

    // Works before the manager is set, too: the owner is kept and true returned. Once there is a
    // manager, its answer decides.
    bool SmallFitting::SetOwnerElement(IElement* element)
    {
        m_pOwnerElement = element;
        return !m_ConnectorManager || m_ConnectorManager->SetOwnerElement(element);
    }

    bool SmallDevice::SetOwnerElement(IElement* element)
    {
        m_pOwnerElement = element;
        return !m_ConnectorManager || m_ConnectorManager->SetOwnerElement(element);
    }

    IElement* SmallNetwork::AddCurve(const Vector3d& start, const Vector3d& end)
    {
        SmallCurve* const curve = SmallCurve::Create(m_pDocument, m_pLevel->GetElementId(), start, end);
        m_Elements.push_back(curve->GetElement());
        return curve->GetElement();
    }

    IInstance* SmallNetwork::AddInstance(const Vector3d& point)
    {
        FamilyDefinition family;
        family.Name = L"Small";
        FamilyLibrary::Register(L"Small", std::move(family));
        IInstanceType* const type = FamilyLibrary::Load(m_pDocument, L"Small")->GetInstanceTypes().front();
        IInstance* const instance = type->CreateInstance(L"Small", false, OrdinaryElement, false);
        tavo::MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(instance, m_pLevel->GetElementId(), 0, point);
        m_Elements.push_back(instance);
        return instance;
    }

    IElement* SmallNetwork::AddFitting(tavo::FittingPartType type, const Vector3d& point, const std::vector<Vector3d>& directions)
    {
        IInstance* const instance = AddInstance(point);
        auto typeData = std::make_unique<SmallFittingType>();
        typeData->SetPartType(type);
        // The part type belongs to the type element, not to the instance, so instances of one type
        // share it.
        instance->GetBasicInformation()->GetTypeElement()->GetExternalDataComponent()->SetExternalData(tavo::TavoExternalDataKey::MepInstanceType,
                                                                                                       std::move(typeData));
        Attach<SmallFitting>(*instance, directions);
        return instance;
    }

    IElement* SmallNetwork::AddDevice(const UniIdentity& category, const Vector3d& point, const std::vector<Vector3d>& directions)
    {
        IInstance* const instance = AddInstance(point);
        instance->GetBasicInformation()->SetCategoryUid(category);
        Attach<SmallDevice>(*instance, directions);
        return instance;
    }

    void SmallNetwork::Join()
    {
        std::map<std::array<long, 3>, tavo::IConnector*> open; // by their places in whole millimetres
        for (IElement* const element : m_Elements)
            for (tavo::IConnector* const connector : tavo::ConnectorUtils::GetAllConnectors(element))
            {
                const Vector3d place = connector->GetCoordinate().GetOrigin();
                // Keeps the first connector found at a place; a later one there is joined to it if
                // both are free. Ends at 949.6 and 950.4 both round to 950 and meet. Of three free
                // ones at one place, the third finds the first taken and stays free.
                const auto [other, isNew] = open.try_emplace({std::lround(place.GetX()), std::lround(place.GetY()), std::lround(place.GetZ())}, connector);
                if (!isNew && !connector->IsConnected() && !other->second->IsConnected())
                    connector->ConnectTo(other->second);
            }
    }

    // Gaps run from the element's connector to its partner. Free connectors add nothing, so an
    // element that is not joined at all gives an empty result as well.
    std::vector<Vector3d> GetJointGaps(const IElement* element)
    {
        std::vector<Vector3d> gaps;
        for (const tavo::IConnector* const connector : tavo::ConnectorUtils::GetAllConnectors(element))
            if (const tavo::IConnector* const partner = connector->GetConnectedConnector(); partner && !DoMeet(*connector, *partner))
                gaps.push_back(partner->GetCoordinate().GetOrigin() - connector->GetCoordinate().GetOrigin());
        return gaps;
    }
} // namespace sample
