/*
 * Makes sure that a served document has its settings and manager objects as soon as it is new or
 * opened. A table pairs the way to create each object with a test for its presence, and one loop
 * goes through it and creates what is absent. Documents saved without one of these objects thus
 * receive it on opening, while those present are kept. Pipe segments are handled apart from the
 * table.
 */
#include "TavoModel/DocumentEventHandler/CreateUniqueElementOnCreatedDocument.h"

#include "TavoModel/CableTray/CableTraySizeSettings.h"
#include "TavoModel/Conduit/ConduitSizeSettings.h"
#include "TavoModel/DistributionBoard/DistributionBoardRelationships.h"
#include "TavoModel/Duct/DuctSizeSettings.h"
#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/MepElementJoin/MepElementJoin.h"
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolderManager.h"
#include "TavoModel/GraphicsStyle/MepGraphicsStyleManager.h"
#include "TavoModel/MepElement/UniqueElement.h"
#include "TavoModel/Pipe/PipeSegment.h"
#include "TavoModel/Pipe/PipeSettings.h"
#include "TavoModel/SpacesSeparationManager/SpaceSeparationManager.h"
#include "TavoModel/UnitConvert/UnitConverterManager.h"
#include "TavoModel/Wire/WireSizeSettings.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        struct UniqueElement
        {
            void (*Create)(IDocument* document);
            bool (*IsIn)(const IDocument* document);
        };

        // For managers that need nothing but the document. The temporary Object exists only to
        // supply the class name for the warning.
        template <class Object>
        void CreateManager(IDocument* document)
        {
            if (!Object::Create({document}))
                Warn(L"p" + Object().GetClassSchema()->GetName() + L"创建失败");
        }

        // Without an argument the object is made by CreateManager; settings with default contents
        // pass their own function. The lambda captures nothing, which is what lets it convert to
        // the plain function pointer in the table.
        template <class Object>
        UniqueElement Describe(void (*create)(IDocument* document) = CreateManager<Object>)
        {
            return {create, [](const IDocument* document) { return GetUniqueObject<Object>(document) != nullptr; }};
        }

        // The objects are created in this order. A further type needs only another line here.
        const UniqueElement s_UniqueElements[] = {
            Describe<PipeSettings>(PipeSettings::CreateDefaults),
            Describe<ConduitSizeSettings>(ConduitSizeSettings::CreateDefaults),
            Describe<CableTraySizeSettings>(CableTraySizeSettings::CreateDefaults),
            Describe<WireSizeSettings>(WireSizeSettings::CreateDefaults),
            Describe<DuctSizeSettings>(DuctSizeSettings::CreateDefaults),
            Describe<DistributionBoardRelationships>(),
            Describe<MepGraphicsStyleManager>(),
            Describe<GraphicsElementShapeHolderManager>(),
            Describe<SpaceSeparationManager>(),
            Describe<UnitConverterManager>(UnitConverterManager::CreateDefaults),
            Describe<MepElementJoinManager>(),
        };
    } // namespace

    CreateUniqueElementOnCreatedDocument* CreateUniqueElementOnCreatedDocument::Get()
    {
        static CreateUniqueElementOnCreatedDocument handler;
        return &handler;
    }

    void CreateUniqueElementOnCreatedDocument::On(IDocumentEventArgs* args)
    {
        IDocument* const pDoc = GetServedDocument(args);
        if (!pDoc || !IsNewOrOpened(*args))
            return;
        // Only new documents get default segments. An opened one keeps the segments it was saved
        // with, even if it has none.
        if (args->GetEventKind() == IDocumentEventArgs::New)
            PipeSegment::CreateDefaults(pDoc);
        // The test before each creation prevents duplicates: an opened document that lacks only
        // its wire sizes gets those and nothing else.
        for (const UniqueElement& element : s_UniqueElements)
            if (!element.IsIn(pDoc))
                element.Create(pDoc);
    }
} // namespace tavo
