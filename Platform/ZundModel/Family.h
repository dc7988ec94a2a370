// Families: driving parameters, and functions from their values to graphics and connectors. An instance is updated
// from its family whenever one of its driving parameters is written.
#pragma once

#include <functional>

#include "ZundModel/IGenericElement.h"

namespace zund
{
    class IFamily;
    class IInstance;
    class IInstanceType;
    class IModelView;

    // What stands in a family file. A document stores the path and the parameters, never the functions.
    struct FamilyDefinition
    {
        std::wstring Name;
        UniIdentity CategoryUid;
        std::vector<OwnerPtr<IParameter>> InstanceParameters, TypeParameters; // with their first values; made without a document
        bool HasMirrorSign = true;

        // For the instance's present values, in the family's coordinates. Null, for values out of range: the instance keeps what it has.
        std::function<OwnerPtr<IGraphicsElementShape>(const IInstance&)> CreateShape;
        std::function<OwnerPtr<IParameterValueStorage>(const IInstance&)> CreateConnectors; // may be left out
        // What both read besides the parameters: the product's own data on the instance. May be left out.
        std::function<void(const IInstance&, std::vector<RegenDataId>*)> ReportInputs;

        std::function<OwnerPtr<IGraphicsElementShape>(const IInstance&, const IModelView&)> CreateViewShape; // for such a view, null for none; may be left out
    };

    class FamilyLibrary
    {
    public:
        static void Register(const std::wstring& path, FamilyDefinition definition); // replaces what stood under the path
        static const FamilyDefinition* Find(const std::wstring& path);
        static IFamily* Load(IDocument* document, const std::wstring& path); // with one type of the family's name; null for an unknown path
        static IInstanceType* AddInstanceType(IFamily* family, const std::wstring& name);
    };

