/*
 * Checks that copying elements raises the post-copy event of the document concerned, once and with
 * the map from originals to copies. One recorder listens to each of two documents, and only the
 * first document is copied in.
 */
#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModelInterface/IPostCopyEvent.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;

namespace
{
    class CopyRecorder final : public IPostCopyEventHandler
    {
    public:
        void On(const IPostCopyEventArgs* args) override
        {
            // The manager has to hand out the same event object for a document each time, or
            // handlers added earlier wouldn't be reached.
            EXPECT_EQ(args->GetEvent(), IPostCopyEventManager::Get()->GetPostCopyEvent(args->GetDocument()));
            Copies.push_back(args->GetElementIdMap());
        }
        std::vector<std::map<ElementId, ElementId>> Copies;
    };
} // namespace

TEST(PostCopyEvent, TellsWhatWasCopied)
{
    ProjectDocument document;
    ProjectDocument other;
    const ElementId levelId = ruk::ILevel::Create(document, L"1F", 0)->GetElementId();
    const ElementId id = sample::SmallCurve::Create(document, levelId, Vector3d(), Vector3d(1000, 0, 0))->GetElementId();
    CopyRecorder recorder;
    CopyRecorder otherRecorder;
    IPostCopyEventManager::Get()->GetPostCopyEvent(document)->Add(&recorder);
    IPostCopyEventManager::Get()->GetPostCopyEvent(other)->Add(&otherRecorder);

    const std::map<ElementId, ElementId> copies = ICopyOperator::Get()->CopyElements(document, {id});
    // Compares the whole list, so a second notification would fail as well as a wrong map.
    EXPECT_EQ(recorder.Copies, std::vector{copies});
    EXPECT_TRUE(otherRecorder.Copies.empty());
}
