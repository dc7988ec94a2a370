#include "TavoCommonData/CheckUtils.h"

namespace tavo
{
    namespace
    {
        std::function<void()>& GetCheck()
        {
            static std::function<void()> check;
            return check;
        }
    } // namespace

    void CheckUtils::CheckDocumentConsistencyByDebugControl()
    {
        if (GetCheck())
            GetCheck()();
    }

    void CheckUtils::SetCheck(std::function<void()> check)
    {
        GetCheck() = std::move(check);
    }
} // namespace tavo
