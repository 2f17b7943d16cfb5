#include "battle/abilities/casting/a_casting_system.h"

#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/lifetime/reference_counter.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/ab/features_data.h"
#include "config/abilities/ability_config.h"
#include "core/math/math_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using App::Client::Shared::ABTesting::FeaturesData;
using Component::Casting::CastingComponent;
using Component::Inventory::EquippedItems;
using Component::Movement::ActionPermissions;
using Component::RefCounting::ReferenceCounter;
using Component::RefCounting::SmartReference;
using Component::Space::TransformComponent;
using AbilityId = ResourceId<Configs::AbilityConfig>;

void ACastingSystem::InteractiveCastUpdate(Entity caster, const Configs::AbilityConfig& ability,
                                           AbilityType abilityType, std::optional<Vector2> joystick,
                                           std::int32_t abilitySlotNum, AbilityActionEventEnum abilityEvent)
{
    auto& entities = EntityManager();
    if (auto* permissions = entities.Find<ActionPermissions>(caster); permissions && !permissions->AllowUpdateCast)
        CancelCasting(caster);

    auto id = AbilityId::GetId(&ability);
    if (auto* items = entities.Find<EquippedItems>(caster))
    {
        // nobody goes on attacking with the weapon that he has put away
        auto attack = AbilityId::GetId(items->ActiveWeaponAbility());
        if (auto* casting = entities.Find<CastingComponent>(caster);
            casting && casting->IsAttack() && casting->AbilityId() != attack)
            CancelCasting(caster);
        if (abilityType == AbilityType::Attack && id != attack)
            return;
    }

    auto* casting = entities.Find<CastingComponent>(caster);
    switch (abilityEvent)
    {
    case AbilityActionEventEnum::Inactive:
        // the release was lost on its way, if he still casts it
        FinishCasting(caster, ability, abilityEvent, joystick);
        break;

    case AbilityActionEventEnum::Pressed:
        if (casting && casting->AbilityId() != id)
        {
            TryStartCasting(caster, &ability, abilityType, joystick, abilitySlotNum);
            break;
        }
        if (casting)
            ForceLookDirection(caster, joystick, ability, abilityType);
        else
            TryStartCasting(caster, &ability, abilityType, joystick, abilitySlotNum);

        if (joystick && entities.Has<CastingComponent>(caster))
            UpdateManualAim(caster, ability, joystick);
        else
            RemoveManualAim(caster);
        break;

    case AbilityActionEventEnum::Released:
        if (!casting)
        {
            ForceLookDirection(caster, joystick, ability, abilityType);
            TryStartCasting(caster, &ability, abilityType, joystick, abilitySlotNum);
        }
        FinishCasting(caster, ability, abilityEvent, joystick);
        break;

    case AbilityActionEventEnum::Canceled:
        CancelCasting(caster);
        break;
    }
}

bool ACastingSystem::IsForbiddenManeuver(ECS::EntityManager& entities, const Configs::AbilityConfig& ability)
{
    return FeaturesData::Get(entities).SlowerGameplayEnabled && ability.Name().starts_with("Roll");
}

bool ACastingSystem::CanCast(Entity caster, const Configs::AbilityConfig* ability, AbilityType abilityType)
{
    if (!ability)
        return false;

    auto& entities = EntityManager();
    if (abilityType == AbilityType::Maneuver && IsForbiddenManeuver(entities, *ability))
        return false;

    if (!entities.Has<Component::Stats::TagAlive>(caster) || !entities.Has<Component::Stats::InRealWorld>(caster))
        return false;

    if (!HasUnusedCooldownCharges(caster, *ability))
        return false;

    if (abilityType == AbilityType::Skill && entities.Has<Component::Motion::Status::SilenceStatus>(caster))
        return false;

    return entities.Get<ActionPermissions>(caster).CanStartCasting(IsInstantConsumable(*ability, abilityType));
}

bool ACastingSystem::IsInstantConsumable(const Configs::AbilityConfig& ability, AbilityType abilityType)
{
    bool isUsedUp = abilityType == AbilityType::Consumable || abilityType == AbilityType::PowerUp;
    return isUsedUp && ability.HasInstantCasting() && !ability.TargetsEnemy;
}

