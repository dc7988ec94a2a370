/*
 * Builds pipe segments and maintains their sets of sizes. Create fills the data object first and
 * then hands it to a generic element, which owns it from then on, while the caller gets a plain
 * pointer. CreateDefaults makes the stock segments by way of Create.
 */
#include "TavoModel/Pipe/PipeSegment.h"

#include "TavoModel/Rules/MepSize.h"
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
        // Taken before the move, because segment is empty once the element has it.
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

    void PipeSegment::CreateDefaults(IDocument* document)
    {
        const auto create = [&](const std::wstring& name, const std::wstring& description, double roughness, std::initializer_list<double> diameters) {
            PipeSegmentInput input{document, name, description, roughness, {}};
            // Inner and outer diameter are derived from the nominal one: 20 gives 15 and 25.
            for (const double diameter : diameters)
                input.MepSizes.push_back({diameter, diameter - 5, diameter + 5});
            return Create(input) != nullptr || Warn(L"pPipeSegment1为空");
        };
        // The && makes the second segment only if the first was created.
        create(L"MC_PB", L"MC_PB聚丁烯管", 0.005, {16, 20, 25, 32, 40, 50, 63, 75, 90, 100, 110}) &&
            create(L"铜 - CECS 171 - 1.0 MPa", L"铜 - CECS 171 - 1.0 MPa", 0.01, {6, 8, 10, 15, 20, 25, 32, 40, 50, 65, 80, 100, 125, 150, 200, 250, 300});
    }

    bool PipeSegment::AddMepSize(OwnerPtr<IMepSize> size)
    {
        if (!size)
            return Warn(L"opMepSize为空");
        // A size that IsOffered refuses does not reach the set; one that compares equal to a
        // stored size is not inserted and gives false.
        return IsOffered(*size) && FieldForWrite(this, m_MepSizeSet).insert(std::move(size)).second;
    }

    bool PipeSegment::DeleteMepSize(double nominalDiameter)
    {
        // A probe for the lookup: only its nominal diameter is filled in, so the erase depends on
        // MepSizeLessCompare going by that alone.
        const OwnerPtr<IMepSize> opIMepSize = IMepSize::Create({nominalDiameter, 0, 0});
        if (!opIMepSize)
            return Warn(L"opIMepSize为空");
        return FieldForWrite(this, m_MepSizeSet).erase(opIMepSize) == 1;
    }
} // namespace tavo
