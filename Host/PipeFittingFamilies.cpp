/*
 * Describes round fittings as rows of a table, with a draw function and default sizes in each row,
 * and hands that table to the shared fitting code as two catalogues, one for pipes and one for
 * conduits. The public functions only choose a catalogue and pass it on, so registering and
 * loading work from the same description. The two catalogues differ in name, category, type
 * interface and connector class, and the one for conduits drops the shapes that conduits do not
 * have.
 */
#include "Host/PipeFittingFamilies.h"

#include "Host/FittingTypes.h"
#include "TavoModelInterface/IConduitFitting.h"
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

        // Gives a port its round connector. Radius and angle are read from the instance through
        // ReadSize, not from the defaults in the table, so the connector follows the sizes that
        // this instance has. The template parameter is the one difference between pipes and
        // conduits here.
        template <class ConnectorData>
        OwnerPtr<IMepConnectorData> CreateConnector(const IInstance& instance, const FittingPort& port)
        {
            OwnerPtr<ConnectorData> connector = ConnectorData::Create();
            connector->SetIsUseRadius(true);
            connector->SetRadius(ReadSize(instance, port.Section.Radius));
            connector->SetAngle(ReadSize(instance, port.Angle));
            return connector;
        }

        // Returns a new list on each call, so that the conduit catalogue can erase rows from its
        // own copy and leave the pipes' untouched.
        std::vector<FittingFamily> GetFamilies()
        {
            // Both sections are round, so one radius parameter is enough for each. Rows without a
            // SecondRadius default share these sections too.
            const FittingSections sections{{Radius}, {SecondRadius}};
            return {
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
            };
        }

        // Built at the first call and kept until the program ends, so the reference stays valid
        // for whoever holds it.
        const FittingCatalogue& GetCatalogue()
        {
            static const FittingCatalogue catalogue{L"水管管件",
                                                    tavo::TavoCategoryUniIdentities::BICU_PIPE_FITTING,
                                                    VisibilityType::Fine,
                                                    SetUpFittingType<tavo::IPipeFittingType>,
                                                    CreateConnector<IPipeConnectorData>,
                                                    GetFamilies()};
            return catalogue;
        }

        const FittingCatalogue& GetConduitCatalogue()
        {
            // The lambda runs once, at the first call, so the rows are erased before anyone sees
            // the catalogue.
            static const FittingCatalogue catalogue = [] {
                FittingCatalogue conduits{L"线管管件",
                                          tavo::TavoCategoryUniIdentities::BICU_CONDUIT_FITTING,
                                          VisibilityType::Fine,
                                          SetUpFittingType<tavo::IConduitFittingType>,
                                          CreateConnector<IConduitConnectorData>,
                                          GetFamilies()};
                // Leaves five of the eight rows: elbow, tee, cross, transition and union.
                std::erase_if(conduits.Families, [](const FittingFamily& family) {
                    return family.PartType == FittingPartType::Tap || family.PartType == FittingPartType::Cap || family.PartType == FittingPartType::Trap;
                });
                return conduits;
            }();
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

    void RegisterConduitFittingFamilies()
    {
        RegisterFittingFamilies(GetConduitCatalogue());
    }

    FittingTypes LoadConduitFittingFamilies(IDocument* document)
    {
        return LoadFittingFamilies(document, GetConduitCatalogue());
    }

    void AddPipeFittingRules(const PipeFittingTypes& types, tavo::RoutingPreferenceManagerInput& input)
    {
        AddFittingRules(types, input);
    }
} // namespace host
