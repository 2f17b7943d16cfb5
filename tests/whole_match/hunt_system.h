#pragma once

#include "battle/foundation/battle_types.h"
#include "config/loot/loot_drop_table.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_group.h"

namespace Mechanic::Battle::Impl::Shared::Component
{

class IdentityFabric;

}

namespace Mechanic::Battle::Staged
{

// All fighters run to the nearest monster and hit it without any ability. What it drops lies on the ground at once.
class HuntSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

    explicit HuntSystem(Impl::Shared::Component::IdentityFabric& identities) : _identities(identities) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Entity FindNearestPrey(Vector2 place) const;
    void DropLoot(Entity monster);

    Impl::Shared::Component::IdentityFabric& _identities;
    ECS::Query _hunters;
    ECS::Query _prey;
    ECS::Query _dead;
    // of one victim, kept for its memory
    std::vector<Impl::Shared::Configs::DropWithLevel<Impl::Shared::Configs::LootConfig>> _drop;
    int _tick = 0;
};

}
