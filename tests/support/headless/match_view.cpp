/*
 * Decodes a player's packets into sights by identity, along with the zone, the number alive and
 * the acknowledged frame. Each packet passes through Read: TryRead turns its records into
 * temporary entities, See copies out what matters, and the entities are destroyed again. Packets
 * whose schemas are still unknown wait in _early until ReadSchemas tries them anew. Snapshots also
 * set the current frame, by which old sights are forgotten.
 */
#include "tests/support/headless/match_view.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"

namespace Headless
{

using namespace Mechanic::Battle;
using namespace Impl::Shared::Component;
using Lib::Engine::Logging::DebugLogger;
using Lib::Engine::Streams::NativeBitInputStream;

// some seconds of packets
static constexpr std::size_t MostEarlyPackets = 200;
// He doesn't wait to be told that something has left: after a reconnection nobody tells him.
static constexpr std::int32_t FramesUntilForgotten = 5;

MatchView::MatchView() : _schemas(_records, ReplicatedBattleTypes()) {}

void MatchView::ReadSchemas(const Packet& packet)
{
    NativeBitInputStream stream(packet);
    _deserializer.DeserializeSchemas(stream);
    // The list is taken out first, because Read puts back whatever still can't be read and would
    // otherwise change the vector under the loop.
    for (auto& records : std::exchange(_early, {}))
        Read(std::move(records));
}

void MatchView::ReadSnapshot(const Packet& packet, std::int32_t frame)
{
    ++Snapshots;
    // Packets that repeat the frame number skip the sweep. The new number is already in place when
    // ForgetUnseen compares with it.
    if (std::exchange(_frame, frame) != frame)
        ForgetUnseen();
    Read({packet, false});
}

void MatchView::Read(Records records)
{
    try
    {
        // False means a schema is missing, and the packet is kept for later. One that throws is
        // counted and dropped.
        if (!TryRead(records))
            _early.push_back(std::move(records));
    }
    catch (const Lib::Engine::Error&)
    {
        DebugLogger::LogException(std::current_exception());
        ++Failures;
    }
    _records.ReuseEnded();

    // The 201st waiting packet empties the list, and all 201 count as failures.
    if (_early.size() > MostEarlyPackets)
        Failures += int(std::exchange(_early, {}).size());
}

bool MatchView::TryRead(const Records& records)
{
    NativeBitInputStream stream(records.Bytes);
    // The parts must be read in the order they lie in the stream: this header, if there is one,
    // then schemas, then entities.
    if (records.IsOfImportantEvents)
        _deserializer.DeserializeImportantEventsHeader(stream);
    _deserializer.DeserializeSchemas(stream);

    for (int count = _deserializer.DeserializeEntitiesHeader(stream); count > 0; --count)
    {
        // a look ahead, since the deserializer would log an error
        std::uint32_t schema = 0;
        // Only the temporary copy moves on; the stream still stands at the start of the record for
        // the deserializer.
        NativeBitInputStream(stream).ProcessCompact(schema);
        Entity record;
        // Records before this one have been seen already. A later try starts again from the first
        // byte and just writes their sights once more.
        if (!_schemas.TryGetSchema(schema) || !_deserializer.TryDeserializeEntity(_records, stream, record))
            return false;
        See(record);
        _records.DestroyEntity(record);
    }
    return true;
}

void MatchView::See(Entity record)
{
    // These two come before the return below, as their records need neither identity nor
    // transform.
    if (auto* zone = _records.Find<DeathZone>(record))
        Zone = *zone;
    if (auto* status = _records.Find<Impl::Shared::BattleStatus>(record))
        PlayersAlive = status->NumPlayersAlive;

    auto* identity = _records.Find<Identity>(record);
    auto* transform = _records.Find<Space::TransformComponent>(record);
    if (!identity || !transform)
        return;

    auto& sight = Sights.GetOrAdd(identity->Value);
    // The first match wins, so a record with both player tags is Self.
    sight.What = _records.Has<Snapshot::TagMainPlayer>(record)   ? Sight::Kind::Self
                 : _records.Has<Snapshot::TagPlayer>(record)     ? Sight::Kind::Fighter
                 : _records.Has<Actor::ActorIdComponent>(record) ? Sight::Kind::Actor
                 : _records.Has<Loot::LootComponent>(record)     ? Sight::Kind::Loot
                                                                 : Sight::Kind::Other;
    sight.Frame = _frame;
    sight.Position = transform->Position;
    sight.IsAstral = _records.Has<Stats::InAstralWorld>(record);
    sight.IsKnockedDown = _records.Has<Stats::TagKnockedDown>(record);
    // Without the component, team and health keep their last values, whereas the flags above fall
    // back to false.
    if (auto* team = _records.Find<Teams::TeamId>(record))
        sight.Team = team->Id;
    // Needs IsKnockedDown from above. A value of 0 becomes 1 while he stands and stays 0 when he
    // is knocked down; 35 stays 35; the dead tag gives 0 in any case.
    if (auto* health = _records.Find<Stats::Health>(record))
        sight.Health = _records.Has<Stats::TagDead>(record) ? 0 : std::max(health->Value, int(!sight.IsKnockedDown));

    if (sight.What != Sight::Kind::Self)
        return;
    OwnIdentity = identity->Value;
    if (auto* acknowledged = _records.Find<Snapshot::LastAcknowledgedFrameComponent>(record))
        AcknowledgedFrame = acknowledged->Value;
}

void MatchView::ForgetUnseen()
{
    // Backwards, so that a removal doesn't disturb the indices still to come. At frame 100 a sight
    // of frame 94 goes and one of 95 stays. His own is kept, so Self() still finds him.
    for (auto index = Sights.Count(); index-- > 0;)
        if (auto [identity, sight] = Sights.EntryAt(index);
            identity != OwnIdentity && sight.Frame < _frame - FramesUntilForgotten)
            Sights.Remove(identity);
}

}
