#include "ZundModel/Family.h"

#include <algorithm>
#include <ranges>

#include "ZundDatabase/NdbDataChange.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Categories.h"
#include "ZundModel/Copying.h"
#include "ZundModel/ElementStep.h"
#include "ZundModel/InstanceGRepHolderLookupKey.h"

ZUND_REGISTER_CLASS(zund::InstanceGRepHolderLookupKey)
ZUND_REGISTER_CLASS(zund::IFamily)
ZUND_REGISTER_CLASS(zund::IFamilyConfigElement)
ZUND_REGISTER_CLASS(zund::IInstanceType)
ZUND_REGISTER_CLASS(zund::IGraphicsElementShapeComponent)
ZUND_REGISTER_CLASS(zund::IInstance)

namespace zund
{
    namespace
    {
        std::map<std::wstring, FamilyDefinition>& GetDefinitions()
        {
            static auto* const definitions = new std::map<std::wstring, FamilyDefinition>;
            return *definitions;
        }

        using Parameters = std::vector<OwnerPtr<IParameter>>;

        OwnerPtr<IParameter> CreateBuiltInParameter(const IParameterDefinition* definition)
        {
            return IParameter::CreateParameter(nullptr, definition->GetStorageType(), {}, definition->GetUid(), ParameterProcessType::Type3);
        }

        OwnerPtr<IParameter> CopyFor(IDocument* document, const IParameter& source)
        {
            OwnerPtr<IParameter> copy = IParameter::CreateParameter(document, source.GetParameterType()->GetStorageType(), source.GetAttributes(),
                                                                    source.GetParameterDefinitionUid(), source.GetProcessType());
            copy->SetValueOf(source);
            return copy;
        }

        // Upgrades of documents add parameters that have none until the family or the user gives them one.
        bool HasValue(const IParameter& parameter)
        {
            return parameter.GetParameterValueStorage() != nullptr;
        }

        // The element's family parameters become those of the family but for what it has on its own; values that it has already stay.
        void GiveParameters(const IElement& element, const Parameters& ofFamily)
        {
            IElementParameters* const parameters = element.GetElementParameters();
            const Parameters& present = parameters->GetFamilyParameters();
            auto wanted = std::views::filter(ofFamily, [&](const OwnerPtr<IParameter>& parameter) {
                const UniIdentity uid = parameter->GetParameterDefinitionUid(); // invalid in damaged documents
                const IParameter* const own = parameters->GetEmbeddedParameter(uid);
                return uid.IsValid() && (!own || (!HasValue(*own) && HasValue(*parameter)));
            });
            const bool areSameButForValues = std::ranges::equal(present, wanted, [](const auto& a, const auto& b) {
                return a->GetParameterDefinitionUid() == b->GetParameterDefinitionUid() && a->GetParameterType() == b->GetParameterType() &&
                       (HasValue(*a) || !HasValue(*b));
            });
            if (areSameButForValues)
                return;
            Parameters given;
            for (const OwnerPtr<IParameter>& parameter : wanted)
            {
                given.push_back(CopyFor(element.GetDocument(), *parameter));
                const auto kept = std::ranges::find(present, parameter->GetParameterDefinitionUid(), &IParameter::GetParameterDefinitionUid);
                if (kept != present.end() && HasValue(**kept))
                    given.back()->SetValueOf(**kept);
                parameters->DeleteEmbeddedParameter(IParameterDefinitionLibrary::GetIdOfUid(parameter->GetParameterDefinitionUid()));
            }
            parameters->SetFamilyParameters(std::move(given));
        }

        void MarkParameters(const IElement& element)
        {
            if (const IDocument* const document = element.GetDocument())
                document->GetRegenerator()->MarkByPlatform(element.GetElementParameters()->GetDrivenParametersRdId());
        }

        template <class T>
        T* AddNamedElement(IDocument& document, const std::wstring& name, const UniIdentity& category, ElementCreationOptions options = OrdinaryElement)
        {
            T* const element = static_cast<T*>(document.AddElement(std::make_unique<T>(), options));
            element->GetBasicInformation()->SetName(name);
            element->GetBasicInformation()->SetCategoryUid(category);
            return element;
        }
    } // namespace

    // --- the library ---

    void FamilyLibrary::Register(const std::wstring& path, FamilyDefinition definition)
    {
        GetDefinitions().insert_or_assign(path, std::move(definition));
    }

