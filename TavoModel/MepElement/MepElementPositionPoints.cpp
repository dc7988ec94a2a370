#include "TavoModel/MepElement/MepElementPositionPoints.h"

#include "TavoModel/MepElement/ElementRegenData.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepElementPositionPoints)
    ZUND_REGISTER_CLASS(MepInstancePositionPoints)

    int MepElementPositionPoints::GetControlPointCount() const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        return m_OwnerElement->GetElementPosition() ? m_OwnerElement->GetElementPosition()->GetControlPointCount() : 0;
    }

    Vector3d MepElementPositionPoints::GetControlPoint(int index) const
    {
        if (index < 0)
            return Warn(L"无效的输入参数pointIndex");
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        return m_OwnerElement->GetElementPosition() ? m_OwnerElement->GetElementPosition()->GetPointByIndex(index) : Vector3d();
    }

    void MepElementPositionPoints::SetControlPoint(int index, const Vector3d& point)
    {
        if (!m_OwnerElement)
            return void(Warn(L"pElement为空"));
        if (index < 0 || index >= GetControlPointCount())
            return void(Warn(L"无法识别的pointIndex"));
        if (IElementPosition* const position = m_OwnerElement->GetElementPosition())
            position->SetPointByIndex(index, point);
    }

    RegenDataId MepElementPositionPoints::GetControlPointRdId(int index) const
    {
        // The quotes belong to the texts: other modules name the kind so.
        static const int dataKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"\"MepElementPositionPoints\"", L"\"tavo\" + \"MepElementPositionPoints\"");
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        return {m_OwnerElement->GetElementId(), dataKind, index};
    }

    void MepElementPositionPoints::MarkControlPointRdId(int index)
    {
        if (!MarkElementRdId(m_OwnerElement, GetControlPointRdId(index)))
            Warn(L"pDoc is null");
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
        return m_BaseElementPositionPoints->SetOwnerElement(element);
    }
} // namespace tavo
