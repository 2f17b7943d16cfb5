/*
 * Gives a node's entity the timer by which NodeLifecycleSystem finishes it. NodePart calls Init at
 * spawn and at each activation, so a restarted node gets a fresh timer, with its duration read
 * again in the context of that start.
 */
#include "battle/abilities/effects/lifecycle_part.h"

#include "battle/foundation/components/lifecycle_components.h"
#include "engine/ecs/entity_manager.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Lifecycle::DeactivationTimer;

void ALifecyclePart::Init(const EffectContext& context, Entity entity)
{
    auto step = static_cast<float>(Lib::Engine::Clock::FixedStep());
    context.EntityManager().Set(entity, DeactivationTimer(GetDuration(context), step));
}

ECS::Archetype ALifecyclePart::GetComponentTypes() { return ECS::Archetype::Of<DeactivationTimer>(); }

void ALifecyclePart::Describe(Lib::Engine::TypeBuilder<ALifecyclePart>& type) { type.Define<NodePart>({}); }

void LifecyclePart::Describe(Lib::Engine::TypeBuilder<LifecyclePart>& type)
{
    type.Define<ALifecyclePart>({FIELD(Duration)});
}

}