    const FamilyDefinition* FamilyLibrary::Find(const std::wstring& path)
    {
        const auto found = GetDefinitions().find(path);
        return found != GetDefinitions().end() ? &found->second : nullptr;
    }

    IFamily* FamilyLibrary::Load(IDocument* document, const std::wstring& path)
    {
        const FamilyDefinition* const definition = Find(path);
        if (!document || !definition)
            return nullptr;
        IFamily* const family = AddNamedElement<IFamily>(*document, definition->Name, definition->CategoryUid);
        family->SetPath(path);
        family->TakeParameters(*definition);
        AddNamedElement<IFamilyConfigElement>(*document, definition->Name, BuiltInCategoryUniIdentities::BICU_FAMILY_CONFIG_ELEMENT)
            ->SetFamilyId(family->GetElementId());
        AddInstanceType(family, definition->Name);
        return family;
    }

    IInstanceType* FamilyLibrary::AddInstanceType(IFamily* family, const std::wstring& name)
    {
        if (!family || !family->GetDocument())
            return nullptr;
        IInstanceType* const type = AddNamedElement<IInstanceType>(*family->GetDocument(), name, family->GetBasicInformation()->GetCategoryUid());
        type->SetFamilyId(family->GetElementId());
        family->GiveParametersTo(*type);
        return type;
    }

