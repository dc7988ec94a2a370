// One size of a size list: the diameter by which it is called, with the inner and outer diameter that belong to it.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/MepSizes.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    class MepSize final : public zund::NdbObjectSchematic, public IMepSize
    {
        ZUND_PERSISTED(tavo::MepSize, zund::NdbObjectSchematic, "161bb8da - 1b2e - 4fe6 - af72 - 2a5685d6dc7b", IMepSize)
        ZUND_PROPERTY(double, NominalDiameter, 0.0)
        ZUND_PROPERTY(double, InnerDiameter, 0.0)
        ZUND_PROPERTY(double, OuterDiameter, 0.0)

    public:
        MepSize() = default;
        explicit MepSize(const MepSizeInput& input)
            : m_NominalDiameter(input.NominalDiameter), m_InnerDiameter(input.InnerDiameter), m_OuterDiameter(input.OuterDiameter)
        {
        }

        zund::OwnerPtr<IMepSize> Clone() const override { return std::make_unique<MepSize>(*this); }
        double GetNominalDiameter() const override { return m_NominalDiameter; }
        bool SetNominalDiameter(double value) override { return zund::AssignField(this, m_NominalDiameter, value); }
        double GetInnerDiameter() const override { return m_InnerDiameter; }
        bool SetInnerDiameter(double value) override { return zund::AssignField(this, m_InnerDiameter, value); }
        double GetOuterDiameter() const override { return m_OuterDiameter; }
        bool SetOuterDiameter(double value) override { return zund::AssignField(this, m_OuterDiameter, value); }
    };
} // namespace tavo
