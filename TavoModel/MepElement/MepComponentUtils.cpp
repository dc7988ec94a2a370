/*
 * Makes the text parameters that show an element's system and a fitting's size, and works out
 * where connected parts meet in views that draw them as symbols. The system texts follow one path,
 * from the id to the system and on to its type, and a break in it gives a substitute text rather
 * than no parameter. The size text joins the sections of the fitting's connectors. The view
 * functions start from the model's points and replace them where a connected partner is drawn
 * elsewhere.
 */
#include "TavoModel/MepElement/MepComponentUtils.h"

#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundFoundation/Text.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        OwnerPtr<IParameter> CreateText(IDocument* document, const IParameterDefinition* definition, const std::wstring& text)
        {
            // The parameter takes its identity from the definition, while its value is the text
            // given here and is not read from any element.
            OwnerPtr<IParameter> parameter = IParameter::CreateParameter(document, ParameterStorageType::Text, {false, false, true, false},
                                                                         definition->GetUid(), ParameterProcessType::Type4);
            if (!parameter)
                return Warn(L"param为空");
            parameter->SetValueAsString(text);
            return parameter;
        }

        // The system; null where the id names no element, or with a warning.
        const IMepSystem* FindSystem(const IDocument* document, const ElementId& systemId)
        {
            if (!document)
                return Warn(L"pDoc为空");
            const IElement* const element = document->GetElement(systemId);
            // An id without an element is an ordinary case and gives null silently; an element
            // that is there but is no system is warned of below.
            if (!element)
                return nullptr;
            const IMepSystem* const pSystem = TavoAndZundElementConverter::ToMepSystem(element);
            if (!pSystem)
                return Warn(L"pSystem为空");
            return pSystem;
        }

        const IMepSystemType* FindSystemType(const IDocument* document, const ElementId& systemId)
        {
            const IMepSystem* const system = FindSystem(document, systemId);
            // FindSystem has already warned where that was due, so null is passed on without a
            // second warning.
            if (!system)
                return nullptr;
            const IMepSystemType* const pSystemType = system->GetSystemType();
            if (!pSystemType)
                return Warn(L"pSystemType为空");
            return pSystemType;
        }

        // A bound size of the family, as a text; empty when the family lacks it.
        std::wstring GetSizeText(const IElementParameters& parameters, const UniIdentity& uid, double factor = 1)
        {
            const OwnerPtr<IParameter> parameter = uid.IsValid() ? parameters.GetParameterByUid(uid) : nullptr;
            // The factor is applied to the number before it becomes text. An invalid id and a
            // parameter that the family lacks both end as an empty text, which the callers take
            // for a missing size.
            return IParameter::IsValidParameter(parameter) ? StringUtil::ToWString(parameter->GetValueAsDouble() * factor, 1) : std::wstring();
        }

        std::wstring GetSectionText(const IElementParameters& parameters, const ISectionData& section)
        {
            if (section.GetSectionType() == SectionType::Round)
            {
                // The family may bind a radius instead of a diameter. The text shows the diameter
                // in both cases: a bound radius of 50 is multiplied by 2 and shown as 100.
                const std::wstring diameter = GetSizeText(parameters, section.GetDiameterOrRadiusBindingParameterUid(), section.IsUseRadiusUid() ? 2 : 1);
                return diameter.empty() ? diameter : diameter + L"Φ";
            }
            if (section.GetSectionType() != SectionType::Rectangular)
                return {};
            const std::wstring width = GetSizeText(parameters, section.GetWidthBindingParameterUid());
            const std::wstring height = GetSizeText(parameters, section.GetHeightBindingParameterUid());
            // One size alone would mislead, so a rectangle that lacks either of them gets no text
            // at all.
            return width.empty() || height.empty() ? std::wstring() : width + L"x" + height;
        }
    } // namespace

    MEPDisciplineId MepComponentUtils::GetMepDiscipline(const IDocument* document, const ElementId& systemId)
    {
        // An invalid id is sorted out before the lookup, so an element without a system gets the
        // empty discipline and no warning, even where the document is null.
        const IMepSystemType* const type = systemId.IsValid() ? FindSystemType(document, systemId) : nullptr;
        return type ? type->GetMepDiscipline() : MEPDisciplineId();
    }

    OwnerPtr<IParameter> MepComponentUtils::GetSystemCodeParameter(const ElementId& systemId, IDocument* document)
    {
        const IMepSystemType* const type = FindSystemType(document, systemId);
        // The parameter is made even when no type is found; its text is then empty.
        return CreateText(document, GetParamDef_SystemCodeParameter(), type ? type->GetSystemCode() : L"");
    }

    OwnerPtr<IParameter> MepComponentUtils::GetSystemNameParameter(const ElementId& systemId, IDocument* document)
    {
        const IMepSystem* const system = FindSystem(document, systemId);
        return CreateText(document, GetParamDef_SystemNameParameter(), system ? system->GetName() : L"");
    }

    OwnerPtr<IParameter> MepComponentUtils::GetSystemTypeParameter(const ElementId& systemId, IDocument* document)
    {
        const IMepSystemType* const type = FindSystemType(document, systemId);
        // Unlike the code and the name, a missing type is spelled out in the text instead of being
        // left empty.
        return CreateText(document, GetParamDef_SystemTypeParameter(), type ? type->GetName() : L"未定义");
    }

    OwnerPtr<IParameter> MepComponentUtils::GetMepFittingSizeParameter(IDocument* document, const IElement* ownerElement, const IMepInstance* instance)
    {
        if (!document)
            return Warn(L"pDoc为空");
        if (!ownerElement)
            return Warn(L"pOwnerElement为空");
        if (!instance)
            return Warn(L"pMepInstance为空");
        const IConnectorManager* const pConnectorManager = instance->GetConnectorManager();
        if (!pConnectorManager)
            return Warn(L"pConnectorManager为空");
        const IElementParameters* const pParameters = ownerElement->GetElementParameters();
        if (!pParameters)
            return Warn(L"pParameters为空");
        std::wstring text;
        for (const auto& connector : pConnectorManager->GetConnectors())
        {
            // A missing connector or section gives up the whole parameter, so that no size is
            // shown that silently leaves out a branch.
            if (!connector)
                return Warn(L"connector为空");
            const OwnerPtr<ISectionData> opFittingSectionData = connector->GetSectionData();
            if (!opFittingSectionData)
                return Warn(L"opFittingSectionData为空");
            // The separator goes in only once there is text before it. Two round connectors of 100
            // and 80 give the two diameters with one dash between them and none at the ends.
            if (!text.empty())
                text += L" - ";
            text += GetSectionText(*pParameters, *opFittingSectionData);
        }
        return CreateText(document, GetParamDef_SizeParameter(), text);
    }

    bool MepComponentUtils::GetConnectedConnector2dCoordinate(const IConnector* connector, Coordinate3d& out, const std::wstring& viewKey)
    {
        if (!connector)
            return Warn(L"连接点为空");
        const IConnector* const partner = connector->GetConnectedConnector();
        // Only a partner that belongs to an instance has a place of its own in the view. In the
        // other cases the result is false and `out` keeps its value, which IsTransitionInverseIn2D
        // relies on.
        if (!partner || !ObjectCast<IInstance>(partner->GetOwnerElement()))
            return false;
        out = partner->Get2dCoordinate(viewKey);
        return true;
    }

    bool MepComponentUtils::IsTransitionInverseIn2D(const std::wstring& viewKey, const IMepFitting* fitting, std::array<Vector3d, 4>& points)
    {
        if (!fitting)
            return Warn(L"pMepFitting指针无效");
        const IConnectorManager* const pConnectorManager = fitting->GetConnectorManager();
        if (!pConnectorManager)
            return Warn(L"pConnectorManager指针无效");
        // Entries 0 and 1 receive the fitting's own ends and entries 2 and 3 the ends as drawn, in
        // the same order. They are filled whatever the result; when a connector is missing, those
        // from it onwards are left as they were.
        for (const int id : {0, 1})
        {
            const IConnector* const connector = pConnectorManager->GetConnectorById(id);
            if (!connector)
                return false;
            Coordinate3d frame = connector->GetCoordinate();
            points[static_cast<size_t>(id)] = frame.GetOrigin();
            // The result is not needed: without a suitable partner the frame still holds the
            // connector's own coordinate, and the drawn end equals the model's end.
            GetConnectedConnector2dCoordinate(connector, frame, viewKey);
            points[static_cast<size_t>(id) + 2] = frame.GetOrigin();
        }
        const Vector3d own = points[1] - points[0];
        const Vector3d drawn = points[3] - points[2];
        // The drawn fitting is inverse when it runs along the same line in the opposite sense.
        // With own (100, 0, 0) and drawn (-20, 0, 0) the product is -2000, hence true. With no
        // partner at either end both vectors are equal and the product isn't negative, hence
        // false; ends that coincide give 0 and false too.
        return Vector3dUtils::IsParallel(own, drawn, Constants::DOUBLE_EPS) && MathUtils::IsLessThan(own.Dot(drawn), 0, Constants::DOUBLE_EPS);
    }

    void MepComponentUtils::ZoomsToViewScale(const IMepCurve* curve, const IModelView* view, Vector3d& start, Vector3d& end, bool doStart, bool doEnd)
    {
        // At detail level 2, or without a view, the ends stay where the model has them.
        if (!view || view->GetDetailLevel() == 2)
            return;
        if (!curve)
            return void(Warn(L"pCurve为空"));
        const IConnectorManager* const pConnectorManager = curve->GetConnectorManager();
        if (!pConnectorManager)
            return void(Warn(L"pConnectorManager为空"));
        const std::wstring viewKey = ConnectorUtils::GetModelViewUserDataIdInFamily(view);
        const auto move = [&](int32_t id, Vector3d& point) {
            const IConnector* const connector = pConnectorManager->GetConnectorById(id);
            const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr;
            // An open end has no symbol to stop at, so its point stays.
            if (!partner)
                return;
            const IMepDevice* const device = TavoAndZundElementConverter::ToMepDevice(partner->GetOwnerElement());
            // A device brings in its installation offset as the starting matrix; other partners
            // start from a default one.
            const Matrix4d base = device ? InstanceViewSpecificShapeUtils::GetInstallOffsetDepthTranslateMatrix(device) : Matrix4d();
            // The matrix is worked out for this very point as well as for the view, so it can't be
            // kept for the other end.
            const Matrix4d matrix = InstanceViewSpecificShapeUtils::GetConnectedInstanceTransformMatrixByViewScale(viewKey, point, {partner, view}, base);
            point = Vector3dUtils::TransformPoint(point, matrix);
        };
        // Connector 0 belongs to the start of the curve and connector 1 to its end. Each end is
        // moved by itself, so a caller can ask for one and the other keeps its value.
        if (doStart)
            move(0, start);
        if (doEnd)
            move(1, end);
    }
} // namespace tavo
