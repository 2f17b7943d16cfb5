#include "config/classes/player_class_config.h"
#include "engine/base/format.h"
#include "tests/server/world/world_test.h"

#include <glm/geometric.hpp>
#include <regex>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared::Configs;
using enum DeploymentStrategy;
using Impl::Shared::Component::Stats::HumanPlayerId;
using Impl::Shared::Component::Stats::InAstralWorld;
using Lib::Engine::Format;

namespace
{

class BotDeployment : public WorldTest
{
protected:
    // They are due after a second, and those who follow a leader four seconds after him.
    static void Plan(std::uint32_t amount, DeploymentStrategy strategy = RandomSpawnPointWithoutHuman)
    {
        auto& entry = ConfigAt<BotSpawnStrategy>("Bots/EarlyBots");
        entry.Amount = amount;
        entry.DeploymentStrategy = strategy;
        entry.SpawnTimeRange = {1, 1};
        entry.SpawnTimeRangeTeammatesAfterLeader = {4, 4};
        ConfigAt<Scenario>("Scenarios/Default").BotSpawnStrategies = {&entry};
    }

    // a word for each bot who has come: the start position that he counts for, or else "free"
    std::string Arrivals()
    {
        std::string words;
        for (auto& [id, bot] : World->Parameters().Bots)
            if (World->IsPlayerDeployed(id))
            {
                auto start = World->StartPositionCounter().TryGetDeployInfo(id);
                EXPECT_EQ(World->Entities().Has<InAstralWorld>(World->GetPlayerSubject(id).Entity), bool(start));
                words += start ? Format(" {0}", start->PointId) : " free";
            }
        return words;
    }
};

}

TEST_F(BotDeployment, FillsTheTeams)
{
    constexpr auto Last = std::numeric_limits<std::int32_t>::max();
    struct
    {
        int Capacity;
        std::vector<std::int32_t> Humans;
        // team and colour of each
        const char* Bots;
    } cases[] = {
        {3, {5, 5, 9}, " 5/2 9/1 9/2 10/0"},
        {1, {1, 2}, " 3/0 4/0 5/0 6/0"},
        {2, {}, " 0/0 0/1 1/0 1/1"},
        {2, {Last, Last}, " -2147483648/0 -2147483648/1 -2147483647/0 -2147483647/1"},
    };
    for (auto& c : cases)
    {
        Impl::Server::Teams::TeamIdProvider teams({}, c.Capacity);
        for (auto team : c.Humans)
        {
            Model::PlayerBattleParams human;
            human.TeamId = team;
            teams.RegisterHuman(Lib::Engine::Guid::New(), human);
        }

        std::string bots;
        for (int i = 0; i < 4; ++i)
        {
            teams.RegisterBot(IdOfPlayer(i), "Bot", ConfigAt<PlayerClassConfig>("Classes/Ranger"));
            int color = 0;
            while (color < 9 && teams.GetColorInTeam(IdOfPlayer(i)) != App::Settings::Resource::TeammateColor(color))
                ++color;
            bots += Format(" {0}/{1}", teams.GetTeamId(IdOfPlayer(i)), color);
        }
        EXPECT_EQ(bots, c.Bots);
    }
}

TEST_F(BotDeployment, FollowsTheStrategy)
{
    auto& scenario = ConfigAt<Scenario>("Scenarios/Default");
    struct
    {
        DeploymentStrategy Strategy;
        int Humans;
        bool WaitsForHuman;
        // a pattern of the arrivals: before the humans deploy at positions 0 and 1, and after
        const char *Before, *After;
    } cases[] = {
        {RandomSpawnPointWithoutHuman, 2, true, "", " 2 2 2"},
        {RandomSpawnPointWithoutHuman, 0, true, "( [012]){3}", "( [012]){3}"},
        {RandomSpawnPointFromAvailableList, 2, false, "( [012]){3}", "( [012]){3}"},
        {RoundRobin, 2, false, "( [012]){3}", "( [012]){3}"},
        {RandomPosition, 2, true, "", " free free free"},
        {NearHumanPlayer, 1, false, "", " free free free"},
        {NearHumanPlayer, 0, false, "( [012]){3}", "( [012]){3}"},
        {RandomSpawnPointWithoutHuman, 29, false, " [012]", " [012]"}, // one place is left
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        Plan(3, c.Strategy);
        scenario.SpawnBotsAfterFirstHuman = c.WaitsForHuman;
        Begin(c.Humans);
        Run(0.8);
        EXPECT_EQ(Arrivals(), "");
        Run(0.4);
        EXPECT_TRUE(std::regex_match(Arrivals(), std::regex(c.Before))) << Arrivals();

        for (int human = 0; human < std::min(c.Humans, 2); ++human)
            Deploy(human, human);
        Run(6);
        EXPECT_TRUE(std::regex_match(Arrivals(), std::regex(c.After))) << Arrivals();
    }
}

TEST_F(BotDeployment, BringsABotToTheRimOfTheHumansMinimap)
{
    Plan(1, NearHumanPlayer);
    Begin(1);
    auto human = Deploy(0);
    Run(1.2);
    ASSERT_EQ(World->Players().Count(), 2u);
    EXPECT_NEAR(glm::distance(PlaceOf(human), PlaceOf(World->Players().EntryAt(1).Value.Entity)), 40, 0.1);
}

TEST_F(BotDeployment, LetsMatesFollowTheirLeader)
{
    // one for the human, and a team of two
    Plan(3, RandomPosition);
    Begin(1, 2);
    auto& parameters = World->Parameters();
    auto mate = std::ranges::find(parameters.Bots, parameters.Players.At(IdOfPlayer(0)).TeamId, [](auto& bot) {
                    return bot.Value.TeamId;
                })->Key;
    Run(6);
    EXPECT_TRUE(std::regex_match(Arrivals(), std::regex(R"(( [012])\1)"))) << Arrivals();

    Deploy(0, 2);
    auto& counter = World->StartPositionCounter();
    Run(0.8);
    EXPECT_EQ(counter.GetSelectedStartingPoint(mate), counter.NoPoint);
    Run(3);
    EXPECT_EQ(counter.GetSelectedStartingPoint(mate), 2);
    EXPECT_FALSE(World->IsPlayerDeployed(mate));
    Run(0.4);
    EXPECT_TRUE(World->IsPlayerDeployed(mate));
    // his human mate is shown what he sees
    EXPECT_TRUE(World->Entities().Has<HumanPlayerId>(World->GetPlayerSubject(mate).Entity));
}

}
