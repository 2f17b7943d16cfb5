#include "local_meta/social/squads.h"

#include "local_meta/refusal.h"
#include "local_meta/rules/accounts.h"
#include "local_meta/rules/configs.h"
#include "net/meta/protocol/squad_events.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Api::Protocol::Message::WebSocket;
using Api::Protocol::Message::JsonSerializers::WriteRecord;
using Lib::Engine::Guid;
using Mechanic::Friends::Model::SquadStatus;

static void CheckPlaces(std::int64_t places)
{
    if (places < 2 || places > Squads::MostPlaces)
        throw Refusal("A squad has 2 or 3 places.", Sockets::Malformed);
}

Squads::Squads(Services& services, Sockets& sockets, Presence& presence, Queue& queue, Battles& battles)
    : _services(services),
      _sockets(sockets),
      _presence(presence),
      _queue(queue),
      _battles(battles)
{
    presence.StatusInSquad = [this](Guid id) { return HasCompany(id) ? std::optional(StatusOf(id)) : std::nullopt; };
    sockets.OnlineChanged.Add({this, &Squads::OnOnlineChanged});
    queue.Expired.Add({this, &Squads::OnExpired});
    battles.Dismissed.Add({this, &Squads::OnDismissed});
    battles.Started.Add({this, &Squads::OnStarted});
    services.Accounts.Changed.Add({this, &Squads::OnAccountChanged});
}

std::optional<Squads::Squad> Squads::FindOf(Guid member)
{
    std::optional<Squad> squad;
    for (auto& row :
         _services.Database.Run("SELECT squad, places, account FROM squad_members"
                                " WHERE squad = (SELECT squad FROM squad_members WHERE account = ?) ORDER BY rowid",
                                {member.ToString()}))
    {
        if (!squad)
            squad = {Guid::Parse(row.Text(0)), std::int32_t(row.Number(1)), {}};
        squad->Members.push_back(Guid::Parse(row.Text(2)));
    }
    return squad;
}

bool Squads::HasCompany(Guid member)
{
    const auto squad = FindOf(member);
    return squad && squad->Members.size() > 1;
}

Squads::Squad Squads::GetOf(Guid member)
{
    auto squad = FindOf(member);
    return squad ? *squad : throw Refusal("He is in no squad.", InNoSquad);
}

SquadStatus Squads::StatusOf(Guid member)
{
    if (!_ready.contains(member))
        return SquadStatus::NotReady;
    if (_battles.StateOf(member) == Battles::State::InQueue)
        return SquadStatus::InQueue;
    return _sockets.IsOnline(member) ? SquadStatus::Ready : SquadStatus::NotReady;
}

Models::SquadSessionModel Squads::View(const Squad& squad)
{
    Models::SquadSessionModel view{squad.Id, SquadStatus::InQueue, squad.Places, {}};
    for (auto id : squad.Members)
    {
        const auto account = _services.Accounts.Find(id).value();
        const auto card = ViewPlayer(account);
        view.Members.push_back(
            {id, card.LeaguePoints, card.MetaData, StatusOf(id), card.Equipment, account.PublicCode});
        if (view.Members.back().StatusInSquad != SquadStatus::InQueue)
            view.SquadStatus = SquadStatus::NotReady;
    }
    return view;
}

void Squads::TellUpdate(const Squad& squad)
{
    SquadUpdateEvent event;
    event.Squad = View(squad);
    _sockets.Send(squad.Topic(), "squad:update", event);
}

void Squads::CheckCanJoin(const Account& account)
{
    if (HasCompany(account.Uuid))
        throw Refusal("He is in a squad with others.", InAnotherSquad);
    if (!HardBattleFlagsOf(account).empty())
        throw Refusal("His battles are of another kind.", HasBattleFlag);
}

void Squads::Enter(const Squad& squad, Guid member)
{
    if (FindOf(member)) // alone
        Leave(member);
    _services.Database.Run("INSERT INTO squad_members VALUES (?, ?, ?)",
                           {member.ToString(), squad.Id.ToString(), squad.Places});
    _queue.Remove(member);
}

Squads::Squad Squads::Create(Guid founder, std::int64_t places)
{
    CheckPlaces(places);
    CheckCanJoin(_services.Accounts.Find(founder).value());
    const Squad squad{Guid::New(), std::int32_t(places), {founder}};
    Enter(squad, founder);
    return squad;
}

Squads::Squad Squads::Join(Squad squad, Guid member)
{
    CancelWait(squad); // who is only ready stays so: nothing begins before the new one is
    squad.Members.push_back(member);
    squad.Places = std::max(squad.Places, std::int32_t(squad.Members.size()));
    _services.Database.Run("UPDATE squad_members SET places = ? WHERE squad = ?", {squad.Places, squad.Id.ToString()});
    Enter(squad, member);
    for (auto id : squad.Members)
        _presence.TellSquadChange(id, true);
    TellUpdate(squad);
    return squad;
}

