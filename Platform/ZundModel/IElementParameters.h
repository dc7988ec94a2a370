// All parameters of one element: computed by the product, given by the position, by external data, or the element's own.
#pragma once

#include "ZundDatabase/NdbRare.h"
#include "ZundModel/ElementComponents.h"
#include "ZundModel/ElementPart.h"
#include "ZundModel/IParameter.h"

namespace zund
{
    // Gives, writes and lists the parameters that the product computes. One per element at most.
    class IElementParametersCustomizer : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementParametersCustomizer, INoElementIdDbObject)
        virtual OwnerPtr<IParameter> GetNativeParameter(int definitionId) const = 0;
        virtual bool SetNativeParameter(const IParameter* parameter, std::wstring* error) = 0;
        virtual void ReportParameterDefinitions(std::vector<int>* definitionIds) const = 0;
        virtual bool IsParameterModifiable(int definitionId) const = 0;
        virtual bool IsPresetParameter(const UniIdentity& definitionUid) const = 0;
        virtual void FilterParameterValues(const UniIdentity& definitionUid, std::vector<OwnerPtr<IParameterValueStorage>>& values) const = 0;
    };

    using ParameterGroup = std::pair<std::wstring, std::vector<OwnerPtr<IParameter>>>;

    // Rearranges the groups in which a panel shows the parameters.
    class IElementParameterGroupOverride : public IElementComponent
    {
        ZUND_OBJECT(zund::IElementParameterGroupOverride, INoElementIdDbObject)
        virtual void AdjustParameterGroup(const std::vector<ParameterGroup>& input, std::vector<ParameterGroup>& output) const = 0;
        virtual void LastHostOperation() = 0;
    };

    class IParameterBinding : public IDbObject
    {
        ZUND_OBJECT(zund::IParameterBinding, IDbObject)
        virtual ElementId GetElementId() const = 0;
    };

    class IElementParameters : public ElementPart
    {
        ZUND_PERSISTED(zund::IElementParameters, zund::NdbObjectSchematic, "2EA49585-CECD-47C9-A9FF-1FCA037A2466")
        ZUND_PROPERTY(zund::NdbVector<std::shared_ptr<const zund::IParameter>>, EmbeddedParameters)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::IParameter>>, FamilyParameters) // an instance's or a family type's
        ZUND_PROPERTY(zund::NdbRare<zund::NdbVector<zund::OwnerPtr<zund::IParameterOverride>>>, Overrides)
        ZUND_PROPERTY(zund::NdbRare<zund::NdbVector<zund::OwnerPtr<zund::IParameterBinding>>>, Bindings)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementParametersCustomizer>, Customizer)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementParameterGroupOverride>, GroupOverride)

    public:
        OwnerPtr<IParameter> GetParameter(int definitionId) const; // a copy with the present value; null when the element lacks it
        OwnerPtr<IParameter> GetParameterByUid(const UniIdentity& definitionUid) const;
        bool HasParameter(const UniIdentity& definitionUid) const;
        std::vector<OwnerPtr<IParameter>> GetAllParameters() const;
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const; // the own ones; never asks the customizer
        bool SetParameter(const IParameter* parameter, std::wstring* error = nullptr);
        bool AddEmbeddedParameter(const IParameter* parameter, bool flag);
        bool DeleteEmbeddedParameter(int definitionId);
        const IParameter* GetEmbeddedParameter(const UniIdentity& definitionUid) const; // null when there is none
        OwnerPtr<IElementParametersCustomizer> SetElementParametersCustomizer(OwnerPtr<IElementParametersCustomizer> customizer); // hands back the replaced one
        IElementParametersCustomizer* GetElementParametersCustomizer() const { return m_Customizer.get(); }
        void SetParameterGroupOverride(OwnerPtr<IElementParameterGroupOverride> groupOverride);
        IElementParameterGroupOverride* GetParameterGroupOverride() const { return m_GroupOverride.get(); }
        bool AddParameterOverride(OwnerPtr<IParameterOverride> parameterOverride);
        bool HasParameterOverride(const UniIdentity& definitionUid) const;
        RegenDataId GetDrivenParametersRdId() const;
        const std::vector<OwnerPtr<IParameterBinding>>* GetParameterBindings() const { return &m_Bindings.Get(); }
        void AddParameterBinding(OwnerPtr<IParameterBinding> binding);
        void Refresh() {}

        // For families: the parameters that the family defines, with the element's values.
        const std::vector<OwnerPtr<IParameter>>& GetFamilyParameters() const { return m_FamilyParameters; }
        void SetFamilyParameters(std::vector<OwnerPtr<IParameter>> parameters);
        void ReportFamilyParameterDefinitions(std::vector<int>* definitionIds) const;

        void SetOwnerOfComponents(IElement* element); // after loading, copying and undo

    private:
        const IParameter* FindOwnParameter(const UniIdentity& definitionUid) const; // embedded, or the family's
        OwnerPtr<IParameter> ReadParameter(int definitionId, const UniIdentity& definitionUid) const;
        bool WriteParameter(const IParameter& parameter, std::wstring& message);
    };
} // namespace zund
