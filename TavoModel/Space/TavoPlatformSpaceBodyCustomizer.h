// The geometry of a space: the region round its point, raised from its bottom to its top.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/ISpace.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    // Holds no geometry of its own, only a plain pointer to the element whose Space it reads.
    class TavoPlatformSpaceBodyCustomizer final : public zund::NdbObjectSchematic, public ISpaceBodyCustomizer
    {
        ZUND_PERSISTED(tavo::TavoPlatformSpaceBodyCustomizer, zund::NdbObjectSchematic, "8744B41E - 068F - 4C4B - 9023 - 09196BF0879C", ISpaceBodyCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        explicit TavoPlatformSpaceBodyCustomizer(zund::IElement* owner = nullptr) : m_OwnerElement(owner) {}
        // Appends to the list and keeps what is already in it.
        void ReportInputDataIds(std::vector<RegenDataId>& ids) const override;
        zund::OwnerPtr<zund::IBody> CreateSpaceBody() const override;
        // The caller owns the result, which is null when the owner element has no Space.
        zund::OwnerPtr<zund::IPolygon> ComputeSpaceRegion() const override;
        // The region is borrowed for the call; null means the region stored in the space.
        zund::OwnerPtr<zund::IBody> CreateBodyOfRegion(const zund::IPolygon* region) const override;
    };
} // namespace tavo
