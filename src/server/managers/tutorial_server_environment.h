#pragma once

#include "server/managers/battle_mechanic.h"
#include "server/managers/i_server_environment.h"
#include "server/managers/tutorial_battle_manager.h"

namespace App::Server
{

// The battle server inside a client, for a new player's first battle.
class TutorialServerEnvironment final : public IServerEnvironment
{
public:
    // The client tells both once it has logged in.
    void SetPlayer(const Lib::Engine::Guid& player) { _battleManager.SetPlayer(player); }
    void UpdateTutorialFlags(std::vector<std::string> flags) { _battleManager.SetTutorialFlags(std::move(flags)); }

    Mechanic::Battle::Impl::Server::TutorialBattleManager& GetBattleManager() override { return _battleManager; }
    void InitializeAsync() override {}
    std::shared_ptr<Api::Router> InitRouter() override { return _battleMechanic.MakeRouter(); }
    void OnUpdate() override { _battleManager.OnUpdate(); }
    void OnDestroy() override { _battleManager.OnDestroy(); }
    std::size_t UnansweredReports() const override { return 0; }

private:
    Mechanic::Battle::Impl::Server::TutorialBattleManager _battleManager;
    Mechanic::Battle::Impl::Server::BattleMechanic _battleMechanic{_battleManager};
};

}
