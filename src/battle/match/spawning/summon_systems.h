#pragma once

#include "battle/foundation/world/system_groups.h"

// Summoned actors and the chests of a stage don't pop up: a preview stands in their place first, and lingers a while
// after they have come. Summons also live only for a time.
namespace Mechanic::Battle::Impl::Shared::Component
{
class IdentityFabric;
}

namespace Mechanic::Battle::Impl::Shared::System
{

class DeathTriggerSystem;
class EffectSystem;

// Counts previews down, makes their actors, and removes them.
class SpawnProcessSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

    SpawnProcessSystem(Component::IdentityFabric& identities, EffectSystem& effects)
        : _identities(identities),
          _effects(effects)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void CreateActor(Entity preview);
    void SetUpSummon(Entity actor, Entity request);

    Component::IdentityFabric& _identities;
    EffectSystem& _effects;
    ECS::Query _appearing, _ending;
};

// Answers each request of an effect for an actor with one preview, which starts counting in the next tick.
class SummonActorSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().After<SpawnProcessSystem>();
    }

    explicit SummonActorSystem(Component::IdentityFabric& identities) : _identities(identities) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Component::IdentityFabric& _identities;
    ECS::Query _requests;
};

// Who has lived his time dies in this tick.
class DelayDeathSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().Before<DeathTriggerSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _mortal;
};

}
