#pragma once

#include "local_meta/social/friends.h"
#include "local_meta/social/squads.h"
#include "net/meta/protocol/private_message_events.h"

namespace App::LocalMeta
{

// The topic "squad:lobby" with its pushes, the way into a squad's own topic, and invitations, which live in memory.
class Lobby
{
public:
    static constexpr double InvitationSeconds = 60;

    Lobby(Services& services, Sockets& sockets, Presence& presence, Friends& friends, Squads& squads);

    void DropExpired();

private:
    struct Invitation
    {
        Lib::Engine::Guid Id, From, To;
        double Since;
    };

    void AddSquadPushes();
    void AddInvitationPushes();

    void CheckInvitation(Lib::Engine::Guid from, Lib::Engine::Guid to);
    Models::SquadInviteCreationResponseModel Invite(Lib::Engine::Guid from, Lib::Engine::Guid to);
    Models::SquadSessionModel Accept(std::vector<Invitation>::iterator invitation);
    // Another's is refused like an unknown one.
    std::vector<Invitation>::iterator GetNamed(const Sockets::Message& push);
    Api::Protocol::Message::WebSocket::SquadInviteEvent View(const Invitation& invitation);

    Services& _services;
    Sockets& _sockets;
    Presence& _presence;
    Friends& _friends;
    Squads& _squads;
    std::vector<Invitation> _invitations; // the oldest first
};

}
