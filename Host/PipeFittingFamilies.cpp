#include "Host/PipeFittingFamilies.h"

#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using tavo::FittingPartType;

namespace host
{
    namespace
    {
        constexpr double RightAngle = Constants::MATH_PI / 2;

        bool SetUpType(IInstanceType* type, FittingPartType partType)
        {
            tavo::IPipeFittingType* const fittingType = tavo::IPipeFittingType::Create(type);
            if (fittingType)
                fittingType->SetPartType(partType);
            return fittingType != nullptr;
        }

        OwnerPtr<IMepConnectorData> CreateConnector(const IInstance& instance, const FittingPort& port)
        {
            OwnerPtr<IPipeConnectorData> connector = IPipeConnectorData::Create();
            connector->SetIsUseRadius(true);
            connector->SetRadius(ReadSize(instance, port.Section.Radius));
            connector->SetAngle(ReadSize(instance, port.Angle));
            return connector;
        }

        const FittingCatalogue& GetCatalogue()
        {
            static const FittingSections sections{{Radius}, {SecondRadius}};
            static const FittingCatalogue catalogue{
                L"水管管件",
                tavo::TavoCategoryUniIdentities::BICU_PIPE_FITTING,
                VisibilityType::Fine,
                SetUpType,
                CreateConnector,
                {
                    {FittingPartType::Elbow, L"弯头", DrawElbow, sections, {{Radius, 50}, {Angle, RightAngle}}},
                    {FittingPartType::Tee, L"三通", DrawTee, sections, {{Radius, 50}, {SecondRadius, 50}, {Angle, RightAngle}}},
                    {FittingPartType::Cross, L"四通", DrawCross, sections, {{Radius, 50}, {SecondRadius, 50}, {Angle, RightAngle}, {SecondAngle, RightAngle}}},
                    {FittingPartType::Transition,
                     L"变径",
                     DrawTransition,
                     sections,
                     {{Radius, 50},
                      {SecondRadius, 40},
                      {GetParamDef_TransitionLengthParameter, 100},
                      {GetParamDef_OffsetWidthParameter, 0},
                      {GetParamDef_OffsetHeightParameter, 0}}},
                    {FittingPartType::Tap, L"接头", DrawTap, sections, {{Radius, 50}, {SecondRadius, 25}}},
                    {FittingPartType::Cap, L"管帽", DrawCap, sections, {{Radius, 50}}},
                    {FittingPartType::Trap, L"存水弯", DrawTrap, sections, {{Radius, 50}}},
                    {FittingPartType::Union, L"活接头", DrawUnion, sections, {{Radius, 50}}},
                }};
            return catalogue;
        }
    } // namespace

    void RegisterPipeFittingFamilies()
    {
        RegisterFittingFamilies(GetCatalogue());
    }

    PipeFittingTypes LoadPipeFittingFamilies(IDocument* document)
    {
        return LoadFittingFamilies(document, GetCatalogue());
    }

    void AddPipeFittingRules(const PipeFittingTypes& types, tavo::RoutingPreferenceManagerInput& input)
    {
        AddFittingRules(types, input);
    }
} // namespace host
