/*
 * Runs the battle pass of an account: which rewards its points have earned, handing them out, and
 * the change from one lap to the next. Rewards that are claimed go through ReceivePassReward,
 * which remembers them in Pass.Rewards; EnterCurrentLap gives those that weren't claimed and keeps
 * their loot until ViewBattlePass reports it. The code relies on a season's stages being sorted by
 * rising points.
 */
#include "local_meta/rules/battle_pass.h"

#include "config/meta/battle_pass_config.h"
#include "config/meta/crate_config.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/loot.h"
#include "local_meta/rules/tasks.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Configs;

// Hands out a reward by the actual type of its item. An item of another type gives empty loot, not
// an error.
static Loot Give(Account& account, const Reward& reward)
{
    if (auto* money = dynamic_cast<const CurrencyReward*>(reward.Item.get()))
        return {GiveMoney(account, money->Type, money->Amount)};
    if (auto* crate = dynamic_cast<const CrateReward*>(reward.Item.get()))
        return GiveContents(account, *crate->Crate);
    if (auto* loot = dynamic_cast<const LootReward*>(reward.Item.get()))
        return {GiveItem(account, loot->Item())};
    return {};
}

// the ids of the rewards that he has earned, taken or not
static std::vector<std::string> EarnedRewards(const BattlePassSeasonConfig& season, const PassProgress& pass)
{
    std::vector<std::string> ids;
    for (auto& stage : season.Stages)
    {
        // With stages at 100, 200 and 300, 250 points earn the first two. A premium pass adds a
        // second id for each of these, four in all, also for stages reached before it was
        // obtained.
        if (pass.Points < stage.Points)
            break;
        ids.push_back(stage.MetaUid);
        if (pass.HasPremium)
            ids.push_back(stage.MetaUid + std::string(BattlePassSeasonConfig::PREMIUM_REWARD_POSTFIX));
    }
    return ids;
}

void EnterCurrentLap(Account& account)
{
    PassProgress lap;
    // Without a running season the lap keeps its default values, so an account whose season has
    // ended is moved to an empty pass.
    if (auto* season = CurrentSeasonOf(account))
    {
        lap.Season = season->MetaUid;
        lap.LapStart = season->Start().ToUnixSeconds();
    }
    // The start counts as well as the season: the same season running again is a new lap.
    if (account.Pass.Season == lap.Season && account.Pass.LapStart == lap.LapStart)
        return;

    // The new lap is put in place before anything is given, so whatever Give books to the pass
    // falls on the new one. Loot of an earlier lap that hasn't been reported yet is kept and added
    // to.
    auto last = std::exchange(account.Pass, lap);
    auto& loot = last.PreviousSeasonLoot;
    if (auto* season = GameOf(account).BattlePassConfig->GetConfigByMetaUid(last.Season))
        for (auto& id : EarnedRewards(*season, last))
            if (!last.Rewards.Contains(id))
                std::ranges::move(Give(account, *season->FindRewardByMetaUid(id)), std::back_inserter(loot));

    account.Pass.PreviousSeasonLoot = std::move(loot);
    // what the last lap gave advances no task of this one
    account.Pass.Tasks.Clear();
}

Models::BattlePassViewResult ViewBattlePass(Account& account)
{
    auto& pass = account.Pass;
    std::vector<std::string> received;
    for (auto& reward : pass.Rewards)
        received.push_back(reward.Key);
    // exchange hands over the loot and leaves an empty list, so the account has to be stored after
    // this view.
    return {pass.Points, pass.HasPremium,    std::move(received),
            pass.Season, ViewTasks(account), std::exchange(pass.PreviousSeasonLoot, {})};
}

Models::BattlePassViewResult ClaimTask(Account& account, const Calls::BattlePassClaimTaskRequest& request)
{
    ClaimTaskPoints(account, request.Slot);
    return ViewBattlePass(account);
}

Loot ReceivePassReward(Account& account, const Calls::BattlePassReceiveRewardRequest& request)
{
    // A repeated request gets the loot of the first one and nothing is given again. This comes
    // before the check of the season and the points.
    if (auto* given = account.Pass.Rewards.Find(request.Stage))
        return *given;

    auto* season = CurrentSeasonOf(account);
    if (!season || std::ranges::count(EarnedRewards(*season, account.Pass), request.Stage) == 0)
        throw Refusal("No such reward has been earned.");
    // Being recorded here also keeps EnterCurrentLap from giving the reward a second time.
    return account.Pass.Rewards.Add(request.Stage, Give(account, *season->FindRewardByMetaUid(request.Stage)));
}

// The season is tested first, so without one the flag isn't touched. exchange returns the old
// flag, so the result is true only when the pass is new.
bool GivePass(Account& account) { return CurrentSeasonOf(account) && !std::exchange(account.Pass.HasPremium, true); }

std::int32_t GivePassLevels(Account& account, std::int32_t levels)
{
    auto* season = CurrentSeasonOf(account);
    if (!season)
        return 0;

    auto& points = account.Pass.Points;
    // With stages at 0, 100, 250 and 450 and 130 points, one level gives present 100 and reached
    // 250, so the points become 250 + 130 - 100 = 280. Two levels would make 480, which is cut to
    // the last stage's 450. When no stage is left, the points stay as they are and the result is
    // 0.
    std::int32_t given = 0, present = 0, reached = 0;
    for (auto& stage : season->Stages)
        if (stage.Points <= points)
            present = stage.Points;
        else if (given < levels)
        {
            reached = stage.Points;
            ++given;
        }

    // what he has earned towards the next level stays his
    if (given > 0)
        points = std::min(reached + points - present, season->Stages.back().Points);
    return given;
}

}
