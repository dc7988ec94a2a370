#include "TavoModel/Pipe/PipeSegment.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::PipeSegment)

namespace tavo
{
    IPipeSegment* PipeSegment::Create(const PipeSegmentInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        auto segment = std::make_unique<PipeSegment>();
        PipeSegment* const created = segment.get();
        created->m_SegmentName = input.Name;
        created->m_Description = input.Description;
        created->m_Roughness = input.Roughness;
        for (const MepSizeInput& size : input.MepSizes)
            created->AddMepSize(IMepSize::Create(size));
        IElement* const element =
            IGenericElement::Create(input.Document, std::move(segment), GetClassId().GetGuid(), TavoCategoryUniIdentities::BICU_PIPE_SEGMENT, OrdinaryElement);
        if (!element)
            return Warn(L"创建IGenericElement失败");
        element->GetBasicInformation()->SetName(input.Name);
        element->GetElementStatus()->SetStatusFlag(false);
        return created;
    }

    bool PipeSegment::AddMepSize(OwnerPtr<IMepSize> size)
    {
        if (!size)
            return Warn(L"opMepSize为空");
        return FieldForWrite(this, m_MepSizeSet).insert(std::move(size)).second;
    }

    bool PipeSegment::DeleteMepSize(double nominalDiameter)
    {
        const OwnerPtr<IMepSize> opIMepSize = IMepSize::Create({nominalDiameter, 0, 0});
        if (!opIMepSize)
            return Warn(L"opIMepSize为空");
        return FieldForWrite(this, m_MepSizeSet).erase(opIMepSize) == 1;
    }
} // namespace tavo
