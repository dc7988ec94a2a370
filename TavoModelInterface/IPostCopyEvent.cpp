/*
 * Turns the copy operator's callback into the document's post-copy event, from the loading of this
 * library, when a static object registers the function, until its unloading, when the destructor
 * sets the callback to null.
 */
#include "TavoModelInterface/IPostCopyEvent.h"

#include "ZundModel/Copying.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        void AnnounceCopies(IDocument* document, const std::map<ElementId, ElementId>& copies)
        {
            IPostCopyEventManager* const manager = IPostCopyEventManager::Get();
            IPostCopyEvent* const event = manager ? manager->GetPostCopyEvent(document) : nullptr;
            // The arguments belong to a temporary that lives until Emit returns; without an event
            // they aren't even created.
            if (event)
                event->Emit(IPostCopyEventArgs::Create(document, copies).get());
        }

        struct CopyAnnouncer
        {
            CopyAnnouncer() { ICopyOperator::SetCopiedCallback(AnnounceCopies); }
            ~CopyAnnouncer() { ICopyOperator::SetCopiedCallback(nullptr); }
        };
        const CopyAnnouncer s_CopyAnnouncer; // for as long as this library is loaded
    }                                        // namespace
} // namespace tavo
