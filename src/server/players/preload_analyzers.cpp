#include "server/players/preload_analyzers.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/factory/inventory_helper.h"
#include "battle/foundation/model/i_battle_params.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "engine/base/numbers.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Server
{

static constexpr std::int32_t WindowCells = 3;

static std::int32_t CellOf(float coordinate)
{
    using Grid = MonsterPreloadAnalyzer;
    return std::clamp(Lib::Engine::TruncTo<std::int32_t>(coordinate / Grid::CELL_SIZE), 0, Grid::CELLS_NUM - 1);
}

void MonsterPreloadAnalyzer::Register(const ActorConfig& config, Vector2 position)
{
    auto& cell = _cells[std::size_t(CellOf(position.x) * CELLS_NUM + CellOf(position.y))];
    ++cell.MonstersOfTypeCount.GetOrAdd(ResourceId<ActorConfig>::GetId(&config));
}

MonsterPreloadAnalyzer::Counts MonsterPreloadAnalyzer::CountWindow(std::int32_t left, std::int32_t bottom) const
{
    Counts sums;
    for (auto x = left; x < left + WindowCells; ++x)
        for (auto y = bottom; y < bottom + WindowCells; ++y)
            for (auto& [monster, count] : _cells[std::size_t(x * CELLS_NUM + y)].MonstersOfTypeCount)
                sums.GetOrAdd(monster) += count;
    return sums;
}

const MonsterPreloadAnalyzer::Counts& MonsterPreloadAnalyzer::GetMonsterPreloadCount()
{
    if (_monsterPreloadCount)
        return *_monsterPreloadCount;

    auto& most = _monsterPreloadCount.emplace();
    for (std::int32_t left = 0; left <= CELLS_NUM - WindowCells; ++left)
        for (std::int32_t bottom = 0; bottom <= CELLS_NUM - WindowCells; ++bottom)
            for (auto& [monster, count] : CountWindow(left, bottom))
            {
                auto& known = most.GetOrAdd(monster);
                known = std::max(known, count);
            }
    return most;
}

const PlayerPreloadAnalyzer::Counts&
PlayerPreloadAnalyzer::GetAllPlayersSkills(const Model::IBattleParams& battleParams,
                                           const IPlayerStateProvider& playerStateHolder)
{
    if (_allPlayersSkills)
        return *_allPlayersSkills;

    auto& counts = _allPlayersSkills.emplace();
    auto count = [&](const auto& cards) {
        for (auto& card : cards)
            ++counts.GetOrAdd(card);
    };
    for (auto& player : playerStateHolder.NotFinishedPlayers())
        if (auto* human = battleParams.Players.Find(player))
            count(Shared::InventoryHelper::GetAlbumByMetaData(human->Equipment));
        else if (auto* bot = battleParams.Bots.Find(player))
            count(bot->Skills);
    return counts;
}

}
