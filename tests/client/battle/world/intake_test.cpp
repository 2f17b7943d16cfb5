#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/life_components.h"
#include "client/battle/intake/deserialization_system.h"
#include "client/battle/transforms/smooth_transform_proxy.h"
#include "engine/loop/clock.h"
#include "net/battle/protocol/events/world_events.h"
#include "tests/client/battle/world/scripted_battle.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Component;
using Events::Payload::AutoLootTimerEvent;

class Intake : public ScriptedBattle
{
protected:
    // Each identity and event with the frame of its packet: "7@1 event@2". Then how many clocks there are.
    std::string Data()
    {
        std::string text;
        ECS::Query(Entities().MakeQuery().All<TagDataFromServer, PacketFrameComponent>())
            .ForEach([&](Entity data, PacketFrameComponent& frame) {
                auto* identity = Entities().Find<Identity>(data);
                text += Format("{0}@{1} ", identity ? std::to_string(identity->Value) : "event", frame.Value);
            });
        return text +
               Format("t{0}", ECS::Query(Entities().MakeQuery().All<Shared::Component::Timer::ServerTime>()).Count());
    }

    Entity Thing(std::uint32_t identity) { return Make(Identity(identity)); }
    Entity Event() { return Make(AutoLootTimerEvent{9}); }
    void Snap(std::int32_t frame, std::vector<Entity> entities) { Snap(frame, Snapshot(std::move(entities))); }
    void Snap(std::int32_t frame, Bytes packet) { Send(SnapshotAndSchemasEvent(std::move(packet), frame)); }

    static Bytes Cut(Bytes packet)
    {
        packet.pop_back();
        return packet;
    }

    float ClockValue() { return Entities().GetSingleton<SmoothDelayedServerTime>().Value; }
};

TEST_F(Intake, TurnsThePacketsOfAFrameIntoEntities)
{
    struct
    {
        const char* What;
        std::function<void()> Arrive;
        const char* Data;
        int Errors = 0;
    } cases[] = {
        {"one packet", [&] { Snap(1, {Thing(7), Thing(8)}); }, "7@1 8@1 t1"},
        {"data lives one frame", [&] { Snap(1, {Thing(7)}), Run(); }, "t0"},
        {"the newer of two", [&] { Snap(1, {Thing(7), Thing(8)}), Snap(2, {Thing(7)}); }, "8@1 7@2 t1"},
        {"events wait", [&] { Send(ReliableEvents(Reliable(Event()), 3)); }, "t0"},
        {"for a snapshot", [&] { Send(ReliableEvents(Reliable(Event()), 3)), Run(3), Snap(4, Snapshot({})); },
         "event@3 t1"},
        {"but not for a damaged one", [&] { Send(ReliableEvents(Reliable(Event()), 3)), Snap(4, Cut(Snapshot({}))); },
         "t0", 1},
        {"repeated events count once, with their packet's number",
         [&] {
             const ImportantEvents events(Important(Event()));
             Send(events), Send(events), Snap(40, Snapshot({})), Send(events);
         },
         "event@1 t1"},
        {"until 25 others have come",
         [&] {
             const ImportantEvents events(Important(Event()));
             Send(events);
             for (int i = 0; i < 25; ++i)
                 Send(ImportantEvents(Important(Event())));
             Snap(40, Snapshot({})), Run(), Send(events), Snap(41, Snapshot({}));
         },
         "event@1 t1"},
        {"a cut packet takes its entities along, and the next is read",
         [&] { Snap(1, Cut(Snapshot({Thing(7), Thing(8)}))), Snap(2, {Thing(9)}); }, "9@2 t1", 1},
        {"and is not read again", [&] { Snap(1, Cut(Snapshot({Thing(7)}))), Run(3); }, "t0", 1},
        {"an unknown schema",
         [&] {
             auto packet = Snapshot({Thing(7), Thing(8)});
             packet[packet.size() - 5] = 99;
             Snap(1, packet);
         },
         "t0", 1},
        {"is no fault while the first ones have not come", [&] { Snap(1, Bytes{0, 1, 99}); }, "t0"},
        {"no bytes at all", [&] { Send(SnapshotAndSchemasEvent()), Send(NewSchemasEvent()), Send(ImportantEvents()); },
         "t0", 3},
        {"two main players",
         [&] { Snap(1, {Thing(7), Make(Identity(8), TagMainPlayer{}), Make(Identity(7), TagMainPlayer{})}); },
         "7@1 t1"},
    };
    for (auto& c : cases)
    {
        Begin();
        c.Arrive();
        Run();
        EXPECT_EQ(Data(), c.Data) << c.What;
        EXPECT_EQ(TakeErrors(), c.Errors) << c.What;
    }
}

