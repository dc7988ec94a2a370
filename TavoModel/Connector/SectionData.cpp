/*
 * Builds cross-sections and answers the two questions asked of them: how large the area is and
 * whether two sections match. The constructors that take sizes alone delegate to the ones that
 * also take parameter bindings, so each family of shapes is filled in at one place. The shape then
 * decides which sizes GetArea and IsEqual read.
 */
#include "TavoModel/Connector/SectionData.h"

#include "ZundDatabase/NdbUpgrade.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::SectionData)

namespace tavo
{
    namespace
    {
        // The names must match the properties declared in the header. Renaming carries a stored
        // binding over to its new name, where dropping and adding would lose it.
        void NDBUpgradeSectionDataToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbRenamePropertyChange(L"DiameterBindingParameterUid", L"DiameterOrRadiusBindingParameterUid"));
            change.AddPropertyChange(NdbAddPropertyChange(L"IsUseRadiusUid"));
        }
        const NdbClassSchemaVersion s_Version2(SectionData::GetClassId(), 2, NDBUpgradeSectionDataToVersion2);
    } // namespace

    // Two numbers mean a round section, three a rectangular one, so leaving out the angle of a
    // rectangle silently gives a circle.
    SectionData::SectionData(double diameter, double angle) : SectionData(diameter, angle, true, {}, {}) {}

    SectionData::SectionData(double width, double height, double angle) : SectionData(width, height, angle, {}, {}, {}, SectionType::Rectangular) {}

    // The diameter stays at its default of 0. An oval has to come through here, as the shorter
    // constructor fixes the type to Rectangular.
    SectionData::SectionData(double width, double height, double angle, const UniIdentity& widthUid, const UniIdentity& heightUid, const UniIdentity& angleUid,
                             SectionType type)
        : m_SectionType(type), m_Width(width), m_WidthBindingParameterUid(widthUid), m_Height(height), m_HeightBindingParameterUid(heightUid), m_Angle(angle),
          m_AngleBindingParameterUid(angleUid), m_IsUseRadiusUid(false)
    {
    }

    SectionData::SectionData(double diameter, double angle, bool isRadiusBound, const UniIdentity& diameterOrRadiusUid, const UniIdentity& angleUid)
        : m_SectionType(SectionType::Round), m_Diameter(diameter), m_DiameterOrRadiusBindingParameterUid(diameterOrRadiusUid), m_Angle(angle),
          m_AngleBindingParameterUid(angleUid), m_IsUseRadiusUid(isRadiusBound)
    {
    }

    double SectionData::GetArea() const
    {
        switch (m_SectionType)
        {
        case SectionType::Invalid:
            return Warn(L"连接点截面类型不正确");
        case SectionType::Round:
            // A diameter of 200 gives 200 * 200 * π/4, about 31416.
            return m_Diameter * m_Diameter * Constants::MATH_PI_4;
        case SectionType::Rectangular:
            return m_Width * m_Height;
        case SectionType::Oval:
            // An oval counts as an ellipse with width and height as its axes: 400 by 200 gives
            // about 62832, against 80000 for the rectangle.
            return m_Width * m_Height * Constants::MATH_PI_4;
        }
        return Warn(L"暂时还未支持");
    }

    bool SectionData::IsEqual(const ISectionData* other) const
    {
        // An invalid section equals nothing, not even itself. Since the types already agree here,
        // testing this one for Invalid covers both.
        if (!other || m_SectionType != other->GetSectionType() || m_SectionType == SectionType::Invalid)
            return false;
        const auto isEqual = [](double a, double b) { return MathUtils::IsEqual(a, b, Constants::DOUBLE_EPS); };
        switch (m_SectionType)
        {
        case SectionType::Round:
            return isEqual(m_Diameter, other->GetDiameter());
        case SectionType::Rectangular:
        case SectionType::Oval:
            // Width and height are compared in order, so 400 by 200 differs from 200 by 400 even
            // if the angles make up for it. Angles and bindings do not count.
            return isEqual(m_Width, other->GetWidth()) && isEqual(m_Height, other->GetHeight());
        default:
            return Warn(L"暂时还未支持");
        }
    }
} // namespace tavo
