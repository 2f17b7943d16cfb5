#pragma once

#include "server/managers/i_battle_manager.h"
#include "server/players/i_server_mechanic.h"

namespace Api
{
class Router;
}

namespace Mechanic::Battle::Impl::Server
{

// Gives each connection an entry point, and makes that known to the battle manager.
class BattleMechanic final : public IServerMechanic
{
public:
    // which must outlive it
    explicit BattleMechanic(IBattleManager& battleManager) : _battleManager(battleManager) {}

    // Its routes must be removed before this mechanic ends.
    std::shared_ptr<Api::Router> MakeRouter();

    std::shared_ptr<IPlayerBattle> InitPlayerEntrypoint(const Lib::Engine::Guid& client,
                                                        IPlayerBattleHandler& handler) override;
    void DestroyPlayerEntrypoint(const Lib::Engine::Guid& client) override;

private:
    IBattleManager& _battleManager;
};

}
