// What families of fittings are made of: a drawing in the family's own coordinates, whose sizes and angles are driving parameters,
// and connectors that are bound to them. Pipes have round sections, ducts also rectangular ones, cable trays those alone.
#pragma once

#include <functional>

#include "QoFamilyService/MepConnectorData.h"
#include "TavoModelInterface/CreationInputs.h"
#include "ZundGeometry/Body.h"
#include "ZundGraphics/GraphicsTypes.h"
#include "ZundModel/Family.h"

namespace host
{
    using Parameter = const zund::IParameterDefinition* (*)();

    template <size_t Length>
    const zund::IParameterDefinition* DefineFittingSize(const char (&name)[Length], const wchar_t* text)
    {
        return zund::IParameterDefinition::Create(zund::GuidUtils::FromName(name), text, L"尺寸标注", zund::ParameterStorageType::Double);
    }
    const zund::IParameterDefinition* Radius();
    const zund::IParameterDefinition* SecondRadius(); // of a branch, or of the other end of a transition
    const zund::IParameterDefinition* Width();
    const zund::IParameterDefinition* Height();
    const zund::IParameterDefinition* SecondWidth();
    const zund::IParameterDefinition* SecondHeight();
    const zund::IParameterDefinition* Angle();
    const zund::IParameterDefinition* SecondAngle();

    // The parameters of a section: a radius, or a width and a height.
    struct SectionParameters
    {
        Parameter Radius = nullptr;
        Parameter Width = nullptr;
        Parameter Height = nullptr;
    };
    struct FittingSections
    {
        SectionParameters Main;
        SectionParameters Second; // of a branch, or of the other end of a transition
    };

    struct FittingPort
    {
        zund::Vector3d Point;
        zund::Vector3d Away; // out of the fitting
        zund::Vector3d Up;   // along the section's height
        SectionParameters Section;
        Parameter Angle = nullptr;
    };
    struct FittingDrawing
    {
        std::vector<FittingPort> Ports; // the main one, the one linked to it, then the others
        std::vector<zund::OwnerPtr<zund::IBody>> Bodies;
        std::vector<zund::OwnerPtr<zund::ICurve3d>> Axes;
    };

    struct FittingFamily
    {
        tavo::FittingPartType PartType;
        const wchar_t* Name;
        std::function<FittingDrawing(const zund::IInstance& instance, const FittingSections& sections)> Draw;
        FittingSections Sections;
        std::vector<std::pair<Parameter, double>> Parameters; // with their first values
    };
    using FittingTypes = std::map<tavo::FittingPartType, zund::ElementId>;

    // The families of one kind of curves.
    struct FittingCatalogue
    {
        const wchar_t* Folder;
        zund::UniIdentity Category;
        zund::VisibilityType SolidLevels; // the levels of detail at which they show solids, as their curves do
        bool (*SetUpType)(zund::IInstanceType* type, tavo::FittingPartType partType);
        std::function<zund::OwnerPtr<zund::IMepConnectorData>(const zund::IInstance& instance, const FittingPort& port)> CreateConnector;
        std::vector<FittingFamily> Families;
    };
    void RegisterFittingFamilies(const FittingCatalogue& catalogue);
    FittingTypes LoadFittingFamilies(zund::IDocument* document, const FittingCatalogue& catalogue); // one type for each; empty when one fails
    // For the type of a curve: which fittings it takes, whatever the size. Junctions are tees.
    void AddFittingRules(const FittingTypes& types, tavo::RoutingPreferenceManagerInput& input);

    zund::ConnectorSize ReadSize(const zund::IInstance& instance, Parameter parameter); // none without a parameter

    FittingDrawing DrawElbow(const zund::IInstance& instance, const FittingSections& sections);
    FittingDrawing DrawTee(const zund::IInstance& instance, const FittingSections& sections);
    FittingDrawing DrawCross(const zund::IInstance& instance, const FittingSections& sections);
    FittingDrawing DrawTransition(const zund::IInstance& instance, const FittingSections& sections);
    FittingDrawing DrawTap(const zund::IInstance& instance, const FittingSections& sections);
    FittingDrawing DrawCap(const zund::IInstance& instance, const FittingSections& sections);
    FittingDrawing DrawTrap(const zund::IInstance& instance, const FittingSections& sections);
    FittingDrawing DrawUnion(const zund::IInstance& instance, const FittingSections& sections);
} // namespace host
