#include "tests/support/staged/client.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/error.h"
#include "engine/base/format.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Component;
using Lib::Engine::Format;
using Lib::Engine::InvalidOperationError;
using Lib::Engine::Streams::NativeBitInputStream;

Client::Client() : _schemas(_records, ReplicatedBattleTypes()) {}

void Client::HandleNewSchemas(Payload payload)
{
    AddToHash(payload);
    NativeBitInputStream stream(payload);
    _deserializer.DeserializeSchemas(stream);
}

void Client::HandleSnapshot(Payload payload, std::int32_t frame)
{
    AddToHash(payload);
    _frame = frame;
    ++_snapshots.Packets;
    _snapshots.Bytes += payload.size();
    NativeBitInputStream stream(payload);
    Read(stream);
}

void Client::HandleReliableEvents(Payload payload, std::int32_t)
{
    AddToHash(payload);
    NativeBitInputStream stream(payload);
    Read(stream);
}

void Client::HandleImportantEvents(Payload payload)
{
    AddToHash(payload);
    NativeBitInputStream stream(payload);
    _deserializer.DeserializeImportantEventsHeader(stream);
    Read(stream);
}

void Client::Read(NativeBitInputStream& stream)
{
    _deserializer.DeserializeSchemas(stream);
    for (int count = _deserializer.DeserializeEntitiesHeader(stream); count > 0; --count)
    {
        Entity record;
        if (!_deserializer.TryDeserializeEntity(_records, stream, record))
            throw InvalidOperationError("A packet has a record of an unknown schema.");

        if (auto* identity = _records.Find<Identity>(record))
            See(record, identity->Value);
        else if (auto* zone = _records.Find<DeathZone::DeathZone>(record))
            _deathZone = *zone;
        else if (auto* destroyed = _records.Find<Events::Payload::DestroyIdentityEvent>(record))
            Forget(destroyed->Identity);
        _records.DestroyEntity(record);
    }
    _records.ReuseEnded();
}

void Client::See(Entity record, std::uint32_t identity)
{
    bool isNew = !_sights.Contains(identity);
    auto& sight = _sights.GetOrAdd(identity);
    sight.Frame = _frame;
    sight.Position = _records.Get<Space::TransformComponent>(record).Position;
    if (auto* health = _records.Find<Stats::Health>(record))
        sight.Health = health->Value;

    if (isNew)
    {
        sight.Name = "object";
        if (_records.Has<Snapshot::TagPlayer>(record))
        {
            bool isPlayer = _records.Has<Snapshot::TagMainPlayer>(record);
            _player = isPlayer ? identity : _player;
            sight.Kind = isPlayer ? Kind::Player : Kind::Fighter;
            sight.Name = _records.Get<Inventory::PlayerClassComponent>(record).Config()->Name();
        }
        else if (auto* actor = _records.Find<Actor::ActorIdComponent>(record))
        {
            sight.Kind = Kind::Actor;
            sight.Name = actor->Value.Resource()->Name();
        }
        else if (auto* loot = _records.Find<Loot::LootComponent>(record))
        {
            sight.Kind = Kind::Loot;
            auto& config = *loot->ConfigId.Resource();
            sight.Name = config.ItemConfig ? config.ItemConfig->Name() : config.Name();
        }
        sight.Name += Format(" {0}", identity);
        if (sight.Kind != Kind::Player)
            Greet(sight);
    }
    if (!sight.IsDead && _records.Has<Stats::TagDead>(record))
    {
        sight.IsDead = true;
        _deaths.push_back(sight);
        _news.push_back(sight.Name + " dies");
    }
}

void Client::Greet(const Sight& sight)
{
    auto line = Format("{0} comes into view at ({1:F1}, {2:F1})", sight.Name, sight.Position.x, sight.Position.y);
    auto source = std::ranges::find_if(_deaths, [&](const Sight& dead) {
        return dead.Frame == _frame - 1 && glm::distance(dead.Position, sight.Position) < 1.1f;
    });
    if (sight.Kind == Kind::Loot && source != _deaths.end())
        line = Format("{0} dropped by {1} lies on the ground", sight.Name, source->Name);
    _news.push_back(std::move(line));
}

void Client::Forget(std::uint32_t identity)
{
    auto* sight = _sights.Find(identity);
    if (!sight)
        throw InvalidOperationError(Format("Object {0} leaves and was not there.", identity));
    _news.push_back(sight->Name + " goes out of view");
    _sights.Remove(identity);
}

std::string Client::Describe() const
{
    auto* player = Player();
    if (!player)
        return "no snapshot yet";

    auto count = [&](Kind kind, std::string_view what) {
        auto number = std::ranges::count(_sights, kind, [](auto& entry) { return entry.Value.Kind; });
        return Format("{0} {1}{2}", number, what, number == 1 ? "" : "s");
    };
    return Format("{0} at ({1:F1}, {2:F1}) sees {3}, {4} and {5}", player->Name, player->Position.x, player->Position.y,
                  count(Kind::Fighter, "fighter"), count(Kind::Actor, "actor"), count(Kind::Loot, "item"));
}

std::vector<std::string> Client::TakeNews()
{
    for (auto& [identity, sight] : _sights)
        if (sight.Frame != _frame)
            throw InvalidOperationError(sight.Name + " is no longer in the snapshots, but has not left.");
    std::erase_if(_deaths, [&](const Sight& dead) { return dead.Frame < _frame; });
    return std::exchange(_news, {});
}

void Client::AddToHash(const Payload& payload)
{
    _hash.AddInt(static_cast<std::int32_t>(payload.size()));
    for (auto byte : payload)
        _hash.AddInt(byte);
}

}
