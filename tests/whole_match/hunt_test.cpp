/*
 * Runs whole hunts frame by frame and checks what reaches a connected client: in words, the news
 * of actors that come, go and drop loot, and in numbers, the traffic of one crowded place. Both
 * tests set the seed before they assign the battle, since players and places depend on the random
 * numbers drawn from then on.
 */
#include "tests/whole_match/hunt.h"

#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "tests/support/game_content_test.h"
#include "tests/support/staged/client.h"
#include "tests/support/staged/match_world.h"

#include <gtest/gtest.h>

#include <regex>

namespace Mechanic::Battle::Staged
{

using namespace Lib::Engine;

class Snapshots : public GameContentTest
{
protected:
    // what one client of a hunt has seen
    static std::vector<std::string> WatchHunt()
    {
        Random::Reseed(1);
        auto battle = AssignBattle("default", 0, 10, 1);
        // Declared before the hunt, so that it outlives the battle it is connected to.
        Client client;
        Hunt hunt(*battle);
        hunt.Fill();
        hunt.Connect(3, client);

        std::vector<std::string> news;
        RunFrame(0);
        for (int tick = 0; tick < 150; ++tick)
        {
            // Each frame lasts one fixed step, and the news is collected after every one.
            RunFrame(Clock::FixedStep());
            std::ranges::move(client.TakeNews(), std::back_inserter(news));
        }
        return news;
    }
};

TEST_F(Snapshots, TellWhoComesDiesAndGoes)
{
    auto news = WatchHunt();
    for (auto* pattern : {"Boar .* comes into view", " goes out of view$", "dropped by Boar .* lies on the ground"})
        EXPECT_TRUE(std::ranges::any_of(news, [wanted = std::regex(pattern)](auto& line) {
            return std::regex_search(line, wanted);
        })) << pattern;
}

TEST_F(Snapshots, OfACrowdStaySmall)
{
    Random::Reseed(1);
    auto battle = AssignBattle("default", 0, 8, 1);
    Client client;
    Hunt hunt(*battle);
    const Vector2 place(600, 600);
    hunt.AddDeathZone(0);
    for (auto& [id, player] : battle->Players)
        hunt.AddHuman(id, place);
    hunt.AddActors("Boar", 15, place, 7);
    hunt.AddLoot(20, place, 7);
    hunt.Connect(0, client);

    RunFrame(0);
    RunFrame(Clock::FixedStep());
    auto [packets, bytes] = client.TakeSnapshotTraffic();
    // Exact figures for this seed: they also change when the content, the order of the additions
    // or the form of the snapshots changes.
    EXPECT_EQ(packets, 7);
    EXPECT_EQ(bytes, 2921u);
}

}
