// What documents keep of an air terminal's place on its duct, beside its position.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    // External data attached to the terminal's element. It points back to that element without
    // owning it, and starts with no owner, a dragged index of -1 and room for two duct
    // coordinates.
    class AirTerminalData final : public zund::NdbObjectSchematic, public MepExternalData
    {
        ZUND_PERSISTED(tavo::AirTerminalData, zund::NdbObjectSchematic, "10AE721F - 7365 - 4854 - B235 - 241AA68ADAE2", MepExternalData)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(int32_t, DraggedControlPointIndex, -1)
        ZUND_PROPERTY(zund::NdbVector<zund::Coordinate3d>, DuctConnectorCoordinates, 2)
        ZUND_PROPERTY(zund::Coordinate3d, AirTerminalCoordinate)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static zund::OwnerPtr<AirTerminalData> Create() { return std::make_unique<AirTerminalData>(); }
        // Warns when no owner has been set.
        zund::ElementId GetOwnerElementId() const;
        // Agrees to whatever parameter it is given and stores nothing, so true does not mean that
        // a value was taken over.
        bool SetNativeParameter(const zund::IParameter*, std::wstring*) override { return true; }
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;

        const zund::Coordinate3d& GetDuctConnectorCoordinate(int32_t index) const; // 0 and 1
        // False, with nothing changed, for an index outside the stored coordinates.
        bool SetDuctConnectorCoordinate(int32_t index, const zund::Coordinate3d& frame);
        // Does not check the index, so -1 can be set again.
        bool SetDraggedControlPointIndex(int32_t index) { return zund::AssignField(this, m_DraggedControlPointIndex, index); }
    };
} // namespace tavo
