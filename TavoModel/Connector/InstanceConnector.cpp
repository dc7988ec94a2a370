/*
 * Answers for a connector of a fitting or device from frames stored in the family's coordinates. A
 * request for a place picks a frame, the base one or the one for a view, and sends it through
 * PlaceInWorld, which mirrors it if needed and then applies the instance's transform. Nothing in
 * world coordinates is stored, so moving the instance needs no update here. The setters change
 * stored fields through AssignField, and the system is held by its id, which is reported as a weak
 * parent and cleared when that system is deleted.
 */
#include "TavoModel/Connector/InstanceConnector.h"

#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/Copying.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::InstanceConnector)

namespace tavo
{
    namespace
    {
        // In plans, connectors of earlier documents lie where they lie in the model.
        void NDBUpgradeInstanceConnectorToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            // The property must be added to the schema before the upgrader below can fill it from
            // the old BaseCoordinate. If the old frame can't be read, nothing is written and the
            // upgrader returns false.
            change.AddPropertyChange(NdbAddPropertyChange(L"Connector2dCoordinate"));
            change.AddCustomizedUpgrader([](const NdbObjectMemoryModelGroupNode* oldNode, NdbObjectMemoryModelGroupNode* newNode) {
                Coordinate3d place;
                return NdbCustomUpgraderPropertyGetter<Coordinate3d>::GetPropertyValue(oldNode, L"BaseCoordinate", place) &&
                       NdbCustomUpgraderPropertySetter<Coordinate3d>::SetPropertyValue(newNode, L"Connector2dCoordinate", place);
            });
        }
        const NdbClassSchemaVersion s_Version2(InstanceConnector::GetClassId(), 2, NDBUpgradeInstanceConnectorToVersion2);
        // A connector whose map of views is empty falls back to the single Connector2dCoordinate,
        // so this version needs no upgrader of its own.
        const AddedFields s_Version3(InstanceConnector::GetClassId(), 3, {L"Connector2dCoordinates"});

        // An instance is mirrored at the XZ plane of its family, if that has the sign for it. The frame stays right-handed.
        Coordinate3d ModifyCoordinateIfMirrorSign(const IElement& owner, const Coordinate3d& frame)
        {
            // The parameter belongs to the instance, so two instances of one family can differ
            // here. If it is absent, invalid or off, the frame is returned unchanged.
            const OwnerPtr<IParameter> param = owner.GetElementParameters()->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
            if (!IParameter::IsValidParameter(param) || !param->GetValueAsBool())
                return frame;
            const Matrix4d mirror = Matrix4d::MakeMirror(Vector3d::Zero, Vector3d::UnitY);
            // Y and Z are mirrored and X is computed from them, because mirroring all three axes
            // would make the frame left-handed. With the unit axes, Y becomes (0, -1, 0), Z stays
            // (0, 0, 1), and Y x Z gives X as (-1, 0, 0).
            const Vector3d y = Vector3dUtils::TransformVector(frame.GetY(), mirror);
            const Vector3d z = Vector3dUtils::TransformVector(frame.GetZ(), mirror);
            return Coordinate3d(Vector3dUtils::TransformPoint(frame.GetOrigin(), mirror), y.Cross(z), y);
        }

