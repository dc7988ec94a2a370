#include "TavoModelInterface/ICableTray.h"

#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& ICableTray::GetImplementationUid()
    {
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::ICableTray")};
        return uid;
    }

    ICableTray* ICableTray::Create(const CableTrayInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateCableTray(input);
    }

    CableTrayShape ICableTray::GetCableTrayShape() const
    {
        const auto* const type = zund::ObjectCast<ICableTrayType>(GetMepCurveType());
        return type ? type->GetShapeType() : CableTrayShape::None;
    }
} // namespace tavo
