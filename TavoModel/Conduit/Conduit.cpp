/*
 * Creates conduits and works out their diameters, shape key and riser symbol. A conduit stores its
 * nominal diameter alone; the inner and outer ones are looked up at each call in the size settings
 * of the document, under the standard that the conduit type names. A change to those lists
 * therefore shows in existing conduits without touching them.
 */
#include "TavoModel/Conduit/Conduit.h"

#include "TavoModel/Conduit/ConduitComponents.h"
#include "TavoModel/Conduit/ConduitGRepHolderKey.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModelInterface/IConduitSizeSettings.h"
#include "TavoModelInterface/IConduitType.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(Conduit)

    namespace
    {
        // The name must match the stored property of the class.
        const AddedFields s_Version2(Conduit::GetClassId(), 2, {L"CurveSimplifyEnum"});
    } // namespace

    Conduit* Conduit::Create(const ConduitInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        Conduit* const conduit = MepCurveObjectUtils::CreateElement<Conduit>(input, IConduit::GetImplementationUid());
        if (!conduit)
            return Warn(L"创建pConduit失败");
        IElement* const element = conduit->GetOwnerElement();
        // Undoes the creation on each return before Complete, so a new step that can fail belongs
        // between the two.
        CreationGuard guard(element);
        // The type is read from the conduit itself, which is why this check comes after the
        // creation.
        if (!ObjectCast<IConduitType>(conduit->GetMepCurveType()))
            return Warn(L"无效pConduitType");
        // SetDiameter gives its own warning for a bad value, so none is added here.
        if (!conduit->SetDiameter(input.Diameter))
            return nullptr;
        conduit->SetLayingMode(input.LayingMode);
        // The element takes ownership of these four components, which give it the conduit's own
        // view shape, copying and parameters.
        element->SetElementViewSpecificShapeComponent(std::make_unique<ConduitViewSpecificShapeComponent>());
        element->SetElementCopyStrategyComponent(std::make_unique<ConduitCopyStrategyComponent>(element));
        element->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<ConduitParametersCustomizer>(element));
        element->GetElementParameters()->SetParameterGroupOverride(std::make_unique<ConduitParameterGroupBehavior>());
        guard.Complete();
        return conduit;
    }

    bool Conduit::SetDiameter(double diameter)
    {
        // A diameter that fails the check is not assigned, and the old one stays.
        return IsSectionSize(diameter, L"直径不能小于0") && AssignSize(m_Diameter, diameter);
    }

    double Conduit::GetInnerDiameter() const
    {
        return FindSize(&IConduitSize::GetInnerDiameter);
    }

    double Conduit::GetOuterDiameter() const
    {
        return FindSize(&IConduitSize::GetOuterDiameter);
    }

    // One search serves both diameters, with the getter passed in as a member pointer. With the
    // default SC list, a nominal 20 gives 19 inside and 21 outside.
    double Conduit::FindSize(double (IConduitSize::*getDiameter)() const) const
    {
        // Warns, then falls back to the nominal diameter: the comma yields its right side.
        if (!GetDocument())
            return Warn(L"pDoc为空"), m_Diameter;
        const auto* const pType = ObjectCast<IConduitType>(GetMepCurveType());
        if (!pType)
            return Warn(L"pType为空");
        const IConduitSizeSettings* const pIConduitSizeSettings = IConduitSizeSettings::GetConduitSizeSettings(GetDocument());
        if (!pIConduitSizeSettings)
            return Warn(L"pIConduitSizeSettings为空");
        // Compared with a tolerance, since the diameters are doubles. The first match wins.
        for (const IConduitSize* const size : pIConduitSizeSettings->GetConduitSizes(pType->GetStandardName()))
            if (MathUtils::IsEqual(size->GetNominalDiameter(), m_Diameter, Constants::DOUBLE_EPS))
                return (size->*getDiameter)();
        // A size missing from the list, or an empty list, ends here: 22 under the default SC gives
        // 22 for both diameters.
        return m_Diameter;
    }

    OwnerPtr<IGraphicsElementShapeHolderKey> Conduit::CreateHolderKey() const
    {
        // Whatever else comes to change the shape of a conduit must go into this key too.
        return std::make_unique<ConduitGRepHolderKey>(m_Diameter, GetLength(), m_CurveSimplifyEnum);
    }

    bool Conduit::AddRiserSymbol(IGraphicsElementShape& shape, GRepNodeIdManager& ids, const IModelView& view) const
    {
        // The shared helper passes in the plane, centre and diameter; the callback draws the
        // circle that marks a round curve seen end on.
        MepCurveGeometryUtils::AddRoundRiserSymbol(*this, shape, ids, view, [&](const Coordinate3d& plane, const Vector3d& centre, double diameter) {
            return MepCurveGeometryUtils::CreateVerticalCircleGNodeGroup(&ids, plane, centre, diameter);
        });
        return true;
    }
} // namespace tavo
