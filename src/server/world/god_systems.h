#pragma once

#include "battle/foundation/world/system_groups.h"
#include "config/forward.h"
#include "engine/ecs/query.h"

// Aids for the human players of a developer's run. Each has a switch among the preferences.
namespace Mechanic::Battle::Impl::Shared::System
{

class DeathTriggerSystem;

// Heals in full whoever is about to die.
class PlayerGodMode final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().Before<DeathTriggerSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _humans;
};

// Keeps an effect on them that makes them fast.
class PlayerGodSpeed final : public ECS::System
{
public:
    static constexpr double COOLDOWN_PERIOD = 10;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _humans;
    const Configs::EffectConfig* _effect = nullptr;
    double _lastApplication = 0;
};

}
