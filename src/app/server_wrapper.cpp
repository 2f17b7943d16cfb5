#include "app/server_wrapper.h"

#include "app/network_holder.h"
#include "battle/foundation/model/i_battle_params.h"
#include "config/app_settings/app_settings.h"
#include "engine/base/format.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "net/battle/transport/server_resource.h"
#include "server/managers/server_app.h"
#include "server/managers/server_environment.h"
#include "server/managers/tutorial_server_environment.h"

#include <arpa/inet.h>

namespace App
{

using namespace Lib::Engine;
using Mechanic::Battle::Impl::Server::ABattleManager;
using Settings::AppSettings;

ServerWrapper::ServerWrapper(Server::ServerApp& app, NetworkHolder& network,
                             std::shared_ptr<Server::ServerEnvironment> dedicated)
    : _environment(std::move(dedicated))
{
    // as when a line is missing in the fleet's settings, and clients take no name
    const auto address = AppSettings::GetServerIp();
    if (in_addr parsed; inet_pton(AF_INET, address.c_str(), &parsed) != 1 || parsed.s_addr == INADDR_ANY)
        throw ArgumentError(
            Format("--serverIp is \"{0}\", no machine's IPv4 address: nobody would get here.", address));
    if (AppSettings::GetMetaServerCredentials().Address.empty())
        throw ArgumentError("--metaIp is empty: no match would come.");

    _environment->InitializeAsync();
    _resource = network.Network().CreateServerResource(AppSettings::GetServerPort(), address);
    app.Run(_resource, _environment);

    // before the meta server hears of the battle, and its players come
    auto& manager = dynamic_cast<ABattleManager&>(_environment->GetBattleManager());
    manager.OnBattleCreated.Add([&manager, resource = _resource] {
        std::vector<Guid> humans;
        for (auto& [player, parameters] : manager.CurrentBattleParams()->Players)
            humans.push_back(player);
        // The meta server has told its players the battle's id. Developers' clients may come without.
        const bool doTheyKnowIt = AppSettings::ShouldEnableMeta() && AppSettings::ShouldEnableServerAuthorization();
        resource->Expect(humans, doTheyKnowIt ? manager.CurrentBattleParams()->Id : "");
    });
}

ServerWrapper::ServerWrapper(Server::ServerApp& app, NetworkHolder& network,
                             std::shared_ptr<Server::TutorialServerEnvironment> tutorial)
    : _environment(std::move(tutorial))
{
    _environment->InitializeAsync();
    try
    {
        _resource = network.Network().CreateServerResource(AppSettings::GetTutorialServerPort(), "127.0.0.1");
    }
    catch (const IoError&)
    {
        _resource = network.Network().CreateServerResource(0, "127.0.0.1");
        AppSettings::OtherTutorialServerPort = _resource->Port();
    }
    AppSettings::TutorialServerKey = Guid::New().ToString();
    app.Run(_resource, _environment);

    // before he comes: strangers could take all places
    auto& manager =
        dynamic_cast<Mechanic::Battle::Impl::Server::TutorialBattleManager&>(_environment->GetBattleManager());
    manager.OnPlayerKnown.Add(
        [resource = _resource](const Guid& player) { resource->Expect({player}, AppSettings::TutorialServerKey); });
}

void ServerWrapper::PrepareForCalls()
{
    if (AppSettings::ShouldRunClient())
        dynamic_cast<ABattleManager&>(_environment->GetBattleManager()).CreateBattleIfReady();
}

void ServerWrapper::Update() { _environment->OnUpdate(); }

void ServerWrapper::TearDown()
{
    if (auto resource = std::exchange(_resource, nullptr))
    {
        _environment->OnDestroy();
        resource->Dispose();
    }
}

void ServerWrapper::WaitForReports()
{
    constexpr double patience = 2, pause = 0.01;
    auto waiting = _environment->UnansweredReports();
    if (waiting == 0)
        return;

    // frames in which nothing happens but answers and the repeats of requests
    InstallLoop({{{PhaseKind::Update, {{StepKind::PostedWork, {}}, {StepKind::Fibers, {}}}}}});
    double now = Clock::RealNow();
    for (double lastTaken = now; waiting > 0 && now - lastTaken < patience;)
    {
        WaitForPostedWork(pause);
        const double before = std::exchange(now, Clock::RealNow());
        RunFrame(now - before);
        const auto left = _environment->UnansweredReports();
        if (std::exchange(waiting, left) != left)
            lastTaken = now;
    }
}

}
