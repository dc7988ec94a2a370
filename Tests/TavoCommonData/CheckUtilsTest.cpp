/*
 * Checks that the document consistency check warns of references to missing elements, and that it
 * stays silent while its debug switch is off.
 */
#include "TavoCommonData/CheckUtils.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "ZundFoundation/DebugModes.h"
#include "ZundModel/IDocument.h"

using namespace zund;

TEST(CheckUtils, MissingElementsAreWarnedOfWhileTheSwitchIsOn)
{
    IDocument* const document = IDocumentManager::Get()->NewDocument(false);
    // Clears the old warnings first, so the count belongs to this run alone.
    const auto findFaults = [] {
        DebugMessageMgr* const messages = DebugMessageMgr::GetDebugMessageMgr();
        messages->ClearDebugWarns();
        tavo::CheckUtils::CheckDocumentConsistencyByDebugControl();
        return messages->GetDebugWarns().size();
    };
    IElement* const first = ruk::ILevel::Create(document, L"1F", 0)->GetOwnerElement();
    IElement* const second = ruk::ILevel::Create(document, L"2F", 3000)->GetOwnerElement();
    first->GetBasicInformation()->SetTypeId(second->GetElementId());
    CheckDocumentConsistency.IsOn = true;
    EXPECT_EQ(findFaults(), 0u);
    // No element has this id, so the reference now leads nowhere. It stays so for the last check,
    // where the switch alone makes the difference.
    second->GetBasicInformation()->SetTypeId(ElementId(1000000));
    EXPECT_EQ(findFaults(), 1u);
    CheckDocumentConsistency.IsOn = false;
    EXPECT_EQ(findFaults(), 0u);
    IDocumentManager::Get()->CloseDocument(document);
}
