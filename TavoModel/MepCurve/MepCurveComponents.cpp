/*
 * Carries out what curves of different kinds have in common when they are copied, shown in the
 * parameter panel, dragged, moved, given another type or regenerated. The components hold a
 * pointer to the owner element, turn it into a curve and leave what differs between kinds to
 * MepCurveKind. A copy passes through two of them: the strategy first decides what is copied or
 * kept, then the copy is entered in its system. A move ends by marking the element as transformed,
 * which the graphics calculator lists among its inputs. The regeneration component ties each
 * calculator to the id of the data it produces.
 */
#include "TavoModel/MepCurve/MepCurveComponents.h"

#include "TavoModel/Connector/Connector.h"
#include "TavoModel/ElementPosition/AirTerminalPositionGeometry.h"
#include "TavoModel/ElementPosition/PositionGeometryUtils.h"
#include "TavoModel/MepCurve/InsulationComponents.h"
#include "TavoModel/MepCurve/MepCurveCalculators.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/PlanPosition.h"
#include "ZundModel/TypeChange.h"

using namespace zund;

// The classes that carry ZUND_PERSISTED in the header are registered here. MepCurveParameterGroups
// is not among them, as it has no class id of its own.
ZUND_REGISTER_CLASS(tavo::MepCurveCopyPasteComponent)
ZUND_REGISTER_CLASS(tavo::MepCurveCopyStrategyComponent)
ZUND_REGISTER_CLASS(tavo::MepCurveParametersCustomizer)
ZUND_REGISTER_CLASS(tavo::MepCurvePositionPoints)
ZUND_REGISTER_CLASS(tavo::MepCurveTransformationComponent)
ZUND_REGISTER_CLASS(tavo::MepCurveRegenerationComponent)

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    // --- copying ---

    void MepCurveCopyPasteComponent::UpdateAfterCopy(const ICopyContext&)
    {
        if (!m_pOwnerElement)
            return void(Warn(L"m_pOwnerElement为空，不合法"));
        IDocument* const document = m_pOwnerElement->GetDocument();
        if (!document)
            return void(Warn(L"pDocument为空，不合法"));
        IMepCurve* const curve = Converter::ToMepCurve(m_pOwnerElement);
        if (!curve)
            return void(Warn(L"pMepCurve为空，不合法"));
        // The copy still names the system of the original, because the strategy below reports that
        // id as one to keep. What is missing is the way back: the system has to list the new
        // element's id as well.
        if (IMepSystem* const system = Converter::ToMepSystem(document->GetElement(curve->GetMepSystemId())))
            system->GetElementIdsFW().insert(m_pOwnerElement->GetElementId());
        // Reads through the const getter, since this is no more than a test for connectors.
        if (std::as_const(*curve).GetConnectorManager())
            Connector::UpdateMepCurveSimplifyStatus(*curve); // it may have left neighbours behind
    }

    void MepCurveCopyStrategyComponent::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        const IElement* const owner = ObjectCast<IGenericElement>(m_pOwnerElement);
        if (!owner)
            return void(Warn(L"pGenericElement为空，不合法"));
        ReportKeptElements(*owner, context, reporter);
        const IMepCurve* const curve = Converter::ToMepCurve(owner);
        if (!curve)
            return void(Warn(L"pMepCurve为空，不合法"));
        if (const IConnectorManager* const connectors = curve->GetConnectorManager())
            connectors->Report(context, reporter);
        // The insulation is copied with the curve, so that the copy gets its own and doesn't share
        // that of the original.
        if (const auto* const kind = dynamic_cast<const MepCurveKind*>(curve))
            reporter.ReportToCopy(kind->GetInsulationId());
        // The system is kept, not copied: original and copy end up in the same one, and
        // UpdateAfterCopy relies on that.
        reporter.ReportToKeep(curve->GetMepSystemId());
        // Just for an owner with a transient id the style overrides are named too, both the
        // general one and those stored by guid. Ids that aren't valid are left out.
        if (DocUtil::IsTransientElementId(owner->GetElementId()))
        {
            const IGraphicsStyleOverride* const styles = owner->GetGraphicsStyleOverride();
            if (!styles)
                return void(Warn(L"pGStyleOverride is null"));
            if (styles->GetOverrideStyleId().IsValid())
                reporter.ReportToKeep(styles->GetOverrideStyleId());
            for (const auto& [key, styleId] : styles->GetOverrideStyleIdsByGuid())
                if (styleId.IsValid())
                    reporter.ReportToKeep(styleId);
        }
        if (curve->GetBuildingStoreyId().IsValid())
            reporter.ReportToKeep(curve->GetBuildingStoreyId());
    }

    // --- parameters ---

    OwnerPtr<IParameter> MepCurveParametersCustomizer::GetNativeParameter(int) const
    {
        // Curves offer no native parameters, whichever id is asked for.
        return IParameter::CreateInvalidParameter();
    }

    bool MepCurveParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        if (!parameter)
            return Warn(L"pParameter为空");
        // The caller may pass no error text. One that is passed is emptied first, so that an old
        // message doesn't survive a call that succeeds.
        if (error)
            error->clear();
        IGenericElement* const element = ObjectCast<IGenericElement>(m_OwnerElement);
        if (!element)
            return Warn(L"pGenericElement为空");
        IMepCurve* const curve = ObjectCast<IMepCurve>(element->GetExternalObject());
        if (!curve)
            return Warn(L"pMepCurve为空");
        // The value in the parameter isn't read. Marking this id is the whole effect, and it lets
        // the data that depends on the curve's parameters follow.
        curve->MarkIndependentParameterUpdateRdId();
        return true;
    }

    void MepCurveParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"pParamDefIds为空"));
        const IElement* const element = ObjectCast<IGenericElement>(m_OwnerElement);
        if (!element)
            return void(Warn(L"pGenericElement为空"));
        if (const IElementPosition* const position = element->GetElementPosition())
            position->ReportParameterDefinitions(definitionIds);
        // The library of this document turns the fixed uid into the id used in the list. The
        // search runs over the whole list, so an Offset that the caller had put in before the call
        // is removed as well.
        const int offsetId = IParameterDefinitionLibrary::Get(GetDocument())->GetParameterDefinitionIdByUid(GetParamDef_OffsetParameter()->GetUid());
        const auto offset = std::find(definitionIds->begin(), definitionIds->end(), offsetId);
        if (offset != definitionIds->end())
            definitionIds->erase(offset);
    }

    void MepCurveParameterGroups::AdjustParameterGroup(const std::vector<ParameterGroup>& groups, std::vector<ParameterGroup>& adjusted) const
    {
        // Whatever the caller left in the result is dropped, so the outcome depends on the given
        // groups alone.
        adjusted.clear();
        for (const ParameterGroup& group : groups)
        {
            // A group that the kind hides goes with all its parameters.
            if (!IsGroupShown(group.first))
                continue;
            ParameterGroup shown;
            shown.first = group.first;
            for (const OwnerPtr<IParameter>& parameter : group.second)
            {
                if (!parameter)
                {
                    Warn(L"param为空");
                    continue;
                }
                // Of a group with the three offsets and one other parameter, a clone of that other
                // one is left. A group that held nothing but offsets is still added, with its name
                // and no parameters.
                const UniIdentity uid = parameter->GetParameterDefinitionUid();
                if (uid != GetParamDef_OffsetParameter()->GetUid() && uid != GetParamDef_StartOffsetParameter()->GetUid() &&
                    uid != GetParamDef_EndOffsetParameter()->GetUid())
                    shown.second.push_back(parameter->Clone());
            }
            // The parameters are held by owning pointers, so the group is moved into the result.
            // The clones belong to it, and the given groups stay as they were.
            adjusted.push_back(std::move(shown));
        }
    }

    // --- grips ---

    IDocument* MepCurvePositionPoints::GetDocument() const
    {
        if (!m_pOwnerElement)
            return Warn(L"pOwnerElement为空");
        return m_pOwnerElement->GetDocument();
    }

    Vector3d MepCurvePositionPoints::GetControlPoint(int index) const
    {
        const IMepCurve* const curve = Converter::ToMepCurve(std::as_const(m_pOwnerElement));
        if (!curve)
            return Warn(L"pMepCurve为空");
        // The grip is shown away from the stored point by an offset that depends on the curve; the
        // stored point itself isn't changed.
        return PositionPoints::GetControlPoint(index) + TavoMepCurveUtils::GetGripPointOffset(curve);
    }

    void MepCurvePositionPoints::SetControlPoint(int index, const Vector3d& point)
    {
        IMepCurve* const curve = Converter::ToMepCurve(m_pOwnerElement);
        if (!curve)
            return void(Warn(L"pMepCurve为空"));
        // The point to turn about is worked out from the curve as it stands before the drag is
        // applied, and it depends on which grip is dragged.
        SetMepCurveGripPointsPositionAroundOnePoint(curve, index, point, MepCurveGeometryUtils::GetRotatePointOnDraggingGripPoint(curve, index));
    }

    int MepCurvePositionPoints::GetDataKind() const
    {
        // Created on the first call and then shared by all curves, so that every one of them
        // answers with the same kind.
        static const int dataKind = CreateDataKind(L"MepCurvePositionPoints");
        return dataKind;
    }

    // --- moving ---

    namespace
    {
        void MirrorAirTerminals(const IElement& curve)
        {
            // A terminal in another document than the curve's is passed over, as this move has no
            // business changing it.
            for (IElement* const joined : ConnectorUtils::GetAllConnectedElements(&curve))
                if (joined->GetDocument() == curve.GetDocument() && ConnectorUtils::IsAirTerminalOnDuct(*joined))
                    ObjectCast<AirTerminalPositionGeometry>(joined->GetElementPosition()->GetPositionGeometry())->MirrorWithDuct();
        }
    } // namespace

    bool MepCurveTransformationComponent::Transform(const Matrix4d& matrix)
    {
        if (!m_OwnerElement)
            return Warn(L"pElement无效。");
        // Reported as a success although nothing is moved or marked, so that a selection holding
        // both host and insulation can be moved together.
        if (InsulationKind::Get(m_OwnerElement))
            return true; // it lies on its host, wherever that is
        IElementPosition* const position = m_OwnerElement->GetElementPosition();
        if (!position)
            return Warn(L"pElementPostion为空");
        IMepCurve* const curve = Converter::ToMepCurve(m_OwnerElement);
        if (!curve)
            return Warn(L"pMepCurve为空");
        // The platform's plan paths don't announce their moves themselves.
        if (ObjectCast<PlanPathGeometry>(position->GetPositionGeometry()) && !PositionGeometryUtils::AnnounceIfMove(*m_OwnerElement, matrix))
            return false;
        // For an identity matrix the position is left alone, but the steps below still run and the
        // element is still marked.
        if (!matrix.IsIdentity() && !position->Transform(matrix)) // with the connectors along the curve
            return false;
        // The section is turned after the position has taken the matrix, so a failed move doesn't
        // leave a turned section on an unmoved curve.
        if (auto* const kind = dynamic_cast<MepCurveKind*>(curve))
            kind->TurnSection(matrix);
        if (matrix.IsMirror())
            MirrorAirTerminals(*m_OwnerElement);
        // Reached only when the position has followed, so a move that was refused doesn't set off
        // a redraw.
        IElementTransformationComponent::MarkTransformedRdId(m_OwnerElement);
        return true;
    }

    // --- another type ---

    namespace
    {
        const class MepCurveTypeChange final : public TypeChangeHandler
        {
            // The second element isn't used: the kind is told to follow its type and gets no
            // further argument. An element that isn't a curve of a known kind is left as it is.
            void FollowType(IElement& element, const IElement&) const override
            {
                if (auto* const kind = dynamic_cast<MepCurveKind*>(Converter::ToMepCurve(&element)))
                    kind->FollowType();
            }
        } s_TypeChange;
    } // namespace

    // --- regeneration ---

    void MepCurveRegenerationComponent::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        IDocument* const document = m_OwnerElement->GetDocument();
        if (!document)
            return void(Warn(L"pDoc为空"));
        IMepNetworkUpdater* const updater = IMepNetworkUpdater::Get(document);
        if (!updater)
            return void(Warn(L"pMepNetworkUpdater为空"));
        const IElementModelShape* const modelShape = m_OwnerElement->GetElementModelShape();
        if (!modelShape)
            return void(Warn(L"pElementModelShape为空"));
        // The last of the checks that come before the first calculator is added. If one of them
        // fails, the collection is left untouched.
        const IMepCurve* const curve = Converter::ToMepCurve(static_cast<const IElement*>(m_OwnerElement));
        if (!curve)
            return void(Warn(L"pMepCurve无效"));

        // The empty tag picks the calculator class, since a template argument can't be written in
        // a plain call of a lambda. With the tag for MepCurveGRepCalculator it calls that class's
        // Create with this document and the given id.
        const auto add = [&]<class Calculator>(std::type_identity<Calculator>, const RegenDataId& output) {
            calculators->AddCalculator(Calculator::Create(document, output), false);
        };
        add(std::type_identity<MepCurveGRepCalculator>(), modelShape->GetGraphicsShapeRdId());
        add(std::type_identity<MepCurveReferencePlaneCalculator>(), curve->GetReferencePlaneRdId());
        // Graphics and reference plane are added before this question, so these two exist even
        // when the updater wants no others. What follows adjusts a curve to its neighbours and its
        // system.
        if (!updater->IsCalculatorNeedOpen(m_OwnerElement))
            return;
        add(std::type_identity<MepCurvePositionCalculator>(), curve->GetPositionRdId());
        const auto* const kind = dynamic_cast<const MepCurveKind*>(curve);
        if (!kind)
            return;
        // An id without a valid owner element means that there is no such data to produce, so no
        // calculator is added for it. The next one is treated in the same way.
        if (const RegenDataId id = kind->GetCurveConnectorPositionRdId(); id.OwnerElementId.IsValid())
            add(std::type_identity<CurveConnectorPositionCalculator>(), id);
        if (const RegenDataId id = kind->GetMepSystemChangeRdId(); id.OwnerElementId.IsValid())
            add(std::type_identity<MepCurveSystemTypeCodeChangeCalculator>(), id);
    }
} // namespace tavo
