/*
 * Gives model views their detail level and two integer parameters at the moment they are created.
 * One handler waits for documents that are new or opened and not families, and adds the second
 * handler to the element event of each. That second handler then acts on new model views only, so
 * views already present in an opened document stay as they are.
 */
#include "TavoModel/DocumentEventHandler/AdjustDetailLevelOnCreatedDocument.h"

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    AdjustDetailLevelOnCreatedDocument* AdjustDetailLevelOnCreatedDocument::Get()
    {
        static AdjustDetailLevelOnCreatedDocument handler;
        return &handler;
    }

    void AdjustDetailLevelOnCreatedDocument::On(IDocumentEventArgs* args)
    {
        IDocument* const pDoc = GetNonFamilyDocument(args);
        if (!pDoc || !IsNewOrOpened(*args))
            return;
        ISpecificDbElementEvent* const pEvent = pDoc->GetSpecificDbElementEvent();
        if (!pEvent)
            return void(Warn(L"pEvent为空"));
        pEvent->Add(AdjustDetailLevelOnCreatedModelView::Get());
    }

    AdjustDetailLevelOnCreatedModelView* AdjustDetailLevelOnCreatedModelView::Get()
    {
        static AdjustDetailLevelOnCreatedModelView handler;
        return &handler;
    }

    void AdjustDetailLevelOnCreatedModelView::On(ISpecificDbElementEventArgs* args)
    {
        if (!args || args->GetEventKind() != ISpecificDbElementEventArgs::NewModelView)
            return;
        // One static handler serves all documents, so the document has to come from the event that
        // was raised.
        const auto* const pSpecificEvent = ObjectCast<ISpecificDbElementEvent>(args->GetEvent());
        if (!pSpecificEvent)
            return void(Warn(L"pSpecificEvent为空"));
        IDocument* const pDoc = pSpecificEvent->GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        IElement* const pElement = pDoc->GetElement(args->GetElementId());
        if (!pElement)
            return void(Warn(L"pElement为空"));
        auto* const view = ObjectCast<IModelView>(pElement);
        if (!view)
            return;
        view->SetDetailLevel(FineDetail);
        // The parameter is created, given its value and only then added to the view. If it cannot
        // be created or refuses the value, the view simply goes without it, and the other
        // parameter is still tried.
        const auto add = [&](const IParameterDefinition* definition, int value) {
            const OwnerPtr<IParameter> parameter = IParameter::CreateParameter(pDoc, ParameterStorageType::Integer, {.Flag2 = true, .Flag3 = true},
                                                                               definition->GetUid(), ParameterProcessType::Type3);
            if (parameter && parameter->SetValueAsInt(value))
                view->GetElementParameters()->AddEmbeddedParameter(parameter.get(), true);
        };
        add(GetParamDef_SpaceSeparationScheme(), 0);
        add(GetParamDef_DisciplineModeParameter(), 1);
    }
} // namespace tavo
