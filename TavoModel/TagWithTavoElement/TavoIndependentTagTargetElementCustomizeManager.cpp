/*
 * Answers questions that tags ask about the elements they point to: which data a tag depends on,
 * where wires and curves run, how large a curve is and how a value reads as text. A single static
 * object installs itself as the factory when it is constructed and withdraws when it is destroyed.
 * The methods turn the general element into a space, device, curve or wire through the converter,
 * and an element of another kind mostly gives an empty or zero result without a warning. Values
 * reach their text through GetText in both forms of GetValueWithUnit.
 */
#include "TavoModel/TagWithTavoElement/TavoIndependentTagTargetElementCustomizeManager.h"

#include <algorithm>

#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IParameterDisplayManager.h"
#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/IUnitConverterManager.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundFoundation/Text.h"

using namespace tavo;
using namespace zund;

namespace tag
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // Its construction during static initialisation is what installs the manager; nothing else
        // here refers to it by name.
        const TavoIndependentTargetElementManager s_Manager;

        // Heights and offsets of 0 are written with a plus sign where others are.
        std::wstring GetText(const IUnitConverter& converter, double value, const UniIdentity& parameterUid)
        {
            const auto definitions = {GetParamDef_StartCenterHeightParameter(), GetParamDef_EndCenterHeightParameter(), GetParamDef_BottomHeightParameter(),
                                      GetParamDef_TopHeightParameter(),         GetParamDef_CenterHeightParameter(),    GetParamDef_OffsetParameter()};
            // Compared by uid, since the caller passes a uid and not a definition.
            const bool isHeight = std::ranges::any_of(definitions, [&](const IParameterDefinition* each) { return each->GetUid() == parameterUid; });
            // The last argument asks for the sign at zero. With plus signs on, 0.0 for an offset
            // passes true, but 0.0 for another parameter or 5.0 for an offset passes false.
            return converter.GetDisplayStringByValue(value, -1, converter.IsUsePlusSign() && value == 0.0 && isHeight);
        }
    } // namespace

    TavoIndependentTargetElementManager::TavoIndependentTargetElementManager()
    {
        m_pFactory = this;
    }

    TavoIndependentTargetElementManager::~TavoIndependentTargetElementManager()
    {
        // Withdrawn so that the pointer doesn't outlive the object.
        m_pFactory = nullptr;
    }

    std::vector<RegenDataId> TavoIndependentTargetElementManager::ReportIndependentParameterUpdateRdId(IDocument* document, const ElementId& id)
    {
        if (!document)
            return Warn(L"pDocument为空");
        const IElement* const pElement = document->GetElement(id);
        if (!pElement)
            return Warn(L"pElement为空");
        // The kinds are tried in turn: space, device, then curve. An element that is none of them
        // gives an empty list, which isn't an error.
        if (const ISpace* const space = Converter::ToSpace(pElement))
        {
            std::vector<RegenDataId> ids{space->GetIndependentParameterUpdateRdId()};
            if (const IElementModelShape* const modelShape = pElement->GetElementModelShape()) // its area changes with its walls
                ids.push_back(modelShape->GetGraphicsShapeRdId());
            return ids;
        }
        if (const IMepDevice* const device = Converter::ToMepDevice(pElement))
            return {device->GetIndependentParameterUpdateRdId()};
        const IMepCurve* const curve = Converter::ToMepCurve(pElement);
        if (!curve)
            return {};
        std::vector<RegenDataId> ids{curve->GetIndependentParameterUpdateRdId()};
        const IElementPositionPoints* const pPositionpoint = pElement->GetElementPositionPoints();
        // The comma warns first and then returns what was gathered so far, so the tag still
        // follows the curve's parameters.
        if (!pPositionpoint)
            return Warn(L"pPositionpoint为空"), ids;
        // The curve's two control points, so that moving either one updates the tag.
        ids.insert(ids.end(), {pPositionpoint->GetControlPointRdId(0), pPositionpoint->GetControlPointRdId(1)});
        // Null for a curve that isn't built on MepCurveKind; such a curve has no system change to
        // report.
        const auto* const kind = dynamic_cast<const MepCurveKind*>(curve);
        // An id without a valid owner is left out, including the default one used when the cast
        // fails.
        if (const RegenDataId systemChange = kind ? kind->GetMepSystemChangeRdId() : RegenDataId(); systemChange.OwnerElementId.IsValid())
            ids.push_back(systemChange);
        return ids;
    }

    void TavoIndependentTargetElementManager::GetWireElementModelViewAllPoints(IDocument* document, const ElementId& wireId, const IModelView* view,
                                                                               std::vector<Vector3d>& points)
    {
        if (!document)
            return void(Warn(L"pDocument为空"));
        // Replaces what the caller's list held, while GetWireElementModelAllPoints adds to it. If
        // the element isn't a wire, both leave the list alone.
        if (const IWire* const wire = Converter::ToWire(document->GetElement(wireId)))
            points = wire->GetViewVertices(view, nullptr, nullptr);
    }

    void TavoIndependentTargetElementManager::GetWireElementModelAllPoints(IDocument* document, const ElementId& wireId, std::vector<Vector3d>& points)
    {
        if (!document)
            return void(Warn(L"pDocument为空"));
        // Both iterators come from separate calls, so GetVertices has to give a reference to the
        // same container each time.
        if (const IWire* const wire = Converter::ToWire(document->GetElement(wireId)))
            points.insert(points.end(), wire->GetVertices().begin(), wire->GetVertices().end());
    }

    std::wstring TavoIndependentTargetElementManager::GetParameterDropDownListDisplayString(IDocument* document, const UniIdentity& key,
                                                                                            const std::wstring& value, bool& isDropDownList)
    {
        const IParameterDisplayManager* const pParameterDisplayManager = IParameterDisplayManager::Get(document);
        if (!pParameterDisplayManager)
            return Warn(L"pParameterDisplayManager为空");
        const IParameterDisplay* const pParameterDisplay = pParameterDisplayManager->GetParameterDisplay(key);
        if (!pParameterDisplay)
            return Warn(L"pParameterDisplay为空");
        // A parameter shown in another way gives an empty text, and the caller's flag isn't
        // touched. The flag is never set to false here, so the caller must do that beforehand.
        const auto* const list = ObjectCast<const IParameterDisplayDropdownList>(pParameterDisplay);
        if (!list)
            return {};
        // Set before the value list is checked: if the list is missing, the text is empty but the
        // parameter still counts as a drop-down.
        isDropDownList = true;
        if (!list->GetValueList())
            return Warn(L"valueList为空");
        // GetDisplayString needs a list to work with; its content isn't used afterwards.
        std::vector<std::wstring> scratch;
        return list->GetValueList()->GetDisplayString(document, value, scratch);
    }

    double TavoIndependentTargetElementManager::GetIMepCurveSize(const IElement* element, bool isWidth)
    {
        if (!element)
            return Warn(L"pElement为空");
        const UniIdentity category = element->GetBasicInformation()->GetCategoryUid();
        // Wires are sorted out by category before the conversion and so have size 0, like elements
        // that aren't curves.
        const IMepCurve* const curve = category == TavoCategoryUniIdentities::BICU_ELECTRICAL_WIRE ? nullptr : Converter::ToMepCurve(element);
        if (!curve)
            return 0;
        const IMepCurveType* const pMepCurveType = curve->GetMepCurveType();
        if (!pMepCurveType)
            return Warn(L"pMepCurveType为空");
        switch (pMepCurveType->GetSectionType())
        {
        case 0: // round
            // A round section has its diameter as width, but as height only for a duct. At a
            // diameter of 100, a round duct gives 100 both ways and another round curve gives 100
            // and 0.
            return isWidth || category == TavoCategoryUniIdentities::BICU_HVAC_DUCT ? curve->GetDiameter() : 0;
        case 1:
        // These two section types have a width and a height of their own.
        case 2:
            return isWidth ? curve->GetWidth() : curve->GetHeight();
        default:
            return 0;
        }
    }

    bool TavoIndependentTargetElementManager::IsElementWire(const IElement* element)
    {
        // Warn stands for false here, so a missing element is reported and counts as no wire.
        return element ? Converter::ToWire(element) != nullptr : Warn(L"pElement为空");
    }

    std::vector<Vector3d> TavoIndependentTargetElementManager::GetCurveElementLocationPoints(IDocument* document, const ElementId& id)
    {
        if (!document)
            return Warn(L"pDoc为空");
        const IMepCurve* const curve = Converter::ToMepCurve(document->GetElement(id));
        // The start comes first, then the end. An element that isn't a curve gives an empty list,
        // so callers must check before they index.
        return curve ? std::vector{curve->GetStartPoint(), curve->GetEndPoint()} : std::vector<Vector3d>();
    }

    std::wstring TavoIndependentTargetElementManager::GetValueWithUnit(IDocument* document, double value, const TagValueUnitFormat& format,
                                                                       const UniIdentity& parameterUid)
    {
        const IUnitConverterManager* const pUnitManager = IUnitConverterManager::Get(document);
        if (!pUnitManager)
            return Warn(L"pUnitManager为空");
        // A converter owned by this call, so the tag's format can be set on it without changing
        // the one the manager shares with others.
        const OwnerPtr<IUnitConverter> opUnitConverter = pUnitManager->CreateUnitConerterIndependent(format.UnitType);
        if (!opUnitConverter)
            return Warn(L"opUnitConverter为空");
        opUnitConverter->SetPrecision(format.Precision);
        opUnitConverter->SetIsUseDigitGrouping(format.IsUseDigitGrouping);
        // Has to be set before GetText runs, which asks the converter for it when it decides on
        // the sign at zero.
        opUnitConverter->SetIsUsePlusSign(format.IsUsePlusSign);
        opUnitConverter->SetCurrentUnitByIndex(format.UnitIndex);
        opUnitConverter->SetCurrentUnitSymbolIndex(format.UnitSymbolIndex);
        return GetText(*opUnitConverter, value, parameterUid);
    }

    std::wstring TavoIndependentTargetElementManager::GetValueWithUnit(IDocument* document, double value, const UniIdentity& unitType,
                                                                       const UniIdentity& parameterUid)
    {
        const IUnitConverterManager* const pUnitManager = IUnitConverterManager::Get(document);
        if (!pUnitManager)
            return Warn(L"pUnitManager为空");
        // Here the manager's own converter is used with the settings it has. A unit type without
        // one isn't an error: the value is then written as a plain number without a unit.
        const IUnitConverter* const converter = pUnitManager->GetUnitConverter(unitType);
        return converter ? GetText(*converter, value, parameterUid) : StringUtil::ToWString(value, 2);
    }

    bool TavoIndependentTargetElementManager::IsAirTerminal(const IElement* element)
    {
        // Decided by category alone, without a conversion; a missing element is warned of and
        // gives false.
        return element ? element->GetBasicInformation()->GetCategoryUid() == TavoCategoryUniIdentities::BICU_HVAC_AIR_TERMINAL : Warn(L"pElement为空");
    }
} // namespace tag
