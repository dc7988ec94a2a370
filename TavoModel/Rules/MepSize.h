// One size of a size list: the diameter by which it is called, with the inner and outer diameter that belong to it.
#pragma once

#include <cmath>
#include <initializer_list>

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/MepSizes.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Whether a list offers the size: something can have it, and what belongs to it is known or 0.
    inline bool IsOffered(double size, std::initializer_list<double> others = {})
    {
        // Infinite and NaN values are refused along with negative ones, and the first bad value
        // ends the check.
        for (const double other : others)
            if (!std::isfinite(other) || other < 0)
                return zund::Warn(L"尺寸不合法");
        // Here 0 isn't enough: a size of 100 with others 90 and 110 passes, a size of 0 fails
        // whatever the others are.
        return (std::isfinite(size) && size > 0) || zund::Warn(L"尺寸不合法");
    }
    // The values are tested one by one; the inner diameter isn't compared with the outer.
    inline bool IsOffered(const IMepSize& size)
    {
        return IsOffered(size.GetNominalDiameter(), {size.GetInnerDiameter(), size.GetOuterDiameter()});
    }
    inline bool IsOffered(const IConduitSize& size)
    {
        return IsOffered(size.GetNominalDiameter(), {size.GetInnerDiameter(), size.GetOuterDiameter(), size.GetBendRadius()});
    }
    // A wire has only its area to test, so the list of others stays empty.
    inline bool IsOffered(const IWireSize& size)
    {
        return IsOffered(size.GetCrossSectionalArea());
    }

    // The diameters start at 0, so a size made by default isn't offered until its nominal diameter
    // is set.
    class MepSize final : public zund::NdbObjectSchematic, public IMepSize
    {
        ZUND_PERSISTED(tavo::MepSize, zund::NdbObjectSchematic, "161bb8da - 1b2e - 4fe6 - af72 - 2a5685d6dc7b", IMepSize)
        ZUND_PROPERTY(double, NominalDiameter, 0.0)
        ZUND_PROPERTY(double, InnerDiameter, 0.0)
        ZUND_PROPERTY(double, OuterDiameter, 0.0)

    public:
        MepSize() = default;
        // Takes the values as they are; MepSizeSettingsObject calls IsOffered before it adds a
        // size to a set.
        explicit MepSize(const MepSizeInput& input)
            : m_NominalDiameter(input.NominalDiameter), m_InnerDiameter(input.InnerDiameter), m_OuterDiameter(input.OuterDiameter)
        {
        }

        // The copy belongs to the caller.
        zund::OwnerPtr<IMepSize> Clone() const override { return std::make_unique<MepSize>(*this); }
        double GetNominalDiameter() const override { return m_NominalDiameter; }
        bool SetNominalDiameter(double value) override { return zund::AssignField(this, m_NominalDiameter, value); }
        double GetInnerDiameter() const override { return m_InnerDiameter; }
        bool SetInnerDiameter(double value) override { return zund::AssignField(this, m_InnerDiameter, value); }
        double GetOuterDiameter() const override { return m_OuterDiameter; }
        bool SetOuterDiameter(double value) override { return zund::AssignField(this, m_OuterDiameter, value); }
    };
} // namespace tavo
