#pragma once

#include "battle/foundation/world/system_groups.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared
{

class IVisibility;

}

// Automatic aiming: who casts without aiming by hand gets the nearest enemy that he sees.
//
// - Distances run to the target's edge.
// - The primary target is the nearest in the open, the secondary one the nearest behind an obstacle. Some abilities
//   reach through obstacles and may take the latter.
// - With attack preparation, human players always have candidates, which clients show. A request then takes what the
//   player has seen marked, even if somebody else has come nearer.
namespace Mechanic::Battle::Impl::Shared::System
{

class DirectionLockSystem;
class OffendedTargetsSystem;
class SpatialBucketSystem;

class AddAimSystem final : public ECS::System
{
public:
    AddAimSystem(IVisibility& visibility, bool isInAttackPreparation);

    static void Declare(ECS::SystemSchedule& runs) { runs.In<AimSystemGroup>().After<DirectionLockSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // null where there is none
    struct TargetsData
    {
        Entity PrimaryTarget;
        Entity TargetBehindCollider;
    };

    void UpdateCandidates(Entity player, float radius);
    void Aim(Entity fighter, float radius);
    TargetsData FindBestAim(Entity aimer, float radius, bool onlyOffendedTargetsOrPlayers);
    bool IsOffendedTargetOrPlayer(Entity aimer, Entity target) const;

    const std::uint32_t _obstacles;
    const bool _isInAttackPreparation;
    IVisibility& _visibility;
    SpatialBucketSystem* _buckets = nullptr;
    ECS::Query _groupTargets;
    ECS::Query _groupAimingCandidateHolders;
    ECS::Query _groupAiming;
    // of one search, kept for its memory
    std::vector<Entity> _found;
};

// Drops aims and candidates that are gone, hidden or too far away.
class DeleteAimSystem final : public ECS::System
{
public:
    DeleteAimSystem(IVisibility& visibility, OffendedTargetsSystem& offendedTargets, bool isInAttackPreparation);

    static void Declare(ECS::SystemSchedule& runs) { runs.In<AimSystemGroup>().Before<AddAimSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void DropPrimaryAim(Entity aimer);
    void DropSecondaryAim(Entity aimer);
    bool MustDrop(Entity aimer, Entity target, float radius) const;

    const float _autoAimRadius;
    const bool _isInAttackPreparation;
    IVisibility& _visibility;
    OffendedTargetsSystem& _offendedTargets;
    ECS::Query _aimingGroup;
    ECS::Query _aimCandidatesGroup;
};

}
