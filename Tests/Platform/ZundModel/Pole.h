// A small element with a position: a pole between two points, given in the coordinates of the level on which it stands.
#pragma once

#include "RukView/ILevel.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IGenericElement.h"

namespace sample
{
    // Keeps its points in the base frame of the element's position and converts them on reading,
    // so a moved level carries the pole along while m_Points stays unchanged. An owner with a
    // position must be set before a world point is read or written, because GetFrame goes through
    // both.
    class PoleGeometry : public zund::NdbObjectSchematic, public zund::IPositionGeometry
    {
        ZUND_PERSISTED(sample::PoleGeometry, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F21", zund::IPositionGeometry)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::Vector3d>, Points)

    public:
        PoleGeometry() = default;
        explicit PoleGeometry(std::vector<zund::Vector3d> points) : m_Points(std::move(points)) {}

        // The points are copied but not the owner, so the copy needs SetOwnerElement before its
        // world points can be read.
        zund::OwnerPtr<IPositionGeometry> Clone() const override { return std::make_unique<PoleGeometry>(m_Points); }
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        // The origin is the first point in world coordinates, but the axes are the world's X and
        // Y. There must be at least one point.
        std::vector<zund::Coordinate3d> GetWorldCoordinateSystems() const override
        {
            return {zund::Coordinate3d(GetPointByIndex(0), zund::Vector3d::UnitX, zund::Vector3d::UnitY)};
        }
        std::vector<zund::Coordinate3d> GetLocalCoordinateSystems() const override
        {
            return {zund::Coordinate3d(m_Points.front(), zund::Vector3d::UnitX, zund::Vector3d::UnitY)};
        }
        zund::Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const override { return GetWorldCoordinateSystems().front().GetWorldMatrix(); }
        int GetControlPointCount() const override { return static_cast<int>(m_Points.size()); }
        // at() throws for an index out of range. A negative one turns into a huge size_t and is
        // caught the same way.
        zund::Vector3d GetPointByIndex(int index) const override { return GetFrame().GetWorldPoint(m_Points.at(static_cast<size_t>(index))); }
        bool SetPointByIndex(int index, const zund::Vector3d& worldPoint) override
        {
            // The reverse of GetPointByIndex: the world point is brought into the frame before it
            // is stored.
            zund::FieldForWrite(this, m_Points).at(static_cast<size_t>(index)) = GetFrame().GetLocalPoint(worldPoint);
            return true;
        }
        bool Translate(const zund::Vector3d& move) override { return Transform(zund::Matrix4d::MakeTranslate(move)); }
        bool Transform(const zund::Matrix4d& matrix) override
        {
            // Takes each point from local to world, applies the matrix and goes back to local. The
            // plane is not touched, so a vertical move lands in the points: in a frame raised to
            // 3000, a move up by 20 takes local z from 0 to 20.
            for (zund::Vector3d& point : zund::FieldForWrite(this, m_Points))
                point = GetFrame().GetLocalPoint(zund::Vector3dUtils::TransformPoint(GetFrame().GetWorldPoint(point), matrix));
            return true;
        }
        // A pole is described by its points alone, so there is no geometry to set or to return.
        bool SetGeometry(const zund::IGeometry*) override { return false; }
        const zund::IGeometry* GetGeometry() const override { return nullptr; }
        bool IsSupportedAssociatedPlane(const zund::IPositionAssociatedPlane* plane) const override { return plane->GetAssociatedPlaneId().IsValid(); }

    private:
        // Read anew on each call and not kept, so that a change of the base frame shows at once.
        zund::Coordinate3d GetFrame() const { return m_pOwnerElement->GetElementPosition()->GetBaseCoordinate3d(); }
    };

