#include "local_meta/rules/micro_leagues.h"

#include "config/battle_rules/name_dictionary_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/local_meta_rules.h"
#include "config/meta/micro_league_config.h"
#include "config/meta/micro_league_with_stages_config.h"
#include "engine/base/checked.h"
#include "engine/base/random.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/leagues.h"
#include "local_meta/rules/loot.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Configs;
using Lib::Engine::At;
using Lib::Engine::DateTime;
using Lib::Engine::Random;
using Position = MicroLeagueWithStagesConfig::Position;
using StagedLeague = MicroLeagueWithStagesConfig::League;
using StagedView = Models::MicroLeagueDataWithStages;

static constexpr std::int32_t MaxRivals = 100;
static constexpr std::int64_t SecondsBetweenViews = 300;

static std::int32_t DrawSeed() { return Random::Int(1, INT32_MAX); }

static bool IsPlainOneRunning(const Account& account)
{
    auto& league = account.PlainMicroLeague;
    return league && DateTime::UtcNow() < league->StartTime + GameOf(account).MicroLeagueConfig->Duration();
}

Models::MicroLeagueData ViewMicroLeague(const Account& account)
{
    return account.PlainMicroLeague.value_or(Models::MicroLeagueData());
}

Models::MicroLeagueData StartMicroLeague(Account& account, const Calls::MicroLeagueStartRequest& request)
{
    if (request.CompetitorsCount < 1 || request.CompetitorsCount > MaxRivals)
        throw Refusal("A micro-league can't have so many rivals.");
    if (IsPlainOneRunning(account))
        return *account.PlainMicroLeague;

    Models::MicroLeagueData league;
    league.Exists = true;
    league.StartTime = DateTime::FromUnixSeconds(Now());
    league.StartPoints = LadderOf(account, OverallLadder).Points;
    const auto spread = RulesOf(account).RivalStartSpread;
    for (int i = 0; i < request.CompetitorsCount; ++i)
        league.Competitors.push_back({"", Sum(league.StartPoints, Random::Int(-spread, spread + 1)), DrawSeed(), true});
    return account.PlainMicroLeague.emplace(league);
}

Models::MicroLeagueRewardResult ReceiveMicroLeagueReward(Account& account,
                                                         const Calls::MicroLeagueRewardRequest& request)
{
    auto& league = account.PlainMicroLeague;
    if (!league || league->IsRewardTaken || IsPlainOneRunning(account))
        throw Refusal("No micro-league has a reward to give.");
    if (std::ranges::none_of(GameOf(account).MicroLeagueConfig->Rewards,
                             [&](auto& reward) { return reward.Crate && reward.Crate->MetaUid == request.Crate; }))
        throw Refusal("Micro-leagues give no such crate.");

    league->IsRewardTaken = true;
    AddTo(account.Inventory.Crates, request.Crate, 1);
    return {*league, request.Crate};
}

// all stages from the lowest to the highest
static std::vector<Position> ChainOf(const Account& account)
{
    std::vector<Position> chain;
    for (auto& league : GameOf(account).MicroLeagueWithStagesConfig->Leagues)
        for (int stage = 1; stage <= std::ssize(league.Stages); ++stage)
            chain.push_back({league.MetaUid, stage});
    return chain;
}

static const StagedLeague& LeagueAt(const Account& account, const Position& position)
{
    return *GameOf(account).MicroLeagueWithStagesConfig->GetLeague(position);
}

static void BeginStage(Account& account, const Position& position)
{
    const auto now = Now();
    const auto end = now + std::max(LeagueAt(account, position).DurationSeconds, 1);
    account.StagedMicroLeague = {position.League, position.Stage, now, end, DrawSeed()};
}

// Each with the points that he will have at the end, the best first.
static std::vector<StagedView::Competitor> RivalsOf(const Account& account, const StagedLeague& league)
{
    auto& stage = *account.StagedMicroLeague;
    auto& perDay = RulesOf(account).RivalPointsPerDay;
    Lib::Engine::RandomStream random(stage.Seed);

    std::vector<StagedView::Competitor> rivals;
    for (int i = 1; i < league.PlayerCount; ++i)
    {
        auto name = RandomNameProvider::Instance().GetRandomName(random.Next());
        const auto points = random.Next(perDay.Min, perDay.Max + 1) * (stage.EndsAt - stage.StartedAt) / SecondsPerDay;
        rivals.push_back({true, std::move(name), Sum(points)});
    }
    std::ranges::stable_sort(rivals, std::greater(), &StagedView::Competitor::CurrentPoints);
    return rivals;
}

