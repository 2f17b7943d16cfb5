#include "battle/abilities/aiming/direction_lock_system.h"

#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/space/transform_component.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Aiming::VisualDirectionLock;

void DirectionLockSystem::OnCreate()
{
    _locked = MakeQuery().All<VisualDirectionLock, Component::Space::TransformComponent>();
}

void DirectionLockSystem::OnUpdate()
{
    _locked.ForEach([&](Entity caster, VisualDirectionLock& lock) {
        lock.Timer -= Time().Delta;
        if (lock.Timer <= 0)
            EntityManager().Remove<VisualDirectionLock>(caster);
    });
}

}
