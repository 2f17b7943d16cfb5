/*
 * Defines the kinds of events that battle pass tasks can count, each with a default id, a text for
 * the editor and, for some, a limit of one count per battle. The constructors hand these to the
 * base class, and the Describe methods then name what an asset may set on top. Kinds derived from
 * ABattleEvent let the asset replace the id, while those derived straight from ABattlePassEvent
 * keep the one given here. RegisterBattlePassEvents adds the types to the type table and installs
 * CheckEventIds, which reports assets that share an id.
 */
#include "config/meta/battle_pass_events.h"

#include "battle/actors/monster_config.h"
#include "config/ab/ab_config.h"
#include "config/abilities/ability_config.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"
#include "engine_support/scene/ab_parsing.h"

#include <set>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

std::string_view BattlePassEventConfig::InfoMessage() const
{
    // An asset whose event is not chosen yet has a null EventData, so the text asks for a choice
    // instead.
    return EventData ? EventData->EditorDescription() : "Please choose an event type";
}

void BattlePassEventConfig::Describe(TypeBuilder<BattlePassEventConfig>& type)
{
    type.Define<Asset, IABConfig>({FIELD(EventData)});
}

// The id is not a field at this level, so kinds that derive directly from this base cannot have it
// changed by an asset.
void ABattlePassEvent::Describe(TypeBuilder<ABattlePassEvent>& type) { type.Define({}); }
// Listing _metaUid here opens the id to assets for the kinds of battle events, which pass this
// type to Define as their base.
void ABattleEvent::Describe(TypeBuilder<ABattleEvent>& type) { type.Define<ABattlePassEvent>({FIELD(_metaUid)}); }

// Without a third argument the kind is counted each time, so DispatchOncePerBattle returns false.
MonstersKilledEvent::MonstersKilledEvent() : ABattleEvent("monsters_killed", "Kill any monster during battle") {}
void MonstersKilledEvent::Describe(TypeBuilder<MonstersKilledEvent>& type) { type.Define<ABattleEvent>({}); }

// Two assets with different monster lists start with this same id, so one of them needs another id
// to pass CheckEventIds.
KilledMonsterFromRangeEvent::KilledMonsterFromRangeEvent()
    : ABattleEvent("monsters_from_range_killed",
                   "Kill any monster with a corresponding monster config from a range during battle")
{}
void KilledMonsterFromRangeEvent::Describe(TypeBuilder<KilledMonsterFromRangeEvent>& type)
{
    type.Define<ABattleEvent>({FIELD(MonsterRange, .Json = "_monsterRange")});
}

FragsEvent::FragsEvent() : ABattleEvent("frags", "Kill any player during battle") {}
void FragsEvent::Describe(TypeBuilder<FragsEvent>& type) { type.Define<ABattleEvent>({}); }

// The limit belongs to the kind and not to the asset: whatever ThresholdSize is,
// DispatchOncePerBattle returns true.
FragsThresholdReachedEvent::FragsThresholdReachedEvent()
    : ABattleEvent("frag_threshold_reached", "Kill N players during battle. Occurs once per match",
                   Counted::OncePerBattle)
{}
void FragsThresholdReachedEvent::Describe(TypeBuilder<FragsThresholdReachedEvent>& type)
{
    type.Define<ABattleEvent>({FIELD(ThresholdSize, .Json = "_thresholdSize")});
}

// The id does not follow the class name. Code or data that refers to this event by its id has to
// use "killing_spree_length", unless the asset sets another.
ScoreEarlyFragsEvent::ScoreEarlyFragsEvent()
    : ABattleEvent("killing_spree_length", "Kill N players in a beginning minutes of a match. Occurs once per match",
                   Counted::OncePerBattle)
{}
void ScoreEarlyFragsEvent::Describe(TypeBuilder<ScoreEarlyFragsEvent>& type)
{
    // The two fields belong together: the number of kills, and the minutes from the start of the
    // battle within which they have to happen.
    type.Define<ABattleEvent>({FIELD(MaxMinutesAfterBattleStart, .Json = "_maxMinutesAfterBattleStart"),
                               FIELD(FragsNeeded, .Json = "_fragsNeeded")});
}

CratesBrokenEvent::CratesBrokenEvent() : ABattleEvent("crates_broken", "Break a crate during battle") {}
void CratesBrokenEvent::Describe(TypeBuilder<CratesBrokenEvent>& type) { type.Define<ABattleEvent>({}); }

// The id says nothing about which ability is meant; that is in the Ability field. Assets for
// different abilities therefore need ids of their own.
AbilityUsedEvent::AbilityUsedEvent() : ABattleEvent("ability_used", "Use ability during battle") {}
void AbilityUsedEvent::Describe(TypeBuilder<AbilityUsedEvent>& type)
{
    type.Define<ABattleEvent>({FIELD(Ability, .Json = "_abilityConfig")});
}

