/*
 * Draws a temperament for a bot by weight, and describes the preset with its goal groups and
 * weighted variants. The preset only points to goals and preferences, which are assets of their
 * own, whereas each group owns its consideration.
 */
#include "config/bots/bot_preset.h"

#include "config/ab/ab.h"
#include "config/bots/bot_preferences.h"
#include "core/math/weighted_random_roll.h"
#include "engine/describe/type_builder.h"

void Mechanic::Battle::Impl::Server::Bots::IBotConsideration::Describe(
    Lib::Engine::TypeBuilder<IBotConsideration>& type)
{
    // The interface has neither a base nor fields to describe.
    type.Define({});
}

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

BotPreferences* BotPreset::GetRandomBotPreferences() const
{
    // a draw may hit the very end
    auto* drawn = Lib::Engine::Mathematics::WeightedRandomRoll::Roll(PreferencesVariants);
    // Steps in only when the roll gave nothing, and takes the first variant that has a weight:
    // with weights 0, 3 and 5 that is the second. Variants of weight 0 are passed over here too.
    // If the list is empty or all weights are 0, the result is null, as it is when the drawn
    // variant has no Preferences set, so callers must check it.
    for (auto& variant : PreferencesVariants)
        if (!drawn && variant.Weight > 0)
            drawn = &variant;
    return drawn ? drawn->Preferences : nullptr;
}

void BotPreferences::Describe(TypeBuilder<BotPreferences>& type)
{
    type.Define<Asset>({
        FIELD(LowHpPercent),
        FIELD(LowHpValue),
        FIELD(AbilityUseDelay),
        FIELD(SkillInteractiveCasting),
        FIELD(WeaponInteractiveCasting),
        FIELD(ChaseInvisiblePlayerSeconds),
        FIELD(PickUpBetterEquipmentThanHumanIfItCloserByFactor),
    });
}

void ABotGoal::Describe(TypeBuilder<ABotGoal>& type) { type.Define<Asset>({}); }

void BotGoalsGroup::Describe(TypeBuilder<BotGoalsGroup>& type)
{
    type.Define({FIELD(Name), FIELD(EnableGroupConsideration), FIELD(Goals)});
}

void BotPreferencesWithWeight::Describe(TypeBuilder<BotPreferencesWithWeight>& type)
{
    type.Define({FIELD(Weight, .Json = "_weight"), FIELD(Preferences)});
}

void BotPreset::Describe(TypeBuilder<BotPreset>& type)
{
    type.Define<Asset, IABConfig>({FIELD(GoalsGroups), FIELD(PreferencesVariants, .Json = "_preferencesVariants")});
}

}
