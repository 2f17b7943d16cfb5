/*
 * Serves the connected players one by one with what Snapshot finds for them, and keeps for each
 * handler what its client has been told. OnCreate builds the replication objects and the shared
 * sources, on which the other methods rely. A turn has a fixed course: gather, compare the
 * identities with the previous list, send the snapshot, then the reliable events, then the
 * important ones, which are repeated over several updates. The packet generator, the identity list
 * and the destroy events are shared by all turns, so they are reset between players even after an
 * error.
 */
#include "battle/foundation/replication/send_snapshot_system.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/teammate_system.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "engine/base/engine_log.h"
#include "engine/ecs/world.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventImportance;
using Events::Payload::DestroyIdentityEvent;

namespace
{

constexpr std::int32_t StreamCapacity = 8096;

// Leaves an ascending list without repeats: {7, 3, 7} becomes {3, 7}. The sort has to come first,
// because unique only drops equal neighbours.
void SortAndUnite(std::vector<std::uint32_t>& identities)
{
    std::ranges::sort(identities);
    auto repeated = std::ranges::unique(identities);
    identities.erase(repeated.begin(), repeated.end());
}

}

// Serializer keeps a reference to Schemas, so Schemas must be declared first, and the object must
// stay where it was built. OnCreate therefore emplaces it.
SendSnapshotSystem::Replication::Replication(ECS::EntityManager& entities)
    : Schemas(entities, ReplicatedBattleTypes()),
      Serializer(Schemas, StreamCapacity),
      Packets(entities, Schemas, Serializer)
{}

// The two flags wait here for OnCreate, which copies them into the sources. From then on the
// attack preparation is read and changed there, so its getter and setter need OnCreate to have
// run.
SendSnapshotSystem::SendSnapshotSystem(Server::IConsumersHolder& consumersHolder, bool isInAttackPreparation,
                                       bool arePlayersTaggedAsBots)
    : _consumersHolder(consumersHolder),
      _startsInAttackPreparation(isInAttackPreparation),
      _arePlayersTaggedAsBots(arePlayersTaggedAsBots)
{}

void SendSnapshotSystem::OnCreate()
{
    RequireSingleton<ServerGlobalSettingsComponent>();

    auto& entities = EntityManager();
    _replication.emplace(entities);
    // Comes after _replication, because the sources hold a reference to its Packets. Replacing
    // _replication later would leave that reference dangling.
    _sources.emplace(SnapshotSources{
        .Entities = entities,
        .Buckets = World().ProvideSystem<SpatialBucketSystem>(),
        .Teams = World().ProvideSystem<TeammateSystem>(),
        .Packets = _replication->Packets,
        .Queries = SnapshotQueries(entities),
        .Selections = ComponentSelections(ReplicatedBattleTypes()),
        .Radii = InterestRadii(entities.GetSingleton<ServerGlobalSettingsComponent>().Shared),
        .ArePlayersTaggedAsBots = _arePlayersTaggedAsBots,
        .IsInAttackPreparation = _startsInAttackPreparation,
        .Found = {},
    });

    auto& groups = _sources->Queries;
    // These are the groups that Snapshot::Gather searches by radius. Death zones and events are
    // not among them, as it walks their queries directly.
    _sources->Buckets.RegisterGroups({groups.Players, groups.MinimapActors, groups.Monsters, groups.Loot,
                                      groups.Spoilers, groups.LoopingFeedback, groups.OneShotFeedback,
                                      groups.StatusFeedback, groups.AlwaysVisibleMinimapActors, groups.Portals,
                                      groups.AudioEffects, groups.Team, groups.CaptureTargets});
}

void SendSnapshotSystem::OnUpdate()
{
    for (auto& [id, player] : _consumersHolder.Players())
    {
        auto* consumer = _consumersHolder.Consumers().Find(id);
        if (!consumer || !EntityManager().IsAlive(player.Entity))
            continue;
        if (EntityManager().Has<Server::Component::TagDummy>(player.Entity))
            continue;
        ServePlayer(player.Entity, **consumer);
    }
    // Raised only after the last player, so the first update has the number 0 for everybody.
    ++_lastSnapshotNum;
}

