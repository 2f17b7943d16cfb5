#include "local_meta/social/presence.h"

#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/leagues.h"
#include "net/meta/protocol/presence_events.h"

namespace App::LocalMeta
{

using namespace Api::Protocol::Message::WebSocket;
using Lib::Engine::Guid;
using Lib::Engine::JsonValue;
using Mechanic::Friends::Model::PlayerStatus;
using Mechanic::Friends::Model::SquadStatus;

static constexpr const char* Room = "presence:room";

Presence::Presence(Services& services, Sockets& sockets, Queue& queue, Battles& battles)
    : _services(services),
      _sockets(sockets),
      _battles(battles)
{
    sockets.OnJoin(Room, [&sockets](auto& join) {
        PresenceEvent state;
        state.UserIds = sockets.OnlineAccounts();
        sockets.Send(Room, "presence_state", state, join.From);
        return JsonValue();
    });
    sockets.OnJoin("user:", [](auto& join) {
        return join.Name == join.From.ToString() ? JsonValue() : throw Refusal("There is no such topic.");
    });

    sockets.OnlineChanged.Add({this, &Presence::TellOnlineChange});
    queue.Changed.Add({this, &Presence::TellQueueChange});
    queue.ListOnline = [&sockets] { return sockets.OnlineAccounts(); };
    battles.StateChanged.Add({this, &Presence::TellStatus});
}

// A client in a battle may have no socket.
PlayerStatus Presence::StatusOf(Guid id)
{
    const auto state = _battles.StateOf(id);
    if (state != Battles::State::Ready)
        return state == Battles::State::InBattle ? PlayerStatus::InBattle : PlayerStatus::InQueue;
    return _sockets.IsOnline(id) ? PlayerStatus::Online : PlayerStatus::Offline;
}

Models::FriendData Presence::View(const Account& account)
{
    const auto status = StatusOf(account.Uuid);
    const auto inSquad = StatusInSquad(account.Uuid);
    const auto worn = ViewEquipment(account).Class;
    return {.LastOnlineAt =
                TimeText(status == PlayerStatus::Offline ? std::max(account.LastLoginAt, account.CreatedAt) : Now()),
            .LeaguePoints = LadderOf(account, OverallLadder).Points,
            .MetaData = account.Profile,
            .Status = status,
            .InSquad = inSquad.has_value(),
            .StatusInSquad = inSquad.value_or(SquadStatus::NotReady),
            .Uuid = account.Uuid,
            .ConfigMetaId = worn ? worn->ConfigMetaId : "",
            .PublicCode = account.PublicCode};
}

void Presence::TellStatus(Guid id)
{
    MatchmakingStatusUpdateEvent event;
    event.UserId = id;
    event.Status = StatusOf(id);
    // clients never take somebody from a battle straight to offline
    if (event.Status == PlayerStatus::Online || event.Status == PlayerStatus::Offline)
        event.Status = PlayerStatus::Ready;
    _sockets.Send(Room, "matchmaking:status_update", event);
    if (event.Status == PlayerStatus::Ready && !_sockets.IsOnline(id))
        TellOnlineChange(id, false);
}

void Presence::TellQueueChange(const Ticket& ticket)
{
    for (auto id : ticket.Players)
        TellStatus(id);
}

void Presence::TellOnlineChange(Guid id, bool isOnline)
{
    PresenceDiffEvent event;
    (isOnline ? event.Joins : event.Leaves).UserIds = {id};
    _sockets.Send(Room, "presence_diff", event);
}

void Presence::TellSquadChange(Guid id, bool isInSquad)
{
    ParticipationStatusUpdateEvent event;
    event.UserId = id;
    event.IsInSquad = isInSquad;
    _sockets.Send(Room, "squad:participation_status", event);
}

}
