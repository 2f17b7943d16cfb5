/*
 * Declares the developers' switches as shared objects, each tying a key in the settings store to a
 * type and a default. The nested Preference template puts a common prefix before the key, and four
 * aliases name the value types in use. The members are static inline, so the whole program shares
 * one object of each although many files may include this header. They are built during static
 * initialisation, and readers elsewhere go through the same objects instead of spelling the keys
 * again.
 */
#pragma once

#include "config/app_settings/build_values.h"
#include "engine_support/prefs/player_preference.h"

#include <cstdint>
#include <string>

namespace App::Settings
{

// What developers set for their own runs, with the names in the settings store and the defaults. AppSettings decides
// where a value counts; most do only in a developer's run.
struct DeveloperPreferences
{
    // Adds nothing to PlayerPreference but the prefix, so that these keys can't collide with keys
    // of the same name kept by other code.
    template <class T>
    struct Preference : Lib::Engine::Prefs::PlayerPreference<T>
    {
        // The stored key is the prefix plus the name, so BotsAmount lies under
        // "AppSettings#BotsAmount". Changing the prefix or a name loses touch with the values that
        // developers have already stored.
        Preference(const char* name, T defaultValue)
            : Lib::Engine::Prefs::PlayerPreference<T>(std::string("AppSettings#") + name, std::move(defaultValue))
        {}
    };
    using Bool = Preference<bool>;
    using Int = Preference<std::int32_t>;
    using Float = Preference<float>;
    using Text = Preference<std::string>;