        // Pairs front with back and left with right, in either direction: BMVI_Back gives
        // BMVI_Front. A key outside the two pairs, such as that of a plan, has no opposite.
        const wchar_t* GetOppositeElevation(const std::wstring& viewKey)
        {
            static constexpr const wchar_t* Opposites[][2] = {{L"BMVI_Front", L"BMVI_Back"}, {L"BMVI_Left", L"BMVI_Right"}};
            for (const auto& [first, second] : Opposites)
                if (viewKey == first || viewKey == second)
                    return viewKey == first ? second : first;
            return L"";
        }
    } // namespace

    // The domain goes through its setter, so an Invalid one is warned about and the field keeps
    // its default.
    InstanceConnector::InstanceConnector(const Coordinate3d& baseCoordinate, OwnerPtr<ISectionData> section, ConnectorDomain domain)
        : m_BaseCoordinate(baseCoordinate), m_SectionData(std::move(section))
    {
        SetConnectorDomain(domain);
    }

    bool InstanceConnector::SetConnectionDataId(int32_t id)
    {
        return AssignField(this, m_ConnectionDataId, id);
    }

    bool InstanceConnector::SetSystemClassification(MEPSystemClassification classification)
    {
        return AssignField(this, m_SystemClassification, classification);
    }

    bool InstanceConnector::SetMepSystemId(const ElementId& id)
    {
        return AssignField(this, m_MepSystemId, id);
    }

    bool InstanceConnector::SetFlowDirectionType(FlowDirectionType type)
    {
        return AssignField(this, m_FlowDirectionType, type);
    }

    bool InstanceConnector::SetConnectorDomain(ConnectorDomain domain)
    {
        if (domain == ConnectorDomain::Invalid)
            return Warn(L"连接点所属专业不正确");
        return AssignField(this, m_ConnectorDomain, domain);
    }

    bool InstanceConnector::Disable()
    {
        return AssignField(this, m_Enable, false);
    }

    bool InstanceConnector::Enable()
    {
        return AssignField(this, m_Enable, true);
    }

    // Takes a frame from family to world coordinates. The owner must be set and have a position.
    Coordinate3d InstanceConnector::PlaceInWorld(const Coordinate3d& frame) const
    {
        const IElement* const pOwner = GetOwnerElement();
        if (!pOwner)
            return Warn(L"pOwner指针为空");
        const IElementPosition* const pPosition = pOwner->GetElementPosition();
        if (!pPosition)
            return Warn(L"无效的指针pPosition");
        // Mirroring comes first, since the mirror plane is that of the family. After the transform
        // the frame would be turned and shifted, and the same mirror would put it in the wrong
        // place.
        Coordinate3d placed = ModifyCoordinateIfMirrorSign(*pOwner, frame);
        placed.Transform(pPosition->ComputeLocalToWorldCoordinateSystemTransformMatrix());
        return placed;
    }

    Coordinate3d InstanceConnector::GetCoordinate() const
    {
        return PlaceInWorld(m_BaseCoordinate);
    }

    Coordinate3d InstanceConnector::Get2dCoordinate(const std::wstring& viewKey) const
    {
        // A fitting is drawn in each view where it lies in the model, so its frames for views are
        // not consulted.
        return PlaceInWorld(TavoAndZundElementConverter::ToMepFitting(GetOwnerElement()) ? m_BaseCoordinate : GetConnector2dCoordinate(viewKey));
    }

    Coordinate3d InstanceConnector::GetConnector2dCoordinate(const std::wstring& viewKey) const
    {
        const CoordinatesByView& coordinates = GetConnector2dCoordinates();
        if (coordinates.size() == 1) // a family with one view shows it everywhere, unless that is the plan of old families
            return coordinates.begin()->first == L"平面" ? m_Connector2dCoordinate : coordinates.begin()->second;
        // With no entry or several, the view's own frame is tried first, then that of the opposite
        // elevation, then the common one. If the family has BMVI_Front and BMVI_Left, a request
        // for BMVI_Back gets the frame of BMVI_Front.
        auto found = coordinates.find(viewKey);
        if (found == coordinates.end())
            found = coordinates.find(GetOppositeElevation(viewKey));
        return found == coordinates.end() ? m_Connector2dCoordinate : found->second;
    }

    bool InstanceConnector::SetConnector2dCoordinate(const std::wstring& viewKey, const Coordinate3d& frame)
    {
        // A view without an entry writes the common frame instead. Adding it to the map would
        // change the choice in GetConnector2dCoordinate, which depends on how many entries there
        // are.
        if (viewKey.empty() || !m_Connector2dCoordinates.contains(viewKey))
            return AssignField(this, m_Connector2dCoordinate, frame);
        GetConnector2dCoordinatesFW()[viewKey] = frame;
        return true;
    }

    InstanceConnector::CoordinatesByView& InstanceConnector::GetConnector2dCoordinatesFW()
    {
        return FieldForWrite(this, m_Connector2dCoordinates);
    }

    void InstanceConnector::SetConnector2dCoordinates(const CoordinatesByView& coordinates)
    {
        AssignField(this, m_Connector2dCoordinates, coordinates);
    }

    bool InstanceConnector::SetBaseCoordinate(const Coordinate3d& frame)
    {
        return AssignField(this, m_BaseCoordinate, frame);
    }

    bool InstanceConnector::SetSectionData(OwnerPtr<ISectionData> section)
    {
        return AssignField(this, m_SectionData, std::move(section));
    }

    bool InstanceConnector::SetConnectorInfo(OwnerPtr<IConnectorInfo> info)
    {
        // Unlike the section, which may be set to null, the info can be replaced but not removed.
        if (!info)
            return Warn(L"opConnectorInfo为空");
        return AssignField(this, m_ConnectorInfo, std::move(info));
    }

    // The place follows from the family and the instance, so a single connector can't be moved by
    // itself; the call warns and changes nothing.
    bool InstanceConnector::MoveTo(const Vector3d&)
    {
        return Warn(L"暂时不支持管接头和机电设备上连接点的移动");
    }

    void InstanceConnector::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        Connector::UpdateForWeakParentDeletion(deletedIds);
        // Counterpart of the weak report in ReportParents: when the system goes, the connector
        // stays and forgets its id. The base class does the same work for its own references
        // first.
        if (m_MepSystemId.IsValid() && deletedIds.contains(m_MepSystemId))
            SetMepSystemId({});
    }

    void InstanceConnector::ReportParents(IElementParentReporter& reporter) const
    {
        Connector::ReportParents(reporter);
        if (m_MepSystemId.IsValid())
            reporter.ReportWeak(m_MepSystemId);
    }

    void InstanceConnector::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        Connector::Report(context, reporter);
        // The system is reported as one to keep, beside what the base class reports for copying.
        if (m_MepSystemId.IsValid())
            reporter.ReportToKeep(m_MepSystemId);
    }
} // namespace tavo
