// The cross-section of a curve as the network knows it: round, rectangular, or none that fittings can be made for.
#pragma once

#include "TavoModelInterface/Enumerations.h"

namespace tavo
{
    class IMepCurve;
    class ISectionData;

    class MepNetworkSectionData
    {
    public:
        MepNetworkSectionData() = default;
        explicit MepNetworkSectionData(double diameter) : m_SectionType(SectionType::Round), m_Width(diameter) {}
        MepNetworkSectionData(double width, double height) : m_SectionType(SectionType::Rectangular), m_Width(width), m_Height(height) {}
        static MepNetworkSectionData Of(const IMepCurve* curve); // a wire has none
        static MepNetworkSectionData Of(const ISectionData* section);

        bool IsInvalid() const { return m_SectionType == SectionType::Invalid; }
        SectionType GetSectionType() const { return m_SectionType; }
        double GetDiameter() const { return m_Width; }
        double GetWidth() const { return m_Width; }
        double GetHeight() const { return m_Height; }

        bool operator==(const MepNetworkSectionData& other) const; // false for two without a section
        bool operator<(const MepNetworkSectionData& other) const;

    private:
        SectionType m_SectionType = SectionType::Invalid;
        double m_Width = 0; // of a round section the diameter
        double m_Height = 0;
    };
} // namespace tavo
