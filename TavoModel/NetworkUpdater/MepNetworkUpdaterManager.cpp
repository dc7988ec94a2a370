#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"

#include <unordered_map>

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundGeometry/Curves.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        std::unordered_map<const IDocument*, OwnerPtr<MepNetworkUpdater>>& GetUpdaters()
        {
            static std::unordered_map<const IDocument*, OwnerPtr<MepNetworkUpdater>> updaters;
            return updaters;
        }
    } // namespace

    MepNetworkUpdaterManager* MepNetworkUpdaterManager::Get()
    {
        static MepNetworkUpdaterManager manager;
        return &manager;
    }

    MepNetworkUpdater* MepNetworkUpdaterManager::GetNetworkUpdater(const IDocument* document)
    {
        const auto updater = GetUpdaters().find(document);
        if (updater == GetUpdaters().end())
            return Warn(L"没有为文档创建过管网更新器?");
        return updater->second.get();
    }

    void MepNetworkUpdaterManager::OnCurveChange(const IElement* element, const ICurve3d& curve, const Coordinate3d& frame)
    {
        const auto updater = GetUpdaters().find(element->GetDocument());
        const IMepCurve* const former = updater == GetUpdaters().end() ? nullptr : TavoAndZundElementConverter::ToMepCurve(element);
        if (!former)
            return;
        const Vector3d formerEnds[] = {former->GetStartPoint(), former->GetEndPoint()};
        const Vector3d ends[] = {frame.GetWorldPoint(curve.GetStartPoint()), frame.GetWorldPoint(curve.GetEndPoint())};
        const Vector3d axis = (formerEnds[1] - formerEnds[0]).Normalize();
        const IConnectorManager* const connectors = former->GetConnectorManager();
        const auto isJoined = [&](int32_t end) {
            const IConnector* const connector = connectors ? connectors->GetConnectorById(end) : nullptr;
            return connector && connector->IsConnected();
        };
        const bool isHeld = isJoined(0) && isJoined(1);
        bool needsNeighbours = false;
        for (const int end : {0, 1})
            needsNeighbours |= (ends[end] - formerEnds[0]).Cross(axis).GetLength() > TavoConstants::TavoLengthTolerance ||
                               (isHeld && Vector3dUtils::Distance(ends[end], formerEnds[end]) > TavoConstants::MaxJointGap);
        updater->second->OnCurveChange(*former, needsNeighbours);
    }

    void MepNetworkUpdaterManager::On(IDocumentEventArgs* args)
    {
        IDocument* const pDocument = GetServedDocument(args);
        if (!pDocument)
            return;
        if (args->GetEventKind() == 4)
            GetUpdaters().erase(pDocument);
        else if ((args->GetEventKind() == 0 || args->GetEventKind() == 1) && !GetUpdaters().contains(pDocument))
            GetUpdaters().emplace(pDocument, std::make_unique<MepNetworkUpdater>(pDocument));
    }
} // namespace tavo
