#include "TavoModel/DocumentEventHandler/TavoModelViewEventHandler.h"

#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolderManager.h"
#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundModel/Categories.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Fittings and devices, whose symbols keep their size on the sheet, and all that is connected to them.
        std::vector<ElementId> GetScaledElementIds(const IDocument* document)
        {
            const ICategoryLibrary* const pCategoryLibary = ICategoryLibrary::Get(document);
            if (!pCategoryLibary)
                return Warn(L"pCategoryLibary为空");
            const IUidTree* const pUiTree = pCategoryLibary->GetUiTree();
            std::set<ElementId> ids;
            for (const UniIdentity& root : {TavoCategoryUniIdentities::BICU_PLUMBING, TavoCategoryUniIdentities::BICU_UNIVERSAL,
                                            TavoCategoryUniIdentities::BICU_ELECTRICAL, TavoCategoryUniIdentities::BICU_HVAC})
                for (const UniIdentity& category : pUiTree->GetDescendantUids(root))
                {
                    if (!pUiTree->GetChildUids(category).empty())
                        continue;
                    for (const IElement* const element : TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(document, category))
                    {
                        const IMepInstance* const instance = TavoAndZundElementConverter::ToMepInstance(element);
                        if (!instance)
                            continue;
                        ids.insert(element->GetElementId());
                        if (const IConnectorManager* const manager = instance->GetConnectorManager())
                            for (const OwnerPtr<IConnector>& connector : manager->GetConnectors())
                                if (connector)
                                    for (const IConnector* const partner : std::as_const(*connector).GetAllConnectedConnectors())
                                        if (partner->GetOwnerElement())
                                            ids.insert(partner->GetOwnerElement()->GetElementId());
                    }
                }
            return {ids.begin(), ids.end()};
        }

        std::vector<ElementId> GetRiserIds(const IDocument& document)
        {
            std::vector<ElementId> ids;
            for (const IElement* const element : document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_ELECTRICAL_WIRE))
                if (const IWire* const wire = TavoAndZundElementConverter::ToWire(element); wire && wire->IsVerticalWire())
                    ids.push_back(element->GetElementId());
            return ids;
        }
    } // namespace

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
        const IDocument* const pDocument = pModelView->GetDocument();
        if (!pDocument)
            return void(Warn(L"pDocument为空"));
        if (args->GetEventKind() == IModelViewEventArgs::ScaleOrDetailChanged)
            pModelView->UpdateViewSpecificShapes(GetScaledElementIds(pDocument));
        else if (args->GetEventKind() == IModelViewEventArgs::HeightsChanged)
            pModelView->UpdateViewSpecificShapes(GetRiserIds(*pDocument));
    }
} // namespace tavo
