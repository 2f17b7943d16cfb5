/*
 * Checks what the application settings make of platform, command line and stored values, and how
 * endpoints and the player's start class are read. Most tests are tables: Run sets platform and
 * arguments for the whole process, and the getters are then asked for the result. Because that
 * state is global, the fixture puts it back when a test ends, and tests that change static
 * settings or flag sources reset those themselves.
 */
#include "config/app_settings/app_settings.h"

#include "config/ab/ab_testing_context.h"
#include "config/abilities/ability_config.h"
#include "config/app_settings/ip_endpoint.h"
#include "config/app_settings/player_settings.h"
#include "config/scenarios/game_mode_config.h"
#include "engine/base/error.h"
#include "engine/base/process.h"
#include "tests/engine_support/prefs/stored_settings.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

namespace App::Settings
{

namespace
{

class AppSettingsTest : public testing::Test
{
protected:
    ~AppSettingsTest() override { Run(PlatformKind::Standalone, {}); }

    static void Run(PlatformKind platform, std::vector<const char*> arguments)
    {
        SetPlatform(platform);
        // The first argument of a process is its own name, so the options have to start at the
        // second.
        arguments.insert(arguments.begin(), "game");
        SetArguments(static_cast<int>(arguments.size()), const_cast<char**>(arguments.data()));
    }

