#pragma once

#include "config/app_settings/ip_endpoint.h"
#include "net/meta/offline/meta_client_factory.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Mechanic::Battle::Model
{
struct BattlePlayerFinishData;
}

namespace Lib::Scene
{
class ISceneFacade;
}

namespace App
{
class NetworkHolder;
}

namespace App::Client
{

// Makes the successors of a facade, and outlives all that it has made.
class IFacadeBuilder
{
public:
    using FacadePtr = std::shared_ptr<Lib::Scene::ISceneFacade>;
    using FinishData = std::shared_ptr<const Mechanic::Battle::Model::BattlePlayerFinishData>;
    using ConnectionContext = Api::Protocol::Http::MetaClientFactory::ConnectionContext;

    virtual ~IFacadeBuilder() = default;

    // The finish data may be none. With startBattleOnLoad the player queues again at once.
    virtual FacadePtr CreateMetaFacade(FinishData finishData, bool startBattleOnLoad) = 0;

    // logs in anew, there; the finish data as above
    virtual FacadePtr CreateNewMetaFacade(const std::string& serverIp, std::uint32_t port, FinishData finishData) = 0;

    // Connects at once. Before the login it is an Error.
    virtual FacadePtr CreateBattleFacade(const Settings::IpEndpoint& server, std::string battleId,
                                         std::string battleSceneName, std::int32_t teamSize) = 0;

    virtual App::NetworkHolder& NetworkHolder() const = 0;
    virtual ConnectionContext GetConnectionContext() const = 0;
};

}
