/*
 * Creates, finds and fills the one settings object of a document through the unique-object
 * helpers; the default slopes take the same path as given ones.
 */
#include "TavoModel/Pipe/PipeSettings.h"

#include "TavoModel/MepElement/UniqueElement.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::PipeSettings)

namespace tavo
{
    IPipeSettings* PipeSettings::CreatePipeSettings(const PipeSettingsInput& input)
    {
        PipeSettings* const settings = CreateUniqueObject<PipeSettings>(input.Document);
        // Without an object there is nothing to fill, and the null goes back to the caller.
        if (settings)
            settings->SetSlopes(input.Slopes);
        return settings;
    }

    void PipeSettings::CreateDefaults(IDocument* document)
    {
        if (!CreatePipeSettings({document, {0.2, 0.3, 0.5, 0.6, 1.0, 1.5}}))
            Warn(L"pPipeSettings为空");
    }

    IPipeSettings* PipeSettings::GetPipeSettings(const IDocument* document)
    {
        return GetUniqueObject<PipeSettings>(document);
    }

    void PipeSettings::SetSlopes(const std::vector<double>& slopes)
    {
        SlopesSet& set = FieldForWrite(this, m_SlopesSet);
        // The new slopes replace the old ones; repeated values collapse in the set.
        set.clear();
        for (const double slope : slopes)
            set.insert(slope);
    }
} // namespace tavo
