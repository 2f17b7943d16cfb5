#pragma once

#include "local_meta/battles/battles.h"
#include "local_meta/social/sockets.h"
#include "net/meta/protocol/friends_api.h"

namespace App::LocalMeta
{

// What everybody may know of everybody: whether he is online, in the queue, a battle or a squad. Also admits each to
// his own topic.
class Presence final : public Lib::Engine::Receiver
{
public:
    Presence(Services& services, Sockets& sockets, Queue& queue, Battles& battles);

    // none for one who is alone
    std::function<std::optional<Mechanic::Friends::Model::SquadStatus>(Lib::Engine::Guid)> StatusInSquad;

    Models::FriendData View(const Account& account);
    Models::FriendData View(Lib::Engine::Guid id) { return View(_services.Accounts.Find(id).value()); }

    void TellSquadChange(Lib::Engine::Guid id, bool isInSquad);

private:
    Mechanic::Friends::Model::PlayerStatus StatusOf(Lib::Engine::Guid id);
    void TellStatus(Lib::Engine::Guid id);
    void TellQueueChange(const Ticket& ticket);
    void TellOnlineChange(Lib::Engine::Guid id, bool isOnline);

    Services& _services;
    Sockets& _sockets;
    Battles& _battles;
};

}
