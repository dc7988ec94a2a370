// The line types and hatch patterns of a document, which graphics styles name. Each is carried by an element of its own.
// Their definitions are read from text files, in which a star and a name stand above the rows of numbers that draw it:
//
//     ; a remark
//     *虚线 (Dashed)
//     4, -2
#pragma once

#include "ZundModel/IGenericElement.h"

namespace zund
{
    class StylePatternData : public NdbObjectSchematic, public IDbObject
    {
        using Row = NdbVector<double>;
        ZUND_PERSISTED(zund::StylePatternData, zund::NdbObjectSchematic, "55121379-0B84-4072-BC3E-F767BC444A29", zund::IDbObject)
        ZUND_PROPERTY(std::wstring, Name)
        ZUND_PROPERTY(zund::NdbVector<Row>, Rows)

    public:
        const std::wstring& GetName() const { return m_Name; }
        const NdbVector<Row>& GetRows() const { return m_Rows; }
        void SetName(const std::wstring& name) { m_Name = name; }
        void AddRow(Row row) { m_Rows.push_back(std::move(row)); }
    };

    class ILineTypeData : public StylePatternData
    {
        ZUND_PERSISTED(zund::ILineTypeData, zund::StylePatternData, "798FDDED-7C06-45B7-AAE4-2D0A0B2F1DD3")

    public:
        static std::vector<OwnerPtr<ILineTypeData>> Create(const std::wstring& path); // in the order of the file; none when it can't be read
        OwnerPtr<ILineTypeData> Clone() const;
    };

    class IFillPatternData : public StylePatternData
    {
        ZUND_PERSISTED(zund::IFillPatternData, zund::StylePatternData, "875175DA-724C-4258-BFAE-9FE671B707AE")
        ZUND_PROPERTY(double, Scale, 1.0)
        ZUND_PROPERTY(bool, IsSolidFill, false)

    public:
        static std::vector<OwnerPtr<IFillPatternData>> Create(const std::wstring& path); // likewise
        OwnerPtr<IFillPatternData> Clone() const;
        double GetScale() const { return m_Scale; }
        void SetScale(double scale) { m_Scale = scale; }
        bool IsSolidFill() const { return m_IsSolidFill; }
        void SetIsSolidFill(bool isSolidFill) { m_IsSolidFill = isSolidFill; }
    };

    // What an element carries for either; it goes with the element.
    class StylePattern : public NdbObjectSchematic, public IExternalObject
    {
        ZUND_PERSISTED(zund::StylePattern, zund::NdbObjectSchematic, "38212F36-849D-4D86-A8BC-A5FF1A5FD54D", zund::IExternalObject)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::StylePatternData>, Data)

    public:
        std::wstring GetName() const;
        bool SetOwnerElement(IElement* element) override { return (m_OwnerElement = element) != nullptr; }
        IElement* GetOwnerElement() override { return m_OwnerElement; }
        const IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<ElementId>&) override {}
        void ReportParents(IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return true; }

    protected:
        void SetData(OwnerPtr<StylePatternData> data);
    };

    class ILineTypeNew : public StylePattern
    {
        ZUND_PERSISTED(zund::ILineTypeNew, zund::StylePattern, "038F063F-D952-4CE0-9D6F-78A432F15236")

    public:
        static ILineTypeNew* Create(IDocument* document, OwnerPtr<ILineTypeData> data);              // null without either
        static ILineTypeNew* GetLineTypeByName(const IDocument* document, const std::wstring& name); // the first of several
        static std::vector<ILineTypeNew*> GetAllLineTypes(const IDocument* document);
        const ILineTypeData* GetLineTypeData() const { return ObjectCast<ILineTypeData>(m_Data.get()); }
        void SetLineTypeData(OwnerPtr<ILineTypeData> data) { SetData(std::move(data)); } // with its name
    };

    class IFillPattern : public StylePattern
    {
        ZUND_PERSISTED(zund::IFillPattern, zund::StylePattern, "4F49A34E-3D23-4C7C-838B-E968D6548108")

    public:
        static IFillPattern* Create(IDocument* document, OwnerPtr<IFillPatternData> data);
        static IFillPattern* GetFillPatternByName(const IDocument* document, const std::wstring& name);
        const IFillPatternData* GetFillPatternData() const { return ObjectCast<IFillPatternData>(m_Data.get()); }
        void SetFillPatternData(OwnerPtr<IFillPatternData> data) { SetData(std::move(data)); }
    };
} // namespace zund
