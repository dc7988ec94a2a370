// Views of the model: what they show, how, and in which range; the planes on which one works in them.
#pragma once

#include <optional>
#include <unordered_map>

#include "ZundGraphics/GraphicsStyle.h"
#include "ZundMath/Coordinate3d.h"
#include "ZundModel/IDocument.h"

namespace zund
{
    class IGraphicsElementShape;
    class IModelView;
    class IPlane;
    class IWorkPlane;

    class IModelViewEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::IModelViewEventArgs, IEventArgs)
        static constexpr int ScaleOrDetailChanged = 3;
        static constexpr int HeightsChanged = 8; // level, origin or range

        virtual int GetEventKind() const = 0;
    };
    class IModelViewEventHandler : public WeakReferenceable
    {
    public:
        virtual void On(IModelViewEventArgs* args) = 0;
    };
    class IModelViewEvent : public TypedEvent<IModelViewEventHandler>
    {
        ZUND_OBJECT(zund::IModelViewEvent, IEvent)
        virtual IModelView* GetSender() = 0;
    };

    // Hides elements in a view; stored with it. The view asks it for every element that it draws.
    class IElementVisibilityFilter : public IDbObject
    {
        ZUND_OBJECT(zund::IElementVisibilityFilter, IDbObject)
        virtual const std::wstring& GetStaticFilterName() const = 0;
        virtual std::wstring GetFilterName() const = 0;
        virtual bool IsElementVisible(IModelView* view, IElement* element) const = 0; // false hides the element
        virtual bool AfterIsElementVisible() const = 0;
        virtual void SetIsFilterEnabled(bool isEnabled) = 0;
        virtual bool GetIsFilterEnabled() const = 0;
    };

    struct ModelViewSettings
    {
        bool Flag = false;
    };

    class IModelView : public IElement
    {
        using StyleIds = NdbMap<zund::ElementId, zund::ElementId>;
        using CategoryStyles = NdbMap<UniIdentity, OwnerPtr<IGraphicsStyleData>>;
        ZUND_PERSISTED(zund::IModelView, zund::IElement, "F1B64D0E-92C7-4A35-8E5B-D07A3C9F6120")
        ZUND_PROPERTY(std::wstring, ViewType)
        ZUND_PROPERTY(int32_t, ViewKind, 0)
        ZUND_PROPERTY(int32_t, DetailLevel, 0)
        ZUND_PROPERTY(double, ViewScale, 0.01)
        ZUND_PROPERTY(zund::Vector3d, Origin)
        ZUND_PROPERTY(zund::Vector3d, DirectionX, zund::Vector3d::UnitX)
        ZUND_PROPERTY(zund::Vector3d, DirectionY, zund::Vector3d::UnitY)
        ZUND_PROPERTY(zund::Vector3d, DirectionZ, zund::Vector3d::UnitZ)
        ZUND_PROPERTY(std::optional<double>, ViewRangeTopOffset)
        ZUND_PROPERTY(std::optional<double>, ViewRangeBottomOffset)
        ZUND_PROPERTY(std::optional<double>, ViewDepth)
        ZUND_PROPERTY(ElementId, WorkPlaneId)
        ZUND_PROPERTY(double, WorkPlaneHeight, 0.0) // at which the origin stands as it does
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::IElementVisibilityFilter>>, ElementVisibilityFilters)
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, HiddenElementIds)
        ZUND_PROPERTY(zund::NdbSet<zund::UniIdentity>, HiddenCategories)
        ZUND_PROPERTY(StyleIds, ElementOverrideStyleIds)
        ZUND_PROPERTY(CategoryStyles, CategoryGraphicsStyleOverrides)
        ZUND_PROPERTY(bool, SettingsFlag, false)
        ZUND_PROPERTY(double, ContourLineThreshold, 0.0)

    public:
        static constexpr const wchar_t* PlanViewType = L"PlanViewType";
        static constexpr const wchar_t* CeilingViewType = L"CeilingViewType";
        static constexpr const wchar_t* SectionViewType = L"SectionViewType";
        static constexpr const wchar_t* ElevationViewType = L"ElevationViewType";
        static constexpr const wchar_t* View3DViewType = L"View3DViewType";
        static constexpr const wchar_t* Local3DViewType = L"Local3DViewType";

        IModelView();
        ~IModelView() override;
        static IModelView* Create(IDocument* document, const std::wstring& viewType, const std::wstring& name = L"");
        static std::vector<IModelView*> GetAllModelViews(const IDocument* document);

        virtual std::wstring GetViewType() const { return m_ViewType; } // compared whole
        virtual int GetViewKind() const { return m_ViewKind; }          // 1 plan, section and elevation views, 0 others
        void SetViewKind(int kind);
        virtual int GetDetailLevel() const { return m_DetailLevel; } // 0 coarse, 1 medium, 2 fine
        virtual void SetDetailLevel(int level);
        virtual double GetViewScale() const { return m_ViewScale; } // 0.01 is 1:100
        void SetViewScale(double scale);

        // The range: heights above and below the origin, without a value where the view is not bounded.
        virtual Vector3d GetOrigin() const { return m_Origin; }
        void SetOrigin(const Vector3d& origin);
        virtual bool GetViewRangeTopOffset(double& offset) const;
        virtual bool GetViewRangeBottomOffset(double& offset) const;
        void SetViewRange(std::optional<double> topOffset, std::optional<double> bottomOffset);
        virtual bool GetViewDepth(double& depth) const; // of a section
        void SetViewDepth(std::optional<double> depth);
        virtual OwnerPtr<IPlane> GetWorkPlane() const; // null without a work-plane element
        virtual ElementId GetWorkPlaneId() const { return m_WorkPlaneId; }
        void SetWorkPlaneId(const zund::ElementId& id);

        // Right, up, and towards the viewer.
        virtual Vector3d GetDirectionX() const { return m_DirectionX; }
        virtual Vector3d GetDirectionY() const { return m_DirectionY; }
        virtual Vector3d GetDirectionZ() const { return m_DirectionZ; }
        void SetDirections(const Vector3d& x, const Vector3d& y, const Vector3d& z);
        virtual void SetDirectionY(const Vector3d& direction);

        virtual RegenDataId GetModelViewRdId() const; // marked when anything of the above changes what elements look like
        virtual IModelViewEvent* GetModelViewEvent();

        // Shapes made for this view alone. They are built here only; a change of the view drops all, a rebuilt element its own.
        virtual void UpdateViewSpecificShapes(const std::vector<zund::ElementId>& ids);
        virtual const IGraphicsElementShape* GetElementViewSpecificShape(const zund::ElementId& id) const; // null: the view shows the model graphics

        virtual bool IsElementVisible(const zund::ElementId& id, bool flag) const;
        virtual void AddElementVisibilityFilter(OwnerPtr<IElementVisibilityFilter> filter);
        virtual void RemoveElementVisibilityFilter(const std::wstring& name);
        const std::vector<OwnerPtr<IElementVisibilityFilter>>& GetElementVisibilityFilters() const { return m_ElementVisibilityFilters; }
        virtual void SetElementVisibility(const zund::ElementId& id, bool visible);
        virtual void HideCategory(const UniIdentity& category, bool hide);

        virtual ElementId GetElementOverrideStyleId(const zund::ElementId& id) const; // invalid: none
        void SetElementOverrideStyleId(const zund::ElementId& id, const zund::ElementId& styleId);
        virtual OwnerPtr<IGraphicsStyleData> GetCategoryGraphicsStyleOverride(const UniIdentity& category) const; // a copy, or null
        virtual void SetCategoryGraphicsStyleOverride(const UniIdentity& category, OwnerPtr<IGraphicsStyleData> data);
        virtual ModelViewSettings GetViewSettings() const { return {m_SettingsFlag}; }
        virtual void SetViewSettings(const ModelViewSettings& settings);
        virtual void SetContourLineThreshold(double value);
        double GetContourLineThreshold() const { return m_ContourLineThreshold; }

        void OnAttached() override;
        void OnClosing() override { m_pEvent.reset(); } // others have the same handlers
        void CollectCalculators(ICalculatorCollection& calculators) const override; // follows its work plane
        void ReportParents(IElementParentReporter& reporter) const override;

    private:
        template <class Value>
        void Change(Value& field, const Value& value, int eventKind); // 0: no event
        void OnLookChanged(int eventKind);
        IWorkPlane* FindWorkPlane() const;
        void FollowWorkPlane();

        OwnerPtr<IModelViewEvent> m_pEvent;
        std::vector<OwnerPtr<IObject>> m_Watchers; // drop the shapes of elements that change
        std::unordered_map<zund::ElementId, OwnerPtr<IGraphicsElementShape>> m_Shapes;
    };

    // A plane that positions can be associated with.
    class PlaneElement : public IElement
    {
        ZUND_PERSISTED(zund::PlaneElement, zund::IElement, "0A5D7C92-E4F3-4B18-A6C0-91DB3E8F5221")
        ZUND_PROPERTY(zund::Coordinate3d, Coordinate3d)

    public:
        const zund::Coordinate3d& GetCoordinate3d() const { return m_Coordinate3d; }
        void SetCoordinate3d(const zund::Coordinate3d& frame); // marks the plane's datum when it moves
        void OnAttached() override;

    protected:
        void MarkPlane() const;
        virtual RegenDataId GetPlaneRdId() const = 0;
        friend class PlaneReport;
    };

    // The element on which a view works.
    class IWorkPlane : public PlaneElement
    {
        ZUND_PERSISTED(zund::IWorkPlane, zund::PlaneElement, "67E9B3D4-05AC-4F72-8D1E-C8F20A6B9322")
        ZUND_PROPERTY(ElementId, AssociatedLevelId)

    public:
        static IWorkPlane* Create(IDocument* document, const ElementId& levelId);      // in the plane of the level, which it follows
        virtual ElementId GetAssociatedLevelId() const { return m_AssociatedLevelId; } // or another element, which counts as "on no level"
        void SetAssociatedLevelId(const zund::ElementId& id);
        virtual RegenDataId GetWorkPlaneRdId() const;

        void CollectCalculators(ICalculatorCollection& calculators) const override;
        void ReportParents(IElementParentReporter& reporter) const override;

    protected:
        RegenDataId GetPlaneRdId() const override { return GetWorkPlaneRdId(); }

    private:
        void FollowLevel();
    };

    // Names a face in the graphics of an element.
    class INodeReference : public NdbObjectSchematic, public IObject
    {
        ZUND_PERSISTED(zund::INodeReference, zund::NdbObjectSchematic, "B42C0F6D-7E91-4853-9AD5-10E6F7C3D823", zund::IObject)
        ZUND_PROPERTY(ElementId, ElementId)
        ZUND_PROPERTY(int32_t, NodeId, -1)

    public:
        static OwnerPtr<INodeReference> Create(const zund::ElementId& elementId, const GraphicsNodeId& faceId);
        virtual zund::ElementId GetElementId() const { return m_ElementId; }
        GraphicsNodeId GetGraphicsNodeId() const { return GraphicsNodeId(m_NodeId); }
    };

    // A plane made on a face of another element, with which it moves.
    class IReferencePlane : public PlaneElement
    {
        ZUND_PERSISTED(zund::IReferencePlane, zund::PlaneElement, "DE8157A3-4B0C-4E6F-B392-6F5C1D9A0724")
        ZUND_PROPERTY(zund::OwnerPtr<zund::INodeReference>, NodeReference)

    public:
        static IReferencePlane* Create(IDocument* document, OwnerPtr<INodeReference> face, const zund::Coordinate3d& frame);
        virtual OwnerPtr<INodeReference> GetNodeReference() const; // a copy
        virtual RegenDataId GetReferencePlaneRdId() const;

        void CollectCalculators(ICalculatorCollection& calculators) const override;
        void ReportParents(IElementParentReporter& reporter) const override;

    protected:
        RegenDataId GetPlaneRdId() const override { return GetReferencePlaneRdId(); }

    private:
        const IElement* FindCarrier() const;
        void FollowFace();
    };

    // An element that shows the given graphics and nothing else: a drag preview.
    class IPureGraphicsElement : public IElement
    {
        ZUND_PERSISTED(zund::IPureGraphicsElement, zund::IElement, "5390EC6B-D8A7-4172-8F4B-2A7D0B5E1C25")

    public:
        static IPureGraphicsElement* Create(IDocument* document, OwnerPtr<IGraphicsElementShape> shape, ElementCreationOptions options);
    };
} // namespace zund
