/*
 * Keeps two lists per bot, abilities and consumables, in maps that the systems own and that other
 * systems read through getters. The ability list is filled once, while it is empty; after that,
 * updates refresh the weapon, the Allowed flags and the smallest radius, as long as the bot has a
 * BotAbilityModeData. The consumable list is instead copied from the slots at each update. Both
 * take the same mode and ask the ability's config whether it permits use.
 */
#include "bots/abilities/bot_abilities.h"

#include "battle/abilities/casting/cooldown_system.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "bots/perception/bot_system_group.h"
#include "bots/tasks/bot_world_state.h"
#include "config/ab/features_data.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/checked.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Server::Bots::Execution
{

using namespace Shared::Configs;

std::string BotAbilityModeData::GetDesc() const
{
    using enum AbilityTag;
    std::string text = "AbilitiesMode: None";
    for (auto tag : {Offense, Movement, Heal, Control, GoodAgainstControl, InConstraintRadius, OffenseNotTargeted})
        if (AbilityTagExtensions::IsIntersecting(AllowedAbilities, tag))
            text += Lib::Engine::Format(" {0}", tag);
    return text;
}

// Callers must check the result for null before they use it; an entry with Allowed set has already
// passed that check.
const AbilityConfig* BotConsumable::Ability() const
{
    auto* config = Slot.ConfigId.Resource();
    return config ? config->AbilityConfig.Config() : nullptr;
}

bool BotConsumable::HasTag(AbilityTag tag) const
{
    return Ability() && AbilityTagExtensions::IsIntersecting(Ability()->AbilityTags, tag);
}

}

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Inventory;
using namespace Server::Bots::Execution;
using Configs::AbilityType;
using Lib::Engine::Deref;

class BotBlackboardSystem;
class BotPlanRunnerSystem;

void BotAbilitiesSystem::Declare(ECS::SystemSchedule& runs)
{
    // Because this runs before BotWorldStateSystem, Allow sees the target that an earlier run of
    // that system left behind.
    runs.In<BotSystemGroup>().Before<BotWorldStateSystem, BotBlackboardSystem>();
}

void BotAbilitiesSystem::OnCreate()
{
    // Both systems must be in the world before this one is created.
    _cooldownSystem = &Deref(World().FindSystem<CooldownSystem>());
    _botWorldStateSystem = &Deref(World().FindSystem<BotWorldStateSystem>());
    _interestRadius = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.InterestRadius;
    _bots = Server::Bots::BotSystemsSharedData::BOT_COMPONENTS(MakeQuery()).All<EquippedItems>();
}

void BotAbilitiesSystem::OnUpdate()
{
    _bots.ForEach([&](Entity bot) {
        // The first access creates an empty entry, and the empty list is the sign that the bot's
        // abilities still have to be collected. Cards that change later are not picked up.
        auto& abilities = _botAbilities[bot];
        if (abilities.Abilities.empty())
            List(bot, abilities);
        // Without a mode the flags and the radius keep their last values; for a new bot that means
        // nothing is allowed.
        if (EntityManager().Has<BotAbilityModeData>(bot))
            Allow(bot, abilities);
    });
}

void BotAbilitiesSystem::List(Entity bot, BotAbilities& abilities)
{
    auto& cards = EntityManager().Get<ECS::Buffer<Card>>(bot);
    // Gives null for an index past the end of the buffer as well as for a card without a config.
    auto ofCard = [&](int index) {
        auto* card = index < cards.Count() ? cards[index].Config() : nullptr;
        return card ? card->Ability.Config() : nullptr;
    };

    // Missing skills are stored as null rather than left out, so the weapon's index is SKILL_COUNT
    // however many cards the bot has. Readers of the list must expect null abilities.
    for (int i = 0; i < Card::SKILL_COUNT; ++i)
        abilities.Abilities.push_back({ofCard(i), AbilityType::Skill});
    if (App::Client::Shared::ABTesting::FeaturesData::Get(EntityManager()).SlowerGameplayEnabled)
        return;
    // The order matters: BotAbilitiesUseSystem takes the first entry that fits, so skills go
    // before the weapon and the weapon before the maneuver.
    abilities.Abilities.push_back({EntityManager().Get<EquippedItems>(bot).ActiveWeaponAbility(), AbilityType::Attack});
    abilities.Abilities.push_back({ofCard(Card::MANEUVER_INDEX), AbilityType::Maneuver});
}

