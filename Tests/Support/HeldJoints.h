// Tests of edits after which joints hold, or nothing is changed and the user is told.
#pragma once

#include <gtest/gtest.h>

#include "Support/PipeNetwork.h"

namespace sample
{
    // Compares the text DescribeNetwork gives before and after an edit, so a change counts only if
    // it shows in that text. The document is a member, so each test starts with a fresh one.
    template <class Document>
    class HeldJoints : public testing::Test
    {
    protected:
        // The edit has to make Change return false, leave the description as it was and add
        // exactly one transaction error.
        template <class Edit>
        void ExpectRefused(Edit edit, const char* name)
        {
            const std::string before = DescribeNetwork(*m_Network);
            const size_t errorCount = zund::UserTransactionUtils::GetTransactionErrors(m_Network).size();
            EXPECT_FALSE(m_Network.Change(edit)) << name;
            EXPECT_EQ(DescribeNetwork(*m_Network), before) << name;
            EXPECT_EQ(zund::UserTransactionUtils::GetTransactionErrors(m_Network).size(), errorCount + 1) << name;
        }
        // Undoes it.
        template <class Edit>
        void ExpectSound(Edit edit, const char* name)
        {
            const std::string before = DescribeNetwork(*m_Network);
            EXPECT_TRUE(m_Network.Change(edit)) << name;
            EXPECT_EQ(DescribeBadJoints(*m_Network), "") << name;
            const std::string after = DescribeNetwork(*m_Network);
            EXPECT_NE(after, before) << name;
            // Joints that hold must also be stable: regenerating every element again may not alter
            // the description.
            m_Network.Change([&] { RegenerateAll(); });
            EXPECT_EQ(DescribeNetwork(*m_Network), after) << name << ", regenerated once more";
            zund::UndoRedoUtils::Undo(m_Network);
            // The regeneration may have left an undo step of its own. If so, the first undo takes
            // back only that, and a second is needed for the edit.
            if (DescribeNetwork(*m_Network) != before)
                zund::UndoRedoUtils::Undo(m_Network);
            EXPECT_EQ(DescribeNetwork(*m_Network), before) << name;
        }

        // Has to run inside Change. The ids are gathered first, so that regeneration doesn't run
        // while the elements are being walked.
        void RegenerateAll()
        {
            std::vector<zund::ElementId> ids;
            for (const zund::IElement* const element : m_Network->GetAllElements())
                ids.push_back(element->GetElementId());
            m_Network->GetRegenerator()->RegenerateElements(ids);
        }

        Document m_Network;
    };
} // namespace sample
