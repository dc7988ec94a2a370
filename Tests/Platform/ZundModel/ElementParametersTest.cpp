/*
 * Checks which holder an element's parameter is read from when several could give it, and which
 * one takes a write. The fixture builds a pole on a level and works on its parameter component,
 * while a customizer and an external data object answer for whichever uid a test puts into
 * GivenUid. These two give 1 and 3; the lookup test puts 2 into the position's offset and 4 into
 * an embedded parameter, so the value read back names its source. Further tests cover validators,
 * family parameters, the full listing, rollback and two elements holding the same parameter.
 */
#include "ZundModel/IElementParameters.h"

#include <gtest/gtest.h>

#include "Platform/ZundModel/Pole.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace sample
{
    // Computes one parameter, and refuses to write it.
    class PoleCustomizer : public NdbObjectSchematic, public IElementParametersCustomizer
    {
        ZUND_PERSISTED(sample::PoleCustomizer, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F24", zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)

    public:
        // The comma operator stores the pointer first and then yields true, so the setter accepts
        // every element, null included.
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        OwnerPtr<IParameter> GetNativeParameter(int id) const override
        {
            // An unset GivenUid is tested before the ids are compared, so a fresh customizer gives
            // nothing. It then answers with an invalid parameter object, where PoleData answers
            // with null; a lookup has to pass over both.
            if (!GivenUid.IsValid() || id != IParameterDefinitionLibrary::GetIdOfUid(GivenUid))
                return IParameter::CreateInvalidParameter();
            auto parameter = IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, GivenUid, ParameterProcessType::Type3);
            parameter->SetValueAsDouble(1);
            return parameter;
        }
        // The text is written before IsWriter is returned, so error must not be null, and it reads
        // "refused" even when the answer is true. The value itself is dropped in both cases.
        bool SetNativeParameter(const IParameter*, std::wstring* error) override { return *error = L"refused", IsWriter; }
        // Puts the same id in twice, so that the listing test also shows that a repeated id yields
        // one parameter.
        void ReportParameterDefinitions(std::vector<int>* ids) const override { ids->insert(ids->end(), 2, IParameterDefinitionLibrary::GetIdOfUid(GivenUid)); }
        // This answer does not keep a write from reaching SetNativeParameter: the "refused" that a
        // test expects can come from nowhere else.
        bool IsParameterModifiable(int) const override { return false; }
        bool IsPresetParameter(const UniIdentity&) const override { return true; }
        void FilterParameterValues(const UniIdentity&, std::vector<OwnerPtr<IParameterValueStorage>>&) const override {}

        UniIdentity GivenUid;
        bool IsWriter = false;
    };

    // Gives one parameter; answers true to every write, and writes nothing.
    class PoleData : public NdbObjectSchematic, public IExternalData
    {
        ZUND_PERSISTED(sample::PoleData, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F25", zund::IExternalData)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)

    public:
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<ElementId>&) override {}
        void ReportParents(IElementParentReporter&) const override {}
        void GetCalculators(ICalculatorCollection*) const override {}
        void ReportParameterDefinitions(std::vector<int>*) const override {}
        OwnerPtr<IParameter> GetNativeParameter(int id) const override
        {
            // Null means that this object does not have the parameter, and the lookup goes on to
            // the next holder.
            if (id != IParameterDefinitionLibrary::GetIdOfUid(GivenUid))
                return nullptr;
            auto parameter = IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, GivenUid, ParameterProcessType::Type3);
            parameter->SetValueAsDouble(3);
            return parameter;
        }
        // Since this is true for every value, a false from SetParameter for a parameter held here
        // must have been decided before the data was asked.
        bool SetNativeParameter(const IParameter*, std::wstring*) override { return true; }
        bool IsParameterModifiable(int) const override { return false; }
        void Report(const ICopyContext&, ICopyStrategyReporter&) const override {}
        void UpdateAfterCopy(const ICopyContext&) override {}
        void UpdateForWeakParentCopied(const IDocument*, const IElement*, const IElement*) const override {}
        bool ShouldBeCopiedTogether(const ICopyContext&) const override { return true; }
        bool IsStrongParentsNeedCopied() const override { return true; }
        bool CanBeCopied(std::wstring*) const override { return true; }
        bool Transform(const Matrix4d&) override { return true; }

        UniIdentity GivenUid;
    };

    // Allows no value below the present one.
    class OnlyUp : public NdbObjectSchematic, public IParameterOverride
    {
        ZUND_PERSISTED(sample::OnlyUp, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F26", zund::IParameterOverride)
        ZUND_PROPERTY(zund::UniIdentity, ParameterUid)

    public:
        OnlyUp() = default;
        explicit OnlyUp(const UniIdentity& uid) : m_ParameterUid(uid) {}
        UniIdentity GetParameterUid() const override { return m_ParameterUid; }
        bool HostQuery2() const override { return false; }
        bool HostQuery3() const override { return true; }
        bool HostQuery4() const override { return false; }
        bool HostQuery5() const override { return true; }
        bool HostQuery6() const override { return false; }
        std::wstring HostQuery7() const override { return L""; }
        bool HostQuery8() const override { return true; }
        // Defined further down, after OnlyUpValidator, because the body needs the complete type.
        const IParameterValidator* GetValidator() const override;
        const void* HostQuery10() const override { return nullptr; }
        const void* HostQuery11() const override { return nullptr; }
        bool HostQuery12() const override { return true; }
    };
    class OnlyUpValidator : public NdbObjectSchematic, public IParameterValidator
    {
        ZUND_PERSISTED(sample::OnlyUpValidator, zund::NdbObjectSchematic, "5A7C1F04-96D2-4B3E-8C15-E0D4B7A96F27", zund::IParameterValidator)

    public:
        // The validator has no state, so a newly made one is as good as a copy.
        OwnerPtr<IParameterValidator> Clone() const override { return std::make_unique<OnlyUpValidator>(); }
        // Looks up the value the element has now, under the uid of the new one, and accepts an
        // equal or higher number: with 5 present, 4 fails and 6 passes. This works only while the
        // old value is still in place; after the write the two would be equal and everything would
        // pass. The element must already have the parameter, as the result of the lookup is used
        // directly. The message is filled in on success too, so only the returned bool tells the
        // outcome.
        bool Validate(const IParameter* newValue, const IElement* element, std::wstring* message) const override
        {
            *message = L"too low";
            return newValue->GetValueAsDouble() >=
                   element->GetElementParameters()->GetParameterByUid(newValue->GetParameterDefinitionUid())->GetValueAsDouble();
        }
    };
    const IParameterValidator* OnlyUp::GetValidator() const
    {
        // One validator serves all overrides. It is static because callers get a bare pointer that
        // they do not own and that has to outlive the call.
        static const OnlyUpValidator validator;
        return &validator;
    }
} // namespace sample
ZUND_REGISTER_CLASS(sample::PoleCustomizer)
ZUND_REGISTER_CLASS(sample::PoleData)
ZUND_REGISTER_CLASS(sample::OnlyUp)
ZUND_REGISTER_CLASS(sample::OnlyUpValidator)

