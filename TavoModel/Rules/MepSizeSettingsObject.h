// The settings of kinds whose sizes stand in plain sets, in ascending order: ducts and cable trays.
#pragma once

#include "TavoModel/Rules/MepSize.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    template <class Interface>
    class MepSizeSettingsObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

    protected:
        using Sizes = typename Interface::MepSizeSet;

        bool Add(Sizes& sizes, zund::OwnerPtr<IMepSize> size) // false when it is there already
        {
            if (!size)
                return zund::Warn(L"opMepSize为空");
            return IsOffered(*size) && zund::FieldForWrite(this, sizes).insert(std::move(size)).second;
        }
        bool Delete(Sizes& sizes, double size) { return zund::FieldForWrite(this, sizes).erase(IMepSize::Create({size, 0, 0})) == 1; }
        static bool Contains(const Sizes& sizes, double size) { return sizes.contains(IMepSize::Create({size, 0, 0})); }
    };
} // namespace tavo
