#include "tests/support/headless/local_server.h"

#include "battle/foundation/components/life_components.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "net/battle/protocol/message_union.h"
#include "net/battle/transport/server.h"
#include "server/world/battle_world.h"

namespace Headless
{

using namespace Api::Protocol::Message;
using Lib::Net::Payload;
using Mechanic::Battle::Impl::Shared::Component::Stats::Health;

std::vector<SharedEvent> LocalServer::Inbox::Take()
{
    std::vector<SharedEvent> events;
    for (auto& bytes : Events)
        events.push_back(EVENTS.Read(bytes));
    Events.clear();
    return events;
}

LocalServer::LocalServer(const Mechanic::Battle::Impl::Server::BattleStaging* staging)
    : LocalServer(QueuedRequests::MakeClient())
{
    Manager().Staging = staging;
    _environment->InitializeAsync();
}

LocalServer::LocalServer(std::pair<std::shared_ptr<Api::IHttpClient>, QueuedRequests*> meta)
    : _requests(*meta.second),
      _environment(std::make_unique<App::Server::ServerEnvironment>(meta.first))
{
    const std::shared_ptr<IServerResource> lent(std::shared_ptr<void>(), static_cast<IServerResource*>(this));
    _unbind = Api::Server(lent).BindRouter(_environment->InitRouter());
}

LocalServer::~LocalServer()
{
    _environment->OnDestroy();
    _unbind();
}

void LocalServer::Call(const Guid& player, const SharedCall& call) { CallWithBytes(player, CALLS.Write(call.get())); }

void LocalServer::CallWithBytes(const Guid& player, const Payload& call)
{
    struct Reply final : Lib::Net::IConnectionWriter<bool>
    {
        void Send(const bool&, Lib::Engine::DeliveryMethod) override {}
    } unheard;

    if (!_inboxes.Contains(player))
        OnConnect.Raise(player, _inboxes.Add(player, std::make_shared<Inbox>()));
    OnRequest.Raise(player, call, unheard);
}

Player& LocalServer::Join(const Guid& player)
{
    auto send = [this, player](const SharedCall& call) { Call(player, call); };
    auto& joined = *_players.Add(player, std::make_unique<Player>(send, ++_joined));
    joined.AskForState();
    return joined;
}

void LocalServer::Forget(const Guid& player)
{
    Leave(player);
    _inboxes.Remove(player);
    OnDisconnect.Raise(player);
}

void LocalServer::StrikeDown(const Guid& player)
{
    auto& battle = *Manager().CurrentBattle();
    battle.Entities().Get<Health>(battle.GetPlayerSubject(player).Entity).Value = 0;
}

void LocalServer::RunPlayers()
{
    for (auto& [id, player] : _players)
    {
        for (auto& event : InboxOf(id).Take())
            player->Hear(*event);
        player->Play();
    }
}

void LocalServer::RunServer()
{
    Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
    for (auto count = IsMetaServerAway ? 0 : _requests.Waiting.size(); count > 0; --count)
    {
        if (OnMetaRequest)
            OnMetaRequest(*_requests.Waiting.front());
        _requests.AnswerFirst(Fleet.AnswerTo(*_requests.Waiting.front()));
    }
    _environment->OnUpdate();
}

void LocalServer::Tick()
{
    RunPlayers();
    RunServer();
}

void LocalServer::TickUntil(const std::function<bool()>& isReached, double seconds)
{
    for (double left = seconds; !isReached(); Tick())
    {
        if (Lib::Engine::IsQuitRequested())
            throw Lib::Engine::Error("The server has ended.");
        // files load in real time
        if (Manager().IsLoadingMap())
            Lib::Engine::WaitForPostedWork(0.001);
        else if ((left -= Lib::Engine::Clock::FixedStep()) < 0)
            throw Lib::Engine::Error(Lib::Engine::Format("The server has not got there in {0} seconds.", seconds));
    }
}

}
