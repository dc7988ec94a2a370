/*
 * Sorts element categories into devices and in-line accessories, and gives elements the graphics
 * style of their system type. Both category questions turn the category into a number through one
 * shared table, built on the first question, and then test that number against fixed ranges. The
 * other two methods work on ids: they look the elements up in the document and answer null or
 * false when the document or a needed element isn't there.
 */
#include "TavoModelInterface/DeviceUtils.h"

#include <unordered_map>

#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        int32_t GetCategoryCode(const UniIdentity& category) // 0 for a category of others
        {
            // Built once, on first use, and not destroyed at exit, so the reference stays valid
            // however late a caller asks. The source lists code before identity; here the pair is
            // turned round.
            static const auto& codes = *[] {
                auto* const map = new std::unordered_map<UniIdentity, int32_t>();
                // If two codes shared an identity, emplace would keep the first.
                for (const auto& [code, uid] : TavoCategoryUniIdentities::GetCategoryCodes())
                    map->emplace(uid, code);
                return map;
            }();
            // The 0 for an unknown category lies in none of the ranges tested below, so such a
            // category is neither device nor accessory.
            const auto found = codes.find(category);
            return found == codes.end() ? 0 : found->second;
        }

        bool IsWithin(int32_t code, int32_t first, int32_t last)
        {
            // Both bounds belong to the range: 1009999 is within 1005000 to 1009999, 1010000
            // isn't.
            return first <= code && code <= last;
        }
    } // namespace

    bool DeviceUtils::IsDeviceCategory(const UniIdentity& category)
    {
        const int32_t code = GetCategoryCode(category);
        return IsWithin(code, 1005000, 1009999) || IsWithin(code, 2007000, 2013999) || IsWithin(code, 3006000, 3011999) || IsWithin(code, 3014000, 3014999);
    }

    bool DeviceUtils::IsAccessoryOrValve(const UniIdentity& category)
    {
        const int32_t code = GetCategoryCode(category);
        // Both ranges also lie within those of IsDeviceCategory, so an accessory is a device
        // there, too; a change here has to keep that.
        return IsWithin(code, 1009000, 1009999) || IsWithin(code, 2013000, 2013999);
    }

    IMepSystemType* DeviceUtils::GetSingleSystemTypeOfDevice(IDocument* document, const ElementId& deviceId)
    {
        const IMepDevice* const device = document ? TavoAndZundElementConverter::ToMepDevice(document->GetElement(deviceId)) : nullptr;
        IMepSystemType* single = nullptr;
        if (device)
            for (const ElementId& systemId : device->GetMepSystemIds())
            {
                IMepSystem* const system = MepSystemUtils::GetMepSystem(document, systemId);
                IMepSystemType* const type = system ? system->GetSystemType() : nullptr;
                // Types are compared by pointer. Systems without a type don't count: types A,
                // none, A give A, while A, B give null at once.
                if (single && type && type != single)
                    return nullptr;
                single = type ? type : single;
            }
        return single;
    }

    bool DeviceUtils::SetElementGraphicsStyle(IDocument* document, const ElementId& memberId, const ElementId& systemTypeId, bool follow, bool byGuid,
                                              MEPDisciplineId)
    {
        const IElement* const member = document ? document->GetElement(memberId) : nullptr;
        const IMepSystemType* const type = document ? TavoAndZundElementConverter::ToMepSystemType(document->GetElement(systemTypeId)) : nullptr;
        if (!member || !type)
            return false;
        // The type must exist even when the style is only cleared, as the check above comes first.
        // A default id stands for no override.
        const ElementId styleId = follow ? type->GetGraphicsStyleId() : ElementId();
        if (byGuid)
            member->GetGraphicsStyleOverride()->SetOverrideStyleIdByGuid(UniIdentity::InvalidUid.GetGuid(), styleId);
        else
            member->GetGraphicsStyleOverride()->SetOverrideStyleId(styleId);
        return true;
    }
} // namespace tavo