    StoredSettings _store;
    RecordedLog _log;
};

constexpr auto Developer = PlatformKind::Developer;
constexpr auto Standalone = PlatformKind::Standalone;
constexpr auto Phone = PlatformKind::Phone;

}

TEST_F(AppSettingsTest, RolesFollowFromPlatformAndOptions)
{
    // The value of the mode is compared with its case: "ClientOnly" is not known and leaves a
    // server. The developer's row passes the same options as others but gets both roles and the
    // meta server, so they have no effect there.
    struct
    {
        PlatformKind Platform;
        std::vector<const char*> Arguments;
        bool Server, Client, Tutorial, Meta, Authorization;
    } cases[] = {
        {Standalone, {}, true, false, false, true, true},
        {Standalone, {"--mode", "clientOnly"}, false, true, false, true, true},
        {Standalone, {"--mode", "ClientOnly", "-disableMeta"}, true, false, false, false, true},
        {Standalone, {"-disableAuthorization"}, true, false, false, true, false},
        {Phone, {}, false, true, true, true, true},
        {Developer, {"-disableMeta", "--mode", "clientOnly"}, true, true, false, true, false},
    };
    for (auto& c : cases)
    {
        Run(c.Platform, c.Arguments);
        EXPECT_EQ(AppSettings::ShouldRunServer(), c.Server);
        EXPECT_EQ(AppSettings::ShouldRunClient(), c.Client);
        EXPECT_EQ(AppSettings::ShouldRunTutorialServer(), c.Tutorial);
        EXPECT_EQ(AppSettings::ShouldEnableMeta(), c.Meta);
        EXPECT_EQ(AppSettings::ShouldEnableServerAuthorization(), c.Authorization);
    }
    EXPECT_TRUE(_log.Lines().empty());
}

TEST_F(AppSettingsTest, AddressesFollowFromPlatformAndOptions)
{
    // A port outside 0 to 65535 is dropped for the fallback, so -1 gives 6000 and 65536 gives
    // 3000. The word after an option is its value whatever it looks like, which is how "--metaIp"
    // becomes an address. With the meta server disabled its given address is not used. Phone and
    // Developer ignore the server options.
    struct
    {
        PlatformKind Platform;
        std::vector<const char*> Arguments;
        std::string Ip;
        std::uint32_t Port, TutorialPort;
        std::string MetaIp;
        std::uint32_t MetaPort;
    } cases[] = {
        {Standalone, {}, "10.0.0.1", 6000, 5556, "127.0.0.1", 3000},
        {Standalone, {"--serverIp", "10.0.0.2", "--serverPort", "7000"}, "10.0.0.2", 7000, 5556, "127.0.0.1", 3000},
        {Standalone, {"--serverPort", "-1", "--metaPort", "65536"}, "10.0.0.1", 6000, 5556, "127.0.0.1", 3000},
        {Standalone, {"--metaIp", "--metaIp", "x", "--metaPort", "80"}, "10.0.0.1", 6000, 5556, "--metaIp", 80},
        {Standalone, {"--metaIp", "10.0.0.3", "-disableMeta"}, "10.0.0.1", 6000, 5556, "127.0.0.1", 3000},
        {Phone, {"--serverPort", "7000"}, "10.0.0.1", 6000, 5556, "127.0.0.1", 3000},
        {Developer, {"--serverIp", "10.0.0.2", "--serverPort", "7000"}, "10.0.0.1", 6000, 5557, "127.0.0.1", 3000},
    };
    AppSettings::AnnouncedIp.SetValue("10.0.0.1");
    AppSettings::AnnouncedPort.SetValue(6000);
    // This stored port counts for a developer, who gets 5557, while the other platforms stay at
    // 5556.
    AppSettings::TutorialServerPort.SetValue(5557);
    for (auto& c : cases)
    {
        Run(c.Platform, c.Arguments);
        EXPECT_EQ(AppSettings::GetServerIp(), c.Ip);
        EXPECT_EQ(AppSettings::GetServerPort(), c.Port);
        EXPECT_EQ(AppSettings::GetTutorialServerPort(), c.TutorialPort);
        auto [metaIp, metaPort] = AppSettings::GetMetaServerCredentials();
        EXPECT_EQ(metaIp, c.MetaIp);
        EXPECT_EQ(metaPort, c.MetaPort);
    }
    // From here on the platform is still Developer, left by the last case; the checks below depend
    // on it.
    AppSettings::EnableMetaInEditor.SetValue(false);
    EXPECT_EQ(AppSettings::GetServerPort(), 5555u); // a developer's battle without meta server
    // A negative number has no place in an unsigned port, so it throws and does not wrap round.
    AppSettings::TutorialServerPort.SetValue(-1);
    EXPECT_THROW(AppSettings::GetTutorialServerPort(), OverflowError);
}

TEST_F(AppSettingsTest, BotsFillTheMatch)
{
    Mechanic::Battle::Impl::Shared::Configs::GameModeConfig mode;
    mode.MaxPlayers = 10;
    // Without a usable number the bots fill the match up to MaxPlayers: 10 - 4 = 6, and with 11
    // players 0, not a negative count. The option counts on Standalone, the stored preference for
    // a developer, where -1 means to fill up. "few" is no number and is treated as if it were not
    // given.
    struct
    {
        PlatformKind Platform;
        std::vector<const char*> Arguments;
        int Preferred, Players;
        std::uint32_t Bots;
    } cases[] = {
        {Phone, {"--botsAmount", "2"}, 3, 4, 6},
        {Phone, {}, 3, 11, 0},
        {Standalone, {"--botsAmount", "2"}, 3, 4, 2},
        {Standalone, {"--botsAmount", "few"}, 3, 4, 6},
        {Developer, {}, 3, 4, 3},
        {Developer, {}, -1, 4, 6},
    };
    for (auto& c : cases)
    {
        Run(c.Platform, c.Arguments);
        AppSettings::BotsAmount.SetValue(c.Preferred);
        EXPECT_EQ(AppSettings::GetBotsAmount(c.Players, mode), c.Bots);
    }
}

TEST_F(AppSettingsTest, ADeveloperMayShortenAllCooldowns)
{
    const Mechanic::Battle::Impl::Shared::Configs::AbilityConfig ability;
    AppSettings::EnableAllAbilitiesCooldownOverride.SetValue(true);
    // StaticInit must follow each change of the setting. It runs once for both platforms, so
    // whether the override holds has to be decided when the cooldown is read.
    AppSettings::StaticInit();
    for (auto [platform, seconds] : {std::pair(Developer, 0.1f), {Standalone, 4.f}})
    {
        Run(platform, {});
        EXPECT_EQ(ability.CooldownDuration(), seconds);
    }
    AppSettings::EnableAllAbilitiesCooldownOverride.SetValue(false);
    // Called again so that the override does not reach into later tests.
    AppSettings::StaticInit();
}

TEST_F(AppSettingsTest, TheFlagsOfTheBattleChooseItsMapOnAServerThoseOfTheAccountElsewhere)
{
    Client::Shared::ABTesting::ABTestingContext flags({"SlowerGameplay_target2"});
    // The source that must not matter is set first, and the map stays the plain one. Then the
    // right one is added, and "SlowerGameplay_target2" selects the map by the part before the
    // underscore.
    for (auto [platform, own, other] : {std::tuple(Standalone, &AppSettings::BattleFlags, &AppSettings::AccountFlags),
                                        std::tuple(Developer, &AppSettings::AccountFlags, &AppSettings::BattleFlags)})
    {
        Run(platform, {});
        *other = [&] { return &flags; };
        EXPECT_EQ(AppSettings::GetBattleMapSceneName(), "BattleMap");
        *own = [&] { return &flags; };
        EXPECT_EQ(AppSettings::GetBattleMapSceneName(), "BattleMap_SlowerGameplay");
        *own = *other = nullptr;
    }
    // The flag sources are empty again here, since both held a reference to the local context and
    // were reset after each round.
    Run(Standalone, {"-debugWorld"});
    EXPECT_EQ(AppSettings::GetBattleMapSceneName(), "DebugMap");
}

TEST_F(AppSettingsTest, ErrorReportsNeedOneRole)
{
    // A standalone process is a server alone and may report. A developer's runs server and client
    // together, so it gets no address and one error is logged.
    Run(Standalone, {"--sentryUri", "https://reports"});
    EXPECT_EQ(AppSettings::GetSentryUri(), "https://reports");
    Run(Developer, {"--sentryUri", "https://reports"});
    EXPECT_EQ(AppSettings::GetSentryUri(), std::nullopt);
    EXPECT_EQ(_log.Lines(),
              std::vector<std::string>{"Error: [Sentry integration can't work with both server and client.]"});
}

TEST(IPEndpointHelper, ReadsAddressAndPort)
{
    EXPECT_EQ(IPEndpointHelper::CreateIpEndpoint("10.0.0.1:65535"), (IpEndpoint{"10.0.0.1", 65535}));
    // The address is split from the port at a single colon, so two colons too many or none at all
    // are a wrong format. The port must consist of digits alone: a sign, a space, an empty text
    // and 65536 are refused, while 65535 above is the highest allowed.
    struct
    {
        const char* Text;
        std::string Error;
    } cases[] = {
        {"::1:5555", "Invalid endpoint format"}, {"10.0.0.1", "Invalid endpoint format"},
        {"10.0.0:80", "Invalid ip-address"},     {"10.0.0.1:+80", "Invalid port"},
        {"10.0.0.1: 80", "Invalid port"},        {"10.0.0.1:65536", "Invalid port"},
        {"10.0.0.1:", "Invalid port"},
    };
    for (auto& c : cases)
        try
        {
            IPEndpointHelper::CreateIpEndpoint(c.Text);
            // Reached only when nothing was thrown, which would otherwise pass unnoticed.
            ADD_FAILURE() << c.Text;
        }
        catch (const FormatError& error)
        {
            EXPECT_EQ(error.Message(), c.Error) << c.Text;
        }
}

TEST(PlayerSettings, KeepTheStartClass)
{
    Preload::AddTypes<>();
    StoredSettings store;
    RecordedLog log;
    EXPECT_FALSE(PlayerSettings::GetPlayerStartClass());

    using Mechanic::Battle::Model::BattleViewType;
    PlayerSettings::SavePlayerStartClass({"Mage", "Ann", true, BattleViewType::PlayerType::PlayerFemale});
    // The type is stored as its number, so renumbering the enum would change the meaning of
    // settings that are already saved.
    EXPECT_EQ(SettingsStore::Instance().Get("player_start_class", ""),
              R"({"StartClass":"Mage","Name":"Ann","IsAutoGeneratedName":true,"PlayerType":2})");
    EXPECT_EQ(PlayerSettings::GetPlayerStartClass()->PlayerType, BattleViewType::PlayerType::PlayerFemale);
    EXPECT_TRUE(log.Lines().empty());

    // A field of the wrong type, a text that breaks off and a value that is no object: each reads
    // as no start class and logs one line, unlike a setting that was never saved, which logs
    // nothing.
    for (auto* damaged : {R"({"StartClass":5})", R"({"StartClass":"Ma)", "7"})
    {
        SettingsStore::Instance().Set("player_start_class", damaged);
        EXPECT_FALSE(PlayerSettings::GetPlayerStartClass()) << damaged;
    }
    EXPECT_EQ(log.Lines().size(), 3u);
}

}
