/*
 * Sets and reads the diameters of a pipe. An ordinary pipe stores the diameter it is given; on a
 * refrigerant system it is derived instead, from the sum of the tracheal and fluid line diameters,
 * matched to a nominal size of the pipe segment. SetSectionSize picks between the two ways by the
 * type of the system. The segment comes from the routing preferences of the pipe's type, asked by
 * diameter, and the same lookup leads to the inner and outer diameters.
 */
#include "TavoModel/MepElement/MepSystemParameters.h"
#include "TavoModel/Pipe/Pipe.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundFoundation/Text.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        bool IsRefrigerant(const IPipingSystemType& type)
        {
            return type.GetSystemClassification() == MEPSystemClassification::Refrigerant;
        }

        // Goes from the element to the system and on to its type. A step that fails has already
        // warned when null comes back, so callers just return.
        const IPipingSystemType* FindSystemType(const IDocument& document, const ElementId& systemId)
        {
            const IElement* const pPipeSystemElement = document.GetElement(systemId);
            if (!pPipeSystemElement)
                return Warn(L"pPipeSystemElement为空");
            const IPipingSystem* const pPipeSystem = TavoAndZundElementConverter::ToPipingSystem(pPipeSystemElement);
            if (!pPipeSystem)
                return Warn(L"pPipeSystem为空");
            const IPipingSystemType* const pPipeSystemType = pPipeSystem->GetSystemType();
            if (!pPipeSystemType)
                return Warn(L"pPipeSystemType为空");
            return pPipeSystemType;
        }

        const IMepSize* FindSize(const IPipeSegment* segment, double diameter)
        {
            // A null segment is allowed and finds nothing, which lets the getters pass on the
            // result of FindPipeSegment unchecked.
            if (segment)
                for (const OwnerPtr<IMepSize>& size : segment->GetMepSizes())
                    if (size && MathUtils::IsEqual(size->GetNominalDiameter(), diameter, TavoConstants::TavoLengthTolerance))
                        return size.get();
            return nullptr;
        }
    } // namespace

    bool Pipe::SetDiameter(double diameter)
    {
        if (!IsSectionSize(diameter, L"直径不能小于0"))
            return false;
        // A pipe without a system skips the refrigerant test.
        if (m_MepSystemId.IsValid())
        {
            if (!GetDocument())
                return Warn(L"pDoc为空");
            const IPipingSystemType* const type = FindSystemType(*GetDocument(), m_MepSystemId);
            if (!type)
                return false;
            // The diameter follows from the two line diameters here, so a value set by hand would
            // contradict them.
            if (IsRefrigerant(*type))
                return RefuseValue(L"冷媒管不支持单独设置直径！");
        }
        return AssignSize(m_Diameter, diameter);
    }

    bool Pipe::SetTrachealPipeDiameter(double diameter)
    {
        return SetLineDiameter(m_TrachealPipeDiameter, diameter);
    }

    bool Pipe::SetFluidPipeDiameter(double diameter)
    {
        return SetLineDiameter(m_FluidPipeDiameter, diameter);
    }

    // The field is one of the two line diameters of this pipe. It is stored before the overall
    // diameter is worked out, because that step reads both members.
    bool Pipe::SetLineDiameter(double& field, double diameter)
    {
        // Zero passes without IsSectionSize and adds nothing to the sum.
        if (!MathUtils::IsZero(diameter, Constants::DOUBLE_EPS) && !IsSectionSize(diameter, L"直径不能小于0"))
            return false;
        AssignSize(field, diameter);
        return SetDiameterOfRefrigerantPipe();
    }

    // Takes the first nominal size that is not below the sum: lines of 12 and 16 need 28, so among
    // 20, 25, 32 and 40 the result is 32.
    bool Pipe::SetDiameterOfRefrigerantPipe()
    {
        const double needed = m_FluidPipeDiameter + m_TrachealPipeDiameter;
        // When the routing preferences have no segment for the sum, the one for the present
        // diameter serves.
        const IPipeSegment* const segment = FindPipeSegment(FindPipeSegmentId(needed).IsValid() ? needed : m_Diameter);
        if (!segment)
            return RefuseValue(L"管道类型中没有可用的管段");
        const IMepSize* chosen = nullptr;
        for (const OwnerPtr<IMepSize>& size : segment->GetMepSizes())
        {
            if (!size)
            {
                Warn(L"opMepSizeItem为空");
                continue;
            }
            // Set before the test, so a sum above the largest size ends with that largest size.
            chosen = size.get();
            if (!MathUtils::IsLessThan(chosen->GetNominalDiameter(), needed, Constants::DOUBLE_EPS))
                break;
        }
        if (!chosen)
            return Warn(L"segmentSizes为空");
        // Written directly, since SetDiameter refuses a pipe on a refrigerant system.
        return AssignField(this, m_Diameter, chosen->GetNominalDiameter());
    }

    bool Pipe::SetSectionSize(const PipeInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        const IPipingSystemType* type = nullptr;
        // A given type wins over a given system; with neither, the pipe is sized as an ordinary
        // one.
        if (input.MepSystemTypeId.IsValid())
        {
            const IElement* const pPipeSystemTypeElement = input.Document->GetElement(input.MepSystemTypeId);
            if (!pPipeSystemTypeElement)
                return Warn(L"pPipeSystemTypeElement为空");
            type = TavoAndZundElementConverter::ToPipingSystemType(pPipeSystemTypeElement);
            if (!type)
                return Warn(L"pPipeSystemType为空");
        }
        else if (input.MepSystemId.IsValid())
        {
            type = FindSystemType(*input.Document, input.MepSystemId);
            if (!type)
                return false;
        }
        if (!type || !IsRefrigerant(*type))
            return SetDiameter(input.Diameter);
        // The result is kept for later so that the fluid diameter is set even if this one is
        // refused; chaining the calls with && would skip it. The second call works out the overall
        // diameter again with both lines in place.
        const bool isTrachealSet = SetTrachealPipeDiameter(input.TrachealPipeDiameter);
        return SetFluidPipeDiameter(input.FluidPipeDiameter) && isTrachealSet;
    }

    ElementId Pipe::FindPipeSegmentId(double diameter) const
    {
        const IDocument* const pDoc = GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空");
        const IElement* const pPipeTypeElement = pDoc->GetElement(GetTypeId());
        if (!pPipeTypeElement)
            return Warn(L"pPipeTypeElement为空");
        const IPipeType* const pPipeType = TavoAndZundElementConverter::ToPipeType(pPipeTypeElement);
        if (!pPipeType)
            return Warn(L"pPipeType为空");
        const IRoutingPreferenceManager* const pRoutingPreferenceManager = pPipeType->GetRoutingPreferenceManager();
        if (!pRoutingPreferenceManager)
            return Warn(L"pRoutingPreferenceManager为空");
        return pRoutingPreferenceManager->GetMepPartId(RoutingPreferenceRuleGroupType::Segments, {{RoutingCondition(diameter)}});
    }

    const IPipeSegment* Pipe::FindPipeSegment(double diameter) const
    {
        const ElementId pipeSegmentId = FindPipeSegmentId(diameter);
        if (!pipeSegmentId.IsValid())
            return Warn(L"pipeSegmentId无效");
        // A valid id means that FindPipeSegmentId had a document, so it is not tested again.
        const IElement* const pPipeSegmentElement = GetDocument()->GetElement(pipeSegmentId);
        if (!pPipeSegmentElement)
            return Warn(L"pPipeSegmentElement为空");
        const IPipeSegment* const pPipeSegment = TavoAndZundElementConverter::ToPipeSegment(pPipeSegmentElement);
        if (!pPipeSegment)
            return Warn(L"pPipeSegment为空");
        return pPipeSegment;
    }

    double Pipe::GetInnerDiameter() const
    {
        // The size must match the stored diameter within the length tolerance; failing that, the
        // nominal value is returned. In the default MC_PB segment a 20 pipe gives 15.
        const IMepSize* const size = FindSize(FindPipeSegment(m_Diameter), m_Diameter);
        return size ? size->GetInnerDiameter() : m_Diameter;
    }

    double Pipe::GetOuterDiameter() const
    {
        const IMepSize* const size = FindSize(FindPipeSegment(m_Diameter), m_Diameter);
        return size ? size->GetOuterDiameter() : m_Diameter;
    }

    MEPDisciplineId Pipe::GetMepDiscipline() const
    {
        return GetDisciplineOfMepSystem(GetDocument(), m_MepSystemId);
    }

    double Pipe::GetSurfaceArea() const
    {
        // The curved surface without the ends, from the nominal diameter: 100 across and 1000 long
        // gives about 314159.
        return m_Diameter * Constants::MATH_PI * GetLength();
    }

    std::wstring Pipe::GetSizeString() const
    {
        return StringUtil::ToWString(m_Diameter, 0) + L"mm";
    }
} // namespace tavo
