/*
 * Registers and runs the calculators that keep a fitting's parameters and transform in step with
 * what it is connected to. AddFittingCalculators finds the row of a part type in one of two
 * tables, and AddCalculators turns that row into FittingCalculator objects if IsFollowing allows
 * it. The calculators share one class; their rows supply the name, the function that reports
 * inputs and the function that does the work. Report functions only gather the ids of data that
 * are read, while Execute functions fetch the connectors again and change the fitting. Transitions
 * get one calculator more, whose output is an input of their parameters.
 */
#include "TavoModel/PipingFitting/FittingCalculators.h"

#include <algorithm>
#include <map>

#include "TavoModel/ElementPosition/NeighbourUpdater.h"
#include "TavoModel/MepInstance/FittingBaseCalculators.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCalculatorController.h"
#include "TavoModelInterface/IMepInstanceBuildingStoreyData.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Ids = std::vector<RegenDataId>;

    namespace
    {
        // Elements of linked documents are left out: nothing follows them.
        template <class Visitor>
        void VisitConnectedElements(const IMepFitting& fitting, Visitor visit)
        {
            // A connector without a partner is skipped. An element joined at two connectors is
            // visited twice, so the ids gathered from it can occur twice.
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(fitting.GetElement()))
                if (const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument))
                    visit(*partner->GetOwnerElement());
        }

        void ReportTransformed(const IElement& element, Ids& ids)
        {
            // The id is built from the element id alone and could be made for any element. The
            // test keeps out the ids of elements that have no transformation component.
            if (element.GetTransformationComponent())
                ids.push_back(IElementTransformationComponent::GetTransformedRdId(element.GetElementId()));
            else
                Warn(L"pConnectedElementTransformationComponent为空");
        }

        void ReportConnectedCurves(const IMepFitting& fitting, Ids& ids)
        {
            // Connected fittings and devices are passed over, so two fittings joined directly do
            // not become inputs of each other through this function.
            VisitConnectedElements(fitting, [&](const IElement& element) {
                if (Converter::ToMepCurve(&element))
                    ReportTransformed(element, ids);
            });
        }

        // For work on the fitting that may turn out to change nothing: the element is not announced as changed.
        std::vector<IConnector*> GetConnectors(const IMepFitting& fitting)
        {
            return ConnectorUtils::GetAllConnectors(const_cast<IElement*>(fitting.GetOwnerElement()));
        }

        // What each connector is connected to, in their order; null for a free one.
        std::vector<IConnector*> GetPartners(const IMepFitting& fitting)
        {
            std::vector<IConnector*> partners;
            // The search reaches further than that of VisitConnectedElements: a partner may belong
            // to a linked document, so its coordinates and ids cannot be used as if they were of
            // this one. There is one entry for each connector, null included. The size of the
            // result therefore tells how many connectors there are, not how many are joined.
            for (const IConnector* const connector : GetConnectors(fitting))
                partners.push_back(const_cast<IConnector*>(ConnectorUtils::GetPartner(connector, Joined::Anywhere)));
            return partners;
        }

        bool IsExcluded(const IMepFitting& fitting)
        {
            return fitting.GetOwnerElement()->GetBasicInformation()->IsExcluded();
        }

        // UpdateFitting does one half of the work at a time: true stands for the driving
        // parameters, false for the place. The calculators for the two halves have different
        // outputs, so neither may do the work of the other.
        void UpdateParameters(IMepFitting& fitting)
        {
            InternalTavoElementUtils::UpdateFitting(&fitting, true);
        }

        void UpdatePlace(IMepFitting& fitting)
        {
            InternalTavoElementUtils::UpdateFitting(&fitting, false);
        }

        // --- elbows ---

        // Between parallel ends an elbow has no place: it stays as it is.
        template <bool IsDriving>
        void UpdateElbow(IMepFitting& fitting)
        {
            const std::vector<IConnector*> partners = GetPartners(fitting);
            // This counts connectors, not connections. An elbow with a free end passes, because
            // its null partner is an entry too.
            if (partners.size() < 2)
                return void(Warn(partners.empty() ? L"pConnector1为空" : L"pConnector2为空"));
            // A partner in a linked document has coordinates of its own, so both axes are brought
            // into the fitting's document before they are compared.
            const auto getAxis = [&](const IConnector& partner) { return ConnectorUtils::GetCoordinateIn(*fitting.GetDocument(), partner).GetZ(); };
            // The parallel test applies only when both ends are joined. Two axes along X leave the
            // elbow alone, one along X and one along Y update it, and with a free end it is
            // updated without any comparison.
            if (!partners[0] || !partners[1] || !Vector3dUtils::IsParallel(getAxis(*partners[0]), getAxis(*partners[1]), Constants::DOUBLE_EPS))
                InternalTavoElementUtils::UpdateFitting(&fitting, IsDriving);
        }

        // --- caps ---

        void ReportElementOfCap(const IMepFitting& fitting, Ids& ids)
        {
            const auto connectors = ConnectorUtils::GetAllConnectors(fitting.GetElement());
            if (connectors.size() > 1)
                return void(Warn(L"管帽的连接点数量不应大于1"));
            // The partner's element is reported whatever its type, because a cap may close a
            // fitting as well as a curve. ReportConnectedCurves would miss the fitting.
            if (const IConnector* const partner = ConnectorUtils::GetPartner(connectors.empty() ? nullptr : connectors[0], Joined::InDocument))
                ids.push_back(IElementTransformationComponent::GetTransformedRdId(partner->GetOwnerElement()->GetElementId()));
        }

        void SizeCap(IMepFitting& fitting)
        {
            const std::vector<IConnector*> connectors = GetConnectors(fitting);
            if (connectors.size() != 1)
                return void(Warn(L"管帽的连接点数量应该为1"));
            if (!connectors[0])
                return void(Warn(L"opConnectors[0]为空"));
            // A cap that has come loose keeps the size it has, as there is nothing to take a new
            // one from.
            if (connectors[0]->IsConnected())
                FittingBaseDriveParameterCalculator::ModifyConnectorSectionDataBindingParameter(connectors[0], false);
        }

        void PlaceCap(IMepFitting& fitting)
        {
            // Only the place is held back for an excluded cap; SizeCap has no such test and still
            // fits its size to the partner.
            if (!IsExcluded(fitting))
                InternalTavoElementUtils::TransformCap(&fitting);
        }

        // --- taps: connector 0 lies on the main curve, connector 1 joins the branch ---

        template <bool (*Update)(IMepFitting*, IConnector*, IConnector*)>
        void UpdateTap(IMepFitting& fitting)
        {
            const std::vector<IConnector*> partners = GetPartners(fitting);
            if (partners.size() < 2)
                return void(Warn(partners.empty() ? L"pMainTapFittingConnector为空" : L"pBranchTapFittingConnector为空"));
            // The main partner is required, since the tap lies on it. The branch may be free, and
            // then null is handed to Update. The table sets Update at compile time, once to the
            // function for the parameters and once to the one for the transform.
            if (partners[0])
                Update(&fitting, partners[0], partners[1]);
        }

        // --- traps, of two connectors, and vent pipes, of four ---

        constexpr const wchar_t* TooFewTrapConnectors = L"S型存水弯的连接点数量应该为2\nH型通气管的连接点数量应为4";

        void ReportElementsOfTrap(const IMepFitting& fitting, Ids& ids)
        {
            VisitConnectedElements(fitting, [&](const IElement& element) {
                // A cap reads the transform of the element it closes, see ReportElementOfCap. If
                // the trap read the cap's transform in turn, the two would depend on each other.
                if (FittingPartTypeUtils::IsTransitionOrCapFitting(Converter::ToMepFitting(&element)))
                    return;
                ReportTransformed(element, ids);
                const IElementPositionPoints* const pConnectedElementControlPt = element.GetElementPositionPoints();
                // The transform has been reported by now, so an element without control points
                // still counts as an input, with less detail.
                if (!pConnectedElementControlPt)
                    return void(Warn(L"pConnectedElementControlPt为空"));
                for (int i = 0; i < pConnectedElementControlPt->GetControlPointCount(); ++i)
                    ids.push_back(pConnectedElementControlPt->GetControlPointRdId(i));
            });
        }

        // Where two connectors are bound to one parameter, the greater pipe counts.
        void SizeTrap(IMepFitting& fitting)
        {
            const std::vector<IConnector*> connectors = GetConnectors(fitting);
            if (connectors.size() < 2)
                return void(Warn(TooFewTrapConnectors));
            // The map is sorted by radius, so the loop below writes from the smallest to the
            // greatest and the last write to a shared parameter stays. With radii 50 and 75 on one
            // parameter, 50 is written first and 75 replaces it. It has to be a multimap: a plain
            // map would drop the second of two connectors with equal radii, which may be bound to
            // a parameter of its own.
            std::multimap<double, IConnector*> connectorsByRadius;
            for (IConnector* const connector : connectors)
            {
                const IConnector* const pipeConnector = connector ? std::as_const(*connector).GetConnectedConnector() : nullptr;
                // Only curves give a size. A connector that is free or joined to another instance
                // is left out and not written below.
                if (!pipeConnector || !Converter::ToMepCurve(pipeConnector->GetOwnerElement()))
                    continue;
                const OwnerPtr<ISectionData> opSectionData = pipeConnector->GetSectionData();
                // The binding takes a radius, so a diameter of 100 becomes 50. Missing section
                // data gives 0 and so ends in the warning below instead of in a parameter.
                const double radius = opSectionData ? opSectionData->GetDiameter() * 0.5 : 0;
                if (MathUtils::IsGreaterThan(radius, 0, Constants::DOUBLE_EPS))
                    connectorsByRadius.emplace(radius, connector);
                else
                    Warn(opSectionData ? L"截面半径应大于0" : L"opSectionData为空");
            }
            for (const auto& [radius, connector] : connectorsByRadius)
                ConnectorUtils::ModifyConnectorRadiusBindingParameter(connector, radius);
        }

        void PlaceTrap(IMepFitting& fitting)
        {
            if (IsExcluded(fitting))
                return;
            const std::vector<IConnector*> partners = GetPartners(fitting);
            if (partners.size() < 2)
                return void(Warn(TooFewTrapConnectors));
            // A vent pipe with four connectors passes the test above without a warning but is not
            // moved here. A trap with one free end also stays where it is, since the transform
            // needs both partners.
            if (partners.size() == 2 && partners[0] && partners[1])
                InternalTavoElementUtils::TransformTrapByTwoConnectors(partners[0], partners[1], &fitting);
        }

        // --- transitions: what they depend on reaches their parameters through a datum of their own ---

        void ReportForTransition(const IMepFitting& fitting, Ids& ids)
        {
            // This id is the output of the s_TransitionLater calculator, so a change to anything
            // listed in ReportForTransitionLater arrives here one step later. The parameter rows
            // of transitions do not report the inputs of the base class, so an input left out of
            // these two functions is not followed by the parameters.
            ids.push_back(fitting.GetShouldUpdateDriveParameterLaterRdId());
            ids.push_back(fitting.GetElement()->GetElementPosition()->GetPositionRdId()); // mirrored, it goes aside to the other side
            VisitConnectedElements(fitting, [&](const IElement& element) {
                // Only instances are reported by their shape. Curves come in through the later
                // datum, by their section size, reference plane, control point and transform.
                if (const auto* const instance = ObjectCast<IInstance>(&element))
                    ids.push_back(instance->GetBaseGRepComponent()->GetGraphicsShapeRdId());
            });
        }

        void ReportForTransitionLater(const IMepFitting& fitting, Ids& ids)
        {
            const IElement* const element = fitting.GetElement();
            const IConnectorManager* const pConnectorManager = fitting.GetConnectorManager();
            if (!pConnectorManager)
                return void(Warn(L"pConnectorManager为空"));
            // The connection is an input in its own right: joining or parting two elements has to
            // be noticed even if neither of them moves.
            ids.push_back(pConnectorManager->GetConnectedRdId());
            ids.push_back(element->GetBasicInformation()->GetBasicInformationRdId());
            VisitConnectedElements(fitting, [&](const IElement& connected) {
                if (const IMepCurve* const curve = Converter::ToMepCurve(&connected))
                    ids.insert(ids.end(), {curve->GetSectionSizeRdId(), curve->GetReferencePlaneRdId()});
            });
            for (const IConnector* const partner : GetPartners(fitting)) // what it is joined to turns with the curve behind it
                if (partner && !ConnectorUtils::IsLinked(*partner) && Converter::ToMepCurve(partner->GetOwnerElement()))
                    if (const IElementPositionPoints* const points = partner->GetOwnerElement()->GetElementPositionPoints())
                        ids.push_back(points->GetControlPointRdId(1 - partner->GetConnectorId()));
            ReportConnectedCurves(fitting, ids); // a curve moved aside makes it eccentric
            if (const IMepInstanceBuildingStoreyData* const data = IMepInstanceBuildingStoreyData::Get(element))
                ids.push_back(data->GetBuildingStoreyIdRdId());
        }

        // --- unions ---

        void SizeUnion(IMepFitting& fitting)
        {
            const std::vector<IConnector*> connectors = GetConnectors(fitting);
            const std::vector<IConnector*> partners = GetPartners(fitting);
            // Both lists are built from the same connectors in the same order, so two partners
            // also mean that connectors[0] exists further down.
            if (partners.size() != 2)
                return void(Warn(L"活接头的连接点数量应该为2"));
            // With a free end there is no second size to compare, and the union keeps the one it
            // has.
            if (!partners[0] || !partners[1])
                return;
            const OwnerPtr<ISectionData> opSect0 = partners[0]->GetSectionData();
            if (!opSect0)
                return void(Warn(L"opSect0为空"));
            if (!FittingJoint::To(*partners[0]).HasSizeOf(FittingJoint::To(*partners[1])))
                return; // a transition takes its place
            // Both sides have the same size at this point, so the section of partner 0 is enough
            // and only connector 0 is written. A round section of diameter 100 is written as
            // radius 50, while a rectangular one of 200 by 100 is written as it is. Any other
            // section type leaves the parameters alone.
            if (opSect0->GetSectionType() == SectionType::Round)
                ConnectorUtils::ModifyConnectorRadiusBindingParameter(connectors[0], 0.5 * opSect0->GetDiameter());
            else if (opSect0->GetSectionType() == SectionType::Rectangular)
                ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(connectors[0], opSect0->GetWidth(), opSect0->GetHeight());
        }

        void PlaceUnion(IMepFitting& fitting)
        {
            if (IsExcluded(fitting))
                return;
            const std::vector<IConnector*> partners = GetPartners(fitting);
            if (partners.size() != 2)
                return void(Warn(L"活接头的连接点数量应该为2"));
            // A union lies between two connectors just as a transition does and shares its
            // transform. Unlike SizeUnion, this does not compare the sizes of the two sides, so a
            // union may be moved without having been resized.
            if (partners[0] && partners[1])
                InternalTavoElementUtils::TransformTransitionByTwoConnectors(partners[0], partners[1], &fitting);
        }

        // --- cable trays ---

        void SizeCableTrayTransition(IMepFitting& fitting)
        {
            UpdateParameters(fitting);
            // The fixed length is written after the general update, so 100 is what remains even if
            // the update has set the same parameter. In the opposite order the update could
            // overwrite it.
            InternalTavoElementUtils::ModifyFittingParameters(&fitting, {{L"桥架长度", 100.0}});
        }

        // Wraps a placing function at compile time, so that the result is still a plain function
        // pointer and fits into a table row. Only rows for the place use it; the parameters of an
        // excluded fitting are still updated.
        template <void (*Place)(IMepFitting&)>
        void PlaceUnlessExcluded(IMepFitting& fitting)
        {
            if (!IsExcluded(fitting))
                Place(fitting);
        }

        bool IsOutsideElbow(FittingPartType partType)
        {
            return partType == FittingPartType::ChannelVerticalOutsideElbow || partType == FittingPartType::LadderVerticalOutsideElbow;
        }

        bool IsCableTrayTee(FittingPartType partType)
        {
            // The explicit test keeps a wye out of the tee row whatever IsTeeFitting says about
            // it.
            return partType != FittingPartType::Wye && FittingPartTypeUtils::IsTeeFitting(partType); // wyes join ducts
        }

        // --- the calculators of each shape ---

        struct CalculatorKind
        {
            // The members are plain pointers so that the tables can be constexpr. The names are
            // string literals and live as long as the program.
            const wchar_t* Name;
            // False where the Report function names the full set of inputs, as for transitions.
            // Otherwise the inputs of the base class come first and those of Report are added to
            // them.
            bool IsBaseReported;
            void (*Report)(const IMepFitting& fitting, Ids& ids); // what it reads besides; may be null
            // Without this function a calculator has inputs and an output but does no work, which
            // is what s_TransitionLater needs.
            void (*Execute)(IMepFitting& fitting);                // likewise
        };

        // One class serves all the shapes. Base is the calculator either for driving parameters or
        // for the transform and contributes its own inputs, while the kind contributes whatever
        // differs from shape to shape.
        template <class Base>
        class FittingCalculator final : public Base
        {
        public:
            FittingCalculator(const CalculatorKind& kind, IDocument* document, const RegenDataId& output) : Base(document, output), m_Kind(kind) {}
            // The element is looked up by the owner id of the output at each call. The calculator
            // holds no pointer to it that a deletion could leave dangling.
            IElement* GetTarget() const override { return this->GetDocument()->GetElement(this->GetRegenDataId().OwnerElementId); }
            std::wstring GetCalculatorName() const override { return m_Kind.Name; }
            void ReportInputDataIds(Ids* ids) const override
            {
                if (m_Kind.IsBaseReported)
                    Base::ReportInputDataIds(ids);
                // The fitting is looked up only if there is a function to call, so a row without
                // Report gives no warning about a missing element.
                if (const IMepFitting* const fitting = m_Kind.Report ? FindFitting() : nullptr)
                    m_Kind.Report(*fitting, *ids);
            }
            void Execute() override
            {
                // A level may have been found to have moved since, whose neighbours are to follow first.
                IMepFitting* const fitting = m_Kind.Execute ? FindFitting() : nullptr;
                // A fitting has been found by the time GetTarget is dereferenced, so the order of
                // the two conditions matters. If PostponeIfClosed returns true, nothing is written
                // in this run.
                if (fitting && !NeighbourUpdater::Get(this->GetDocument())->PostponeIfClosed(*GetTarget()))
                    m_Kind.Execute(*fitting);
            }

        private:
            IMepFitting* FindFitting() const
            {
                IElement* const pElement = GetTarget();
                if (!pElement)
                    return Warn(L"pElement为空");
                IMepFitting* const pMepFitting = Converter::ToMepFitting(pElement);
                // The cast gives both arms of the conditional one type. Callers see a plain null
                // after either warning and have to test for it.
                return pMepFitting ? pMepFitting : static_cast<IMepFitting*>(Warn(L"pMepFitting为空"));
            }

            // This is a reference, not a copy, so the kind must outlive the calculator. The rows
            // of the static tables do; a kind built on the stack would not.
            const CalculatorKind& m_Kind;
        };

        struct Shape
        {
            FittingPartType PartType;
            CalculatorKind Parameters;
            CalculatorKind Place;
        };
        // Each part type has one row: first the kind that writes the parameters, then the one that
        // writes the transform. The kinds for the place have no Report function and rely on the
        // inputs of the base class. A row alone is not enough for a new shape, as the caller has
        // to name the part type as well.
        constexpr Shape s_Shapes[] = {
            {FittingPartType::Elbow,
             {L"ElbowFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateElbow<true>},
             {L"ElbowFittingTransformMatrixCalculator", true, nullptr, UpdateElbow<false>}},
            {FittingPartType::Transition,
             {L"TransitionFittingDriveParameterCalculator", false, ReportForTransition, UpdateParameters},
             {L"TransitionFittingTransformMatrixCalculator", true, nullptr, UpdatePlace}},
            {FittingPartType::Tee,
             {L"TeeFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateParameters},
             {L"TeeFittingTransformMatrixCalculator", true, nullptr, UpdatePlace}},
            {FittingPartType::Wye,
             {L"DuctWyeFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateParameters},
             {L"DuctWyeFittingTransformMatrixCalculator", true, nullptr, UpdatePlace}},
            {FittingPartType::Tap,
             {L"TapFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateTap<InternalTavoElementUtils::UpdateTapFittingParameters>},
             {L"TapFittingTransformMatrixCalculator", true, nullptr, UpdateTap<InternalTavoElementUtils::TransformTapByTwoConnectors>}},
            {FittingPartType::Cross,
             {L"CrossFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateParameters},
             {L"CrossFittingTransformMatrixCalculator", true, nullptr, UpdatePlace}},
            {FittingPartType::Cap,
             {L"CapFittingDriveParameterCalculator", true, ReportElementOfCap, SizeCap},
             {L"CapFittingTransformMatrixCalculator", true, nullptr, PlaceCap}},
            {FittingPartType::Trap,
             {L"PipeTrapDriveParameterCalculator", true, ReportElementsOfTrap, SizeTrap},
             {L"PipeTrapTransformMatrixCalculator", true, nullptr, PlaceTrap}},
            {FittingPartType::Union,
             {L"UnionFittingDriveParameterCalculator", true, nullptr, SizeUnion},
             {L"UnionFittingTransformMatrixCalculator", true, nullptr, PlaceUnion}},
        };

        struct ShapeOfCableTrays
        {
            bool (*IsOf)(FittingPartType partType); // the first row that is counts
            CalculatorKind Parameters;
            CalculatorKind Place;
        };
        // Predicates stand in for part types here because several types can share a shape. The
        // rows are tried from the top, so a narrow predicate must come before a wider one. A
        // ChannelVerticalOutsideElbow stops at the first row and is not placed while excluded; an
        // elbow that only the second row accepts is placed without that test.
        constexpr ShapeOfCableTrays s_CableTrayShapes[] = {
            {IsOutsideElbow,
             {L"CableTrayElbowFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateElbow<true>},
             {L"CableTrayElbowFittingTransformMatrixCalculator", true, nullptr, PlaceUnlessExcluded<UpdateElbow<false>>}},
            {FittingPartTypeUtils::IsElbowFitting,
             {L"ElbowFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateElbow<true>},
             {L"ElbowFittingTransformMatrixCalculator", true, nullptr, UpdateElbow<false>}},
            {IsCableTrayTee,
             {L"CableTrayTeeFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateParameters},
             {L"CableTrayTeeFittingTransformMatrixCalculator", true, nullptr, PlaceUnlessExcluded<UpdatePlace>}},
            {FittingPartTypeUtils::IsCrossFitting,
             {L"CableTrayCrossFittingDriveParameterCalculator", true, ReportConnectedCurves, UpdateParameters},
             {L"CableTrayCrossFittingTransformMatrixCalculator", true, nullptr, PlaceUnlessExcluded<UpdatePlace>}},
            {FittingPartTypeUtils::IsTransitionFitting,
             {L"CableTrayTransitionFittingDriveParameterCalculator", false, ReportForTransition, SizeCableTrayTransition},
             {L"CableTrayTransitionFittingTransformMatrixCalculator", true, nullptr, UpdatePlace}},
            {FittingPartTypeUtils::IsUnionFitting,
             {L"CableTrayUnionFittingDriveParameterCalculator", true, nullptr, SizeUnion},
             {L"CableTrayUnionFittingTransformMatrixCalculator", true, nullptr, PlaceUnion}},
        };
        // It exists for its inputs: when one of them changes, its output passes the change on to
        // the parameter calculator, which reports that output as an input.
        constexpr CalculatorKind s_TransitionLater{L"TransitionFittingShouldUpdateDriveParameterLaterCalculator", false, ReportForTransitionLater, nullptr};

        // Decides whether a fitting gets calculators at all. It must be connected, the network
        // updater must want its calculators open, and the controller must not be in a mode that
        // turns them off. A missing document or service counts as a no, with a warning.
        bool IsFollowing(IElement& element)
        {
            if (!ConnectorUtils::HasConnectedConnector(&element))
                return false;
            const IDocument* const pDoc = element.GetDocument();
            if (!pDoc)
                return Warn(L"pDoc为空");
            IMepNetworkUpdater* const pMepNetworkUpdater = IMepNetworkUpdater::Get(pDoc);
            if (!pMepNetworkUpdater)
                return Warn(L"pMepNetworkUpdater为空");
            if (!pMepNetworkUpdater->IsCalculatorNeedOpen(&element))
                return false;
            const IMepCalculatorController* const pCalcController = IMepCalculatorController::Get(pDoc);
            if (!pCalcController)
                return Warn(L"pCalcController is null");
            // Mode 2, for example, lets the calculators through, while 1 and 3 do not.
            return pCalcController->GetMode() != 1 && pCalcController->GetMode() != 3; // those of fittings are off
        }

        void AddCalculators(const IMepFitting& fitting, const CalculatorKind& parameters, const CalculatorKind& place, ICalculatorCollection& calculators)
        {
            // The owner element is dereferenced without a test, so callers must have made sure
            // that it is not null; both overloads of AddFittingCalculators do so first.
            auto& element = const_cast<IElement&>(*fitting.GetOwnerElement());
            if (!IsFollowing(element))
                return;
            IDocument* const document = element.GetDocument();
            const auto addDriving = [&](const CalculatorKind& kind, const RegenDataId& output) {
                calculators.AddCalculator(std::make_unique<FittingCalculator<FittingBaseDriveParameterCalculator>>(kind, document, output), true);
            };
            // The test goes by the fitting and not by the table, so transitions between cable
            // trays get this calculator too. Without it, the id that ReportForTransition lists
            // would have no calculator from here to produce it.
            if (FittingPartTypeUtils::IsTransitionFitting(&fitting))
                addDriving(s_TransitionLater, fitting.GetShouldUpdateDriveParameterLaterRdId());
            // The output id decides what a calculator is responsible for: the driven parameters
            // here, the transform of the same element below.
            addDriving(parameters, element.GetElementParameters()->GetDrivenParametersRdId());
            calculators.AddCalculator(std::make_unique<FittingCalculator<FittingBaseTransformMatrixCalculator>>(
                                          place, document, IElementTransformationComponent::GetTransformedRdId(element.GetElementId())),
                                      true);
        }
    } // namespace

    void AddFittingCalculators(const IMepFitting& fitting, std::initializer_list<FittingPartType> shapes, ICalculatorCollection* calculators)
    {
        if (!fitting.GetOwnerElement())
            return void(Warn(L"pOwnerElement为空"));
        const FittingPartType partType = fitting.GetFittingPartType();
        const auto* const shape = std::ranges::find(s_Shapes, partType, &Shape::PartType);
        // The part type must have a row and also be in the caller's list. Given Elbow and Tee, a
        // Cross has its row but is not in the list, so nothing is added and no warning is given.
        if (shape != std::end(s_Shapes) && std::ranges::find(shapes, partType) != shapes.end())
            AddCalculators(fitting, shape->Parameters, shape->Place, *calculators);
    }

    void AddFittingCalculators(const IMepFitting& fitting, AllCableTrayShapes, ICalculatorCollection* calculators)
    {
        if (!fitting.GetOwnerElement())
            return void(Warn(L"pOwnerElement为空"));
        const FittingPartType partType = fitting.GetFittingPartType();
        // The first row whose predicate accepts the part type is taken. A type that no row accepts
        // gets no calculators, without a warning.
        const auto* const shape = std::ranges::find_if(s_CableTrayShapes, [&](const ShapeOfCableTrays& each) { return each.IsOf(partType); });
        if (shape != std::end(s_CableTrayShapes))
            AddCalculators(fitting, shape->Parameters, shape->Place, *calculators);
    }
} // namespace tavo
