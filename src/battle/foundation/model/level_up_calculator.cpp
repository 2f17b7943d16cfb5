/*
 * Works out a level-up without changing any item. The sacrificed items are first turned into
 * experience, which is then spent on the target level by level, and each portion is priced at the
 * level where it is spent. Requirements are listed from level 1 at index 0, and the last level is
 * one above their number.
 */
#include "battle/foundation/model/level_up_calculator.h"

#include "config/game_config/game_config_provider.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/checked.h"
#include "engine/base/numbers.h"

#include <algorithm>
#include <numeric>
#include <ranges>

namespace Mechanic::Inventory::Impl::Client
{

using namespace Battle::Impl::Shared::Configs;
using Lib::Engine::At;

static std::int32_t Floor(float value) { return Lib::Engine::TruncTo<std::int32_t>(std::floor(value)); }

LevelUpCalculator::LevelUpCalculator() : _settings(&GameConfigProvider::Instance().GetGameConfig().FuseConfig->LevelUp)
{}

LevelUpCalculator::Result LevelUpCalculator::Calculate(const Model::MetaInventoryItem& targetItem, Items components,
                                                       std::int32_t leftOverExperience) const
{
    auto& config = Lib::Engine::Deref(targetItem.Config);
    auto& requirements = config.ExperienceRequirementPerLevel;
    const auto extracted = CalculateExtractedXp(components);

    // Experience left over from before counts like newly extracted experience, and is charged for
    // as well.
    auto invested = leftOverExperience + extracted;
    auto level = targetItem.Level;
    auto experience = targetItem.Experience;
    float fee = 0;
    // Captures level by reference, so it must run before the level is raised: the price is that of
    // the level being left.
    auto pay = [&](std::int32_t xp) {
        fee += CalculateFeeForLevel(config.Grade, level, xp, config.ItemSlot(), config.LevelUpFeeMult);
    };

    // With requirements 100 and 200, a level 1 item with 40 experience and 150 invested pays for
    // 60, reaches level 2 and has 90 left. With 60 invested it stays at level 1 with 100.
    for (; level <= std::ssize(requirements) && At(requirements, level - 1) < invested + experience; ++level)
    {
        const auto required = At(requirements, level - 1);
        // An item may already hold more than its level requires; then nothing is used, and the
        // surplus moves on to the next level.
        const auto used = std::max(required - experience, 0);
        pay(used);
        experience = std::max(experience - required, 0);
        invested -= used;
    }

    const bool isLastLevel = level == std::ssize(requirements) + 1;
    // At the last level the remainder is not charged, since it goes back as left-over experience.
    if (!isLastLevel)
        pay(invested);
    const auto total = invested + experience;
    return {Floor(fee), isLastLevel ? 0 : total, level, isLastLevel ? total : 0, extracted};
}

std::int32_t LevelUpCalculator::CalculateExtractedXp(Items components) const
{
    float sum = 0;
    for (auto& item : components)
    {
        if (!item.Config)
            continue;
        // The levels an item has passed count in full, plus its progress in the present one. At
        // level 3 with requirements 100 and 200 and 50 experience that is 350; an efficiency of
        // 0.5 and a value of 10 make it 185.
        auto passed = item.Config->ExperienceRequirementPerLevel | std::views::take(std::max(item.Level - 1, 0));
        const auto gathered = std::accumulate(passed.begin(), passed.end(), item.Experience);
        sum += _settings->ExperienceExtractionEfficiency * float(gathered) + float(item.Config->ExperienceValue);
    }
    return Floor(sum);
}

float LevelUpCalculator::CalculateFeeForLevel(std::uint16_t grade, std::int32_t level, std::int32_t xp,
                                              ItemSlot itemSlot, float itemFeeMult) const
{
    auto& table = _settings->FeeMultByGradeAndLevel;
    // The order matters: the grade must be known to be in range before its row is looked up. What
    // isn't listed costs the plain rate, a factor of 1.
    const bool isListed =
        grade >= 1 && grade <= table.size() && level >= 1 && level <= std::ssize(At(table, grade - 1));
    const float byGradeAndLevel = isListed ? At(At(table, grade - 1), level - 1) : 1;
    auto* bySlot = _settings->FeeMultBySlot.Find(itemSlot);
    return (bySlot ? *bySlot : 1) * byGradeAndLevel * _settings->FeeMult * float(xp) * itemFeeMult;
}

}
