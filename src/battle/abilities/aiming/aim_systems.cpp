#include "battle/abilities/aiming/aim_systems.h"

#include "battle/abilities/aiming/ability_targets.h"
#include "battle/abilities/aiming/offended_targets_system.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/collision_type.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "config/game_config/game_config_provider.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/world.h"
#include "engine/physics2d/collision_scene2d.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <limits>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using namespace Component::Stats;
using Component::ColliderRadius;
using Component::Identity;
using Component::Motion::Status::InvisibilityStatus;
using Component::ShapeData::ProjectileCollision;
using Component::ShapeData::SkipBlockEnumToLayerConverter;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using OffendedTargetBuffer = ECS::Buffer<Component::OffendedTargets::OffendedTarget>;

namespace
{

float AutoAimRadius() { return Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.AutoAimRadius; }

}

AddAimSystem::AddAimSystem(IVisibility& visibility, bool isInAttackPreparation)
    : _obstacles(SkipBlockEnumToLayerConverter::ConvertToLayerMask(ProjectileCollision::StaticObstacles)),
      _isInAttackPreparation(isInAttackPreparation),
      _visibility(visibility)
{}

void AddAimSystem::OnCreate()
{
    _groupTargets = MakeQuery()
                        .All<TagAlive, ColliderRadius, TransformComponent, Identity>()
                        .None<InvisibilityStatus, TagDead, TagKnockedDown, InAstralWorld>();
    _groupAimingCandidateHolders = MakeQuery()
                                       .All<TagPlayer, OffendedTargetBuffer, TransformComponent>()
                                       .None<Server::Component::BotIdComponent, Server::Component::TagDummy, TagDead,
                                             TagKnockedDown, InAstralWorld>();
    _groupAiming = MakeQuery()
                       .All<OffendedTargetBuffer, TransformComponent, AbilityAimingRadius, AutoAimRequest>()
                       .None<PrimaryAutoAim>();
    _buckets = &World().ProvideSystem<SpatialBucketSystem>();
    _buckets->RegisterGroups({_groupTargets});
}

void AddAimSystem::OnUpdate()
{
    float radius = AutoAimRadius();
    if (_isInAttackPreparation)
        _groupAimingCandidateHolders.ForEach(
            [&](Entity player, TransformComponent&) { UpdateCandidates(player, radius); });

    _groupAiming.ForEach([&](Entity fighter, AbilityAimingRadius& ability) {
        Aim(fighter, _isInAttackPreparation ? radius : ability.AimingRadius);
    });
}

void AddAimSystem::UpdateCandidates(Entity player, float radius)
{
    // a kind that isn't found keeps its candidate until that one is dropped
    auto best = FindBestAim(player, radius, false);
    if (auto* identity = EntityManager().Find<Identity>(best.PrimaryTarget))
        EntityManager().Add(player, AutoAimPrimaryCandidateHolder{best.PrimaryTarget, identity->Value});
    if (auto* identity = EntityManager().Find<Identity>(best.TargetBehindCollider))
        EntityManager().Add(player, AutoAimSecondaryCandidateHolder{best.TargetBehindCollider, identity->Value});
}

void AddAimSystem::Aim(Entity fighter, float radius)
{
    auto request = EntityManager().Get<AutoAimRequest>(fighter);
    auto* primary = EntityManager().Find<AutoAimPrimaryCandidateHolder>(fighter);
    auto* secondary = EntityManager().Find<AutoAimSecondaryCandidateHolder>(fighter);
    auto& commands = PostUpdateCommands();
    if (primary)
        commands.Add(fighter, PrimaryAutoAim{primary->Target, primary->TargetIdentity, request.AbilityType});
    if (secondary)
        commands.Add(fighter, SecondaryAutoAim{secondary->Target, secondary->TargetIdentity});
    if (primary || secondary)
        return;

    auto best = FindBestAim(fighter, radius, request.OnlyOffendedTargetsOrPlayers);
    if (auto* identity = EntityManager().Find<Identity>(best.PrimaryTarget))
        commands.Add(fighter, PrimaryAutoAim{best.PrimaryTarget, identity->Value, request.AbilityType});
    if (auto* identity = EntityManager().Find<Identity>(best.TargetBehindCollider))
        commands.Add(fighter, SecondaryAutoAim{best.TargetBehindCollider, identity->Value});
}

