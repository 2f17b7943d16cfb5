/*
 * Declares a squad with its members, the answer to an invitation, and the numbers of refusals. A
 * SquadSessionModel owns its members by value, so a copy of it is independent of the first.
 */
#pragma once

// Squads, as the channels tell of them.

#include "battle/foundation/model/character_profile.h"
#include "battle/foundation/model/equipment_data.h"
#include "engine/base/guid.h"
#include "engine/describe/forward.h"
#include "net/meta/protocol/player_status.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpResponse::Models
{

// why the server doesn't do what a player wishes
enum SquadRefusal : std::uint32_t
{
    // The enum is unscoped, so its values compare with a plain error number without a cast.
    SquadIsFull = 1000,
    NoSuchInvitation = 1001,
    InNoSquad = 1002,
    InAnotherSquad = 1003,
    HasAnotherBuild = 1004,
    InvitedAlready = 1005,
    // The numbers have gaps, at 1006 and 1008, so a switch over them needs a default.
    MoreMembersThanPlaces = 1007,
    HasBattleFlag = 1009,
    IsNoFriend = 1010,
};

struct SquadMemberSessionModel
{
    Lib::Engine::Guid Uuid;
    std::int32_t LeaguePoints = 0;
    // Empty when the member came without a profile, as Equipment may be too.
    std::optional<Mechanic::Profile::Model::CharacterProfile> MetaData;
    Mechanic::Friends::Model::SquadStatus StatusInSquad{};
    std::optional<EquipmentData> Equipment;
    std::string PublicCode;

    static void Describe(Lib::Engine::TypeBuilder<SquadMemberSessionModel>& type);
};

struct SquadSessionModel
{
    Lib::Engine::Guid SquadUuid;
    Mechanic::Friends::Model::SquadStatus SquadStatus{};
    std::int32_t Capacity = 0;
    std::vector<SquadMemberSessionModel> Members;

    static void Describe(Lib::Engine::TypeBuilder<SquadSessionModel>& type);
};

struct SquadInviteCreationResponseModel
{
    // May be missing, while ReceiverUuid is a plain Guid and has no state for "none".
    std::optional<Lib::Engine::Guid> SquadUuid;
    Lib::Engine::Guid ReceiverUuid;

    static void Describe(Lib::Engine::TypeBuilder<SquadInviteCreationResponseModel>& type);
};

}
