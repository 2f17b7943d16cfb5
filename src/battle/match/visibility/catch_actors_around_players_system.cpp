#include "battle/match/visibility/catch_actors_around_players_system.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/visibility/entity_set.h"
#include "config/game_config/game_config_provider.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component;
using namespace Component::Stats;
using Component::Actor::TagAlwaysVisibleOnMinimap;
using Snapshot::TagPlayer;
using Space::TransformComponent;

void CatchActorsAroundPlayersSystem::OnCreate()
{
    _minimapInterestRadius =
        Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.MinimapInterestRadius;
    _maxRadius = EntityManager().GetSingleton<ServerGlobalSettingsComponent>().Shared.MaxRadius();
    _visibleTargetsBuffer.reserve(EntitySet::UsualLimit);

    const auto seeable = ECS::Archetype::Of<TransformComponent, VisibilityRadius, CanSeeInsideBuildings,
                                            SeenByHumanPlayers, LocatedInsideBuildings>();
    _players = MakeQuery().All(seeable).All<TagPlayer, VisionRadius>().None<TagLongDead>();
    _longDeadPlayers = MakeQuery().All<TagPlayer, TagLongDead>();

    auto creatures = [&] {
        return EntityManager()
            .MakeQuery()
            .All(seeable)
            .All<Identity>()
            .Any<Mob::TagMonster, Mob::TagChest, TagPlayer, Server::Component::TagDummy>()
            .None<TagLongDead>();
    };
    _visibleCreatures = creatures().None<Motion::Status::InvisibilityStatus, TagAlwaysVisibleOnMinimap>();
    _alwaysVisibleCreatures = creatures().All<TagAlwaysVisibleOnMinimap>();
    _buckets.RegisterGroups({_visibleCreatures, _alwaysVisibleCreatures});
}

void CatchActorsAroundPlayersSystem::OnUpdate()
{
    _slicing.ForEachInSlice(_players, [&](Entity player) { Collect(player); });
    _longDeadPlayers.ForEach([&](Entity player) { _playerToActorsAround.erase(player); });
}

void CatchActorsAroundPlayersSystem::Collect(Entity player)
{
    _visibleTargetsBuffer.clear();
    _buckets.FindInRadius(_alwaysVisibleCreatures, player, _maxRadius, _visibleTargetsBuffer);
    _buckets.FindInRadius(_visibleCreatures, player, _minimapInterestRadius, _visibleTargetsBuffer);
    std::erase(_visibleTargetsBuffer, player);
    if (_visibleTargetsBuffer.empty() && !_playerToActorsAround.contains(player))
        return;

    auto& around = _playerToActorsAround[player];
    around.reserve(EntitySet::UsualLimit);
    around = _visibleTargetsBuffer;
}

const std::vector<Entity>* CatchActorsAroundPlayersSystem::GetActorsAroundPlayer(Entity player) const
{
    auto found = _playerToActorsAround.find(player);
    return found != _playerToActorsAround.end() ? &found->second : nullptr;
}

std::span<const Entity> CatchActorsAroundPlayersSystem::ActorsAround(Entity player) const
{
    auto* around = GetActorsAroundPlayer(player);
    return around ? std::span(*around) : std::span<const Entity>();
}

}