AddAimSystem::TargetsData AddAimSystem::FindBestAim(Entity aimer, float radius, bool onlyOffendedTargetsOrPlayers)
{
    auto isEnemy = [&](Entity target) { return IsEnemies(EntityManager(), aimer, target); };
    _found.clear();
    _buckets->FindInRadius(_groupTargets, aimer, radius, _found, isEnemy);

    TargetsData best{};
    float primaryDistance = std::numeric_limits<float>::infinity();
    float secondaryDistance = primaryDistance;
    auto position = EntityManager().Get<TransformComponent>(aimer).Position;
    for (auto target : _found)
    {
        auto* place = EntityManager().Find<TransformComponent>(target);
        if (target == aimer || !place)
            continue;
        if (onlyOffendedTargetsOrPlayers && !IsOffendedTargetOrPlayer(aimer, target))
            continue;

        auto* collider = EntityManager().Find<ColliderRadius>(target);
        float distance = glm::distance(position, place->Position) - (collider ? collider->Value : 0);
        // sight and rays cost more than all the rest, so they are asked about better targets only
        if (distance >= radius || distance >= std::max(primaryDistance, secondaryDistance) ||
            !_visibility.IsVisible(aimer, target))
            continue;

        bool isBlocked = Lib::Engine::CollisionScene2D::Main().CastRay(position, place->Position - position, distance,
                                                                       static_cast<std::int32_t>(_obstacles));
        auto& bestDistance = isBlocked ? secondaryDistance : primaryDistance;
        if (distance >= bestDistance)
            continue;
        bestDistance = distance;
        (isBlocked ? best.TargetBehindCollider : best.PrimaryTarget) = target;
    }
    return best;
}

bool AddAimSystem::IsOffendedTargetOrPlayer(Entity aimer, Entity target) const
{
    auto& entities = World().EntityManager();
    return entities.Has<TagPlayer>(target) ||
           std::ranges::any_of(entities.Get<OffendedTargetBuffer>(aimer),
                               [&](auto& offended) { return offended.Target == target; });
}

DeleteAimSystem::DeleteAimSystem(IVisibility& visibility, OffendedTargetsSystem& offendedTargets,
                                 bool isInAttackPreparation)
    : _autoAimRadius(AutoAimRadius()),
      _isInAttackPreparation(isInAttackPreparation),
      _visibility(visibility),
      _offendedTargets(offendedTargets)
{}

void DeleteAimSystem::OnCreate()
{
    _aimingGroup = MakeQuery().All<TransformComponent, AbilityAimingRadius>().Any<PrimaryAutoAim, SecondaryAutoAim>();
    _aimCandidatesGroup = MakeQuery()
                              .All<TagAlive, TagPlayer, TransformComponent>()
                              .Any<AutoAimPrimaryCandidateHolder, AutoAimSecondaryCandidateHolder>();
}

void DeleteAimSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _aimingGroup.ForEach([&](Entity aimer, AbilityAimingRadius& ability) {
        float radius = ability.ForgetOffendedTargetRadius;
        if (_isInAttackPreparation)
            radius = std::min(radius, _autoAimRadius);

        if (auto* aim = entities.Find<PrimaryAutoAim>(aimer); aim && MustDrop(aimer, aim->Value, radius))
            DropPrimaryAim(aimer);
        if (auto* aim = entities.Find<SecondaryAutoAim>(aimer); aim && MustDrop(aimer, aim->Value, radius))
            DropSecondaryAim(aimer);
    });

    _aimCandidatesGroup.ForEach([&](Entity player, TransformComponent&) {
        auto* primary = entities.Find<AutoAimPrimaryCandidateHolder>(player);
        if (primary && MustDrop(player, primary->Target, _autoAimRadius))
            entities.Remove<AutoAimPrimaryCandidateHolder>(player);
        auto* secondary = entities.Find<AutoAimSecondaryCandidateHolder>(player);
        if (secondary && MustDrop(player, secondary->Target, _autoAimRadius))
            entities.Remove<AutoAimSecondaryCandidateHolder>(player);
    });
}

void DeleteAimSystem::DropPrimaryAim(Entity aimer)
{
    auto& entities = EntityManager();
    auto aim = entities.Get<PrimaryAutoAim>(aimer);
    entities.Remove<PrimaryAutoAim>(aimer);
    entities.Remove<AutoAttackPauseByRadiusTag>(aimer);
    if (!_isInAttackPreparation)
    {
        if (aim.AbilityType == Configs::AbilityType::Attack)
            _offendedTargets.StartAutoAttackAtOffendedTargetIfAny(aimer, false);
        return;
    }

    auto* candidate = entities.Find<AutoAimPrimaryCandidateHolder>(aimer);
    if (candidate && candidate->TargetIdentity == aim.TargetIdentity)
        entities.Remove<AutoAimPrimaryCandidateHolder>(aimer);
}

void DeleteAimSystem::DropSecondaryAim(Entity aimer)
{
    auto& entities = EntityManager();
    auto identity = entities.Get<SecondaryAutoAim>(aimer).TargetIdentity;
    entities.Remove<SecondaryAutoAim>(aimer);
    auto* candidate = entities.Find<AutoAimSecondaryCandidateHolder>(aimer);
    if (_isInAttackPreparation && candidate && candidate->TargetIdentity == identity)
        entities.Remove<AutoAimSecondaryCandidateHolder>(aimer);
}

bool DeleteAimSystem::MustDrop(Entity aimer, Entity target, float radius) const
{
    auto& entities = World().EntityManager();
    auto distance = DistanceToEdge(entities, aimer, target);
    if (!distance)
        return true;
    if (entities.Has<InvisibilityStatus>(target) || entities.Has<InAstralWorld>(target) ||
        !entities.Has<TagAlive>(target))
        return true;
    return *distance > radius || !_visibility.IsVisible(aimer, target);
}

}
