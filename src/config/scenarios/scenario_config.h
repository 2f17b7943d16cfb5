#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/game_config/content_attribute.h"
#include "config/stats/stats_modifier.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Lib::Engine
{

class TagObject;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

class BotSpawnStrategy;

// How one match unfolds.
class ScenarioConfig : public Lib::Engine::Asset
{
public:
    // Replaces a drop while its count is within these two, both included. Counts begin at 1.
    struct DropInterval
    {
        std::int32_t Min = 1;
        std::int32_t Max = 1;
        AB<LootDropTable> Table;

        bool Contains(std::int32_t count) const { return Min <= count && count <= Max; }

        static void Describe(Lib::Engine::TypeBuilder<DropInterval>& type);
    };

    struct DropTableOverride
    {
        AB<LootDropTable> DropTable;
        std::vector<DropInterval> Intervals;

        static void Describe(Lib::Engine::TypeBuilder<DropTableOverride>& type);
    };

    // Drops that players of this scenario can count on: of everything they kill, of bots, and of single tables.
    struct DropOverrides
    {
        std::vector<DropInterval> AnySourceIntervals;
        std::vector<DropInterval> BotIntervals;
        std::vector<DropTableOverride> DropTableOverrides;

        static void Describe(Lib::Engine::TypeBuilder<DropOverrides>& type);
    };

    std::string ScenarioName;
    std::string LeagueMetaUid; // whose players get it
    // picks the configuration of every spawn point
    std::uint32_t ScenarioCategory = 0;
    bool NoMicroLeagues = false;

    // where players may start: so many of each ring, or of all
    Lib::Engine::TagObject* StartPositionTag = nullptr;
    bool SelectStartPositionsByType = true;
    std::int32_t MaxAvailableCenterStartPositions = 1;
    std::int32_t MaxAvailableMiddleStartPositions = 2;
    std::int32_t MaxAvailableEdgeStartPositions = 3;
    std::int32_t MaxAvailableStartPositions = 5;
    float StartPositionMinDeathZoneDistance = 20;

    bool LockDeathZoneStartPosition = false;
    Lib::Engine::Vector2 DeathZoneStartPosition{0, 0};

    EffectConfig* InitialPlayerEffect = nullptr;
    bool ApplyInitialPlayerEffectToBots = true;

    // put on every monster, and on every boss
    StatsModifier MobStatsModifier;
    StatsModifier BossStatsModifier;

    bool SpawnBotsAfterFirstHuman = false;
    std::vector<BotSpawnStrategy*> BotSpawnStrategies;

    DropOverrides DropConfig;
    float BotsToPlayersDamageMultiplier = 1;

    // instead of the stage's own, by the stage's number
    const Lib::Engine::Map<std::int32_t, EffectConfig*>& DeathZoneEffectOverrides() const
    {
        return _deathZoneEffectOverrides;
    }
    const ContentAttribute& Attributes() const { return _contentAttribute; }

    // of all strategies together
    std::uint64_t PlannedBots() const;

    static void Describe(Lib::Engine::TypeBuilder<ScenarioConfig>& type);

private:
    Lib::Engine::Map<std::int32_t, EffectConfig*> _deathZoneEffectOverrides;
    ContentAttribute _contentAttribute;
};

}
