#include "engine/net/ping.h"
#include "meta/matching/best_server_region_detector.h"
#include "tests/meta/services_test.h"

namespace Mechanic::Meta::Testing
{

using namespace Matching::Impl::Client;

class MatchingTest : public ServicesTest
{
protected:
    // "Join: WaitingForBattle": the requests and states of the queue while this time passes
    std::string Within(double seconds)
    {
        auto lines = Settle();
        for (double passed = 0; passed < seconds; passed += 0.1)
        {
            RunFrame(0.1);
            std::ranges::move(Settle(), std::back_inserter(lines));
        }

        std::string text;
        for (auto& line : lines)
            for (std::string_view start : {"request Matchmaking", "state Matching ", "message Transition "})
                if (line.starts_with(start))
                    text += line.substr(start.size(), line.find("Request", 20) - start.size()) + " ";
        return text;
    }

    void WaitForPings()
    {
        auto arrived = std::make_shared<bool>();
        BestServerRegionDetector::Instance().PingResults().Subscribe([arrived] { *arrived = true; });
        RunUntil([&] { return *arrived; });
    }
};

TEST_F(MatchingTest, AnswersAndStatesOverTime)
{
    using Answer = std::pair<int, const char*>;
    const Answer fine{200, "{}"}, refused{400, R"({"error":1})"}, unreadable{200, "<html>"},
        queued{200, R"({"result":{"status":"in_queue"}})"}, away{200, R"({"result":{"status":"not_in_queue"}})"},
        matched{200, R"({"result":{"addr":"10.0.0.1:7","uuid":"b1","squad_capacity":1}})"},
        nowhere{200, R"({"result":{"addr":"moon"}})"};
    const struct
    {
        std::vector<Answer> Joins;
        std::vector<Answer> Statuses;
        double Seconds;
        const char* Expected;
    } cases[] = {
        {{fine},
         {queued, matched},
         20,
         "WaitingForBattle Status Status InActiveBattle 10.0.0.1:7 battle b1 capacity 1 "},
        {{fine}, {queued}, 5.5, "WaitingForBattle Status "},
        {{fine}, {queued, away}, 20, "WaitingForBattle Status Status NoAvailableServers "},
        {{fine, fine}, // the first by something on the way, as a hotspot
         {away, away},
         20,
         "WaitingForBattle Status Join RequestedMatching WaitingForBattle Status NoAvailableServers "},
        {{refused}, {away}, 20, "JoinFailed Status ReadyToMatching "},
        {{refused}, {queued, away}, 20, "JoinFailed Status WaitingForBattle Status NoAvailableServers "},
        {{fine}, {nowhere}, 20, "WaitingForBattle Status ReadyToMatching "},
        {{fine},
         {refused, unreadable, fine, queued, refused, refused, refused, refused, refused, refused, refused},
         50,
         "WaitingForBattle Status Status Status Status Status Status Status Status Status Status Status FatalError "},
    };
    for (auto* text : {"failed response on join", "Invalid endpoint format", "Error limit reached", "line 1"})
        Allow(text);

    LogIn();
    WaitForPings();
    for (auto& c : cases)
    {
        for (auto [status, body] : c.Joins)
            Forge("MatchmakingJoinRequest", status, body);
        for (auto [status, body] : c.Statuses)
            Forge("MatchmakingStatusRequest", status, body);
        RunCommand(Services(), "queue");
        EXPECT_EQ(Within(c.Seconds), std::string("Join RequestedMatching ") + c.Expected);
    }
}

TEST_F(MatchingTest, AJoinWaitsForThePingsAndALeaveTakesItBack)
{
    LogIn();
    for (bool leaves : {true, false})
    {
        BestServerRegionDetector::Reset();
        _player->StartServices();
        Forge("MatchmakingJoinRequest", 200, "{}");
        RunCommand(Services(), "queue");
        if (leaves)
            RunCommand(Services(), "leave");
        WaitForPings();
        EXPECT_EQ(Within(1), leaves ? "RequestedMatching ReadyToMatching "
                                    : "RequestedMatching Join RequestedMatching WaitingForBattle ");
    }
}

TEST_F(MatchingTest, WhoHasLeftHisSquadAsksUntilTheServerKnows)
{
    LogIn();
    WaitForPings();
    for (int attempt = 0; attempt < 2; ++attempt)
    {
        Forge("MatchmakingJoinRequest", 400, R"({"error":1003})");
        Forge("MatchmakingStatusRequest", 200, R"({"result":{"status":"not_in_queue"}})");
    }
    Forge("MatchmakingJoinRequest", 200, "{}");
    RunCommand(Services(), "queue");
    EXPECT_EQ(Within(7), "Join RequestedMatching Status Join RequestedMatching Status Join RequestedMatching "
                         "WaitingForBattle ");
}

TEST_F(MatchingTest, AFailedLeaveCanBeRepeatedAndASquadEndsTheWait)
{
    Allow("failed response on leave");
    LogIn();
    WaitForPings();
    Forge("MatchmakingJoinRequest", 200, "{}");
    Forge("MatchmakingLeaveRequest", 500, "{}");
    Forge("MatchmakingStatusRequest", 200, R"({"result":{"status":"in_queue"}})");
    RunCommand(Services(), "queue");
    Within(1);
    RunCommand(Services(), "leave");
    EXPECT_EQ(Within(4), "Leave LeaveFailed Status WaitingForBattle ");

    // answered by something on the way, as a hotspot
    for (auto* name : {"MatchmakingLeaveRequest", "MatchmakingLeaveRequest"})
        Forge(name, 200, "{}");
    Forge("MatchmakingStatusRequest", 200, R"({"result":{"status":"in_queue"}})");
    RunCommand(Services(), "leave");
    EXPECT_EQ(Within(4), "Leave ReadyToMatching Status Leave ReadyToMatching ");

    Services().Matching.ForgetQueue();
    EXPECT_EQ(Within(10), "ReadyToMatching ");
}

TEST_F(MatchingTest, WhoIsInABattleIsSentThereOnceAndThenOnlyWhenHeAsks)
{
    LogIn();
    WaitForPings();
    const auto visitMenus = [&](std::string battle) {
        Forge("AccountInfoRequest", 200, R"({"result":{"register_status":"completed","status":"in_battle"}})");
        Forge("AccountMetaDataUpdateRequest", 400, "{}");
        Forge("MatchmakingStatusRequest", 200,
              R"({"result":{"addr":"10.0.0.1:7","uuid":")" + battle + R"(","squad_capacity":2}})");
        Services().Profile.Invalidate();
    };
    visitMenus("b1");
    const std::string there = "InActiveBattle 10.0.0.1:7 battle b1 capacity 2 ";
    EXPECT_EQ(Within(4), "InActiveBattle Status " + there);

    for (bool isKnownToRun : {true, false})
    {
        visitMenus("b1");
        EXPECT_EQ(Within(isKnownToRun ? 10 : 1), isKnownToRun ? "Status ReadyToMatching " : "");
        if (isKnownToRun)
            Forge("MatchmakingStatusRequest", 200,
                  R"({"result":{"addr":"10.0.0.1:7","uuid":"b1","squad_capacity":2}})");
        RunCommand(Services(), "queue");
        EXPECT_EQ(Within(1), "Status RequestedMatching " + there);
        RunCommand(Services(), "leave");
        Within(1);
    }

    // his squad's, which he has left
    Publish(Matching::Messages::TransitionMessage{"10.0.0.1", 7, "b2", 2});
    RunCommand(Services(), "leave");
    Within(1);
    visitMenus("b2");
    EXPECT_EQ(Within(10), "Status ReadyToMatching ");
}

TEST_F(MatchingTest, TheDetectorAsksUntilItHasRegionsAndTakesTheFirstOfTheFastest)
{
    RecordedHost record;
    auto dispatcher = std::make_unique<WatchedDispatcher>(
        std::make_unique<Lib::Net::Http::HttpRequestDispatcher>("127.0.0.1", _server.Port()), record);
    const char* servers = R"({"result":{"moon":"nowhere","us":"127.0.0.2","eu":"127.0.0.1"}})";
    for (auto [status, body] : {std::pair{401, "{}"}, {200, "{}"}, {500, "{}"}, {200, servers}})
        dispatcher->Forge("ServersRequest", status, body);
    BestServerRegionDetector detector(std::move(dispatcher));

    auto best = std::make_shared<Texts>();
    for (int subscribers = 0; subscribers < 2; ++subscribers)
    {
        detector.BestRegion().Subscribe([best](const std::optional<std::string>& region) { best->push_back(*region); });
        RunFor(10);
    }
    EXPECT_EQ(*best, (Texts{"us", "us"}));
    EXPECT_EQ(record.Lines.size(), 4u);
}

TEST_F(MatchingTest, ARegionsPingIsItsMedianAndSilenceCostsTwentySeconds)
{
    struct Echo final : Ping
    {
        int Time = 0;
        State Poll() override { return Time ? State::Answered : State::Waiting; }
        std::int32_t Milliseconds() const override { return Time; }
    };
    Ping::StandIn = [count = -1](const std::string& address) mutable {
        auto echo = std::make_unique<Echo>();
        if (address != "silent" && ++count > 0) // the first one gets lost
            echo->Time = count % 10 ? count % 10 * 10 : 900;
        return echo;
    };

    ServerPinger pinger;
    std::vector<RegionPings> reports;
    pinger.PingCompleted.Add([&](const RegionPings& pings) { reports.push_back(pings); });
    pinger.StartPing({{"cancelled", "silent"}});
    pinger.StartPing({{"far", "silent"}, {"near", "echo"}});
    RunFor(19.9);
    EXPECT_TRUE(reports.empty());
    RunFor(0.2);
    EXPECT_TRUE((reports == std::vector{RegionPings{{"near", 55}}}));
    Ping::StandIn = nullptr;
}

}
