/*
 * Puts an override on the zoom factor of a bare element and checks which values SetParameter then
 * takes: those below 0.001 and those that aren't finite are refused with a message, while the
 * limit itself is accepted.
 */
#include <gtest/gtest.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/ParameterValidator/ZoomFactorParameterValidator.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

TEST(ZoomFactor, OfAPlanSymbolIsNeverTooSmallToSee)
{
    ProjectDocument document;
    const UniIdentity uid = GetParamDef_TwoDSymbol_ZoomFactorParameter()->GetUid();
    IElementParameters& parameters = *IPureGraphicsElement::Create(document, nullptr, OrdinaryElement)->GetElementParameters();
    const OwnerPtr<IParameter> factor = IParameter::CreateParameter(document, ParameterStorageType::Double, {}, uid, ParameterProcessType::Type3);
    factor->SetValueAsDouble(1);
    parameters.AddEmbeddedParameter(factor.get(), true);
    ASSERT_TRUE(parameters.AddParameterOverride(std::make_unique<ZoomFactorParameterValidatorCustomizedOverride>(uid)));
    const double nothing = std::nan(""), endless = std::numeric_limits<double>::infinity();
    // NaN gives false in every comparison and infinity isn't below the limit, so a plain "less
    // than 0.001" would let both through.
    for (const double refused : {0.0005, 0.0, -1.0, nothing, endless})
    {
        std::wstring message;
        factor->SetValueAsDouble(refused);
        EXPECT_FALSE(parameters.SetParameter(factor.get(), &message)) << refused;
        EXPECT_TRUE(message.ends_with(L"不能小于0.001"));
        // Asks the element again, since factor itself already holds the refused value.
        EXPECT_EQ(parameters.GetParameterByUid(uid)->GetValueAsDouble(), 1);
    }
    factor->SetValueAsDouble(0.001);
    EXPECT_TRUE(parameters.SetParameter(factor.get()));
    EXPECT_EQ(parameters.GetParameterByUid(uid)->GetValueAsDouble(), 0.001);
}