void Squads::SetPlaces(Guid member, std::int64_t places)
{
    auto squad = GetOf(member);
    CheckPlaces(places);
    if (places < std::ssize(squad.Members))
        throw Refusal("The squad has more members.", MoreMembersThanPlaces);
    if (std::exchange(squad.Places, std::int32_t(places)) == places)
        return;

    _services.Database.Run("UPDATE squad_members SET places = ? WHERE squad = ?", {places, squad.Id.ToString()});
    ForgetReady(squad);
    TellUpdate(squad);
}

void Squads::SetReady(Guid member, bool isReady)
{
    const auto squad = GetOf(member);
    if (isReady == _ready.contains(member))
        return;
    if (_battles.StateOf(member) != Battles::State::Ready && !_queue.Has(member))
        throw Refusal("He has a battle.", Sockets::Malformed);

    if (isReady)
    {
        _ready.insert(member);
        QueueIfReady(squad);
    }
    else
    {
        CancelWait(squad);
        _ready.erase(member);
    }
    TellUpdate(squad);
}

void Squads::Leave(Guid member)
{
    auto squad = GetOf(member);
    _services.Database.Run("DELETE FROM squad_members WHERE account = ?", {member.ToString()});
    _sockets.Dismiss(member, squad.Topic());
    ForgetReady(squad);
    _ready.erase(member);
    _awaySince.erase(member);
    _presence.TellSquadChange(member, false);

    std::erase(squad.Members, member);
    if (squad.Members.empty())
        return;
    if (squad.Members.size() == 1)
        _presence.TellSquadChange(squad.Members.front(), false);
    TellUpdate(squad);
}

void Squads::QueueIfReady(const Squad& squad)
{
    if (!std::ranges::all_of(squad.Members, [&](Guid id) { return StatusOf(id) == SquadStatus::Ready; }))
        return;
    auto ticket = Ticket::For(_services.Accounts.Find(squad.Members.front()).value(), squad.Places);
    ticket.Players = squad.Members;
    ticket.Squad = squad.Id;
    _queue.Add(std::move(ticket));
}

void Squads::CancelWait(const Squad& squad)
{
    if (_queue.Remove(squad.Members.front()))
        EndWait(squad);
}

void Squads::ForgetReady(const Squad& squad)
{
    CancelWait(squad);
    for (auto id : squad.Members)
        if (_battles.StateOf(id) == Battles::State::Ready)
            _ready.erase(id);
}

void Squads::EndWait(const Squad& squad)
{
    for (auto id : squad.Members)
        _ready.erase(id);
    _sockets.Send(squad.Topic(), "matchmaking:exit", MatchmakingExitEvent());
}

// Nobody begins to wait for a battle while a friend is cut off. Once they wait, he finds the way there by himself.
void Squads::OnOnlineChanged(Guid member, bool)
{
    if (!_ready.contains(member) || _battles.StateOf(member) != Battles::State::Ready)
        return;
    const auto squad = GetOf(member);
    QueueIfReady(squad);
    TellUpdate(squad);
}

void Squads::OnExpired(const Ticket& ticket) { OnDismissed({ticket.Players.front(), ticket.Squad}); }

void Squads::OnDismissed(const Battles::Seat& seat)
{
    // the first of its members speaks for all
    if (const auto squad = FindOf(seat.Player); squad && squad->Id == seat.Squad && _ready.contains(seat.Player))
    {
        EndWait(*squad);
        TellUpdate(*squad);
    }
}

void Squads::OnStarted(const Battles::Seat& seat, const Models::MatchmakingStatusData& battle)
{
    const auto squad = FindOf(seat.Player);
    if (!squad || squad->Id != seat.Squad)
        return;

    // not to the whole topic: somebody may have joined since the battle was formed
    BattleStartEvent event;
    event.Address = battle.Address;
    event.BattleUuid = Guid::Parse(battle.Uuid);
    event.SquadUuid = squad->Id;
    event.SquadCapacity = battle.SquadCapacity;
    _sockets.Send(squad->Topic(), "battle:start", event, seat.Player);

    if (std::erase_if(_ready, [&](Guid id) { return std::ranges::count(squad->Members, id) > 0; }) > 0)
        TellUpdate(*squad);
}

void Squads::OnAccountChanged(const Account& before, const Account& after)
{
    const auto squad = FindOf(after.Uuid);
    if (!squad)
        return;
    const auto card = ViewPlayer(after);
    if (WriteRecord(card) == WriteRecord(ViewPlayer(before)))
        return;

    SquadPlayerUpdateEvent event;
    event.Uuid = after.Uuid;
    event.Equipment = card.Equipment;
    event.Metadata = card.MetaData;
    event.LeaguePoints = card.LeaguePoints;
    event.LeagueMaxPoints = card.LeagueMaxPoints;
    _sockets.Send(squad->Topic(), "squad:player_update", event);
}

void Squads::RemoveAbsent()
{
    for (auto& row : _services.Database.Run("SELECT account FROM squad_members"))
    {
        const auto id = Guid::Parse(row.Text(0));
        if (_sockets.IsOnline(id) || _battles.StateOf(id) == Battles::State::InBattle)
            _awaySince.erase(id);
        else if (Uptime() - _awaySince.try_emplace(id, Uptime()).first->second >= AwaySeconds)
            Leave(id);
    }
}

}
