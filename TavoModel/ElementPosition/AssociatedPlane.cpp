/*
 * Resolves plane ids in the owner's document, reads a plane's frame or height, changes an
 * element's plane, and builds the parameters that show it. The AssociatedPlane template in the
 * header forwards to these functions, so the code that needs no template argument sits here.
 * Readers warn on a missing owner, document or element and fall back to a default value. The
 * change of plane is the one writer, and its steps depend on their order.
 */
#include "TavoModel/ElementPosition/AssociatedPlane.h"

#include "RukView/StoreyChange.h"
#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

namespace tavo::AssociatedPlaneUtils
{
    namespace
    {
        // Null means that there is no plane to ask; both readers below test for it before they use
        // the result.
        const IElementPositionReportComponent* FindPlane(const IElement* owner, const ElementId& planeId)
        {
            if (!owner)
                return Warn(L"pElement为空");
            if (!owner->GetDocument())
                return Warn(L"输入无效参数pDoc");
            const IElement* const plane = owner->GetDocument()->GetElement(planeId);
            if (!plane)
                return Warn(L"获取Element失败");
            return plane->GetPositionReportComponent();
        }

        OwnerPtr<IParameter> CreateParameter(const IElement* owner, const UniIdentity& uid, ParameterStorageType type)
        {
            OwnerPtr<IParameter> opParam =
                IParameter::CreateParameter(owner ? owner->GetDocument() : nullptr, type, {false, false, true}, uid, ParameterProcessType::Type3);
            if (!opParam)
                return Warn(L"opParam为空");
            return opParam;
        }
    } // namespace

    Coordinate3d GetPlaneCoordinate3d(const IElement* owner, const ElementId& planeId)
    {
        // Stays default-constructed if no plane is found, so callers always get a frame and no
        // sign of failure.
        Coordinate3d frame;
        if (const IElementPositionReportComponent* const plane = FindPlane(owner, planeId))
            plane->GetCoordinate3d(frame);
        return frame;
    }

    double GetPlaneHeight(const IElement* owner, const ElementId& planeId)
    {
        const IElementPositionReportComponent* const plane = FindPlane(owner, planeId);
        double height = 0;
        // The height counts only if GetHeight reports success; a failed lookup and a plane at
        // height 0 both give 0.
        return plane && plane->GetHeight(height) ? height : 0.0;
    }

    bool ChangePlane(IElement* owner, NdbObject* plane, ElementId& planeId, const ElementId& newId, bool isAnnounced)
    {
        if (!owner)
            return Warn(L"pElement为空");
        if (!owner->GetDocument())
            return Warn(L"pDoc为空");
        IElementPosition* const pElementPosition = owner->GetElementPosition();
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        // An invalid id passes this test, so the plane can be taken away; a valid id must name a
        // plane.
        if (newId.IsValid() && !IsPlane(owner, newId))
            return Warn(L"The element " + std::to_wstring(newId.GetValue()) + L" is no plane");
        // Comes after all the checks, so a refused change never reaches the transaction.
        TransactionSteps::BeforeEdit(owner->GetDocument());
        // Must run while planeId still holds the old id, because the move is worked out from the
        // old and the new plane.
        if (isAnnounced)
            ElementTranslateEventManager::Announce(owner, planeId, newId);
        // Built from the old and the new id before the field is overwritten, and applied once the
        // new id is in place.
        const ruk::StoreyChange change(owner->GetDocument(), planeId, newId);
        AssignField(plane, planeId, newId);
        change.Apply(*owner);
        pElementPosition->MarkAssociatedPlaneRdId();
        return true;
    }

    int GetDefinitionId(const IElement* owner, const UniIdentity& uid)
    {
        const IParameterDefinitionLibrary* const pLibrary = IParameterDefinitionLibrary::Get(owner ? owner->GetDocument() : nullptr, nullptr);
        if (!pLibrary)
            return Warn(L"pParameterDefinitionLibrary指针无效");
        return pLibrary->GetParameterDefinitionIdByUid(uid);
    }

    OwnerPtr<IParameter> MakeParameter(const IElement* owner, const UniIdentity& uid, const ElementId& value)
    {
        OwnerPtr<IParameter> parameter = CreateParameter(owner, uid, ParameterStorageType::ElementId);
        if (parameter)
            parameter->SetValueAsElementId(value);
        return parameter;
    }

    OwnerPtr<IParameter> MakeParameter(const IElement* owner, const UniIdentity& uid, double value)
    {
        OwnerPtr<IParameter> parameter = CreateParameter(owner, uid, ParameterStorageType::Double);
        if (parameter)
            parameter->SetValueAsDouble(value);
        return parameter;
    }
} // namespace tavo::AssociatedPlaneUtils
