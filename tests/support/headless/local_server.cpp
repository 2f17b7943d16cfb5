/*
 * Runs a server environment and its players in step, in one thread of control. Join adds a player
 * whose calls go through the line; each Tick first lets the players hear and act, then runs a
 * frame, answers the meta requests and updates the environment.
 */
#include "tests/support/headless/local_server.h"

#include "battle/foundation/components/life_components.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "server/world/battle_world.h"

namespace Headless
{

using namespace Api::Protocol::Message;
using Mechanic::Battle::Impl::Shared::Component::Stats::Health;

LocalServer::LocalServer(const Mechanic::Battle::Impl::Server::BattleStaging* staging)
    : LocalServer(QueuedRequests::MakeClient())
{
    // The staging is set before initialization starts; the delegated constructor has already built
    // the environment and bound its router.
    Manager().Staging = staging;
    _environment->InitializeAsync();
}

LocalServer::LocalServer(std::pair<std::shared_ptr<Api::IHttpClient>, QueuedRequests*> meta)
    : _requests(*meta.second),
      _environment(std::make_unique<App::Server::ServerEnvironment>(meta.first))
{
    Bind(_environment->InitRouter());
}

LocalServer::~LocalServer()
{
    // Both steps belong here, while the environment and the line still exist.
    _environment->OnDestroy();
    Unbind();
}

Player& LocalServer::Join(const Guid& player)
{
    auto send = [this, player](const SharedCall& call) { Call(player, call); };
    // The seed is the order of joining, 1 for the first, so the same order gives the same players.
    auto& joined = *_players.Add(player, std::make_unique<Player>(send, ++_joined));
    // This first call also opens his inbox, which RunPlayers takes for granted.
    joined.AskForState();
    return joined;
}

void LocalServer::Forget(const Guid& player)
{
    // He leaves before his inbox goes, or RunPlayers would look for an inbox that is no longer
    // there.
    Leave(player);
    Disconnect(player);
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
    // The count is taken once, so requests that arise while others are answered wait for the next
    // tick.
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
    // The condition is tested before the first tick. Time spent loading a map isn't charged to the
    // limit, though ticks go on meanwhile.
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
