#pragma once

#include "meta/names.h"
#include "net/meta/protocol/friends_api.h"

namespace App::Client::Meta::States
{

// What happens to the player's squad. Streams carry it as a std::shared_ptr<const SquadEvent>.
struct SquadEvent
{
    struct Invite;
    struct Matchmaking;
    struct Warning;

    virtual ~SquadEvent() = default;
};

struct SquadEvent::Invite : SquadEvent
{
    struct New;
    struct Expired;
};

struct SquadEvent::Invite::New final : Invite
{
    Lib::Engine::Guid InviteUuid;
    Mechanic::Meta::Models::FriendData Friend; // who invites

    New(Lib::Engine::Guid inviteUuid, Mechanic::Meta::Models::FriendData inviter)
        : InviteUuid(inviteUuid),
          Friend(std::move(inviter))
    {}
};

struct SquadEvent::Invite::Expired final : Invite
{
    Lib::Engine::Guid InviteUuid;

    explicit Expired(Lib::Engine::Guid inviteUuid) : InviteUuid(inviteUuid) {}
};

struct SquadEvent::Matchmaking : SquadEvent
{
    struct Finished;
};

struct SquadEvent::Matchmaking::Finished final : Matchmaking
{
    std::string Address; // of the battle server
    Lib::Engine::Guid BattleUuid;
    Lib::Engine::Guid SquadUuid;
    std::int32_t SquadCapacity;

    Finished(std::string address, Lib::Engine::Guid battleUuid, Lib::Engine::Guid squadUuid, std::int32_t squadCapacity)
        : Address(std::move(address)),
          BattleUuid(battleUuid),
          SquadUuid(squadUuid),
          SquadCapacity(squadCapacity)
    {}
};

struct SquadEvent::Warning : SquadEvent
{
    struct MatchmakingCancelled;
    struct UserQuit;
};

struct SquadEvent::Warning::MatchmakingCancelled final : Warning
{};

struct SquadEvent::Warning::UserQuit final : Warning
{
    std::string AccountName;

    explicit UserQuit(std::string accountName) : AccountName(std::move(accountName)) {}
};

struct SquadError
{
    std::int32_t ErrorCode = 0;
};

}
