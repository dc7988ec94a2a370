/*
 * Reads the cross-section of a curve or of section data into one value, and compares such values
 * within a tolerance. Both readers share one template, which takes the diameter or the width and
 * height by section type; other types give a warning instead of a size.
 */
#include "TavoModel/NetworkUpdater/MepNetworkSectionData.h"

#include "TavoModelInterface/IWire.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;

        template <class Source>
        MepNetworkSectionData Read(SectionType type, const Source& source)
        {
            switch (type)
            {
            case SectionType::Round:
                return MepNetworkSectionData(source.GetDiameter());
            case SectionType::Rectangular:
                return MepNetworkSectionData(source.GetWidth(), source.GetHeight());
            case SectionType::Oval:
                return Warn(L"暂不支持椭圆截面管道");
            default:
                return Warn(L"非法类型");
            }
        }
    } // namespace

    MepNetworkSectionData MepNetworkSectionData::Of(const IMepCurve* curve)
    {
        if (!curve)
            return Warn(L"pMepCurve为空");
        // For a wire this is no fault, so it gets the empty section without a warning.
        if (curve->QueryObject(IWire::ClassType()))
            return {};
        const IMepCurveType* const pMepCurveType = curve->GetMepCurveType();
        if (!pMepCurveType)
            return Warn(L"pMepCurveType为空");
        return Read(static_cast<SectionType>(pMepCurveType->GetSectionType()), *curve);
    }

    MepNetworkSectionData MepNetworkSectionData::Of(const ISectionData* section)
    {
        if (!section)
            return Warn(L"pSectionData为空");
        return Read(section->GetSectionType(), *section);
    }

    // A section that couldn't be read equals nothing, not even another such one, so it can't pass
    // for a matching size.
    bool MepNetworkSectionData::operator==(const MepNetworkSectionData& other) const
    {
        return !IsInvalid() && m_SectionType == other.m_SectionType && MathUtils::IsEqual(m_Width, other.m_Width, Eps) &&
               MathUtils::IsEqual(m_Height, other.m_Height, Eps);
    }

    // Orders by type, then width, then height. Widths within the tolerance count as equal, so 200
    // by 100 comes before 200 by 150. Unlike with ==, two without a section are equivalent here,
    // as neither is less.
    bool MepNetworkSectionData::operator<(const MepNetworkSectionData& other) const
    {
        if (m_SectionType != other.m_SectionType)
            return m_SectionType < other.m_SectionType;
        if (!MathUtils::IsEqual(m_Width, other.m_Width, Eps))
            return m_Width < other.m_Width;
        return MathUtils::IsLessThan(m_Height, other.m_Height, Eps);
    }
} // namespace tavo
