#pragma once

#include "config/app_settings/developer_preferences.h"
#include "core/basis/process_services.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace App::Client::Shared::ABTesting
{

class IABTestingFlagsProvider;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

class GameModeConfig;

}

namespace App::Settings
{

// Answers for this process which roles it plays, whom it talks to and what developers have switched on. The answers
// follow from the platform, the command line, the preferences and the build; nothing is remembered, so ask at any time.
//
// Options with a value begin with two dashes, switches with one. An option whose value is no number of its kind
// counts as absent.
struct AppSettings : DeveloperPreferences
{
    static constexpr std::string_view SCENE_NAME_BATTLE = "Battle";
    static constexpr std::string_view SCENE_NAME_META = "Meta";
    static constexpr std::string_view SCENE_NAME_LOOTBOX_OPEN = "LootOpen";
    static constexpr std::string_view SCENE_KEY_LOOTBOX_OPEN = "Scenes/LootOpen";
    static constexpr std::string_view SCENE_NAME_BATTLE_MAP = "BattleMap";
    static constexpr std::string_view SCENE_NAME_BATTLE_MAP_GENERATED = "BattleMap_Generated";
    static constexpr std::string_view SCENE_NAME_BATTLE_MAP_DEBUG = "DebugMap";
    static constexpr std::string_view SCENE_NAME_BATTLE_MAP_SLOWER_GAMEPLAY = "BattleMap_SlowerGameplay";
    static constexpr std::string_view SCENE_NAME_TUTORIAL_MAP = "TutorialMap";

    // Start-up hook: takes over the preferences that every cast asks for.
    static void StaticInit();

    // What the layers below ask of this one. To be called before anything else runs.
    static void FillProcessServices();

    static constexpr bool IsReleaseBuild() { return true; }
    static constexpr bool IsServerBuild() { return false; }
    static constexpr bool IsGameBuild() { return true; }

    static bool IsInEngineEditor();
    static bool IsStandaloneMachine();
    static bool IsMobileDevice();
    static bool IsAndroidPlatform(bool includeDeviceSimulator = true);
    static bool IsIOSPlatform();

    // A developer's run can play client and server at once, a phone client and tutorial server.
    static bool ShouldRunServer();
    static bool ShouldRunClient();
    static bool ShouldRunTutorialServer();
    static bool ShouldRunClientAndServer() { return ShouldRunClient() && ShouldRunServer(); }
    static bool ShouldRunOnlyClient() { return ShouldRunClient() && !ShouldRunServer(); }
    static bool ShouldRunOnlyServer() { return !ShouldRunClient() && ShouldRunServer(); }
    static bool IsForcedClient();
    static bool ShouldEnableMeta();
    static bool ShouldEnableServerAuthorization();

    // What the developers' connection window has chosen for this run.
    static inline std::string CustomServerIp;
    static inline std::optional<std::uint32_t> CustomServerPort;

    // Where the tutorial server listens, if its own port was taken.
    static inline std::optional<std::uint32_t> OtherTutorialServerPort;
    // What the client in its process proves itself with. No other program knows it.
    static inline std::string TutorialServerKey;

    // Where the battle server announces itself. A negative stored port is an OverflowError.
    static std::string GetServerIp();
    static std::uint32_t GetServerPort();
    static std::uint32_t GetTutorialServerPort();

    static Lib::Basis::MetaServerCredentials GetMetaServerCredentials();
    static void SaveLastMetaServerIp(std::string address);
    static void SaveLastMetaPort(std::int32_t port);

    // empty: the usual one
    static std::string GetStatisticsServerUriOverride();

    // None: no error reports. A process with both roles has none, which is logged.
    static std::optional<std::string> GetSentryUri();

    // The battle server's token for the meta server; never log it. On a phone an InvalidOperationError.
    static std::optional<std::string> GetBattleServerAuthToken();
    static std::optional<std::string> GetBattleServerRegion();
    static std::optional<std::string> TryGetCustomServerName();
    static std::optional<std::string> TryGetCustomInstallId();

    // 0: no limit
    static std::uint32_t GetMaxBattlesLimit();
    static std::uint32_t GetBotsAmount(std::int32_t playerCount,
                                       const Mechanic::Battle::Impl::Shared::Configs::GameModeConfig& gameMode);
    static std::int32_t GetDummiesAmount();

    static bool UseDebugWorld();
    static bool IsAllStartPortalsEnabled();
    static bool IsRandomArmorInventory();
    static bool ArePlayersTaggedAsBots();
    static bool AreBotsRunningAroundPlayer();
    static bool AreBotsRunningAroundPlayerAndCasting();
    static bool AreBotsDebuggingEnabled();
    static bool IsDeathDisabled();
    static bool IsAnonymous();
    static bool ShouldInterpolateClientPredictions();
    static bool IsPlayerGodModeEnabled();
    static bool IsPlayerGodSpeedEnabled();
    static bool IsDontSpawnAllMobsEnabled();
    static bool ShouldUseMobDroptablesOverride();
    static bool EnableAdsInDevBuild();
    static bool IsLogToFile();
    static bool ShouldPlotlineClientSidePrediction();
    static std::int32_t GetBattleAutoStartAmount();
    static std::int32_t GetPauseOnLogSize();
    static bool IsBlueprintsOptimizationEnabled();

    // in seconds; none: the abilities' own
    static std::optional<float> TryGetAbilityCooldownOverride();

    // The A/B flags of the current battle and of the account; none without one. On a server the battle's decide about
    // its map. Else a client in the same process loads it, and the account's do.
    using FlagSource = std::function<const Client::Shared::ABTesting::IABTestingFlagsProvider*()>;
    static inline FlagSource BattleFlags;
    static inline FlagSource AccountFlags;

    static std::string_view GetBattleMapSceneName();
    static std::string_view GetTutorialSceneName() { return SCENE_NAME_TUTORIAL_MAP; }
    static bool UseTutorial();
};

}
