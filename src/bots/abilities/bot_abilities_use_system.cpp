/*
 * Decides at each update whether a bot starts something. UpdateBot leaves out bots that are
 * casting, concentrating or waiting out their delay; for the others it finds the way to the target
 * once and offers it first to the abilities, then to the consumables. Both choices rely on the
 * Allowed flags of the two list systems and on CastingSystem's consent, and both end in
 * UseAbility. For an interactive cast, that stores the time to hold in AbilityExecuteData, which
 * ExecuteAbilitySystem reads to release it.
 */
#include "bots/abilities/bot_abilities_use_system.h"

#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/collision_type.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/perception/bot_system_group.h"
#include "bots/tasks/bot_world_state.h"
#include "config/abilities/ability_config.h"
#include "config/bots/bot_preferences.h"
#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/base/random.h"
#include "engine/ecs/world.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::ShapeData;
using namespace Lib::Engine::Mathematics;
using namespace Server::Bots::Execution;
using Component::Space::TransformComponent;
using Configs::AbilityTag;
using Configs::AbilityType;
using Lib::Engine::Deref;
using Lib::Engine::Random;

void BotAbilitiesUseSystem::Declare(ECS::SystemSchedule& runs)
{
    // Both lists must be up to date before a choice is made from them.
    runs.In<BotSystemGroup>().After<BotConsumablesSystem, BotAbilitiesSystem>();
}

void BotAbilitiesUseSystem::OnCreate()
{
    _botAbilitiesSystem = &Deref(World().FindSystem<BotAbilitiesSystem>());
    _botConsumablesSystem = &Deref(World().FindSystem<BotConsumablesSystem>());
    _botWorldStateSystem = &Deref(World().FindSystem<BotWorldStateSystem>());
    _castingSystem = &Deref(World().FindSystem<CastingSystem>());
    // What blocks a bot's line of fire: static obstacles and force fields.
    _layerMask = std::int32_t(SkipBlockEnumToLayerConverter::ConvertToLayerMask(ProjectileCollision::StaticObstacles) |
                              SkipBlockEnumToLayerConverter::ConvertToLayerMask(ProjectileCollision::ForceFields));
    _botGroup = Server::Bots::BotSystemsSharedData::BOT_COMPONENTS(MakeQuery()).All<BotAbilityModeData>();
}

void BotAbilitiesUseSystem::OnUpdate()
{
    _botGroup.ForEach([&](Entity bot) { UpdateBot(bot); });
}

void BotAbilitiesUseSystem::UpdateBot(Entity bot)
{
    // This comes before the countdown, so the delay stands still during a cast and runs on only
    // afterwards.
    if (EntityManager().Has<Component::Casting::CastingComponent>(bot) ||
        EntityManager().Has<Component::Motion::Status::ConcentrationStatus>(bot))
        return;

    // A bot without an entry starts at 0 and may act at once. The update that uses up the delay
    // still returns: with 0.05 left and ticks of 0.03, two updates pass and the third acts.
    if (auto& delay = _botToCastDelay[bot]; delay > 0)
    {
        delay -= Time().Delta;
        return;
    }

    auto aim = FindAim(bot);
    UseFirstAbility(bot, aim);
    // Tried even if an ability has just been started; CanCast decides whether both can go
    // together.
    UseFirstConsumable(bot, aim);
}

std::optional<BotAbilitiesUseSystem::Aim> BotAbilitiesUseSystem::FindAim(Entity bot)
{
    auto& entities = EntityManager();
    // Without a target that has a place there is no aim, yet abilities and consumables that need
    // none can still be used.
    auto* target = entities.Find<TransformComponent>(_botWorldStateSystem->GetWorldState(bot).CurrentAbilitiesTarget);
    if (!target)
        return {};

    auto place = entities.Get<TransformComponent>(bot).Position;
    auto way = target->Position - place;
    // The zero vector is for a target on the bot's own spot, where the way has no length to divide
    // by.
    return Aim{place, VectorExtension::NormalizeSafely(way, {0, 0}), glm::length(way)};
}

static bool IsInRange(const Configs::AbilityConfig& ability, float distance)
{
    using Use = BotAbilitiesUseSystem;
    // An ability with a radius of 0 or less gets a reach of 4, so it fires at once below 2.8 and
    // by chance from there up to 4.
    float reach = ability.AutoAimRadius() > 0 ? ability.AutoAimRadius() : Use::NOT_TARGETED_ABILITY_RADIUS;
    return distance < Use::SURE_FIRE_RADIUS_FACTOR * reach || (distance < reach && Random::Float() > 0.9f);
}

