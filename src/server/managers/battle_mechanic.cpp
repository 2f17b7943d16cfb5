/*
 * Ties connections to the battle manager. The router makes a domain for a player, and the entry
 * point made for a client is both registered with the manager and handed back to the caller.
 */
#include "server/managers/battle_mechanic.h"

#include "server/players/battle_domain.h"
#include "server/players/player_battle.h"

namespace Mechanic::Battle::Impl::Server
{

using Lib::Engine::Guid;

std::shared_ptr<Api::Router> BattleMechanic::MakeRouter()
{
    return std::make_shared<Api::Router>(Api::Router::DomainList{[this](const Guid& player, const auto& writer) {
        return std::make_unique<App::Server::Domain::BattleDomain>(*this, writer, player);
    }});
}

std::shared_ptr<IPlayerBattle> BattleMechanic::InitPlayerEntrypoint(const Guid& client, IPlayerBattleHandler& handler)
{
    // Shared, because the manager holds it as well; it lives until the last holder lets go.
    auto entrypoint = std::make_shared<PlayerBattle>(client, handler);
    try
    {
        _battleManager.AddPlayerEntrypoint(client, entrypoint, handler);
    }
    catch (...)
    {
        // his domain gets none, and so would never remove it
        _battleManager.RemovePlayerEntrypoint(client);
        throw;
    }
    return entrypoint;
}

void BattleMechanic::DestroyPlayerEntrypoint(const Guid& client) { _battleManager.RemovePlayerEntrypoint(client); }

}
