/*
 * Keeps the haloed gap manager up to date in two ways. Changes of elements renew the entries on
 * what each one is joined to, and changes of scale or heights renew the gap of the canvas on the
 * screen. Opening a document registers the one shared handler for element changes, new views and
 * the views already there, and enters the existing elements once. Views that come later are
 * watched as they are reported.
 */
#include "TavoModel/DocumentEventHandler/HiddenLineRetreatElementsChangeEventHandler.h"

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoHiddenLineRetreatUtils.h"
#include "ZundMath/MathUtils.h"
#include "ZundRendering/HaloedGapManager.h"
#include "ZundUiView/UiView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Info = IHaloedGapManager::Info;

        using Changes = IElementsChangeEvent;

        // Null while no view is open or no manager exists; the callers take that as nothing to do.
        IUiView* GetCurrentUiView()
        {
            IUiDocumentViewManager* const manager = IUiDocumentViewManager::Get();
            return manager ? manager->GetCurrentUiView() : nullptr;
        }

        // Sets the gap only for the view on the screen. If there is no view, canvas or manager,
        // the old values stay.
        void SetHaloedGapValue()
        {
            const IUiView* const uiView = GetCurrentUiView();
            const IModelView* const view = uiView ? uiView->GetModelView() : nullptr;
            if (!view)
                return;
            ICanvas* const pCanvas = uiView->GetCanvas();
            if (!pCanvas)
                return void(Warn(L"pCanvas为空"));
            IHaloedGapManager* const manager = pCanvas->GetHaloedGapManager();
            if (!manager)
                return;
            const auto scale = static_cast<float>(view->GetViewScale());
            // The scale is divided by below, so zero has to end it here.
            if (MathUtils::IsZero(scale, Constants::DOUBLE_EPS))
                return void(Warn(L"ModelView视图比例为0"));
            // The gap shrinks as the scale number grows: a gap value of 100 gives 2 at a scale of
            // 50, and 1 at a scale of 100. Both retreat values get the same number.
            const float gap = static_cast<float>(TavoHiddenLineRetreatUtils::GetRetreatGapValue()) / scale;
            manager->SetSecondRetreatValue(gap);
            manager->SetFirstRetreatValue(gap);
        }

        // All but what the element is joined to.
        Info MakeInfo(const IElement& element)
        {
            using Converter = TavoAndZundElementConverter;
            // Curves are told apart first: wires are kind 1, cable trays 2, all other curves 3.
            // Fittings share kind 3 with those curves, and what remains is kind 4.
            if (const IMepCurve* const curve = Converter::ToMepCurve(&element))
            {
                if (const IWire* const wire = Converter::ToWire(&element))
                    return {1, wire->IsVerticalWire(), {}};
                return {curve->GetCategoryUid() == TavoCategoryUniIdentities::BICU_CABLETRAY_CURVE ? 2 : 3, false, {}};
            }
            return {Converter::ToMepFitting(&element) ? 3 : 4, true, {}};
        }

        // Serves both the events and the first filling when a document opens, which passes all its
        // elements as added.
        void UpdateElementsChange(int changeKind, const std::vector<IElement*>& elements)
        {
            for (const IElement* const element : elements)
            {
                const IDocument* const pDocument = element ? element->GetDocument() : nullptr;
                if (!pDocument)
                    continue;
                // The manager's entries are shared by all documents, so an element id needs the
                // document's runtime id beside it: two documents may use the same element id.
                const RuntimeId document = pDocument->GetRuntimeId();
                const ElementId id = element->GetElementId();
                // Removal doesn't ask what kind of element it was; the filter for MEP elements
                // applies only to updates.
                if (changeKind == Changes::Deleted)
                    IHaloedGapManager::RemoveInfo(document, id);
                if (changeKind == Changes::Deleted || element->GetBasicInformation()->IsExcluded() || !TavoElementUtils::IsMepElements(element))
                    continue;
                Info info = MakeInfo(*element);
                // The call fills this set too, but only the ids go into the entry. The last
                // argument is 2 for wires and 4 for everything else.
                std::set<IElement*> joined;
                TavoHiddenLineRetreatUtils::GetElementConnectionInfo(ConnectorUtils::GetConnectorManager(element), joined, info.JoinedElementIds,
                                                                     info.Kind == 1 ? 2 : 4);
                IHaloedGapManager::UpdateInfo(document, id, info);
            }
        }
    } // namespace

    HiddenLineRetreatElementsChangeEventHandler* HiddenLineRetreatElementsChangeEventHandler::Get()
    {
        static HiddenLineRetreatElementsChangeEventHandler handler;
        return &handler;
    }

    void HiddenLineRetreatElementsChangeEventHandler::Watch(IModelView& view)
    {
        if (IModelViewEvent* const pModelViewEvent = view.GetModelViewEvent())
            pModelViewEvent->Add(static_cast<IModelViewEventHandler*>(this));
        else
            Warn(L"pModelViewEvent为空");
    }

    void HiddenLineRetreatElementsChangeEventHandler::On(IDocumentEventArgs* args)
    {
        IDocument* const pDoc = GetServedDocument(args);
        // A linked document gets no handlers and no entries from here.
        if (!pDoc || pDoc->IsLinkedDocument() || !IsNewOrOpened(*args))
            return;
        for (const int changeKind : {Changes::Added, Changes::Changed, Changes::Deleted})
            pDoc->AddElementsChangeEventHandler(changeKind, this);
        pDoc->GetSpecificDbElementEvent()->Add(static_cast<ISpecificDbElementEventHandler*>(this));
        // Only the views that exist by now; later ones are watched when an event reports them.
        for (IModelView* const view : IModelView::GetAllModelViews(pDoc))
            Watch(*view);
        // What the document already holds was never reported as added, so it is entered here by
        // hand.
        UpdateElementsChange(Changes::Added, TavoElementUtils::GetMepElements(pDoc));
    }

    void HiddenLineRetreatElementsChangeEventHandler::On(ISpecificDbElementEventArgs* args)
    {
        // The event carries only the id of the new view; the view itself is fetched from the
        // document of the event.
        if (!args || args->GetEventKind() != ISpecificDbElementEventArgs::NewModelView)
            return;
        const auto* const pSpecificDbElementEvent = ObjectCast<ISpecificDbElementEvent>(args->GetEvent());
        if (!pSpecificDbElementEvent)
            return void(Warn(L"pSpecificDbElementEvent为空"));
        if (auto* const view = ObjectCast<IModelView>(pSpecificDbElementEvent->GetDocument()->GetElement(args->GetElementId())))
            Watch(*view);
    }

    void HiddenLineRetreatElementsChangeEventHandler::On(IElementsChangeEventArgs* args)
    {
        const auto* const event = args ? ObjectCast<IElementsChangeEvent>(args->GetEvent()) : nullptr;
        if (!event)
            return;
        // Set anew with every change of elements, so that after a switch to another view the gap
        // is right again with the next edit at the latest.
        SetHaloedGapValue();
        const std::vector<IElement*>& elements = args->GetChangedElements();
        if (event->GetChangeKind() == Changes::Added)
            for (IElement* const element : elements)
                if (auto* const view = ObjectCast<IModelView>(element))
                    Watch(*view);
        // Runs for added, changed and deleted alike; the kind decides whether entries are removed
        // or written.
        UpdateElementsChange(event->GetChangeKind(), elements);
    }

    void HiddenLineRetreatElementsChangeEventHandler::On(IModelViewEventArgs* args)
    {
        // Other events of a view don't touch the gap.
        if (!args || (args->GetEventKind() != IModelViewEventArgs::ScaleOrDetailChanged && args->GetEventKind() != IModelViewEventArgs::HeightsChanged))
            return;
        auto* const pModelViewEvent = dynamic_cast<IModelViewEvent*>(args->GetEvent());
        if (!pModelViewEvent)
            return void(Warn(L"pModelViewEvent为空"));
        const IUiView* const uiView = GetCurrentUiView();
        // A view that isn't on the screen may change its scale without effect here, as the gap
        // belongs to the canvas being shown.
        if (uiView && uiView->GetModelView() == pModelViewEvent->GetSender())
            SetHaloedGapValue();
    }
} // namespace tavo
