#include "local_meta/rules/leagues.h"

#include "config/classes/player_class_config.h"
#include "config/meta/crate_config.h"
#include "engine/base/checked.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/loot.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Configs;
using Mechanic::Store::Model::StoreProductType;

const Ladder& LadderOf(const Account& account, std::string_view name)
{
    static const Ladder empty;
    auto* ladder = account.Ladders.Find(name);
    return ladder ? *ladder : empty;
}

const LeagueConfig::League& OverallLeagueOf(const Account& account)
{
    auto& config = *GameOf(account).LeagueConfig;
    auto* league = config.GetPositionInLadder(LadderOf(account, OverallLadder).MaxPoints).CurrentLeague;
    return league ? *league : Lib::Engine::At(config.Leagues, 0);
}

std::int32_t AddLeaguePoints(Account& account, std::string_view name, std::int32_t points)
{
    auto& ladder = account.Ladders.GetOrAdd(name);
    const auto before = std::exchange(ladder.Points, Sum(ladder.Points, points));
    ladder.MaxPoints = std::max(ladder.MaxPoints, ladder.Points);
    return ladder.Points - before;
}

std::vector<Models::LeagueInfoResult> ViewLeagues(const Account& account)
{
    std::vector<Models::LeagueInfoResult> view;
    auto add = [&](std::string_view name) {
        auto& ladder = LadderOf(account, name);
        view.push_back({ladder.MaxPoints, ladder.RewardsReceived, ladder.Points, std::string(name)});
    };
    add(OverallLadder);
    for (auto& playerClass : account.Inventory.Classes)
        if (FindClassConfig(account, playerClass.ConfigMetaId))
            add(playerClass.ConfigMetaId);
    return view;
}

Models::LeaderboardUser ViewLeaderboardRow(const Account& account, std::string_view ladder, std::int32_t place)
{
    return {ViewEquipment(account), account.Profile, place, LadderOf(account, ladder).Points, account.Uuid.ToString()};
}

static const LeagueConfig::Stage* FindStage(const Account& account, std::string_view ladder, std::string_view id)
{
    const LeagueConfig* config = nullptr;
    if (ladder == OverallLadder)
        config = GameOf(account).LeagueConfig.Config();
    else if (auto* playerClass = FindClassConfig(account, ladder))
        config = playerClass->LeagueConfig.Config();

    if (config)
        for (auto [league, stage] : config->GetLeaguesAsLadder())
            if (stage->MetaUid == id)
                return stage;
    return nullptr;
}

LeagueReward ReceiveLeagueReward(Account& account, const Calls::LeagueRewardRequest& request)
{
    auto* stage = FindStage(account, request.Class, request.StageId);
    if (!stage || LadderOf(account, request.Class).MaxPoints < stage->PointsRequired)
        throw Refusal("No such stage has been reached.");

    auto& received = account.Ladders.GetOrAdd(request.Class).RewardsReceived;
    const bool isNew = std::ranges::count(received, stage->MetaUid) == 0;
    if (isNew)
        received.push_back(stage->MetaUid);

    switch (const auto type = stage->RewardType)
    {
    case StoreProductType::Crate:
        if (isNew)
            AddTo(account.Inventory.Crates, stage->Reward->MetaUid, 1);
        return Models::LeagueCrateRewardResult{stage->Reward->MetaUid, type};
    case StoreProductType::Soft:
    case StoreProductType::Hard:
        if (isNew)
            Earn(account, type == StoreProductType::Soft ? CurrencyType::Soft : CurrencyType::Hard,
                 stage->RewardAmount);
        return Models::LeagueRewardResult{Sum(stage->RewardAmount), type};
    default:
        throw Refusal("The stage has no reward.");
    }
}

}
