/*
 * Answers for an element's control points by passing each request on, either to the element's
 * position or, for family instances, to a wrapped set of points built from the instance. The
 * general class keeps no points of its own and looks up owner and position on each call. A write
 * to an instance checks the index, changes the wrapped points and then marks the regeneration id
 * of that one point. The general setter only writes and leaves the marking to its caller.
 */
#include "TavoModel/MepElement/MepElementPositionPoints.h"

#include "TavoModel/MepElement/ElementRegenData.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepElementPositionPoints)
    ZUND_REGISTER_CLASS(MepInstancePositionPoints)

    int PositionPoints::GetControlPointCount() const
    {
        const IElement* const pOwnerElement = GetOwnerElement();
        if (!pOwnerElement)
            return Warn(L"pOwnerElement为空");
        // Without a position the count is 0, so the range check in SetControlPoint then refuses
        // every index.
        return pOwnerElement->GetElementPosition() ? pOwnerElement->GetElementPosition()->GetControlPointCount() : 0;
    }

    Vector3d PositionPoints::GetControlPoint(int index) const
    {
        // Only negative indices stop here; one past the end is handed to the position as it is.
        if (index < 0)
            return Warn(L"无效的输入参数pointIndex");
        const IElement* const pOwnerElement = GetOwnerElement();
        if (!pOwnerElement)
            return Warn(L"pOwnerElement为空");
        return pOwnerElement->GetElementPosition() ? pOwnerElement->GetElementPosition()->GetPointByIndex(index) : Vector3d();
    }

    void PositionPoints::SetControlPoint(int index, const Vector3d& point)
    {
        IElement* const pElement = GetOwnerElement();
        if (!pElement)
            return void(Warn(L"pElement为空"));
        // With a count of 2, indices 0 and 1 pass, while -1 and 2 are refused.
        if (index < 0 || index >= GetControlPointCount())
            return void(Warn(L"无法识别的pointIndex"));
        if (!point.IsValid())
            return void(Warn(L"无效的输入参数point"));
        if (IElementPosition* const position = pElement->GetElementPosition())
            position->SetPointByIndex(index, point);
    }

    RegenDataId PositionPoints::GetControlPointRdId(int index) const
    {
        const IElement* const pOwnerElement = GetOwnerElement();
        if (!pOwnerElement)
            return Warn(L"pOwnerElement为空");
        // The index is part of the id, so two points of the same element are marked separately.
        return {pOwnerElement->GetElementId(), GetDataKind(), index};
    }

    void PositionPoints::MarkControlPointRdId(int index)
    {
        if (!MarkElementRdId(GetOwnerElement(), GetControlPointRdId(index)))
            Warn(L"pDoc is null");
    }

    int PositionPoints::CreateDataKind(const std::wstring& className)
    {
        // The quotation marks belong to the text itself: for MepElementPositionPoints the second
        // argument below reads "tavo" + "MepElementPositionPoints", plus sign included.
        const std::wstring quoted = L"\"" + className + L"\""; // other modules name it so
        return IRegeneratorDataIdCreator::CreateRegenDataId(quoted, L"\"tavo\" + " + quoted);
    }

    int MepElementPositionPoints::GetDataKind() const
    {
        // Created at the first call and then shared by all objects, those of
        // MepInstancePositionPoints too, which inherits this method.
        static const int dataKind = CreateDataKind(L"MepElementPositionPoints");
        return dataKind;
    }

    MepInstancePositionPoints::MepInstancePositionPoints(IInstance* instance)
    {
        m_OwnerElement = instance;
        m_BaseElementPositionPoints = IInstancePositionPoints::CreateBaseOnElementPosition(instance);
    }

    IElementPositionPoints* MepInstancePositionPoints::GetBaseElementPositionPointsFW()
    {
        return FieldForWrite(this, m_BaseElementPositionPoints).get();
    }

    int MepInstancePositionPoints::GetControlPointCount() const
    {
        if (!m_BaseElementPositionPoints)
            return Warn(L"pBasePointionPoints为空");
        return m_BaseElementPositionPoints->GetControlPointCount();
    }

    Vector3d MepInstancePositionPoints::GetControlPoint(int index) const
    {
        if (!m_BaseElementPositionPoints)
            return Warn(L"pBasePointionPoints为空");
        return m_BaseElementPositionPoints->GetControlPoint(index);
    }

    void MepInstancePositionPoints::SetControlPoint(int index, const Vector3d& point)
    {
        if (!m_OwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        // Without wrapped points the count is 0, so no index gets past this and the pointer used
        // below is not null.
        if (index < 0 || index >= GetControlPointCount())
            return void(Warn(L"无效index"));
        GetBaseElementPositionPointsFW()->SetControlPoint(index, point);
        MarkControlPointRdId(index);
    }

    bool MepInstancePositionPoints::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"pOwnerElement为空");
        m_OwnerElement = element;
        if (!m_BaseElementPositionPoints)
            return Warn(L"pBasePointionPoints为空");
        // The wrapped points have an owner of their own, which must change together with this one.
        return m_BaseElementPositionPoints->SetOwnerElement(element);
    }
} // namespace tavo
