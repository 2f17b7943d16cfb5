/*
 * Sums up the bots that a match plans for, and describes the match settings to the type system.
 * The drop settings are nested: a scenario holds the overrides, these hold intervals and overrides
 * of single tables, and the latter hold intervals again. Each level has its own description, which
 * the level above relies on for its fields.
 */
#include "config/scenarios/scenario_config.h"

#include "config/bots/bot_spawn_strategy.h"
#include "engine/describe/type_builder.h"
#include "engine_support/scene/tags.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

std::uint64_t ScenarioConfig::PlannedBots() const
{
    std::uint64_t bots = 0;
    // An empty slot in the list counts as no bots, so amounts of 10 and 5 with a null between them
    // give 15.
    for (auto* strategy : BotSpawnStrategies)
        bots += strategy ? strategy->Amount : 0;
    return bots;
}

void ScenarioConfig::DropInterval::Describe(Lib::Engine::TypeBuilder<DropInterval>& type)
{
    type.Define({
        FIELD(Min),
        FIELD(Max),
        FIELD(Table),
    });
}

void ScenarioConfig::DropTableOverride::Describe(Lib::Engine::TypeBuilder<DropTableOverride>& type)
{
    // DropTable is the table whose drops are replaced, while the replacement itself is the Table
    // within each interval.
    type.Define({
        FIELD(DropTable),
        FIELD(Intervals),
    });
}

void ScenarioConfig::DropOverrides::Describe(Lib::Engine::TypeBuilder<DropOverrides>& type)
{
    type.Define({
        FIELD(AnySourceIntervals),
        FIELD(BotIntervals),
        FIELD(DropTableOverrides),
    });
}

void ScenarioConfig::Describe(Lib::Engine::TypeBuilder<ScenarioConfig>& type)
{
    // Former gives another name under which data may hold the field, so such a name has to stay
    // for as long as assets use it. The two private fields are listed like the public ones, since
    // the class's own Describe can reach them.
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(ScenarioName),
        FIELD(LeagueMetaUid),
        FIELD(ScenarioCategory),
        FIELD(NoMicroLeagues, .Tooltip = "Do not start microleagues during this stages"),
        FIELD(_deathZoneEffectOverrides),
        FIELD(StartPositionTag, .Former = "PlayerStartPositionTag"),
        FIELD(SelectStartPositionsByType),
        FIELD(MaxAvailableCenterStartPositions),
        FIELD(MaxAvailableMiddleStartPositions),
        FIELD(MaxAvailableEdgeStartPositions),
        FIELD(MaxAvailableStartPositions),
        FIELD(StartPositionMinDeathZoneDistance),
        FIELD(LockDeathZoneStartPosition),
        FIELD(DeathZoneStartPosition),
        FIELD(InitialPlayerEffect),
        FIELD(ApplyInitialPlayerEffectToBots),
        FIELD(MobStatsModifier, .Former = "MobAllStatsBonus"),
        FIELD(BossStatsModifier, .Former = "BossAllStatsBonus"),
        FIELD(SpawnBotsAfterFirstHuman),
        FIELD(BotSpawnStrategies),
        FIELD(DropConfig),
        FIELD(BotsToPlayersDamageMultiplier),
        FIELD(_contentAttribute),
    });
}

}
