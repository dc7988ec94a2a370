/*
 * Applies a matrix to the owner's position, and for a mirroring matrix also flips the instance's
 * mirror sign parameter.
 */
#include "TavoModel/MepInstance/MepInstanceTransformationComponent.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepInstanceTransformationComponent)

    bool MepInstanceTransformationComponent::Transform(const Matrix4d& matrix)
    {
        if (matrix.IsIdentity())
            return true;
        if (!m_OwnerElement)
            return Warn(L"pElement为空");
        IElementPosition* const pElementPostion = m_OwnerElement->GetElementPosition();
        if (!pElementPostion)
            return Warn(L"pElementPostion为空");
        OwnerPtr<IParameter> mirrorSign;
        if (matrix.IsMirror())
        {
            mirrorSign = m_OwnerElement->GetElementParameters()->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
            if (!IParameter::IsValidParameter(mirrorSign))
                return Warn(L"没有定义镜像参数");
            // Toggled, not set to true, so that a second mirroring cancels the first: false, true,
            // false.
            mirrorSign->SetValueAsBool(!mirrorSign->GetValueAsBool());
        }
        if (!pElementPostion->Transform(matrix))
            return false;
        // Written only once the position has taken the matrix; if that fails, the method has
        // returned and the parameter was never set.
        if (mirrorSign)
            m_OwnerElement->GetElementParameters()->SetParameter(mirrorSign.get());
        MarkTransformedRdId(m_OwnerElement);
        return true;
    }
} // namespace tavo
