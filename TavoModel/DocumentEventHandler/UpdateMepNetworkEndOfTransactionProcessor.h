// Lets the neighbours follow all that a transaction has moved.
#pragma once

#include "TavoModel/DocumentEventHandler/JointCheck.h"
#include "TavoModel/DocumentEventHandler/VainJoints.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    // Brings the networks in line at the end of a transaction. The updater first keeps the moves,
    // then joints that can't hold are looked for among its pending elements, and only if the
    // transaction need not end anew for them are the heights held and the pending networks
    // updated. The document's updater carries the pending elements through these steps.
    class UpdateMepNetworkEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor
    {
    public:
        explicit UpdateMepNetworkEndOfTransactionProcessor(zund::IDocument*) : m_Id(GenerateId()) {}
        int64_t GetId() const override { return m_Id; }

        void Process(zund::IDocument* pDocument) override
        {
            if (!pDocument)
                return void(zund::Warn(L"pDocument为空"));
            MepNetworkUpdater* const pMepNetworkUpdater = MepNetworkUpdaterManager::GetNetworkUpdater(pDocument);
            if (!pMepNetworkUpdater)
                return void(zund::Warn(L"pMepNetworkUpdater为空"));
            pMepNetworkUpdater->KeepMoves();
            // Joints are looked for only while the updater is switched on. When EndWithout answers
            // true the transaction ends anew, so the rest must not run now: it would have
            // neighbours follow joints that are being cut.
            if (pMepNetworkUpdater->IsSwitchedOn() && m_VainJoints.EndWithout(GetAskewJoints(*pDocument, *pMepNetworkUpdater), *pDocument, *pMepNetworkUpdater))
                return;
            pMepNetworkUpdater->HoldHeights();
            std::set<IMepCurve*> unresolved; // the updater has told the user of them
            pMepNetworkUpdater->UpdatePendingNetworks(false, unresolved);
            pMepNetworkUpdater->OnTransactionEnding();
        }

    private:
        // Of what was moved: nothing could follow by them.
        static std::vector<const IConnector*> GetAskewJoints(const zund::IDocument& document, const MepNetworkUpdater& updater)
        {
            std::vector<const IConnector*> connectors;
            for (const zund::ElementId& id : updater.GetPendingIds())
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(document).GetElement(id)))
                    if (JointCheck::IsNewAndAskew(connector))
                        connectors.push_back(connector);
            return connectors;
        }

        int64_t m_Id;
        // A member and not a local, since its flag must last from one call of Process to the next.
        VainJoints m_VainJoints;
    };
} // namespace tavo
