// A design region: the prism over its outline in the plan.
#pragma once

#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/IModelSpace.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundGeometry/Body.h"

namespace tavo
{
    // Holds a region twice, as numbers (outline, base, height) and as the body made from them,
    // together with design values that don't affect the shape. SetShape is where the two are
    // brought up to date together; SetHeight, Transform and StandOnLevel check their input and
    // then call it. Readers of the drawing depend on the body's regeneration id, which has to be
    // marked whenever something visible changes. Create makes the element and the space in one go.
    class ModelSpace final : public zund::NdbObjectSchematic, public IModelSpace
    {
        // PtList, BaseElev, Height and Body have to agree, so a new value for one of them belongs
        // in SetShape. StandardArea is in square metres, like the result of GetArea, while the
        // outline is in millimetres.
        ZUND_PERSISTED(tavo::ModelSpace, zund::NdbObjectSchematic, "0EBFF4A0 - F760 - 4630 - B9FF - 0379D18BD068", IModelSpace)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::Vector2d>, PtList) // may end where it begins
        ZUND_PROPERTY(double, BaseElev, 0.0)
        ZUND_PROPERTY(double, Height, 0.0)
        ZUND_PROPERTY(ElementId, LevelId)
        ZUND_PROPERTY(double, StandardArea, 0.0)
        ZUND_PROPERTY(double, K, 0.0)
        ZUND_PROPERTY(double, SprayingIntensity, 0.0)
        ZUND_PROPERTY(double, dSprayPress, 0.0)
        ZUND_PROPERTY(std::wstring, StrName)
        ZUND_PROPERTY(std::wstring, Risklevel)
        ZUND_PROPERTY(std::wstring, MaxHeight)
        ZUND_PROPERTY(std::wstring, BuildingType)
        ZUND_PROPERTY(int32_t, IsCeiling, 0)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IBody>, Body)

    public:
        static ModelSpace* Create(const ModelSpaceInput& input);        // null, and nothing left in the document, when it fails
        static const NativeParameterTable<ModelSpace>& GetParameters(); // of its panel

        // Refers to the member itself, so a later SetShape changes what the caller sees. To edit
        // the outline, copy it and hand the copy to SetShape.
        const std::vector<zund::Vector2d>& GetPtList() const { return m_PtList; }
        size_t GetCornerCount() const; // without a last point that repeats the first
        // The lower end of the prism; the upper one is at base plus height.
        double GetBaseElev() const { return m_BaseElev; }
        double GetHeight() const { return m_Height; }
        bool SetShape(std::vector<zund::Vector2d> points, double baseElev, double height); // refuses one that is no prism
        bool SetHeight(double height);
        bool Transform(const zund::Matrix4d& matrix); // refuses one that tilts the region
        bool StandOnLevel(const zund::ElementId& id); // refuses what is no level

        bool SetOwnerElement(zund::IElement* element) override;
        // Goes through FieldForWrite, as for a change, while the const overload only reads.
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        // m_LevelId isn't cleared. The level calculator tests what it looks up and leaves the
        // shape alone when it finds no level.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }

        // Called by SetShape and SetStandardArea, since the drawing shows both the edges and the
        // comparison of areas.
        bool MarkBodyRdId() override;
        RegenDataId GetBodyRdId() const override;
        const zund::IBody* GetBody() const override { return m_Body.get(); }
        double GetArea() const override;
        double GetStandardArea() const { return m_StandardArea; }
        void SetStandardArea(double area) override;
        zund::ElementId GetLevelId() const { return m_LevelId; }
        // Stores the id and moves nothing, unlike StandOnLevel. With the base at 0 and a level at
        // 3000, the base stays at 0, and the level calculator won't move it when that level is
        // raised.
        void SetLevelId(zund::ElementId id) override { zund::AssignField(this, m_LevelId, id); }
        double GetK() const override { return m_K; }
        // This setter and the others below it assign their field without marking the body's id, so
        // they don't ask for a new drawing. A value that is to be drawn needs that mark, as in
        // SetStandardArea.
        void SetK(double value) override { zund::AssignField(this, m_K, value); }
        double GetSprayingIntensity() const override { return m_SprayingIntensity; }
        void SetSprayingIntensity(double value) override { zund::AssignField(this, m_SprayingIntensity, value); }
        double GetSprayPress() const override { return m_dSprayPress; }
        void SetSprayPress(double value) override { zund::AssignField(this, m_dSprayPress, value); }
        std::wstring GetStrName() const override { return m_StrName; }
        void SetStrName(const std::wstring& name) override { zund::AssignField(this, m_StrName, name); }
        std::wstring GetRisklevel() const override { return m_Risklevel; }
        void SetRisklevel(const std::wstring& text) override { zund::AssignField(this, m_Risklevel, text); }
        // A text of its own that isn't derived from m_Height or checked against it.
        std::wstring GetMaxHeight() const override { return m_MaxHeight; }
        void SetMaxHeight(const std::wstring& text) override { zund::AssignField(this, m_MaxHeight, text); }
        std::wstring GetBuildingType() const { return m_BuildingType; }
        void SetBuildingType(const std::wstring& text) override { zund::AssignField(this, m_BuildingType, text); }
        int32_t GetIsCeiling() const override { return m_IsCeiling; }
        void SetIsCeiling(int32_t value) override { zund::AssignField(this, m_IsCeiling, value); }
        zund::ElementId GetOwnerElementId() const override { return GetElementId(); }

    private:
        // Writes the outline and the base directly, not through SetShape, so it marks nothing for
        // regeneration.
        void TakeOutlineOfBody();
    };
} // namespace tavo
