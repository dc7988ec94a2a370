/*
 * Creates the parameter definitions of the table and an accessor function for each entry. The
 * table is included twice: the first pass writes out the functions, each of which creates its
 * definition on the first call and returns the same pointer from then on, and the second calls
 * them while static data is being initialised.
 */
#include "TavoModelInterface/ParameterDefinitions.h"

#include "TavoModelInterface/Units.h"

using zund::IParameterDefinition;

namespace
{
    const IParameterDefinition* CreateDefinition(const char* name, zund::ParameterStorageType storageType, const wchar_t* text,
                                                 const zund::UniIdentity& unitType = zund::UniIdentity())
    {
        return IParameterDefinition::Create(zund::GuidUtils::FromName(name), text, L"基本属性", storageType, unitType);
    }
} // namespace

// The entry's name gives both the function's name and, as a string, the GUID of the definition, so
// renaming an entry in the table changes the identity of its parameter.
#define TAVO_PARAMETER(Name, StorageType, ...)                                                                                                                 \
    const IParameterDefinition* GetParamDef_##Name()                                                                                                           \
    {                                                                                                                                                          \
        static const IParameterDefinition* const definition = CreateDefinition(#Name, zund::ParameterStorageType::StorageType, __VA_ARGS__);                   \
        return definition;                                                                                                                                     \
    }
#include "TavoModelInterface/ParameterTable.inc"
#undef TAVO_PARAMETER

const IParameterDefinition* GetParamDef_TrachealTubeDiameterParameter()
{
    return GetParamDef_TrachealPipeDiameterParameter();
}

namespace
{
    // Documents know the definitions that exist when they are made.
    const bool s_AreDefinitionsRegistered = [] {
#define TAVO_PARAMETER(Name, ...) GetParamDef_##Name();
#include "TavoModelInterface/ParameterTable.inc"
#undef TAVO_PARAMETER
        // The value only gives the constant something to hold; what counts is that the lambda
        // runs.
        return true;
    }();
} // namespace
