#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/components/collision_type.h"
#include "battle/foundation/components/vfx_attach_place.h"
#include "config/forward.h"

namespace Lib::Engine::ECS
{

class EntityManager;

}

// What holds for every attack, whoever makes it.
namespace Mechanic::Battle::Impl::Shared
{

namespace Component::Effect
{

struct EffectComponent;

}

// Another fighter, living or dead. Teams don't count: it may be an ally.
bool IsEnemy(const ECS::EntityManager& entities, Entity caster, Entity victim);

// Whether an effect of the caster means this target. Here the teams decide who is an enemy.
bool IsMeant(Component::ShapeData::CollisionType type, const ECS::EntityManager& entities, Entity caster,
             Entity target);

// whether the victim evades all that the caster does to it
bool ShouldDodge(const ECS::EntityManager& entities, Entity caster, Entity victim);

bool IsImmuneToStatuses(const ECS::EntityManager& entities, Entity victim);
bool IsImmuneToWeaponDamage(const ECS::EntityManager& entities, Entity victim);
bool IsImmuneToSpecialDamage(const ECS::EntityManager& entities, Entity victim);

// Remembers who acted on the victim, and tells the systems. Nobody attacks himself.
void HandleActorAttacked(ECS::EntityManager& entities, const Component::Effect::EffectComponent& effect, Entity victim);

// Shows something on an actor, for a while. Nothing on one that is gone.
void EmitVFx(ECS::EntityManager& entities, Entity actor, const Configs::VFxForDuration& vfx,
             Component::Effect::VfxAttachPlace place);

// Shows a critical hit, in the way that the effect has for this victim.
void EmitCritVFx(const Component::Effect::EffectComponent& effect, ECS::EntityManager& entities, Entity victim);

}
