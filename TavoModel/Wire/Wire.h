// An electrical wire: a line through points in the plan in which it is drawn, or a riser between two plans. Its points are its
// place, and its ends follow what they are connected to. Besides, it says what it is for, and in which conduit it runs.
#pragma once

#include "TavoModel/MepCurve/MepCurveObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/IWire.h"

namespace tavo
{
    // What points of wires stand on.
    struct WireFloor
    {
        double Height; // before it rose
        double Rise;
    };

    class Wire final : public MepCurveObject<Wire, IWire>
    {
        friend MepCurveObject;
        ZUND_PERSISTED(tavo::Wire, zund::NdbObjectSchematic, "65391ABA - 60DA - 4946 - 99A2 - 8783822F60DF", IWire)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(zund::NdbVector<zund::Vector3d>, Vertices)
        ZUND_PROPERTY(WiringType, WiringType, WiringType::Straight)
        ZUND_PROPERTY(WireNum, WireNumberValue, WireNum::N3)
        ZUND_PROPERTY(Bool, IsShowWireNum, false)
        ZUND_PROPERTY(ElementId, ModelViewId)
        ZUND_PROPERTY(FireProtectionType, FireProtectionType, FireProtectionType::Default)
        ZUND_PROPERTY(LayingMode, LayingMode, LayingMode::Default)
        ZUND_PROPERTY(double, CrossSectionalArea, 0.0)
        ZUND_PROPERTY(std::wstring, CircuitNumber)
        ZUND_PROPERTY(WireUse, WireUse, WireUse::None)
        ZUND_PROPERTY(ElementId, TargetModelViewId)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(ElementId, ConduitTypeId)
        ZUND_PROPERTY(std::wstring, ConduitSpec)
        ZUND_PROPERTY(std::wstring, WireSpec)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum()) // never used

    public:
        static IWire* Create(const WireInput& input); // null, and nothing left in the document, when it fails
        static const NativeParameterTable<Wire>& GetParameters();

        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        ConnectorDomain GetConnectorDomain() const override { return ConnectorDomain::Electrical; }
        MEPDisciplineId GetMepDiscipline() const override { return MEPDisciplineId::Electrical; }

        // A wire has neither sizes nor an end that is drawn in another way.
        double GetDiameter() const override { return RefuseCall(); }
        bool SetDiameter(double) override { return RefuseCall(); }
        double GetWidth() const override { return RefuseCall(); }
        bool SetWidth(double) override { return RefuseCall(); }
        double GetHeight() const override { return RefuseCall(); }
        bool SetHeight(double) override { return RefuseCall(); }
        bool SetCurveSimplifyEnum(MepCurveSimplifyEnum) override { return RefuseCall(); }
        MepCurveSimplifyEnum GetCurveSimplifyEnum() const override { return RefuseCall(); }

        // --- points ---

        zund::Vector3d GetStartPoint() const override { return GetVertex(0); }
        zund::Vector3d GetEndPoint() const override { return GetVertex(GetVertexCount() - 1); }
        bool SetStartPoint(const zund::Vector3d& start) override { return SetVertex(0, start); }
        bool SetEndPoint(const zund::Vector3d& end) override { return SetVertex(GetVertexCount() - 1, end); }
        bool SetStartAndEndPoint(const zund::Vector3d& start, const zund::Vector3d& end) override;
        bool AddVertex(const zund::Vector3d& point) override { return InsertVertex(GetVertexCount(), point); }
        zund::Vector3d GetVertex(int32_t index) const override;
        bool InsertVertex(int32_t index, const zund::Vector3d& point) override;
        bool RemoveVertex(int32_t index) override;
        bool SetVertex(int32_t index, const zund::Vector3d& point) override;
        bool IsComplete() const override { return m_Vertices.size() >= 2; }
        int32_t GetVertexCount() const override { return static_cast<int32_t>(m_Vertices.size()); }
        const std::vector<zund::Vector3d>& GetVertices() const override { return m_Vertices; }
        bool SetVertices(std::vector<zund::Vector3d> vertices); // all of them, or none when one is refused
        bool Transform(const zund::Matrix4d& matrix);           // with the connectors of a riser
        RegenDataId GetVerticesRdId(int32_t end = -1) const;    // 0 or 1: as far as another wire takes that end along
        void MarkVerticesRdId() { MarkElementRdId(m_OwnerElement, GetVerticesRdId()); }
        std::vector<zund::Vector3d> GetViewVertices(const zund::IModelView* view, const zund::ILinkElementProxy* startProxy,
                                                    const zund::ILinkElementProxy* endProxy) const override;
        void ResetWireVerticesAfterConnection(const zund::ILinkElementProxy* startProxy, const zund::ILinkElementProxy* endProxy) override;

        // --- connections ---

