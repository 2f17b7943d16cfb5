/*
 * Builds the battle manager from the settings and prepares the process to run without a screen.
 * The constructor makes the client for the meta server and names this server. InitializeAsync then
 * sets the frame rate, trims the frame loop and starts loading the map, but does nothing when a
 * client shares the process.
 */
#include "server/managers/server_environment.h"

#include "config/app_settings/app_settings.h"
#include "engine/base/settings_store.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "net/meta/login/static_token_provider.h"
#include "net/meta/offline/meta_client_factory.h"
#include "server/presence/battle_presence.h"

#include <algorithm>

namespace App::Server
{

using namespace Lib::Engine;
using Settings::AppSettings;

static constexpr int FramesPerSecond = 30;

// A stored GUID that parses is used again, so the default server name survives restarts. Otherwise
// a new one is made and stored.
static Guid ServerGuid()
{
    auto& store = SettingsStore::Instance();
    if (auto stored = Guid::TryParse(store.Get(ServerEnvironment::GUID_KEY, std::string())))
        return *stored;

    // at once, because a server is more often killed than ended
    auto made = Guid::New();
    store.Set(ServerEnvironment::GUID_KEY, made.ToString());
    store.Flush();
    return made;
}

static std::shared_ptr<Api::IHttpClient> MakeMetaClient()
{
    auto [address, port] = AppSettings::GetMetaServerCredentials();
    return Api::Protocol::Http::MetaClientFactory().CreateMetaClient(
        address, port, std::make_shared<Lib::Net::Http::StaticTokenProvider>(AppSettings::GetBattleServerAuthToken()));
}

// Takes out what only screens, speakers and mice need.
static void TrimFrameLoop()
{
    using enum StepKind;
    constexpr StepKind unneeded[] = {
        InvisibleRenderers, ClearIntermediateRenderers, PointerEvents, ParticlesBegin, Renderers, ParticlesEnd, Audio};

    // Works on a copy, and nothing changes until InstallLoop. Steps already gone are simply not
    // found, so it can be repeated.
    auto loop = CurrentLoop();
    for (auto& phase : loop.Phases)
        std::erase_if(phase.Steps, [&](const LoopStep& step) { return std::ranges::count(unneeded, step.Kind) > 0; });
    InstallLoop(std::move(loop));
}

ServerEnvironment::ServerEnvironment() : ServerEnvironment(MakeMetaClient()) {}

// The argument of value_or is evaluated in any case, so a GUID is read or made even when a custom
// name is set.
ServerEnvironment::ServerEnvironment(std::shared_ptr<Api::IHttpClient> metaClient)
    : _battleManager({.MetaClient = std::move(metaClient),
                      .ServerRegion = AppSettings::GetBattleServerRegion(),
                      .ServerName = AppSettings::TryGetCustomServerName().value_or("sv_" + ServerGuid().ToString())},
                     AppSettings::ShouldEnableServerAuthorization())
{}

void ServerEnvironment::InitializeAsync()
{
    // a client in the same process needs its frames, and loads the map
    if (!AppSettings::ShouldRunOnlyServer())
        return;

    SetTargetFrameRate(FramesPerSecond);
    if (!AppSettings::IsInEngineEditor())
    {
        TrimFrameLoop();
        // Runs again at each new battle, so steps that have come back since are taken out too.
        _battleManager.OnBattleCreated.Add(&TrimFrameLoop);
    }
    _battleManager.LoadBattleSceneOnServer();
}

}
