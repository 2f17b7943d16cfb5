#pragma once

#include "battle/foundation/identity/identity.h"
#include "engine/base/ordered_map.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <vector>

namespace Api::Protocol::Message::Events
{

class INotificationEvent;

}

namespace Mechanic::Deploy::Model
{

struct DeploySettings;

}

namespace Mechanic::Battle::Model
{

struct BattleSettings;
struct BattlePlayerFinishData;

}

namespace Mechanic::Battle::Impl::Server
{

struct BattlePlayerInfo;

}

namespace Mechanic::Battle
{

struct BattleInventoryData;

enum class PlayerBattleState : std::int8_t
{
    None = -1,
    Deployment = 0,
    Active = 1,
    Dying = 2,
    Dead = 3,
    FinishedAlive = 4,
};
void Describe(Lib::Engine::EnumBuilder<PlayerBattleState>& values);

// How a battle reaches one player. On the server a connection sends on what it is told here; in a client the
// battle applies what has arrived.
class IPlayerBattleHandler
{
public:
    using Payload = std::vector<std::uint8_t>;

    IPlayerBattleHandler();
    IPlayerBattleHandler(const IPlayerBattleHandler&) = delete;
    IPlayerBattleHandler& operator=(const IPlayerBattleHandler&) = delete;
    virtual ~IPlayerBattleHandler() = default;

    // Never given twice. Who remembers what a handler has received must not take the next one at the same
    // address for it.
    std::uint64_t Number() const { return _number; }

    virtual void HandleSnapshot(Payload payload, std::int32_t frame) = 0;
    virtual void HandleNewSchemas(Payload payload) = 0;
    virtual void HandleImportantEvents(Payload payload) = 0;
    virtual void HandleReliableEvents(Payload payload, std::int32_t frame) = 0;

    virtual void HandleBattleState(PlayerBattleState state) = 0;
    virtual void HandleDeploySettings(const Deploy::Model::DeploySettings& settings) = 0;
    virtual void HandleBattleSettings(const Model::BattleSettings& settings) = 0;
    virtual void HandleInventory(const BattleInventoryData& inventory) = 0;
    virtual void HandlePlayerInfoMapping(
        const Lib::Engine::Map<Impl::Shared::Component::Identity, Impl::Server::BattlePlayerInfo>& players) = 0;
    virtual void HandleBattleResult(const Model::BattlePlayerFinishData& result) = 0;
    virtual void HandleIdentityFabricEvent(std::uint32_t ownerId) = 0;
    virtual void OnReconnect() = 0;
    virtual void HandleNotification(const Api::Protocol::Message::Events::INotificationEvent& event) = 0;

private:
    const std::uint64_t _number;
};

}