    IFamily* FamilyUtils::ReloadFamily(IDocument* document, const LoadFamilyInfos& infos, std::wstring& error, LoadFamilyResult*)
    {
        const FamilyDefinition* const definition = FamilyLibrary::Find(infos.Path);
        if (!document || !definition)
            return error = L"找不到族文件", nullptr;
        IFamily* reloaded = nullptr;
        for (IElement* const element : document->GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_FAMILY_CONFIG_ELEMENT))
        {
            const auto* const config = ObjectCast<IFamilyConfigElement>(element);
            IFamily* const family = config ? config->GetFamily() : nullptr;
            if (!family || family->GetPath() != infos.Path)
                continue;
            family->TakeParameters(*definition);
            for (IInstanceType* const type : family->GetInstanceTypes())
            {
                family->GiveParametersTo(*type);
                for (const IInstance* const instance : type->GetInstances())
                {
                    family->GiveParametersTo(*instance);
                    MarkParameters(*instance);
                }
            }
            if (!reloaded)
                reloaded = family;
        }
        if (!reloaded)
            error = L"文档中没有该族";
        return reloaded;
    }

    // --- families and types ---

    std::vector<IInstanceType*> IFamily::GetInstanceTypes() const
    {
        std::vector<IInstanceType*> types;
        for (const zund::ElementId& id : GetDocument()->GetRelatedElementIds(GetElementId()))
            if (auto* const type = ObjectCast<IInstanceType>(GetDocument()->GetElement(id)))
                types.push_back(type);
        return types;
    }

    void IFamily::SetPath(const std::wstring& path)
    {
        AssignField(this, m_Path, path);
    }

    std::vector<OwnerPtr<IParameter>>& IFamily::GetInstanceParameters()
    {
        return FieldForWrite(this, m_InstanceParameters);
    }

    std::vector<OwnerPtr<IParameter>>& IFamily::GetTypeParameters()
    {
        return FieldForWrite(this, m_TypeParameters);
    }

    void IFamily::TakeParameters(const FamilyDefinition& definition)
    {
        const auto take = [&](Parameters& target, const Parameters& source) {
            target.clear();
            for (const OwnerPtr<IParameter>& parameter : source)
            {
                IParameterDefinitionLibrary::Get(GetDocument())->AddParameterDefinition(parameter->GetParameterDefinition());
                target.push_back(CopyFor(GetDocument(), *parameter));
            }
        };
        take(FieldForWrite(this, m_TypeParameters), definition.TypeParameters);
        take(FieldForWrite(this, m_InstanceParameters), definition.InstanceParameters);
        m_InstanceParameters.push_back(CreateBuiltInParameter(GetParamDef_OutputCustomDataBuiltInParameter()));
        if (definition.HasMirrorSign)
            m_InstanceParameters.push_back(CreateBuiltInParameter(GetParamDef_InstanceMirrorSignBuiltInParameter()));
    }

    void IFamily::GiveParametersTo(IInstanceType& type) const
    {
        GiveParameters(type, m_TypeParameters);
    }

    void IFamily::GiveParametersTo(const IInstance& instance) const
    {
        GiveParameters(instance, m_InstanceParameters);
    }

    IFamily* IFamilyConfigElement::GetFamily() const
    {
        return ObjectCast<IFamily>(GetDocument()->GetElement(m_FamilyId));
    }

    std::wstring IFamilyConfigElement::GetFamilyName() const
    {
        const IFamily* const family = GetFamily();
        return family ? family->GetBasicInformation()->GetName() : std::wstring();
    }

    std::wstring IFamilyConfigElement::GetFamilyFilePath(IDocument*) const
    {
        const IFamily* const family = GetFamily();
        return family ? family->GetPath() : std::wstring();
    }

    void IFamilyConfigElement::SetUpgradeFlag(bool value)
    {
        AssignField(this, m_UpgradeFlag, value);
    }

    void IFamilyConfigElement::SetFamilyId(const zund::ElementId& id)
    {
        AssignField(this, m_FamilyId, id);
    }

    void IFamilyConfigElement::ReportParents(IElementParentReporter& reporter) const
    {
        IElement::ReportParents(reporter);
        reporter.ReportStrong(m_FamilyId);
    }

    IFamily* IInstanceType::GetFamily() const
    {
        return ObjectCast<IFamily>(GetDocument()->GetElement(m_FamilyId));
    }

    void IInstanceType::SetFamilyId(const zund::ElementId& id)
    {
        AssignField(this, m_FamilyId, id);
    }

    void IInstanceType::ReportParents(IElementParentReporter& reporter) const
    {
        IType::ReportParents(reporter);
        reporter.ReportStrong(m_FamilyId);
    }

    void IInstanceType::ReportCopy(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        IType::ReportCopy(context, reporter);
        reporter.ReportToKeep(m_FamilyId);
    }

    std::vector<IInstance*> IInstanceType::GetInstances() const
    {
        std::vector<IInstance*> instances;
        for (IElement* const element : GetDocument()->GetElementsOfType(GetElementId()))
            if (auto* const instance = ObjectCast<IInstance>(element))
                instances.push_back(instance);
        return instances;
    }

    IInstance* IInstanceType::CreateInstance(const std::wstring& name, bool, int creationOptions, bool)
    {
        auto* const instance =
            AddNamedElement<IInstance>(*GetDocument(), name, GetBasicInformation()->GetCategoryUid(), static_cast<ElementCreationOptions>(creationOptions));
        instance->GetBasicInformation()->SetTypeId(GetElementId());
        instance->GetBasicInformation()->SetImplementationUid(IInstance::GetImplementationUid());
        instance->SetElementTransformationComponent(std::make_unique<InstanceTransformationComponent>());
        if (const IFamily* const family = GetFamily())
            family->GiveParametersTo(*instance);
        return instance;
    }

    // --- instances ---

    RegenDataId IGraphicsElementShapeComponent::GetGraphicsShapeRdId() const
    {
        static const int symbolKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"SymbolGraphicsShape", L"IInstance");
        static const int baseKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"BaseGraphicsShape", L"IInstance");
        return MakeRdId(m_IsSymbol ? symbolKind : baseKind);
    }

    void IGraphicsElementShapeComponent::SetGraphicsElementShape(OwnerPtr<IGraphicsElementShape> shape)
    {
        AnnounceChange();
        m_Shape.Set(std::move(shape), GetDocumentOfElement());
    }

    IInstance::IInstance()
    {
        m_SymbolShape.SetElement(this);
        m_BaseShape.SetElement(this);
    }

    const UniIdentity& IInstance::GetImplementationUid()
    {
        static constexpr UniIdentity uid(GuidUtils::FromName("zund::IInstance"));
        return uid;
    }

    void IInstance::SetInstanceUpdateCustomProcessor(OwnerPtr<IInstanceUpdateCustomProcessor> processor)
    {
        BindObjects(this, processor);
        AssignField(this, m_UpdateProcessor, std::move(processor));
        MarkParameters(*this); // its first call comes at the next regeneration
    }

    void IInstance::ReportFamilyParameterDefinitions(std::vector<int>* ids) const
    {
        GetElementParameters()->ReportFamilyParameterDefinitions(ids);
    }

    IFamily* IInstance::GetFamily() const
    {
        const auto* const type = ObjectCast<IInstanceType>(GetBasicInformation()->GetTypeElement());
        return type ? type->GetFamily() : nullptr;
    }

    Matrix4d IInstance::ComputeFamilyToWorldMatrix() const
    {
        const IElementPosition* const position = GetElementPosition();
        const Matrix4d placement = position ? position->ComputeLocalToWorldCoordinateSystemTransformMatrix() : Matrix4d();
        const auto mirrorSign = GetElementParameters()->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
        const bool isMirrored = IParameter::IsValidParameter(mirrorSign) && mirrorSign->GetValueAsBool();
        return isMirrored ? Matrix4d::MakeMirror(Vector3d::Zero, Vector3d::UnitY) * placement : placement;
    }

    // --- an instance's update, each step a producer for the next ---

    namespace
    {
        void SetConnectors(IInstance& instance, OwnerPtr<IParameterValueStorage> connectors)
        {
            const Parameters& parameters = instance.GetElementParameters()->GetFamilyParameters();
            const auto output = std::ranges::find(parameters, GetParamDef_OutputCustomDataBuiltInParameter()->GetUid(), &IParameter::GetParameterDefinitionUid);
            if (output == parameters.end())
                return;
            instance.AnnounceChange();
            (*output)->SetParameterValueStorage(std::move(connectors));
        }

        // An instance keeps what it has where its family can't be found, or makes nothing of its parameters.
        void UpdateFromFamily(IInstance& instance)
        {
            const IFamily* const family = instance.GetFamily();
            const FamilyDefinition* const definition = family ? FamilyLibrary::Find(family->GetPath()) : nullptr;
            if (!definition)
                return;
            family->GiveParametersTo(instance); // its type may be of another family now
            if (OwnerPtr<IGraphicsElementShape> shape = definition->CreateShape ? definition->CreateShape(instance) : nullptr)
                instance.GetSymbolGRepComponent()->SetGraphicsElementShape(std::move(shape));
            if (OwnerPtr<IParameterValueStorage> connectors = definition->CreateConnectors ? definition->CreateConnectors(instance) : nullptr)
                SetConnectors(instance, std::move(connectors));
            IInstanceUpdateCustomProcessor* const processor = instance.GetInstanceUpdateCustomProcessor();
            if (processor && processor->IsPostProcessNeeded())
                processor->PostProcess(&instance);
        }

        void PlaceGraphics(IInstance& instance)
        {
            OwnerPtr<IGraphicsElementShape> shape = instance.GetSymbolGRepComponent()->GetSharedShape().Clone();
            if (!shape)
                return;
            shape->Transform(instance.ComputeFamilyToWorldMatrix());
            shape->SetElementId(instance.GetElementId());
            instance.GetBaseGRepComponent()->SetGraphicsElementShape(std::move(shape));
        }

        void ShowGraphics(IInstance& instance)
        {
            if (instance.GetBaseGRepComponent()->GetGraphicsElementShape())
                instance.GetElementModelShape()->ShareGraphicsElementShape(instance.GetBaseGRepComponent()->GetSharedShape());
        }

        std::vector<RegenDataId> GetPlacementInputs(const IInstance& instance)
        {
            std::vector<RegenDataId> inputs{instance.GetSymbolGRepComponent()->GetGraphicsShapeRdId(),
                                            IElementTransformationComponent::GetTransformedRdId(instance.GetElementId())};
            const IElementPosition* const position = instance.GetElementPosition();
            if (!position)
                return inputs;
            inputs.insert(inputs.end(), {position->GetAssociatedPlaneRdId(), position->GetPositionRdId(), position->GetAssociatedPlaneOffsetRdId()});
            const IElement* const plane = instance.GetDocument()->GetElement(position->GetPlaneElementId());
            if (const IElementPositionReportComponent* const report = plane ? plane->GetPositionReportComponent() : nullptr)
                report->ReportRegenDataIds(&inputs);
            return inputs;
        }
    } // namespace

    void IInstance::CollectCalculators(ICalculatorCollection& calculators) const
    {
        IInstance* const self = const_cast<IInstance*>(this);
        const auto add = [&](const wchar_t* name, void (*action)(IInstance&), const RegenDataId& output, std::vector<RegenDataId> inputs) {
            calculators.AddCalculator(std::make_unique<ElementStep>(self, name, output, std::move(inputs), [self, action] { action(*self); }), false);
        };

        std::vector<RegenDataId> familyInputs{GetElementParameters()->GetDrivenParametersRdId()};
        if (const IElement* const type = GetBasicInformation()->GetTypeElement())
            familyInputs.push_back(type->GetElementParameters()->GetDrivenParametersRdId());
        const IFamily* const family = GetFamily();
        const FamilyDefinition* const definition = family ? FamilyLibrary::Find(family->GetPath()) : nullptr;
        if (definition && definition->ReportInputs)
            definition->ReportInputs(*this, &familyInputs);
        const RegenDataId baseShape = m_BaseShape.GetGraphicsShapeRdId();
        add(L"InstanceFamilyCalculator", UpdateFromFamily, m_SymbolShape.GetGraphicsShapeRdId(), std::move(familyInputs));
        add(L"InstancePlacementCalculator", PlaceGraphics, baseShape, GetPlacementInputs(*this));
        add(L"InstanceModelShapeCalculator", ShowGraphics, GetElementModelShape()->GetGraphicsShapeRdId(), {baseShape});
        IElement::CollectCalculators(calculators); // last: what places an instance begins a ring of instances that follow each other
    }

    // --- components that every instance can have ---

    bool InstanceTransformationComponent::Translate(const IElementMoveContext& context)
    {
        return Transform(Matrix4d::MakeTranslate(context.GetMoveVector()));
    }

    bool InstanceTransformationComponent::Rotate(const Vector3d& point, const Vector3d& axis, double angle)
    {
        return Transform(Matrix4d::MakeRotate(point, axis, angle));
    }

    bool InstanceTransformationComponent::Transform(const Matrix4d& matrix)
    {
        IElementPosition* const position = m_pOwnerElement ? m_pOwnerElement->GetElementPosition() : nullptr;
        if (!position)
            return false;
        position->Transform(matrix);
        IElementParameters* const parameters = m_pOwnerElement->GetElementParameters();
        const auto mirrorSign = parameters->GetParameterByUid(GetParamDef_InstanceMirrorSignBuiltInParameter()->GetUid());
        if (matrix.IsMirror() && IParameter::IsValidParameter(mirrorSign))
        {
            mirrorSign->SetValueAsBool(!mirrorSign->GetValueAsBool());
            parameters->SetParameter(mirrorSign.get());
        }
        MarkTransformedRdId(m_pOwnerElement);
        return true;
    }

    bool InstanceTransformationComponent::CanBeMoved(std::wstring*) const
    {
        return m_pOwnerElement && m_pOwnerElement->GetElementStatus()->CanBeMoved();
    }

    bool InstanceTransformationComponent::CanBeRotated(std::wstring*) const
    {
        return m_pOwnerElement && m_pOwnerElement->GetElementStatus()->CanBeRotated();
    }

    // The points of the instance's position. The first is its base point: the whole instance moves with it.
    class InstancePositionPoints : public NdbObjectSchematic, public IElementPositionPoints
    {
        ZUND_PERSISTED(zund::InstancePositionPoints, zund::NdbObjectSchematic, "1F96C3B8-7E24-4A5D-93D1-0B8AE5F64C72", zund::IElementPositionPoints)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementPositionPoints>, Points)

    public:
        explicit InstancePositionPoints(IElement* element = nullptr) : m_Points(IElementPositionPoints::CreateBaseOnElementPosition(element)) {}
        bool IsComplete() const override { return m_Points != nullptr; }
        int GetControlPointCount() const override { return m_Points->GetControlPointCount(); }
        Vector3d GetControlPoint(int index) const override { return m_Points->GetControlPoint(index); }
        void SetControlPoint(int index, const Vector3d& point) override
        {
            IElementPosition* const position = GetOwnerElement() ? GetOwnerElement()->GetElementPosition() : nullptr;
            if (index == 0 && position)
                position->Translate(point - GetControlPoint(0));
            else
                m_Points->SetControlPoint(index, point);
        }
        RegenDataId GetControlPointRdId(int index) const override { return m_Points->GetControlPointRdId(index); }
        void MarkControlPointRdId(int index) override { m_Points->MarkControlPointRdId(index); }
        bool SetOwnerElement(IElement* element) override { return m_Points->SetOwnerElement(element); }
        const IElement* GetOwnerElement() const override { return std::as_const(*m_Points).GetOwnerElement(); }
        IElement* GetOwnerElement() override { return m_Points->GetOwnerElement(); }
    };

    OwnerPtr<IElementPositionPoints> IInstancePositionPoints::CreateBaseOnElementPosition(IInstance* instance)
    {
        return std::make_unique<InstancePositionPoints>(instance);
    }
} // namespace zund

ZUND_REGISTER_CLASS(zund::InstanceTransformationComponent)
ZUND_REGISTER_CLASS(zund::InstancePositionPoints)
