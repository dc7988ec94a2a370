/*
 * Creates duct insulation types and, through a document event handler, the default ones.
 */
#include "TavoModel/Duct/DuctInsulationType.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DuctInsulationType)

    DuctInsulationType* DuctInsulationType::Create(const DuctInsulationTypeInput& input)
    {
        return CreateTypeElement<DuctInsulationType>(input.Document, input.Name, TavoCategoryUniIdentities::BICU_HVAC_DUCT_INSULATION);
    }

    DuctInsulationTypeOnCreatedDocument* DuctInsulationTypeOnCreatedDocument::Get()
    {
        // A function-local static: built on the first call and shared by later ones, so callers
        // must not delete the pointer.
        static DuctInsulationTypeOnCreatedDocument handler;
        return &handler;
    }

    void DuctInsulationTypeOnCreatedDocument::On(IDocumentEventArgs* args)
    {
        // The shared helper supplies the names; the lambda only turns a document and a name into a
        // type.
        CreateDefaultInsulationTypes(args, L"DuctInsulationType", [](IDocument* document, const wchar_t* name) {
            return IDuctInsulationType::Create({document, name});
        });
    }
} // namespace tavo
