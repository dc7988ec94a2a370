/*
 * Works out how a view draws instances: the matrix that zooms a symbol against the view's scale,
 * the shift of mounted devices, the text heights, and whether an element shows at all. Ordinary
 * instances are scaled about their own origin. A transition has to stay joined to its neighbours,
 * so its matrix comes from a walk along the instances connected to it, or from a centre shared by
 * its whole row. The walk remembers the transitions it has passed, and the public methods start a
 * new one for each call.
 */
#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"

#include <set>

#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFamilyUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "TavoModelInterface/TavoModelViewUtils.h"
#include "ZundGraphics/GraphicsRichText.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/Family.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;
        constexpr double ReferenceScale = 0.01; // families draw their symbols for 1:100

        // Missing elements or parameter sets are warned about, while an absent or invalid
        // parameter comes back quietly as null. Callers therefore test the pointer before they
        // read a value, and they own what they get.
        OwnerPtr<IParameter> FindParameter(const IElement* element, const IParameterDefinition* definition)
        {
            if (!element)
                return Warn(L"pInstance为空");
            const IElementParameters* const pElementParam = element->GetElementParameters();
            if (!pElementParam)
                return Warn(L"pElementParam为空");
            OwnerPtr<IParameter> parameter = pElementParam->GetParameterByUid(definition->GetUid());
            return IParameter::IsValidParameter(parameter) ? std::move(parameter) : nullptr;
        }

        // The zoom of the element times 0.01 over the view's scale. At 1:50 the scale is 0.02 and
        // the factor 0.5; at 1:200 it is 0.005 and the factor 2, or 3 for an element with a zoom
        // of 1.5. Without a view, or with a scale of zero or less, the size is left as it is.
        double GetScaleFactor(const ElementInformation& information)
        {
            if (!information.View)
                return Warn(L"pModelView为空"), 1.0;
            const double viewScale = information.View->GetViewScale();
            return viewScale > 0 ? information.GetElementZoomScale() * ReferenceScale / viewScale : 1.0;
        }

        // The centre is the one point that stays put, so callers choose it where the symbol must
        // remain attached.
        Matrix4d GetScaleMatrix(const ElementInformation& information, const Vector3d& centre)
        {
            return Matrix4d::MakeScale(centre, GetScaleFactor(information));
        }

        // Beside ducts and cable trays, which are drawn at their true size, fittings are zoomed in coarse views only.
        bool CanZoomDuctOrCableTray(const ElementInformation& information)
        {
            const IConnectorManager* const pConnectorManager = information.GetConnectorManager();
            if (!pConnectorManager)
                return Warn(L"pConnectorManager为空");
            // The first partner that is a duct or a cable tray settles the answer by the view's
            // detail level. Free connectors and partners of other domains are passed over, and if
            // no such partner turns up, zooming is allowed.
            for (const auto& owned : pConnectorManager->GetConnectors())
            {
                const IConnector* const connector = owned.get();
                const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr;
                if (partner && (partner->GetConnectorDomain() == ConnectorDomain::Duct || partner->GetConnectorDomain() == ConnectorDomain::CableTray))
                    return information.View && information.View->GetDetailLevel() == CoarseDetail;
            }
            return true;
        }

        // Goes from the instance to its type and on to the family, and gives up with a warning
        // where a link is missing.
        std::wstring GetFamilyName(const IElement* element)
        {
            const IElementBasicInformation* const information = element ? element->GetBasicInformation() : nullptr;
            const IInstanceType* const type = information ? ObjectCast<IInstanceType>(static_cast<const IElement*>(information->GetTypeElement())) : nullptr;
            const IFamily* const pFamily = type ? type->GetFamily() : nullptr;
            if (!pFamily || !pFamily->GetBasicInformation())
                return Warn(L"pFamily为空");
            return pFamily->GetBasicInformation()->GetName();
        }

        // Transitions that follow on each other between two curves are scaled about one point: the start of the first that was made.
        Vector3d GetCentreOfRow(const IElement& transition)
        {
            // Sorted by element id, so that the first entry is the same whichever transition of
            // the row the search began with. If 9, 12 and 15 are joined, all three are scaled
            // about connector 0 of 9 and stay together.
            std::map<ElementId, const IConnectorManager*> row;
            std::vector<const IElement*> waiting{&transition};
            while (!waiting.empty())
            {
                const IElement& element = *waiting.back();
                waiting.pop_back();
                const IMepFitting* const fitting = Converter::ToMepFitting(&element);
                // Other elements end the row here. An element already in the map is dropped too,
                // which is what lets the search finish, since neighbours keep pointing back at
                // each other.
                if (!FittingPartTypeUtils::IsTransitionFitting(fitting) || !row.emplace(element.GetElementId(), fitting->GetConnectorManager()).second)
                    continue;
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
                    if (const IElement* const neighbour = connector->GetConnectedElement())
                        waiting.push_back(neighbour);
            }
            // The row holds at least the transition asked about, provided it is one;
            // GetTransitionMatrix checks that before it calls.
            return row.begin()->second->GetConnectorById(0)->GetCoordinate().GetOrigin();
        }

        // A walk from transition to transition: none is visited twice, so that it neither turns back nor runs in a ring.
        class TransitionWalk
        {
        public:
            // Gives the matrix of the instance that owns the connector. It calls itself to pass
            // over a reversed transition and GetTransitionMatrix for one drawn the right way
            // round, which may come back here for the next neighbour.
            Matrix4d GetInstanceMatrix(const std::wstring& viewKey, Vector3d& point, const ConnectorInformation& information, const Matrix4d& base)
            {
                const ElementInformation element = information.GetElementInformation();
                const IMepFitting* const fitting = element.GetMepFitting();
                // Devices that do not ask for the view's scale keep their size, so what is joined
                // to them need not move. Other instances that are no fittings are zoomed about
                // their origin.
                if (!fitting)
                    return element.GetMepDevice() && !element.IsUseViewScaleParameter()
                               ? Matrix4d()
                               : InstanceViewSpecificShapeUtils::GetZoomMatrixByViewScale(element, base);
                if (InstanceViewSpecificShapeUtils::IsUnzoomableFitting(element))
                    return {};
                if (!FittingPartTypeUtils::IsTransitionFitting(fitting))
                    return InstanceViewSpecificShapeUtils::GetZoomMatrixByViewScale(element, base);
                std::array<Vector3d, 4> points;
                if (!InstanceViewSpecificShapeUtils::IsTransitionInverseIn2D(viewKey, fitting, points))
                {
                    // Entries 2 and 3 are the drawn positions at connectors 0 and 1, so connector
                    // 0 takes points[2]. The caller's point changes on this path and otherwise
                    // keeps its value.
                    point = points[information.Connector->GetConnectorId() == 0 ? 2 : 3];
                    return GetTransitionMatrix(information);
                }
                // A reversed transition is passed over: the matrix is that of the instance beyond
                // its other end. It is marked first, so the walk cannot come back through it. If
                // there is no instance to go on to, the default matrix is returned.
                m_Visited.insert(element.Element);
                const ConnectorInformation next = GetOtherEnd(*fitting, information).GetConnectedConnectorInformation();
                return CanGoTo(next) ? GetInstanceMatrix(viewKey, point, next, base) : Matrix4d();
            }

            // The end handed in is tried before the opposite one, and the first unvisited instance
            // found decides the matrix. When both ends lead to curves, to nothing or to visited
            // elements, the whole row's common centre is used.
            Matrix4d GetTransitionMatrix(const ConnectorInformation& information)
            {
                const ElementInformation element = information.GetElementInformation();
                const IMepFitting* const fitting = element.GetMepFitting();
                if (!fitting)
                    return Warn(L"pElement为空");
                if (!FittingPartTypeUtils::IsTransitionFitting(fitting))
                    return Warn(L"变径才调用此函数");
                const ConnectorInformation other = GetOtherEnd(*fitting, information);
                if (!other.Connector)
                    return Warn(L"pOtherConnector为空");
                // Must happen before a neighbour is asked, because that neighbour may be a
                // transition which would otherwise ask this one again without end.
                m_Visited.insert(element.Element);
                for (const ConnectorInformation& end : {information, other})
                    if (const ConnectorInformation next = end.GetConnectedConnectorInformation(); CanGoTo(next))
                        return GetMatrixOfJoint(end, next);
                return GetScaleMatrix(element, GetCentreOfRow(*element.Element));
            }

        private:
            static ConnectorInformation GetOtherEnd(const IMepFitting& fitting, const ConnectorInformation& information)
            {
                // Transitions are taken to have connectors 0 and 1. The result may hold a null
                // connector, which the callers check or pass on to methods that accept it.
                return {ConnectorUtils::GetConnector(fitting, information.Connector->GetConnectorId() == 0 ? 1 : 0), information.View};
            }

            // Curves and free ends stop the walk, as does a transition it has already passed.
            bool CanGoTo(const ConnectorInformation& next) const
            {
                const ElementInformation element = next.GetElementInformation();
                return element.IsMepInstance() && !m_Visited.contains(element.Element);
            }

            // The transition goes along with the instance at this end, and is scaled where they meet.
            Matrix4d GetMatrixOfJoint(const ConnectorInformation& end, const ConnectorInformation& next)
            {
                const Vector3d point = end.Connector->GetCoordinate().GetOrigin();
                // A scratch value that GetInstanceMatrix may overwrite; the joint is worked out
                // from the undrawn point below.
                Vector3d drawn = point;
                const Matrix4d ofInstance = GetInstanceMatrix(ConnectorUtils::GetModelViewUserDataIdInFamily(end.View), drawn, next, Matrix4d());
                const Vector3d meeting = Vector3dUtils::TransformPoint(point, ofInstance);
                // Shifted first, then scaled about the meeting point. If the neighbour's matrix
                // takes a joint from x = 10 to 20 and the factor is 2, a point of the transition
                // at 11 goes to 21 and then to 22, while the joint stays at 20.
                return Matrix4d::MakeTranslate(meeting - point) * GetScaleMatrix(end.GetElementInformation(), meeting);
            }

            std::set<const IElement*> m_Visited;
        };

        // Whether the device stands back against what it is mounted on by its family's depth, and to which side.
        double GetInstallSide(const IMepDevice& device, const IElement& element)
        {
            // The result is a factor for the depth: 1 along the device's Y axis, -1 against it and
            // 0 for no shift, which is also the answer without an installation method.
            const OwnerPtr<IParameter> method = FindParameter(device.GetInstance(), GetParamDef_InstallationMethodParameter());
            if (!method)
                return 0;
            const UniIdentity category = device.GetCategoryUid();
            using Categories = TavoCategoryUniIdentities;
            const bool isPremises = category == Categories::BICU_ELECTRICAL_PREMISES_DISTRIBUTION_SYSTEM;
            const bool isSecurity = category == Categories::BICU_ELECTRICAL_SECURITY_SYSTEM;
            const bool isTelevision = category == Categories::BICU_ELECTRICAL_CABLE_TELEVISION_SYSTEM;
            int kind = 0;
            // For these three categories the category alone does not settle the side, so the kind
            // is read from the type element, not from the instance.
            if (isPremises || isSecurity || isTelevision)
            {
                const OwnerPtr<IParameter> opDeviceTypeParameter =
                    FindParameter(element.GetBasicInformation()->GetTypeElement(), isPremises   ? GetParamDef_PremisesDistributionDeviceTypeParameter()
                                                                                   : isSecurity ? GetParamDef_SecurityEquipmentTypeParameter()
                                                                                                : GetParamDef_CableTvEquipmentTypeParameter());
                if (!opDeviceTypeParameter)
                    return Warn(L"opDeviceTypeParameter为空");
                kind = opDeviceTypeParameter->GetValueAsInt();
            }
            const bool isReversed = category == Categories::BICU_ELECTRICAL_DISTRIBUTION_BOARD ||
                                    category == Categories::BICU_ELECTRICAL_EQUIPOTENTIAL_BONDING || category == Categories::BICU_ELECTRICAL_FIRE_ALARM_BOARD ||
                                    (isPremises && kind != 1 && kind != 2) || (isSecurity && kind == 5) || (isTelevision && (kind == 1 || kind == 3));
            const bool isFirstMethod = method->GetValueAsInt() == 1;
            // With method 1 a reversed device stays and others go by -1. With another method a
            // reversed device goes by 1 and others stay.
            return isReversed == isFirstMethod ? 0 : isReversed ? 1 : -1;
        }
    } // namespace

    const IMepDevice* ElementInformation::GetMepDevice() const
    {
        return Converter::ToMepDevice(Element);
    }

    const IMepFitting* ElementInformation::GetMepFitting() const
    {
        return Converter::ToMepFitting(Element);
    }

    const IConnectorManager* ElementInformation::GetConnectorManager() const
    {
        return ConnectorUtils::GetConnectorManager(Element);
    }

    bool ElementInformation::IsMepInstance() const
    {
        return Converter::ToMepInstance(Element) != nullptr;
    }

    // True for devices alone: fittings, and devices without the parameter, count as not asking for
    // it.
    bool ElementInformation::IsUseViewScaleParameter() const
    {
        const IMepDevice* const device = GetMepDevice();
        const OwnerPtr<IParameter> parameter = device ? FindParameter(device->GetInstance(), GetParamDef_TwoDSymbol_UseViewScale()) : nullptr;
        return parameter && parameter->GetValueAsBool();
    }

    // Falls back to 1 when the factor is missing or not above zero, since a factor of 0 would
    // shrink the symbol to a point. The device needs no check of its own, because the first test
    // has already found it.
    double ElementInformation::GetElementZoomScale() const
    {
        if (!IsUseViewScaleParameter())
            return 1;
        const OwnerPtr<IParameter> parameter = FindParameter(GetMepDevice()->GetInstance(), GetParamDef_TwoDSymbol_ZoomFactorParameter());
        return parameter && MathUtils::IsGreaterThan(parameter->GetValueAsDouble(), 0, Eps) ? parameter->GetValueAsDouble() : 1;
    }

    bool InstanceViewSpecificShapeUtils::IsUnzoomableFitting(const ElementInformation& information)
    {
        const IMepFitting* const fitting = information.GetMepFitting();
        if (!fitting)
            return false;
        if (!CanZoomDuctOrCableTray(information) || fitting->GetFittingPartType() == FittingPartType::Unzoomed)
            return true;
        // Families are recognised by their exact names, so one that has been renamed is zoomed
        // like other fittings.
        static const std::set<std::wstring> neverZoomed{L"P型存水弯", L"S型存水弯", L"多联机-分歧管"};
        return neverZoomed.contains(GetFamilyName(information.Element));
    }

    Matrix4d InstanceViewSpecificShapeUtils::GetConnectedInstanceTransformMatrixByViewScale(const std::wstring& viewKey, Vector3d& point,
                                                                                            const ConnectorInformation& information, const Matrix4d& base)
    {
        if (!information.Connector)
            return Warn(L"pConnectedConnector为空");
        // A new walk for each call, as a transition marked in an earlier one would wrongly stop
        // this one.
        return TransitionWalk().GetInstanceMatrix(viewKey, point, information, base);
    }

    Matrix4d InstanceViewSpecificShapeUtils::GetTransitionMatrixByViewScale(const ConnectorInformation& information)
    {
        if (!information.Connector)
            return Warn(L"pConnector为空");
        return TransitionWalk().GetTransitionMatrix(information);
    }

    Matrix4d InstanceViewSpecificShapeUtils::GetTransitionMatrixByViewScale(const IConnectorManager* connectors, const IModelView* view)
    {
        if (!connectors)
            return Warn(L"pConnectorManager为空");
        const ConnectorInformation start{connectors->GetConnectorById(0), view};
        const ConnectorInformation end{connectors->GetConnectorById(1), view};
        if (!start.Connector)
            return Warn(L"pConnectorStart为空");
        if (!end.Connector)
            return Warn(L"pConnectorEnd为空");
        // The end passed on is tried first, so a curve at connector 0 makes the walk begin at
        // connector 1. If both ends are joined to instances, connector 0 decides.
        const bool isCurveAtStart = Converter::ToMepCurve(start.GetConnectedConnectorInformation().GetElementInformation().Element) != nullptr;
        return GetTransitionMatrixByViewScale(isCurveAtStart ? end : start);
    }

    Matrix4d InstanceViewSpecificShapeUtils::GetZoomMatrixByViewScale(const ElementInformation& information, const Matrix4d& base)
    {
        if (!information.Element)
            return Warn(L"pElement为空");
        const IElementPosition* const position = information.Element->GetElementPosition();
        if (!position)
            return {};
        const std::vector<Coordinate3d> frames = position->GetWorldCoordinateSystems();
        if (frames.empty())
            return Warn(L"worldCoordinateSystems为空数组");
        // The base is applied first, so the scaling has to be centred where the base puts the
        // origin: with an origin at x = 5 and a base that moves by 3, the centre is 8.
        return base * GetScaleMatrix(information, Vector3dUtils::TransformPoint(frames.front().GetOrigin(), base));
    }

    Matrix4d InstanceViewSpecificShapeUtils::GetInstallOffsetDepthTranslateMatrix(const IMepDevice* device)
    {
        if (!device)
            return Warn(L"pDevice为空");
        const IElement* const element = device->GetOwnerElement();
        if (!element)
            return Warn(L"pElement为空");
        double depth = 0;
        // Families without a depth, or with one of practically zero, are not shifted, and the side
        // is not worked out for them.
        if (!TavoFamilyUtils::GetFamilyOffsetDepth(element, depth) || MathUtils::IsZero(depth, Eps))
            return {};
        const IElementPosition* const pElementPosition = element->GetElementPosition();
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        const std::vector<Coordinate3d> frames = pElementPosition->GetWorldCoordinateSystems();
        // A depth of 200 and a side of -1 move the device by 200 against the Y axis of its first
        // frame.
        return frames.empty() ? Matrix4d() : Matrix4d::MakeTranslate(frames.front().GetY() * (GetInstallSide(*device, *element) * depth));
    }

    void InstanceViewSpecificShapeUtils::TransformGGroupIncludeTextWithoutProtectionRadius(IGraphicsElementShape* shape, const ElementInformation& information,
                                                                                           const Matrix4d& matrix)
    {
        if (!shape)
            return void(Warn(L"opGrepClone指针无效"));
        if (!information.View)
            return void(Warn(L"pModelView指针无效"));
        const IMepDevice* const device = information.GetMepDevice();
        // Such a device is not transformed at all, but its texts are still fitted to the view's
        // scale below.
        const bool keepsSize = device && !information.IsUseViewScaleParameter();
        std::vector<IGraphicsArc*> protectionCircles;
        double radius = 0;
        if (!keepsSize)
        {
            if (const OwnerPtr<IParameter> parameter = device ? FindParameter(device->GetInstance(), GetParamDef_ProtectionRadiusParameter()) : nullptr)
                radius = parameter->GetValueAsDouble();
            // The circles have to be found before the shape is transformed, as they are recognised
            // by their radius. The pointers are borrowed from the shape, so its nodes must not be
            // replaced before the last loop.
            if (MathUtils::IsGreaterThan(radius, 0, Eps))
                TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(shape, [&](IGraphicsNode* node) {
                    IGraphicsArc* const arc = ObjectCast<IGraphicsArc>(node);
                    if (arc && MathUtils::IsEqual(arc->GetRadius(), radius, Eps))
                        protectionCircles.push_back(arc);
                });
            shape->Transform(matrix);
        }
        // Texts go by the view's factor and not by the matrix: a height of 3 becomes 1.5 at 1:50.
        const auto textScale = static_cast<float>(GetScaleFactor(information));
        TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(shape, [&](IGraphicsNode* node) {
            if (IGraphicsText* const text = ObjectCast<IGraphicsText>(node))
                text->SetHeight(text->GetHeight() * textScale);
            else if (IGraphicsRichText* const richText = ObjectCast<IGraphicsRichText>(node))
                richText->SetHeight(richText->GetHeight() * textScale);
        });
        // The circle shows a real distance, so it moves with the symbol but gets its radius back:
        // 5000, scaled to 2500 at 1:50, is 5000 again.
        for (IGraphicsArc* const circle : protectionCircles)
            circle->SetRadius(radius);
    }

    bool InstanceViewSpecificShapeUtils::IsVisibleInModelViewByLevel(const ElementInformation& information)
    {
        if (!information.View)
            return Warn(L"pModelView为空");
        if (!information.Element)
            return Warn(L"pOwnerElement为空");
        const IElementStatus* const pElementStatus = information.Element->GetElementStatus();
        if (!pElementStatus)
            return Warn(L"pElementStatus指针无效");
        if (!pElementStatus->IsVisible())
            return false;
        // From here on the view found for the element counts, not the one handed in. Only plan
        // views have their range tested; without such a view the element's own status is enough.
        const IModelView* const view = GetLinkedModelView(information.Element, information.View);
        if (!view || view->GetViewType() != IModelView::PlanViewType)
            return true;
        const IElementModelShape* const pModelShape = information.Element->GetElementModelShape();
        if (!pModelShape)
            return Warn(L"pModelShape为空");
        // With no shape there is no height to compare, so the element is not ruled out.
        if (!pModelShape->GetGraphicsElementShape())
            return true;
        Box3d box;
        pModelShape->GetGraphicsElementShape()->GetBox(box);
        // The lowest and highest Z of the shape's box are held against the view's range, so
        // reaching partly into it can be enough.
        return TavoModelViewUtils::ReachesInto(TavoModelViewUtils::GetViewRange(*view), box.GetMinPoint().GetZ(), box.GetMaxPoint().GetZ());
    }

    bool InstanceViewSpecificShapeUtils::GetConnectedConnector2dCoordinate(const IConnector* connector, Coordinate3d& out, const std::wstring& viewKey)
    {
        if (!connector)
            return Warn(L"连接点为空");
        const IConnector* const partner = connector->GetConnectedConnector();
        // Curves and free ends give false and leave out untouched. IsTransitionInverseIn2D relies
        // on this: it passes in the connector's own frame and keeps it if no instance is joined.
        if (!partner || !ObjectCast<IInstance>(partner->GetOwnerElement()))
            return false;
        out = partner->Get2dCoordinate(viewKey);
        return true;
    }

    bool InstanceViewSpecificShapeUtils::IsTransitionInverseIn2D(const std::wstring& viewKey, const IMepFitting* fitting, std::array<Vector3d, 4>& points)
    {
        if (!fitting)
            return Warn(L"pMepFitting指针无效");
        const IConnectorManager* const pConnectorManager = fitting->GetConnectorManager();
        if (!pConnectorManager)
            return Warn(L"pConnectorManager指针无效");
        // Connector 0 fills points 0 and 2, connector 1 fills 1 and 3. At an end without a joined
        // instance both of its points are the same.
        for (const int id : {0, 1})
        {
            const IConnector* const connector = pConnectorManager->GetConnectorById(id);
            if (!connector)
                return false;
            Coordinate3d frame = connector->GetCoordinate();
            points[static_cast<size_t>(id)] = frame.GetOrigin();
            GetConnectedConnector2dCoordinate(connector, frame, viewKey);
            points[static_cast<size_t>(id) + 2] = frame.GetOrigin();
        }
        const Vector3d own = points[1] - points[0];
        const Vector3d drawn = points[3] - points[2];
        // Reversed means parallel but pointing the other way. With an own direction of (10, 0, 0),
        // a drawn one of (-4, 0, 0) gives a product of -40 and true, while (4, 0, 0) gives 40 and
        // false.
        return Vector3dUtils::IsParallel(own, drawn, Constants::DOUBLE_EPS) && MathUtils::IsLessThan(own.Dot(drawn), 0, Constants::DOUBLE_EPS);
    }
} // namespace tavo