// Tells when he will lose the first and the third place, unless he fights.
static void AddWarnings(StagedView& view, const MicroLeagueStage& stage, std::int64_t now)
{
    for (auto [place, name] : {std::pair{1, "micro_leagues_lost_top_1"}, {3, "micro_leagues_lost_top_3"}})
    {
        const auto last = place <= std::ssize(view.Competitors) ? At(view.Competitors, place - 1).CurrentPoints : 0;
        if (last <= stage.Points)
            continue;
        const auto time = stage.StartedAt + ((stage.Points + 1) * (stage.EndsAt - stage.StartedAt) + last - 1) / last;
        if (time > now)
            view.Notifications.push_back({name, DateTime::FromUnixSeconds(time)});
    }
}

static void AddResult(StagedView& view, const StagedLeague& league, const std::vector<Position>& chain,
                      std::int64_t step)
{
    // ties go to the player
    const auto place = 1 + std::ranges::count_if(view.Competitors,
                                                 [&](auto& rival) { return rival.CurrentPoints > view.CurrentPoints; });

    const bool movesUp = place <= league.RewardedPlacesCount;
    if (movesUp)
        step = std::min(step + 1, std::ssize(chain) - 1);
    else if (place > league.PlayerCount - league.PenalizedPlayerCount)
        step = std::max<std::int64_t>(step - 1, 0);
    view.NextLeagueName = At(chain, step).League;
    view.NextStage = At(chain, step).Stage;

    view.HasReward = movesUp && place <= std::ssize(league.Rewards);
    if (view.HasReward)
        view.CrateName = At(league.Rewards, place - 1)->MetaUid;
}

StagedView ViewStagedMicroLeague(Account& account)
{
    const auto chain = ChainOf(account);
    if (chain.empty())
        return {};

    // also when his stage has vanished from the content
    auto& stage = account.StagedMicroLeague;
    auto position = stage ? std::ranges::find(chain, Position{stage->League, stage->Stage}) : chain.end();
    if (position == chain.end())
        BeginStage(account, *(position = chain.begin()));

    auto& league = LeagueAt(account, *position);
    const auto now = Now();
    StagedView view;
    view.Exists = true;
    view.EndTimeUtc = DateTime::FromUnixSeconds(stage->EndsAt);
    view.NextUpdateTimeUtc = DateTime::FromUnixSeconds(std::min(now + SecondsBetweenViews, stage->EndsAt + 1));
    view.CurrentPoints = stage->Points;
    view.CurrentLeagueName = view.NextLeagueName = stage->League;
    view.CurrentStage = view.NextStage = stage->Stage;
    view.Competitors = RivalsOf(account, league);
    if (now >= stage->EndsAt)
    {
        AddResult(view, league, chain, position - chain.begin());
        return view;
    }

    AddWarnings(view, *stage, now);
    for (auto& rival : view.Competitors)
        rival.CurrentPoints = Sum(rival.CurrentPoints * (now - stage->StartedAt) / (stage->EndsAt - stage->StartedAt));
    return view;
}

StagedView ReceiveStagedMicroLeagueReward(Account& account)
{
    const auto now = DateTime::UtcNow();
    const auto result = ViewStagedMicroLeague(account);
    if (!result.Exists || now < result.EndTimeUtc)
        throw Refusal("No stage has ended.");

    if (result.HasReward)
        AddTo(account.Inventory.Crates, result.CrateName, 1);
    BeginStage(account, {result.NextLeagueName, result.NextStage});

    auto next = ViewStagedMicroLeague(account);
    next.HasReward = result.HasReward;
    next.CrateName = result.CrateName;
    return next;
}

void AddMicroLeaguePoints(Account& account, std::int32_t points)
{
    if (auto& stage = account.StagedMicroLeague; stage && Now() < stage->EndsAt)
        stage->Points = Sum(stage->Points, points);

    // clients count from there
    if (auto& ended = account.PlainMicroLeague; ended && !IsPlainOneRunning(account))
        ended->StartPoints += points;
}

}
