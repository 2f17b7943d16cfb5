/*
 * Moves timelines on by one frame per update and destroys entities whose span on their timeline is
 * over. Timelines advance before the spans are tested. Removals and destruction go through
 * PostUpdateCommands, not straight to the entities that are being iterated.
 */
#include "battle/abilities/effects/lifecycle_system.h"

#include "battle/foundation/components/lifecycle_components.h"
#include "engine/ecs/command_buffer.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Lifecycle;

void LifecycleSystem::OnCreate()
{
    _lifecycleGroup = MakeQuery().All<Component::Lifecycle::Lifecycle, TimelineReferenceComponent>();
    _timelineGroup = MakeQuery().All<TimelineComponent>();
    _activatedGroup = MakeQuery().All<TagActivated>();
}

void LifecycleSystem::OnUpdate()
{
    _activatedGroup.ForEach([&](Entity entity) { PostUpdateCommands().Remove<TagActivated>(entity); });

    // A timeline at frame 9 goes to 10 here, and ShouldDieAt below gets 10 in the same update.
    _timelineGroup.ForEach([](TimelineComponent& timeline) {
        if (!timeline.IsPaused)
            ++timeline.CurrentFrame;
    });

    _lifecycleGroup.ForEach(
        [&](Entity entity, Component::Lifecycle::Lifecycle& lifecycle, TimelineReferenceComponent& reference) {
            // A paused timeline ends nothing, even at a frame where the span is over.
            auto* timeline = EntityManager().Find<TimelineComponent>(reference.TimelineEntity);
            // what has lost its clock ends with it
            if (!timeline || (!timeline->IsPaused && lifecycle.ShouldDieAt(timeline->CurrentFrame)))
                PostUpdateCommands().DestroyEntity(entity);
        });
}

}