namespace
{
    const UniIdentity OffsetUid = GetParamDef_BottomOffsetBuiltInParameter()->GetUid();
    // Flow and Width get their definitions here, at namespace scope, so that these exist before a
    // test makes parameters from the uids. Offset is a built-in parameter and needs only its uid
    // looked up.
    const UniIdentity FlowUid = IParameterDefinition::Create(GuidUtils::FromName("Flow"), L"流量", L"", ParameterStorageType::Double)->GetUid();
    const UniIdentity WidthUid = IParameterDefinition::Create(GuidUtils::FromName("Width"), L"B", L"", ParameterStorageType::Double)->GetUid();

    // The parameter belongs to no document and no element yet. The caller owns it, and the tests
    // pass it on by bare pointer, often from a temporary that is gone at the end of the statement.
    OwnerPtr<IParameter> MakeParameter(const UniIdentity& uid, double value)
    {
        auto parameter = IParameter::CreateParameter(nullptr, ParameterStorageType::Double, {}, uid, ParameterProcessType::Type3);
        parameter->SetValueAsDouble(value);
        return parameter;
    }

    class ElementParameters : public testing::Test
    {
    protected:
        // The order of these three members matters: the pole is created in Document, and
        // Parameters is taken from the pole.
        IDocument Document;
        IElement& Element = *sample::Pole::Create(Document, ruk::ILevel::Create(&Document, L"1F", 0)->GetElementId());
        IElementParameters& Parameters = *Element.GetElementParameters();

        sample::PoleCustomizer& Customize()
        {
            auto customizer = std::make_unique<sample::PoleCustomizer>();
            // The reference is taken before ownership moves to the element. Moving the pointer
            // leaves the object where it is, so a test can go on changing GivenUid and IsWriter
            // after attaching it.
            sample::PoleCustomizer& attached = *customizer;
            Parameters.SetElementParametersCustomizer(std::move(customizer));
            return attached;
        }
        double Read(const UniIdentity& uid) const
        {
            const auto parameter = Parameters.GetParameterByUid(uid);
            // -1 stands for a missing parameter; no test writes that value, so it cannot be
            // mistaken for a real one.
            return parameter ? parameter->GetValueAsDouble() : -1;
        }
    };
} // namespace

