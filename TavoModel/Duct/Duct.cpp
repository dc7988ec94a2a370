/*
 * Creates ducts and keeps their sizes in the form that the section of the duct type asks for. The
 * section is not stored but looked up through the type each time, while the sizes are either a
 * diameter with both sides zero, or two sides with the diameter zero. Create gives the element its
 * components before the sizes; the setters and FollowType take the sizes from one form to the
 * other, and the derived measures at the end only read them.
 */
#include "TavoModel/Duct/Duct.h"

#include "TavoModel/Duct/DuctComponents.h"
#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundFoundation/Text.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(Duct)

    namespace
    {
        // Names the fields that came with class versions 2, 3 and 4, by their property names in
        // the class.
        const AddedFields s_Version2(Duct::GetClassId(), 2, {L"HorizontalAlignment", L"VerticalAlignment"});
        const AddedFields s_Version3(Duct::GetClassId(), 3, {L"CurveSimplifyEnum"});
        const AddedFields s_Version4(Duct::GetClassId(), 4, {L"DuctInsulationId"});

        std::wstring ToText(double size)
        {
            return StringUtil::ToWString(size, 0) + L"mm";
        }
    } // namespace

    Duct* Duct::Create(const DuctInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        if (!TavoAndZundElementConverter::ToDuctType(input.Document->GetElement(input.TypeId)))
            return Warn(L"无效pDuctType");
        Duct* const duct = MepCurveObjectUtils::CreateElement<Duct>(input, IDuct::GetImplementationUid());
        if (!duct)
            return Warn(L"创建pDuct失败");
        IElement* const element = duct->GetOwnerElement();
        // Until Complete is called, each return gives up the new element, for example when a
        // setter refuses a size.
        CreationGuard guard(element);
        element->SetElementTransformationComponent(std::make_unique<DuctTransformationComponent>());
        element->SetElementViewSpecificShapeComponent(std::make_unique<DuctViewSpecificShapeComponent>());
        element->SetElementCopyStrategyComponent(std::make_unique<DuctCopyStrategyComponent>(element));
        element->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<DuctParametersCustomizer>(element));
        element->GetElementParameters()->SetParameterGroupOverride(std::make_unique<DuctParameterGroupBehavior>());
        AddCalculatedParameters(element);
        switch (duct->GetSectionType())
        {
        case SectionType::Round:
            if (!duct->SetDiameter(input.Diameter))
                return nullptr;
            break;
        case SectionType::Rectangular:
        case SectionType::Oval:
            if (!duct->SetWidth(input.Width) || !duct->SetHeight(input.Height))
                return nullptr;
            break;
        default:
            Warn(L"截面信息设置不合理");
        }
        duct->SetCurveNormal(input.CurveNormal);
        // Comes after the sizes: SetDiameter puts both alignments back to the middle, and SetWidth
        // and SetHeight would shift the axis to hold an aligned side in place.
        duct->SetHorizontalAlignment(input.HorizontalAlignment);
        duct->SetVerticalAlignment(input.VerticalAlignment);
        guard.Complete();
        return duct;
    }

    void Duct::AddCalculatedParameters(IElement* element)
    {
        MepCurveObjectUtils::AddCalculatedParameters(element,
                                                     {GetParamDef_AirVolumeParameter(), GetParamDef_AirVelocityParameter(), GetParamDef_PressureLossParameter(),
                                                      GetParamDef_SpecificFrictionParameter(), GetParamDef_ReynoldsNumberParameter()});
    }

    // --- the section ---

    SectionType Duct::GetSectionType() const
    {
        if (!GetDocument())
            return Warn(L"无效pDocument"), SectionType::Invalid;
        const IDuctType* const pDuctType = TavoAndZundElementConverter::ToDuctType(std::as_const(*GetDocument()).GetElement(GetTypeId()));
        return pDuctType ? static_cast<SectionType>(pDuctType->GetSectionType()) : (Warn(L"无效pDuctType"), SectionType::Invalid);
    }

    void Duct::FollowType()
    {
        // Does nothing where the sizes already fit the section, as from rectangular to oval. A
        // duct of 500 by 300 that turns round gets the diameter 500, and a round one of 400 that
        // turns rectangular becomes 400 by 400.
        const SectionType section = GetSectionType();
        if (section == SectionType::Round && m_Diameter == 0 && m_Width > 0)
            SetDiameter(m_Width);
        if ((section == SectionType::Rectangular || section == SectionType::Oval) && m_Width == 0 && m_Diameter > 0)
        {
            // Written straight to the fields and not through SetWidth and SetHeight, so the axis
            // stays where it is. The section size is then marked as changed by hand, once for all
            // three.
            AssignField(this, m_Width, m_Diameter);
            AssignField(this, m_Height, m_Diameter);
            AssignField(this, m_Diameter, 0.0);
            MarkSectionSizeRdId();
        }
    }

    bool Duct::SetDiameter(double diameter)
    {
        // Checked before anything is written, so a refused size leaves the duct as it was.
        if (!IsSectionSize(diameter, L"直径不能小于0"))
            return false;
        AssignSize(m_Diameter, diameter);
        SetHorizontalAlignment(tavo::HorizontalAlignment::Centre);
        SetVerticalAlignment(tavo::VerticalAlignment::Middle);
        // FollowType relies on these zeros to tell that the sizes are those of a round duct.
        return AssignField(this, m_Width, 0.0) && AssignField(this, m_Height, 0.0);
    }

    bool Duct::SetWidth(double width)
    {
        return IsSectionSize(width, L"宽度不能小于0") && SetSideOfAny(m_Width, width, MepCurveSides::GetMoveForWidth);
    }

    bool Duct::SetHeight(double height)
    {
        return IsSectionSize(height, L"高度不能小于0") && SetSideOfAny(m_Height, height, MepCurveSides::GetMoveForHeight);
    }

    // A round duct that becomes rectangular keeps its diameter until both sides are known.
    bool Duct::SetSideOfAny(double& side, double size, Vector3d (*getMove)(const IMepCurve&, double))
    {
        // With a diameter of 400, SetWidth(600) counts from 400, as there is no width yet, and
        // keeps the diameter because the height is still 0. SetHeight(300) then counts from 400
        // too, finds both sides known and clears the diameter.
        if (!SetSide(side, m_Diameter > 0 ? m_Diameter : side, size, getMove))
            return false;
        if (m_Width > 0 && m_Height > 0)
            AssignField(this, m_Diameter, 0.0);
        return true;
    }

    std::optional<Vector3d> Duct::GetSectionUp() const
    {
        return MepCurveSides::GetSquareNormal(*this, m_CurveNormal, Vector3d::UnitY);
    }

    std::wstring Duct::GetSizeString() const
    {
        switch (GetSectionType())
        {
        case SectionType::Round:
            return ToText(m_Diameter);
        case SectionType::Rectangular:
        case SectionType::Oval:
            return ToText(m_Width) + L"x" + ToText(m_Height);
        default:
            return {};
        }
    }

    double Duct::GetEquivalentDiameter() const
    {
        // 500 by 300 gives 1.3 * 150000^0.625 / 800^0.25, about 420. Sections other than
        // rectangular give 0, and so do two sides of 0, which would otherwise divide by zero.
        const bool isKnown = GetSectionType() == SectionType::Rectangular && m_Width + m_Height > 0;
        return isKnown ? 1.3 * std::pow(m_Width * m_Height, 0.625) / std::pow(m_Width + m_Height, 0.25) : 0;
    }

    double Duct::GetHydraulicDiameter() const
    {
        switch (GetSectionType())
        {
        case SectionType::Round:
            return m_Diameter;
        case SectionType::Rectangular:
        case SectionType::Oval:
            // Four times the area over the perimeter, shortened: 500 by 300 gives 300000 / 800 =
            // 375.
            return m_Width + m_Height > 0 ? 2 * m_Width * m_Height / (m_Width + m_Height) : 0;
        default:
            return 0;
        }
    }

    double Duct::GetSurfaceArea() const
    {
        switch (GetSectionType())
        {
        case SectionType::Round:
            return Constants::MATH_PI * m_Diameter * GetLength();
        case SectionType::Rectangular:
            return 2 * (m_Width + m_Height) * GetLength();
        case SectionType::Oval:
            // Two half circles as high as the duct, joined by flat sides of width minus height.
            // 500 by 300 has a perimeter of about 942.5 + 400 = 1342.5.
            return (Constants::MATH_PI * m_Height + 2 * (m_Width - m_Height)) * GetLength();
        default:
            return 0;
        }
    }
} // namespace tavo
