/*
 * Checks how parameters convert or refuse values according to their storage type, and how
 * definition libraries store, load and replace definitions. The parameter tests write through one
 * setter and read back through several getters, mostly on parameters without a document. The
 * library tests compare the common library, reached with a null document, with a loaded one and
 * with those of single documents.
 */
#include "ZundModel/IParameter.h"

#include <gtest/gtest.h>

#include "ZundModel/IDocument.h"

using namespace zund;
using ParameterStorageType::Boolean;
using ParameterStorageType::Double;
using ParameterStorageType::Integer;
using ParameterStorageType::Text;

namespace
{
    // The default uid is there because a parameter can't be made without a valid one:
    // RefusesValuesOfAnotherKind shows that an empty identity yields null.
    OwnerPtr<IParameter> MakeParameter(ParameterStorageType type, const UniIdentity& uid = GuidUtils::FromName("Any"))
    {
        return IParameter::CreateParameter(nullptr, type, {}, uid, ParameterProcessType::Type3);
    }
} // namespace

TEST(Parameter, NumbersTurnIntoOneAnother)
{
    // Integer cuts towards zero on writing, so -10.8 is stored as -10 and also reads back as
    // -10.0. Boolean keeps just the truth of 7.0 and reads as 1. Double keeps 1e300 whole, but as
    // an int it doesn't fit and reads as 0.
    const struct
    {
        ParameterStorageType Type;
        double Written;
        bool AsBool;
        int AsInt;
        double AsDouble;
    } cases[] = {{Integer, 3.0, true, 3, 3.0},
                 {Integer, -10.8, true, -10, -10.0},
                 {Double, 2.5, true, 2, 2.5},
                 {Boolean, 7.0, true, 1, 1.0},
                 {Double, 1e300, true, 0, 1e300}};
    for (const auto& [type, written, asBool, asInt, asDouble] : cases)
    {
        const auto parameter = MakeParameter(type);
        EXPECT_TRUE(parameter->SetValueAsDouble(written));
        EXPECT_EQ(parameter->GetValueAsBool(), asBool) << written;
        EXPECT_EQ(parameter->GetValueAsInt(), asInt) << written;
        EXPECT_EQ(parameter->GetValueAsDouble(), asDouble) << written;
    }
    const auto count = MakeParameter(Integer);
    count->SetValueAsInt(5);
    // Writing is stricter than reading: 1e12 is beyond a 32-bit int, so the setter refuses it and
    // the 5 stays.
    EXPECT_FALSE(count->SetValueAsDouble(1e12));
    EXPECT_EQ(count->GetValueAsInt(), 5);
}

TEST(Parameter, ATextMayHoldAnInteger)
{
    const auto parameter = MakeParameter(Text);
    EXPECT_TRUE(parameter->SetValueAsInt(7));
    // The storage type of the value follows the last write, 4 after the integer and 6 after the
    // text. The declared type of the parameter remains Text throughout.
    EXPECT_EQ(parameter->GetParameterValueStorage()->GetStorageType(), 4);
    EXPECT_EQ(parameter->GetValueAsInt(), 7);
    EXPECT_EQ(parameter->GetValueAsString(), L"");
    EXPECT_TRUE(parameter->SetValueAsString(L"七"));
    EXPECT_EQ(parameter->GetParameterValueStorage()->GetStorageType(), 6);
    EXPECT_EQ(parameter->GetValueAsInt(), 0);
    EXPECT_EQ(parameter->GetParameterType()->GetStorageType(), Text);
}

TEST(Parameter, RefusesValuesOfAnotherKind)
{
    const auto text = MakeParameter(Text);
    text->SetValueAsString(L"a");
    // A refused write returns false and leaves the earlier value in place.
    EXPECT_FALSE(text->SetValueAsDouble(1.0));
    EXPECT_FALSE(text->SetValueAsElementId(ElementId(1)));
    EXPECT_EQ(text->GetValueAsString(), L"a");
    const auto id = MakeParameter(ParameterStorageType::ElementId);
    EXPECT_FALSE(id->GetValueAsElementId().IsValid());
    EXPECT_FALSE(id->SetValueAsInt(1));
    EXPECT_FALSE(MakeParameter(Double, UniIdentity()));
    EXPECT_FALSE(IParameter::IsValidParameter(IParameter::CreateInvalidParameter()));
}

