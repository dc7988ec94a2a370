/*
 * Creates the types of pipe insulation, one by one on request or as the default set when a
 * document is created.
 */
#include "TavoModel/Pipe/PipeInsulationType.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeInsulationType)

    PipeInsulationType* PipeInsulationType::Create(const PipeInsulationTypeInput& input)
    {
        return CreateTypeElement<PipeInsulationType>(input.Document, input.Name, TavoCategoryUniIdentities::BICU_PIPE_INSULATION);
    }

    PipeInsulationTypeOnCreatedDocument* PipeInsulationTypeOnCreatedDocument::Get()
    {
        // One handler for the whole program, made on the first call; callers get a pointer that
        // they must not delete.
        static PipeInsulationTypeOnCreatedDocument handler;
        return &handler;
    }

    void PipeInsulationTypeOnCreatedDocument::On(IDocumentEventArgs* args)
    {
        // The shared helper supplies document and name, and the lambda only turns them into a
        // type.
        CreateDefaultInsulationTypes(args, L"PipeInsulationType", [](IDocument* document, const wchar_t* name) {
            return IPipeInsulationType::Create({document, name});
        });
    }
} // namespace tavo