        IConnector* AddCurveConnector(const zund::Vector3d& point) override; // to a riser only
        bool CheckConnectorWillConnectTo(const IConnector* startTo, const IConnector* endTo, std::wstring* error) const;
        void ConnectTo(IConnector* startTo, IConnector* endTo) override;
        const IConnector* FindPartner(int32_t end) const; // what the start, 0, or the end, 1, is connected to
        void Follow(int32_t end = -1);                    // puts that end where its partner is; -1: all that lamps, boards and fittings hold

        // --- floors ---

        std::vector<const zund::IModelView*> GetFloorPlans() const;                    // of all floors on which its points may stand
        void FollowPlans();                                                            // keeps the heights above floors that have moved
        void RiseWithFloors(const std::vector<WireFloor>& floors, const Wire& former); // from where the former wire lies

        // --- what the wire is ---

        tavo::WiringType GetWiringType() const override { return m_WiringType; }
        bool SetWiringType(tavo::WiringType type) override { return AssignAndRedraw(m_WiringType, type); }
        std::wstring GetWireNumber() const override;
        bool SetWireNumber(const std::wstring& text) override;
        WireNum GetWireNumberValue() const override { return m_WireNumberValue; }
        bool SetWireNumberValue(WireNum value) override { return AssignAndRedraw(m_WireNumberValue, value); }
        bool IsShowWireNum() const override { return m_IsShowWireNum; }
        bool SetIsShowWireNum(bool isShown) override { return AssignAndRedraw(m_IsShowWireNum, isShown); }
        zund::ElementId GetConduitTypeId() const override { return m_ConduitTypeId; }
        bool SetConduitTypeId(const zund::ElementId& id) override; // invalid for a wire in no conduit
        std::wstring GetConduitTypeName() const override;
        const std::wstring& GetConduitSpec() const override { return m_ConduitSpec; }
        bool SetConduitSpec(const std::wstring& text) override { return zund::AssignField(this, m_ConduitSpec, text); }
        std::optional<double> FindSizeOfConduitType() const; // the smallest one of its standard
        const std::wstring& GetWireSpec() const override { return m_WireSpec; }
        bool SetWireSpec(const std::wstring& text) override { return zund::AssignField(this, m_WireSpec, text); }
        tavo::LayingMode GetLayingMode() const override { return m_LayingMode; }
        bool SetLayingMode(tavo::LayingMode mode) override { return zund::AssignField(this, m_LayingMode, mode); }
        tavo::FireProtectionType GetFireProtectionType() const override { return m_FireProtectionType; }
        bool SetFireProtectionType(tavo::FireProtectionType type) override { return zund::AssignField(this, m_FireProtectionType, type); }
        tavo::WireUse GetWireUse() const override { return m_WireUse; }
        bool SetWireUse(tavo::WireUse use) override { return AssignAndRedraw(m_WireUse, use); }
        double GetCrossSectionalArea() const override { return m_CrossSectionalArea; }
        bool SetCrossSectionalArea(double area) override { return zund::AssignField(this, m_CrossSectionalArea, area); }
        const std::wstring& GetCircuitNumber() const override { return m_CircuitNumber; }
        bool SetCircuitNumber(const std::wstring& text) override { return zund::AssignField(this, m_CircuitNumber, text); }
        std::wstring GetMainDistributionBoard() const; // the number of the board that feeds the wire
        bool IsSameParameterWire(const IWire* other) const override;

        zund::ElementId GetModelViewId() const override { return m_ModelViewId; }
        bool SetModelViewId(const zund::ElementId& id) override { return FindModelView(id) && zund::AssignField(this, m_ModelViewId, id); }
        zund::ElementId GetTargetModelViewId() const override { return m_TargetModelViewId; }
        bool SetTargetModelViewId(const zund::ElementId& id) override // invalid for a wire that is no riser
        {
            return (!id.IsValid() || FindModelView(id)) && zund::AssignField(this, m_TargetModelViewId, id);
        }
        bool IsVerticalWire() const override { return m_TargetModelViewId.IsValid(); }
        zund::IModelView* FindModelView(const zund::ElementId& id) const; // a plan or ceiling view; any other is warned of

        // --- graphics ---

        bool RegenGRep() override;
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateGRepByVertices(const std::vector<zund::Vector3d>& vertices) const; // null when it can't be drawn

    private:
        static zund::Refusal RefuseCall() { return zund::Warn(L"该方法不应被调用"); }
        template <class Value>
        bool AssignAndRedraw(Value& field, Value value)
        {
            zund::AssignField(this, field, value);
            MarkSectionSizeRdId();
            return true;
        }
        void Initialize(const WireInput& input, std::vector<zund::Vector3d> vertices);
        bool AreVerticesValid(const std::vector<zund::Vector3d>& vertices) const;
        void WriteVertices(std::vector<zund::Vector3d> vertices, const zund::Matrix4d& move);
    };
} // namespace tavo
