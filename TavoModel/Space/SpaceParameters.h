// The panel of a space, and what it refuses.
#pragma once

#include <optional>

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/ParameterValidator/ValidatorOverride.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    // Supplies a space's parameters to the element through IElementParametersCustomizer.
    // GetNativeParameter returns a new owner pointer, so the caller owns what it receives and must
    // pass it back through SetNativeParameter for a change to be considered.
    class SpaceParametersCustomizer final : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::SpaceParametersCustomizer, zund::NdbObjectSchematic, "D7711113 - AD87 - 46E5 - 96A6 - 4FF3806F1E6C",
                       zund::IElementParametersCustomizer)
        TAVO_UNSTORED_OWNER

    public:
        zund::IDocument* GetDocument() const;
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override; // levels and offsets are given by the position
        // The parameter is only lent for the call and stays with the caller. The result and the
        // error text are the two ways to report a refusal.
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override;
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        bool IsParameterModifiable(int definitionId) const override;
        bool IsPresetParameter(const zund::UniIdentity& definitionUid) const override;
        // The list is edited in place. It owns its storages, so an entry taken out of it is
        // destroyed along with any pointer to it.
        void FilterParameterValues(const zund::UniIdentity& definitionUid, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>& values) const override;
    };

    // Eight groups, in which every parameter has its place. Others are not shown.
    class SpaceParameterGroupBehavior final : public zund::NdbObjectSchematic, public zund::IElementParameterGroupOverride
    {
        ZUND_PERSISTED(tavo::SpaceParameterGroupBehavior, zund::NdbObjectSchematic, "2F8B2BD6 - 6A71 - 4424 - 9648 - FBBB192089BE",
                       zund::IElementParameterGroupOverride)
        TAVO_UNSTORED_OWNER

    public:
        // The incoming groups stay as they are; the arrangement to show goes into the second list.
        void AdjustParameterGroup(const std::vector<zund::ParameterGroup>& groups, std::vector<zund::ParameterGroup>& adjusted) const override;
        void LastHostOperation() override {}
    };

    // Refuses levels, offsets and heights with which the space would have no height.
    class SpaceHeightParameterValidator final : public zund::NdbObjectSchematic, public zund::IParameterValidator
    {
        ZUND_PERSISTED(tavo::SpaceHeightParameterValidator, zund::NdbObjectSchematic, "51931D74 - 7770 - 4983 - 9DC9 - D809CE076303", zund::IParameterValidator)

    public:
        // A new default object is a full copy only because this class declares no fields. A field
        // added here must also be copied here, or clones would lose it.
        zund::OwnerPtr<zund::IParameterValidator> Clone() const override { return std::make_unique<SpaceHeightParameterValidator>(); }
        bool Validate(const zund::IParameter* newValue, const zund::IElement* element, std::wstring* message) const override;

        // Both static checks take plain numbers instead of an element, so a value can be tested
        // before it is stored.
        static bool ValidateHeight(double height, std::wstring* message);
        // The top's elevation is missing where there is no upper level: then its offset doesn't count.
        static bool ValidateOffset(double bottomElevation, std::optional<double> topElevation, double bottomOffset, double topOffset, std::wstring* message,
                                   bool isBottomOffsetTested);
    };

    // Ties the height validator to one parameter, named by ParameterUid. The base receives both
    // this class and the validator type as template arguments, so neither has to be looked up at
    // run time.
    class SpaceParameterValidatorCustomizedOverride final : public ValidatorOverride<SpaceParameterValidatorCustomizedOverride, SpaceHeightParameterValidator>
    {
        // Lets the base reach members that are private in this class.
        friend ValidatorOverride;
        ZUND_PERSISTED(tavo::SpaceParameterValidatorCustomizedOverride, zund::NdbObjectSchematic, "D934C7F5 - A0F4 - 4E11 - 8675 - 98E5F6D740BA",
                       zund::IParameterOverride)
        ZUND_PROPERTY(zund::UniIdentity, ParameterUid)

    public:
        // The default argument also makes this the default constructor, with an empty identity.
        // Being explicit, it keeps a bare identity from turning into an override unnoticed.
        explicit SpaceParameterValidatorCustomizedOverride(const zund::UniIdentity& parameterUid = {}) : m_ParameterUid(parameterUid) {}
    };
} // namespace tavo
