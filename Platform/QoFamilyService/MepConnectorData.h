// The connector definitions of a family, as its instances carry them: each update of an instance from its family
// computes them anew, so that places and sizes follow the driving parameters.
#pragma once

#include "ZundDatabase/NdbRare.h"
#include "ZundMath/Coordinate3d.h"
#include "ZundModel/IParameter.h"

namespace zund
{
    // A size or an angle, and the family parameter that drives it (invalid: none).
    struct ConnectorSize
    {
        double Value = 0.0;
        UniIdentity BindingParameterUid;
        // Compares the number exactly and the binding as well: two sizes of 25 driven by different
        // parameters are unequal, and so are 25 and 25.0000001.
        bool operator==(const ConnectorSize&) const = default;
    };
    // Has to be declared before anything that would instantiate the general template for this
    // type, such as the fields of the classes below.
    template <>
    struct NdbField<ConnectorSize> : NdbValueField<ConnectorSize>
    {
        static NdbValue Save(const ConnectorSize& field);
        // On false the field keeps its former content.
        static bool Load(ConnectorSize& field, const NdbValue& value);
    };

    // One connector. Whatever is no IMepConnectorData2d is a definition in space.
    class IMepConnectorData : public NdbObjectSchematic, public IDbObject
    {
        using CoordinatesByView = NdbRare<NdbMap<std::wstring, Coordinate3d>>;
        // The macro repeats the C++ base classes, so both places change together when a class
        // moves in the hierarchy. Each class has a GUID of its own; a class made by copying
        // another needs a new one.
        ZUND_PERSISTED(zund::IMepConnectorData, zund::NdbObjectSchematic, "8B0D3A7E-52C9-4E61-9F14-6A3D7C20E5B1", zund::IDbObject)
        ZUND_PROPERTY(int32_t, ConnectorId, -1)
        ZUND_PROPERTY(std::wstring, Name)
        ZUND_PROPERTY(zund::Coordinate3d, Coordinate)
        ZUND_PROPERTY(bool, IsPrimary, false)
        ZUND_PROPERTY(int32_t, LinkedNumber, -1)
        ZUND_PROPERTY(bool, Has2dCoordinate, false)
        ZUND_PROPERTY(zund::NdbRare<zund::Coordinate3d>, 2dCoordinate)
        ZUND_PROPERTY(CoordinatesByView, ViewSpecific2dCoordinates)

    public:
        // It is -1 until set. As a definition in plan and one in space share it, it does not
        // identify a single entry of the list.
        int32_t GetConnectorId() const { return m_ConnectorId; } // the same on both definitions of one connector
        void SetConnectorId(int32_t id) { m_ConnectorId = id; }
        std::wstring GetName() const { return m_Name; }
        void SetName(const std::wstring& name) { m_Name = name; }
        Coordinate3d GetCoordinate() const { return m_Coordinate; } // in the family's coordinates, Z pointing out of the element
        void SetCoordinate(const Coordinate3d& coordinate) { m_Coordinate = coordinate; }
        bool IsPrimary() const { return m_IsPrimary; }
        // Touches this definition alone: marking another connector as primary does not clear the
        // mark here.
        void SetIsPrimary(bool isPrimary) { m_IsPrimary = isPrimary; }
        // It counts positions in the list and not connector ids, so reordering the list makes it
        // point elsewhere. GetData answers null for -1, so an unlinked connector needs no test
        // before the lookup.
        int32_t GetLinkedNumber() const { return m_LinkedNumber; } // place of the linked definition in the whole list, -1 for none
        void SetLinkedNumber(int32_t number) { m_LinkedNumber = number; }
        bool Has2dCoordinate() const { return m_Has2dCoordinate; }
        // The flag and the coordinate are separate fields. Whoever sets one has to set the other,
        // as neither setter does it.
        void SetHas2dCoordinate(bool has2dCoordinate) { m_Has2dCoordinate = has2dCoordinate; }
        // Does not look at the flag; ask Has2dCoordinate first.
        Coordinate3d Get2dCoordinate() const { return m_2dCoordinate.Get(); }
        void Set2dCoordinate(const Coordinate3d& coordinate) { m_2dCoordinate.GetForWrite() = coordinate; }
        // Returns a fresh copy of the map at each call. Keep it in a local variable for a lookup,
        // because iterators from two calls belong to different maps.
        std::map<std::wstring, Coordinate3d> GetViewSpecific2dCoordinates() const { return m_ViewSpecific2dCoordinates.Get(); } // by view key
        // Replaces the whole map. To change one view, read the map, alter the copy and set it
        // again.
        void SetViewSpecific2dCoordinates(const std::map<std::wstring, Coordinate3d>& coordinates) { m_ViewSpecific2dCoordinates.GetForWrite() = coordinates; }
    };

