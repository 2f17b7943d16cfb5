#include "engine/base/text.h"
#include "telemetry/server/battle_events.h"
#include "telemetry/upload/statistics_auto_dispatch_behavior.h"
#include "tests/support/program_test.h"
#include "tests/support/scripted_peer.h"

#include <cmath>

using namespace Lib::Engine;
using namespace Lib::Net::Statistics;
using App::Statistics::Server::Events::BattleStartEvent;

namespace
{

class Upload : public ProgramTest
{
protected:
    Upload() { RunFrame(0); }

    // numbered by their bots
    void Emit(IStatisticsEventEmitter& emitter, int count)
    {
        for (int i = 0; i < count; ++i)
        {
            auto event = std::make_shared<BattleStartEvent>();
            event->BotsNum = _emitted++;
            emitter.EmitEvent(std::move(event));
        }
    }

    // "first-last" of the numbers in a body, which must follow each other
    static std::string Numbers(std::string_view body)
    {
        std::vector<std::int64_t> numbers;
        EXPECT_TRUE(body.ends_with('\n'));
        for (auto line : Split(Trim(body), '\n'))
            numbers.push_back(*ParseJson(line).AsArray()->at(3).Find("bot_count")->AsInteger());
        EXPECT_EQ(numbers.back() - numbers.front() + 1, std::ssize(numbers));
        return Format("{0}-{1}", numbers.front(), numbers.back());
    }

    std::string Deliver(int status = 200)
    {
        auto exchange = Peer.Next();
        exchange.Answer({status});
        return exchange.Request.Body;
    }

    static void Finish(const StatisticsDispatcher& dispatcher)
    {
        RunUntil([&] { return !dispatcher.DispatchInProgress(); });
    }

    ScriptedPeer Peer;

private:
    int _emitted = 0;
};

TEST_F(Upload, AnEventIsOneLine)
{
    auto event = std::make_shared<BattleStartEvent>();
    event->BattleId = "b\n\xFF";
    event->Experiments = {"a", "b"};
    event->BattleLevel = NAN;
    EXPECT_EQ(ToEventLine({event->EventName(), 77, 1714557600, event}),
              R"(["server__battle_start",77,1714557600,{"battle_id":"b\n�","region":"","bot_count":0,"player_count":0,)"
              R"("build_tag":"","experiment":"a,b","battle_level ":null}])"
              "\n");
}

TEST_F(Upload, ARunGoesOnWhileItsBatchesAreFull)
{
    StatisticsDispatcher dispatcher(Peer.Url("/events?k=1"), 100);
    dispatcher.Flush();
    EXPECT_FALSE(dispatcher.DispatchInProgress());

    Emit(dispatcher, 150);
    dispatcher.Flush();
    dispatcher.Flush();
    EXPECT_EQ(Numbers(Deliver(500)), "0-99");
    auto second = Peer.Next();
    EXPECT_EQ(Numbers(second.Request.Body), "100-149");
    Emit(dispatcher, 1);
    second.Answer({});
    Finish(dispatcher);

    EXPECT_EQ(dispatcher.NumPendingEvents(), 1);
    EXPECT_EQ(second.Request.Method + " " + second.Request.Target, "POST /events?k=1");
    EXPECT_FALSE(FindHeader(second.Request.Headers, "Content-Type"));
    EXPECT_TRUE(Log.Lines().empty());
}

TEST_F(Upload, AFailedBatchIsSentAgainBeforeAnythingNewer)
{
    StatisticsAutoDispatcher dispatcher(Peer.Url(), 100, 5);
    auto pass = [&](double seconds) {
        RunFrame(seconds);
        dispatcher.Update();
        return dispatcher.DispatchInProgress();
    };
    Clock::SetTimeScale(0);
    Emit(dispatcher, 150);
    EXPECT_FALSE(pass(4.9));
    EXPECT_TRUE(pass(0.2));

    Peer.Next().Cut();
    Finish(dispatcher);
    ASSERT_EQ(Log.Lines().size(), 2u);
    EXPECT_TRUE(Log.Lines()[0].ends_with("SendBatch request failed with state Error."));
    EXPECT_TRUE(Log.Lines()[1].ends_with("Error sending event batch! Will retry next time"));

    EXPECT_FALSE(pass(4.9));
    EXPECT_TRUE(pass(0.2));
    const auto resent = Deliver();
    EXPECT_EQ(resent, Peer.Requests[0].Body);
    EXPECT_EQ(Numbers(Deliver()), "100-149");
}

TEST_F(Upload, TheOldestEventsMakeRoomWhileNobodyTakesThem)
{
    StatisticsDispatcher dispatcher(Peer.Url(), 2);
    Emit(dispatcher, 2);
    dispatcher.Flush();
    auto underWay = Peer.Next();
    Emit(dispatcher, 2 * StatisticsDispatcher::MostBatchesWaiting + 3);
    EXPECT_EQ(dispatcher.NumPendingEvents(), 2 * StatisticsDispatcher::MostBatchesWaiting);
    underWay.Cut();
    Finish(dispatcher);

    dispatcher.Flush();
    EXPECT_EQ(Numbers(Deliver()), "0-1");
    EXPECT_EQ(Numbers(Deliver()), "5-6");
}

TEST_F(Upload, ABatchHoldsAtLeastOneEvent)
{
    StatisticsDispatcher dispatcher(Peer.Url(), 0);
    Emit(dispatcher, 2);
    dispatcher.Flush();
    EXPECT_EQ(Numbers(Deliver()), "0-0");
    EXPECT_EQ(Numbers(Deliver()), "1-1");
    Finish(dispatcher);
}

TEST_F(Upload, ItMayEndWithWorkInFlight)
{
    for (bool isSent : {false, true})
    {
        auto dispatcher = std::make_unique<StatisticsDispatcher>(Peer.Url(), 1000);
        Emit(*dispatcher, 500);
        const auto run = dispatcher->TryDispatchAllAsync();
        const auto hanging = isSent ? std::optional(Peer.Next()) : std::nullopt;
        dispatcher.reset();
        EXPECT_TRUE(run.IsDone());
        RunFor(0.5);
    }
    EXPECT_EQ(Peer.Requests.size(), 1u);
    EXPECT_TRUE(Log.Lines().empty());
}

TEST_F(Upload, OnlyAnAbsoluteAddressSwitchesItOn)
{
    const struct
    {
        std::string Configured, Override;
        bool IsOn;
    } cases[] = {
        {"", "", false},        {Peer.Url(), " ", true}, {"", Peer.Url(), true}, {Peer.Url(), "events/here", false},
        {"http://", "", false},
    };
    auto behaviour = MakeNode("Statistics").AddComponent<App::Statistics::StatisticsAutoDispatchBehavior>();
    for (auto& c : cases)
    {
        behaviour->Initialize({.EndpointUri = c.Configured}, c.Override);
        Emit(*behaviour->Emitter(), 2);
        EXPECT_EQ(behaviour->EventsPending(), c.IsOn ? 2 : -1) << c.Configured << " " << c.Override;
    }
}

}