void SendSnapshotSystem::ServePlayer(Entity player, IPlayerBattleHandler& consumer)
{
    auto& state = _consumers[consumer.Number()];
    // A turn that failed leaves its identities in here.
    _addedIdentities.clear();

    // by this his client knows which fighter is his own
    EntityManager().Add<Component::Snapshot::TagMainPlayer>(player);
    try
    {
        GatherAndSend(player, consumer, state);
    }
    catch (...)
    {
        Lib::Engine::EngineLog::Exception(std::current_exception(), this);

        // some of it may have arrived, and must be taken back some day
        auto& known = state.IdentitiesOnClient;
        // With {3, 7} known and {7, 9} gathered, the list becomes {3, 7, 9}. If the next tick
        // finds only 9, it takes back 3 and 7.
        known.insert(known.end(), _addedIdentities.begin(), _addedIdentities.end());
        SortAndUnite(known);
    }
    _replication->Packets.Clear();
    EntityManager().Remove<Component::Snapshot::TagMainPlayer>(player);

    // before the next player's turn, whom they don't concern
    for (auto event : _destroyEvents)
        EntityManager().DestroyEntity(event);
    _destroyEvents.clear();
}

void SendSnapshotSystem::GatherAndSend(Entity player, IPlayerBattleHandler& consumer, ConsumerState& state)
{
    auto& packets = _replication->Packets;

    Snapshot(*_sources, player, GetSpectated(player), _addedIdentities).Gather();
    // AddDestroyEvents does a binary search in this list, which needs it sorted.
    SortAndUnite(_addedIdentities);
    AddDestroyEvents(state);

    packets.SendSchemasAndSnapshot(consumer, _lastSnapshotNum);
    while (auto events = packets.MakeReliableEventsPacket())
        consumer.HandleReliableEvents(std::move(*events), _lastSnapshotNum);
    // Only now, with the destroy events handed over, does the new list count as known. An earlier
    // error leaves the old one in place, and ServePlayer extends it.
    std::swap(state.IdentitiesOnClient, _addedIdentities);
    // After the swap this holds the old list. If it stayed, an error in sending the important
    // events would make ServePlayer merge it back.
    _addedIdentities.clear();

    if (auto events = packets.MakeImportantEventsPacket())
        state.ImportantEventsPackets.push_back({_lastSnapshotNum, std::move(*events)});
    SendImportantEvents(consumer, state);
}

Entity SendSnapshotSystem::GetSpectated(Entity player)
{
    auto* spectator = EntityManager().Find<Component::Spectation::Spectator>(player);
    if (!spectator)
        return player;

    // who watches nobody, or somebody who is gone, stays where he is
    auto* spectated = _consumersHolder.Players().Find(_consumersHolder.GetPlayerId(spectator->SpectatedIdentity));
    return spectated && EntityManager().IsAlive(spectated->Entity) ? spectated->Entity : player;
}

// Takes back what the client knew and this turn did not find: known {3, 5, 8} and found {3, 8, 9}
// give one event, for 5. It has to run after Gather, whose query for events without position or
// subject matches these entities too.
void SendSnapshotSystem::AddDestroyEvents(const ConsumerState& state)
{
    static const auto types = ECS::Archetype::Of<DestroyIdentityEvent, EventImportance, Events::EventComponent>();

    for (auto identity : state.IdentitiesOnClient)
    {
        if (std::ranges::binary_search(_addedIdentities, identity))
            continue;
        // Listed as soon as it exists, so that ServePlayer destroys it even if a later step
        // throws.
        auto event = _destroyEvents.emplace_back(EntityManager().CreateEntity(types));
        EntityManager().Set(event, DestroyIdentityEvent{identity});
        EntityManager().Set(event, EventImportance{EventClientImportance::Reliable});
        _replication->Packets.AddReliableEvent(event);
    }
}

void SendSnapshotSystem::SendImportantEvents(IPlayerBattleHandler& consumer, ConsumerState& state)
{
    auto& packets = state.ImportantEventsPackets;
    for (std::size_t i = 0; i < packets.size();)
    {
        // With a resend count of 3, a packet of update 10 goes out in updates 10 to 13 and is
        // dropped in 14.
        if (packets[i].Frame < _lastSnapshotNum - EventImportance::IMPORTANT_EVENT_RESEND_COUNT)
        {
            // The last packet takes the free place, so i stays put and that one is checked next.
            // The order of the packets is not kept.
            std::swap(packets[i], packets.back());
            packets.pop_back();
            continue;
        }
        consumer.HandleImportantEvents(packets[i].Payload);
        ++i;
    }
}

// Resets the packet generator's side only; the identity list in _consumers stays as it is. A
// player without a handler is ignored.
void SendSnapshotSystem::Invalidate(const Lib::Engine::Guid& playerId)
{
    // He may have got snapshots since his line is back, so he is still told of what ends.
    if (auto* consumer = _consumersHolder.Consumers().Find(playerId))
        _replication->Packets.ResetConsumer(**consumer);
}

}