ConsumablesUsedEvent::ConsumablesUsedEvent() : ABattleEvent("consumables_used", "Use any consumable during battle") {}
void ConsumablesUsedEvent::Describe(TypeBuilder<ConsumablesUsedEvent>& type) { type.Define<ABattleEvent>({}); }

LootPickedUpBattlePassEvent::LootPickedUpBattlePassEvent()
    : ABattleEvent("loot_picked_up", "Pick up any loot during battle")
{}
void LootPickedUpBattlePassEvent::Describe(TypeBuilder<LootPickedUpBattlePassEvent>& type)
{
    type.Define<ABattleEvent>({});
}

// The set is complete or not for a battle as a whole, hence the single count.
MaxGradeBattleSetEvent::MaxGradeBattleSetEvent()
    : ABattleEvent("max_grade_battle_set", "Collect full set of max grade loot during battle(Wings + Weapon + Ring)",
                   Counted::OncePerBattle)
{}
void MaxGradeBattleSetEvent::Describe(TypeBuilder<MaxGradeBattleSetEvent>& type) { type.Define<ABattleEvent>({}); }

SuccessfullyDodgedUsingRollEvent::SuccessfullyDodgedUsingRollEvent()
    : ABattleEvent("successfully_dodged_using_roll",
                   "Successfully dodge an incoming damage by using a dodge ability during battle")
{}
void SuccessfullyDodgedUsingRollEvent::Describe(TypeBuilder<SuccessfullyDodgedUsingRollEvent>& type)
{
    type.Define<ABattleEvent>({});
}

// The 5 in the id is only part of a default name, and the place that counts comes from TopSize.
// Two assets with a TopSize of 3 and 10 would both be "achieved_top_5" until one gets another id.
AchievedTopNEvent::AchievedTopNEvent()
    : ABattleEvent("achieved_top_5", "End a match with a place equal or better than TopSize. Occurs once per match",
                   Counted::OncePerBattle)
{}
void AchievedTopNEvent::Describe(TypeBuilder<AchievedTopNEvent>& type)
{
    type.Define<ABattleEvent>({FIELD(TopSize, .Json = "_topSize")});
}

// Solo and group victories have separate ids, so a task that refers to one of these events does
// not name the other.
SoloModeVictoriesEvent::SoloModeVictoriesEvent()
    : ABattleEvent("solo_mode_victories", "Win a match in solo mode", Counted::OncePerBattle)
{}
void SoloModeVictoriesEvent::Describe(TypeBuilder<SoloModeVictoriesEvent>& type) { type.Define<ABattleEvent>({}); }

SquadModeVictoriesEvent::SquadModeVictoriesEvent()
    : ABattleEvent("squad_mode_victories", "Win a match in a group battle", Counted::OncePerBattle)
{}
void SquadModeVictoriesEvent::Describe(TypeBuilder<SquadModeVictoriesEvent>& type) { type.Define<ABattleEvent>({}); }

// This kind and those after it skip ABattleEvent, so their ids are fixed and CheckEventIds accepts
// only one asset of each, variants aside.
LoginsEvent::LoginsEvent() : ABattlePassEvent("logins", "Login to meta") {}
void LoginsEvent::Describe(TypeBuilder<LoginsEvent>& type) { type.Define<ABattlePassEvent>({}); }

BattlesEvent::BattlesEvent() : ABattlePassEvent("battles", "Participate in a battle") {}
void BattlesEvent::Describe(TypeBuilder<BattlesEvent>& type) { type.Define<ABattlePassEvent>({}); }

LootPointCrateOpenedEvent::LootPointCrateOpenedEvent()
    : ABattlePassEvent("loot_point_crate_opened", "Open a crate in exchange to loot points")
{}
void LootPointCrateOpenedEvent::Describe(TypeBuilder<LootPointCrateOpenedEvent>& type)
{
    type.Define<ABattlePassEvent>({});
}

LootPointsAward::LootPointsAward() : ABattlePassEvent("loot_points_awarded", "Get loot points") {}
void LootPointsAward::Describe(TypeBuilder<LootPointsAward>& type) { type.Define<ABattlePassEvent>({}); }

SoftCurrencyAwardedEvent::SoftCurrencyAwardedEvent() : ABattlePassEvent("soft_currency_awarded", "Get soft currency") {}
void SoftCurrencyAwardedEvent::Describe(TypeBuilder<SoftCurrencyAwardedEvent>& type)
{
    type.Define<ABattlePassEvent>({});
}

