/*
 * Looks up a document's network updater and its calculator controller through the model factory,
 * so that callers need not know the classes behind the two interfaces.
 */
#include "TavoModelInterface/IMepNetworkUpdater.h"

#include "TavoModelInterface/IMepCalculatorController.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    IMepNetworkUpdater* IMepNetworkUpdater::Get(const zund::IDocument* document)
    {
        return TavoIModelFactory::GetOrNone().GetMepNetworkUpdater(document);
    }

    IMepCalculatorController* IMepCalculatorController::Get(const zund::IDocument* document)
    {
        return TavoIModelFactory::GetOrNone().GetMepCalculatorController(document);
    }
} // namespace tavo
