/*
 * Checks how long an entry of PerDocument lives, once for each value of isFamily: a second Add
 * returns null and leaves the 7 in place, and after the document is closed Find returns null
 * again.
 */
#include <gtest/gtest.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/MepElement/PerDocument.h"

TEST(PerDocument, AnEntryStaysTheFirstOneUntilItsDocumentCloses)
{
    tavo::PerDocument<int> numbers;
    for (const bool isFamily : {false, true})
    {
        zund::IDocument* const document = ProjectDocument::GetManager().NewDocument(isFamily);
        EXPECT_EQ(numbers.Find(document), nullptr);
        numbers.Get(document) = 7;
        EXPECT_EQ(numbers.Add(document, std::make_unique<int>(8)), nullptr);
        EXPECT_EQ(numbers.Get(document), 7);
        ProjectDocument::GetManager().CloseDocument(document);
        EXPECT_EQ(numbers.Find(document), nullptr);
    }
}
