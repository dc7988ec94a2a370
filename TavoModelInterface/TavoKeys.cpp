/*
 * Gives the keys their texts during program start, so a static object in another source file that
 * reads a key in its own constructor may run before that key has its text.
 */
#include "TavoModelInterface/TavoKeys.h"

namespace tavo
{
    const std::wstring TavoExternalDataKey::MepInstance = L"MepInstance";
    const std::wstring TavoExternalDataKey::MepInstanceType = L"MepInstanceType";
    const std::wstring TavoExternalDataKey::MepGenericElementType = L"MepGenericElementType";
    const std::wstring TavoExternalDataKey::MepTerminalData = L"MepTerminalData";
    const std::wstring TavoExternalDataKey::PwEntityExternalDataId = L"PwEntityExternalDataId";
    const std::wstring TavoExternalDataKey::MepViewGraphicsStyle = L"MepViewGraphicsStyle";

    const std::wstring TavoElementAttributeKey::DisciplineOfMepSystemType = L"DisciplineOfMepSystemType";
} // namespace tavo
