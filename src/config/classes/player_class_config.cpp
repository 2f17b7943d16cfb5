/*
 * Picks a class's base stats for a level and lists the class's fields for the type system.
 * GetStatsForLevel reads the StatsPerLevel list that Describe ties to its JSON key. It logs a
 * level that it can't serve, yet still hands back a valid reference, so callers need no null
 * check. A member added to the class has to be listed in Describe as well to be part of its
 * description.
 */
#include "config/classes/player_class_config.h"

#include "config/ab/ab_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Logging::DebugLogger;

const PlayerBaseStats& PlayerClassConfig::GetStatsForLevel(int level) const
{
    // Has to come before the fallback at the end, since front() on an empty vector is undefined.
    if (StatsPerLevel.empty())
    {
        DebugLogger::LogError("Class Config " + Name() + " has no levels configured!");
        // Static, because the caller gets a reference that has to outlive this call. All classes
        // without levels share this one default object.
        static const PlayerBaseStats nothing;
        return nothing;
    }

    const int count = int(StatsPerLevel.size());
    // Levels count from 1 and indexes from 0: with three entries, level 3 reads index 2, while
    // levels 0 and 4 are logged and get the entry of level 1.
    if (level >= 1 && level <= count)
        return StatsPerLevel[std::size_t(level - 1)];

    DebugLogger::LogError(Lib::Engine::Format("Attempt to get stats for level {0} out of range of [{1}, {2}] for class "
                                              "{3}. Returning level 1 stats.",
                                              level, 1, count, Name()));
    return StatsPerLevel.front();
}

void PlayerClassConfig::Describe(Lib::Engine::TypeBuilder<PlayerClassConfig>& type)
{
    // The keys are spelled out by hand and needn't mirror the member: TokenRequirementPerLevel
    // goes with the plural _tokenRequirementsPerLevel.
    type.Define<Lib::Engine::Asset, ILootDrop, IABConfig, IImportableConfig>({
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(LocalizationId, .Json = "_localizationId"),
        FIELD(CardIcon, .Json = "_cardIcon"),
        FIELD(SquareIcon, .Json = "_squareIcon"),
        FIELD(InGameIcon, .Json = "_inGameIcon"),
        FIELD(Color, .Json = "_color"),
        FIELD(TokensForDuplicate, .Json = "_tokensForDuplicate"),
        FIELD(Skills, .Json = "_skills"),
        FIELD(DefaultWeapon, .Json = "_defaultWeapon"),
        FIELD(LeagueConfig, .Json = "_leagueConfig"),
        FIELD(TokenRequirementPerLevel, .Json = "_tokenRequirementsPerLevel"),
        FIELD(FeePerLevel, .Json = "_feePerLevel"),
        FIELD(StatsPerLevel, .Json = "_statsPerLevel"),
        FIELD(GearScoreBase, .Json = "_gearScoreBase"),
        FIELD(GearScorePerLevel, .Json = "_gearScorePerLevel"),
        FIELD(IsAutoHealEnabled, .Json = "_isAutoHealEnabled"),
        FIELD(TimeToActivate, .Json = "_timeToActivate"),
        FIELD(HealPercent, .Json = "_healPercent"),
        FIELD(HealRate, .Json = "_healRate"),
        FIELD(Attributes),
    });
}

}
