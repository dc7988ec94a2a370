/*
 * Creates, fills and finds the element that holds a document's duct sizes.
 */
#include "TavoModel/Duct/DuctSizeSettings.h"

#include "TavoModel/MepElement/UniqueElement.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::DuctSizeSettings)

namespace tavo
{
    IDuctSizeSettings* DuctSizeSettings::CreateDuctSizeSettings(const DuctSizeSettingsInput& input)
    {
        // Null when the element cannot be had; no size is added then, and CreateDefaults turns it
        // into a warning.
        DuctSizeSettings* const settings = CreateUniqueObject<DuctSizeSettings>(input.Document);
        if (!settings)
            return nullptr;
        // Each size goes through the Add methods, so the sets stay the only owners of the size
        // objects.
        for (const MepSizeInput& size : input.RoundSizes)
            settings->AddRoundDuctSize(IMepSize::Create(size));
        for (const MepSizeInput& size : input.RectangleSizes)
            settings->AddRectangleDuctSize(IMepSize::Create(size));
        return settings;
    }

    void DuctSizeSettings::CreateDefaults(IDocument* document)
    {
        DuctSizeSettingsInput input{document, {}, {}};
        // Gives ten rectangular sizes, 100 to 1000, and five round ones, 100 to 500, in steps of
        // 100.
        for (int size = 100; size <= 1000; size += 100)
        {
            input.RectangleSizes.push_back({static_cast<double>(size)});
            if (size <= 500)
                input.RoundSizes.push_back({static_cast<double>(size)});
        }
        if (!CreateDuctSizeSettings(input))
            Warn(L"创建pDuctSizeSettings为空");
    }

    IDuctSizeSettings* DuctSizeSettings::GetDuctSizeSettings(const IDocument* document)
    {
        return GetUniqueObject<DuctSizeSettings>(document);
    }
} // namespace tavo
