#include "battle/abilities/nodes/motion/add_motion_systems.h"

#include "battle/abilities/nodes/motion/motion_system.h"
#include "battle/abilities/nodes/motion/move_to_closest_actor_system.h"
#include "battle/abilities/nodes/motion/move_to_goal_system.h"
#include "battle/abilities/nodes/motion/rope_system.h"
#include "battle/foundation/components/motion_components.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{

void AddMotionSystems(ECS::World& world)
{
    using namespace System;

    Lib::Struct::ComponentRegistry<Component::Motion::IMotion>::ForEach(
        [&]<class TMotion>() { world.AddSystem<MotionSystem<TMotion>>(); });
    world.AddSystem<MoveToClosestActorSystem>();
    world.AddSystem<MoveToGoalSystem>();
    world.AddSystem<UpdateThrowTimeSystem>();
    world.AddSystem<RopeSystem>();
}

}
