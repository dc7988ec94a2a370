/*
 * Keeps the symbols in views in step with the view's settings. One shared handler registers itself
 * in steps: a document event leads it to the document, the document's views are then watched as
 * they are found or added, and a watched view's own event at last picks the elements to redraw. A
 * change of scale or detail takes fittings, devices and what is joined to them; a change of
 * heights takes vertical wires. The handler has no fields, so each step finds its document or view
 * through the event it is given.
 */
#include "TavoModel/DocumentEventHandler/TavoModelViewEventHandler.h"

#include <algorithm>

#include "TavoModel/DocumentEventHandler/DrawnHeights.h"
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolderManager.h"
#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/Categories.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Gathers the leaves below the four roots. A category with children of its own is passed
        // over, so an element filed directly under one doesn't count as scaled. Without a category
        // library the set is empty, and then no element counts.
        std::set<UniIdentity> GetScaledCategories(const IDocument& document)
        {
            const ICategoryLibrary* const pCategoryLibary = ICategoryLibrary::Get(&document);
            if (!pCategoryLibary)
                return Warn(L"pCategoryLibary为空");
            const IUidTree* const pUiTree = pCategoryLibary->GetUiTree();
            std::set<UniIdentity> categories;
            for (const UniIdentity& root : {TavoCategoryUniIdentities::BICU_PLUMBING, TavoCategoryUniIdentities::BICU_UNIVERSAL,
                                            TavoCategoryUniIdentities::BICU_ELECTRICAL, TavoCategoryUniIdentities::BICU_HVAC})
                for (const UniIdentity& category : pUiTree->GetDescendantUids(root))
                    if (pUiTree->GetChildUids(category).empty())
                        categories.insert(category);
            return categories;
        }

        // Fittings and devices, whose symbols keep their size on the sheet, and all that is connected to them.
        std::vector<ElementId> GetScaledElementIds(const IModelView& view)
        {
            // The set is built once, when the lambda is made, and not anew for each element
            // tested.
            const auto isScaled = [categories = GetScaledCategories(*view.GetDocument())](const IElement* element) {
                return TavoAndZundElementConverter::ToMepInstance(element) && categories.contains(element->GetBasicInformation()->GetCategoryUid());
            };
            std::vector<ElementId> ids;
            // Neighbours are followed one step only. A pipe joined to an elbow fails the test
            // itself, but its elbow passes, so the pipe's id is taken; a second pipe joined only
            // to the first is not. Just the elements that the view shows are gone through, but a
            // neighbour counts whether it is shown or not.
            for (const IElement* const element : DrawnHeights::Get(*view.GetDocument()).FindShownIn(view))
                if (isScaled(element) || std::ranges::any_of(ConnectorUtils::GetAllConnectedElements(element), isScaled))
                    ids.push_back(element->GetElementId());
            return ids;
        }

        // Goes through the wires of the whole document, where GetScaledElementIds keeps to what
        // the view shows.
        std::vector<ElementId> GetRiserIds(const IDocument& document)
        {
            std::vector<ElementId> ids;
            for (const IElement* const element : document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_ELECTRICAL_WIRE))
                if (const IWire* const wire = TavoAndZundElementConverter::ToWire(element); wire && wire->IsVerticalWire())
                    ids.push_back(element->GetElementId());
            return ids;
        }
    } // namespace

    // Made at the first call and kept to the end of the program, so the plain pointers registered
    // with documents and views stay good while it runs.
    TavoModelViewEventHandler* TavoModelViewEventHandler::Get()
    {
        static TavoModelViewEventHandler handler;
        return &handler;
    }

    void TavoModelViewEventHandler::Watch(IModelView* view)
    {
        if (IModelViewEvent* const pModelViewEvent = view->GetModelViewEvent())
            pModelViewEvent->Add(static_cast<IModelViewEventHandler*>(this));
        else
            Warn(L"pModelViewEvent为空");
    }

    void TavoModelViewEventHandler::On(IDocumentEventArgs* args)
    {
        IDocument* const pDoc = GetNonFamilyDocument(args);
        if (!pDoc)
            return;
        ISpecificDbElementEvent* const pSpecificDbElementEvent = pDoc->GetSpecificDbElementEvent();
        if (!pSpecificDbElementEvent)
            return void(Warn(L"pSpecificDbElementEvent为空"));
        // The class has several handler bases. One cast serves both Add and Delete, so the pointer
        // taken out at closing is the one that was put in.
        auto* const handler = static_cast<ISpecificDbElementEventHandler*>(this);
        if (IsNewOrOpened(*args))
            pDoc->AddElementsChangeEventHandler(IElementsChangeEvent::Added, this);
        switch (args->GetEventKind())
        {
        case IDocumentEventArgs::New:
            pSpecificDbElementEvent->Add(handler);
            break;
        case IDocumentEventArgs::Opened:
            GraphicsElementShapeHolderManager::CreateInDocumentExceptExist(pDoc);
            // The views already stored in an opened document are neither newly made nor added, so
            // they are watched here.
            for (IModelView* const view : IModelView::GetAllModelViews(pDoc))
                Watch(view);
            pSpecificDbElementEvent->Add(handler);
            break;
        case IDocumentEventArgs::Closing:
            pSpecificDbElementEvent->Delete(handler);
            break;
        }
    }

    void TavoModelViewEventHandler::On(ISpecificDbElementEventArgs* args)
    {
        if (!args || args->GetEventKind() != ISpecificDbElementEventArgs::NewModelView)
            return;
        const auto* const pSpecificDbElementEvent = ObjectCast<ISpecificDbElementEvent>(args->GetEvent());
        if (!pSpecificDbElementEvent)
            return void(Warn(L"pSpecificDbElementEvent为空"));
        const IDocument* const pDoc = pSpecificDbElementEvent->GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        if (auto* const view = ObjectCast<IModelView>(pDoc->GetElement(args->GetElementId())))
            Watch(view);
    }

    void TavoModelViewEventHandler::On(IElementsChangeEventArgs* args)
    {
        // Elements of other kinds fail the cast and are passed over.
        if (args)
            for (IElement* const element : args->GetChangedElements())
                if (auto* const view = ObjectCast<IModelView>(element))
                    Watch(view);
    }

    void TavoModelViewEventHandler::On(IModelViewEventArgs* args)
    {
        if (!args)
            return;
        auto* const pModelViewEvent = dynamic_cast<IModelViewEvent*>(args->GetEvent());
        if (!pModelViewEvent)
            return void(Warn(L"pModelViewEvent为空"));
        IModelView* const pModelView = pModelViewEvent->GetSender();
        if (!pModelView)
            return void(Warn(L"pModelView为空"));
        // Both branches below need the document, GetScaledElementIds by way of the view.
        const IDocument* const pDocument = pModelView->GetDocument();
        if (!pDocument)
            return void(Warn(L"pDocument为空"));
        // Other kinds of event redraw nothing.
        if (args->GetEventKind() == IModelViewEventArgs::ScaleOrDetailChanged)
            pModelView->UpdateViewSpecificShapes(GetScaledElementIds(*pModelView));
        else if (args->GetEventKind() == IModelViewEventArgs::HeightsChanged)
            pModelView->UpdateViewSpecificShapes(GetRiserIds(*pDocument));
    }
} // namespace tavo
