/*
 * Moves timer entities between waiting, running and finished by means of tags and the Disabled
 * component. A request on a disabled entity makes it enabled with TagActivated, which the next
 * update takes off again. All these changes are deferred, so the queries of the running update
 * don't see them yet.
 */
#include "battle/abilities/effects/deactivation_timer_system.h"

#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "engine/base/engine_log.h"
#include "engine/ecs/command_buffer.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Lifecycle;
using Component::Effect::GraphNodeReference;

void DeactivationTimerSystem::OnCreate()
{
    _freshlyActivatedTimers = MakeQuery().All<DeactivationTimer, TagActivated>();
    _activateTimerRequests = MakeQuery().All<DeactivationTimer, TagActivateRequest, ECS::Disabled>();
    _activeTimers = MakeQuery().All<DeactivationTimer>();
}

void DeactivationTimerSystem::OnUpdate()
{
    auto& commands = PostUpdateCommands();
    _freshlyActivatedTimers.ForEach([&](Entity entity, DeactivationTimer&) { commands.Remove<TagActivated>(entity); });

    ActivateTimers();

    // Asks before it ticks, so the last tick and the disabling fall into different updates. A
    // timer that finishes after two ticks and is requested in update 1 ticks in 2 and 3 and is
    // disabled in 4.
    _activeTimers.ForEach([&](Entity entity, DeactivationTimer& timer) {
        if (timer.IsFinished())
            commands.Add<ECS::Disabled>(entity);
        else
            timer.Tick();
    });
}

void DeactivationTimerSystem::ActivateTimers()
{
    auto& commands = PostUpdateCommands();
    _activateTimerRequests.ForEach([&](Entity entity, DeactivationTimer& timer) {
        // Removed from a finished timer too, or the error below would be logged in each update.
        commands.Remove<TagActivateRequest>(entity);
        if (timer.IsFinished())
        {
            auto* node = EntityManager().Find<GraphNodeReference>(entity);
            Lib::Engine::EngineLog::Error("Trying to activate an finished timer! At node {0}",
                                          node ? node->ToString() : "unknown");
            return;
        }
        commands.Add<TagActivated>(entity);
        commands.Remove<ECS::Disabled>(entity);
    });
}

}