void ACastingSystem::CancelCasting(Entity caster)
{
    RemoveCasting(caster);
    if (!IsInAttackPreparation())
        return;
    RemoveManualAim(caster);
    EntityManager().Remove<ManualAttack>(caster);
    EntityManager().Remove<AutoAimRequest>(caster);
    // else a dash out of an aim would begin towards that
    EntityManager().Remove<Component::Movement::ManualCastingDirection>(caster);
}

void ACastingSystem::RemoveCasting(Entity caster)
{
    EntityManager().Remove<CastingComponent>(caster);
    // a monster that still wanted to release it would never attack again
    EntityManager().Remove<Server::Bots::Execution::AbilityExecuteData>(caster);
}

void ACastingSystem::RemoveManualAim(Entity caster)
{
    EntityManager().Remove<SmartReference>(caster);
    EntityManager().Remove<ManualAim>(caster);
}

void ACastingSystem::UpdateActiveCastings(Entity caster, Component::Identity identity, CastingComponent& active)
{
    active.TimeLeft -= DeltaTime();
    auto casting = active;
    auto& ability = Lib::Engine::Deref(casting.AbilityId().Resource());

    bool isHeld = IsInAttackPreparation() && ability.InteractiveCasting;
    if (isHeld || casting.TimeLeft >= 0)
        return;

    auto& entities = EntityManager();
    RemoveCasting(caster);
    entities.Remove<SmartReference>(caster);

    if (!IsInAttackPreparation() && casting.IsAttack() && entities.Has<EquippedItems>(caster))
    {
        if (entities.Has<AutoAttack>(caster))
            entities.Remove<AutoAttackPauseTag>(caster);
        entities.Add(caster, AutoAttack{casting.AbilityId()});
    }

    if (casting.IsConsumable())
        HandleConsumableUsed(ability, caster, casting.AbilitySlotNum);
    ExecuteAbility(caster, identity, ability, casting.AbilityType(), casting.IsManualAim, casting.AbilitySlotNum);
    entities.Remove<ManualAim>(caster);
}

void ACastingSystem::ForceLookDirection(Entity caster, std::optional<Vector2> joystick,
                                        const Configs::AbilityConfig& ability, AbilityType abilityType)
{
    auto& entities = EntityManager();
    if (joystick)
    {
        entities.Add(caster, Component::Movement::ManualCastingDirection{*joystick});
        entities.Remove<AutoAimRequest>(caster);
        entities.Remove<PrimaryAutoAim>(caster);
        entities.Remove<SecondaryAutoAim>(caster);
    }
    else if (ability.TargetsEnemy)
        entities.Add(caster, AutoAimRequest{false, abilityType});
}

void ACastingSystem::UpdateManualAim(Entity caster, const Configs::AbilityConfig& ability,
                                     std::optional<Vector2> joystick)
{
    if (!ability.AllowSelectPosition() || !joystick)
        return;

    // what clients send may be longer than any joystick allows
    auto stick = Lib::Engine::Mathematics::MathExtension::ClampLength(*joystick, 0, 1);
    auto& entities = EntityManager();
    auto point = entities.Get<TransformComponent>(caster).Position + ability.AutoAimRadius() * stick;

    auto* aim = entities.Find<ManualAim>(caster);
    if (auto* place = aim ? entities.Find<TransformComponent>(aim->Value) : nullptr)
    {
        *place = TransformComponent(point, 0);
        return;
    }
    auto target = SpawnManualTarget(point);
    entities.Add(caster, ManualAim{target});
    entities.Add(caster, SmartReference{target});
}

Entity ACastingSystem::SpawnManualTarget(Vector2 position)
{
    auto types = ECS::Archetype::Of<TagManualTarget, TransformComponent, Component::ColliderRadius, ReferenceCounter>();
    auto target = EntityManager().CreateEntity(types);
    EntityManager().Set(target, TransformComponent(position, 0));
    return target;
}

}