    // The place of a connector in plan.
    class IMepConnectorData2d : public IMepConnectorData
    {
        // Adds no fields: the class itself marks a definition as one in plan, so a reader finds
        // out by casting.
        ZUND_PERSISTED(zund::IMepConnectorData2d, zund::IMepConnectorData, "D14F6C92-0B7A-4D35-A8E3-915C2E7F4B02")

    public:
        static OwnerPtr<IMepConnectorData2d> Create();
    };

    // What pipes, ducts and conduits have in common.
    class MepRoundConnectorData : public IMepConnectorData
    {
        ZUND_PERSISTED(zund::MepRoundConnectorData, zund::IMepConnectorData, "5A9E27B3-C61D-4F08-B7D2-3E80F4A16C03")
        ZUND_PROPERTY(bool, IsUseRadius, false)
        ZUND_PROPERTY(zund::ConnectorSize, Diameter)
        ZUND_PROPERTY(zund::ConnectorSize, Radius)
        ZUND_PROPERTY(zund::ConnectorSize, Angle)

    public:
        bool IsUseRadius() const { return m_IsUseRadius; } // the radius and its binding count, not the diameter
        // Only switches which size counts; neither size is converted or cleared.
        void SetIsUseRadius(bool isUseRadius) { m_IsUseRadius = isUseRadius; }
        ConnectorSize GetDiameter() const { return m_Diameter; }
        // Does not derive the radius. After setting a diameter of 100 the radius is still what it
        // was, 0 on a new object, so a caller that wants them to agree sets both.
        void SetDiameter(const ConnectorSize& size) { m_Diameter = size; }
        ConnectorSize GetRadius() const { return m_Radius; }
        // Takes effect for readers only with IsUseRadius set, which this does not do.
        void SetRadius(const ConnectorSize& size) { m_Radius = size; }
        // An angle has the same form as a length so that a parameter can drive it, too. The number
        // is kept as given, without conversion.
        ConnectorSize GetAngle() const { return m_Angle; }
        void SetAngle(const ConnectorSize& size) { m_Angle = size; }
    };

    // What pipes and ducts have in common: something flows in them.
    class MepFlowConnectorData : public MepRoundConnectorData
    {
        // Conduits derive from the round class directly and so have neither a flow direction nor a
        // system classification.
        ZUND_PERSISTED(zund::MepFlowConnectorData, zund::MepRoundConnectorData, "2F73D8A1-94E6-4B5C-8C0F-D7B51A3E9604")
        ZUND_PROPERTY(int32_t, FlowDirection, 0)
        ZUND_PROPERTY(int32_t, SystemClassification, -1)

    public:
        int32_t GetFlowDirection() const { return m_FlowDirection; }
        // Stored as a plain number without a range check, as is the system classification.
        void SetFlowDirection(int32_t direction) { m_FlowDirection = direction; }
        int32_t GetSystemClassification() const { return m_SystemClassification; }
        void SetSystemClassification(int32_t classification) { m_SystemClassification = classification; }
    };

    // Adds no fields to the flow data; the type is what tells a pipe from a duct.
    class IPipeConnectorData : public MepFlowConnectorData
    {
        ZUND_PERSISTED(zund::IPipeConnectorData, zund::MepFlowConnectorData, "C860B5F4-1D3E-4A97-9265-E4F70D8B3A05")

    public:
        static OwnerPtr<IPipeConnectorData> Create();
    };

    // Holds the sizes of all section shapes side by side, and the shape number tells which of them
    // to read. A round duct uses the inherited diameter or radius. A new duct is rectangular with
    // sizes of 0.
    class IDuctConnectorData : public MepFlowConnectorData
    {
        ZUND_PERSISTED(zund::IDuctConnectorData, zund::MepFlowConnectorData, "71E4A90D-B82C-45F6-A31B-0C96D5E27F06")
        ZUND_PROPERTY(int32_t, SectionShape, 0)
        ZUND_PROPERTY(zund::ConnectorSize, Width)
        ZUND_PROPERTY(zund::ConnectorSize, Height)
        ZUND_PROPERTY(zund::ConnectorSize, EllipseWidth)
        ZUND_PROPERTY(zund::ConnectorSize, EllipseHeight)