// Its id differs from that of SoftCurrencyAwardedEvent, which keeps currency from crates apart as
// a count of its own.
SoftCurrencyFromCratesEvent::SoftCurrencyFromCratesEvent()
    : ABattlePassEvent("soft_currency_from_crates", "Get soft currency from a crate")
{}
void SoftCurrencyFromCratesEvent::Describe(TypeBuilder<SoftCurrencyFromCratesEvent>& type)
{
    type.Define<ABattlePassEvent>({});
}

LeaguePointsAwardedEvent::LeaguePointsAwardedEvent() : ABattlePassEvent("league_points_awarded", "Get league points") {}
void LeaguePointsAwardedEvent::Describe(TypeBuilder<LeaguePointsAwardedEvent>& type)
{
    type.Define<ABattlePassEvent>({});
}

// The id speaks of upgrades where the class speaks of levels; reaching the maximum level has its
// own kind, MaxedOutItemLevelEvent.
ItemsLeveledUpEvent::ItemsLeveledUpEvent() : ABattlePassEvent("items_upgraded", "Level up an item") {}
void ItemsLeveledUpEvent::Describe(TypeBuilder<ItemsLeveledUpEvent>& type) { type.Define<ABattlePassEvent>({}); }

ItemsPaintedEvent::ItemsPaintedEvent() : ABattlePassEvent("items_painted", "Repaint an item") {}
void ItemsPaintedEvent::Describe(TypeBuilder<ItemsPaintedEvent>& type) { type.Define<ABattlePassEvent>({}); }

ItemsRemodeledEvent::ItemsRemodeledEvent() : ABattlePassEvent("items_remodeled", "Transmogrify an item") {}
void ItemsRemodeledEvent::Describe(TypeBuilder<ItemsRemodeledEvent>& type) { type.Define<ABattlePassEvent>({}); }

MaxedOutItemLevelEvent::MaxedOutItemLevelEvent()
    : ABattlePassEvent("maxed_out_item_level", "Upgrade an item to its maximum level")
{}
void MaxedOutItemLevelEvent::Describe(TypeBuilder<MaxedOutItemLevelEvent>& type) { type.Define<ABattlePassEvent>({}); }

// The meta server would add up two events of one id. A variant has that of its default, and never counts beside it.
static void CheckEventIds(Lib::Engine::ContentInspection& content)
{
    // Lives for one run of the check and is filled as the assets are visited.
    std::set<std::string> ids;
    content.ForEach<BattlePassEventConfig>([&](BattlePassEventConfig& config) {
        // An asset without an event has no id to compare, and reading it would follow a null
        // pointer. Variants are left out because sharing the id of their default is intended.
        if (!config.EventData || Lib::Engine::ABParsing::GetABFlag(config))
            return;
        // The insertion fails if the id is already there, so the first asset visited with an id
        // passes and each later one is reported. Three assets with one id give two reports.
        if (!ids.insert(config.EventData->MetaUid()).second)
            content.Report(config, "EventData", "a MetaUid that no other event has", config.EventData->MetaUid());
    });
}

void RegisterBattlePassEvents(Lib::Engine::TypeTable& types)
{
    // Installed together with the types, so that whoever registers the events also gets the check
    // of their ids.
    Lib::Engine::ContentChecks::Add("battle pass events", &CheckEventIds);

    // The bases are registered as well, since the Describe methods of the kinds refer to them. A
    // new kind needs its own line below.
    types.Add<ABattlePassEvent>();
    types.Add<ABattleEvent>();
    types.Add<BattlePassEventConfig>();
    types.Add<MonstersKilledEvent>();
    types.Add<KilledMonsterFromRangeEvent>();
    types.Add<FragsEvent>();
    types.Add<FragsThresholdReachedEvent>();
    types.Add<ScoreEarlyFragsEvent>();
    types.Add<CratesBrokenEvent>();
    types.Add<AbilityUsedEvent>();
    types.Add<ConsumablesUsedEvent>();
    types.Add<LootPickedUpBattlePassEvent>();
    types.Add<MaxGradeBattleSetEvent>();
    types.Add<SuccessfullyDodgedUsingRollEvent>();
    types.Add<AchievedTopNEvent>();
    types.Add<SoloModeVictoriesEvent>();
    types.Add<SquadModeVictoriesEvent>();
    types.Add<LoginsEvent>();
    types.Add<BattlesEvent>();
    types.Add<LootPointCrateOpenedEvent>();
    types.Add<LootPointsAward>();
    types.Add<SoftCurrencyAwardedEvent>();
    types.Add<SoftCurrencyFromCratesEvent>();
    types.Add<LeaguePointsAwardedEvent>();
    types.Add<ItemsLeveledUpEvent>();
    types.Add<ItemsPaintedEvent>();
    types.Add<ItemsRemodeledEvent>();
    types.Add<MaxedOutItemLevelEvent>();
}

}
