/*
 * Shortens the cooldown of a living target's ultimate and raises an event about it. The amount is
 * first brought to seconds, then CooldownSystem applies it, and the event carries what that call
 * returned rather than what was asked for. Targets without TagAlive or without an ultimate are
 * passed over silently.
 */
#include "battle/abilities/nodes/flow/decrease_cooldown.h"

#include "battle/abilities/casting/cooldown_system.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/space/transform_component.h"
#include "config/abilities/ability_config.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Space::TransformComponent;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;
using System::CooldownSystem;

void DecreaseCooldown::OnEnable()
{
    NodeConfig::OnEnable();
    Invoke.Bind([this](const EffectContext& context, Entity target) { Decrease(context, target); });
}

void DecreaseCooldown::Decrease(const EffectContext& context, Entity target) const
{
    auto& entities = context.EntityManager();
    if (!entities.Has<Component::Stats::TagAlive>(target))
        return;
    // monsters and chests have none
    auto ultimate = CooldownSystem::GetUltimate(entities, target);
    if (ultimate.IsEmpty())
        return;

    auto amount = Amount.GetValue(context);
    // A fraction is taken of the full duration and not of the time left: 0.25 with a duration of
    // 40 seconds asks for 10 seconds.
    if (ValueChangeType == ChangeType::Fraction)
        amount *= ultimate.Resource()->CooldownDuration();

    // triggers come from the systems of a world
    auto& world = dynamic_cast<ECS::System&>(context.Environment).World();
    // The cast above throws std::bad_cast if the environment is not a system. The world must also
    // have a CooldownSystem, which is looked up at each trigger.
    auto& cooldowns = Lib::Engine::Deref(world.FindSystem<CooldownSystem>());
    auto decreased = cooldowns.DecreaseAbilityCooldown(target, ultimate, amount);

    auto* place = entities.Find<TransformComponent>(target);
    // The event needs a position, so a target without a transform gets the decrease but no event.
    // There is none either when practically nothing was taken off.
    if (place && !Lib::Engine::Mathematics::VectorExtension::IsApproximatelyZero(decreased))
        EventComponentSystem::CreateEvent(entities, Events::Payload::AbilityCooldownChangedEvent{ultimate, decreased},
                                          target, place->Position, EventClientImportance::NotImportant);
}

void Describe(Lib::Engine::EnumBuilder<DecreaseCooldown::TargetAbilities>& values)
{
    values.DefineBits({VALUE(Ultimate)});
}

void DecreaseCooldown::Describe(Lib::Engine::TypeBuilder<DecreaseCooldown>& type)
{
    type.Define<NodeConfig>({
        FIELD(Invoke),
        FIELD(ValueChangeType),
        FIELD(Amount),
        FIELD(TargetAbility),
    });
}

}
