// Wires between electrical devices: lines through points in a plan, or risers from one plan to another. Their ends follow
// what they are connected to by themselves.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IWire : public IMepCurve
    {
    public:
        ZUND_OBJECT(tavo::IWire, IMepCurve)
        static const zund::UniIdentity& GetImplementationUid()
        {
            static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IWire")};
            return uid;
        }
        static IWire* Create(const WireInput& input) { return TavoIModelFactory::GetOrNone().CreateWire(input); }

        // The points from start to end. A change that would bring neighbours too near to each other, or too far apart, is refused.
        virtual bool AddVertex(const zund::Vector3d& point) = 0; // at the end; as near as one likes, like those inserted
        virtual void ConnectTo(IConnector* startTo, IConnector* endTo) = 0;
        virtual zund::Vector3d QueryAfterConnectTo() const { return {}; }
        virtual zund::Vector3d GetVertex(int32_t index) const = 0;
        virtual bool InsertVertex(int32_t index, const zund::Vector3d& point) = 0;
        virtual bool RemoveVertex(int32_t index) = 0; // two always stay
        virtual bool SetVertex(int32_t index, const zund::Vector3d& point) = 0;
        virtual int32_t GetVertexCount() const = 0;

        virtual tavo::WiringType GetWiringType() const = 0;
        virtual bool SetWiringType(tavo::WiringType type) = 0;
        virtual bool QueryAfterSetWiringType() const { return false; }
        virtual std::wstring GetWireNumber() const = 0; // "1" to "8", "4+1" or "3+2"
        virtual bool SetWireNumberValue(WireNum value) = 0;
        virtual bool SetWireNumber(const std::wstring& text) = 0;
        virtual WireNum GetWireNumberValue() const = 0;
        virtual bool IsShowWireNum() const = 0;
        virtual bool SetIsShowWireNum(bool isShown) = 0;
        virtual zund::ElementId GetConduitTypeId() const = 0; // in which the wire runs
        virtual bool SetConduitTypeId(const zund::ElementId& id) = 0;
        virtual std::wstring GetConduitTypeName() const = 0;
        virtual const std::wstring& GetConduitSpec() const = 0; // its nominal diameter
        virtual bool SetConduitSpec(const std::wstring& text) = 0;
        virtual const std::wstring& GetWireSpec() const = 0;
        virtual bool SetWireSpec(const std::wstring& text) = 0;
        virtual tavo::LayingMode GetLayingMode() const = 0;
        virtual bool SetLayingMode(tavo::LayingMode mode) = 0;
        virtual tavo::FireProtectionType GetFireProtectionType() const = 0;
        virtual bool SetFireProtectionType(tavo::FireProtectionType type) = 0;
        virtual tavo::WireUse GetWireUse() const = 0;
        virtual bool SetWireUse(tavo::WireUse use) = 0;
        virtual double GetCrossSectionalArea() const = 0;
        virtual bool SetCrossSectionalArea(double area) = 0;
        virtual const std::wstring& GetCircuitNumber() const = 0;
        virtual bool SetCircuitNumber(const std::wstring& text) = 0;
        virtual bool IsSameParameterWire(const IWire* other) const = 0;

        virtual zund::ElementId GetModelViewId() const = 0; // the plan in which it is drawn, or from which a riser starts
        virtual bool SetModelViewId(const zund::ElementId& id) = 0;
        virtual zund::ElementId GetTargetModelViewId() const = 0; // to which a riser leads
        virtual bool SetTargetModelViewId(const zund::ElementId& id) = 0;
        virtual bool IsVerticalWire() const = 0; // a riser

        // The points as a view shows them: at the symbols that the wire is connected to. A proxy stands for what lies in a linked document.
        virtual std::vector<zund::Vector3d> GetViewVertices(const zund::IModelView* view, const zund::ILinkElementProxy* startProxy,
                                                            const zund::ILinkElementProxy* endProxy) const = 0;
        // Moves the free points so that the wire shows where it was drawn before its ends were connected.
        virtual void ResetWireVerticesAfterConnection(const zund::ILinkElementProxy* startProxy, const zund::ILinkElementProxy* endProxy) = 0;
        virtual const std::vector<zund::Vector3d>& GetVertices() const = 0;
        virtual RegenDataId GetMepSystemChangeRdId() const = 0;
        virtual void MarkMepSystemChangeRdId() = 0;
    };
} // namespace tavo
