/*
 * Works out how likely a spawn is from the number of players near a point, and describes the spawn
 * configs to the type builder. The shared fields are described once, with ISpawnConfig; the chest,
 * loot and mob configs name it as their base and add only what is their own.
 */
#include "config/battle_rules/spawn_config.h"

#include "config/ab/ab_config.h"
#include "config/battle_rules/chest_spawn_config.h"
#include "config/battle_rules/loot_spawn_config.h"
#include "config/battle_rules/mob_spawn_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

std::uint32_t ISpawnConfig::ProbabilityFor(std::uint32_t playersNearby) const
{
    // Of the conditions that the number of players reaches, the one with the highest threshold
    // counts, in whatever order they are listed. With 0 players at 10, 3 at 50 and 5 at 80
    // percent, 4 players give 50. Of equal thresholds the later one wins, because of the >=.
    const SpawnCondition* highest = nullptr;
    for (auto& condition : SpawnConditions)
        if (condition.PlayersNearby <= playersNearby && (!highest || condition.PlayersNearby >= highest->PlayersNearby))
            highest = &condition;
    return highest ? highest->Probability : 0;
}

void NotificationSettings::Describe(TypeBuilder<NotificationSettings>& type)
{
    type.Define({
        FIELD(EnableNotification),
        FIELD(NotifyTimer),
        FIELD(MessageKey),
    });
}

void SpawnCondition::Describe(TypeBuilder<SpawnCondition>& type)
{
    type.Define({
        FIELD(PlayersNearby),
        FIELD(Probability),
    });
}

void ISpawnConfig::Describe(TypeBuilder<ISpawnConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(SpawnTimer),
        FIELD(Radius),
        FIELD(NotificationSettings),
        FIELD(SpawnConditions),
        FIELD(IgnoreZoneStages),
    });
}

void ChestSpawnConfig::Describe(TypeBuilder<ChestSpawnConfig>& type)
{
    type.Define<ISpawnConfig>({
        FIELD(Duration, .Tooltip = "Spawn process animation duration in sec."),
        FIELD(EndSpawnDuration, .Tooltip = "Fade out spawn animation duration in sec."),
    });
}
// Loot and mobs have no fields beyond the shared ones, and they keep the base's durations of 0.
void LootSpawnConfig::Describe(TypeBuilder<LootSpawnConfig>& type) { type.Define<ISpawnConfig>({}); }
void MobSpawnConfig::Describe(TypeBuilder<MobSpawnConfig>& type) { type.Define<ISpawnConfig>({}); }

}