TEST_F(ElementParameters, TheFirstThatHasAParameterGivesIt)
{
    // All four holders are filled before the first read, in an order unlike that of the lookup, so
    // the order of adding cannot explain the results. Each step below then removes the holder that
    // has just answered: customizer 1, position 2, external data 3, embedded parameter 4.
    Parameters.AddEmbeddedParameter(MakeParameter(OffsetUid, 4).get(), true);
    Element.GetElementPosition()->GetPositionAssociatedPlane()->SetBasePlaneOffset(2);
    auto data = std::make_unique<sample::PoleData>();
    sample::PoleData& attachedData = *data;
    data->GivenUid = OffsetUid;
    Element.GetExternalDataComponent()->SetExternalData(L"data", std::move(data));
    sample::PoleCustomizer& customizer = Customize();

    customizer.GivenUid = OffsetUid;
    EXPECT_EQ(Read(OffsetUid), 1);
    customizer.GivenUid = {};
    EXPECT_EQ(Read(OffsetUid), 2);
    // Without a position there is no base plane offset to read, so the external data is next in
    // line.
    Element.SetElementPosition(nullptr);
    EXPECT_EQ(Read(OffsetUid), 3);
    attachedData.GivenUid = {};
    EXPECT_EQ(Read(OffsetUid), 4);
    EXPECT_FALSE(Parameters.HasParameter(FlowUid));
}

TEST_F(ElementParameters, WhoGivesAParameterWritesIt)
{
    sample::PoleCustomizer& customizer = Customize();
    auto data = std::make_unique<sample::PoleData>();
    // No other holder has this uid, so a write to it concerns the external data alone.
    data->GivenUid = GuidUtils::FromName("OfData");
    Element.GetExternalDataComponent()->SetExternalData(L"data", std::move(data));
    Parameters.AddEmbeddedParameter(MakeParameter(FlowUid, 0).get(), true);

    // The customizer's false is a refusal for its own parameters only.
    std::wstring error;
    EXPECT_TRUE(Parameters.SetParameter(MakeParameter(OffsetUid, 20).get(), &error));
    // The customizer was attached with IsWriter false. Had its answer been passed on, this would
    // read "refused".
    EXPECT_EQ(error, L"");
    EXPECT_EQ(Element.GetElementPosition()->GetBasePlaneOffset(), 20);
    EXPECT_TRUE(Parameters.SetParameter(MakeParameter(FlowUid, 5).get()));
    // One uid for each kind of holder: position, embedded parameter and external data. The last
    // accepts whatever it is given, so the refusal of NaN and infinity has to come from a check
    // common to all of them.
    for (const UniIdentity& uid : {OffsetUid, FlowUid, UniIdentity(GuidUtils::FromName("OfData"))})
        for (const double none : {double(NAN), double(INFINITY)})
        {
            EXPECT_FALSE(Parameters.SetParameter(MakeParameter(uid, none).get(), &error));
            EXPECT_NE(error, L"");
        }
    EXPECT_EQ(Read(OffsetUid), 20);
    EXPECT_EQ(Read(FlowUid), 5);
    // Width has a definition, but nothing on this pole holds it, and a write does not create it.
    EXPECT_FALSE(Parameters.SetParameter(MakeParameter(WidthUid, 5).get()));

    // From here the customizer gives Flow itself, so its refusal counts and its own text reaches
    // the caller, although an embedded Flow exists as well.
    customizer.GivenUid = FlowUid;
    EXPECT_FALSE(Parameters.SetParameter(MakeParameter(FlowUid, 6).get(), &error));
    EXPECT_EQ(error, L"refused");
    // A true from the customizer ends the write even for a parameter it does not give: the call
    // succeeds, yet the offset stays at 20 and never becomes 30.
    customizer.IsWriter = true;
    EXPECT_TRUE(Parameters.SetParameter(MakeParameter(OffsetUid, 30).get()));
    EXPECT_EQ(Element.GetElementPosition()->GetBasePlaneOffset(), 20);
}

TEST_F(ElementParameters, AValidatorRefusesBeforeAnythingIsWritten)
{
    Parameters.AddEmbeddedParameter(MakeParameter(FlowUid, 5).get(), true);
    EXPECT_TRUE(Parameters.AddParameterOverride(std::make_unique<sample::OnlyUp>(FlowUid)));
    // A second override for the same parameter is turned down.
    EXPECT_FALSE(Parameters.AddParameterOverride(std::make_unique<sample::OnlyUp>(FlowUid)));
    // Cleared after the setup, so that the single notification counted below belongs to the
    // refused write.
    NotificationUtils::ClearNotifications();

    std::wstring error;
    EXPECT_FALSE(Parameters.SetParameter(MakeParameter(FlowUid, 4).get(), &error));
    EXPECT_EQ(error, L"too low");
    EXPECT_EQ(NotificationUtils::GetNotifications().size(), 1u);
    EXPECT_EQ(Read(FlowUid), 5);
    EXPECT_TRUE(Parameters.SetParameter(MakeParameter(FlowUid, 6).get()));
    EXPECT_EQ(Read(FlowUid), 6);
}

