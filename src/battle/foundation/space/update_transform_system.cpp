/*
 * Settles the poses of child entities by a recursive walk up the Parent chain. In each update
 * entities that carry TagWasDisabled are marked dirty, then Process handles an entity after its
 * parent, and ResetFlags takes the marks off again. IsDirty passes from parent to child, so Follow
 * runs only where the child or something above it is dirty.
 */
#include "battle/foundation/space/update_transform_system.h"

#include "battle/foundation/space/transform_component.h"
#include "core/logging/debug_logger.h"
#include "engine/ecs/command_buffer.h"
#include "engine/ecs/query.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::System::Transform
{

void UpdateTransformSystem::OnCreate()
{
    _enabled = MakeQuery().All<TransformComponent>();
    _disabled = MakeQuery().All<TransformComponent, ECS::Disabled>().None<TagWasDisabled>();
    _wereDisabled = MakeQuery().All<TransformComponent, TagWasDisabled>();
}

void UpdateTransformSystem::OnUpdate()
{
    _disabled.ForEach([&](Entity entity, TransformComponent&) { PostUpdateCommands().Add<TagWasDisabled>(entity); });
    _wereDisabled.ForEach([](TransformComponent& transform) { transform.IsDirty = true; });

    _enabled.ForEach([&](Entity entity, TransformComponent& transform) { Process(entity, transform); });
    // A pass of its own, because a child that Process reaches late still needs the IsDirty of a
    // parent that was handled early.
    _enabled.ForEach([&](TransformComponent& transform) { ResetFlags(transform); });
}

// The mark ends the recursion where parents form a circle.
void UpdateTransformSystem::Process(Entity entity, TransformComponent& transform)
{
    if (transform.IsProcessed)
        return;
    transform.IsProcessed = true;

    if (auto* parent = EntityManager().Find<TransformComponent>(transform.Parent))
    {
        Process(transform.Parent, *parent);
        // A dirty grandparent thus makes the parent dirty, and the parent the child, all within
        // one call.
        transform.IsDirty |= parent->IsDirty;
        if (transform.IsDirty)
            transform.Follow(*parent);
    }
    else
        // also for roots: their pose in the world may have been written directly
        transform.BecomeRoot();

    if constexpr (HAS_DEBUG_LOGGING)
        ReportNaN(entity, transform);
}

void UpdateTransformSystem::ResetFlags(TransformComponent& transform)
{
    // Ends the walk at a parent that is already reset, so siblings don't climb the same chain
    // twice, and circles end too.
    if (!transform.IsProcessed)
        return;
    transform.IsDirty = transform.IsProcessed = false;
    // a disabled one has no turn of its own
    if (auto* parent = EntityManager().Find<TransformComponent>(transform.Parent))
        ResetFlags(*parent);
}

void UpdateTransformSystem::ReportNaN(Entity entity, const TransformComponent& transform)
{
    auto [x, y] = std::pair(transform.Position.x, transform.Position.y);
    if (_nanLogged || !(std::isnan(x) || std::isnan(y) || std::isnan(transform.Rotation)))
        return;
    _nanLogged = true;
    Lib::Engine::Logging::DebugLogger::Log(
        Lib::Engine::Format("Corrupted TransformComponent value: Position: {0}, Rotation: {1}. Entity: {2}.",
                            Lib::Engine::Format("({0}, {1})", x, y), transform.Rotation, entity));
}

}
