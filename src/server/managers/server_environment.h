#pragma once

#include "server/managers/battle_manager.h"
#include "server/managers/battle_mechanic.h"
#include "server/managers/i_server_environment.h"

namespace Api
{
class IHttpClient;
}

namespace App::Server
{

// A dedicated battle server, one of the meta server's fleet.
class ServerEnvironment final : public IServerEnvironment
{
public:
    // of the id that names this machine's servers from start to start
    static constexpr const char* GUID_KEY = "SERVER_ENVIRONMENT#GUID_KEY";

    // Talks with the meta server that the settings name, or with this one. Nothing is sent yet.
    ServerEnvironment();
    explicit ServerEnvironment(std::shared_ptr<Api::IHttpClient> metaClient);

    Mechanic::Battle::Impl::Server::BattleManager& GetBattleManager() override { return _battleManager; }
    void InitializeAsync() override;
    std::shared_ptr<Api::Router> InitRouter() override { return _battleMechanic.MakeRouter(); }
    void OnUpdate() override { _battleManager.OnUpdate(); }
    void OnDestroy() override { _battleManager.OnDestroy(); }
    std::size_t UnansweredReports() const override { return _battleManager.UnansweredReports(); }

private:
    Mechanic::Battle::Impl::Server::BattleManager _battleManager;
    Mechanic::Battle::Impl::Server::BattleMechanic _battleMechanic{_battleManager};
};

}
