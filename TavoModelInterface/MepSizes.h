// The sizes that pipes, ducts, cable trays, conduits and wires come in, and the orders in which lists keep them.
#pragma once

#include <cmath>

#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundDatabase/NdbObject.h"

namespace tavo
{
    class IMepSize : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IMepSize, zund::IDbObject)
        static zund::OwnerPtr<IMepSize> Create(const MepSizeInput& input) { return TavoIModelFactory::GetOrNone().CreateMepSize(input); }

        virtual zund::OwnerPtr<IMepSize> Clone() const = 0;
        virtual double GetNominalDiameter() const = 0;
        virtual bool SetNominalDiameter(double value) = 0;
        virtual double GetInnerDiameter() const = 0;
        virtual bool SetInnerDiameter(double value) = 0;
        virtual double GetOuterDiameter() const = 0;
        virtual bool SetOuterDiameter(double value) = 0;
    };

    class IConduitSize : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IConduitSize, zund::IDbObject)
        static zund::OwnerPtr<IConduitSize> Create(const ConduitSizeInput& input) { return TavoIModelFactory::GetOrNone().CreateConduitSize(input); }

        virtual zund::OwnerPtr<IConduitSize> Clone() const = 0;
        virtual double GetNominalDiameter() const = 0;
        virtual bool SetNominalDiameter(double value) = 0;
        virtual double GetInnerDiameter() const = 0;
        virtual bool SetInnerDiameter(double value) = 0;
        virtual double GetOuterDiameter() const = 0;
        virtual bool SetOuterDiameter(double value) = 0;
        virtual double GetBendRadius() const = 0;
        virtual bool SetBendRadius(double value) = 0;
    };

    class IWireSize : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IWireSize, zund::IDbObject)
        static zund::OwnerPtr<IWireSize> Create(const WireSizeInput& input) { return TavoIModelFactory::GetOrNone().CreateWireSize(input); }

        virtual zund::OwnerPtr<IWireSize> Clone() const = 0;
        virtual double GetCrossSectionalArea() const = 0;
        virtual bool SetCrossSectionalArea(double value) = 0;
    };

    // Ascending, after what is no number; values closer than the tolerance are the same entry of a list.
    struct MepDoubleCompare
    {
        MepDoubleCompare(double tolerance = TavoConstants::MinSizeTolerance) : Tolerance(tolerance) {}
        bool operator()(double a, double b) const { return std::isnan(a) ? !std::isnan(b) : b - a >= Tolerance; }
        double Tolerance;

    protected:
        // An empty entry, as damaged documents have them, comes before all others.
        template <class Size>
        bool IsLess(const zund::OwnerPtr<Size>& a, const zund::OwnerPtr<Size>& b, double (Size::*getValue)() const) const
        {
            return a && b ? (*this)((a.get()->*getValue)(), (b.get()->*getValue)()) : !a && b;
        }
    };
    struct MepSizeLessCompare : MepDoubleCompare // by nominal diameter
    {
        using MepDoubleCompare::MepDoubleCompare;
        bool operator()(const zund::OwnerPtr<IMepSize>& a, const zund::OwnerPtr<IMepSize>& b) const { return IsLess(a, b, &IMepSize::GetNominalDiameter); }
    };
    struct ConduitSizeLessCompare : MepDoubleCompare // by nominal diameter
    {
        using MepDoubleCompare::MepDoubleCompare;
        bool operator()(const zund::OwnerPtr<IConduitSize>& a, const zund::OwnerPtr<IConduitSize>& b) const
        {
            return IsLess(a, b, &IConduitSize::GetNominalDiameter);
        }
    };
    struct WireSizeLessCompare : MepDoubleCompare // by area
    {
        using MepDoubleCompare::MepDoubleCompare;
        bool operator()(const zund::OwnerPtr<IWireSize>& a, const zund::OwnerPtr<IWireSize>& b) const
        {
            return IsLess(a, b, &IWireSize::GetCrossSectionalArea);
        }
    };
} // namespace tavo
