// The insulation around a pipe or a duct: a curve that lies where its host lies, and has no size of its own. A kind names the
// interface of its host as Host.
#pragma once

#include "TavoModel/MepCurve/InsulationObject.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

namespace tavo
{
    // Self is the concrete kind that derives from this template and holds m_BuildingStoreyId and
    // m_MepSystemId. The host's id is kept by InsulationObject. Position is not stored: each
    // getter asks the host at the time of the call, so it can't go stale, and the setters refuse
    // with a warning.
    template <class Self, class Interface>
    class MepCurveInsulationObject : public InsulationObject<Self, Interface>
    {
    public:
        zund::ElementId GetHostCurveId() const override { return this->GetHostId(); }
        bool SetHostCurveId(const zund::ElementId& id) override { return GetSelf().SetHostId(id); }
        zund::ElementId GetBuildingStoreyId() const override { return GetSelf().m_BuildingStoreyId; }
        bool SetBuildingStoreyId(const zund::ElementId& id) override { return zund::AssignField(this, GetSelf().m_BuildingStoreyId, id); }
        zund::ElementId GetMepSystemId() const override { return GetSelf().m_MepSystemId; }
        // Not marked override, so it also compiles with an Interface that doesn't declare it.
        bool SetMepSystemId(const zund::ElementId& id) { return zund::AssignField(this, GetSelf().m_MepSystemId, id); }
        // Derived from the system on each call, so it follows a change of the system id without
        // being stored.
        MEPDisciplineId GetMepDiscipline() const override { return GetDisciplineOfMepSystem(this->GetDocument(), GetSelf().m_MepSystemId); }
        RegenDataId GetIndependentParameterUpdateRdId() const override
        {
            // Created once for each instantiation of the template and shared by its objects; the
            // element tells their data apart.
            static const int s_Kind = this->CreateDataKind(L"IndependentParameterUpdate");
            return GetElementRdId(this->GetOwnerElement(), s_Kind);
        }
        void MarkIndependentParameterUpdateRdId() override { MarkElementRdId(this->GetOwnerElement(), GetIndependentParameterUpdateRdId()); }

        auto GetHost() const // null, with a warning, when it is missing
        {
            const zund::IDocument* const document = this->GetDocument();
            // Looked up by id on each call and not kept, so callers must expect null every time. A
            // curve that isn't of the kind Host counts as missing too.
            const auto* const host =
                document ? zund::ObjectCast<typename Self::Host>(TavoAndZundElementConverter::ToMepCurve(document->GetElement(this->GetHostId()))) : nullptr;
            if (!host)
                zund::Warn(L"pHostCurve为空");
            return host;
        }

        // Its host's place.
        zund::Vector3d GetStartPoint() const override { return AskHost<&IMepCurve::GetStartPoint>(); }
        zund::Vector3d GetEndPoint() const override { return AskHost<&IMepCurve::GetEndPoint>(); }
        zund::ElementId GetAssociatedPlaneId() const override { return AskHost<&IMepCurve::GetAssociatedPlaneId>(); }
        double GetBottomOffset() const override { return AskHost<&IMepCurve::GetBottomOffset>(); }
        // Moving the insulation means moving its host; these setters change nothing.
        bool SetStartPoint(const zund::Vector3d&) override { return zund::Warn(s_PositionOfHost); }
        bool SetStartAndEndPoint(const zund::Vector3d&, const zund::Vector3d&) override { return zund::Warn(s_PositionOfHost); }
        bool SetEndPoint(const zund::Vector3d&) override { return zund::Warn(s_PositionOfHost); }
        bool SetAssociatedPlaneId(const zund::ElementId&) override { return zund::Warn(L"管道保温层依附于管道，由管道决定其定位，不应该单独设置其关联平面"); }
        bool SetBottomOffset(double) override { return zund::Warn(L"管道保温层依附于管道，由管道决定其定位，不应该单独设置其底部偏移"); }

        // What it has not. Code for all curves must not ask it.
        IConnectorManager* GetConnectorManager() override { return nullptr; }
        // Null without a warning, unlike the members below, so code that walks the connectors of a
        // curve has to test for it.
        const IConnectorManager* GetConnectorManager() const override { return nullptr; }
        bool SetConnectorManager(zund::OwnerPtr<IConnectorManager>) override { return zund::Warn(L"暂不支持调用该方法"); }
        IConnector* AddCurveConnector(const zund::Vector3d&) override { return zund::Warn(L"暂不支持调用该方法"); }
        bool RemoveCurveConnector(int32_t) override { return zund::Warn(L"暂不支持调用该方法"); }
        double GetDiameter() const override { return zund::Warn(s_NoSize); }
        bool SetDiameter(double) override { return zund::Warn(s_NoSize); }
        RegenDataId GetSectionSizeRdId() const override { return zund::Warn(s_NoSize); }
        void MarkSectionSizeRdId() override { zund::Warn(s_NoSize); }
        // It has no datum for its place, since the place is the host's.
        RegenDataId GetPositionRdId() const override { return zund::Warn(s_NoSize); }
        RegenDataId GetReferencePlaneRdId() const override { return zund::Warn(s_NoSize); }
        bool SetCurveSimplifyEnum(MepCurveSimplifyEnum) override { return zund::Warn(L"该方法不应被调用"); }
        MepCurveSimplifyEnum GetCurveSimplifyEnum() const override { return zund::Warn(L"该方法不应被调用"); }

    private:
        static constexpr const wchar_t* s_PositionOfHost = L"管道保温层依附于管道，由管道决定其定位，不应该单独设置其位置";
        static constexpr const wchar_t* s_NoSize = L"管道保温层无直接参数,不应调用此方法";

        // Get is a pointer to a const getter of IMepCurve without parameters, and the call through
        // it still dispatches to the host's own override. Without a host the result is an empty
        // value of the getter's return type: GetBottomOffset then gives 0, which looks like a real
        // offset. The warning from GetHost is the only sign.
        template <auto Get>
        auto AskHost() const
        {
            // This conversion requires that Host derives from IMepCurve.
            const IMepCurve* const host = GetHost();
            return host ? (host->*Get)() : decltype((host->*Get)()){};
        }
        // Valid only if Self derives from this template with itself as the first argument.
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
