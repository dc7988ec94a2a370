/*
 * Holds what a view shows and from where: its directions, origin and range, its work plane, its
 * filters, hidden elements and style overrides, and a cache of the shapes that elements make for
 * this view alone. Changes of scale, detail and heights go through OnLookChanged, which empties
 * the cache, marks the view for regeneration and raises its event. The cache follows changed and
 * deleted elements only once OnAttached has registered the watchers. When the work plane moves, a
 * calculator calls FollowWorkPlane, which shifts the origin along with it.
 */
#include "ZundModel/IModelView.h"

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/Categories.h"
#include "ZundModel/ElementStep.h"

ZUND_REGISTER_CLASS(zund::IModelView)

namespace zund
{
    namespace
    {

        // Lives on the stack of OnLookChanged while the event is dispatched, so a handler must not
        // keep a pointer to it.
        class ModelViewEventArgs final : public EventArgs<IModelViewEventArgs>
        {
        public:
            explicit ModelViewEventArgs(int kind) : m_Kind(kind) {}
            int GetEventKind() const override { return m_Kind; }

        private:
            int m_Kind;
        };
        using ModelViewEvent = Event<IModelView, IModelViewEvent, IModelViewEventHandler, ModelViewEventArgs>;

        using IdAction = std::function<void(const ElementId&)>;

        // Passes the id of an element whose model shape has changed to an action. The event is
        // handed a plain pointer, so somebody else has to own the watcher; here that is
        // m_Watchers.
        class ShapeWatcher final : public IElementModelShapeChangeEventHandler
        {
        public:
            explicit ShapeWatcher(IdAction action) : m_Action(std::move(action)) {}
            void On(IElementModelShapeChangeEventArgs* args) override { m_Action(args->GetElementId()); }

        private:
            IdAction m_Action;
        };
        // Does the same for each element in a list of changes, and serves both deletions and
        // modifications. Null entries are skipped.
        class ElementWatcher final : public IElementsChangeEventHandler
        {
        public:
            explicit ElementWatcher(IdAction action) : m_Action(std::move(action)) {}
            void On(IElementsChangeEventArgs* args) override
            {
                for (const IElement* const element : args->GetChangedElements())
                    if (element)
                        m_Action(element->GetElementId());
            }

        private:
            IdAction m_Action;
        };

        bool Is3DView(const std::wstring& viewType)
        {
            return viewType == IModelView::View3DViewType || viewType == IModelView::Local3DViewType;
        }

        // Leaves value alone when the source is empty, so a caller can put a default there first:
        // with 2.5 in value and no source, the result is false and value is still 2.5.
        bool GetOptional(const std::optional<double>& source, double& value)
        {
            if (source)
                value = *source;
            return source.has_value();
        }
    } // namespace

    IModelView::IModelView() = default;
    IModelView::~IModelView() = default;

    IModelView* IModelView::Create(IDocument* document, const std::wstring& viewType, const std::wstring& name)
    {
        if (!document)
            return nullptr;
        auto created = std::make_unique<IModelView>();
        // Taken before ownership moves to the document, because created is empty after that.
        IModelView* const view = created.get();
        view->m_ViewType = viewType;
        // An empty view type counts as kind 0 like the two 3D types, but it keeps the default
        // directions.
        view->m_ViewKind = viewType.empty() || Is3DView(viewType) ? 0 : 1;
        if (Is3DView(viewType)) // from the south-east, from above
        {
            // Z and X are perpendicular, since 1*1 - 1*1 + 1*0 = 0, so their cross product already
            // has unit length: Y is about (-0.41, 0.41, 0.82), which points upwards in the
            // picture. Changing one of the two vectors means checking this again.
            view->m_DirectionZ = Vector3d(1, -1, 1).Normalize();
            view->m_DirectionX = Vector3d(1, 1, 0).Normalize();
            view->m_DirectionY = view->m_DirectionZ.Cross(view->m_DirectionX);
        }
        else if (viewType == SectionViewType || viewType == ElevationViewType) // from the south
        {
            // X keeps its default. With X to the east, X cross Y is (1, 0, 0) x (0, 0, 1) = (0,
            // -1, 0), which is the Z set here, so the frame is right-handed.
            view->m_DirectionY = Vector3d::UnitZ;
            view->m_DirectionZ = -Vector3d::UnitY;
        }
        document->AddElement(std::move(created), OrdinaryElement);
        view->GetBasicInformation()->SetName(name);
        view->GetBasicInformation()->SetCategoryUid(BuiltInCategoryUniIdentities::BICU_MODEL_VIEW);
        // Raised last, so that listeners find the view in the document with its name and category
        // set.
        document->RaiseNewModelView(view->GetElementId());
        return view;
    }

