/*
 * Holds the stored data of a cable tray system, which is the set of ids of its elements, and gives
 * the base the kind that tells it from other systems.
 */
#pragma once

#include "TavoModel/MepSystem/MepSystemObject.h"
#include "TavoModelInterface/ICableTraySystem.h"

namespace tavo
{
    class CableTraySystem final : public MepSystemObject<CableTraySystem, ICableTraySystem>
    {
        friend MepSystemObject;
        // The set is held through NdbShared but stored under the type name of the plain set.
        ZUND_PERSISTED(tavo::CableTraySystem, zund::NdbObjectSchematic, "89232C08 - C88E - 40F7 - 97A2 - D9E26AB1E7EC", ICableTraySystem)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::ElementId>", zund::NdbShared<zund::NdbSet<zund::ElementId>>, ElementIds)

    public:
        static const MepSystemKind& GetKind();
    };
} // namespace tavo
