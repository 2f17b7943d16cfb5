#include "battle/abilities/aiming/offended_targets_system.h"

#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "config/abilities/ability_config.h"
#include "engine/ecs/buffer.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using Component::Inventory::EquippedItems;
using Component::OffendedTargets::LastManuallyAttackedTarget;
using Component::Stats::TagAlive;
using Events::Payload::ActorAttackedEvent;
using Targets = ECS::Buffer<Component::OffendedTargets::OffendedTarget>;

void OffendedTargetsSystem::OnCreate()
{
    _actorAttackEvents = MakeQuery().All<ActorAttackedEvent>();
    _offendedTargets = MakeQuery().All<Targets>();
}

void OffendedTargetsSystem::OnUpdate()
{
    _actorAttackEvents.ForEach([&](ActorAttackedEvent& attack) { Remember(attack.Attacker, attack.Victim); });
    _offendedTargets.ForEach([&](Targets& targets) {
        for (int i = 0; i < targets.Count();)
            if (EntityManager().Has<TagAlive>(targets[i].Target))
                i++;
            else
                targets.RemoveAt(i);
    });
}

void OffendedTargetsSystem::Remember(Entity attacker, Entity victim)
{
    auto* targets = EntityManager().Find<Targets>(attacker);
    auto* last = EntityManager().Find<LastManuallyAttackedTarget>(attacker);
    if (!targets || !last)
        return;

    // an effect also acts on its own parts, such as the arrow that it moves
    if (EntityManager().Has<Component::Effect::GraphNodeReference>(victim))
        return;

    last->Target = victim;
    if (std::ranges::none_of(*targets, [&](auto& known) { return known.Target == victim; }))
        targets->Add({victim});
}

void OffendedTargetsSystem::StartAutoAttackAtOffendedTargetIfAny(Entity fighter, bool afterManualAttack)
{
    auto* targets = EntityManager().Find<Targets>(fighter);
    auto* last = EntityManager().Find<LastManuallyAttackedTarget>(fighter);
    if (!targets || !last || !EntityManager().Has<EquippedItems>(fighter))
        return;

    if (afterManualAttack)
    {
        if (EntityManager().Has<TagAlive>(last->Target))
            return Attack(fighter, last->Target);
        if (targets->IsEmpty())
            return;
    }
    EntityManager().Add(fighter, AutoAimRequest{true, Configs::AbilityType::Attack});
}

void OffendedTargetsSystem::Attack(Entity fighter, Entity target)
{
    auto identity = EntityManager().Get<Component::Identity>(target).Value;
    EntityManager().Add(fighter, PrimaryAutoAim{target, identity, Configs::AbilityType::Attack});
    if (_isInAttackPreparation)
        return;

    if (auto* ability = EntityManager().Get<EquippedItems>(fighter).ActiveWeaponAbility())
        EntityManager().Add(fighter, AutoAttack{ResourceId<Configs::AbilityConfig>::GetId(ability)});
}

void OffendedTargetsSystem::ClearOffendedTargets(Entity fighter)
{
    auto* targets = EntityManager().Find<Targets>(fighter);
    auto* last = EntityManager().Find<LastManuallyAttackedTarget>(fighter);
    if (!targets || !last)
        return;

    targets->Clear();
    last->Target = Entity::Null;
}

}
