#pragma once

#include "battle/foundation/identity/subject.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/system.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootRegistry;
}

namespace Mechanic::Battle::Impl::Shared::System
{

// Asks for the exchange when a player taps on loot. It does nothing by itself.
class LootCollectionHandler final : public ECS::System
{
public:
    using Players = Lib::Engine::Map<Lib::Engine::Guid, Component::Subject>;

    LootCollectionHandler(const Server::Loot::LootRegistry& lootRegistry, const Players& players)
        : _lootRegistry(lootRegistry),
          _players(players)
    {}

    // For a player with a fighter. The loot's identity may be any number.
    void CollectLoot(const Lib::Engine::Guid& playerId, std::uint32_t lootId);

protected:
    void OnUpdate() override {}

private:
    const Server::Loot::LootRegistry& _lootRegistry;
    const Players& _players;
};

}
