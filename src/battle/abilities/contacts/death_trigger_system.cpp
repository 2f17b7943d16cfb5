/*
 * Checks living entities for lack of health or a mark for instant death, takes their TagAlive away
 * and fires a DeathEvent where they stand. Since the query asks for TagAlive, losing the tag also
 * keeps an entity from dying a second time.
 */
#include "battle/abilities/contacts/death_trigger_system.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/base/checked.h"
#include "engine/base/date_time.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Identity;
using Component::Space::TransformComponent;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;

void DeathTriggerSystem::OnCreate()
{
    // A winner is left out even at 0 health, and so keeps his TagAlive.
    _updateLiveStatusQuery = MakeQuery().All<Identity, TagAlive, Health>().None<Component::Snapshot::TagBattleWin>();
    _eventGenerator = &Lib::Engine::Deref(World().FindSystem<EventComponentSystem>());
}

void DeathTriggerSystem::OnUpdate()
{
    auto& commands = PostUpdateCommands();
    _updateLiveStatusQuery.ForEach([&](Entity target, Identity& identity, TagAlive& alive, Health& health) {
        // Either reason is enough: health 5 with TagInstantDeath dies, and so does health 0
        // without it.
        if (health.Value > 0 && !EntityManager().Has<TagInstantDeath>(target))
            return;

        commands.Remove<TagAlive>(target);
        // With SkipDeadTag the entity ends up with neither tag, but its death is still announced.
        if (!alive.SkipDeadTag)
            commands.Add(target, TagDead{Lib::Engine::DateTime::UtcNow().Ticks()});

        // The transform is optional here: without one the event is placed at the origin rather
        // than dropped.
        auto* transform = EntityManager().Find<TransformComponent>(target);
        _eventGenerator->FireEvent(Events::Payload::DeathEvent{identity.Value, target},
                                   transform ? transform->Position : Vector2{0, 0},
                                   EventClientImportance::NotImportant);
    });
}

}