    // With nothing stored, the server, the client and the meta are on, while the tutorial server
    // and authorization are off.
    static inline const Bool RunServerInEditor{"RunServerInEditor", true};
    // The key differs from the member's name here and in several lines below. The string is what
    // finds the stored value, so keep it when renaming a member.
    static inline const Bool RunTutorialServerInEditor{"RunServerForTutorialInEditor", false};
    static inline const Bool RunClientInEditor{"RunClientInEditor", true};
    // Stored as "RunMetaInEditor".
    static inline const Bool EnableMetaInEditor{"RunMetaInEditor", true};
    static inline const Bool EnableAuthorizationInEditor{"EnableAuthorizationInEditor", false};
    static inline const Bool BotsRunAround{"BotsRunAround", false};
    static inline const Bool BotsRunAndCast{"BotsRunAndCast", false};
    // Stored as "BotsDebugActions".
    static inline const Bool BotsDebugging{"BotsDebugActions", false};
    static inline const Bool DisableDeath{"DisableDeath", false};
    static inline const Bool EnablePlayerGodMode{"EnablePlayerGodMode", false};
    static inline const Bool EnablePlayerGodSpeed{"EnablePlayerGodSpeed", false};
    // The default is the loopback address, which only programs on the same machine can reach.
    static inline const Text AnnouncedIp{"AnnouncedIp", "127.0.0.1"};
    // This number and the next repeat DEFAULT_PORT and DEFAULT_TUTORIAL_PORT of Servers. They are
    // written out here, so a change there has to be made here as well.
    static inline const Int AnnouncedPort{"AnnouncedPort", 5555};
    static inline const Int TutorialServerPort{"TutorialServerPort", 5556};
    // The default comes from the build. Reading it here is sound because BuildValues is
    // constant-initialised, whatever order the files are initialised in.
    static inline const Text MetaServerIP{"MetaServerIP", BuildValues::DeveloperMetaServer};
    static inline const Bool RememberLastMetaServerIP{"RememberLastMetaServerIP", false};
    // Starts from the same default as MetaServerIP but has its own key, so storing the last
    // address leaves the chosen one as it was.
    static inline const Text LastMetaServerIP{"LastMetaServerIP", BuildValues::DeveloperMetaServer};
    // The same number as Servers::DEV_META_PORT, again written out.
    static inline const Int MetaServerPort{"MetaServerPort", 3000};
    static inline const Bool RememberLastMetaPort{"RememberLastMetaPort", false};
    static inline const Int LastMetaPort{"LastMetaPort", 3000};
    static inline const Text StatisticsServerUri{"StatisticsServerUri", ""};
    static inline const Int BotsAmount{"BotsAmount", 3};
    static inline const Int DummiesAmount{"DummiesAmount", 2};
    static inline const Bool RandomArmor{"RandomArmor", true};
    static inline const Bool Anonymous{"Anonymous", false};
    static inline const Bool PlayersTaggedAsBots{"PlayersTaggedAsBots", false};
    static inline const Bool DebugWorld{"DebugWorld", false};
    // Stored as "EnableAdsInEditor".
    static inline const Bool AdsInEditor{"EnableAdsInEditor", false};
    static inline const Bool AllStartPortals{"AllStartPortals", false};
    // Stored as "BattleAutoStart", without the "Amount".
    static inline const Int BattleAutoStartAmount{"BattleAutoStart", 0};
    static inline const Bool LogToFile{"LogToFile", false};
    static inline const Int PauseOnLogSize{"PauseOnLogSize", -1};
    static inline const Bool PlotlineClientSidePrediction{"PlotlineClientSidePrediction", false};
    static inline const Bool InterpolateClientSidePrediction{"InterpolateClientSidePrediction", false};
    static inline const Bool BlueprintsOptimization{"BlueprintsOptimization", false};
    static inline const Text InstallId{"InstallId", ""};
    static inline const Text BattleServerRegion{"BattleServerRegion", ""};
    static inline const Bool SimulateLatency{"SimulateLatency", false};
    static inline const Bool SimulatePacketLoss{"SimulatePacketLoss", false};
    static inline const Text FakeMetaABFlags{"FakeMetaABFlags", ""};
    static inline const Bool MuteNotificationQueue{"MuteNotificationQueue", false};
    // These defaults are names in plain text. The compiler can't tell whether such content exists,
    // so renaming the content means changing them by hand.
    static inline const Text FakeMetaEquippedHead{"FakeMetaEquippedHead", "Equipment_NoHead"};
    static inline const Text FakeMetaEquippedBody{"FakeMetaEquippedBody", "Equipment_NoBody"};
    static inline const Text FakeMetaEquippedLegs{"FakeMetaEquippedLegs", "Equipment_NoLegs"};
    static inline const Text FakeMetaPlayerClass{"FakeMetaPlayerClass", "PlayerClass_Barbarian"};
    static inline const Int FakeMetaLeaguePoints{"FakeMetaLeaguePoints", 0};
    static inline const Int FakeMetaSquadCapacity{"FakeMetaSquadCapacity", 1};
    static inline const Bool GenerateScenesOnPlaymode{"GenerateScenesOnPlaymode", true};
    // The key says "Scene", not "Scenes"; correcting the spelling would orphan stored values.
    static inline const Bool GenerateScenesOnPlaymodeForce{"GenerateSceneOnPlaymodeForce", false};
    static inline const Bool UseOriginalScenes{"UseOriginalScenes", false};
    static inline const Bool PauseDeathZone{"PauseDeathZone", false};
    // The switch is kept apart from the number below, so it can be turned off without losing the
    // chosen cooldown.
    static inline const Bool EnableAllAbilitiesCooldownOverride{"EnableAllAbilitiesCooldownOverride", false};
    static inline const Float AllAbilitiesCooldownOverride{"AllAbilitiesCooldownOverride", 0.1f};
    static inline const Bool PauseAllMobs{"PauseAllMobs", false};
    static inline const Bool DontSpawnAllMobs{"DontSpawnAllMobs", false};
    // Again a switch apart from its value, which is the next member and is stored as
    // "MobDroptablesOverrideTableGuid".
    static inline const Bool UseMobDroptablesOverride{"UseMobDroptablesOverride", false};
    static inline const Text MobDroptablesOverride{"MobDroptablesOverrideTableGuid", ""};
    static inline const Bool MobDroptablesOverrideDropAllPossibleLoot{"MobDroptablesOverrideDropAllPossibleLoot",
                                                                      false};
    static inline const Bool EnableTestChatter{"EnableTestChatter", false};
    static inline const Bool MagicAntiCrashMode{"MagicAntiCrashMode", false};
};

}
