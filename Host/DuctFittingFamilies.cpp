/*
 * Describes duct fittings as three catalogues, which the shared fitting code draws, registers and
 * loads: round, rectangular, and a lone transition from round to rectangular. MakeCatalogue fills
 * them from one list of shapes, so that they differ in section parameters, default sizes and the
 * shapes they keep. Loading gives type ids by shape, and AddDuctFittingRules turns these into
 * routing rules for one kind of duct.
 */
#include "Host/DuctFittingFamilies.h"

#include <algorithm>

#include "Host/FittingTypes.h"
#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using tavo::FittingPartType;

namespace host
{
    namespace
    {
        constexpr double RightAngle = Constants::MATH_PI / 2;

        // A port is round exactly when its section has a Radius parameter. Sizes that a section
        // lacks are null parameters, for which ReadSize gives an empty size, so all setters can
        // run for both kinds.
        OwnerPtr<IMepConnectorData> CreateConnector(const IInstance& instance, const FittingPort& port)
        {
            OwnerPtr<IDuctConnectorData> connector = IDuctConnectorData::Create();
            connector->SetSectionShape(port.Section.Radius ? 1 : 0);
            connector->SetIsUseRadius(port.Section.Radius != nullptr);
            connector->SetRadius(ReadSize(instance, port.Section.Radius));
            connector->SetWidth(ReadSize(instance, port.Section.Width));
            connector->SetHeight(ReadSize(instance, port.Section.Height));
            connector->SetAngle(ReadSize(instance, port.Angle));
            return connector;
        }

        using Values = std::vector<std::pair<Parameter, double>>;

        // main and second are default values for the two sections. A family gets those that its
        // draw function reads: a cap needs main alone, a cross needs both and two angles. Empty
        // shapes keep the whole list.
        FittingCatalogue MakeCatalogue(const wchar_t* folder, const FittingSections& sections, const Values& main, const Values& second,
                                       std::vector<FittingPartType> shapes)
        {
            const auto join = [](std::initializer_list<Values> parts) {
                Values all;
                for (const Values& part : parts)
                    all.insert(all.end(), part.begin(), part.end());
                return all;
            };
            const Values angle{{Angle, RightAngle}};
            // Zero offsets make a new transition a straight one, 300 long.
            const Values aside{{GetParamDef_TransitionLengthParameter, 300}, {GetParamDef_OffsetWidthParameter, 0}, {GetParamDef_OffsetHeightParameter, 0}};
            // Tee and wye share DrawTee; the wye just starts at 45 degrees instead of 90. Solids
            // show at fine and medium detail, so CreateShape leaves coarse to the axes.
            FittingCatalogue catalogue{folder,
                                       tavo::TavoCategoryUniIdentities::BICU_HVAC_DUCT_FITTING,
                                       VisibilityType::Fine | VisibilityType::Medium,
                                       SetUpFittingType<tavo::IDuctFittingType>,
                                       CreateConnector,
                                       {
                                           {FittingPartType::Elbow, L"弯头", DrawElbow, sections, join({main, angle})},
                                           {FittingPartType::Tee, L"三通", DrawTee, sections, join({main, second, angle})},
                                           {FittingPartType::Wye, L"斜三通", DrawTee, sections, join({main, second, {{Angle, RightAngle / 2}}})},
                                           {FittingPartType::Cross, L"四通", DrawCross, sections, join({main, second, angle, {{SecondAngle, RightAngle}}})},
                                           {FittingPartType::Transition, L"变径", DrawTransition, sections, join({main, second, aside})},
                                           {FittingPartType::Tap, L"接头", DrawTap, sections, join({main, second})},
                                           {FittingPartType::Cap, L"管帽", DrawCap, sections, main},
                                           {FittingPartType::Union, L"活接头", DrawUnion, sections, main},
                                       }};
            if (!shapes.empty())
                std::erase_if(catalogue.Families, [&](const FittingFamily& family) { return std::ranges::find(shapes, family.PartType) == shapes.end(); });
            return catalogue;
        }

        // Static, since registered callbacks refer to the catalogues and their families.
        // LoadDuctFittingFamilies unpacks the array by position, so the order has to stay.
        const std::array<FittingCatalogue, 3>& GetCatalogues() // round, rectangular, from round to rectangular
        {
            static const std::array<FittingCatalogue, 3> catalogues{
                MakeCatalogue(L"圆形风管管件", {{Radius}, {SecondRadius}}, {{Radius, 150}}, {{SecondRadius, 100}}, {}),
                MakeCatalogue(L"矩形风管管件", {{nullptr, Width, Height}, {nullptr, SecondWidth, SecondHeight}}, {{Width, 400}, {Height, 200}},
                              {{SecondWidth, 300}, {SecondHeight, 200}}, {}),
                MakeCatalogue(L"天圆地方", {{Radius}, {nullptr, SecondWidth, SecondHeight}}, {{Radius, 150}}, {{SecondWidth, 400}, {SecondHeight, 200}},
                              {FittingPartType::Transition})};
            return catalogues;
        }
    } // namespace

    void RegisterDuctFittingFamilies()
    {
        for (const FittingCatalogue& catalogue : GetCatalogues())
            RegisterFittingFamilies(catalogue);
    }

    DuctFittingTypes LoadDuctFittingFamilies(IDocument* document)
    {
        const auto& [round, rectangular, mixed] = GetCatalogues();
        // The third member starts as an invalid id and stays so if the mixed catalogue doesn't
        // load, which leaves the other two as they are.
        DuctFittingTypes types{LoadFittingFamilies(document, round), LoadFittingFamilies(document, rectangular), {}};
        const FittingTypes between = LoadFittingFamilies(document, mixed);
        // The mixed catalogue keeps a single family, so the first entry is its transition.
        if (!between.empty())
            types.RoundToRectangularId = between.begin()->second;
        return types;
    }

    void AddDuctFittingRules(const DuctFittingTypes& types, bool isRound, tavo::RoutingPreferenceManagerInput& input)
    {
        // Goes first, so the mixed transition stands behind the one between like sections. Round
        // and rectangular ducts both get the mixed one.
        AddFittingRules(isRound ? types.Round : types.Rectangular, input);
        if (types.RoundToRectangularId.IsValid())
            input.Rules[tavo::RoutingPreferenceRuleGroupType::Transitions].push_back(
                {Constants::MAX_MODEL_SIZE, -Constants::MAX_MODEL_SIZE, types.RoundToRectangularId});
    }
} // namespace host
