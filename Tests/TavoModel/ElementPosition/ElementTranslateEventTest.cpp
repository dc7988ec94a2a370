/*
 * Checks how far an element moves when it goes from one plane to another, and how long the event
 * of a document lives. Plane elements made up for the test hand out their frames through the
 * position report component, and the event arguments work the move out of the two frames. The
 * other test asks the manager for a document's event while the document is open and once it is
 * closed.
 */
#include "TavoModel/ElementPosition/ElementTranslateEvent.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/MoveRecorder.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"

using namespace zund;
using tavo::ElementTranslateEventArgs;
using tavo::ElementTranslateEventManager;

namespace
{
    // A plane element with any frame, or none.
    class PlaneReport : public IElementPositionReportComponent
    {
    public:
        explicit PlaneReport(const Coordinate3d& frame) : m_Frame(frame) {}
        bool GetCoordinate3d(Coordinate3d& out) const override { return out = m_Frame, true; }
        bool GetHeight(double&) const override { return false; }
        void ReportRegenDataIds(std::vector<RegenDataId>*) const override {}

    private:
        Coordinate3d m_Frame;
    };
} // namespace

TEST(ElementTranslateEvent, TheMoveBetweenPlanesRunsAlongTheOldOne)
{
    const ProjectDocument document;
    const auto createPlane = [&](const Coordinate3d& frame) {
        IElement* const plane = ruk::ILevel::Create(document, L"", 0)->GetOwnerElement();
        plane->SetPositionReportComponent(std::make_unique<PlaneReport>(frame));
        return plane->GetElementId();
    };
    IElement* const element = ruk::ILevel::Create(document, L"", 0)->GetOwnerElement();
    const ElementId low = createPlane(Coordinate3d({50, 0, 0}, {1, 0, 0}, {0, 1, 0}));
    const ElementId high = createPlane(Coordinate3d({0, 0, 500}, {1, 0, 0}, {0, 1, 0}));
    const ElementId opposite = createPlane(Coordinate3d({0, 0, 500}, {1, 0, 0}, {0, -1, 0}));
    const auto getMove = [&](const ElementId& from, const ElementId& to) { return ElementTranslateEventArgs(element, from, to).GetMoveVector(); };
    // The origins differ by (-50, 0, 500), but just the part along the old plane's normal counts,
    // so the 50 sideways drop out.
    EXPECT_TRUE(IsNear(getMove(low, high), Vector3d(0, 0, 500)));
    EXPECT_TRUE(IsNear(getMove(high, low), Vector3d(0, 0, -500)));
    // With Y reversed the normal is (0, 0, -1). Planes that face opposite ways give no move,
    // although they stand 500 apart.
    EXPECT_TRUE(IsNear(getMove(low, opposite), Vector3d()));
    EXPECT_TRUE(IsNear(getMove(low, ElementId()), Vector3d()));
}

TEST(ElementTranslateEvent, EachOpenProjectHasOneAndKeepsItsHandlers)
{
    ElementTranslateEventManager& manager = *ElementTranslateEventManager::Get();
    IDocument* const document = ProjectDocument::GetManager().NewDocument(false);
    tavo::ElementTranslateEvent* const event = manager.GetElementTranslateEvent(document);
    ASSERT_NE(event, nullptr);
    EXPECT_EQ(event->GetName(), L"ElementTranslateEventOfDocument" + std::to_wstring(document->GetRuntimeId()));
    // A second event for the same document must be turned down, or the handlers of the first would
    // be lost.
    manager.RegisterElementTranslateEvent(document, std::make_unique<tavo::ElementTranslateEvent>(L"second", &manager));
    EXPECT_EQ(manager.GetElementTranslateEvent(document), event);

    IDocument* const family = ProjectDocument::GetManager().NewDocument(true);
    // Not every document has an event, so callers must expect null.
    EXPECT_EQ(manager.GetElementTranslateEvent(family), nullptr);
    ProjectDocument::GetManager().CloseDocument(family);
    ProjectDocument::GetManager().CloseDocument(document);
    // Closing has to take the event out of the manager.
    EXPECT_EQ(manager.GetElementTranslateEvent(document), nullptr);
}
