#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Marks players for five seconds after another player or a boss has attacked them. Their teammates see it.
class AttackedByPlayerOrBossSystem final : public ECS::System
{
public:
    static constexpr float RECENT_DAMAGE_TIME = 5;

    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().After<EffectSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _actorAttackEvents;
    ECS::Query _playersWithAttackedByPlayerOrBoss;
};

}
