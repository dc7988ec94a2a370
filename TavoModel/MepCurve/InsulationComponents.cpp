/*
 * Gives the insulation of curves and fittings its common behaviour: redrawing, parameters, copying
 * and the set-up of a new element. InsulationKind::Get finds the insulation behind an element, and
 * FindHost follows its host id from there. The parameter methods that read, write or list join
 * both in a Panel and pass it to one of two tables of rows. A written thickness goes to the
 * insulation's SetThickness; the calculator names the thickness and the host's shape as its inputs
 * and redraws through RegenGRep.
 */
#include "TavoModel/MepCurve/InsulationComponents.h"

#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepElement/ElementCopying.h"
#include "TavoModel/MepElement/MepSystemParameters.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCalculatorBase.h"
#include "ZundFoundation/Text.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IGenericElement.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // The host is looked up by its id at each call, so no pointer to it is kept that could
        // outlive it. Null when the owner is no insulation, has no document, or the document has
        // no such element.
        const IElement* FindHost(const IElement* owner)
        {
            const InsulationKind* const insulation = InsulationKind::Get(owner);
            const IDocument* const document = insulation ? owner->GetDocument() : nullptr;
            return document ? document->GetElement(insulation->GetHostId()) : nullptr;
        }

        class InsulationGRepCalculator final : public TavoCalculatorBase
        {
        public:
            using TavoCalculatorBase::TavoCalculatorBase;
            std::wstring GetCalculatorName() const override
            {
                // A cross-cast from the interface to the database object, whose schema names the
                // class. Each kind thus gets a calculator name of its own; a target that is no
                // insulation leaves the bare suffix.
                const auto* const insulation = dynamic_cast<const NdbObject*>(InsulationKind::Get(GetTarget()));
                return (insulation ? insulation->GetClassSchema()->GetName() : std::wstring()) + L"GRepCalculator";
            }
            void ReportInputDataIds(std::vector<RegenDataId>* ids) const override
            {
                const IElement* const pHostElement = FindHost(GetTarget());
                if (!pHostElement)
                    return void(Warn(L"pHostElement为空"));
                // What Execute depends on has to be named here: the host's shape, since the
                // insulation is drawn around it, and the thickness.
                ids->push_back(pHostElement->GetElementModelShape()->GetGraphicsShapeRdId());
                // Needs no null check of its own: FindHost finds a host only for an insulation.
                ids->push_back(InsulationKind::Get(GetTarget())->GetThicknessRdId());
            }
            void Execute() override
            {
                InsulationKind* const pInsulation = InsulationKind::Get(GetTarget());
                if (!pInsulation)
                    return void(Warn(L"pInsulation为空"));
                pInsulation->RegenGRep();
            }
        };

        // --- the panel: what the insulation wraps, and how thick it is ---

        struct Panel
        {
            IElement* Element;
            InsulationKind* Insulation;
            const IElement* Host;
            const IMepCurve* Curve; // null for the insulation of a fitting

            const IDocument* GetDocument() const { return Element->GetDocument(); }
            // The system is the host's, not one kept by the insulation: a curve is asked first,
            // then a fitting. A host that is neither gives an empty id.
            ElementId GetMepSystemId() const
            {
                const IMepInstance* const fitting = Curve ? nullptr : Converter::ToMepInstance(Host);
                return Curve ? Curve->GetMepSystemId() : fitting ? fitting->GetMepSystemId() : ElementId();
            }
        };
        using Value = OwnerPtr<IParameter>;
        constexpr auto Double = ParameterStorageType::Double;
        constexpr auto Text = ParameterStorageType::Text;
        constexpr auto Process3 = ParameterProcessType::Type3;

        bool ReadType(const Panel& panel, Value& value)
        {
            const IElement* const pElement = panel.Element->GetBasicInformation()->GetTypeElement();
            return pElement ? value->SetValueAsString(pElement->GetBasicInformation()->GetName()) : static_cast<bool>(Warn(L"pElement为空"));
        }

        using System = MepSystemParameters<Panel>;
        constexpr NativeParameter<Panel> s_Type{GetParamDef_InsulationTypeParameter, Text, Process3, false, ReadType, nullptr};
        // Of the rows defined here, the one with a writer. It hands on the result of SetThickness,
        // so a refused thickness is a refused write.
        constexpr NativeParameter<Panel> s_Thickness{
            GetParamDef_InsulationThicknessParameter,
            Double,
            Process3,
            true,
            [](const Panel& panel, Value& value) { return value->SetValueAsDouble(panel.Insulation->GetThickness()); },
            [](Panel& panel, const IParameter& value) { return panel.Insulation->SetThickness(value.GetValueAsDouble()); }};
        // Reads panel.Curve unchecked, as s_Length does. Both rows need a curve as host and so
        // have no place in s_OfFitting.
        constexpr NativeParameter<Panel> s_Size{GetParamDef_PipeSizeParameter,
                                                Double,
                                                Process3,
                                                false,
                                                [](const Panel& panel, Value& value) { return value->SetValueAsDouble(panel.Curve->GetDiameter()); },
                                                nullptr};
        // The straight distance between the two ends: from (0, 0, 0) to (3000, 4000, 0) it is
        // 5000.
        constexpr NativeParameter<Panel> s_Length{GetParamDef_LengthParameter,
                                                  Double,
                                                  Process3,
                                                  false,
                                                  [](const Panel& panel, Value& value) {
                                                      return value->SetValueAsDouble(
                                                          Vector3dUtils::Distance(panel.Curve->GetStartPoint(), panel.Curve->GetEndPoint()));
                                                  },
                                                  nullptr};
        constexpr NativeParameter<Panel> s_OfCurve[] = {System::Type, s_Type, s_Size, s_Length, s_Thickness, System::Name, System::Code};
        constexpr NativeParameter<Panel> s_OfFitting[] = {System::Type, System::Name, System::Code, s_Type, s_Thickness};

        // The interface of the insulation decides, not the host. An owner that is no insulation
        // gets the fitting's rows too, as the cast of null is null.
        NativeParameterTable<Panel> GetTable(const IElement* owner)
        {
            if (dynamic_cast<const IInsulationLiningBase*>(InsulationKind::Get(owner)))
                return NativeParameterTable<Panel>(s_OfCurve);
            return NativeParameterTable<Panel>(s_OfFitting);
        }

        // Without a host nothing is shown.
        std::optional<Panel> OpenPanel(const IElement* owner)
        {
            InsulationKind* const pInsulation = InsulationKind::Get(owner);
            const IElement* const pHostElement = FindHost(owner);
            if (!pInsulation || !pHostElement)
            {
                // FindHost also fails when there is no insulation, so that cause is told first.
                Warn(pInsulation ? L"pHostElement为空" : L"pInsulation为空");
                return {};
            }
            // One Panel serves reading and writing, hence the const_cast: the const methods of the
            // customizer have only a const owner, while a writing row needs a mutable Panel.
            return Panel{const_cast<IElement*>(owner), pInsulation, pHostElement, Converter::ToMepCurve(pHostElement)};
        }
    } // namespace

    InsulationKind* InsulationKind::Get(const IElement* element)
    {
        // Two steps can fail, both giving null: the element is not a generic one, or its external
        // object is not an insulation. Constness is dropped so that readers and writers share this
        // one function; who comes with a const element should only read.
        const auto* const genericElement = ObjectCast<IGenericElement>(element);
        return genericElement ? dynamic_cast<InsulationKind*>(const_cast<IExternalObject*>(genericElement->GetExternalObject())) : nullptr;
    }

    OwnerPtr<IParameter> InsulationParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        const std::optional<Panel> panel = OpenPanel(GetOwnerElement());
        return panel ? GetTable(GetOwnerElement()).Read(*panel, panel->Element->GetDocument(), definitionId) : nullptr;
    }

    bool InsulationParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        if (!parameter)
            return Warn(L"pParameter为空");
        // Cleared before anything can fail, so that a text from an earlier call is not taken for
        // the reason of this one.
        if (error)
            error->clear();
        std::optional<Panel> panel = OpenPanel(GetOwnerElement());
        if (!panel || !GetTable(GetOwnerElement()).Write(*panel, *parameter, error))
            return false;
        // Asks the insulation's own element, not the host. Only where that element converts to a
        // curve is there an update to mark, and only after a write that succeeded.
        if (IMepCurve* const curve = Converter::ToMepCurve(panel->Element))
            curve->MarkIndependentParameterUpdateRdId();
        return true;
    }

    void InsulationParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"pParamDefUids为空"));
        if (const std::optional<Panel> panel = OpenPanel(GetOwnerElement()))
            GetTable(GetOwnerElement()).Report(*panel, *definitionIds);
    }

    bool InsulationParametersCustomizer::IsParameterModifiable(int definitionId) const
    {
        // Looks at the table alone and so answers without a host as well. An id with no row counts
        // as modifiable; type, size and length have rows that say no.
        const NativeParameter<Panel>* const row = GetTable(GetOwnerElement()).Find(definitionId);
        return !row || row->IsModifiable;
    }

    void InsulationCopyStrategy::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        const InsulationKind* const pInsulation = InsulationKind::Get(GetOwnerElement());
        if (!pInsulation)
            return void(Warn(L"pInsulation为空，不合法"));
        ReportKeptElements(*GetOwnerElement(), context, reporter);
        // The insulation knows its host only by this id and is drawn from the host's shape, so the
        // host has to come along.
        reporter.ReportToCopy(pInsulation->GetHostId());
    }

    void InsulationUtils::AddCalculators(const IElement* pElement, ICalculatorCollection& calculators)
    {
        if (!pElement || !pElement->GetDocument())
            return void(Warn(L"pElement无效"));
        // The calculator is made for the shape of the insulation itself, while its inputs name the
        // shape of the host. That ties the redrawing of the one to changes of the other.
        calculators.AddCalculator(std::make_unique<InsulationGRepCalculator>(pElement->GetDocument(), pElement->GetElementModelShape()->GetGraphicsShapeRdId()),
                                  false);
    }

    bool InsulationUtils::CheckThickness(double thickness)
    {
        std::wstring reason;
        // Wrapped in a lambda because WriteOrTellWhy takes the check together with the place for
        // its reason. The same reason then goes to the notification and to RefuseValue.
        const auto check = [&] { return IsSectionSize(thickness, TranslatorManager::Get()->Translate(L"TavoModel", L"绝热层厚度不能小于0.0mm!")); };
        if (WriteOrTellWhy(&reason, check))
            return true;
        NotificationUtils::PostNotification(2, reason);
        return RefuseValue(reason);
    }

    bool InsulationUtils::SetGraphics(IElement* element, OwnerPtr<IGraphicsElementShape> shape, const UniIdentity& category)
    {
        // The shape must not be null. Children that are no bodies are passed over and stay in the
        // shape as they are.
        for (int i = 0; i < shape->GetChildrenCount(); ++i)
            if (auto* const body = ObjectCast<IGraphicsBRepBody>(shape->GetChild(i)))
            {
                // Edges are numbered by their index, anew for each body: one with 12 edges gets 0
                // to 11. An id is therefore unique within its body, not within the whole shape.
                for (int edge = 0; edge < body->GetEdgeCount(); ++edge)
                    body->GetEdge(edge)->SetGraphicsNodeId(GraphicsNodeId(edge));
                MepCurveGeometryUtils::AdjustEdgeVisibility(body);
            }
        // Returns before the element is touched, so its former graphics remain.
        if (shape->GetChildrenCount() == 0)
            return Warn(L"opBody为空");
        // Element id and style have to be set before the move below, which hands the shape over
        // and leaves this pointer empty.
        shape->SetElementId(element->GetElementId());
        shape->SetGraphicsStyleId(element->GetDocument()->GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(category));
        element->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
        return true;
    }

    // Called once the element exists, and takes over the three components it is given. They differ
    // by kind, whereas the transformation component is the same for all and is made here.
    void InsulationUtils::SetUpElement(IElement* element, const ElementId& typeId, const UniIdentity& implementationUid,
                                       OwnerPtr<IElementRegenerationComponent> regeneration, OwnerPtr<IElementParametersCustomizer> customizer,
                                       OwnerPtr<IElementCopyStrategyComponent> copyStrategy)
    {
        element->GetBasicInformation()->SetTypeId(typeId);
        element->GetBasicInformation()->SetImplementationUid(implementationUid);
        element->SetElementTransformationComponent(std::make_unique<MepCurveTransformationComponent>());
        element->SetElementRegenerationComponent(std::move(regeneration));
        element->GetElementParameters()->SetElementParametersCustomizer(std::move(customizer));
        element->SetElementCopyStrategyComponent(std::move(copyStrategy));
    }
} // namespace tavo