TEST_F(Intake, OverwritesTheOwnFighterInPlace)
{
    using Shared::Component::Aiming::AutoAimRequest;
    using Shared::Component::Stats::TagDead;

    Tick({Make(Identity(9), TagMainPlayer{}, TagDead{}, TransformComponent({1, 1}, 0))});
    const Entity own = Entities().SingletonEntity<TagMainPlayer>();
    Entities().Add<TagReplay>(own);
    Entities().Add<AutoAimRequest>(own);
    Run(3);

    Tick({Make(Identity(9), TagMainPlayer{}, TransformComponent({2, 3}, 0))});
    ASSERT_EQ(Entities().SingletonEntity<TagMainPlayer>(), own);
    EXPECT_EQ(Entities().Get<TransformComponent>(own).Position, Vector2(2, 3));
    EXPECT_EQ(Entities().Get<PacketFrameComponent>(own).Value, ServerFrame);
    EXPECT_FALSE(Entities().Has<TagDead>(own));
    EXPECT_TRUE(Entities().Has<AutoAimRequest>(own));
}

TEST_F(Intake, ConnectsAnewWhenEventsPileUp)
{
    const ReliableEvents events(Reliable(Event()), 1);
    for (std::size_t i = 0; i < System::DeserializationSystem::MOST_WAITING_EVENT_PACKETS; ++i)
        Send(events);
    EXPECT_EQ(Lines.size(), 1u);

    Send(events);
    EXPECT_EQ(Lines.size(), 2u);
    Tick({});
    EXPECT_EQ(Data(), "t1");
}

TEST_F(Intake, TheClockFollowsTheServersTimeSoftly)
{
    const float infinite = std::numeric_limits<float>::infinity();
    struct
    {
        float Error; // of one snapshot
        float MadeUpAtOnce, MadeUpInASecond;
    } cases[] = {
        {0, 0, 0},           {0.3f, 0, 0.029f}, {-0.3f, 0, -0.029f},   {0.5f, 0.5f, 0.5f},
        {-50, -50.f, -50.f}, {infinite, 0, 0},  {std::nanf(""), 0, 0},
    };
    for (auto& c : cases)
    {
        Begin();
        ServerTime = 100;
        Snap(1, Snapshot({})), Run();
        ASSERT_FLOAT_EQ(ClockValue(), 99.95f);

        ServerTime = 100 + float(FrameTime) + c.Error;
        Snap(2, Snapshot({})), Run();
        EXPECT_NEAR(ClockValue() - 99.95f - FrameTime, c.MadeUpAtOnce, 0.001) << c.Error;
        Run(59);
        EXPECT_NEAR(ClockValue() - 100.95f, c.MadeUpInASecond, 0.001) << c.Error;
    }
}

TEST(InterpolationHistory, BracketsATime)
{
    struct
    {
        std::vector<double> Stamps; // the values count from 0
        double Time;
        int Before, After;
        float Interpolation;
        std::size_t Left;
    } cases[] = {
        {{10, 11, 12}, 10.5, 0, 1, 0.5f, 3},
        {{10, 11, 12}, 11.5, 1, 2, 0.5f, 2},
        {{10, 11, 12}, 13, 2, 2, 0, 1},
        {{10, 11}, 9, 0, 1, -1, 2},
        {{10, 10}, 10, 0, 1, 0, 2},
        {std::vector<double>(300, 50), 50, 44, 45, 0, 256},
        {{1e6, 1e6 + 0.01}, 1e6 + 0.005, 0, 1, 0.5f, 2}, // after days
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        InterpolationHistory<int> history;
        for (int value = 0; double stamp : c.Stamps)
            history.Record(value++, stamp);

        const auto models = history.GetModelsForTime(c.Time).value();
        EXPECT_EQ(std::tuple(models.Before, models.After, models.Interpolation, history.Count()),
                  std::tuple(c.Before, c.After, c.Interpolation, c.Left));
    }
}

}
