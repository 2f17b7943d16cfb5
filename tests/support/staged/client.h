#pragma once

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "battle/foundation/replication/schema_deserializer.h"
#include "battle/foundation/replication/schema_generator.h"
#include "core/math/polynomial_hash.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/entity_manager.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Mechanic::Battle::Staged
{

enum class Kind
{
    Player, // whose client this is
    Fighter,
    Actor,
    Loot,
    Other,
    Count
};

// An object as its last record shows it.
struct Sight
{
    Staged::Kind Kind = Kind::Other;
    std::string Name;
    Vector2 Position{};
    std::int32_t Health = 0;
    bool IsDead = false;
    // the number of the last snapshot with it
    std::int32_t Frame = 0;
};

// What the client of one player holds of a match, read back from the packets. One that doesn't fit to what it holds is
// an InvalidOperationError, which ends up in the log.
class Client final : public IPlayerBattleHandler
{
public:
    Client();

    std::function<void(const Api::Protocol::Message::Events::INotificationEvent& notice)> OnNotice;

    // by identity
    const Lib::Engine::Map<std::uint32_t, Sight>& Sights() const { return _sights; }
    // none before the first snapshot
    const Sight* Player() const { return _sights.Find(_player); }
    const Impl::Shared::Component::DeathZone::DeathZone& DeathZone() const { return _deathZone; }

    // the player, and how much he sees
    std::string Describe() const;

    // Who came, died and left since the last call, one line each. Also checks that the last snapshot had everybody who
    // hasn't left.
    std::vector<std::string> TakeNews();

    // since the last call
    struct Traffic
    {
        int Packets = 0;
        std::size_t Bytes = 0;
    };
    Traffic TakeSnapshotTraffic() { return std::exchange(_snapshots, {}); }

    // of all packets so far
    std::uint32_t Hash() const { return static_cast<std::uint32_t>(_hash.GetHashCode()); }

    void HandleSnapshot(Payload payload, std::int32_t frame) override;
    void HandleNewSchemas(Payload payload) override;
    void HandleImportantEvents(Payload payload) override;
    void HandleReliableEvents(Payload payload, std::int32_t frame) override;

    void HandleBattleState(PlayerBattleState) override {}
    void HandleDeploySettings(const Deploy::Model::DeploySettings&) override {}
    void HandleBattleSettings(const Model::BattleSettings&) override {}
    void HandleInventory(const BattleInventoryData&) override {}
    void HandlePlayerInfoMapping(
        const Lib::Engine::Map<Impl::Shared::Component::Identity, Impl::Server::BattlePlayerInfo>&) override
    {}
    void HandleBattleResult(const Model::BattlePlayerFinishData&) override {}
    void HandleIdentityFabricEvent(std::uint32_t) override {}
    void OnReconnect() override {}
    void HandleNotification(const Api::Protocol::Message::Events::INotificationEvent& notice) override
    {
        if (OnNotice)
            OnNotice(notice);
    }

private:
    void Read(Lib::Engine::Streams::NativeBitInputStream& stream);
    void See(Entity record, std::uint32_t identity);
    void Greet(const Sight& sight);
    void Forget(std::uint32_t identity);
    void AddToHash(const Payload& payload);

    // the records of one packet at a time
    ECS::EntityManager _records;
    ECS::Serialization::SchemaGenerator _schemas;
    ECS::Serialization::SchemaDeserializer _deserializer{_schemas};

    Lib::Engine::Map<std::uint32_t, Sight> _sights;
    Impl::Shared::Component::DeathZone::DeathZone _deathZone{};
    std::uint32_t _player = 0;
    std::int32_t _frame = -1;
    std::vector<std::string> _news;
    Traffic _snapshots;
    Lib::Engine::Mathematics::PolynomialHash _hash{0};

    // of the last tick, where loot may lie now
    std::vector<Sight> _deaths;
};

}