    // Gives the level and a height above it, under the platform's own definitions.
    class PolePlane : public zund::NdbObjectSchematic, public zund::IPositionAssociatedPlane
    {
        ZUND_PERSISTED(sample::PolePlane, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F22", zund::IPositionAssociatedPlane)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, LevelId)
        ZUND_PROPERTY(double, Offset, 0.0)

    public:
        PolePlane() = default;
        explicit PolePlane(const zund::ElementId& levelId) : m_LevelId(levelId) {}

        zund::OwnerPtr<IPositionAssociatedPlane> Clone() const override { return std::make_unique<PolePlane>(m_LevelId); }
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        // If the level can't be found, the default frame is returned. The offset is not part of
        // this frame; GetBasePlaneOffset gives it separately.
        zund::Coordinate3d GetBasePlaneCoordinate3d() const override
        {
            zund::Coordinate3d frame;
            if (const zund::IElement* const level = m_pOwnerElement->GetDocument()->GetElement(m_LevelId))
                level->GetPositionReportComponent()->GetCoordinate3d(frame);
            return frame;
        }
        zund::ElementId GetBasePlaneId() const override { return m_LevelId; }
        // Base plane and associated plane are the same level here, so both setters write
        // m_LevelId.
        bool SetBasePlaneId(const zund::ElementId& id) override { return SetAssociatedPlaneId(id); }
        double GetBasePlaneOffset() const override { return m_Offset; }
        bool SetBasePlaneOffset(double offset) override { return zund::AssignField(this, m_Offset, offset); }
        double GetBasePlaneHeight() const override { return GetBasePlaneCoordinate3d().GetOrigin().GetZ(); }
        // Appends the ids that GetNativeParameter answers. The two methods must be kept in step.
        void ReportParameterDefinitions(std::vector<int>* ids) const override
        {
            ids->push_back(GetId(GetParamDef_ElementAssociatedLevelBuiltInParameter()));
            ids->push_back(GetId(GetParamDef_BottomOffsetBuiltInParameter()));
        }
        // Builds a new parameter on each call from the level id or the offset, and returns null
        // for other ids. Changing the result leaves the plane as it is until SetNativeParameter is
        // called with it.
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override
        {
            using enum zund::ParameterStorageType;
            const bool isLevel = definitionId == GetId(GetParamDef_ElementAssociatedLevelBuiltInParameter());
            if (!isLevel && definitionId != GetId(GetParamDef_BottomOffsetBuiltInParameter()))
                return nullptr;
            // Because of the using enum above, ElementId names the storage type here, not the id
            // class.
            auto parameter = zund::IParameter::CreateParameter(nullptr, isLevel ? ElementId : Double, {},
                                                               zund::IParameterDefinitionLibrary::GetUidOfId(definitionId), zund::ParameterProcessType::Type3);
            isLevel ? parameter->SetValueAsElementId(m_LevelId) : parameter->SetValueAsDouble(m_Offset);
            return parameter;
        }
        // The parameter must be one of the two reported above, as whatever is not the bottom
        // offset is read as a level id. The text argument is never filled.
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring*) override
        {
            if (parameter->GetParameterDefinitionId() == GetId(GetParamDef_BottomOffsetBuiltInParameter()))
                return SetBasePlaneOffset(parameter->GetValueAsDouble());
            return SetAssociatedPlaneId(parameter->GetValueAsElementId());
        }
        // Relies on GetNativeParameter returning null for ids it doesn't know.
        bool HasNativeParameter(int definitionId) const override { return GetNativeParameter(definitionId) != nullptr; }
        bool IsParameterModifiable(int) const override { return true; }
        bool GetRegenDataId(int, RegenDataId&) const override { return false; }
        zund::ElementId GetAssociatedPlaneId() const override { return m_LevelId; }
        bool SetAssociatedPlaneId(const zund::ElementId& id) override { return zund::AssignField(this, m_LevelId, id); }

    private:
        // Goes from definition to uid to library id on each call, so no id numbers are written
        // into the code.
        static int GetId(const zund::IParameterDefinition* definition) { return zund::IParameterDefinitionLibrary::GetIdOfUid(definition->GetUid()); }
    };

    // The object behind a generic element. It stores just its owner; points and level belong to
    // the element's position.
    class Pole : public zund::NdbObjectSchematic, public zund::IExternalObject
    {
        ZUND_PERSISTED(sample::Pole, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F23", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)

    public:
        // From the local origin up.
        static zund::IElement* Create(zund::IDocument& document, const zund::ElementId& levelId = {}, double length = 1000.0)
        {
            zund::IElement* const element = zund::IGenericElement::Create(&document, std::make_unique<Pole>(), GetClassId().GetGuid(), zund::OrdinaryElement);
            // Without a valid level no position is created here, which leaves the caller free to
            // attach one of another kind, as the plan position tests do. With one, the pole runs
            // from the origin to (0, 0, length).
            if (levelId.IsValid())
                zund::IElementPosition::Create(element, std::make_unique<PoleGeometry>(std::vector{zund::Vector3d(), zund::Vector3d(0, 0, length)}),
                                               std::make_unique<PolePlane>(levelId));
            return element;
        }
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        // The pole has no parents of its own to name, so the helper reports on behalf of the
        // owning element.
        void ReportParents(zund::IElementParentReporter& reporter) const override { zund::ElementUtils::ReportParents(m_pOwnerElement, reporter); }
        bool LastHostQuery() const override { return false; }
    };
} // namespace sample
