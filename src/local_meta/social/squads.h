#pragma once

#include "local_meta/social/presence.h"
#include "net/meta/protocol/squad_records.h"

#include <set>

namespace App::LocalMeta
{

using enum Models::SquadRefusal;

// Squads of 2 or 3 places, and their topics. Membership is stored; who is ready belongs to the queue, and ends with
// it. Whatever changes a squad that waits takes it out of the queue. Who is offline is ready again once he is back.
class Squads final : public Lib::Engine::Receiver
{
public:
    static constexpr std::int32_t MostPlaces = 3;
    static constexpr double AwaySeconds = 120;

    struct Squad
    {
        Lib::Engine::Guid Id;
        std::int32_t Places;
        std::vector<Lib::Engine::Guid> Members; // the first to join first

        std::string Topic() const { return "squad:" + Id.ToString(); }
    };

    Squads(Services& services, Sockets& sockets, Presence& presence, Queue& queue, Battles& battles);

    std::optional<Squad> FindOf(Lib::Engine::Guid member);
    Models::SquadSessionModel View(const Squad& squad);

    // Who is alone in his squad can go on into another. To others he is in none.
    bool HasCompany(Lib::Engine::Guid member);

    // Refuses one who has company, or whose flags keep him out of any squad.
    void CheckCanJoin(const Account& account);
    Squad Create(Lib::Engine::Guid founder, std::int64_t places);
    // It widens a full one. The checks are the caller's.
    Squad Join(Squad squad, Lib::Engine::Guid member);

    void SetPlaces(Lib::Engine::Guid member, std::int64_t places);
    void SetReady(Lib::Engine::Guid member, bool isReady);
    void Leave(Lib::Engine::Guid member);

    // those who have been offline for long, outside a battle
    void RemoveAbsent();

private:
    Squad GetOf(Lib::Engine::Guid member);
    Mechanic::Friends::Model::SquadStatus StatusOf(Lib::Engine::Guid member);
    void Enter(const Squad& squad, Lib::Engine::Guid member);
    void QueueIfReady(const Squad& squad);
    void CancelWait(const Squad& squad);
    // They were ready for a battle with each other, not with a stranger. One that is being formed goes on.
    void ForgetReady(const Squad& squad);
    void EndWait(const Squad& squad);
    void TellUpdate(const Squad& squad);

    void OnOnlineChanged(Lib::Engine::Guid member, bool isOnline);
    void OnExpired(const Ticket& ticket);
    void OnDismissed(const Battles::Seat& seat);
    void OnStarted(const Battles::Seat& seat, const Models::MatchmakingStatusData& battle);
    void OnAccountChanged(const Account& before, const Account& after);

    Services& _services;
    Sockets& _sockets;
    Presence& _presence;
    Queue& _queue;
    Battles& _battles;
    std::set<Lib::Engine::Guid> _ready;
    std::map<Lib::Engine::Guid, double> _awaySince;
};

}
