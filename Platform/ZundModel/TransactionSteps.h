// Levels that move are a step of their own within a transaction: it ends as if each step had been a transaction, and to the user it stays one.
#pragma once

namespace zund
{
    class IDocument;

    class TransactionSteps
    {
    public:
        static void BeforeLevelMove(const IDocument* document); // what was done before comes to rest
        static void BeforeEdit(const IDocument* document);      // whoever asks where elements are, to change them, lets them follow their levels first
    };
} // namespace zund
