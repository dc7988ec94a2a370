/*
 * Looks up a system by its id and turns what it and its type tell into a discipline or a parameter
 * value. All readers go through FindSystem, and differ in what they do when it finds no system or
 * no type. Some then write a fallback value, others return false, which NativeParameterTable::Read
 * turns into a null parameter.
 */
#include "TavoModel/MepElement/MepSystemParameters.h"

#include "TavoCommonData/MEPDefinitions.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Type is set only together with System, but System can stand without Type.
        struct Found
        {
            const IMepSystem* System = nullptr;
            const IMepSystemType* Type = nullptr;
        };

        // Nothing where the id names no element, or with a warning.
        Found FindSystem(const IDocument* document, const ElementId& systemId)
        {
            if (!document)
                return Warn(L"pDoc为空");
            const IElement* const element = document->GetElement(systemId);
            // An id that names no element is an ordinary case and gives no warning, unlike an
            // element that is no system.
            if (!element)
                return {};
            const IMepSystem* const pSystem = TavoAndZundElementConverter::ToMepSystem(element);
            if (!pSystem)
                return Warn(L"pSystem为空");
            const IMepSystemType* const pSystemType = pSystem->GetSystemType();
            if (!pSystemType)
                Warn(L"pSystemType为空");
            // The system is returned even when its type is missing, so ReadSystemName still works.
            return {pSystem, pSystemType};
        }
    } // namespace

    MEPDisciplineId GetDisciplineOfMepSystem(const IDocument* document, const ElementId& systemId)
    {
        // An invalid id skips the lookup, and with it the warning about a missing document.
        const IMepSystemType* const type = systemId.IsValid() ? FindSystem(document, systemId).Type : nullptr;
        return type ? type->GetMepDiscipline() : MEPDisciplineId();
    }

    bool ReadSystemClassification(const IDocument* document, const ElementId& systemId, IParameter& parameter)
    {
        const Found found = FindSystem(document, systemId);
        // An existing element that yields no type has no answer. Where the id names no element,
        // the classification None is written instead.
        if (!found.Type && document->GetElement(systemId))
            return false;
        const MEPSystemClassification classification = found.Type ? found.Type->GetSystemClassification() : MEPSystemClassification::None;
        return parameter.SetValueAsString(MEPSystemClassificationDefinition::GetSystemClassificationName(classification));
    }

    bool ReadSystemType(const IDocument* document, const ElementId& systemId, IParameter& parameter)
    {
        const IMepSystemType* const type = FindSystem(document, systemId).Type;
        // A missing type still counts as a value here: the panel gets this fallback text, not a
        // null parameter.
        return parameter.SetValueAsString(type ? type->GetName() : L"未定义");
    }

    bool ReadSystemTypeId(const IDocument* document, const ElementId& systemId, IParameter& parameter)
    {
        const Found found = FindSystem(document, systemId);
        // Same split as in ReadSystemClassification, with a default ElementId for an id that names
        // no element.
        if (!found.Type && document->GetElement(systemId))
            return false;
        return parameter.SetValueAsElementId(found.Type ? found.Type->GetElementId() : ElementId());
    }

    bool ReadSystemName(const IDocument* document, const ElementId& systemId, IParameter& parameter)
    {
        // Needs only the system, so a missing type warns but doesn't cost the name.
        const IMepSystem* const system = FindSystem(document, systemId).System;
        return parameter.SetValueAsString(system ? system->GetName() : L"");
    }

    bool ReadSystemCode(const IDocument* document, const ElementId& systemId, IParameter& parameter)
    {
        const IMepSystemType* const type = FindSystem(document, systemId).Type;
        return parameter.SetValueAsString(type ? type->GetSystemCode() : L"");
    }
} // namespace tavo
