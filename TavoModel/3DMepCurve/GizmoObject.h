// What is shown while curves are drawn in 3D and is no part of the building: how such elements are made, owned and drawn.
// They are neither saved nor undone; whoever made one deletes it.
#pragma once

#include "TavoModelInterface/IDrawingAxes.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IGenericElement.h"

namespace tavo
{
    // A kind adds its fields, pOwnerElement among them, SetInput, which writes those of its creation record, and RegenGRep.
    template <class Self, class Interface>
    class GizmoObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        static Interface* Get(const zund::IDocument* document, const zund::ElementId& id)
        {
            if (!document)
                return zund::Warn(L"pDocument为空");
            zund::IElement* const pElement = document->GetElement(id);
            return pElement ? TavoAndZundElementConverter::ToMepGenericElement<Interface>(pElement) : zund::Warn(L"pElement为空");
        }

        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"无效pOwnerElement");
            GetSelf().m_pOwnerElement = element;
            return true;
        }
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_pOwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_pOwnerElement; }
        zund::ElementId GetOwnerElementId() const override { return this->GetElementId(); }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return true; }

    protected:
        template <class Input>
        static Self* CreateElement(const Input& input)
        {
            if (!input.Document)
                return zund::Warn(L"输入文档为空");
            auto object = std::make_unique<Self>();
            Self* const created = object.get();
            const zund::IElement* const element = zund::IGenericElement::Create(input.Document, std::move(object), Self::GetClassId().GetGuid(),
                                                                                TavoCategoryUniIdentities::BICU_3D_COORDINATE, zund::TransientElement);
            if (!element)
                return zund::Warn(L"创建IGenericElement失败");
            element->GetElementStatus()->SetStatusFlag(input.StatusFlag);
            created->SetInput(input);
            return created;
        }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };

    // An axis of the coordinate axes: solids in one colour. It goes with the element that is its parent.
    template <class Self, class Interface, class Input>
    class GizmoAxis : public GizmoObject<Self, Interface>
    {
    public:
        static Self* Create(const Input& input)
        {
            Self* const axis = GizmoObject<Self, Interface>::CreateElement(input);
            if (!axis)
                return nullptr;
            axis->m_ParentId = input.ParentId;
            axis->RegenGRep();
            return axis;
        }
        void UpdateInput(const Input& input) override
        {
            zund::NdbDataChangeUtils::ValidatePropertyChange(this);
            zund::NdbDataChangeUtils::NotifyElementPreChange(this);
            static_cast<Self*>(this)->SetInput(input);
            zund::NdbDataChangeUtils::NotifyElementPostChange(this);
        }
        void ReportParents(zund::IElementParentReporter& reporter) const override { reporter.ReportStrong(this->GetParentId()); }
    };

    class GizmoGraphics
    {
    public:
        static void SetEdgeState(zund::IGraphicsBRepEdge& edge, int32_t displayState); // snapped to as a whole alone
        // In place of what the element showed.
        static void DrawSolids(zund::IElement* element, std::vector<zund::OwnerPtr<zund::IGraphicsBRepBody>> solids, const zund::Color& color);
    };
} // namespace tavo
