#include "client/presentation/arrows/screen_arrow_system.h"

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "client/battle/world/camera_proxy.h"
#include "client/presentation/arrows/arrow_container_proxy.h"
#include "client/presentation/teams/relations.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/classes/player_class_config.h"
#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/loop/guard.h"
#include "engine/render/camera.h"
#include "engine/scene/rect_transform.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component;
using App::Client::Battle::Views::OnScreenArrowTeammate;
using Client::Component::ArrowContainerProxy;
using Client::Component::TagCameraTarget;
using Client::Component::TagHiddenByVisibilitySystem;
using Lib::Engine::Vector3;
using Lib::Engine::Mathematics::MathExtension;
using Lib::Engine::Mathematics::VectorExtension;
using Lib::Engine::Pooling::ObjectPool;
using Shared::ClientGlobalSettingsComponent;
using Space::TransformComponent;

void ScreenArrowSystem::OnCreate()
{
    RequireSingleton<ClientGlobalSettingsComponent>();
    RequireSingleton<ArrowContainerProxy>();
    RequireSingleton<CameraProxy>();
    RequireSingleton<DeathZone::DeathZone>();
    RequireSingleton<TagCameraTarget>();

    _arrowTargetsQuery = MakeQuery()
                             .All<TransformComponent, Identity>()
                             .Any<Snapshot::TagPlayer, Mob::CaptureTargetComponent>()
                             .None<Stats::TagDead>();
}

void ScreenArrowSystem::OnUpdate()
{
    auto& entities = EntityManager();
    if (auto player = TryGetMainPlayerInfoForRelations(entities))
        _ownIdentity = player->Identity;

    auto& spectated = entities.Get<IdentityProxy>(entities.SingletonEntity<TagCameraTarget>());
    ClearArrowsIfSpectatedIdentityWasSwitched(spectated.Value);

    _spectatedPosition = VectorExtension::To2D(spectated.GetTransform().Position());
    _container = &entities.GetSingleton<ArrowContainerProxy>();
    _canvasRect = RectOf(*_container).LocalRect();

    _arrowTargetsQuery.ForEach([&](Entity target, Identity& identity) {
        Lib::Engine::Guard(this, [&] { UpdateTarget(target, identity.Value); });
    });
    ShowSafeZoneArrow(entities.GetSingleton<DeathZone::DeathZone>());
    PartTeammateArrows();
}

void ScreenArrowSystem::UpdateTarget(Entity target, std::uint32_t identity)
{
    auto& entities = EntityManager();

    // among monsters only the player's own captive has one
    auto* captive = entities.Find<Mob::CaptureTargetComponent>(target);
    auto* capture = entities.Find<Mob::CaptureProgressComponent>(target);
    const bool isCapturedByPlayer =
        captive && capture && entities.Has<Mob::TagCaptured>(target) && capture->SourceIdentity == _ownIdentity;
    if (captive && !isCapturedByPlayer)
        return IdToArrowMap.Return(identity);

    const auto& settings = entities.GetSingleton<ClientGlobalSettingsComponent>();
    const Vector2 place = entities.Get<TransformComponent>(target).Position;
    const Vector2 way = place - _spectatedPosition;
    const float distance = glm::length(way);

    const Entity view = FindView(_identityMap, identity);
    if (distance < settings.ScreenArrowRadius || !entities.Exists(view) ||
        entities.Has<TagHiddenByVisibilitySystem>(view))
        return IdToArrowMap.Return(identity);

    auto* known = IdToArrowMap.Find(identity);
    auto& arrow = known ? *known : CreateArrow(identity, isCapturedByPlayer);
    auto* mate = _updateTeammateSystem.TryGetTeammateInfo(identity);
    const bool isLeavingCaptor = isCapturedByPlayer && distance > captive->HoldRadius * HOLD_RADIUS_BLINK_MULT;

    // Of foes there are many, so theirs come out slowly. Friends must be found.
    float alpha =
        (distance - settings.ScreenArrowRadius) / (settings.SharedSettings.InterestRadius - settings.ScreenArrowRadius);
    if (mate || isCapturedByPlayer)
        alpha = isLeavingCaptor ? 1 : ShareOutOfPicture(place);
    arrow.UpdateArrow(way, _canvasRect, distance, alpha, isLeavingCaptor);

    if (auto* ofTeammate = dynamic_cast<OnScreenArrowTeammate*>(&arrow); ofTeammate && mate)
        ofTeammate->StatusIcon().SetMode(mate->Status, mate->AttackedByPlayerOrBossRecently);
}

float ScreenArrowSystem::ShareOutOfPicture(Vector2 place)
{
    auto& camera = *EntityManager().GetSingleton<CameraProxy>().Camera;
    const Vector3 point = camera.WorldToScreenPoint(MathExtension::To3D(place));
    if (point.z <= 0)
        return 1;
    const Vector2 half = Vector2(camera.PixelWidth(), camera.PixelHeight()) / 2.0f;
    const Vector2 fromMiddle = glm::abs(Vector2(point) - half) / half;
    return std::clamp(std::max(fromMiddle.x, fromMiddle.y) * 10 - 9, 0.0f, 1.0f);
}

ScreenArrowSystem::OnScreenArrow& ScreenArrowSystem::CreateArrow(std::uint32_t identity, bool isCapturedByPlayer)
{
    auto* mate = _updateTeammateSystem.TryGetTeammateInfo(identity);
    auto& blueprint = mate                 ? _container->TeammateIconArrowBlueprint
                      : isCapturedByPlayer ? _container->CapturedActorIconArrowBlueprint
                                           : _container->IconArrowBlueprint;

    auto& arrow =
        ObjectPool::Take(blueprint, blueprint->AboveUI ? &_container->AboveUiArrowsRoot->Node() : &_container->Node());
    IdToArrowMap.Add(identity, arrow);
    if (auto* ofTeammate = dynamic_cast<OnScreenArrowTeammate*>(&arrow); ofTeammate && mate)
        ofTeammate->Initialize(Lib::Engine::Deref(mate->PlayerClass).InGameIcon, mate->Color.Color());
    return arrow;
}

void ScreenArrowSystem::ClearArrowsIfSpectatedIdentityWasSwitched(std::uint32_t spectatedIdentity)
{
    if (std::exchange(_previouslySpectatedIdentity, spectatedIdentity) != spectatedIdentity)
        IdToArrowMap.ReturnAll();
}

// It tells how far the circle's rim is.
void ScreenArrowSystem::ShowSafeZoneArrow(const DeathZone::DeathZone& zone)
{
    const float radius = zone.NextRadius > 0 ? zone.NextRadius : zone.CurrentRadius;
    const Vector2 way = zone.NextPosition - _spectatedPosition;
    const float distance = glm::length(way) - radius;

    auto& arrow = *_container->IconArrowToSafeZone;
    if (radius > 0 && distance > 0)
        arrow.UpdateArrow(way, _canvasRect, distance, 1, false);
    else
        arrow.Node().SetActive(false);
}

// Who needs raising must be found, so no teammate's arrow lies under another one or under that to the safe circle.
void ScreenArrowSystem::PartTeammateArrows()
{
    _places.clear();
    if (auto& toSafeZone = *_container->IconArrowToSafeZone; toSafeZone.Node().IsActive())
        _places.emplace_back(toSafeZone.GetTransform().LocalPosition());
    for (auto& [identity, mate] : _updateTeammateSystem.IdentityToTeammate())
        if (auto* arrow = IdToArrowMap.Find(identity))
            arrow->StandBeside(_places);
}

}
