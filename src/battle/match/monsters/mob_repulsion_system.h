#pragma once

#include "battle/match/monsters/mob_system_group.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

class UpdateMobBrain;

// Bends chasing monsters away from each other, so that a pack spreads around its prey. Only headings change, and
// a neighbour straight ahead or behind changes nothing.
class MobRepulsionSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<MobSystemGroup>().After<UpdateMobBrain>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // a monster looks for neighbours in every fourth tick, and keeps its bend in between
    static constexpr std::uint32_t TIME_SLICES_COUNT = 4;
    static constexpr float REPULSION_RADIUS = 2;
    static constexpr float REPULSION_POWER = 0.75f;
    static constexpr float MAX_TOTAL_REPULSION_POWER = 1;

    Vector2 Repulsion(Entity mob, Vector2 position, Vector2 heading);

    SpatialBucketSystem* _spatialBucketSystem = nullptr;
    ECS::Query _mobGroup;
    std::unordered_map<std::uint32_t, Vector2> _repulsions; // by identity
    std::vector<Entity> _neighbours;
    std::uint32_t _frameCount = 0;
};

}
