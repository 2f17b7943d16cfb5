#pragma once

#include "client/battle/facade/player_battle.h"

namespace Mechanic::Battle::Impl::Client
{

// Turns a battle client into a battle's connection.
class BattleMechanic
{
public:
    explicit BattleMechanic(std::shared_ptr<Api::IClient> client) : _client(std::move(client)) {}

    std::unique_ptr<PlayerBattle> GetPlayerEntrypoint(PlayerBattle::Handlers handlers) const
    {
        return std::make_unique<PlayerBattle>(_client, std::move(handlers));
    }

private:
    const std::shared_ptr<Api::IClient> _client;
};

}
