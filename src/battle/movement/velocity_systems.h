#pragma once

#include "battle/foundation/world/system_groups.h"

// From where steering wants to go to where things are in the next tick.
namespace Mechanic::Battle::Impl::Shared::System
{

class UpdateActualVelocitySystem;

// Makes a velocity of the wanted direction: full speed at once, or none for who may not walk.
class UpdateDesiredVelocitySystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<StatsSystemGroup>().Before<UpdateActualVelocitySystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _fighters;
};

// Moves the living, as far as the map lets them. The others forget their pushes, or they would jump when raised.
class UpdateActualVelocitySystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<StatsSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _fighters;
    ECS::Query _fallen;
};

// Moves what isn't a fighter, such as shapes of effects, through everything. Its velocity is one in the world, also
// when it follows a parent.
class ShapeMoveSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<StatsSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _shapes;
};

}