void BotAbilitiesSystem::Allow(Entity bot, BotAbilities& abilities)
{
    auto& entities = EntityManager();
    auto& mode = entities.Get<BotAbilityModeData>(bot);
    bool aimsAtPlayer =
        entities.Has<Component::Snapshot::TagPlayer>(_botWorldStateSystem->GetWorldState(bot).CurrentAbilitiesTarget);

    for (auto& own : abilities.Abilities)
    {
        // The active weapon can change during the battle, so its entry is renewed before it is
        // judged and before its radius is measured below.
        if (own.AbilityType == AbilityType::Attack)
            own.Ability = entities.Get<EquippedItems>(bot).ActiveWeaponAbility();
        // Allowed implies a non-null ability, and BotAbilitiesUseSystem dereferences on the
        // strength of that. Ultimates are kept for targets that carry TagPlayer.
        own.Allowed =
            own.Ability && own.Ability->IsAllowedToUseForBot(mode) && (aimsAtPlayer || !own.Ability->IsUltimate);
    }
    abilities.CurrentMinAbilityRadius = FindMinAbilityRadius(bot, abilities);
}

// Of the weapon and of the skills that are ready or at work, allowed or not.
float BotAbilitiesSystem::FindMinAbilityRadius(Entity bot, const BotAbilities& abilities)
{
    constexpr float WithoutAny = 8;

    // While the bot concentrates, the effect's root ability tells which skill is at work. That
    // skill counts below even if it has no charge left.
    auto* concentration = EntityManager().Find<Component::Motion::Status::ConcentrationStatus>(bot);
    auto* held =
        concentration ? EntityManager().Find<Component::Effect::EffectComponent>(concentration->Effect) : nullptr;

    float least = std::numeric_limits<float>::max();
    for (auto& [ability, type, isAllowed] : abilities.Abilities)
    {
        if (!ability)
            continue;
        float radius = ability->AutoAimRadius();
        auto id = ResourceId<Configs::AbilityConfig>::GetId(ability);
        // The weapon counts only with a positive radius, a skill also with 0, a maneuver not at
        // all.
        bool counts = type == AbilityType::Attack ? radius > 0
                                                  : type == AbilityType::Skill && radius >= 0 &&
                                                        (_cooldownSystem->HasUnusedCooldownCharges(bot, id) ||
                                                         (held && held->RootAbility == id));
        if (counts)
            least = std::min(least, radius);
    }
    // With a weapon of 6 and a ready skill of 3 the result is 3. If nothing counted, least is
    // still the largest float, which exceeds the interest radius, so the result is 8. A ready
    // skill of radius 0 also leads to 8, whatever the weapon's radius.
    return least > 0 && least <= _interestRadius ? least : WithoutAny;
}

void BotConsumablesSystem::Declare(ECS::SystemSchedule& runs)
{
    runs.In<BotSystemGroup>().After<BotPlanRunnerSystem>();
}

void BotConsumablesSystem::OnCreate()
{
    _botGroup = Server::Bots::BotSystemsSharedData::BOT_COMPONENTS(MakeQuery()).All<ECS::Buffer<ConsumableSlot>>();
}

void BotConsumablesSystem::OnUpdate()
{
    _botGroup.ForEach([&](Entity bot, ECS::Buffer<ConsumableSlot>& slots) {
        auto* mode = EntityManager().Find<BotAbilityModeData>(bot);
        auto& consumables = _botConsumables[bot].Consumables;
        // Follows the number of slots up or down, so that entry i always mirrors slot i.
        consumables.resize(std::size_t(slots.Count()));
        for (int i = 0; auto& own : consumables)
        {
            // The slot has to be set first, since Ability() on the next line reads it.
            own.Slot = slots[i++];
            own.Allowed = mode && own.Ability() && own.Ability()->IsAllowedToUseForBot(*mode);
        }
    });
}

}
