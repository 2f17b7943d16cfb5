#include "client/presentation/minimap/update_map_system.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "client/presentation/minimap/map_proxy.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/classes/player_class_config.h"
#include "config/loot/loot_config.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/loop/guard.h"
#include "engine/ui/graphics/image.h"

#include <glm/trigonometric.hpp>

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component;
using namespace Lib::Engine;
using App::Client::Battle::Views::TeammateStatusIcon;
using Client::Component::CaptureTargetMiniMapIconView;
using Client::Component::MapIcon;
using Client::Component::TagHiddenByVisibilitySystem;
using Shared::Component::Actor::ActorIdComponent;
using Shared::Component::Actor::TagActorVisibleOnMinimap;
using Shared::Component::Actor::TagAlwaysVisibleOnMinimap;
using Shared::Component::Loot::LootComponent;
using Shared::Component::Stats::TagDead;
using Snapshot::TagMainPlayer;
using Snapshot::TagPlayer;
using Space::TransformComponent;

namespace
{

// Clockwise from up.
void TurnTo(Transform& transform, float radians) { transform.SetLocalEuler({0, 0, -glm::degrees(radians)}); }

}

void UpdateMapSystem::OnCreate()
{
    RequireSingleton<Shared::ClientGlobalSettingsComponent>();
    RequireSingleton<MapProxy>();
    RequireSingleton<DeathZone::DeathZone>();

    auto living = [&] { return MakeQuery().All<TransformComponent, Identity>().None<TagDead>(); };
    _players = living().All<TagPlayer>();
    _actors = living().All<TagActorVisibleOnMinimap, ActorIdComponent>().None<Mob::CaptureTargetComponent>();
    _captureTargets =
        living().All<TagActorVisibleOnMinimap, ActorIdComponent, Mob::CaptureTargetComponent, Mob::AttackRadius>();
    _loot = MakeQuery().All<TagActorVisibleOnMinimap, TransformComponent, Identity, LootComponent>();
}

void UpdateMapSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _map = &entities.GetSingleton<MapProxy>();
    _mapSize = entities.GetSingleton<Shared::ClientGlobalSettingsComponent>().SharedSettings.MapSize;
    if (auto player = TryGetMainPlayerInfoForRelations(entities))
        _mainPlayer = *player;

    AddActorIconsToMap();
    FindFollowed();
    UpdateDeathZone(entities.GetSingleton<DeathZone::DeathZone>());
    UpdatePlayerFollowing();
}

// Errors end the one that has them, so that a config that the client lacks costs one icon.
void UpdateMapSystem::AddActorIconsToMap()
{
    auto& entities = EntityManager();

    _actors.ForEach([&](Entity data, ActorIdComponent& actor) {
        Guard(this, [&] { AddActorIconToMap(data, GetIconBlueprint(actor), RotationUpdate::NotRequired); });
    });
    _loot.ForEach([&](Entity data, LootComponent& loot) {
        Guard(this, [&] { AddActorIconToMap(data, GetIconBlueprint(loot), RotationUpdate::NotRequired); });
    });
    _captureTargets.ForEach([&](Entity data, ActorIdComponent& actor, Mob::CaptureTargetComponent& target,
                                Mob::AttackRadius& attackRadius) {
        Guard(this, [&] {
            const auto icon = AddActorIconToMap(data, GetIconBlueprint(actor), RotationUpdate::NotRequired).Rect;
            const auto view = icon ? icon->Node().FindComponent<CaptureTargetMiniMapIconView>() : nullptr;
            if (!view)
                return;

            auto* progress = entities.Find<Mob::CaptureProgressComponent>(data);
            view->InitRadiuses(attackRadius.Value, target.HoldRadius, 1 / Scale());
            view->SetState(GetCapturedState(entities.Has<Mob::TagCaptured>(data),
                                            progress ? *progress : Mob::CaptureProgressComponent{}, _mainPlayer));
        });
    });
    _players.ForEach(
        [&](Entity data, Identity& identity) { Guard(this, [&] { AddPlayerIcon(data, identity.Value); }); });
}

void UpdateMapSystem::AddPlayerIcon(Entity player, std::uint32_t identity)
{
    auto* teammate = _updateTeammateSystem.TryGetTeammateInfo(identity);
    if (!teammate)
    {
        const auto icon = AddActorIconToMap(player, _map->IconEnemyBlueprintWithClass, RotationUpdate::NotRequired);
        if (icon.IsAdded)
        {
            auto* playerClass = EntityManager().Get<Inventory::PlayerClassComponent>(player).Config();
            icon.Rect->Node().FindComponent<MapIcon>()->SetIcon(Deref(playerClass).InGameIcon);
        }
        return;
    }

    const auto icon = AddActorIconToMap(player, _map->IconTeammateBlueprint, RotationUpdate::Required);
    if (icon.IsAdded)
        icon.Rect->Node().FindComponent<Image>()->SetColor(teammate->Color.Color());
    if (!icon.Rect)
        return;

    // it stays upright while the icon turns
    auto& need = *icon.Rect->Node().FindComponentBelow<TeammateStatusIcon>(true);
    need.SetMode(teammate->Status, teammate->AttackedByPlayerOrBossRecently);
    need.GetTransform().SetRotation(icon.Rect->Node().Parent()->GetTransform().Rotation());
}

