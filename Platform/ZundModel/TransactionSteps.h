// Levels that move are a step of their own within a transaction: it ends as if each step had been a transaction, and to the user it stays one.
#pragma once

#include <functional>

namespace zund
{
    class IDocument;

    class TransactionSteps
    {
    public:
        static void BeforeLevelMove(const IDocument* document); // what was done before comes to rest
        static void BeforeEdit(const IDocument* document);      // whoever asks where elements are, to change them, lets them follow their levels first

        // For processors that find something tried in vain: all that the end of the transaction has done is taken back, the change is made, and it
        // ends once more. False where that isn't possible: while an older document is upgraded.
        static bool EndAnew(const IDocument* document, std::function<void()> change);
    };
} // namespace zund
