/*
 * Answers who counts as an enemy or a fitting target and who is protected, and reports attacks and
 * visual effects as events. The questions read only tags and statuses of the entities and change
 * nothing. HandleActorAttacked also writes to the victim, while the Emit functions only create
 * events.
 */
#include "battle/abilities/effects/combat_rules.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "engine/base/checked.h"
#include "engine/ecs/entity_manager.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component::Stats;
using namespace Component::Motion::Status;

namespace
{

// the living in the astral world are safe from everything
template <class TStatus>
bool IsProtected(const ECS::EntityManager& entities, Entity victim)
{
    // TagAlive is needed in both cases: a dead victim isn't protected, even if it still has the
    // status.
    return entities.Has<TagAlive>(victim) && (entities.Has<InAstralWorld>(victim) || entities.Has<TStatus>(victim));
}

}

bool IsEnemy(const ECS::EntityManager& entities, Entity caster, Entity victim)
{
    // Asks whether the caster is an actor, living or dead, and not the victim itself. The victim's
    // own tags and the sides play no part here.
    return caster != victim && (entities.Has<TagAlive>(caster) || entities.Has<TagDead>(caster));
}

bool IsMeant(Component::ShapeData::CollisionType type, const ECS::EntityManager& entities, Entity caster, Entity target)
{
    using enum Component::ShapeData::CollisionType;
    switch (type)
    {
    case Any:
        return true;
    case Enemy:
        return IsEnemies(entities, caster, target);
    // The exact opposite of Enemy, so a target fits one of the two and never both.
    case Friend:
        return !IsEnemies(entities, caster, target);
    case Players:
        // Looks at the target alone; the caster may be anyone.
        return entities.Has<Component::Snapshot::TagPlayer>(target);
    }
    // Reached only by a number that names none of the four types; nobody is meant then.
    return false;
}

bool ShouldDodge(const ECS::EntityManager& entities, Entity caster, Entity victim)
{
    // Nobody dodges what they cast themselves, as IsEnemy is false for them. The immunities below
    // take no caster and so hold against one's own effects too.
    return IsEnemy(entities, caster, victim) && IsProtected<DodgeStatus>(entities, victim);
}

bool IsImmuneToStatuses(const ECS::EntityManager& entities, Entity victim)
{
    return IsProtected<ImmuneToStatusesStatus>(entities, victim);
}

bool IsImmuneToWeaponDamage(const ECS::EntityManager& entities, Entity victim)
{
    return IsProtected<ImmuneToWeaponDamageStatus>(entities, victim);
}

bool IsImmuneToSpecialDamage(const ECS::EntityManager& entities, Entity victim)
{
    return IsProtected<ImmuneToSpecialDamageStatus>(entities, victim);
}

void HandleActorAttacked(ECS::EntityManager& entities, const Component::Effect::EffectComponent& effect, Entity victim)
{
    // Harm done to oneself leaves no record and raises no event.
    if (effect.Caster == victim)
        return;

    auto* last = entities.Find<LastActingOnMe>(victim);
    // If the caster is gone, the earlier record stays as it was. The event below is created in
    // either case.
    if (last && entities.Exists(effect.Caster))
        *last = {effect.Caster, effect.RootAbility, effect.RootEffectConfig, float(Lib::Engine::Clock::Now())};

    using namespace Events::Impl::Server;
    EventComponentSystem::CreateEvent(entities, Events::Payload::ActorAttackedEvent{effect.Caster, victim},
                                      EventClientImportance::NotImportant);
}

void EmitVFx(ECS::EntityManager& entities, Entity actor, const Configs::VFxForDuration& vfx,
             Component::Effect::VfxAttachPlace place)
{
    auto* identity = entities.Find<Component::Identity>(actor);
    auto* transform = entities.Find<Component::Space::TransformComponent>(actor);
    // The event needs both the identity and the position, so an actor that lacks one shows
    // nothing.
    if (!identity || !transform)
        return;
    using namespace Events::Impl::Server;
    // Carries the identity and a resource id in place of the entity and the pointer. The id is
    // asked for by the address of `vfx`, so pass the config object itself, not a copy.
    Events::Payload::VFxForDurationEvent event{identity->Value, place,
                                               ResourceId<Configs::VFxForDuration>::GetId(&vfx)};
    EventComponentSystem::CreateEvent(entities, event, transform->Position, EventClientImportance::NotImportant);
}

void EmitCritVFx(const Component::Effect::EffectComponent& effect, ECS::EntityManager& entities, Entity victim)
{
    auto& config = Lib::Engine::Deref(effect.EffectConfig.Resource());

    // The default holds for victims without an ActorIdComponent and for families without an
    // override.
    auto vfx = config.DefaultCritVfx;
    if (auto* actor = entities.Find<Component::Actor::ActorIdComponent>(victim))
        if (auto* override = config.CritVfxOverrides.Find(Lib::Engine::Deref(actor->Value.Resource()).MonsterFamily))
            vfx = *override;
    // The attach place comes from the effect's config, also when the family's override is shown.
    if (vfx)
        EmitVFx(entities, victim, *vfx, config.CritVfxAttachPlace);
}

}
