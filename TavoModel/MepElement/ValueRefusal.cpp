/*
 * Vets values meant for a panel and keeps the reason for a refusal until the panel can show it.
 * The checks and setters that run inside WriteOrTellWhy leave their reason through RefuseValue,
 * and WriteOrTellWhy hands the last one out if the write fails.
 */
#include "TavoModel/MepElement/ValueRefusal.h"

#include <utility>

#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        thread_local std::wstring s_Reason; // of the value that is being written; several threads load a document
    }

    Refusal RefuseValue(const std::wstring& reason, std::source_location where)
    {
        s_Reason = reason;
        return Warn(reason, where);
    }

    bool IsHeight(double height)
    {
        // Adding the tolerance changes nothing once a double is too coarse at that magnitude; NaN
        // and both infinities fail the comparison as well.
        return height + TavoConstants::TavoLengthTolerance > height || RefuseValue(L"高度超出允许范围");
    }

    bool IsSectionSize(double size, const std::wstring& reason, std::source_location where)
    {
        if (size > TavoConstants::MaxMepCurveLength)
            return RefuseValue(L"尺寸超出允许范围", where);
        return TavoMathUtils::IsSize(size) || RefuseValue(reason, where);
    }

    bool WriteOrTellWhy(std::wstring* error, const std::function<bool()>& write)
    {
        // The outer reason is put aside and restored below, so a nested write can't replace the
        // reason of the one around it.
        std::wstring outer = std::exchange(s_Reason, L"参数值无效");
        const bool isWritten = write();
        const std::wstring reason = std::exchange(s_Reason, std::move(outer));
        if (!isWritten && error)
            *error = reason;
        return isWritten;
    }
} // namespace tavo
