#include "TavoModelInterface/ICoilPipe.h"

#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoIModelFactory.h"

using namespace zund;

namespace tavo
{
    const UniIdentity& ICoilPipe::GetImplementationUid()
    {
        static constexpr UniIdentity uid{GuidUtils::FromName("tavo::ICoilPipe")};
        return uid;
    }

    ICoilPipe* ICoilPipe::Create(const CoilPipeInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateCoilPipe(input);
    }

    void CoilPipeUtils::GetAllConnectedCoilPipes(ICoilPipe* coilPipe, std::set<ICoilPipe*>& connected)
    {
        std::vector<ICoilPipe*> found{coilPipe};
        while (!found.empty())
        {
            ICoilPipe* const next = found.back();
            found.pop_back();
            const IConnectorManager* const connectors = next && connected.insert(next).second ? std::as_const(*next).GetConnectorManager() : nullptr;
            if (!connectors)
                continue;
            for (const OwnerPtr<IConnector>& connector : connectors->GetConnectors())
                if (connector && connector->GetConnectorType() == ConnectorType::End)
                    found.push_back(TavoAndZundElementConverter::ToCoilPipe(connector->GetConnectedElement()));
        }
        connected.erase(nullptr);
    }
} // namespace tavo
