/*
 * Chooses the first menu screen from what the loading route brings along. A battle to be started
 * comes first, then the result of a finished one, and otherwise null leaves the choice to the
 * default.
 */
#include "app/meta/route_after_loading.h"

#include "config/classes/player_class_config.h"

namespace App::Client::Meta::Routes
{

using MatchResult = BattlePlayerFinishData::MatchResult;

// Without an answer of the meta server the battle has earned nothing so far.
template <class TRoute>
static std::shared_ptr<TRoute> WithRewardOf(const BattlePlayerFinishData& battle)
{
    auto route = std::make_shared<TRoute>();
    // With no reward the points keep the values the new route was made with.
    if (battle.Reward)
    {
        route->LeaguePoints = battle.Reward->LeaguePoints;
        route->LootPoints = battle.Reward->LootPoints;
        route->BonusLootPoints = battle.Reward->BonusLootPoints;
    }
    return route;
}

RoutePtr RouteAfterLoading(const MetaLoadingRoute& loading, bool isMatchResultProgressEnabled)
{
    // Checked before the battle data, so a result that came along is passed over when the next
    // battle is to start.
    if (loading.StartBattleOnLoad)
        return std::make_shared<MetaMainRoute>(true);

    const auto& battle = loading.BattleFinishData;
    if (!battle || battle->Outcome == MatchResult::Tutorial)
        return nullptr;

    if (isMatchResultProgressEnabled)
    {
        auto route = WithRewardOf<MetaMatchResultProgressRoute>(*battle);
        route->Kills = battle->KillCount;
        route->Place = battle->Place;
        // Null if the battle data has no player, so the screen has to expect a missing class.
        route->PlayerClass = battle->Player ? battle->Player->PlayerClass.Resource() : nullptr;
        return route;
    }

    auto route = WithRewardOf<MetaMatchRewardRoute>(*battle);
    // Any outcome but Won counts as no victory.
    route->IsVictory = battle->Outcome == MatchResult::Won;
    return route;
}

}
