#include "config/app_settings/app_settings.h"

#include "config/ab/ab_testing_context.h"
#include "config/app_settings/dev_meta_config.h"
#include "config/app_settings/install_guid_provider.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/game_mode_config.h"
#include "core/basis/command_line_parser.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/process.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <utility>

namespace App::Settings
{

using Lib::Basis::CommandLineParser;
using Lib::Engine::PlatformKind;
using Lib::Engine::Logging::DebugLogger;

namespace
{

constexpr const char* loopback = "127.0.0.1";

struct AbilityCooldown
{
    bool IsOverridden = false;
    float Seconds = 0;
} abilityCooldown;

bool HasSwitch(std::string_view key) { return CommandLineParser::HasArgument(key); }
std::optional<std::string> Option(std::string_view key) { return CommandLineParser::GetArgumentValue(key); }

std::optional<std::uint32_t> PortOption(std::string_view key)
{
    auto port = CommandLineParser::GetUIntArgumentValue(key);
    return port && *port <= std::numeric_limits<std::uint16_t>::max() ? port : std::nullopt;
}

std::uint32_t ToPort(std::int32_t stored)
{
    if (stored < 0)
        throw Lib::Engine::OverflowError("A stored port is negative.");
    return static_cast<std::uint32_t>(stored);
}

// the preference in a developer's run, the switch on a standalone machine, else no
bool IsSet(const DeveloperPreferences::Bool& preference, std::string_view standaloneSwitch = {})
{
    if (AppSettings::IsInEngineEditor())
        return preference;
    return !standaloneSwitch.empty() && AppSettings::IsStandaloneMachine() && HasSwitch(standaloneSwitch);
}

}

void AppSettings::StaticInit() { abilityCooldown = {EnableAllAbilitiesCooldownOverride, AllAbilitiesCooldownOverride}; }

void AppSettings::FillProcessServices()
{
    auto& services = Lib::Basis::ProcessServices::Instance();
    services.ShouldRunClient = &ShouldRunClient;
    services.ShouldRunOnlyServer = &ShouldRunOnlyServer;
    services.IsReleaseBuild = &IsReleaseBuild;
    services.IsInEngineEditor = &IsInEngineEditor;
    services.IsLogToFile = &IsLogToFile;
    services.GetSentryUri = &GetSentryUri;
    services.GetMetaServerCredentials = &GetMetaServerCredentials;
    services.GetBattleAutoStartAmount = &GetBattleAutoStartAmount;
    services.GetInstallGuid = &InstallGuidProvider::GetInstallGuid;
}

bool AppSettings::IsInEngineEditor() { return Lib::Engine::Platform() == PlatformKind::Developer; }
bool AppSettings::IsStandaloneMachine() { return Lib::Engine::Platform() == PlatformKind::Standalone; }
bool AppSettings::IsMobileDevice() { return Lib::Engine::Platform() == PlatformKind::Phone; }
bool AppSettings::IsAndroidPlatform(bool) { return IsMobileDevice(); }
bool AppSettings::IsIOSPlatform() { return false; }

bool AppSettings::ShouldRunServer()
{
    switch (Lib::Engine::Platform())
    {
    case PlatformKind::Developer:
        return RunServerInEditor;
    case PlatformKind::Standalone:
        return !IsForcedClient();
    case PlatformKind::Phone:
        return false;
    }
    return DebugLogger::LogErrorWithType(false, "Can't decide if I should run server");
}

bool AppSettings::ShouldRunClient()
{
    switch (Lib::Engine::Platform())
    {
    case PlatformKind::Developer:
        return RunClientInEditor;
    case PlatformKind::Standalone:
        return IsForcedClient();
    case PlatformKind::Phone:
        return true;
    }
    return DebugLogger::LogErrorWithType(false, "Can't decide if I should run client");
}

bool AppSettings::ShouldRunTutorialServer()
{
    return IsInEngineEditor() ? RunTutorialServerInEditor : IsMobileDevice();
}

bool AppSettings::IsForcedClient() { return Option("--mode") == "clientOnly"; }

bool AppSettings::ShouldEnableMeta() { return IsInEngineEditor() ? EnableMetaInEditor : !HasSwitch("-disableMeta"); }

bool AppSettings::ShouldEnableServerAuthorization()
{
    return IsInEngineEditor() ? EnableAuthorizationInEditor : !HasSwitch("-disableAuthorization");
}

std::string AppSettings::GetServerIp()
{
    auto ip = ShouldRunClientAndServer() ? std::nullopt : Option("--serverIp");
    return ip ? *ip : AnnouncedIp;
}

std::uint32_t AppSettings::GetServerPort()
{
    if (ShouldRunClientAndServer())
        return IsInEngineEditor() && !ShouldEnableMeta() ? 5555 : ToPort(AnnouncedPort);
    if (auto port = PortOption("--serverPort"); port && ShouldRunServer())
        return *port;
    return CustomServerPort ? *CustomServerPort : ToPort(AnnouncedPort);
}

std::uint32_t AppSettings::GetTutorialServerPort()
{
    return OtherTutorialServerPort.value_or(IsInEngineEditor() ? ToPort(TutorialServerPort) : 5556);
}

Lib::Basis::MetaServerCredentials AppSettings::GetMetaServerCredentials()
{
    if (auto own = DevMetaConfig::Load(); own && own->IsValid())
        return {own->DevMetaIP, own->DevMetaPort};
    return {ShouldEnableMeta() ? Option("--metaIp").value_or(BuildValues::MetaServer) : loopback,
            PortOption("--metaPort").value_or(3000)};
}

void AppSettings::SaveLastMetaServerIp(std::string address)
{
    RememberLastMetaServerIP.SetValue(true);
    LastMetaServerIP.SetValue(std::move(address));
}

void AppSettings::SaveLastMetaPort(std::int32_t port)
{
    RememberLastMetaPort.SetValue(true);
    LastMetaPort.SetValue(port);
}

std::string AppSettings::GetStatisticsServerUriOverride()
{
    auto uri = Option("--statisticsUri");
    return uri ? *uri : StatisticsServerUri;
}

std::optional<std::string> AppSettings::GetSentryUri()
{
    if (ShouldRunClientAndServer())
        return DebugLogger::LogErrorWithType(std::optional<std::string>(),
                                             "Sentry integration can't work with both server and client.");
    if (auto uri = Option("--sentryUri"))
        return uri;
    const std::string uri = ShouldRunClient()   ? BuildValues::ClientErrorReports
                            : ShouldRunServer() ? BuildValues::ServerErrorReports
                                                : "";
    return uri.empty() ? std::nullopt : std::optional(uri);
}

// From the environment, since every user of the machine can read command lines, and the settings store is a plain file.
std::optional<std::string> AppSettings::GetBattleServerAuthToken()
{
    if (!IsStandaloneMachine() && !IsInEngineEditor())
        throw Lib::Engine::InvalidOperationError("Meta API token is not available in this context.");
    if (auto token = IsStandaloneMachine() ? Option("--metaApiAuthToken") : std::nullopt)
        return token;
    auto* token = std::getenv("BATTLE_SERVER_AUTH_TOKEN");
    return token ? std::optional<std::string>(token) : std::nullopt;
}

std::optional<std::string> AppSettings::GetBattleServerRegion()
{
    return IsStandaloneMachine() ? Option("--serverRegion") : IsInEngineEditor() ? BattleServerRegion.Value() : "";
}

std::optional<std::string> AppSettings::TryGetCustomServerName() { return Option("--serverName"); }

std::optional<std::string> AppSettings::TryGetCustomInstallId()
{
    auto id = Option("--playerGuid");
    if (!id && IsInEngineEditor())
        id = InstallId;
    return id && !id->empty() ? id : std::nullopt;
}

std::uint32_t AppSettings::GetMaxBattlesLimit()
{
    return CommandLineParser::GetUIntArgumentValue("--maxBattles").value_or(0);
}

std::uint32_t AppSettings::GetBotsAmount(std::int32_t playerCount,
                                         const Mechanic::Battle::Impl::Shared::Configs::GameModeConfig& gameMode)
{
    const auto free = static_cast<std::uint32_t>(std::max(0, gameMode.MaxPlayers - playerCount));
    if (IsStandaloneMachine())
        return CommandLineParser::GetUIntArgumentValue("--botsAmount").value_or(free);
    if (IsInEngineEditor() && BotsAmount >= 0)
        return static_cast<std::uint32_t>(BotsAmount.Value());
    return free;
}

std::int32_t AppSettings::GetDummiesAmount() { return IsInEngineEditor() ? DummiesAmount : UseDebugWorld() ? 3 : 0; }

bool AppSettings::UseDebugWorld() { return IsSet(DebugWorld) || HasSwitch("-debugWorld"); }
bool AppSettings::IsAllStartPortalsEnabled() { return IsSet(AllStartPortals) || HasSwitch("-allStartPortals"); }

bool AppSettings::IsRandomArmorInventory() { return IsSet(RandomArmor, "-randomArmor"); }
bool AppSettings::ArePlayersTaggedAsBots() { return IsSet(PlayersTaggedAsBots, "-playersTaggedAsBots"); }
bool AppSettings::AreBotsRunningAroundPlayer() { return IsSet(BotsRunAround, "-botsRunAroundStressTest"); }
bool AppSettings::AreBotsRunningAroundPlayerAndCasting() { return IsSet(BotsRunAndCast, "-botsRunAndCastStressTest"); }
bool AppSettings::AreBotsDebuggingEnabled() { return IsSet(BotsDebugging, "-botsDebugActions"); }
bool AppSettings::IsDeathDisabled() { return IsSet(DisableDeath, "-disableDeath"); }
bool AppSettings::IsAnonymous() { return IsSet(Anonymous, "-anonymous"); }

bool AppSettings::ShouldInterpolateClientPredictions()
{
    if (IsInEngineEditor() || IsStandaloneMachine())
        return IsSet(InterpolateClientSidePrediction, "-clientSidePredictionInterpolation");
    using Mechanic::Battle::Impl::Shared::Configs::GameConfigProvider;
    return GameConfigProvider::Instance().GetGameConfig().GeneralConfig.MobileClientSidePredictionInterpolation;
}

bool AppSettings::IsPlayerGodModeEnabled() { return IsSet(EnablePlayerGodMode); }
bool AppSettings::IsPlayerGodSpeedEnabled() { return IsSet(EnablePlayerGodSpeed); }
bool AppSettings::IsDontSpawnAllMobsEnabled() { return IsSet(DontSpawnAllMobs); }
bool AppSettings::ShouldUseMobDroptablesOverride() { return IsSet(UseMobDroptablesOverride); }
bool AppSettings::EnableAdsInDevBuild() { return IsSet(AdsInEditor); }
bool AppSettings::IsLogToFile() { return IsSet(LogToFile); }
bool AppSettings::ShouldPlotlineClientSidePrediction() { return IsSet(PlotlineClientSidePrediction); }
std::int32_t AppSettings::GetBattleAutoStartAmount() { return IsInEngineEditor() ? BattleAutoStartAmount : 0; }
std::int32_t AppSettings::GetPauseOnLogSize() { return IsInEngineEditor() ? PauseOnLogSize : -1; }
bool AppSettings::IsBlueprintsOptimizationEnabled() { return BlueprintsOptimization; }

std::optional<float> AppSettings::TryGetAbilityCooldownOverride()
{
    return IsInEngineEditor() && abilityCooldown.IsOverridden ? std::optional(abilityCooldown.Seconds) : std::nullopt;
}

std::string_view AppSettings::GetBattleMapSceneName()
{
    if (UseTutorial())
        return SCENE_NAME_TUTORIAL_MAP;
    if (UseDebugWorld())
        return SCENE_NAME_BATTLE_MAP_DEBUG;
    auto& source = ShouldRunOnlyServer() ? BattleFlags : AccountFlags;
    auto* flags = source ? source() : nullptr;
    if (flags && flags->HasFlagOrPart(Client::Shared::ABTesting::ABFlags::SLOWER_GAMEPLAY))
        return SCENE_NAME_BATTLE_MAP_SLOWER_GAMEPLAY;
    return SCENE_NAME_BATTLE_MAP;
}

bool AppSettings::UseTutorial() { return IsSet(RunTutorialServerInEditor); }

}
