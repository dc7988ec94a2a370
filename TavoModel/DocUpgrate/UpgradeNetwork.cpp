// The network of documents of earlier versions: elbows, tees and crosses meet their pipes without needless transitions, refrigerant
// pipes have their two lines, wire sizes are in order, and all is drawn as today.
#include "TavoModel/Connector/Connector.h"
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModel/Pipe/Pipe.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IElementModelShape.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Categories = TavoCategoryUniIdentities;
        using Converter = TavoAndZundElementConverter;

        std::vector<IElement*> GetElements(const IDocument& document, std::initializer_list<UniIdentity> categories)
        {
            // The result is a list of its own, in the order of the given categories, so callers
            // may change the document while they walk through it. Families, types and proxies are
            // not in it.
            std::vector<IElement*> elements;
            for (const UniIdentity& category : categories)
                std::ranges::copy(TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(&document, category),
                                  std::back_inserter(elements));
            return elements;
        }

        // Only the graphics: all else is regenerated as far as it depends on them.
        void Redraw(const IDocument& document, std::initializer_list<UniIdentity> categories)
        {
            for (IElement* const element : GetElements(document, categories))
            {
                IMepCurve* const curve = Converter::ToMepCurve(element);
                auto* const kind = dynamic_cast<MepCurveKind*>(curve);
                // Covers two cases: the element is no curve, as the cast of a null pointer gives
                // null, or it is a curve without this drawing interface. Past this line the curve
                // is not null either.
                if (!kind)
                    continue;
                Connector::UpdateMepCurveSimplifyStatus(*curve); // not known before: free and joined curves of equal sizes shared a shape
                // Has to come after the status update, so that the graphics are built from the
                // status that was just determined.
                kind->RegenGRep();
            }
        }

        void RedrawCurves(const IDocument& document)
        {
            Redraw(document, {Categories::BICU_PIPE_CURVE, Categories::BICU_HVAC_DUCT, Categories::BICU_CABLETRAY_CURVE, Categories::BICU_CONDUIT_CURVE});
        }

        bool IsRefrigerantPipe(const Pipe& pipe)
        {
            // A pipe without a system is an ordinary case and gets no warning. Only a system id
            // that leads to no system, or to one without a type, is reported; such a pipe doesn't
            // count as refrigerant.
            if (!pipe.GetMepSystemId().IsValid())
                return false;
            const IPipingSystem* const pPipeSystem = MepSystemUtils::GetPipingSystem(pipe.GetDocument(), pipe.GetMepSystemId());
            const IPipingSystemType* const pPipeSystemType = pPipeSystem ? pPipeSystem->GetSystemType() : nullptr;
            if (!pPipeSystemType)
                return Warn(pPipeSystem ? L"pPipeSystemType为空" : L"pPipeSystem为空");
            return pPipeSystemType->GetSystemClassification() == MEPSystemClassification::Refrigerant;
        }

        // Its diameter stays, also one that the segment lacks. As a refrigerant pipe it would get the next size instead.
        void SetLinesToHalfDiameter(Pipe& pipe)
        {
            // Read before the lines are set, because setting them can change the pipe's diameter.
            // A pipe of 20 gets two lines of 10; if it then still measures 20, nothing more is
            // done.
            const double diameter = pipe.GetDiameter();
            pipe.SetTrachealPipeDiameter(diameter / 2);
            pipe.SetFluidPipeDiameter(diameter / 2);
            if (pipe.GetDiameter() == diameter)
                return;
            const ElementId systemId = pipe.GetMepSystemId();
            // The pipe leaves its system while the diameter is set, so that it is treated as an
            // ordinary pipe, and returns to it afterwards. The three calls must stay in this
            // order, and the id must be saved before the first, which clears it.
            pipe.SetMepSystemId({});
            pipe.SetDiameter(diameter);
            pipe.SetMepSystemId(systemId);
        }

        std::vector<IMepFitting*> GetBendsAndBranches(const IDocument& document)
        {
            // Gathered in full before the first transition is deleted. Only pipe and duct fittings
            // are considered, not those of conduits and cable trays.
            std::vector<IMepFitting*> fittings;
            for (IElement* const element : GetElements(document, {Categories::BICU_PIPE_FITTING, Categories::BICU_HVAC_DUCT_FITTING}))
                if (IMepFitting* const fitting = Converter::ToMepFitting(element);
                    FittingPartTypeUtils::IsElbowFitting(fitting) || FittingPartTypeUtils::IsTeeOrCrossFitting(fitting))
                    fittings.push_back(fitting);
            return fittings;
        }

        // What it joins isn't in line.
        bool IsEccentric(const IMepFitting& transition)
        {
            const std::vector<const IConnector*> ends = ConnectorUtils::GetAllConnectors(transition.GetOwnerElement());
            // A transition that hasn't exactly two ends can't be measured and counts as in line;
            // ReplaceByConnection checks the ends again and leaves such a one in place.
            if (ends.size() != 2 || !ends[0] || !ends[1])
                return false;
            const Coordinate3d start = ends[0]->GetCoordinate();
            // The length of the cross product with the unit direction is the distance of the
            // second end from the first end's axis. With an offset of (100, 0, 5) and the
            // direction (1, 0, 0) the product is (0, 5, 0), so the ends are 5 out of line; with
            // (100, 0, 0) it is zero. Whether the axis points in or out makes no difference.
            return (ends[1]->GetCoordinate().GetOrigin() - start.GetOrigin()).Cross(start.GetZ()).GetLength() > TavoConstants::TavoLengthTolerance;
        }

        bool IsEndOfCurve(const IConnector* connector)
        {
            // The null test comes first, as a partner may be absent. Side connectors of a curve
            // fail the type test, and ends of fittings or devices fail the conversion to a curve.
            return connector && !ConnectorUtils::IsLinked(*connector) && connector->GetConnectorType() == ConnectorType::End &&
                   Converter::ToMepCurve(connector->GetOwnerElement());
        }

        // Only the end of a curve can reach for what lies beyond the transition. Between two fittings or devices, or at a curve's side, it stays.
        bool CanBeBridged(const IMepFitting& transition)
        {
            // One such end among the partners is enough; a transition without partners can't be
            // bridged.
            return std::ranges::any_of(ConnectorUtils::GetPartners(transition), IsEndOfCurve);
        }

        // Those at the fitting's first two connectors; none unless both are there and can go, what they join is in line, and all of the fitting's
        // connectors lead somewhere. With one of them left, the fitting would turn or move.
        std::vector<IMepFitting*> GetSuperfluousTransitions(IMepFitting& fitting)
        {
            // Looks past transitions to what lies behind them. A tee with one open outlet
            // therefore keeps both of its transitions, even if the other two sides could do
            // without.
            for (IConnector* const connector : ConnectorUtils::GetAllConnectors(fitting.GetOwnerElement()))
                if (!connector || !ConnectorUtils::GetConnectedConnectorSkipTransition(connector))
                    return {};
            std::vector<IMepFitting*> transitions;
            // Only these two connectors can lose a transition; the branches of a tee or cross are
            // checked above but keep theirs. It is both or neither: if the second fails, the
            // first, though already in the list, is given up as well.
            for (const int32_t id : {0, 1})
            {
                IConnector* const connector = fitting.GetConnectorManager()->GetConnectorById(id);
                IMepFitting* const neighbour = connector ? Converter::ToMepFitting(connector->GetConnectedElement()) : nullptr;
                // The kind is tested first, so that only a transition is measured and asked for
                // its partners.
                if (!FittingPartTypeUtils::IsTransitionFitting(neighbour) || IsEccentric(*neighbour) || !CanBeBridged(*neighbour))
                    return {};
                transitions.push_back(neighbour);
            }
            return transitions;
        }

        void ReplaceByConnection(IMepFitting& transition)
        {
            const std::vector<IConnector*> own = ConnectorUtils::GetAllConnectors(transition.GetOwnerElement());
            if (own.size() != 2 || !own[0] || !own[1])
                return void(Warn(L"opConnectors.size()!=2"));
            // The partners must be fetched before the deletion, since the transition's own
            // connectors go with it. They belong to the neighbours and remain. A transition with
            // an open side joins nothing and is kept.
            IConnector* const first = own[0]->GetConnectedConnector();
            IConnector* const second = own[1]->GetConnectedConnector();
            if (!first || !second)
                return;
            // First delete, then connect, so that both partners are free for each other. If the
            // deletion fails, no connection is tried; the warning is the same for both failures.
            if (!transition.GetDocument()->DeleteElement(transition.GetElementId()) || !first->ConnectTo(second))
                Warn(L"删除变径后连接失败");
        }
    } // namespace

    void DocUpgradeRefrigerantPipe(IDocument& document)
    {
        for (IElement* const element : GetElements(document, {Categories::BICU_PIPE_CURVE}))
            if (auto* const pipe = ObjectCast<Pipe>(Converter::ToPipe(element)); pipe && IsRefrigerantPipe(*pipe))
                SetLinesToHalfDiameter(*pipe);
    }

    void DocUpgradeSuperfluousTransitionFitting(IDocument& document)
    {
        // The transitions are looked up anew for each fitting, when its turn comes. What an
        // earlier fitting has removed is thus no longer found, and no list made beforehand can
        // point to a deleted element.
        for (IMepFitting* const fitting : GetBendsAndBranches(document))
            for (IMepFitting* const transition : GetSuperfluousTransitions(*fitting))
                ReplaceByConnection(*transition);
    }

    void DocUpgradeWireTypes(IDocument& document)
    {
        // Types without any sizes are left alone, without a warning.
        for (IType* const type : TavoDocumentUtils::GetTypesByCategory(&document, Categories::BICU_ELECTRICAL_WIRE))
            if (IWireType* const wireType = Converter::ToWireType(type); wireType && !wireType->GetWireSpecs().empty())
                wireType->SortWireSpecs();
    }

    void DocUpgradeCoilPipeGRep(IDocument& document)
    {
        // Coil pipes aren't among the categories of RedrawCurves, so they need this step of their
        // own.
        Redraw(document, {Categories::BICU_COILPIPE_CURVE});
    }

    void DocUpgradeGRepForMiddleLineTag(IDocument& document)
    {
        RedrawCurves(document);
    }

    void DocUpgradeSimplifyBodyFace(IDocument& document)
    {
        // The same redraw as in DocUpgradeGRepForMiddleLineTag; a document that goes through both
        // steps has its curves redrawn in each.
        RedrawCurves(document);
    }

    void UpdateWireRendering(IDocument& document)
    {
        for (IElement* const wire : GetElements(document, {Categories::BICU_ELECTRICAL_WIRE}))
        {
            // The layer is changed on a copy of the stored shape, which then takes the place of
            // the old one. The wire is not regenerated, so its geometry stays as it was saved.
            IElementModelShape* const pElementModelShape = wire->GetElementModelShape();
            OwnerPtr<IGraphicsElementShape> shape = pElementModelShape ? pElementModelShape->CloneGraphicsElementShape() : nullptr;
            if (!shape)
            {
                Warn(pElementModelShape ? L"opGraphicsElementShpae为空" : L"pElementModelShape为空");
                // One wire without a shape doesn't stop the others.
                continue;
            }
            shape->SetRenderLayer(GraphicsRenderLayer::Symbol);
            // Hands over ownership; the local pointer is empty afterwards.
            pElementModelShape->SetGraphicsElementShape(std::move(shape));
        }
    }
} // namespace tavo
