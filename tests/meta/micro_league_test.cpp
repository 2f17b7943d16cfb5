#include "config/game_config/game_config.h"
#include "config/meta/micro_league_config.h"
#include "config/scenarios/micro_league_scenario_config.h"
#include "net/meta/protocol/matchmaking_api.h"
#include "tests/meta/services_test.h"

namespace Mechanic::Meta::Testing
{

using namespace Mechanic::MicroLeague;
using Group = RecordedHost::Group;
using Times = std::vector<DateTime>;
using Rival = App::Client::Meta::States::MicroLeagueState::Player;

static TimeSpan Hours(double hours) { return TimeSpan::FromHours(hours); }

// Place 1 pays 20 points, place 2 pays 10. Everybody begins with a 2nd place, and has more at 12 and 23 o'clock.
TEST(MicroLeagueRival, FightsHisBattlesAndChasesThePlayer)
{
    enum Kind
    {
        Idle,
        Competes,
        Loses,
        Cheats
    };
    const struct
    {
        Kind Who;
        double Offset, Now, Until;
        int PlayerPoints;
        const char* Frames; // hour:points
    } cases[] = {
        {Idle, 0, 13, 13, 100, "0:10 12:20 "},
        {Idle, 0, 99, 99, 100, "0:10 12:20 23:30 "}, // nothing counts after the end
        {Idle, 1.5, 99, 99, 100, "0:10 13.5:20 "},   // the second has moved before the first
        {Competes, 0, 1, 11, 45, "0:10 2:30 3:50 "}, // until he leads
        {Competes, 0, 1, 11, 10, "0:10 "},           // level with the player
        {Loses, 0, 1, 11, 17, "0:10 2:15 3:20 "},    // a place without points pays 5
        {Cheats, 0, 1, 11, 1000, "0:10 2:1020 "},
        {Competes, 0, 21.5, 24, 2'000'000'000, "0:10 12:20 22.5:40 23:50 23.5:70 "},
    };

    Configs::LeagueConfig::League league;
    league.RewardPerPlaceIntervals = {{1, 1, 20}, {2, 2, 10}};
    for (auto& c : cases)
    {
        Scenario scenario;
        scenario.StartPlace = 2;
        scenario.Battles = {{Hours(12), 2}, {Hours(23), 2}};
        scenario.CompetesWithPlayer = c.Who != Idle;
        scenario.Cheater = c.Who == Cheats;
        scenario.OvertakeFinishTimeMinutes = {60, 61};
        scenario.PlacesTakenWhenCompetesWithPlayer =
            c.Who == Loses ? Lib::Struct::IntRange{9, 10} : Lib::Struct::IntRange{1, 2};

        RandomStream random(1);
        MicroLeagueCompetitor rival("Bo", 500, scenario, random);
        rival.BattlesTimeOffset = Hours(c.Offset);
        MicroLeagueCompetitorTimeline timeline(Hours(24), league, scenario, rival, Hours(c.Now), Hours(c.Until),
                                               c.PlayerPoints);
        std::string frames;
        for (auto& frame : timeline.GetListOfNextFrames())
            frames += Format("{0}:{1} ", frame.TimeFromMicroLeagueStart.TotalHours(), frame.CurrentPoints - 500);
        EXPECT_EQ(frames, c.Frames) << &c - cases;
        EXPECT_LT(timeline.ActiveOvertakes().size(), 30u);
    }
}

class MicroLeagueTest : public ServicesTest
{
protected:
    MicroLeagueTest() { MicroLeagueModel::Data::ClearAll(); }

    auto State() { return Services().MicroLeague.State().Value(); }

    std::string RequestsAfterQueueing()
    {
        Forge("MatchmakingJoinRequest", 200, "{}");
        _player->Client->Call(std::make_shared<Calls::MatchmakingJoinRequest>());
        return RequestsIn(Settle());
    }

    bool StartsWhenQueueing() { return RequestsAfterQueueing().contains("MicroLeagueStart"); }

    void ForgeStagedView(const std::string& members)
    {
        Forge("MicroLeagueWithStagesViewRequest", 200,
              R"({"result":{"exists":true,"current_league_name":"apprentices","current_points":10,)"
              R"("competitors":[{"name":"Bo","current_points":10}],)" +
                  members + "}}");
    }

    void LogInStaged()
    {
        Host().Flags.SetFlags({"MicroLeagueWithStages_target"});
        LogIn();
    }
};

TEST_F(MicroLeagueTest, APlainOneBeginsWithTheQueueGoesOnWhileTheGameIsClosedAndPaysAtItsEnd)
{
    LogIn();
    EXPECT_TRUE(StartsWhenQueueing());
    EXPECT_FALSE(State()->Exists);
    Do("refresh");
    const auto early = State();
    ASSERT_EQ(early->Competitors.size(), 10u);
    EXPECT_EQ(early->Name, "Veteran");
    EXPECT_EQ(early->EndTimeUtc, Morning + Hours(24));
    EXPECT_EQ(MicroLeagueModel::Data::Instance()->Competitors[0].ScenarioConfigName, "Usurper");
    EXPECT_FALSE(StartsWhenQueueing());

    // all have fought their first battle, and the player none
    EXPECT_EQ(Host().Scheduled[Group::MicroLeagueSeasonEnd], Times{(Morning + Hours(24)).ToLocal() - Hours(2)});
    EXPECT_FALSE(Host().Scheduled.contains(Group::MicroLeagueWon));

    const auto offset = MicroLeagueModel::Data::Instance()->Competitors[3].BattlesTimeOffset;
    SetNow(Morning + Hours(20));
    _player->StartServices();
    Settle();
    EXPECT_EQ(MicroLeagueModel::Data::Instance()->Competitors[3].BattlesTimeOffset, offset);
    EXPECT_EQ(State()->Competitors[3].Name, early->Competitors[3].Name);
    EXPECT_GT(State()->Competitors[0].Points, early->Competitors[0].Points);

    SetNow(Morning + Hours(25));
    Do("refresh");
    EXPECT_FALSE(Host().Scheduled.contains(Group::MicroLeagueSeasonEnd));
    EXPECT_TRUE(
        Holds(Do("prize bronze_crate"), {"request OpenCrate", "state MicroLeague", "LootBoxPurchased bronze_crate"}));
    EXPECT_TRUE(StartsWhenQueueing());
}

TEST_F(MicroLeagueTest, ALeaderIsToldWhenHeWillBeOvertaken)
{
    LogIn();
    RequestsAfterQueueing();
    Do("refresh");

    SetNow(Morning + Hours(1));
    Forge("LeagueInfoRequest", 200, R"({"result":[{"points":5000}]})");
    Publish(League::Messages::RequestLeagueInfoMessage());
    Settle();
    EXPECT_EQ(State()->GetPlace(), 1);

    // only the cheater can catch up, within one to four hours
    const auto lost = Host().Scheduled[Group::MicroLeagueLostTop1].at(0).ToUtc();
    EXPECT_TRUE(lost >= Morning + Hours(2) && lost < Morning + Hours(5)) << lost.ToString();
    EXPECT_FALSE(Host().Scheduled.contains(Group::MicroLeagueLostTop3));
    EXPECT_EQ(Host().Scheduled[Group::MicroLeagueWon], Times{(Morning + Hours(24)).ToLocal()});

    SetNow(lost + Hours(0.1));
    Forge("LeagueInfoRequest", 200, R"({"result":[{"points":5000}]})");
    Publish(League::Messages::RequestLeagueInfoMessage());
    Settle();
    EXPECT_EQ(State()->GetPlace(), 2);

    // a new one would take the place of his prize
    SetNow(Morning + Hours(25));
    EXPECT_FALSE(StartsWhenQueueing());
    Do("prize silver_crate");
    EXPECT_TRUE(RequestsIn(Do("ready")).contains("MicroLeagueStart")); // with his squad
}

// Rivals who chase him have done so on the second one too, though it hears of the tournament only after its end.
TEST_F(MicroLeagueTest, ItEndsAlikeOnAllDevicesWhateverTheirClocksSaid)
{
    LogIn();
    RequestsAfterQueueing();
    auto gainsAfter = [&](double hours, int points = 790) {
        SetNow(Morning + Hours(hours));
        Forge("LeagueInfoRequest", 200, Format(R"({{"result":[{{"points":{0}}}]}})", points));
        Do("refresh");
        EXPECT_EQ(State()->CurrentPoints - State()->StartPoints, 30);
        std::string gains;
        for (auto& rival : State()->Competitors)
        {
            const int gain = rival.PointsFromStartOfMicroLeague();
            gains += gain > 30 ? "ahead " : Format("{0} ", gain);
        }
        return gains;
    };
    gainsAfter(1);
    const auto end = gainsAfter(25);
    const auto told = State()->Competitors;
    gainsAfter(24.5); // the clock was a little ahead
    EXPECT_TRUE(std::ranges::equal(State()->Competitors, told, {}, &Rival::Points, &Rival::Points));
    EXPECT_EQ(gainsAfter(99, 700), end); // he has lost since

    MicroLeagueModel::Data::ClearAll();
    EXPECT_EQ(gainsAfter(50), end);

    MicroLeagueModel::Data::ClearAll();
    for (double hours : {1, 30, 2}) // the clock was ahead
        gainsAfter(hours);
    EXPECT_EQ(gainsAfter(25), end) << end;
}

TEST_F(MicroLeagueTest, TheKindIsChosenOnceAndAnEarlyInvalidateWaitsForIt)
{
    LogIn();
    _player->Services = nullptr;
    Requests requests(*_player->Client, Host());
    MicroLeagueService service(requests);
    service.Invalidate();
    EXPECT_EQ(RequestsIn(Settle()), "");

    Host().Flags.SetFlags({"MicroLeagueWithStages_target"});
    Host().Flags.SetFlags({});
    service.Invalidate();
    EXPECT_EQ(RequestsIn(Settle()), "MicroLeagueWithStagesView MicroLeagueWithStagesView");
}

TEST_F(MicroLeagueTest, AStagedOneFollowsTheServersTimesWithoutAskingInALoop)
{
    LogInStaged();
    Host().Flags.SetFlags({"MicroLeagueWithStages_target"});
    const std::string overdue = R"("finish_time":"2024-01-08T00:00:00Z","next_update_time":"2024-01-01T00:00:00Z",)";

    ForgeStagedView(overdue + R"("current_stage":1)");
    Services().MicroLeague.Invalidate();
    RunFrame(0);
    EXPECT_TRUE(Host().Scheduled.contains(Group::MicroLeagueWon)); // a tie is his
    EXPECT_FALSE(Host().Scheduled.contains(Group::MicroLeagueBattleMore));

    // the first overdue one asks again at once, the second after a pause
    ForgeStagedView(overdue + R"("current_stage":2,"notifications":[{"name":"moon","time":"2024-01-05T00:00:00Z"},
        {"name":"micro_leagues_lost_top_1","time":"2024-01-05T00:00:00Z"},
        {"name":"micro_leagues_lost_top_1","time":"2024-01-06T00:00:00Z"}])");
    RunFor(4.9);
    EXPECT_EQ(RequestsIn(Settle()), "MicroLeagueWithStagesView MicroLeagueWithStagesView");
    EXPECT_EQ(Host().Scheduled[Group::MicroLeagueLostTop1], Times{DateTime(2024, 1, 6, TimeKind::Utc).ToLocal()});
    EXPECT_FALSE(Host().Scheduled.contains(Group::MicroLeagueWon));
    EXPECT_EQ(Host().Scheduled[Group::MicroLeagueBattleMore], Times{DateTime::Now().Date() + Hours(44)});

    // one that is over isn't asked for again
    ForgeStagedView(R"("finish_time":"2024-01-03T00:00:00Z")");
    RunFor(20);
    EXPECT_EQ(RequestsIn(Settle()), "MicroLeagueWithStagesView");
    EXPECT_FALSE(Host().Scheduled.contains(Group::MicroLeagueLostTop1));

    // the device sleeps until after the next view
    ForgeStagedView(R"("finish_time":"2024-01-08T00:00:00Z","next_update_time":"2024-01-04T20:00:00Z")");
    Services().MicroLeague.Invalidate();
    EXPECT_EQ(RequestsIn(Settle()), "MicroLeagueWithStagesView");
    SetNow(Morning + Hours(11));
    RunFor(1.1);
    EXPECT_EQ(RequestsIn(Settle()), "MicroLeagueWithStagesView");
}

}
