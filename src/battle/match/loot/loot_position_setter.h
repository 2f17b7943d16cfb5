#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

namespace Mechanic::Battle::Impl::Server::Loot
{

// Finds ground for dropped items: near the place of the drop, walkable, and not behind a wall.
class LootPositionSetter
{
public:
    explicit LootPositionSetter(const Lib::Engine::Pathfinding::BakedGraphProvider& ground);

    // Each is drawn by itself. Where none is found it is the place of the drop.
    std::vector<Vector2> GetLootDropPositions(std::size_t itemsAmount, Vector2 initialPosition) const;
    std::optional<Vector2> TryGetLootPosition(Vector2 initialPosition) const;

private:
    const Lib::Engine::Pathfinding::BakedGraphProvider& _ground;
    const float _radius;
    // what stops a fighter
    const std::int32_t _obstacles;
};

}
