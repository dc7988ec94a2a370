/*
 * Keeps the sizes offered for channels and for ladders in two separate sets on one settings object
 * per document. Each access by shape goes through FindSizes, which picks the set or warns and
 * gives null. The public methods turn that null into false or an empty set, so a shape without
 * sizes does no harm to the caller.
 */
#include "TavoModel/CableTray/CableTraySizeSettings.h"

#include "TavoModel/MepElement/UniqueElement.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::CableTraySizeSettings)

namespace tavo
{
    ICableTraySizeSettings* CableTraySizeSettings::CreateCableTraySizeSettings(const CableTraySizeSettingsInput& input)
    {
        CableTraySizeSettings* const settings = CreateUniqueObject<CableTraySizeSettings>(input.Document);
        if (!settings)
            return nullptr;
        // Each size becomes an object of its own, owned by the set. One that is not added does not
        // stop the rest.
        for (const MepSizeInput& size : input.ChannelSizes)
            settings->AddCableTraySize(CableTrayShape::Channel, IMepSize::Create(size));
        for (const MepSizeInput& size : input.LadderSizes)
            settings->AddCableTraySize(CableTrayShape::Ladder, IMepSize::Create(size));
        return settings;
    }

    void CableTraySizeSettings::CreateDefaults(IDocument* document)
    {
        std::vector<MepSizeInput> sizes;
        // Gives ten sizes, from {50, 49, 51} to {500, 499, 501}. Multiples of 50 are exact as
        // doubles, so the loop does reach 500.
        for (double size = 50; size <= 500; size += 50)
            sizes.push_back({size, size - 1, size + 1});
        // The same list serves both shapes, but each set gets its own objects from it.
        if (!CreateCableTraySizeSettings({document, sizes, sizes}))
            Warn(L"创建CableTraySizeSettings为空");
    }

    ICableTraySizeSettings* CableTraySizeSettings::GetCableTraySizeSettings(const IDocument* document)
    {
        return GetUniqueObject<CableTraySizeSettings>(document);
    }

    // The caller passes the warning text, so that the log shows which request met the unknown
    // shape.
    const CableTraySizeSettings::MepSizeSet* CableTraySizeSettings::FindSizes(CableTrayShape shape, const wchar_t* refusal) const
    {
        switch (shape)
        {
        case CableTrayShape::Channel:
            return &m_ChannelCableTraySizeSet;
        case CableTrayShape::Ladder:
            return &m_LadderCableTraySizeSet;
        default:
            return Warn(refusal);
        }
    }

    bool CableTraySizeSettings::AddCableTraySize(const CableTrayShape& shape, OwnerPtr<IMepSize> size)
    {
        MepSizeSet* const sizes = FindSizes(shape);
        return sizes && Add(*sizes, std::move(size));
    }

    bool CableTraySizeSettings::DeleteCableTraySize(const CableTrayShape& shape, double size)
    {
        MepSizeSet* const sizes = FindSizes(shape);
        return sizes && Delete(*sizes, size);
    }

    bool CableTraySizeSettings::DeleteAllCableTraySizes(const CableTrayShape& shape)
    {
        MepSizeSet* const sizes = FindSizes(shape);
        // The set is changed here directly and not through Add or Delete of the base, so it has to
        // be taken through FieldForWrite.
        if (sizes)
            FieldForWrite(this, *sizes).clear();
        // True also when the set was already empty; false only means that the shape has no set.
        return sizes != nullptr;
    }

    bool CableTraySizeSettings::IsContainsInCableTraySizes(const CableTrayShape& shape, double size) const
    {
        const MepSizeSet* const sizes = FindSizes(shape, L"pCableTraySizeSet为空");
        return sizes && Contains(*sizes, size);
    }

    const CableTraySizeSettings::MepSizeSet& CableTraySizeSettings::GetCableTraySizeSet(const CableTrayShape& shape) const
    {
        // Lets the method return a reference even for an unknown shape. It is static, so the
        // reference outlives the call.
        static const MepSizeSet s_Empty;
        const MepSizeSet* const sizes = FindSizes(shape, L"桥架截面类型无效");
        return sizes ? *sizes : s_Empty;
    }
} // namespace tavo