UpdateMapSystem::Icon UpdateMapSystem::AddActorIconToMap(Entity data, const Ref<SceneNode>& blueprint,
                                                         RotationUpdate rotation)
{
    auto& entities = EntityManager();
    const auto identity = entities.Get<Identity>(data).Value;
    const Entity view = FindView(_identityMap, identity);
    if (!entities.Exists(view))
        return {};

    auto* icon = IdToIconMap.Find(identity);
    const bool isAdded = !icon;
    if (isAdded)
    {
        icon = &RectOf(Pooling::ObjectPool::Take(blueprint.Get(), &_map->Map->Node()).GetTransform());
        IdToIconMap.Add(identity, *icon);
        // friends lie above strangers, and the player on top
        if (rotation == RotationUpdate::NotRequired)
            icon->Node().SetSiblingIndex(_map->DashedLine->Node().SiblingIndex() + 1);
        if (auto* own = IdToIconMap.Find(_mainPlayer.Identity))
            own->Node().SetAsLastSibling();
    }

    auto& place = entities.Get<TransformComponent>(data);
    icon->SetAnchoredPosition(GetNewPosition(place.Position));
    if (rotation == RotationUpdate::Required)
        TurnTo(*icon, place.Rotation);
    icon->Node().SetActive(!entities.Has<TagHiddenByVisibilitySystem>(view) ||
                           entities.Has<TagAlwaysVisibleOnMinimap>(data));
    return {icon, isAdded};
}

const Ref<SceneNode>& UpdateMapSystem::GetIconBlueprint(const ActorIdComponent& actor) const
{
    auto& own = Deref(actor.Value.Resource()).MinimapIconBlueprint;
    return own ? own : _map->IconDefaultMobBlueprint;
}

const Ref<SceneNode>& UpdateMapSystem::GetIconBlueprint(const LootComponent& loot) const
{
    auto& own = Deref(loot.ConfigId.Resource()).MinimapIconBlueprint;
    return own ? own : _map->IconDefaultMobBlueprint;
}

// the player himself, or the living fighter that he watches
void UpdateMapSystem::FindFollowed()
{
    auto& entities = EntityManager();
    if (!entities.HasSingleton<TagMainPlayer>())
        return;

    auto* spectator = entities.Find<Spectation::Spectator>(entities.SingletonEntity<TagMainPlayer>());
    _isFollowingMainPlayer = !spectator;
    _followedIdentity = spectator ? 0 : _mainPlayer.Identity;
    if (spectator)
        _players.ForEach([&](Identity& identity) {
            if (identity.Value == spectator->SpectatedIdentity)
                _followedIdentity = identity.Value;
        });
}

void UpdateMapSystem::UpdateDeathZone(const DeathZone::DeathZone& zone)
{
    const auto place = [this](RectTransform& circle, float radius, Vector2 centre) {
        circle.SetSizeDelta(Vector2(2 * radius * Scale()));
        circle.SetAnchoredPosition(GetNewPosition(centre));
    };
    // the last one is empty: around it the storm covers the whole map, and none follows
    place(*_map->DangerArea, zone.CurrentRadius, zone.CurrentPosition);
    place(*_map->SaveArea, zone.NextRadius, zone.NextPosition);
    if (zone.NextRadius <= 0)
        _map->SaveArea->Node().SetActive(false);

    UpdateSafeAreaArrowPosition((zone.NextRadius > 0 ? zone.NextRadius : zone.CurrentRadius) * Scale());
}

// From the player to the rim of the circle. Who watches another needs no way to safety.
void UpdateMapSystem::UpdateSafeAreaArrowPosition(float zoneRadius)
{
    auto& line = *_map->DashedLine;
    auto* icon = _isFollowingMainPlayer ? IdToIconMap.Find(_followedIdentity) : nullptr;
    const Vector2 way = icon ? _map->SaveArea->AnchoredPosition() - icon->AnchoredPosition() : Vector2(0);
    const float length = glm::length(way) - zoneRadius;

    const bool isOutside = icon && length * zoneRadius > 0;
    line.Node().SetActive(isOutside);
    if (!isOutside)
        return;

    const Vector2 direction = Mathematics::VectorExtension::NormalizeSafely(way, {0, 0});
    TurnTo(line, std::atan2(direction.x, direction.y));
    line.SetAnchoredPosition(icon->AnchoredPosition());
    line.SetSize(RectAxis::Vertical, length);
}

void UpdateMapSystem::UpdatePlayerFollowing()
{
    // so the large window shows the island, which lies in the middle of the world
    constexpr float expandedScale = 0.55f, expandedShift = -3.6f;

    auto* icon = IdToIconMap.Find(_followedIdentity);
    if (!icon)
        return;

    _map->Map->SetLocalScale(Vector3(_map->IsExpanded ? expandedScale : 1));
    _map->Map->SetAnchoredPosition(_map->IsExpanded ? _map->Map->Size() / expandedShift : -icon->AnchoredPosition());
}

Vector2 UpdateMapSystem::GetNewPosition(Vector2 position) const { return position / _mapSize * _map->Map->Size(); }

float UpdateMapSystem::Scale() const { return _map->Map->Size().x / _mapSize.x; }

}
