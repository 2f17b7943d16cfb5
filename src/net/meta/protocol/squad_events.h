/*
 * Declares the events as records that share the base IPrivateSquadEvent. They range from a whole
 * squad, through one member's data, to the start of a battle and an exit without any data.
 */
#pragma once

// What the topic "squad:" and its id tells the members of a squad.

#include "net/meta/protocol/squad_records.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Api::Protocol::Message::WebSocket
{

// The virtual destructor lets an event be deleted through this base, and lets dynamic_cast find
// its class.
struct IPrivateSquadEvent
{
    virtual ~IPrivateSquadEvent() = default;
};

struct SquadUpdateEvent final : IPrivateSquadEvent
{
    HttpResponse::Models::SquadSessionModel Squad;

    static void Describe(Lib::Engine::TypeBuilder<SquadUpdateEvent>& type);
};

struct SquadPlayerUpdateEvent final : IPrivateSquadEvent
{
    Lib::Engine::Guid Uuid;
    // Empty when there is none. The points below have no such state: their 0 may be real or just
    // the default.
    std::optional<HttpResponse::Models::EquipmentData> Equipment;
    std::optional<Mechanic::Profile::Model::CharacterProfile> Metadata;
    std::int32_t LeaguePoints = 0;
    std::int32_t LeagueMaxPoints = 0;

    static void Describe(Lib::Engine::TypeBuilder<SquadPlayerUpdateEvent>& type);
};

struct BattleStartEvent final : IPrivateSquadEvent
{
    std::string Address; // of the battle server: "address:port"
    Lib::Engine::Guid BattleUuid;
    Lib::Engine::Guid SquadUuid;
    std::int32_t SquadCapacity = 0;

    static void Describe(Lib::Engine::TypeBuilder<BattleStartEvent>& type);
};

struct MatchmakingExitEvent final : IPrivateSquadEvent
{
    static void Describe(Lib::Engine::TypeBuilder<MatchmakingExitEvent>& type);
};

}
