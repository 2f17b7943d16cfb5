#pragma once

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/loot_components.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/battle/identities/pooled_views.h"
#include "client/battle/world/client_system_groups.h"
#include "client/presentation/teams/relations.h"
#include "engine/scene/rect_transform.h"

namespace Mechanic::Battle::Impl::Client::Component
{
class MapProxy;
}

namespace Mechanic::Battle::Impl::Client::System::Teams
{
class UpdateTeammateSystem;
}

namespace Mechanic::Battle::Impl::Client::System
{

// Shows on the minimap who and what is known to be where, the zone, and the way to safety.
//
// It works when a snapshot has come. In between the map stays as it was.
class UpdateMapSystem final : public ECS::System
{
public:
    using Icons = PooledViews<Lib::Engine::RectTransform>;

    Icons IdToIconMap;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup, Teams::UpdateTeammateSystem>();
    }

    UpdateMapSystem(const IdentityMap& identities, const Teams::UpdateTeammateSystem& teammates)
        : _identityMap(identities),
          _updateTeammateSystem(teammates)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    using MapProxy = Component::MapProxy;
    using RectTransform = Lib::Engine::RectTransform;
    using SceneNode = Lib::Engine::SceneNode;

    enum class RotationUpdate : std::int32_t
    {
        Required, // the icon turns with whom it shows
        NotRequired,
    };

    struct Icon
    {
        RectTransform* Rect; // none for what has no view yet
        bool IsAdded;
    };

    void AddActorIconsToMap();
    void AddPlayerIcon(Entity player, std::uint32_t identity);
    Icon AddActorIconToMap(Entity data, const Lib::Engine::Ref<SceneNode>& blueprint, RotationUpdate rotation);
    const Lib::Engine::Ref<SceneNode>& GetIconBlueprint(const Shared::Component::Actor::ActorIdComponent& actor) const;
    const Lib::Engine::Ref<SceneNode>& GetIconBlueprint(const Shared::Component::Loot::LootComponent& loot) const;

    void FindFollowed();
    void UpdateDeathZone(const Shared::Component::DeathZone::DeathZone& zone);
    void UpdateSafeAreaArrowPosition(float zoneRadius);
    void UpdatePlayerFollowing();

    Vector2 GetNewPosition(Vector2 position) const;
    // the map's units for one of the world
    float Scale() const;

    const IdentityMap& _identityMap;
    const Teams::UpdateTeammateSystem& _updateTeammateSystem;

    ECS::Query _players;
    ECS::Query _actors;
    ECS::Query _captureTargets;
    ECS::Query _loot;

    // of this update
    MapProxy* _map = nullptr;
    Vector2 _mapSize{};

    // Of the latest snapshot that told of him.
    MainPlayerInfo _mainPlayer;
    std::uint32_t _followedIdentity = 0;
    bool _isFollowingMainPlayer = false;
};

}
