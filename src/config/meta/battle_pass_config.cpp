/*
 * Works out where a battle pass season stands and how its setup is read from assets. After
 * loading, FillStagesCachedValues derives the id, index and starting points of the stages from
 * their order, and the lookups by points and by reward id rely on these. Start and End read the
 * clock on each call, so their results move on when a repeating season enters a new lap.
 * ValidateSlots uses the period lengths from ToDays to check that the tasks last for the whole
 * season.
 */
#include "config/meta/battle_pass_config.h"

#include "config/ab/ab_config.h"
#include "config/meta/battle_pass_task_config.h"
#include "config/meta/find_config.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::DateTime;
using Lib::Engine::Format;
using Lib::Engine::TimeSpan;
using Lib::Engine::TypeBuilder;
using Period = BattlePassSeasonConfig::TaskSlot::PeriodEnum;

DateTime BattlePassSeasonConfig::Start() const
{
    auto first = _firstStart.ToUtc();
    auto lap = Duration * TimeSpan::TicksPerDay;
    auto passed = (DateTime::UtcNow() - first).Ticks;
    // Integer division drops the unfinished lap: with 30 days a lap and 75 passed, 75 / 30 * 30
    // puts the start 60 days after the first. A season that does not repeat, has no length or has
    // not begun keeps its first start; testing lap also prevents a division by zero.
    return Repeats && lap > 0 && passed > 0 ? first + TimeSpan(passed / lap * lap) : first;
}

// Once a season that does not repeat is over, this stays in the past.
DateTime BattlePassSeasonConfig::End() const { return Start() + TimeSpan::FromDays(Duration); }

const BattlePassSeasonConfig::Stage* BattlePassSeasonConfig::GetCurrentStage(std::int32_t points) const
{
    // A stage includes its start and excludes its end: with Points of 100 and 250, a player with
    // 100 is already in the second.
    for (auto& stage : Stages)
        if (stage.IsCurrentStage(points))
            return &stage;
    return Stages.empty() ? nullptr : &Stages.back();
}

const Reward* BattlePassSeasonConfig::FindRewardByMetaUid(std::string_view rewardMetaUid) const
{
    bool isPremium = IsPremiumReward(rewardMetaUid);
    // "stage_3_prem" is looked up as "stage_3", and isPremium remembers which of its two rewards
    // to return.
    if (isPremium)
        rewardMetaUid.remove_suffix(PREMIUM_REWARD_POSTFIX.size());
    auto stage = std::ranges::find(Stages, rewardMetaUid, &Stage::MetaUid);
    if (stage == Stages.end())
        return nullptr;
    return isPremium ? &stage->PremiumReward : &stage->FreeReward;
}

bool BattlePassSeasonConfig::IsInvalidForClient() const
{
    return !PremiumIconSprite || !PromoImage || !FreePassSprite || !ElitePassSprite || !OfferPanelSprite ||
           !StoreBannerSprite || !MatchRewardSprite || !LootSprite || !PurchaseScreenBlueprint;
}

std::int32_t BattlePassSeasonConfig::ToDays(Period period) const
{
    switch (period)
    {
    case Period::Day:
        return 1;
    case Period::Week:
        return 7;
    case Period::Season:
        return Duration;
    default:
        throw Lib::Engine::OutOfRangeError(Format("{0} has no length.", period), "period");
    }
}

std::optional<std::string> BattlePassSeasonConfig::ValidateSlots() const
{
    if (Slots.empty())
        return "At least one slot is required";
    // Each slot finds itself once, so only a count above one means a duplicate.
    for (auto& slot : Slots)
        if (std::ranges::count(Slots, slot.MetaUid, &TaskSlot::MetaUid) > 1)
            return "Duplicate id: " + slot.MetaUid;
    // A weekly slot in a season of 30 days needs (30 + 7 - 1) / 7 = 5 tasks, as 4 cover only 28
    // days. A slot whose period is None makes ToDays throw here.
    for (auto& slot : Slots)
        if (auto days = ToDays(slot.Period); days * std::ssize(slot.Tasks) < Duration)
            return Format("Slot {0} has {1} tasks but needs {2} to cover full season duration!", slot.MetaUid,
                          int(slot.Tasks.size()), (Duration + days - 1) / days);
    return {};
}

void BattlePassSeasonConfig::FillStagesCachedValues()
{
    std::int32_t index = 0, points = 0;
    for (auto& stage : Stages)
    {
        // The index is raised before the id is built, so the first stage has Index 0 but is called
        // "stage_1".
        stage.Index = index++;
        stage.MetaUid = "stage_" + std::to_string(index);
        // Each stage starts where the one before it ends: Points of 100 and 250 give starts of 0
        // and 100.
        stage.StageStartPoints = std::exchange(points, stage.Points);
    }
}

BattlePassSeasonConfig* BattlePassConfig::GetConfigByMetaUid(std::string_view seasonMetaUid) const
{
    return FindConfig(Seasons, &BattlePassSeasonConfig::MetaUid, seasonMetaUid);
}

void Describe(Lib::Engine::EnumBuilder<Period>& values)
{
    using enum BattlePassSeasonConfig::TaskSlot::PeriodEnum;
    values.Define({VALUE(None), VALUE(Day), VALUE(Week), VALUE(Season)});
}

void BattlePassSeasonConfig::Stage::Describe(TypeBuilder<BattlePassSeasonConfig::Stage>& type)
{
    type.Define({FIELD(Points), FIELD(Special), FIELD(FreeReward), FIELD(PremiumReward)});
}

void BattlePassSeasonConfig::TaskSlot::Describe(TypeBuilder<BattlePassSeasonConfig::TaskSlot>& type)
{
    type.Define({FIELD(MetaUid), FIELD(Period), FIELD(IsPremium), FIELD(Tasks, .Json = "_tasks")});
}

void BattlePassSeasonConfig::Describe(TypeBuilder<BattlePassSeasonConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(MetaUid, .Former = "MetaId"),
        FIELD(TitleKey),
        FIELD(_firstStart, .Json = "Start"),
        FIELD(Duration),
        FIELD(Repeats),
        FIELD(PremiumIconSprite),
        FIELD(PromoImage),
        FIELD(FreePassSprite),
        FIELD(ElitePassSprite),
        FIELD(OfferPanelSprite),
        FIELD(StoreBannerSprite),
        FIELD(MatchRewardSprite),
        FIELD(LootSprite),
        FIELD(PurchaseScreenBlueprint),
        FIELD(Stages),
        FIELD(Slots),
    });
    type.AfterLoad<&BattlePassSeasonConfig::FillStagesCachedValues>();
}

void BattlePassConfig::Describe(TypeBuilder<BattlePassConfig>& type)
{
    type.Define<Asset>({FIELD(Seasons, .Json = "_seasons")});
}

}
