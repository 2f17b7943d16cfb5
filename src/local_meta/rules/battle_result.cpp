/*
 * Books what one finished battle brings a player: loot points, league points, task progress,
 * battle count and best place, and perhaps the next game mode. FinishBattle checks the request,
 * then calls the helpers and collects in its result the amounts they booked. The game mode comes
 * last because it depends on the battle count and the best place updated just before.
 */
#include "local_meta/rules/battle_result.h"

#include "config/meta/battle_pass_events.h"
#include "config/meta/reward_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "engine/base/numbers.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/leagues.h"
#include "local_meta/rules/micro_leagues.h"
#include "local_meta/rules/tasks.h"
#include "local_meta/rules/wallet.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Configs;

// Serves as the upper bound for reported places and for the place looked up in the league.
static constexpr int LastPlace = LeagueConfig::League::NUM_PLACES;

// The bonus is reported without the pass too: the screen shows dimmed what he misses.
static void BookLootPoints(Account& account, int squadSize, int place, Models::PlayerFinishResult& result)
{
    auto& rewards = *GameOf(account).RewardConfig;
    result.LootPoints = EarnLootPointsWithinCap(account, rewards.GetLootpoints(squadSize, place));
    // The bonus is worked out from the points actually earned, so points lost to the cap bring
    // none. It is truncated: 15 points at a multiplier of 0.5 give 7.
    result.BonusLootPoints =
        Lib::Engine::TruncTo<std::int32_t>(float(result.LootPoints) * rewards.PremiumPassLootpointBonusMult);
    if (account.Pass.HasPremium)
        Earn(account, CurrencyType::Lootpoints, result.BonusLootPoints);
}

static std::int32_t BookLeaguePoints(Account& account, const Participation& participation, int place)
{
    // a squad has the place of the first of its members
    const auto points =
        OverallLeagueOf(account).GetPoints(std::min((place - 1) * participation.SquadSize + 1, LastPlace));
    // The class has a ladder of its own and gets the same points, which come from the overall
    // league. A participation without a class skips it.
    if (!participation.Class.empty())
        AddLeaguePoints(account, participation.Class, points);

    // The micro league, the event and the answer use the change that the overall ladder returns,
    // not the points put in.
    const auto change = AddLeaguePoints(account, OverallLadder, points);
    AddMicroLeaguePoints(account, change);
    Count<LeaguePointsAwardedEvent>(account, change);
    return change;
}

// All conditions that the mode names must be met.
static void MoveOnGameMode(Account& account)
{
    auto* mode = GameOf(account).ScenarioCollectionConfig->GetGameMode(account.GameMode);
    if (!mode || !mode->GoToNextMode || !mode->NextMode)
        return;
    // A condition that the mode doesn't name falls back to one that is met anyway: at least 0
    // battles, or a best place up to the last. The account moves at most one mode per battle.
    if (account.BattlesPlayed >= mode->BattlesPlayed.value_or(0) &&
        account.BestPlace <= mode->BestPlace.value_or(LastPlace))
        account.GameMode = mode->NextMode->MetaId;
}

Models::PlayerFinishResult FinishBattle(Account& account, const Participation& participation,
                                        const Calls::BattlePlayerFinishRequest& request)
{
    // Both checks come before any booking, and the range check also makes the cast to int below
    // lossless.
    if (request.Place < 1 || request.Place > LastPlace)
        throw Refusal("There is no such place.");
    if (std::ranges::any_of(request.Events, [](auto& event) { return event.Value < 0; }))
        throw Refusal("An event can't be negative.");

    const auto place = static_cast<int>(request.Place);
    Models::PlayerFinishResult result;
    BookLootPoints(account, participation.SquadSize, place, result);
    result.LeaguePoints = BookLeaguePoints(account, participation, place);

    CountReported(account, request.Events);
    Count<BattlesEvent>(account, 1);
    // The condition converts to 1 or 0, so a victory alone or a lower place adds nothing.
    Count<SquadModeVictoriesEvent>(account, place == 1 && participation.SquadSize > 1);

    account.BattlesPlayed = Sum(account.BattlesPlayed, 1);
    // 0 stands for no battle yet and must not win the min: places 7, 3 and 9 in turn give a best
    // place of 7, 3 and 3.
    account.BestPlace = account.BestPlace == 0 ? place : std::min(account.BestPlace, place);
    MoveOnGameMode(account);
    return result;
}

}
