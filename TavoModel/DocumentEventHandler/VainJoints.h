// Joints that were made in a transaction and can't hold. It ends anew without them, so that nothing follows them, or stays bent, turned or resized
// for them.
#pragma once

#include "TavoModelInterface/IConnector.h"

namespace tavo
{
    class MepNetworkUpdater;

    class VainJoints
    {
    public:
        static constexpr const wchar_t* Reason = L"连接点的位置或方向不符，连接已断开";

        // Cuts them, and tells the user. False when there are none, or the transaction can't end anew.
        bool EndWithout(const std::vector<const IConnector*>& connectors, zund::IDocument& document, MepNetworkUpdater& updater);

    private:
        bool m_CanEndAnew = true; // false when there was nothing to cut the last time
    };
} // namespace tavo
