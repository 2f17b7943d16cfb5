#pragma once

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/replication/schema_deserializer.h"
#include "battle/foundation/replication/schema_generator.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/entity_manager.h"

#include <cstdint>
#include <vector>

namespace Headless
{

using Lib::Engine::Vector2;

// An object as its last record shows it.
struct Sight
{
    enum class Kind
    {
        Self,
        Fighter,
        Actor,
        Loot,
        Other
    };

    Kind What = Kind::Other;
    Vector2 Position{};
    std::int32_t Team = -1;
    // never 0 while it stands, as it may where death is switched off
    std::int32_t Health = 0;
    bool IsAstral = false;
    bool IsKnockedDown = false;
    std::int32_t Frame = 0;
};

// What one player knows of his match, read from its packets. They may come late, out of order or not at all.
class MatchView
{
public:
    using Packet = std::vector<std::uint8_t>;
    using DeathZone = Mechanic::Battle::Impl::Shared::Component::DeathZone::DeathZone;

    MatchView();

    void ReadSchemas(const Packet& packet);
    void ReadSnapshot(const Packet& packet, std::int32_t frame);
    void ReadReliableEvents(const Packet& packet) { Read({packet, false}); }
    void ReadImportantEvents(const Packet& packet) { Read({packet, true}); }

    // by identity
    Lib::Engine::Map<std::uint32_t, Sight> Sights;
    // none before the first snapshot
    const Sight* Self() const { return Sights.Find(OwnIdentity); }
    std::uint32_t OwnIdentity = 0;
    DeathZone Zone{};
    std::int32_t PlayersAlive = 0;
    // of the player's input
    std::int32_t AcknowledgedFrame = 0;

    std::int64_t Snapshots = 0;
    // packets that were damaged, or whose schemas never came
    int Failures = 0;

private:
    struct Records
    {
        Packet Bytes;
        bool IsOfImportantEvents;
    };

    void Read(Records records);
    bool TryRead(const Records& records);
    void See(Lib::Engine::ECS::Entity record);
    void ForgetUnseen();

    // the records of one packet at a time
    Lib::Engine::ECS::EntityManager _records;
    Lib::Engine::ECS::Serialization::SchemaGenerator _schemas;
    Lib::Engine::ECS::Serialization::SchemaDeserializer _deserializer{_schemas};

    std::int32_t _frame = 0;
    // They have overtaken their schemas.
    std::vector<Records> _early;
};

}
