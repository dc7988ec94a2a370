// Why something can't be done, and the elements on which it founders: what the user reads beside "管网更新失败!". Checks hand it on as it is.
#pragma once

#include <set>
#include <string>

#include "ZundModel/IDocument.h"

namespace tavo
{
    struct RefusalReason
    {
        static constexpr const wchar_t* NoRoom = L"位置不足，无法连接";
        static constexpr const wchar_t* NoFitting = L"无法生成新的管件";

        std::wstring Text;
        std::set<zund::ElementId> ElementIds;

        void Show(const zund::IDocument& document) const;
        void RefuseTransaction(zund::IDocument& document) const; // at its end nothing stays of it
    };
} // namespace tavo
