#include "local_meta/social/lobby.h"

#include "local_meta/refusal.h"
#include "net/meta/protocol/squad_replies.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Api::Protocol::Message::WebSocket;
using Lib::Engine::Guid;
using Lib::Engine::JsonValue;

static constexpr const char* Topic = "squad:lobby";

template <class Record>
static JsonValue Success(const Record& result)
{
    return JsonValue::Object{{"error", 0}, {"result", Api::Protocol::Message::JsonSerializers::WriteRecord(result)}};
}

static Guid IdIn(const Sockets::Message& push, std::string_view member)
{
    const auto id = Guid::TryParse(push.Text(member));
    return id ? *id : throw Refusal("An id is missing.", Sockets::Malformed);
}

static std::int64_t PlacesIn(const Sockets::Message& push)
{
    auto* places = push.Payload.Find("capacity");
    return places && places->AsInteger() ? *places->AsInteger() : 0;
}

Lobby::Lobby(Services& services, Sockets& sockets, Presence& presence, Friends& friends, Squads& squads)
    : _services(services),
      _sockets(sockets),
      _presence(presence),
      _friends(friends),
      _squads(squads)
{
    sockets.OnJoin(Topic, [&squads](auto& join) {
        return Success(SquadUuidEvent{squads.FindOf(join.From).transform([](auto&& squad) { return squad.Id; })});
    });
    sockets.OnJoin("squad:", [&squads](auto& join) {
        const auto squad = squads.FindOf(join.From);
        if (!squad || squad->Id.ToString() != join.Name)
            throw Refusal("He isn't in that squad.", InNoSquad);
        return Success(squads.View(*squad));
    });
    AddSquadPushes();
    AddInvitationPushes();
}

void Lobby::AddSquadPushes()
{
    _sockets.OnPush(Topic, "squad:create",
                    [this](auto& push) { return Success(_squads.View(_squads.Create(push.From, PlacesIn(push)))); });
    _sockets.OnPush(Topic, "squad:update_capacity", [this](auto& push) {
        _squads.SetPlaces(push.From, PlacesIn(push));
        return JsonValue();
    });
    _sockets.OnPush(Topic, "squad:update_player_status", [this](auto& push) {
        const auto status = push.Text("status");
        if (status != "ready" && status != "not_ready")
            throw Refusal("There is no such status.", Sockets::Malformed);
        _squads.SetReady(push.From, status == "ready");
        return JsonValue();
    });
    _sockets.OnPush(Topic, "squad:leave", [this](auto& push) {
        _squads.Leave(push.From);
        return JsonValue();
    });
}

void Lobby::AddInvitationPushes()
{
    _sockets.OnPush(Topic, "invite:create",
                    [this](auto& push) { return Success(Invite(push.From, IdIn(push, "account_uuid"))); });
    _sockets.OnPush(Topic, "invite:accept", [this](auto& push) { return Success(Accept(GetNamed(push))); });
    _sockets.OnPush(Topic, "invite:reject", [this](auto& push) {
        _invitations.erase(GetNamed(push));
        return JsonValue();
    });
    _sockets.OnPush(Topic, "invite:list", [this](auto& push) {
        std::vector<SquadInviteEvent> waiting;
        for (auto& invitation : _invitations)
            if (invitation.To == push.From)
                waiting.push_back(View(invitation));
        return Success(waiting);
    });
}

std::vector<Lobby::Invitation>::iterator Lobby::GetNamed(const Sockets::Message& push)
{
    const auto found = std::ranges::find(_invitations, IdIn(push, "invite_uuid"), &Invitation::Id);
    if (found == _invitations.end() || found->To != push.From)
        throw Refusal("There is no such invitation.", NoSuchInvitation);
    return found;
}

SquadInviteEvent Lobby::View(const Invitation& invitation)
{
    SquadInviteEvent event;
    event.InviteUuid = invitation.Id;
    event.Friend = _presence.View(invitation.From);
    return event;
}

// when it is made, and again when it is accepted
void Lobby::CheckInvitation(Guid from, Guid to)
{
    if (!_friends.AreFriends(from, to))
        throw Refusal("He is no friend.", IsNoFriend);

    const auto host = _services.Accounts.Find(from).value(), guest = _services.Accounts.Find(to).value();
    if (const auto squad = _squads.FindOf(from); !squad)
        _squads.CheckCanJoin(host);
    else if (std::ssize(squad->Members) >= Squads::MostPlaces)
        throw Refusal("The squad is full.", SquadIsFull);
    _squads.CheckCanJoin(guest);

    // one from a fixture has none before his first login
    if (!guest.Build.empty() && guest.Build != host.Build)
        throw Refusal("He plays another build.", HasAnotherBuild);
}

Models::SquadInviteCreationResponseModel Lobby::Invite(Guid from, Guid to)
{
    CheckInvitation(from, to);
    if (std::ranges::any_of(_invitations, [&](auto& open) { return open.From == from && open.To == to; }))
        throw Refusal("He is invited already.", InvitedAlready);

    _invitations.push_back({Guid::New(), from, to, Uptime()});
    _sockets.Tell(to, "invite:new", View(_invitations.back()));
    return {_squads.FindOf(from).transform([](auto&& squad) { return squad.Id; }), to};
}

Models::SquadSessionModel Lobby::Accept(std::vector<Invitation>::iterator invitation)
{
    const auto from = invitation->From, to = invitation->To;
    const auto existing = _squads.FindOf(from);
    if (existing && std::ranges::count(existing->Members, to)) // each had invited the other
    {
        _invitations.erase(invitation);
        return _squads.View(*existing);
    }
    CheckInvitation(from, to);
    _invitations.erase(invitation);

    auto view = _squads.View(_squads.Join(existing ? *existing : _squads.Create(from, 2), to));
    if (!existing)
    {
        PrivateSquadNewEvent event;
        event.SquadUuid = view.SquadUuid;
        event.SquadStatus = view.SquadStatus;
        event.Capacity = view.Capacity;
        event.Members = view.Members;
        _sockets.Tell(from, "squad:new", event);
    }
    return view;
}

void Lobby::DropExpired()
{
    while (!_invitations.empty() && Uptime() - _invitations.front().Since >= InvitationSeconds)
    {
        SquadInviteExpirationEvent event;
        event.InviteUuid = _invitations.front().Id;
        _sockets.Tell(_invitations.front().To, "invite:expired", event);
        _invitations.erase(_invitations.begin());
    }
}

}
