// The cross-section of a connector: its shape and sizes and, on fittings and devices, which family parameters drive them.
// A section never changes; a connector gets another one.
#pragma once

#include "TavoModelInterface/IConnector.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    // Holds the sizes of all shapes side by side, and the section type tells which of them count:
    // the diameter for round sections, width and height for rectangular and oval ones. Readers
    // should ask for the type first, as the sizes of the other shapes merely keep their defaults.
    class SectionData final : public zund::NdbObjectSchematic, public ISectionData
    {
        ZUND_PERSISTED(tavo::SectionData, zund::NdbObjectSchematic, "ED08A5BB - D98E - 49F9 - 97C4 - 7333DBA97E73", ISectionData)
        ZUND_PROPERTY(SectionType, SectionType, SectionType::Invalid)
        ZUND_PROPERTY(double, Diameter, 0.0)
        ZUND_PROPERTY(zund::UniIdentity, DiameterOrRadiusBindingParameterUid)
        ZUND_PROPERTY(double, Width, 0.0)
        ZUND_PROPERTY(zund::UniIdentity, WidthBindingParameterUid)
        ZUND_PROPERTY(double, Height, 0.0)
        ZUND_PROPERTY(zund::UniIdentity, HeightBindingParameterUid)
        ZUND_PROPERTY(double, Angle, 0.0)
        ZUND_PROPERTY(zund::UniIdentity, AngleBindingParameterUid)
        ZUND_PROPERTY(Bool, IsUseRadiusUid, true)

    public:
        // Leaves the type Invalid, so such a section equals no other until its properties are
        // filled.
        SectionData() = default;
        SectionData(double diameter, double angle);
        SectionData(double width, double height, double angle);
        SectionData(double width, double height, double angle, const zund::UniIdentity& widthUid, const zund::UniIdentity& heightUid,
                    const zund::UniIdentity& angleUid, SectionType type);
        // isRadiusBound tells whether diameterOrRadiusUid names a radius or a diameter parameter.
        // The first argument is a diameter in both cases.
        SectionData(double diameter, double angle, bool isRadiusBound, const zund::UniIdentity& diameterOrRadiusUid, const zund::UniIdentity& angleUid);

        // The copy takes the bindings along with the sizes and belongs to the caller.
        zund::OwnerPtr<ISectionData> Clone() const override { return std::make_unique<SectionData>(*this); }
        SectionType GetSectionType() const override { return m_SectionType; }
        double GetDiameter() const override { return m_Diameter; }
        double GetWidth() const override { return m_Width; }
        double GetHeight() const override { return m_Height; }
        double GetAngle() const override { return m_Angle; }
        // The binding getters return references into this section, so they must not be kept beyond
        // its life.
        const zund::UniIdentity& GetDiameterOrRadiusBindingParameterUid() const override { return m_DiameterOrRadiusBindingParameterUid; }
        const zund::UniIdentity& GetWidthBindingParameterUid() const override { return m_WidthBindingParameterUid; }
        const zund::UniIdentity& GetHeightBindingParameterUid() const override { return m_HeightBindingParameterUid; }
        const zund::UniIdentity& GetAngleBindingParameterUid() const override { return m_AngleBindingParameterUid; }
        // Concerns the bound parameter only. GetArea reads m_Diameter as a diameter whatever this
        // says, so a parameter value of 100 for a radius belongs to a stored diameter of 200.
        bool IsUseRadiusUid() const override { return m_IsUseRadiusUid; }
        double GetArea() const override;
        bool IsEqual(const ISectionData* other) const override; // in shape and sizes
    };
} // namespace tavo
