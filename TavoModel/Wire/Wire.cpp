/*
 * Creates electrical wires as elements of a document and answers questions about their properties.
 * Create checks the views, the points and the type before anything enters the document; then
 * Initialize copies the input into the fields, adds the connectors and hangs the components on the
 * element. A wire without a target view runs through the points it was given, whereas a riser gets
 * one point for each plan height from its base view to its target view. The schema steps near the
 * top bring stored wires from older versions up to the present fields.
 */
#include "TavoModel/Wire/Wire.h"

#include <algorithm>

#include "RukView/ModelViewUtils.h"
#include "TavoModel/Connector/MepCurveConnector.h"
#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModel/MepElement/LeadingNumber.h"
#include "TavoModel/Wire/WireComponents.h"
#include "TavoModel/Wire/WireType.h"
#include "TavoModelInterface/DistributionBoardUtils.h"
#include "TavoModelInterface/IConduitSizeSettings.h"
#include "TavoModelInterface/IConduitType.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "TavoModelInterface/TavoKeys.h"
#include "TavoModelInterface/TavoModelViewUtils.h"
#include "TavoModelInterface/WireUtils.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(Wire)

    namespace
    {
        // The position of a text is the numeric value of its WireNum, and the code casts in both
        // directions. So the order is fixed: index 5 is "4+1" and index 6 is "3+2", ahead of "6"
        // at index 7. An entry put in the middle would change the meaning of stored values.
        constexpr const wchar_t* WireNumbers[] = {L"1", L"2", L"3", L"4", L"5", L"4+1", L"3+2", L"6", L"7", L"8"}; // by WireNum

        // Turns a text into the enumerator at its position: "4+1" is found at 5 and gives the
        // WireNum of value 5. The match is exact, so "9" or " 3" gives nothing, and the caller
        // decides what follows: the upgrade falls back to N3, SetWireNumber refuses.
        std::optional<WireNum> FindWireNum(const std::wstring& text)
        {
            const auto found = std::ranges::find(WireNumbers, text);
            return found != std::end(WireNumbers) ? std::optional(static_cast<WireNum>(found - WireNumbers)) : std::nullopt;
        }

        // --- documents of earlier versions ---

        void NDBUpgradeWireToVersion3(const ClassId&, NdbClassSchemaChange& change)
        {
            // The old name isn't looked up to find an id, so this step carries no conduit type
            // over.
            change.AddPropertyChange(NdbDeletePropertyChange(L"ConduitTypeName"));
            change.AddPropertyChange(NdbAddPropertyChange(L"ConduitTypeId"));
        }
        void NDBUpgradeWireToVersion4(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbDeletePropertyChange(L"WireNumber"));
            change.AddPropertyChange(NdbAddPropertyChange(L"WireNumberValue"));
            // The text has to be read from the old node, since the new one no longer has that
            // property.
            change.AddCustomizedUpgrader([](const NdbObjectMemoryModelGroupNode* oldNode, NdbObjectMemoryModelGroupNode* newNode) -> bool {
                std::wstring text;
                if (!NdbCustomUpgraderPropertyGetter<std::wstring>::GetPropertyValue(oldNode, L"WireNumber", text))
                    return Warn(L"Wire版本3中没有属性WireNumber");
                // A text that isn't in the table becomes N3, the field's default, rather than
                // failing the upgrade.
                if (!NdbCustomUpgraderPropertySetter<WireNum>::SetPropertyValue(newNode, L"WireNumberValue", FindWireNum(text).value_or(WireNum::N3)))
                    return Warn(L"设置Wire版本4中属性WireNumberValue的新值失败");
                return true;
            });
        }
        // The steps build on one another: version 2 adds ConduitTypeName, which version 3 replaces
        // by ConduitTypeId.
        const AddedFields s_Version2(Wire::GetClassId(), 2, {L"ConduitTypeName", L"ConduitSpec", L"WireSpec"});
        const NdbClassSchemaVersion s_Version3(Wire::GetClassId(), 3, NDBUpgradeWireToVersion3);
        const NdbClassSchemaVersion s_Version4(Wire::GetClassId(), 4, NDBUpgradeWireToVersion4);
        const AddedFields s_Version5(Wire::GetClassId(), 5, {L"CurveSimplifyEnum"});

        // --- creation ---

        const IModelView* FindPlan(const IDocument& document, const ElementId& id)
        {
            // A view that is neither a plan nor a ceiling view gives null, so Create needs just
            // one check for each view.
            const auto* const view = ObjectCast<IModelView>(document.GetElement(id));
            return ruk::DrelModelViewUtil::IsPlanOrCeilingView(view) ? view : nullptr;
        }

        // The connectors' places become the first and the last point, around the drawn ones. Two
        // connectors without any vertex thus make a wire of two points, and with one vertex it has
        // three.
        std::vector<Vector3d> GetPointsInPlan(const WireInput& input)
        {
            std::vector<Vector3d> points = input.VertexPoints;
            if (input.StartConnector)
                points.insert(points.begin(), input.StartConnector->GetCoordinate().GetOrigin());
            if (input.EndConnector)
                points.push_back(input.EndConnector->GetCoordinate().GetOrigin());
            return points;
        }

        // One point in each plan from the base to the target.
        std::vector<Vector3d> GetPointsOfRiser(const Vector2d& place, const IModelView& base, const IModelView& target)
        {
            const double from = TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(&base);
            const double to = TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(&target);
            // Both ends go in first, and the loop adds only heights strictly between them, so
            // further views at the height of an end add nothing.
            std::vector<double> elevations{from, to};
            for (const IModelView* const view : IModelView::GetAllModelViews(base.GetDocument()))
                if (ruk::DrelModelViewUtil::IsPlanOrCeilingView(view))
                    if (const double elevation = TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(view);
                        elevation > std::min(from, to) && elevation < std::max(from, to))
                        elevations.push_back(elevation);
            // Sorted in the direction of travel, so that the first point lies in the base plan and
            // the last in the target. With plans at 0, 3, 3, 6 and 9, a riser from 0 to 6 gets 0,
            // 3, 6 and one from 6 to 0 gets 6, 3, 0.
            std::ranges::sort(elevations, [&](double a, double b) { return from < to ? a < b : a > b; });
            std::vector<Vector3d> points;
            // Several views may share a height; sorting has put them side by side, so a look at
            // the last point is enough to keep one of them.
            for (const double elevation : elevations)
                if (points.empty() || !MathUtils::IsEqual(points.back().GetZ(), elevation, TavoConstants::TavoLengthTolerance))
                    points.emplace_back(place, elevation);
            return points;
        }

        // That of the wanted area, or else the first one.
        std::wstring ChooseWireSpec(const WireInput& input, const std::vector<std::wstring>& specs)
        {
            // A given text wins even if the type doesn't list it. The fixed text is used only when
            // there is neither a given one nor a list.
            if (!input.WireSpec.empty() || specs.empty())
                return input.WireSpec.empty() ? L"1.5" : input.WireSpec;
            // Both numbers are narrowed to float, so that an area which once passed through single
            // precision still matches: 0.1 kept as a float differs from the double 0.1, but both
            // narrow to the same float.
            const auto hasArea = [&](const std::wstring& spec) {
                const std::optional<double> number = GetLeadingNumber(spec);
                return number && MathUtils::IsEqual(static_cast<float>(*number), static_cast<float>(input.CrossSectionalArea), Constants::DOUBLE_EPS);
            };
            const auto found = std::ranges::find_if(specs, hasArea);
            return found != specs.end() ? *found : specs.front();
        }

        // The conduit type hangs on the type element as external data. An element that carries
        // another kind of object gives null, which is how SetConduitTypeId tells a wrong id.
        const IConduitType* FindConduitType(const IElement* type)
        {
            return type ? ObjectCast<IConduitType>(type->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepGenericElementType)) : nullptr;
        }
    } // namespace

    // All checks of the input come before IGenericElement::Create, because from then on the
    // element is in the document. The object is moved into that call, so the caller doesn't own
    // the returned wire.
    IWire* Wire::Create(const WireInput& input)
    {
        if (!input.Document)
            return Warn(L"pDoc为空");
        if (!input.ViewId.IsValid())
            return Warn(L"传入ViewId无效");
        TransactionSteps::BeforeEdit(input.Document); // a new wire lies where its storey is by now
        const IModelView* const base = FindPlan(*input.Document, input.ViewId);
        if (!base)
            return Warn(L"pBaseModelView不是平面视图?");
        std::vector<Vector3d> vertices;
        if (input.TargetViewId.IsValid())
        {
            const IModelView* const target = FindPlan(*input.Document, input.TargetViewId);
            if (!target)
                return Warn(L"pTargetModelView不是平面视图?");
            if (input.VertexPoints.empty())
                return Warn(L"wireInput.VertexPoints为空");
            // Only the place in plan of the first vertex counts; its height, further vertices and
            // the connectors add no points. A vertex (2, 3, 9) with plans at 0 and 3 gives (2, 3,
            // 0) and (2, 3, 3).
            vertices = GetPointsOfRiser(input.VertexPoints.front().Vec2d(), *base, *target);
        }
        else
            vertices = GetPointsInPlan(input);
        // A riser between two views of the same height ends here too, as its points have merged
        // into one. The next check reads vertices[0] and relies on this one.
        if (vertices.size() < 2 || !std::ranges::all_of(vertices, &Vector3d::IsValid))
            return nullptr;
        // Each point is compared with the first one, not with its neighbour, so a line that
        // returns to its start is accepted: in A, B, A the point B lies elsewhere.
        if (std::ranges::all_of(vertices, [&](const Vector3d& each) { return Vector3dUtils::IsEqual(each, vertices[0], TavoConstants::TavoLengthTolerance); }))
            return Warn(L"A wire from a place to itself can't be seen");
        const IElement* const pType = input.Document->GetElement(input.TypeId);
        if (!pType)
            return Warn(L"pType为空");
        // Initialize uses the wire type without a check of its own, so a type element with other
        // data must be turned away here.
        if (!ObjectCast<IWireType>(pType->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepGenericElementType)))
            return Warn(L"pWireType为空");

        auto object = std::make_unique<Wire>();
        // Taken before the move, which leaves the unique_ptr empty.
        Wire* const wire = object.get();
        if (!IGenericElement::Create(input.Document, std::move(object), GetClassId().GetGuid(), input.CreationOption))
            return Warn(L"pGenericElement为空");
        // Initialize works on m_OwnerElement, which is null until the element exists.
        wire->Initialize(input, std::move(vertices));
        return wire;
    }

    // The order matters: the connectors below depend on the vertices and on the target view, from
    // which IsVerticalWire tells a riser, and the conduit size depends on the conduit type.
    void Wire::Initialize(const WireInput& input, std::vector<Vector3d> vertices)
    {
        IElement& element = *m_OwnerElement;
        element.GetElementStatus()->SetStatusFlag(input.Status != 0);
        IElementBasicInformation& information = *element.GetBasicInformation();
        information.SetCategoryUid(input.CategoryUid);
        information.SetImplementationUid(IWire::GetImplementationUid());
        information.SetTypeId(input.TypeId);

        m_Vertices = std::move(vertices);
        m_ModelViewId = input.ViewId;
        m_TargetModelViewId = input.TargetViewId;
        m_WiringType = input.WiringType;
        m_FireProtectionType = input.FireProtectionType;
        m_WireUse = input.WireUse;
        m_LayingMode = input.LayingMode;
        m_CrossSectionalArea = input.CrossSectionalArea;
        // A text that isn't in the table is refused and leaves the default, N3.
        SetWireNumber(input.WireNumber);
        m_BuildingStoreyId = ruk::DrelModelViewUtil::GetWorkLevelId(FindModelView(input.ViewId));
        m_WireSpec = ChooseWireSpec(input, ObjectCast<IWireType>(GetMepCurveType())->GetWireSpecs());
        // The first conduit type of the document is the default. Without one the id stays invalid,
        // which stands for a wire in no conduit.
        if (const std::vector<IType*> types = TavoDocumentUtils::GetTypesByCategory(input.Document, TavoCategoryUniIdentities::BICU_CONDUIT_CURVE);
            !types.empty())
            m_ConduitTypeId = types.front()->GetElementId();
        // to_wstring writes six decimals, so a size of 20 is kept as "20.000000".
        if (const std::optional<double> size = FindSizeOfConduitType())
            m_ConduitSpec = std::to_wstring(*size);

        auto& connectors = static_cast<ConnectorManager&>(*m_ConnectorManager);
        // The two ends go in before any other connector, since the ends are later asked for by the
        // ids 0 and 1.
        connectors.AddConnector(MepCurveConnector::CreateEndConnector());
        connectors.AddConnector(MepCurveConnector::CreateEndConnector());
        // Only the points between the ends get a connector: four points give those at 1 and 2, two
        // points give none.
        if (IsVerticalWire())
            for (int32_t i = 1; i + 1 < GetVertexCount(); ++i)
                connectors.AddConnector(MepCurveConnector::CreateCurveConnector(GetVertex(i)));
        ConnectTo(input.StartConnector, input.EndConnector);
        Follow(); // those of a linked document lie elsewhere here

        element.SetElementViewSpecificShapeComponent(std::make_unique<WireViewSpecificShapeComponent>());
        element.GetElementParameters()->SetElementParametersCustomizer(std::make_unique<WireCustomizableParameterBehavior>());
        element.GetElementParameters()->SetParameterGroupOverride(std::make_unique<WireParameterGroupBehavior>());
        element.SetElementTransformationComponent(std::make_unique<WireTransformationComponent>());
        element.SetElementCopyStrategyComponent(std::make_unique<WireCopyStrategyComponent>(&element));
        element.SetElementCopyPasteComponent(std::make_unique<WireCopyPasteComponent>(&element));
        element.SetElementRegenerationComponent(std::make_unique<WireRegenerationComponent>());
        // The graphics calculator has this id among its inputs, so marking it asks for the first
        // drawing.
        MarkVerticesRdId();
    }

    void Wire::ReportParents(IElementParentReporter& reporter) const
    {
        MepCurveObject::ReportParents(reporter);
        // The target view is invalid for a wire that is no riser. Views are strong parents,
        // whereas the loss of the weak conduit type is dealt with in UpdateForWeakParentDeletion.
        for (const ElementId& id : {m_ModelViewId, m_TargetModelViewId})
            if (id.IsValid())
                reporter.ReportStrong(id);
        if (m_ConduitTypeId.IsValid())
            reporter.ReportWeak(m_ConduitTypeId);
    }

    void Wire::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        MepCurveObject::UpdateForWeakParentDeletion(deletedIds);
        // An invalid id skips the check for a conduit type, so the wire stays and merely runs in
        // no conduit. The text of its conduit size is left as it is.
        if (deletedIds.contains(m_ConduitTypeId))
            SetConduitTypeId(ElementId());
    }

    // Null for a wire without a document as well as for a view of another kind. The setters of
    // both view ids rely on this to refuse a wrong one.
    IModelView* Wire::FindModelView(const ElementId& id) const
    {
        IModelView* const view = GetDocument() ? ObjectCast<IModelView>(GetDocument()->GetElement(id)) : nullptr;
        if (!ruk::DrelModelViewUtil::IsPlanOrCeilingView(view))
            return Warn(L"pModelView不是平面视图?");
        return view;
    }

    // --- what the wire is ---

    std::wstring Wire::GetWireNumber() const
    {
        // A negative value becomes a huge size_t, so the one comparison catches values on either
        // side of the table.
        const auto index = static_cast<size_t>(m_WireNumberValue);
        return index < std::size(WireNumbers) ? WireNumbers[index] : L"3";
    }

    bool Wire::SetWireNumber(const std::wstring& text)
    {
        // On an unknown text the field keeps its value and the result is false.
        const std::optional<WireNum> value = FindWireNum(text);
        return value ? SetWireNumberValue(*value) : static_cast<bool>(Warn(L"SetWireNumber不支持该字符串"));
    }

    bool Wire::SetConduitTypeId(const ElementId& id)
    {
        // An invalid id is accepted and means no conduit. A valid one needs a document in which it
        // leads to a conduit type.
        if (id.IsValid() && !(GetDocument() && FindConduitType(GetDocument()->GetElement(id))))
            return RefuseValue(L"线管类型不正确");
        return AssignField(this, m_ConduitTypeId, id);
    }

    std::wstring Wire::GetConduitTypeName() const
    {
        const IElement* const type = GetDocument() ? GetDocument()->GetElement(m_ConduitTypeId) : nullptr;
        return type ? type->GetBasicInformation()->GetName() : std::wstring();
    }

    // The standard's name is tried first, then the type's own name, and the first one with any
    // sizes decides. Taking the front gives the smallest size as long as the settings list them in
    // rising order.
    std::optional<double> Wire::FindSizeOfConduitType() const
    {
        const IDocument* const document = GetDocument();
        const IConduitType* const type = document ? FindConduitType(document->GetElement(m_ConduitTypeId)) : nullptr;
        const IConduitSizeSettings* const settings = type ? IConduitSizeSettings::GetConduitSizeSettings(document) : nullptr;
        if (settings)
            for (const std::wstring& standard : {type->GetStandardName(), GetConduitTypeName()}) // a type may bear its standard's name
                if (const IConduitSizeSettings::Sizes sizes = settings->GetConduitSizes(standard); !sizes.empty())
                    return sizes.front()->GetNominalDiameter();
        return std::nullopt;
    }

    // Goes from the wire to its board, the board's element and that element's device number; a
    // missing link on the way gives an empty text.
    std::wstring Wire::GetMainDistributionBoard() const
    {
        const IMepDevice* const board = DistributionBoardUtils::GetMainDistributionBoardOfWire(this);
        const IElement* const element = board ? board->GetElement() : nullptr;
        const OwnerPtr<IParameter> number = element ? element->GetElementParameters()->GetParameterByUid(GetParamDef_DeviceIDParameter()->GetUid()) : nullptr;
        return number ? number->GetValueAsString() : std::wstring();
    }

    bool Wire::IsSameParameterWire(const IWire* other) const
    {
        if (!other)
            return Warn(L"pOtherWire为空");
        // Circuit number, wire spec and conduit aren't compared, so wires that differ only in
        // these count as the same. Of the system type only the id counts, not the name.
        return m_WiringType == other->GetWiringType() && GetWireNumber() == other->GetWireNumber() && m_FireProtectionType == other->GetFireProtectionType() &&
               m_LayingMode == other->GetLayingMode() && m_WireUse == other->GetWireUse() &&
               MathUtils::IsEqual(m_CrossSectionalArea, other->GetCrossSectionalArea(), Constants::DOUBLE_EPS) && GetTypeId() == other->GetTypeId() &&
               WireUtils::GetWireSystemTypeNameAndId(this).second == WireUtils::GetWireSystemTypeNameAndId(other).second;
    }
} // namespace tavo
