#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Plays the finger on the button for bots and monsters: they keep aiming at their target while they hold a cast, and
// let go when its time is up.
class ExecuteAbilitySystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().Before<BotSystemGroup, MobSystemGroup>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void HoldForBot(Entity bot);

    CastingSystem* _castingSystem = nullptr;
    ECS::Query _botPreparationGroup;
    ECS::Query _mobPreparationGroup;
};

}
