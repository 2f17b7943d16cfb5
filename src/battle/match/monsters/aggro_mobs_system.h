#pragma once

#include "battle/match/monsters/mob_system_group.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared
{

class IVisibility;

}

namespace Mechanic::Battle::Impl::Shared::System
{

class UpdateMobBrain;

// Decides which monsters turn on whom, and gives them an AggressionTarget for one tick.
//
// - Every monster turns on its attacker, an aggressive one also on a fighter or summon whom it sees nearby.
// - Either draws the idle monsters around it along. Those draw no others.
// - Summoned and captured ones pick the nearest enemy.
class AggroMobsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<MobSystemGroup>().Before<UpdateMobBrain>().Always(); }

    explicit AggroMobsSystem(IVisibility& visibility);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // looking around costs rays, so everybody has his turn in every fourth tick
    static constexpr std::uint32_t TIME_SLICES_COUNT = 4;

    void AnswerHits(const ECS::Query& mobs);
    void ProcessMobAggressionToPlayer(Entity player);
    void ProcessSummonedAggressionToEnemies(Entity summoned);
    void ProvokeWithGroup(Entity mob, Entity target);
    bool IsSightLineClear(Entity from, Entity to, float castRadius);

    IVisibility& _visibility;
    const float _interestRadius;
    const float _mobAggroRadius;
    const std::int32_t _layerMask;
    SpatialBucketSystem* _spatialBucketSystem = nullptr;
    std::uint32_t _frameCount = 0;

    ECS::Query _provoked;
    ECS::Query _mobs;
    ECS::Query _seekingAggressiveMobs;
    ECS::Query _allVisibleLivingCreatures;
    ECS::Query _playersAndSummoned;
    ECS::Query _summonedMobs;

    // kept for their memory
    std::vector<Entity> _slice, _nearby, _group;
};

}