    class IFamily : public IElement
    {
        ZUND_PERSISTED(zund::IFamily, zund::IElement, "8EABE445-6040-4D15-B644-E9D70E9C7195")
        ZUND_PROPERTY(std::wstring, Path)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::IParameter>>, InstanceParameters) // with their first values
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::IParameter>>, TypeParameters)     // likewise

    public:
        virtual std::vector<IInstanceType*> GetInstanceTypes() const; // in order of creation
        const std::wstring& GetPath() const { return m_Path; }
        void SetPath(const std::wstring& path);
        std::vector<OwnerPtr<IParameter>>& GetInstanceParameters(); // what new instances begin with, for changing it
        std::vector<OwnerPtr<IParameter>>& GetTypeParameters();     // likewise new types

        // For the platform.
        void TakeParameters(const FamilyDefinition& definition);
        void GiveParametersTo(IInstanceType& type) const;       // values that it has already stay
        void GiveParametersTo(const IInstance& instance) const; // likewise
    };

    // One for each family of a document. It and the types of the family are deleted with it.
    class IFamilyConfigElement : public IElement
    {
        ZUND_PERSISTED(zund::IFamilyConfigElement, zund::IElement, "E6A76D09-A382-4211-8F0E-74147822C8E6")
        ZUND_PROPERTY(ElementId, FamilyId)
        ZUND_PROPERTY(bool, UpgradeFlag, false)

    public:
        virtual IFamily* GetFamily() const;
        virtual std::wstring GetFamilyName() const;
        virtual std::wstring GetFamilyFilePath(IDocument* document) const;
        void SetUpgradeFlag(bool value);
        void SetFamilyId(const ElementId& id);
        void ReportParents(IElementParentReporter& reporter) const override;
    };

    class IInstanceType : public IType
    {
        ZUND_PERSISTED(zund::IInstanceType, zund::IType, "BB4020D6-6E5D-4347-A18F-7A3E39F22420")
        ZUND_PROPERTY(ElementId, FamilyId)

    public:
        virtual IFamily* GetFamily() const;
        virtual IInstance* CreateInstance(const std::wstring& name, bool creationFlag, int creationOptions, bool lastFlag);
        virtual std::vector<IInstance*> GetInstances() const;
        void SetFamilyId(const ElementId& id);
        void ReportParents(IElementParentReporter& reporter) const override;
        void ReportCopy(const ICopyContext& context, ICopyStrategyReporter& reporter) const override; // the copy is a further type of the family
    };

    // Graphics of an instance: the symbol in the family's coordinates, the base as placed.
    class IGraphicsElementShapeComponent : public ElementPart
    {
        ZUND_PERSISTED(zund::IGraphicsElementShapeComponent, zund::NdbObjectSchematic, "803FC40F-2AC3-403E-991C-D35B1B9C6F0A")
        ZUND_PROPERTY(bool, IsSymbol, false)
        ZUND_PROPERTY(zund::SharedGraphicsShape, Shape)

    public:
        explicit IGraphicsElementShapeComponent(bool isSymbol = false) : m_IsSymbol(isSymbol) {}
        RegenDataId GetGraphicsShapeRdId() const;
        const IGraphicsElementShape* GetGraphicsElementShape() const { return m_Shape.Get(); }
        void SetGraphicsElementShape(OwnerPtr<IGraphicsElementShape> shape); // marks nothing: the instance's own steps are calculators
        const SharedGraphicsShape& GetSharedShape() const { return m_Shape; }
    };

    // Called after each update of an instance from its family, the first one included.
    class IInstanceUpdateCustomProcessor : public IDbObject
    {
        ZUND_OBJECT(zund::IInstanceUpdateCustomProcessor, IDbObject)
        virtual bool IsPostProcessNeeded() const = 0;
        virtual bool PostProcess(IInstance* instance) = 0;
    };

    class IInstance : public IElement
    {
        ZUND_PERSISTED(zund::IInstance, zund::IElement, "46D20ED4-6E1A-4AC3-9FFA-E494D68F730D")
        ZUND_PROPERTY(zund::IGraphicsElementShapeComponent, SymbolShape, true)
        ZUND_PROPERTY(zund::IGraphicsElementShapeComponent, BaseShape, false)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IInstanceUpdateCustomProcessor>, UpdateProcessor)

    public:
        IInstance();
        static const UniIdentity& GetImplementationUid();
        virtual IGraphicsElementShapeComponent* GetSymbolGRepComponent() const { return const_cast<IGraphicsElementShapeComponent*>(&m_SymbolShape); }
        virtual IGraphicsElementShapeComponent* GetBaseGRepComponent() const { return const_cast<IGraphicsElementShapeComponent*>(&m_BaseShape); }
        void SetInstanceUpdateCustomProcessor(OwnerPtr<IInstanceUpdateCustomProcessor> processor);
        IInstanceUpdateCustomProcessor* GetInstanceUpdateCustomProcessor() const { return m_UpdateProcessor.get(); }
        ElementId GetGRepHolderId() const { return {}; }
        void ReportFamilyParameterDefinitions(std::vector<int>* ids) const;
        void SetGeometryRelationshipComponent(OwnerPtr<IGeometryRelationshipComponent>) {}
        IFamily* GetFamily() const;
        Matrix4d ComputeFamilyToWorldMatrix() const; // where the family's coordinates lie in the model, mirrored when the instance is
        void CollectCalculators(ICalculatorCollection& calculators) const override; // adds its update from the family and its placement
    };

    // Moves an instance by its position, until the product gives it a component of its own.
    class InstanceTransformationComponent : public NdbObjectSchematic, public IElementTransformationComponent
    {
        ZUND_PERSISTED(zund::InstanceTransformationComponent, zund::NdbObjectSchematic, "C05E7A94-2D8F-4B61-A6B3-7F14D9E0835C",
                       zund::IElementTransformationComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)

    public:
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        bool Translate(const IElementMoveContext& context) override;
        bool Rotate(const Vector3d& point, const Vector3d& axis, double angle) override;
        bool QueryAfterRotate() const override { return false; }
        bool Transform(const Matrix4d& matrix) override;
        bool CanBeMoved(std::wstring* reason = nullptr) const override;
        bool CanBeRotated(std::wstring* reason = nullptr) const override;
        bool LastHostQuery() const override { return false; }
    };

    class IInstancePositionPoints
    {
    public:
        static OwnerPtr<IElementPositionPoints> CreateBaseOnElementPosition(IInstance* instance);
    };

    // An element that would keep graphics for several instances. Nothing makes one: each instance carries its own.
    class InstanceGRepHolder : public IElement
    {
        ZUND_OBJECT(zund::InstanceGRepHolder, IElement)
    };

    struct LoadFamilyInfos
    {
        std::wstring Path;
        int Option1 = -1;
        int Option2 = -1;
        std::function<void()> Callback;
    };
    class LoadFamilyResult;
    class FamilyUtils
    {
    public:
        static IFamily* ReloadFamily(IDocument* document, const LoadFamilyInfos& infos, std::wstring& error,
                                     LoadFamilyResult* result); // null with the reason in error
    };
} // namespace zund
