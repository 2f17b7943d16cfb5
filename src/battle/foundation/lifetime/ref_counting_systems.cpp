/*
 * Three systems share the RefCount of each counter within a tick: one clears it, the next adds one
 * for every reference found, and the last destroys the entities left at zero. They depend on
 * running in just this order, as a count means nothing until all references have been visited.
 */
#include "battle/foundation/lifetime/ref_counting_systems.h"

#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/lifetime/reference_counter.h"
#include "battle/foundation/space/space_components.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_names.h"
#include "engine/ecs/command_buffer.h"
#include "engine/ecs/query.h"

namespace Mechanic::Battle::Impl::Shared::System::RefCounting
{

using Component::Lifecycle::DeactivationTimer;
using Component::Lifecycle::TagActivateRequest;
using Component::RefCounting::ReferenceCounter;
using Component::RefCounting::SmartReference;

void ResetReferenceCount::OnCreate() { _counted = MakeQuery().All<ReferenceCounter>(); }

void ResetReferenceCount::OnUpdate()
{
    // Without this the counts would only grow, and an entity once referred to would never end.
    _counted.ForEach([](ReferenceCounter& counter) { counter.RefCount = 0; });
}

void IncrementReferencesSystem::OnCreate()
{
    _referring = MakeQuery().All<SmartReference>();
    // what was started late in the tick is still disabled
    _starting = MakeQuery().All<SmartReference, DeactivationTimer, TagActivateRequest, ECS::Disabled>();
    // who falls asleep while he casts wakes up with the same aim
    _sleeping = MakeQuery().All<SmartReference, Component::SleepRadius, ECS::Disabled>();
}

void IncrementReferencesSystem::OnUpdate()
{
    _referring.ForEach([&](SmartReference& reference) { Count(reference.Value); });
    // An entity that matches this query and the next is counted twice. That does no harm, since
    // only zero or not zero matters in the end.
    _starting.ForEach([&](SmartReference& reference) { Count(reference.Value); });
    _sleeping.ForEach([&](SmartReference& reference) { Count(reference.Value); });
}

void IncrementReferencesSystem::Count(Entity referred)
{
    if (referred == Entity::Null)
        return;

    // An entity that exists without a counter is passed over silently, so a SmartReference may
    // point at things whose life isn't counted. Only one that is gone gets logged.
    if (auto* counter = EntityManager().Find<ReferenceCounter>(referred))
        ++counter->RefCount;
    else if (!EntityManager().Exists(referred))
        Lib::Engine::Logging::DebugLogger::LogError(
            Lib::Engine::FullNameOf(typeid(*this)),
            Lib::Engine::Format("Entity {0}, ({1}) was destroyed manually", "", referred), this);
}

void DestroyUnusedReferences::OnCreate() { _counted = MakeQuery().All<ReferenceCounter>(); }

void DestroyUnusedReferences::OnUpdate()
{
    _counted.ForEach([&](Entity entity, ReferenceCounter& counter) {
        // A new counter is no exception: something must refer to it before its first pass here.
        // Destruction goes through a command buffer, as the query is still being walked.
        if (counter.RefCount == 0)
            PostUpdateCommands().DestroyEntity(entity);
    });
}

}