    public:
        static OwnerPtr<IDuctConnectorData> Create();
        int32_t GetSectionShape() const { return m_SectionShape; } // 0 rectangular, 1 round, 2 elliptical
        // Leaves the sizes alone: going from 0 to 2 and back to 0 finds the earlier width and
        // height again.
        void SetSectionShape(int32_t shape) { m_SectionShape = shape; }
        ConnectorSize GetWidth() const { return m_Width; } // width and height: of a rectangular one
        void SetWidth(const ConnectorSize& size) { m_Width = size; }
        ConnectorSize GetHeight() const { return m_Height; }
        void SetHeight(const ConnectorSize& size) { m_Height = size; }
        // Separate from the width, which is neither read nor changed here.
        ConnectorSize GetEllipseWidth() const { return m_EllipseWidth; }
        void SetEllipseWidth(const ConnectorSize& size) { m_EllipseWidth = size; }
        ConnectorSize GetEllipseHeight() const { return m_EllipseHeight; }
        void SetEllipseHeight(const ConnectorSize& size) { m_EllipseHeight = size; }
    };

    // Has no round section, hence the general base. The angle is declared anew because the one in
    // MepRoundConnectorData is not inherited.
    class ICableTrayConnectorData : public IMepConnectorData
    {
        ZUND_PERSISTED(zund::ICableTrayConnectorData, zund::IMepConnectorData, "0E5D9C36-7F41-4B2A-86D8-A2B91F60C307")
        ZUND_PROPERTY(zund::ConnectorSize, Width)
        ZUND_PROPERTY(zund::ConnectorSize, Height)
        ZUND_PROPERTY(zund::ConnectorSize, Angle)

    public:
        static OwnerPtr<ICableTrayConnectorData> Create();
        ConnectorSize GetWidth() const { return m_Width; }
        void SetWidth(const ConnectorSize& size) { m_Width = size; }
        ConnectorSize GetHeight() const { return m_Height; }
        void SetHeight(const ConnectorSize& size) { m_Height = size; }
        ConnectorSize GetAngle() const { return m_Angle; }
        void SetAngle(const ConnectorSize& size) { m_Angle = size; }
    };

    // Adds no fields to the round data; code that handles MepRoundConnectorData covers it without
    // a case of its own.
    class IConduitConnectorData : public MepRoundConnectorData
    {
        ZUND_PERSISTED(zund::IConduitConnectorData, zund::MepRoundConnectorData, "B3C71F58-6A0E-4D94-9E27-5D84E0A2B908")

    public:
        static OwnerPtr<IConduitConnectorData> Create();
    };

    // Carries no size. Its system classification is a different field from that of
    // MepFlowConnectorData, so code that reads both kinds needs a cast for each.
    class IElectricalConnectorData : public IMepConnectorData
    {
        ZUND_PERSISTED(zund::IElectricalConnectorData, zund::IMepConnectorData, "96A2E4D7-3C58-4F1B-A07D-81B6C9F35E09")
        ZUND_PROPERTY(int32_t, SystemClassification, -1)

    public:
        static OwnerPtr<IElectricalConnectorData> Create();
        int32_t GetSystemClassification() const { return m_SystemClassification; }
        void SetSystemClassification(int32_t classification) { m_SystemClassification = classification; }
    };

    // All definitions of a family in its order, those in plan included: the value of an instance's parameter
    // GetParamDef_OutputCustomDataBuiltInParameter.
    class IMEPConnectorCustomDatas : public NdbObjectSchematic, public IParameterValueStorage
    {
        // The storage interface is what lets the whole list serve as one parameter value.
        ZUND_PERSISTED(zund::IMEPConnectorCustomDatas, zund::NdbObjectSchematic, "4D8F05B2-E917-4C63-B5A8-F20D6E7A1C10", zund::IParameterValueStorage)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::IMepConnectorData>>, Data)

    public:
        static OwnerPtr<IMEPConnectorCustomDatas> Create();
        // Takes over the entry and appends it, so the numbers of earlier entries, and the links
        // that use them, stay right. With two entries present, the new one gets index 2.
        void AddData(OwnerPtr<IMepConnectorData> data) { m_Data.push_back(std::move(data)); } // keeps a null entry, too
        int GetCount() const { return static_cast<int>(m_Data.size()); }
        // The list keeps ownership. Null may also be a null entry, so loop up to GetCount instead
        // of stopping at the first null.
        const IMepConnectorData* GetData(int index) const; // null outside the range
        // Answers Text although the value is a list of objects; code that branches on the storage
        // type has to cast to reach the entries.
        int GetStorageType() const override { return static_cast<int>(ParameterStorageType::Text); }
    };
} // namespace zund
