/*
 * Answers questions about wearable items: whether another one is better, which colour a grade has,
 * and what a level gives or costs. Comparisons and colours draw on the current game config at each
 * call, while stats and experience come from the item's own lists. Levels count from 1 and the
 * lists from 0, so each lookup subtracts one.
 */
#include "config/items/wearable_item_config.h"

#include "config/ab/ab_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/items_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

AWearableItemConfig::ItemComparison AWearableItemConfig::Compare(const AWearableItemConfig& other) const
{
    // whatever it is, it beats what everybody has
    if (ItemsConfig::IsDefaultItem(*this))
        return ItemComparison::Better;

    // Within a family only the grade decides, and an equal grade counts as Worse. Across families
    // a lower grade is merely Neutral.
    if (Family == other.Family)
        return other.Grade > Grade ? ItemComparison::Better : ItemComparison::Worse;

    return IsBetterFromAnotherFamily(other) ? ItemComparison::Better : ItemComparison::Neutral;
}

bool AWearableItemConfig::IsBetterFromAnotherFamily(const AWearableItemConfig& other) const
{
    auto& loot = GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig;
    // The comparison is strict. With grade 3 and a margin of 1.5, grade 4 is not enough (4.5 < 4
    // fails) but grade 5 is; with a margin of 0, an equal grade does not win.
    return float(Grade) + loot.LootIsBetterFromAnotherFamilyGradeDifference < float(other.Grade);
}

Lib::Engine::Color AWearableItemConfig::Color() const
{
    // The grade is the index itself, so grade 3 needs a list of at least four colours.
    return Lib::Engine::At(GameConfigProvider::Instance().GetGameConfig().Items->GradeColor, Grade);
}

const StatsModifier& AWearableMetaItemConfig::GetStatsByLevel(int level) const
{
    // With three levels, level 3 reads Levels[2], while 0 and 4 go on to the fallback below.
    if (level >= 1 && level <= GetMaxLevel())
        return Levels[std::size_t(level - 1)];

    // Each missing level is logged once per item. The list that remembers them is mutable, so this
    // const method does write to the item.
    if (std::ranges::find(_missingLevels, level) == _missingLevels.end())
    {
        _missingLevels.push_back(level);
        Lib::Engine::Logging::DebugLogger::LogError(
            Lib::Engine::Format("Can't find level ({0}) stats for item {1}!", level, Name()));
    }

    // Static because a reference to it is returned, which must outlive the call.
    static const StatsModifier nothing;
    return Levels.empty() ? nothing : Levels.front();
}

std::int32_t AWearableMetaItemConfig::GetExperienceRequirementForLevel(int level) const
{
    auto& requirements = ExperienceRequirementPerLevel;
    // With requirements 10, 20, 30, level 2 gives 20 and level 7 gives 30. An empty list gives 0
    // for levels from 1 on.
    if (level > int(requirements.size()))
        return requirements.empty() ? 0 : requirements.back();
    return Lib::Engine::At(requirements, level - 1);
}

void AWearableItemConfig::Describe(Lib::Engine::TypeBuilder<AWearableItemConfig>& type)
{
    type.Define<IItemConfig, IABConfig, IImportableConfig>({
        FIELD(ItemName),
        FIELD(LocalizationId, .Json = "_localizationId"),
        FIELD(_sprite),
        FIELD(Family, .Json = "_family"),
        FIELD(Grade, .Json = "_grade"),
        FIELD(_lootConfig),
    });
}

void AWearableMetaItemConfig::Describe(Lib::Engine::TypeBuilder<AWearableMetaItemConfig>& type)
{
    // _missingLevels is left out, as it only notes what was logged during this run.
    type.Define<AWearableItemConfig>({
        FIELD(MetaUid, .Json = "_metaUid"),
        FIELD(ExperienceValue, .Json = "_experienceValue"),
        FIELD(ExperienceRequirementPerLevel, .Json = "_experienceRequirementPerLevel"),
        FIELD(LevelUpFeeMult, .Json = "_levelUpFeeMult"),
        FIELD(Levels, .Json = "_levels"),
        FIELD(Stats),
        FIELD(GearScoreBase, .Json = "_gearScoreBase"),
        FIELD(GearScorePerLevel, .Json = "_gearScorePerLevel"),
        FIELD(DefaultColorConfig, .Json = "_defaultColorConfig"),
        FIELD(RemodelFee, .Json = "_remodelFee"),
    });
}

}
