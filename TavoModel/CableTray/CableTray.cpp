/*
 * Creates cable trays and keeps their section sizes within what the shape of their type allows.
 * Create builds the element, attaches its components and passes the input through the same setters
 * that parameter edits use, so both meet the same limits. Those limits rest on GetThickness, which
 * depends on the current shape, and FollowType tests the stored sizes against them again. The
 * upgraders carry stored trays from one schema version to the next, and IsShapeShared tells
 * whether a tray may use the graphics of an equal one.
 */
#include "TavoModel/CableTray/CableTray.h"

#include "TavoModel/CableTray/CableTrayComponents.h"
#include "TavoModel/MepElement/AddedFields.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CableTray)

    namespace
    {
        // Anything but a ladder gets 2.5. GetThickness and IsShapeShared compare stored
        // thicknesses with these values by ==, so a changed number here also changes how existing
        // trays are read.
        double GetThicknessOfNew(CableTrayShape shape)
        {
            return shape == CableTrayShape::Ladder ? 20.0 : 2.5;
        }

        // NaN and infinity never count as greater, so the setters refuse them and FollowType
        // replaces them.
        bool IsGreater(double size, double limit)
        {
            return std::isfinite(size) && MathUtils::IsGreaterThan(size, limit, Constants::DOUBLE_EPS);
        }

        // --- documents of earlier versions ---

        void NDBUpgradeCableTrayToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbDeletePropertyChange(L"SectAlign"));
            change.AddPropertyChange(NdbAddPropertyChange(L"HorizontalAlignment"));
            change.AddPropertyChange(NdbAddPropertyChange(L"VerticalAlignment"));
            // The old value has to come from oldNode, because SectAlign is deleted from the new
            // schema. A failed read or write makes the upgrader return false.
            change.AddCustomizedUpgrader([](const NdbObjectMemoryModelGroupNode* oldNode, NdbObjectMemoryModelGroupNode* newNode) -> bool {
                SectionAlignment old{};
                if (!NdbCustomUpgraderPropertyGetter<SectionAlignment>::GetPropertyValue(oldNode, L"SectAlign", old))
                    return Warn(L"CustomizedInternalObject版本1中没有属性SectAlign?");
                // 1 to 8 are the cells around the middle, row by row.
                const int number = static_cast<int>(old);
                // The cells count from 0 to 8 with 4 in the middle, which the old numbers skip: 4
                // becomes cell 3, 5 stays cell 5. So 6 gives column 6 % 3 = 0 and row 6 / 3 = 2,
                // while any number outside 1 to 8 gives column 1 and row 1.
                const int cell = number < 1 || number > 8 ? 4 : number < 5 ? number - 1 : number;
                if (!NdbCustomUpgraderPropertySetter<HorizontalAlignment>::SetPropertyValue(newNode, L"HorizontalAlignment", HorizontalAlignment(cell % 3)))
                    return Warn(L"设置CustomizedInternalObject版本2中属性horizontalAlignment的新值失败");
                if (!NdbCustomUpgraderPropertySetter<VerticalAlignment>::SetPropertyValue(newNode, L"VerticalAlignment", VerticalAlignment(cell / 3)))
                    return Warn(L"设置CustomizedInternalObject版本2中属性verticalAlignment的新值失败");
                return true;
            });
        }
        const NdbClassSchemaVersion s_Version2(CableTray::GetClassId(), 2, NDBUpgradeCableTrayToVersion2);
        const AddedFields s_Version3(CableTray::GetClassId(), 3, {L"CableTrayUsage"});
        const AddedFields s_Version4(CableTray::GetClassId(), 4, {L"CurveSimplifyEnum"});
    } // namespace

    CableTray* CableTray::Create(const CableTrayInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        CableTray* const tray = MepCurveObjectUtils::CreateElement<CableTray>(input, ICableTray::GetImplementationUid());
        if (!tray)
            return Warn(L"创建pCableTray失败");
        IElement* const element = tray->GetOwnerElement();
        // From here on a failing return takes the new element out of the document again, until
        // Complete is called.
        CreationGuard guard(element);
        if (tray->GetCableTrayShape() == CableTrayShape::None)
            return Warn(L"不支持的电缆桥架类型");
        element->SetElementTransformationComponent(std::make_unique<CableTrayTransformationComponent>());
        element->SetElementViewSpecificShapeComponent(std::make_unique<CableTrayViewSpecificShapeComponent>());
        element->SetElementCopyStrategyComponent(std::make_unique<CableTrayCopyStrategyComponent>(element));
        element->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<CableTrayParametersCustomizer>(element));
        element->GetElementParameters()->SetParameterGroupOverride(std::make_unique<CableTrayParameterGroupBehavior>());
        tray->SetThickness(GetThicknessOfNew(tray->GetCableTrayShape()));
        tray->SetWidth(input.Width); // sizes that are refused leave the tray its own
        tray->SetHeight(input.Height);
        tray->SetHasFireProofCoating(input.HasFireProofCoating);
        tray->SetCurveNormal(input.CurveNormal);
        // The alignments follow the sizes, since SetWidth and SetHeight move the axis by the
        // alignment that the tray holds at that moment.
        tray->SetHorizontalAlignment(input.HorizontalAlignment);
        tray->SetVerticalAlignment(input.VerticalAlignment);
        tray->SetCableTrayUsage(input.CableTrayUsage);
        guard.Complete();
        return tray;
    }

    // --- the section ---

    void CableTray::FollowType()
    {
        // A channel 40 wide passes its limit of 2 * 2.5 + 3 = 8, but as a ladder it needs more
        // than 2 * 20 + 3 = 43 and so becomes 200 wide.
        if (!IsGreater(m_Width, GetLeastWidth()))
            SetWidth(WidthOfNew);
        if (!IsGreater(m_Height, GetLeastHeight()))
            SetHeight(HeightOfNew);
    }

    bool CableTray::SetWidth(double width)
    {
        if (!IsGreater(width, GetLeastWidth()))
            return RefuseValue(L"宽度必须大于两倍的厚度");
        return IsSectionSize(width, L"宽度不能小于0") && SetSide(m_Width, m_Width, width, MepCurveSides::GetMoveForWidth);
    }

    bool CableTray::SetHeight(double height)
    {
        // One thickness counts here, not two, as the tray is open above: a new channel must be
        // higher than 5.5, a new ladder higher than 23.
        if (!IsGreater(height, GetLeastHeight()))
            return RefuseValue(L"高度必须大于厚度");
        return IsSectionSize(height, L"高度不能小于0") && SetSide(m_Height, m_Height, height, MepCurveSides::GetMoveForHeight);
    }

    double CableTray::GetThickness() const
    {
        const CableTrayShape shape = GetCableTrayShape();
        const CableTrayShape other = shape == CableTrayShape::Ladder ? CableTrayShape::Channel : CableTrayShape::Ladder;
        // A stored 2.5 reads as 20 once the type is a ladder, and 20 as 2.5 once it is a channel.
        // Any other thickness, say 4, was set on purpose and stays. The exact comparison works
        // because new trays store these very constants.
        return m_Thickness == GetThicknessOfNew(other) ? GetThicknessOfNew(shape) : m_Thickness;
    }

    void CableTray::SetThickness(const double& thickness)
    {
        AssignField(this, m_Thickness, thickness);
        MarkSectionSizeRdId();
    }

    bool CableTray::SetRungSpace(double space)
    {
        // A space equal to the rung width is refused too, as neighbouring rungs would touch.
        // GetRungPlaces divides by this value.
        if (!std::isfinite(space) || !(space > m_RungWidth))
            return Warn(L"梯型电缆桥架横档间距值不能小于横档的截面宽度");
        AssignField(this, m_RungSpace, space);
        MarkSectionSizeRdId();
        return true;
    }

    std::optional<Vector3d> CableTray::GetSectionUp() const
    {
        return MepCurveSides::GetSquareNormal(*this, m_CurveNormal, Vector3d::UnitX);
    }

    bool CableTray::IsShapeShared() const
    {
        const CableTrayShape shape = GetCableTrayShape();
        // The holder key has no thickness and no rung sizes, so a tray may share its shape only
        // while these are as new. A ladder with a rung space of 300 needs its own shape; a channel
        // with that value does not, as it draws no rungs.
        const bool areRungsAsNew = m_RungSpace == RungSpaceOfNew && m_RungWidth == RungSizeOfNew && m_RungHeight == RungSizeOfNew;
        return m_Thickness == GetThicknessOfNew(shape) && (areRungsAsNew || shape != CableTrayShape::Ladder);
    }
} // namespace tavo