void BotAbilitiesUseSystem::UseFirstAbility(Entity bot, const std::optional<Aim>& aim)
{
    auto& abilities = _botAbilitiesSystem->GetBotAbilities(bot).Abilities;
    // Looks at every listed ability, allowed or not. If none passes colliders, the first blocked
    // line ends the search; otherwise the loop goes on to later entries.
    auto passesColliders = [](auto& own) { return own.Ability && own.Ability->CanUseAbilityThroughColliders; };

    // One result serves the whole loop, because start, direction and distance are the same for
    // each ability.
    std::optional<bool> isLineClear; // one ray at most
    for (auto& [ability, type, isAllowed] : abilities)
    {
        // The flag goes first: it guarantees that the ability is not null for CanCast and for the
        // dereferences below.
        if (!isAllowed || !_castingSystem->CanCast(bot, ability, type))
            continue;

        // What targets no enemy is used without regard to aim or range, except untargeted offense,
        // which still needs an enemy within reach.
        if (!ability->TargetsEnemy &&
            !Configs::AbilityTagExtensions::IsIntersecting(ability->AbilityTags, AbilityTag::OffenseNotTargeted))
            return UseAbility(bot, *ability, type, {});

        if (!aim || !IsInRange(*ability, aim->Distance))
            continue;

        if (!ability->CanUseAbilityThroughColliders && !isLineClear)
            isLineClear = MathExtension::IsLineOfSightClear(aim->From, aim->Distance, aim->Direction, 0, _layerMask);
        // The ray's result has a value whenever it is read here, since the step above fills it for
        // each ability that colliders stop.
        if (ability->CanUseAbilityThroughColliders || *isLineClear)
            return UseAbility(bot, *ability, type, aim->Direction);

        // not even a dash, which would run into the wall
        if (std::ranges::none_of(abilities, passesColliders))
            return;
    }
}

void BotAbilitiesUseSystem::UseFirstConsumable(Entity bot, const std::optional<Aim>& aim)
{
    constexpr float WorthHurrying = 10;

    for (auto& own : _botConsumablesSystem->GetBotConsumables(bot).Consumables)
    {
        if (!own.Allowed || own.Slot.Count == 0 ||
            !_castingSystem->CanCast(bot, own.Ability(), AbilityType::Consumable))
            continue;

        auto use = [&](std::optional<Vector2> direction) {
            UseAbility(bot, *own.Ability(), AbilityType::Consumable, direction);
        };
        // The first matching tag decides alone: a consumable with both Movement and Heal is judged
        // by distance, not by health. If its condition fails, the next slot gets its turn.
        if (own.HasTag(AbilityTag::Movement))
        {
            if (aim && aim->Distance > WorthHurrying)
                return use({});
        }
        else if (own.HasTag(AbilityTag::Heal))
        {
            if (IsLowOnHealth(bot))
                return use({});
        }
        else if (own.HasTag(AbilityTag::Offense) && aim)
            return use(aim->Direction);
    }
}

bool BotAbilitiesUseSystem::IsLowOnHealth(Entity bot)
{
    auto health = float(EntityManager().Get<Component::Stats::Health>(bot).Value);
    auto most = float(EntityManager().Get<Component::Stats::HealthMax>(bot).Value);
    // Either limit is enough. LowHpPercent is compared with a share, not with a number up to 100:
    // 300 of 1000 health gives 0.3, which is low for a limit of 0.35.
    return health / most < PreferencesOf(bot).LowHpPercent || health < PreferencesOf(bot).LowHpValue;
}

void BotAbilitiesUseSystem::UseAbility(Entity bot, const Configs::AbilityConfig& ability, AbilityType type,
                                       std::optional<Vector2> aim)
{
    auto& preferences = PreferencesOf(bot);
    if (ability.InteractiveCasting)
    {
        // Skills, maneuvers and consumables share one curve; only the weapon has its own.
        auto& shares =
            type == AbilityType::Attack ? preferences.WeaponInteractiveCasting : preferences.SkillInteractiveCasting;
        // The curve yields a share of the full casting time: 0.5 of a 2-second cast is held for 1
        // second. Without a casting time the hold is 0 and ends at the first check.
        const AbilityExecuteData hold{
            ability.CastingDuration > 0 ? shares.Evaluate(Random::Float()) * ability.CastingDuration : 0};
        _castingSystem->InteractiveCastUpdate(bot, ability, type, aim, CastingSystem::NoSlot,
                                              CastingSystem::AbilityActionEventEnum::Pressed);
        // ExecuteAbilitySystem removes a bot's hold only on release, so one may be left from a
        // cast that ended in another way. It has to go before the new one is added.
        EntityManager().Remove<AbilityExecuteData>(bot);
        EntityManager().Add(bot, hold);
    }
    else // the rules aim for him
        _castingSystem->TryStartCasting(bot, &ability, type, std::nullopt, CastingSystem::NoSlot);

    // Consumables set no delay, so they don't put off the next ability.
    if (type != AbilityType::Consumable)
        _botToCastDelay[bot] = preferences.AbilityUseDelay.RandomInRange();
}

const Configs::BotPreferences& BotAbilitiesUseSystem::PreferencesOf(Entity bot)
{
    return Deref(EntityManager().Get<Server::Component::BotPresetComponent>(bot).Preferences.Resource());
}

}
