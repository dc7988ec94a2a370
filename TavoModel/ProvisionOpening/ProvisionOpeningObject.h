// What both kinds of provision openings keep: a section, sizes, directions, and the ids of their curves and structures. A kind adds
// the fields, and is created in its own way. Other values redraw only those whose family reads them.
#pragma once

#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Self is the concrete class, which declares the fields and makes this base a friend;
    // Interface is what callers see. Setters for the section, directions and sizes check the
    // value, store it and mark the section-size data. The id lists are stored without a check or a
    // mark.
    template <class Self, class Interface>
    class ProvisionOpeningObject : public zund::NdbObjectSchematic, public Interface
    {
        using Ids = std::vector<zund::ElementId>;

    public:
        // Null is refused, so an owner can be replaced here but not cleared.
        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"无效pOwnerElement");
            GetSelf().m_OwnerElement = element;
            return true;
        }
        // A caller may change the element it gets from this overload, so it goes through
        // FieldForWrite; the const overload just reads.
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        void ReportParents(zund::IElementParentReporter& reporter) const override
        {
            // The ids are reported as weak parents, and one that stands in both lists is reported
            // twice.
            for (const Ids* const ids : {&GetMepCurveIds(), &GetStructureIds()})
                for (const zund::ElementId& id : *ids)
                    reporter.ReportWeak(id);
        }

        const Ids& GetMepCurveIds() const override { return GetSelf().m_MepCurveIds; }
        bool SetMepCurveIds(const Ids& ids) override { return zund::AssignField(this, GetSelf().m_MepCurveIds, ids); }
        const Ids& GetStructureIds() const override { return GetSelf().m_StructureIds; }
        bool SetStructureIds(const Ids& ids) override { return zund::AssignField(this, GetSelf().m_StructureIds, ids); }

        SectionType GetSectionType() const override { return GetSelf().m_SectionType; }
        bool SetSectionType(int32_t type) override
        {
            // The number is cast first and then compared with the two known shapes, so any other
            // integer is refused and the field keeps its value.
            const auto section = static_cast<SectionType>(type);
            if (section != SectionType::Round && section != SectionType::Rectangular)
                return zund::Warn(L"孔洞截面形状不正确");
            return Assign(GetSelf().m_SectionType, section);
        }
        const zund::Vector3d& GetDirection() const override { return GetSelf().m_Direction; }
        bool SetDirection(const zund::Vector3d& direction) override { return AssignDirection(GetSelf().m_Direction, direction, L"孔洞长度方向不正确"); }
        const zund::Vector3d& GetUpDirection() const override { return GetSelf().m_UpDirection; }
        bool SetUpDirection(const zund::Vector3d& direction) override
        {
            return AssignDirection(GetSelf().m_UpDirection, direction, L"孔洞截面的高度方向不正确");
        }
        double GetLength() const override { return GetSelf().m_Length; }
        bool SetLength(double length) override { return AssignSize(GetSelf().m_Length, length, L"长度不能小于0"); }
        double GetDiameter() const override { return GetSelf().m_Diameter; }
        bool SetDiameter(double diameter) override { return AssignSize(GetSelf().m_Diameter, diameter, L"直径不能小于0"); }
        double GetWidth() const override { return GetSelf().m_Width; }
        bool SetWidth(double width) override { return AssignSize(GetSelf().m_Width, width, L"宽度不能小于0"); }
        double GetHeight() const override { return GetSelf().m_Height; }
        bool SetHeight(double height) override { return AssignSize(GetSelf().m_Height, height, L"高度不能小于0"); }

        RegenDataId GetSectionSizeRdId() const override { return GetRdId(Datum::SectionSize); }
        void MarkSectionSizeRdId() override
        {
            // Without an owner there is nothing to mark, which lets an opening be filled before
            // its element exists.
            if (GetSelf().m_OwnerElement)
                MarkElementRdId(GetSelf().m_OwnerElement, GetSectionSizeRdId());
        }
        RegenDataId GetPositionRdId() const override { return GetRdId(Datum::Position); }
        RegenDataId GetReferencePlaneRdId() const override { return GetRdId(Datum::ReferencePlane); }

    private:
        // The values are indices into s_Kinds, so their order must match the names listed in
        // GetRdId: SectionSize is 2 and takes the third name.
        enum class Datum : size_t
        {
            Position,
            ReferencePlane,
            SectionSize
        };

        // The cast holds only while Self is the class that derives from this very instantiation.
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }

        RegenDataId GetRdId(Datum datum) const
        {
            // Each concrete class has its own instantiation and so its own list, made on first use
            // from its schema name. The two kinds of openings therefore don't share one list.
            static const std::vector<int> s_Kinds = CreateDataKinds(GetSelf().GetClassSchema()->GetName(), {L"Position", L"ReferencePlane", L"SectionSize"});
            return GetElementRdId(GetSelf().m_OwnerElement, s_Kinds[static_cast<size_t>(datum)]);
        }

        template <class Value>
        bool Assign(Value& field, const Value& value)
        {
            // The result of AssignField is dropped: setting an equal value also marks the data and
            // returns true. False from a setter that uses this means a refused value.
            zund::AssignField(this, field, value);
            MarkSectionSizeRdId();
            return true;
        }
        bool AssignSize(double& field, double size, const wchar_t* refusal)
        {
            // The cast gives both branches the type bool. A refused size changes no field and
            // marks nothing.
            return TavoMathUtils::IsSize(size) ? Assign(field, size) : static_cast<bool>(zund::Warn(refusal));
        }
        // Taken by value because it is normalized here: (0, 3, 4) is stored as (0, 0.6, 0.8). A
        // zero vector can't be normalized and is refused, whether it comes out invalid or still
        // zero.
        bool AssignDirection(zund::Vector3d& field, zund::Vector3d direction, const wchar_t* refusal)
        {
            direction.Normalize();
            const bool isDirection = direction.IsValid() && !direction.IsZero(TavoConstants::TavoAngleRadianTolerance);
            return isDirection ? Assign(field, direction) : static_cast<bool>(zund::Warn(refusal));
        }
    };
} // namespace tavo
