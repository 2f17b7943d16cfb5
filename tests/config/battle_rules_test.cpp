#include "config/battle_rules/bots_bank_config.h"
#include "config/battle_rules/mob_spawn_config.h"
#include "config/battle_rules/name_dictionary_config.h"
#include "config/battle_rules/team_config.h"
#include "engine/base/error.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

#include <set>

using namespace Mechanic::Battle::Impl::Shared::Configs;

TEST(BotsBank, OffersAllNearestMakers)
{
    BotsBankConfig bank;
    EXPECT_THROW(bank.GetNearestBotGenerator(1), Lib::Engine::InvalidOperationError);

    bank.BotBank = {{100}, {200}, {200}};
    struct
    {
        double Points;
        std::set<std::ptrdiff_t> Nearest;
    } cases[] = {{190, {1, 2}}, {150, {0, 1, 2}}, {-5, {0}}};
    for (auto& c : cases)
    {
        std::set<std::ptrdiff_t> drawn;
        for (int i = 0; i < 200; ++i)
            drawn.insert(&bank.GetNearestBotGenerator(c.Points) - bank.BotBank.data());
        EXPECT_EQ(drawn, c.Nearest) << c.Points;
    }
}

TEST(Spawns, AreLikelierWithMorePlayersNearby)
{
    MobSpawnConfig config;
    config.SpawnConditions = {{5, 90}, {1, 20}, {3, 50}};
    const std::uint32_t expected[] = {0, 20, 20, 50, 50, 90, 90};
    for (std::uint32_t players = 0; players < std::size(expected); ++players)
        EXPECT_EQ(config.ProbabilityFor(players), expected[players]) << players;
}

TEST(TeammateColors, BeginAnewAfterTheLast)
{
    App::Settings::Resource::TeamConfig team;
    team.TeammateColors = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    EXPECT_EQ(team.GetColorByTeammateId(4), team.TeammateColors[1]);
    for (int id : {-1, -3})
        EXPECT_THROW(team.GetColorByTeammateId(id), Lib::Engine::IndexError) << id;
}

// Other machines make the same name of a seed.
TEST(RandomNames, FollowFromTheirSeed)
{
    Preload::AddTypes<>();
    Preload preload({{"Names.asset", R"({ "$type": "NameDictionaryConfig",
        "Adjectives": "swift, bRAVE  QUIET", "Nouns": "fox\nowl,\tbear" })"}});
    auto& names = RandomNameProvider::Instance();
    std::string drawn;
    for (int seed : {42, 43, -1})
        drawn += names.GetRandomName(seed) + ", ";
    EXPECT_EQ(drawn, "Quiet Bear, Swift Fox, Brave Bear, ");
}
