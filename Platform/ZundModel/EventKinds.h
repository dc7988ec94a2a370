// What the kinds of events mean, which GetEventKind and GetChangeKind answer.
#pragma once

namespace zund
{
    struct DocumentEventKind
    {
        static constexpr int New = 0;
        static constexpr int Opened = 1;
        static constexpr int Closing = 4;
        static constexpr int ClosingLast = 5; // right after the former; the document is still whole
    };
    struct TransactionEventKind
    {
        static constexpr int BeforeCommit = 0; // all is regenerated, and handlers may still change the document
        static constexpr int AfterCommit = 1;  // the undo entry stands
        static constexpr int Over = 2;         // after a rollback, too
    };
    struct UndoRedoEventKind
    {
        static constexpr int BeforeUndo = 0;
        static constexpr int AfterUndo = 1;
        static constexpr int BeforeRedo = 2;
        static constexpr int AfterRedo = 3;
    };
    struct SpecificDbElementEventKind
    {
        static constexpr int NewModelView = 0; // the document already finds it
    };
    struct ElementsChangeKind
    {
        static constexpr int Added = 1;
        static constexpr int BeforeDeletion = 2; // the elements are still whole
        static constexpr int Deleted = 3;
        static constexpr int Changed = 5;
    };
    struct ModelViewEventKind
    {
        static constexpr int ScaleOrDetailChanged = 3;
        static constexpr int HeightsChanged = 8; // level, origin or range
    };
} // namespace zund
