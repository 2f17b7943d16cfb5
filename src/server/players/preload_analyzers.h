#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "engine/base/ordered_map.h"

#include <optional>
#include <vector>

namespace Mechanic::Battle
{
class IPlayerStateProvider;
}

namespace Mechanic::Battle::Model
{
class IBattleParams;
}

// How many views of each kind a client makes before the battle, so that it need make none in a fight. The first answer
// holds for the whole battle: all players get the same.
namespace Mechanic::Battle::Impl::Server
{

// Of each kind of monster as many as can be in view at once: the most that stand in any three by three cells.
class MonsterPreloadAnalyzer
{
public:
    using ActorConfig = Shared::Configs::Actor::ActorConfig;
    using Counts = Lib::Engine::Map<ResourceId<ActorConfig>, std::int32_t>;

    static constexpr std::int32_t MAP_SIZE = 1200;
    static constexpr float CELL_SIZE = 20;
    static constexpr std::int32_t CELLS_NUM = 60;

    // Places off the map count for its rim.
    void Register(const ActorConfig& config, Vector2 position);

    const Counts& GetMonsterPreloadCount();

private:
    struct MonsterCell
    {
        Counts MonstersOfTypeCount;
    };

    Counts CountWindow(std::int32_t left, std::int32_t bottom) const;

    // column by column
    std::vector<MonsterCell> _cells{CELLS_NUM * CELLS_NUM};
    std::optional<Counts> _monsterPreloadCount;
};

// Of each card as many as are held by those who are still in the battle.
class PlayerPreloadAnalyzer
{
public:
    using Counts = Lib::Engine::Map<Shared::Component::Inventory::Card, std::int32_t>;

    const Counts& GetAllPlayersSkills(const Model::IBattleParams& battleParams,
                                      const IPlayerStateProvider& playerStateHolder);

private:
    std::optional<Counts> _allPlayersSkills;
};

}
