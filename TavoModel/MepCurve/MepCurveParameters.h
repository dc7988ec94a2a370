// The rows that the panels of several kinds of curves have. `Curve` is a MepCurveObject.
#pragma once

#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundModel/PlanPosition.h"

namespace tavo
{
    // What covers a curve, as its panel shows it; false, with a warning, where the curve's insulation is none.
    bool ReadInsulationSize(const IMepCurve& curve, const MepCurveKind& kind, zund::IParameter& parameter);
    // A curve that has no insulation element reads as 0, without a warning.
    bool ReadInsulationThickness(const IMepCurve& curve, const MepCurveKind& kind, zund::IParameter& parameter);
    // Gives the name of the insulation's type, or a fixed text where no insulation element exists.
    bool ReadInsulationType(const IMepCurve& curve, const MepCurveKind& kind, zund::IParameter& parameter);

    // The name comes from the type element, found in the curve's document by its type id. The
    // parameter must already hold an object, as it is written to and not created here.
    template <class Curve>
    bool ReadTypeName(const Curve& curve, zund::OwnerPtr<zund::IParameter>& parameter)
    {
        const zund::IElement* const type = curve.GetDocument()->GetElement(curve.GetTypeId());
        return type ? parameter->SetValueAsString(type->GetBasicInformation()->GetName()) : static_cast<bool>(zund::Warn(L"pElement为空"));
    }

    // The plane check has to come first: && stops at a refusal, so an id that isn't a plane
    // doesn't reach SetAssociatedPlaneId as long as RefuseValue answers false.
    template <class Curve>
    bool WriteLevel(Curve& curve, const zund::IParameter& parameter) // "none" would drop the curve by the height of its level
    {
        return (zund::IsPlane(curve.GetElement(), parameter.GetValueAsElementId()) || RefuseValue(WrongLevel)) &&
               curve.SetAssociatedPlaneId(parameter.GetValueAsElementId());
    }

    // The row comes in by value, so only the copy is hidden and the constant it was made from
    // stays as it is for other uses.
    template <class Curve>
    constexpr NativeParameter<Curve> Hide(NativeParameter<Curve> row) // a kind may answer what others show, too
    {
        row.IsShown = IsNeverShown;
        return row;
    }

    // A kind can pick its rows from here. A row's initializer is instantiated only when the row is
    // used, so a kind without GetEndCenterHeight, for example, can still take the other rows. The
    // flag after Process is true exactly where a writer follows; change the two together.
    template <class Curve>
    struct MepCurveParameters
    {
        using Row = NativeParameter<Curve>;
        using Storage = zund::ParameterStorageType;
        static constexpr auto Process = zund::ParameterProcessType::Type3;

        static constexpr Row TopHeight{GetParamDef_TopHeightParameter,  Storage::Double, Process, true, ReadValue<&Curve::GetTopHeight>,
                                       WriteValue<&Curve::SetTopHeight>};
        static constexpr Row CenterHeight{GetParamDef_CenterHeightParameter,  Storage::Double, Process, true, ReadValue<&Curve::GetCenterHeight>,
                                          WriteValue<&Curve::SetCenterHeight>};
        static constexpr Row BottomHeight{GetParamDef_BottomHeightParameter,  Storage::Double, Process, true, ReadValue<&Curve::GetBottomHeight>,
                                          WriteValue<&Curve::SetBottomHeight>};
        // Reads the same getter as CenterHeight, so both rows give one number; a change has to go
        // through CenterHeight, as this row has no writer.
        static constexpr Row StartCenterHeight{GetParamDef_StartCenterHeightParameter, Storage::Double, Process, false,
                                               ReadValue<&Curve::GetCenterHeight>,     nullptr};
        static constexpr Row EndCenterHeight{GetParamDef_EndCenterHeightParameter,  Storage::Double, Process, false,
                                             ReadValue<&Curve::GetEndCenterHeight>, nullptr};
        static constexpr Row HorizontalAlignment{GetParamDef_HorizontalAlignmentParameter,  Storage::Integer, Process, true,
                                                 ReadValue<&Curve::GetHorizontalAlignment>, WriteValue<&Curve::SetHorizontalAlignment>};
        static constexpr Row VerticalAlignment{GetParamDef_VerticalAlignmentParameter,  Storage::Integer, Process, true,
                                               ReadValue<&Curve::GetVerticalAlignment>, WriteValue<&Curve::SetVerticalAlignment>};
        static constexpr Row Size{GetParamDef_SizeParameter, Storage::Text, Process, false, ReadValue<&Curve::GetSizeString>, nullptr};
        static constexpr Row Length{GetParamDef_LengthParameter, Storage::Double, Process, false, ReadValue<&Curve::GetLength>, nullptr};
        static constexpr Row SurfaceArea{GetParamDef_SurfaceAreaParameter, Storage::Double, Process, false, ReadValue<&Curve::GetSurfaceArea>, nullptr};
        static constexpr Row SerialNumber{GetParamDef_SerialNumberParameter,  Storage::Text, Process, true, ReadValue<&Curve::GetSerialNumber>,
                                          WriteValue<&Curve::SetSerialNumber>};
        // Answers from a lambda that ignores the curve instead of from a getter, and IsNeverShown
        // keeps it hidden while the row itself still exists.
        static constexpr Row Material{GetParamDef_MaterialParameter,
                                      Storage::Text,
                                      Process,
                                      false,
                                      [](const Curve&, zund::OwnerPtr<zund::IParameter>& parameter) { return parameter->SetValueAsString(L""); },
                                      nullptr,
                                      IsNeverShown};

        // The curve is passed twice because it plays two parts: as IMepCurve it gives the
        // document, as MepCurveKind the insulation id. Curve must therefore convert to both.
        static constexpr Row InsulationSize{
            GetParamDef_InsulationSizeParameter,
            Storage::Text,
            Process,
            false,
            [](const Curve& curve, zund::OwnerPtr<zund::IParameter>& parameter) { return ReadInsulationSize(curve, curve, *parameter); },
            nullptr};
        // The storage has to fit the setter that the reader uses: thickness is written as a
        // double, size and type as strings.
        static constexpr Row InsulationThickness{
            GetParamDef_InsulationThicknessParameter,
            Storage::Double,
            Process,
            false,
            [](const Curve& curve, zund::OwnerPtr<zund::IParameter>& parameter) { return ReadInsulationThickness(curve, curve, *parameter); },
            nullptr};
        static constexpr Row InsulationType{
            GetParamDef_InsulationTypeParameter,
            Storage::Text,
            Process,
            false,
            [](const Curve& curve, zund::OwnerPtr<zund::IParameter>& parameter) { return ReadInsulationType(curve, curve, *parameter); },
            nullptr};
    };
} // namespace tavo
