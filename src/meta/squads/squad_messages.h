#pragma once

#include "engine/base/guid.h"
#include "net/meta/protocol/player_status.h"

#include <cstdint>

// What the screens of squads ask for.
namespace Mechanic::Squads::Impl::Messages
{

// Makes a squad or changes its size; 1 leaves it.
struct ChooseSquadModeCommand
{
    std::int32_t NewCapacity = 0;
};

struct CreateSquadInviteCommand
{
    Lib::Engine::Guid AccountUuid;
};

struct AcceptSquadInviteCommand
{
    Lib::Engine::Guid InviteUuid;
};

struct RejectSquadInviteCommand
{
    Lib::Engine::Guid InviteUuid;
};

// Each waiting invitation comes as a new one.
struct RequestSquadInviteListCommand
{};

struct LeaveSquadCommand
{};

struct UpdateSquadPlayerStatusCommand
{
    Friends::Model::SquadStatus PlayerStatus{};
};

}
