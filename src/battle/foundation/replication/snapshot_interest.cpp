/*
 * Defines which entities can be sent to a player and which of their components travel. The queries
 * form the groups that Snapshot::Gather goes through, and the selections cut down the components
 * of some of these groups. One entity may match several queries, so the order of the steps in
 * Gather decides which selection it gets.
 */
#include "battle/foundation/replication/snapshot_interest.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/spoilers/spoiler_components.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Actor;
using namespace Component::Effect;
using namespace Component::Mob;
using namespace Component::Motion::Status;
using namespace Component::Stats;
using App::Client::Battle::Audio::AudioEffect;
using Component::Identity;
using Component::Casting::SpoilerComponent;
using Component::Loot::LootComponent;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Component::Teams::TeamId;
using Events::EventComponent;
using Events::EventPosition;
using Events::EventSubject;

// The excluded types carry much of the meaning. InvisibilityStatus hides fighters from Players,
// Monsters and both minimap groups, but not from Team, so teammates still get each other.
// TagFeedbackLooping splits the feedback into two groups without overlap, which are searched with
// different radii and filters. MinimapActors leaves out what is always visible, because that has a
// wider search of its own. Each capture target matches Monsters as well. The last three queries
// divide the events by position and subject so that each event falls into one of them.
SnapshotQueries::SnapshotQueries(ECS::EntityManager& entities)
    : Players(entities.MakeQuery().All<TransformComponent, TagPlayer>().None<InvisibilityStatus, TagLongDead>()),
      MinimapActors(entities.MakeQuery()
                        .All<TransformComponent, Identity, TagActorVisibleOnMinimap>()
                        .Any<ActorIdComponent, TagPlayer>()
                        .None<InvisibilityStatus, TagAlwaysVisibleOnMinimap, TagLongDead>()),
      Monsters(
          entities.MakeQuery().All<TransformComponent, ActorIdComponent>().None<InvisibilityStatus, TagLongDead>()),
      Loot(entities.MakeQuery().All<LootComponent, TransformComponent>().None<TagLongDead>()),
      Spoilers(entities.MakeQuery().All<TransformComponent, Identity, SpoilerComponent>()),
      LoopingFeedback(entities.MakeQuery().All<Identity, FeedbackComponent, TransformComponent, TagFeedbackLooping>()),
      OneShotFeedback(
          entities.MakeQuery().All<Identity, FeedbackComponent, TransformComponent>().None<TagFeedbackLooping>()),
      StatusFeedback(entities.MakeQuery().All<Identity, StatusTarget, StatusFeedbackComponent, TransformComponent>()),
      AlwaysVisibleMinimapActors(entities.MakeQuery()
                                     .All<TransformComponent, Identity, TagAlwaysVisibleOnMinimap>()
                                     .Any<ActorIdComponent, TagPlayer, LootComponent>()
                                     .None<InvisibilityStatus, TagLongDead>()),
      Portals(entities.MakeQuery().All<TransformComponent, Identity, Component::PlayerPortal::PlayerPortal>()),
      AudioEffects(entities.MakeQuery().All<TransformComponent, Identity, AudioEffect>()),
      Team(entities.MakeQuery().All<TransformComponent, Identity, TagPlayer, TeamId>().None<TagLongDead>()),
      CaptureTargets(entities.MakeQuery()
                         .All<TransformComponent, ActorIdComponent, CaptureTargetComponent>()
                         .None<InvisibilityStatus, TagLongDead>()),
      DeathZones(entities.MakeQuery().All<Component::DeathZone::DeathZone>()),
      EventsForAll(entities.MakeQuery().All<EventComponent>().None<EventPosition, EventSubject>()),
      PositionedEvents(entities.MakeQuery().All<EventComponent, EventPosition>()),
      PersonalEvents(entities.MakeQuery().All<EventComponent, EventSubject>().None<EventPosition>())
{}

namespace
{

// These are cut from each selection below, so other fighters are sent without them. The player's
// own fighter keeps them, because Gather adds him without a selection. The list is a
// function-local static: it is built at the first call, and the returned reference stays valid.
const ECS::Archetype& MainPlayerOnly()
{
    static const auto types =
        ECS::Archetype::Of<Component::Aiming::PrimaryAutoAim, Component::Aiming::SecondaryAutoAim,
                           Component::Movement::DesiredVelocity, Component::Movement::ExternalVelocity, PlayerKills>();
    return types;
}

// Cut from loot and mobs only. Despite the name, capture targets keep these as well as players.
const ECS::Archetype& PlayersOnly()
{
    static const auto types = ECS::Archetype::Of<AttackedByPlayerOrBoss, CanSeeInsideBuildings>();
    return types;
}

// Cut from players and from loot and mobs, and absent from the minimap list, so it passes only the
// selection for capture targets.
const ECS::Archetype& CaptureTargetOnly()
{
    static const auto types = ECS::Archetype::Of<AttackRadius>();
    return types;
}

// Unlike the lists above, this one names what is let through. A newly replicated component is
// missing on the minimap until it is added here, whereas the other selections send it until it is
// excluded.
const ECS::Archetype& OnMinimap()
{
    static const auto types =
        ECS::Archetype::Of<TransformComponent, Identity, ActorIdComponent, TagPlayer, LootComponent, TagDead,
                           TagKnockedDown, TagAlive, Component::Spectation::Spectator, RaiseCountdownTimer,
                           TagActorVisibleOnMinimap, TagAlwaysVisibleOnMinimap,
                           Component::Inventory::PlayerClassComponent, TeamId, Health, HealthMax, SeenByHumanPlayers>();
    return types;
}

}

// Among the replicated types, Health passes all four selections, CanSeeInsideBuildings passes
// those for capture targets and players, AttackRadius passes the one for capture targets, and
// DesiredVelocity passes none.
ComponentSelections::ComponentSelections(const ECS::Serialization::ReplicatedTypes& types)
    : CaptureTarget(types, [](auto type) { return !MainPlayerOnly().Has(type); }),
      Players(types, [](auto type) { return !MainPlayerOnly().Has(type) && !CaptureTargetOnly().Has(type); }),
      LootAndMobs(types,
                  [](auto type) {
                      // The strictest of the three exclusions: a type must be absent from all
                      // three lists.
                      return !MainPlayerOnly().Has(type) && !CaptureTargetOnly().Has(type) && !PlayersOnly().Has(type);
                  }),
      MinimapActor(types, [](auto type) { return OnMinimap().Has(type); })
{}

}