TEST_F(ElementParameters, AWrittenFamilyParameterMarksTheDrivenParameters)
{
    std::vector<OwnerPtr<IParameter>> family;
    family.push_back(MakeParameter(WidthUid, 100));
    Parameters.SetFamilyParameters(std::move(family));
    // The family already holds Width, so it cannot be embedded as well.
    EXPECT_FALSE(Parameters.AddEmbeddedParameter(MakeParameter(WidthUid, 1).get(), true));

    IRegenerator& regenerator = *Document.GetRegenerator();
    // Drops the marks left by the setup; the comparison below is with the whole list, so a
    // leftover would fail it.
    regenerator.ClearMarkLists();
    EXPECT_TRUE(Parameters.SetParameter(MakeParameter(WidthUid, 200).get()));
    EXPECT_EQ(regenerator.GetPlatformMarks(), std::vector{Parameters.GetDrivenParametersRdId()});
    EXPECT_EQ(Read(WidthUid), 200);
}

TEST_F(ElementParameters, AllParametersLeaveOutWhatACurvesCustomizerLeavesOut)
{
    const auto getUids = [&] {
        std::vector<UniIdentity> uids;
        for (const auto& parameter : Parameters.GetAllParameters())
            uids.push_back(parameter->GetParameterDefinitionUid());
        return uids;
    };
    Parameters.AddEmbeddedParameter(MakeParameter(FlowUid, 5).get(), true);
    // The order counts too: level and offset come first, then what is embedded.
    EXPECT_EQ(getUids(), (std::vector{GetParamDef_ElementAssociatedLevelBuiltInParameter()->GetUid(), OffsetUid, FlowUid}));
    // Once a customizer gives a parameter, its own comes first and the level and offset drop out,
    // while the embedded Flow stays.
    Customize().GivenUid = WidthUid;
    EXPECT_EQ(getUids(), (std::vector{WidthUid, FlowUid}));
}

TEST_F(ElementParameters, AnEmbeddedParameterIsACopyUntilWrittenBack)
{
    const auto flow = MakeParameter(FlowUid, 5);
    EXPECT_TRUE(Parameters.AddEmbeddedParameter(flow.get(), true));
    EXPECT_FALSE(Parameters.AddEmbeddedParameter(flow.get(), true));
    // Changes only the returned object, which is discarded at once; without SetParameter the
    // element still has 5.
    Parameters.GetParameterByUid(FlowUid)->SetValueAsDouble(6);
    EXPECT_EQ(Read(FlowUid), 5);

    const auto transaction = IUserTransaction::Create(&Document, L"write", false);
    // Written and then deleted within one transaction, so the rollback has two steps to take back:
    // it must restore the parameter, and with the value 5, not 7.
    Parameters.SetParameter(MakeParameter(FlowUid, 7).get());
    EXPECT_TRUE(Parameters.DeleteEmbeddedParameter(flow->GetParameterDefinitionId()));
    EXPECT_FALSE(Parameters.DeleteEmbeddedParameter(flow->GetParameterDefinitionId()));
    EXPECT_FALSE(Parameters.HasParameter(FlowUid));
    transaction->RollBack();
    EXPECT_EQ(Read(FlowUid), 5);
}

TEST_F(ElementParameters, AWrittenParameterLeavesThoseOfOtherElementsAlone)
{
    // This pole gets a default id for its level, as only its embedded parameter matters here.
    IElementParameters& others = *sample::Pole::Create(Document, {})->GetElementParameters();
    for (IElementParameters* const parameters : {&Parameters, &others})
        EXPECT_TRUE(parameters->AddEmbeddedParameter(MakeParameter(FlowUid, 0).get(), true));
    EXPECT_TRUE(Parameters.SetParameter(MakeParameter(FlowUid, 5).get()));
    EXPECT_EQ(Read(FlowUid), 5);
    EXPECT_EQ(others.GetParameterByUid(FlowUid)->GetValueAsDouble(), 0);
    // MakeParameter passed a null document, so the document seen here was supplied by the element.
    EXPECT_EQ(others.GetParameterByUid(FlowUid)->GetDocument(), &Document);
}
