/*
 * Tells a client its battle state, who the players are and which owner id it has. Each event holds
 * a single value, and all three travel ReliableOrdered, so they arrive in the order of sending.
 */
#pragma once

#include "battle/foundation/replication/player_battle_handler.h"
#include "net/battle/protocol/battle_player_info.h"
#include "net/battle/protocol/events/base_event.h"

#include <cstdint>
#include <optional>
#include <utility>

namespace Api::Protocol::Message::Events
{

struct BattleStateEvent final : IBaseEvent
{
    // An event made without arguments says Deployment, and reading a message starts from such an
    // event.
    Mechanic::Battle::PlayerBattleState State = Mechanic::Battle::PlayerBattleState::Deployment;

    BattleStateEvent() = default;
    explicit BattleStateEvent(Mechanic::Battle::PlayerBattleState state) : State(state) {}

    static void Describe(Lib::Engine::TypeBuilder<BattleStateEvent>& type);
};

// Names and kinds of all players.
struct BattlePlayerInfoMappingEvent final : IBaseEvent
{
    using PlayerInfos = Lib::Engine::Map<Mechanic::Battle::Impl::Shared::Component::Identity,
                                         Mechanic::Battle::Impl::Server::BattlePlayerInfo>;

    // May hold no map at all, which is not the same as an empty one.
    std::optional<PlayerInfos> PlayerMapping;

    BattlePlayerInfoMappingEvent() = default;
    // A plain PlayerInfos converts to the optional, so a caller need not wrap it.
    explicit BattlePlayerInfoMappingEvent(std::optional<PlayerInfos> playerMapping)
        : PlayerMapping(std::move(playerMapping))
    {}

    static void Describe(Lib::Engine::TypeBuilder<BattlePlayerInfoMappingEvent>& type);
};

// Who the client is in the identities that it makes.
struct IdentityFabricInitEvent final : IBaseEvent
{
    std::uint32_t OwnerId = 0;

    IdentityFabricInitEvent() = default;
    explicit IdentityFabricInitEvent(std::uint32_t ownerId) : OwnerId(ownerId) {}

    static void Describe(Lib::Engine::TypeBuilder<IdentityFabricInitEvent>& type);
};

}
