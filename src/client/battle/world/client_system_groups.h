#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/system_group.h"

namespace Mechanic::Battle::Impl::Client::System
{

// Opens each frame: takes in what the server has sent, makes views for it and predicts from it.
class SynchronizationSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::InitializationSystemGroup>(); }
};

// Puts all views, and then the camera, where they are in this frame.
class TransformSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>(); }
};

}
