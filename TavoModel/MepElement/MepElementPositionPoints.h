// The control points of elements: those of the element's position, or of the family instance.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundModel/Family.h"

namespace tavo
{
    // Those of the position. A kind adds its id, its owner and the kind of its data.
    class PositionPoints : public zund::NdbObjectSchematic, public zund::IElementPositionPoints
    {
    public:
        int GetControlPointCount() const override;
        zund::Vector3d GetControlPoint(int index) const override;
        void SetControlPoint(int index, const zund::Vector3d& point) override;
        RegenDataId GetControlPointRdId(int index) const override;
        void MarkControlPointRdId(int index) override;

    protected:
        virtual int GetDataKind() const = 0;
        static int CreateDataKind(const std::wstring& className);
    };

    class MepElementPositionPoints : public PositionPoints
    {
        ZUND_PERSISTED(tavo::MepElementPositionPoints, zund::NdbObjectSchematic, "D1DCEC69 - 6596 - 4DEB - A370 - F5E6A916CA2B", zund::IElementPositionPoints)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    protected:
        int GetDataKind() const override;
    };

    // Fittings and devices derive theirs from this one.
    class MepInstancePositionPoints : public MepElementPositionPoints
    {
        ZUND_PERSISTED(tavo::MepInstancePositionPoints, tavo::MepElementPositionPoints, "B50D29B4 - 3EEE - 4FEB - 83A5 - 951BBC1CD877")
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementPositionPoints>, BaseElementPositionPoints)

    public:
        MepInstancePositionPoints() = default;
        explicit MepInstancePositionPoints(zund::IInstance* instance);
        bool IsComplete() const override { return m_BaseElementPositionPoints != nullptr; }
        zund::IElementPositionPoints* GetBaseElementPositionPointsFW();
        int GetControlPointCount() const override;
        zund::Vector3d GetControlPoint(int index) const override;
        void SetControlPoint(int index, const zund::Vector3d& point) override;
        bool SetOwnerElement(zund::IElement* element) override; // refuses null
    };
} // namespace tavo