TEST(Parameter, ACopyKeepsEverything)
{
    const auto parameter = IParameter::CreateParameter(nullptr, Text, {false, true, false, true}, GuidUtils::FromName("Any"), ParameterProcessType::Type4);
    parameter->SetValueAsInt(7);
    const auto copy = parameter->Clone();
    // Written after cloning: a copy that shared its value with the original would no longer read
    // 7.
    parameter->SetValueAsString(L"later");
    EXPECT_EQ(copy->GetValueAsInt(), 7);
    EXPECT_EQ(copy->GetAttributes(), (ParameterAttributes{false, true, false, true}));
    EXPECT_EQ(copy->GetProcessType(), ParameterProcessType::Type4);
    EXPECT_EQ(copy->GetParameterDefinitionUid(), parameter->GetParameterDefinitionUid());
}

TEST(ParameterDefinitionLibrary, AnOpenedDocumentKnowsWhatWasStoredWithIt)
{
    const UniIdentity oldUid = GuidUtils::FromName("Old");
    const UniIdentity newUid = GuidUtils::FromName("New");
    IParameterDefinition::Create(oldUid, L"旧", L"", Text);
    // Saved between the two definitions, so the stored library knows the old one but not the new
    // one.
    const NdbValue stored = NdbObjectUtils::Save(IParameterDefinitionLibrary());

    const IParameterDefinition* const added = IParameterDefinition::Create(newUid, L"新", L"", Double);
    EXPECT_EQ(IParameterDefinitionLibrary().GetParameterDefinition(newUid), added);
    // A fresh library already knows the new definition, as the check above shows. Loading must
    // therefore replace the contents, not add to them.
    IParameterDefinitionLibrary opened;
    ASSERT_TRUE(NdbObjectUtils::LoadInto(opened, stored));
    EXPECT_EQ(opened.GetParameterDefinitionIdByUid(newUid), ParameterDefinition::InvalidId);
    EXPECT_EQ(opened.GetParameterDefinition(oldUid)->GetName(), L"旧");
    EXPECT_TRUE(opened.AddParameterDefinition(added));
    // The added definition gets the same id here as in the common library.
    EXPECT_EQ(opened.GetParameterDefinitionIdByUid(newUid), IParameterDefinitionLibrary::Get(nullptr)->GetParameterDefinitionIdByUid(newUid));
}

TEST(ParameterDefinitionLibrary, ADefinitionIsReplacedInOneDocumentOnly)
{
    const IParameterDefinition* const present = IParameterDefinition::Create(GuidUtils::FromName("Kd"), L"Kd", L"", Double);
    // A uid already in use gives back the present definition. The new name and type are ignored.
    EXPECT_EQ(IParameterDefinition::Create(present->GetUid(), L"other", L"", Text), present);

    // As an old document has it.
    NdbValue stored = NdbObjectUtils::Save(*present);
    // Create can't make a second definition with this uid, so the saved data is copied, its
    // storage type changed from Double to Text, and the result loaded.
    auto node = std::make_shared<NdbObjectMemoryModelGroupNode>(**stored.As<NdbValue::Object>());
    node->SetProperty(L"StorageType", NdbValue(int64_t(Text)));
    const auto old = OwnerCast<IParameterDefinition>(NdbObjectUtils::Load(NdbValue(NdbValue::Object(node))));
    ASSERT_TRUE(old);

    IDocument document;
    IDocument other;
    IParameterDefinitionLibrary* const library = IParameterDefinitionLibrary::Get(&document);
    library->AddParameterDefinition(old.get());
    const auto parameter = IParameter::CreateParameter(&document, Text, {}, present->GetUid(), ParameterProcessType::Type3);
    EXPECT_EQ(parameter->GetParameterDefinition()->GetStorageType(), Text);
    EXPECT_EQ(IParameterDefinitionLibrary::Get(&other)->GetParameterDefinition(present->GetUid()), present);
    library->AddParameterDefinition(present);
    // The parameter looks up its definition through the document on each call and so follows the
    // replacement. Its own type was fixed at creation.
    EXPECT_EQ(parameter->GetParameterDefinition()->GetStorageType(), Double);
    EXPECT_EQ(parameter->GetParameterType()->GetStorageType(), Text);
}
