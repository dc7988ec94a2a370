// What elements tell of the system that they belong to: the rows of their panels, and their discipline.
#pragma once

#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/Enumerations.h"
#include "TavoModelInterface/ParameterDefinitions.h"

namespace tavo
{
    MEPDisciplineId GetDisciplineOfMepSystem(const zund::IDocument* document, const zund::ElementId& systemId); // that of the system's type

    // False, with a warning, where the element's system is none.
    bool ReadSystemClassification(const zund::IDocument* document, const zund::ElementId& systemId, zund::IParameter& parameter);
    bool ReadSystemType(const zund::IDocument* document, const zund::ElementId& systemId, zund::IParameter& parameter);
    bool ReadSystemTypeId(const zund::IDocument* document, const zund::ElementId& systemId, zund::IParameter& parameter);
    bool ReadSystemName(const zund::IDocument* document, const zund::ElementId& systemId, zund::IParameter& parameter);
    bool ReadSystemCode(const zund::IDocument* document, const zund::ElementId& systemId, zund::IParameter& parameter);

    // `Object` tells its document and the id of its system.
    template <class Object>
    struct MepSystemParameters
    {
        template <bool (*ReadOfSystem)(const zund::IDocument*, const zund::ElementId&, zund::IParameter&)>
        static bool Read(const Object& object, zund::OwnerPtr<zund::IParameter>& parameter)
        {
            return ReadOfSystem(object.GetDocument(), object.GetMepSystemId(), *parameter);
        }
        using Row = NativeParameter<Object>;
        static constexpr auto Text = zund::ParameterStorageType::Text;
        static constexpr auto Process = zund::ParameterProcessType::Type4;

        static constexpr Row Classification{GetParamDef_SystemClassificationParameter, Text, Process, false, Read<ReadSystemClassification>, nullptr};
        static constexpr Row Type{GetParamDef_SystemTypeParameter, Text, Process, false, Read<ReadSystemType>, nullptr};
        // A list to choose from. Whoever offers it changes the system.
        static constexpr Row TypeValueList{GetParamDef_SystemTypeValueListParameter,
                                           zund::ParameterStorageType::ElementId,
                                           zund::ParameterProcessType::Type3,
                                           true,
                                           Read<ReadSystemTypeId>,
                                           [](Object&, const zund::IParameter&) { return true; }};
        static constexpr Row Name{GetParamDef_SystemNameParameter, Text, Process, false, Read<ReadSystemName>, nullptr};
        static constexpr Row Code{GetParamDef_SystemCodeParameter, Text, Process, false, Read<ReadSystemCode>, nullptr};
    };
} // namespace tavo