    std::vector<IModelView*> IModelView::GetAllModelViews(const IDocument* document)
    {
        std::vector<IModelView*> views;
        // The search relies on the category that Create assigns; the cast leaves out other
        // elements of that category.
        if (document)
            for (IElement* const element : document->GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_MODEL_VIEW))
                if (IModelView* const view = ObjectCast<IModelView>(element))
                    views.push_back(view);
        return views;
    }

    template <class Value>
    void IModelView::Change(Value& field, const Value& value, int eventKind)
    {
        // An equal value ends the call without announcement, event or loss of cached shapes, so
        // setting the same scale twice dispatches once. An event kind of 0 means that the value is
        // stored without OnLookChanged.
        if (field == value)
            return;
        AnnounceChange();
        field = value;
        if (eventKind)
            OnLookChanged(eventKind);
    }

    void IModelView::SetViewKind(int kind)
    {
        Change(m_ViewKind, kind, 0);
    }
    void IModelView::SetDetailLevel(int level)
    {
        Change(m_DetailLevel, level, IModelViewEventArgs::ScaleOrDetailChanged);
    }
    void IModelView::SetViewScale(double scale)
    {
        Change(m_ViewScale, scale, IModelViewEventArgs::ScaleOrDetailChanged);
    }
    void IModelView::SetOrigin(const Vector3d& origin)
    {
        // The tolerance of 0 lets even the smallest shift count as a change.
        if (Vector3dUtils::IsEqual(m_Origin, origin, 0))
            return;
        AnnounceChange();
        m_Origin = origin;
        OnLookChanged(IModelViewEventArgs::HeightsChanged);
    }

    bool IModelView::GetViewRangeTopOffset(double& offset) const
    {
        return GetOptional(m_ViewRangeTopOffset, offset);
    }
    bool IModelView::GetViewRangeBottomOffset(double& offset) const
    {
        return GetOptional(m_ViewRangeBottomOffset, offset);
    }
    bool IModelView::GetViewDepth(double& depth) const
    {
        return GetOptional(m_ViewDepth, depth);
    }

    // Both offsets change in one call so that listeners get a single event. An empty offset makes
    // the matching getter return false.
    void IModelView::SetViewRange(std::optional<double> topOffset, std::optional<double> bottomOffset)
    {
        if (m_ViewRangeTopOffset == topOffset && m_ViewRangeBottomOffset == bottomOffset)
            return;
        AnnounceChange();
        m_ViewRangeTopOffset = topOffset;
        m_ViewRangeBottomOffset = bottomOffset;
        OnLookChanged(IModelViewEventArgs::HeightsChanged);
    }
    void IModelView::SetViewDepth(std::optional<double> depth)
    {
        Change(m_ViewDepth, depth, IModelViewEventArgs::HeightsChanged);
    }

    // Builds a new, unbounded plane from the frame of the work plane at each call. The caller owns
    // it, and altering it does not move the work plane. Null when the view has none.
    OwnerPtr<IPlane> IModelView::GetWorkPlane() const
    {
        const IWorkPlane* const workPlane = FindWorkPlane();
        if (!workPlane)
            return nullptr;
        const Coordinate3d& frame = workPlane->GetCoordinate3d();
        const Intervald unbounded(Constants::MATH_NEGINFINITY, Constants::MATH_INFINITY);
        return IPlane::Create(frame.GetOrigin(), frame.GetX(), frame.GetY(), unbounded, unbounded);
    }

    // Null without a document, and also when the id leads to no work plane, so every caller has to
    // test the result.
    IWorkPlane* IModelView::FindWorkPlane() const
    {
        return GetDocument() ? ObjectCast<IWorkPlane>(GetDocument()->GetElement(m_WorkPlaneId)) : nullptr;
    }

    void IModelView::SetWorkPlaneId(const zund::ElementId& id)
    {
        if (m_WorkPlaneId == id)
            return;
        AnnounceChange();
        m_WorkPlaneId = id;
        // The height of the new plane is recorded at once. Otherwise the next FollowWorkPlane
        // would take the difference between the old and the new plane for a movement and shift the
        // origin by it.
        if (const IWorkPlane* const workPlane = FindWorkPlane())
            m_WorkPlaneHeight = workPlane->GetCoordinate3d().GetOrigin().GetZ();
        OnLookChanged(IModelViewEventArgs::HeightsChanged);
    }

    // The range goes up and down with the level of the work plane.
    void IModelView::FollowWorkPlane()
    {
        const IWorkPlane* const workPlane = FindWorkPlane();
        if (!workPlane)
            return;
        const double height = workPlane->GetCoordinate3d().GetOrigin().GetZ();
        // Only the movement since the last recorded height is added: with the origin at 1.2 and a
        // plane that goes from 0 to 3, the origin ends at 4.2. Since 3 is then recorded, a second
        // run adds nothing.
        if (!MathUtils::IsEqual(height, m_WorkPlaneHeight, Constants::DOUBLE_EPS))
        {
            AnnounceChange();
            m_Origin.SetZ(m_Origin.GetZ() + height - m_WorkPlaneHeight);
            m_WorkPlaneHeight = height;
        }
        // Also reached when the height is the same, so a work plane that changed in another way
        // still empties the cache and informs the listeners.
        OnLookChanged(IModelViewEventArgs::HeightsChanged);
    }

    // The vectors are stored as given, without normalising or checking, so the caller has to pass
    // three that fit together. No event is raised and cached shapes stay.
    void IModelView::SetDirections(const Vector3d& x, const Vector3d& y, const Vector3d& z)
    {
        AnnounceChange();
        m_DirectionX = x;
        m_DirectionY = y;
        m_DirectionZ = z;
    }
    void IModelView::SetDirectionY(const Vector3d& direction)
    {
        SetDirections(m_DirectionX, direction, m_DirectionZ);
    }

    // OnLookChanged marks this id, and the calculator that follows the work plane is registered
    // with it.
    RegenDataId IModelView::GetModelViewRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"ModelView", L"IModelView");
        return {GetElementId(), kind, -1};
    }

    IModelViewEvent* IModelView::GetModelViewEvent()
    {
        // Made on first use; later calls return the same object, which the view owns.
        if (!m_pEvent)
            m_pEvent = std::make_unique<ModelViewEvent>(L"ModelViewEvent", this);
        return m_pEvent.get();
    }

    void IModelView::OnLookChanged(int eventKind)
    {
        // Emptied before the handlers run, so that none of them is given a shape of the old look.
        // This comes ahead of the document test, so a view outside a document drops its shapes
        // too.
        m_Shapes.clear();
        if (!GetDocument())
            return;
        GetDocument()->GetRegenerator()->MarkByPlatform(GetModelViewRdId());
        ModelViewEventArgs args(eventKind);
        // The cast holds because GetModelViewEvent creates nothing but a ModelViewEvent.
        static_cast<ModelViewEvent*>(GetModelViewEvent())->Dispatch(&args);
    }

    // Only the given ids are touched. An id loses its cached shape when its element is gone, has
    // no component for such shapes, is not visible here or makes no shape, so nothing outdated is
    // left for it.
    void IModelView::UpdateViewSpecificShapes(const std::vector<zund::ElementId>& ids)
    {
        for (const zund::ElementId& id : ids)
        {
            const IElement* const element = GetDocument() ? GetDocument()->GetElement(id) : nullptr;
            const IElementViewSpecificShapeComponent* const component = element ? element->GetElementViewSpecificShapeComponent() : nullptr;
            OwnerPtr<IGraphicsElementShape> shape;
            if (component && component->IsVisibleInModelView(this))
                shape = component->CreateViewSpecificElementShape(this);
            if (shape)
            {
                // The shape is told of its document before it can be fetched from the cache.
                shape->OnTaken(GetDocument());
                m_Shapes[id] = std::move(shape);
            }
            else
                m_Shapes.erase(id);
        }
    }

    // Looks in the cache only and creates nothing. The pointer must not be kept, because a
    // rebuild, a change of the element or a change of the look destroys the shape.
    const IGraphicsElementShape* IModelView::GetElementViewSpecificShape(const zund::ElementId& id) const
    {
        const auto found = m_Shapes.find(id);
        return found != m_Shapes.end() ? found->second.get() : nullptr;
    }

    bool IModelView::IsElementVisible(const zund::ElementId& id, bool) const
    {
        IElement* const element = GetDocument() ? GetDocument()->GetElement(id) : nullptr;
        // The element's own status and the view's hidden sets are asked before the filters; an id
        // that leads to no element is not visible.
        if (!element || !element->GetElementStatus()->IsVisible() || m_HiddenElementIds.contains(id) ||
            m_HiddenCategories.contains(element->GetBasicInformation()->GetCategoryUid()))
            return false;
        // Every filter can refuse, and the first refusal decides. The cast is needed because this
        // method is const while the filters take a view that can be modified.
        for (const auto& filter : m_ElementVisibilityFilters)
            if (!filter->IsElementVisible(const_cast<IModelView*>(this), element))
                return false;
        const IElementViewSpecificShapeComponent* const component = element->GetElementViewSpecificShapeComponent();
        // An element without the component has no say of its own for single views and counts as
        // visible.
        return !component || component->IsVisibleInModelView(this);
    }

    // A null filter is ignored. Names are not compared, so several filters can share one, and
    // RemoveElementVisibilityFilter then takes them all out.
    void IModelView::AddElementVisibilityFilter(OwnerPtr<IElementVisibilityFilter> filter)
    {
        if (!filter)
            return;
        AnnounceChange();
        BindObjects(this, filter);
        m_ElementVisibilityFilters.push_back(std::move(filter));
    }

    void IModelView::RemoveElementVisibilityFilter(const std::wstring& name)
    {
        const auto isNamed = [&](const auto& filter) { return filter->GetFilterName() == name; };
        // Tested first, so that a name without a match announces no change.
        if (std::none_of(m_ElementVisibilityFilters.begin(), m_ElementVisibilityFilters.end(), isNamed))
            return;
        AnnounceChange();
        std::erase_if(m_ElementVisibilityFilters, isNamed);
    }

    void IModelView::SetElementVisibility(const zund::ElementId& id, bool visible)
    {
        // Equality means that the wanted state is already there: for a hidden element and visible
        // false, the test reads true == true and nothing is announced.
        if (m_HiddenElementIds.contains(id) == !visible)
            return;
        AnnounceChange();
        if (visible)
            m_HiddenElementIds.erase(id);
        else
            m_HiddenElementIds.insert(id);
    }

    void IModelView::HideCategory(const UniIdentity& category, bool hide)
    {
        if (m_HiddenCategories.contains(category) == hide)
            return;
        AnnounceChange();
        if (hide)
            m_HiddenCategories.insert(category);
        else
            m_HiddenCategories.erase(category);
    }

    ElementId IModelView::GetElementOverrideStyleId(const zund::ElementId& id) const
    {
        const auto found = m_ElementOverrideStyleIds.find(id);
        return found != m_ElementOverrideStyleIds.end() ? found->second : zund::ElementId();
    }

    // An invalid style id removes the override. The getter also answers with an invalid id when
    // there is no entry, so both sides use the same sign for none.
    void IModelView::SetElementOverrideStyleId(const zund::ElementId& id, const zund::ElementId& styleId)
    {
        AnnounceChange();
        if (styleId.IsValid())
            m_ElementOverrideStyleIds[id] = styleId;
        else
            m_ElementOverrideStyleIds.erase(id);
    }

    // Returns a copy that the caller owns, or null without an override. Changes to the copy reach
    // the view only through SetCategoryGraphicsStyleOverride.
    OwnerPtr<IGraphicsStyleData> IModelView::GetCategoryGraphicsStyleOverride(const UniIdentity& category) const
    {
        const auto found = m_CategoryGraphicsStyleOverrides.find(category);
        return found != m_CategoryGraphicsStyleOverrides.end() ? found->second->Clone() : nullptr;
    }

    void IModelView::SetCategoryGraphicsStyleOverride(const UniIdentity& category, OwnerPtr<IGraphicsStyleData> data)
    {
        AnnounceChange();
        // Null data removes the entry instead of storing it, so the getter can clone what it
        // finds.
        if (data)
            m_CategoryGraphicsStyleOverrides[category] = std::move(data);
        else
            m_CategoryGraphicsStyleOverrides.erase(category);
    }

    void IModelView::SetViewSettings(const ModelViewSettings& settings)
    {
        AnnounceChange();
        m_SettingsFlag = settings.Flag;
    }

    void IModelView::SetContourLineThreshold(double value)
    {
        Change(m_ContourLineThreshold, value, 0);
    }

    void IModelView::OnAttached()
    {
        // Shapes from before the view was attached are dropped at every call, but the watchers are
        // registered only once, as a second set would do the same work again.
        m_Shapes.clear();
        if (!m_Watchers.empty())
            return;
        // The action holds the view by plain pointer. An erased shape is not rebuilt here; that
        // waits for UpdateViewSpecificShapes.
        const IdAction dropShape = [this](const zund::ElementId& id) { m_Shapes.erase(id); };
        if (IElementModelShapeChangeEvent* const event = GetDocument()->GetElementModelShapeChangeEvent())
        {
            auto watcher = std::make_unique<ShapeWatcher>(dropShape);
            event->Add(watcher.get());
            m_Watchers.push_back(std::move(watcher));
        }
        for (const int kind : {IElementsChangeEvent::Deleted, IElementsChangeEvent::Changed})
        {
            auto watcher = std::make_unique<ElementWatcher>(dropShape);
            GetDocument()->AddElementsChangeEventHandler(kind, watcher.get());
            m_Watchers.push_back(std::move(watcher));
        }
    }

    void IModelView::CollectCalculators(ICalculatorCollection& calculators) const
    {
        IElement::CollectCalculators(calculators);
        // Collecting is const, but the step changes the view when it runs later, hence the cast.
        IModelView* const self = const_cast<IModelView*>(this);
        // Without a work plane there is nothing to follow and no calculator is added.
        if (const IWorkPlane* const workPlane = FindWorkPlane())
            calculators.AddCalculator(std::make_unique<ElementStep>(self, L"ModelViewFollowsWorkPlane", GetModelViewRdId(),
                                                                    std::vector{workPlane->GetWorkPlaneRdId()}, [self] { self->FollowWorkPlane(); }),
                                      false);
    }

    void IModelView::ReportParents(IElementParentReporter& reporter) const
    {
        IElement::ReportParents(reporter);
        // The view outlives its work plane. When the plane is gone, FindWorkPlane gives null,
        // GetWorkPlane returns null and FollowWorkPlane leaves the origin where it is.
        if (m_WorkPlaneId.IsValid())
            reporter.ReportWeak(m_WorkPlaneId);
    }
} // namespace zund
