#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/match/ground/player_start_position_behaviour.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_instance.h"
#include "engine/scene/scene_loading.h"
#include "engine_support/pooling/poolable_object.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"
#include "net/battle/protocol/message_union.h"
#include "server/world/battle_world.h"
#include "tests/client/battle/world/scripted_battle.h"
#include "tests/support/headless/local_server.h"
#include "tests/support/small_graph.h"

#include <random>

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Component;
using Api::Protocol::Message::SharedEvent;

class HostileServer : public ScriptedBattle
{
protected:
    using Recording = std::vector<std::vector<SharedEvent>>; // by tick

    // What a player hears of a crowded match on a small square, up to his result.
    static Recording RecordMatch()
    {
        Lib::Engine::Random::Reseed(1);
        ActivateSceneNow(MakeScene("Scenes/BattleMap", Lib::Engine::SceneMode::Single));
        for (float x : {590, 600, 610})
        {
            auto& start = Lib::Engine::MakeNode("Start");
            start.GetTransform().SetPosition({x, 0, 600});
            start.AddComponent<Shared::PlayerStartPositionBehaviour>()->Set({}, 4, "Start");
        }
        const Lib::Engine::Pathfinding::BakedGraphProvider ground{Tests::SmallGraph(
            {1280, 1280}, [](int x, int y) { return std::min(x, y) > 1120 && std::max(x, y) < 1279; })};
        const Impl::Server::BattleStaging staging{.Ground = &ground};

        SetCommandLine({"--botsAmount", "7"});
        Headless::LocalServer server(&staging);
        const auto player = Lib::Engine::Guid::New();
        server.Fleet.NextBattle = server.Fleet.MakeBattle(std::vector{player}, 1);
        server.TickUntil([&] { return server.Manager().CurrentBattle() != nullptr; });

        Recording recording;
        for (auto& fighter = server.Join(player); recording.size() < 900 && fighter.Results.empty(); server.Tick())
        {
            auto inbox = server.InboxOf(player);
            recording.push_back(inbox.Take());
        }
        recording.pop_back();
        return recording;
    }

    // with one byte changed, or cut short; none for an event without such bytes
    SharedEvent Damaged(const IBaseEvent& event)
    {
        SharedEvent damaged;
        auto copy = [&]<class T>(const T* packet) {
            if (!packet)
                return;
            auto changed = std::make_shared<T>(*packet);
            auto& bytes = *changed->Payload;
            const std::size_t at = _random() % bytes.size();
            if (_random() % 8 == 0)
                bytes.resize(at);
            else
                bytes[at] = static_cast<std::uint8_t>(_random() % 2 ? _random() : bytes[at] ^ 1u << _random() % 8);
            damaged = changed;
        };
        copy(dynamic_cast<const SnapshotAndSchemasEvent*>(&event));
        copy(dynamic_cast<const ReliableEvents*>(&event));
        copy(dynamic_cast<const ImportantEvents*>(&event));
        return damaged;
    }

    // Some seconds later a wolf is shown where good snapshots put him.
    void ExpectRecovery(std::string_view after)
    {
        const Entity me = Fighter(Me), wolf = Actor(7, "Wolf", {5, 6});
        Run(400);
        TakeErrors();
        for (int i = 0; i < 20; ++i)
            Tick({me, wolf}), Run(3);

        ASSERT_NE(NodeOf(7), nullptr) << after;
        EXPECT_LT(glm::distance(NodeOf(7)->GetTransform().Position(), {5, 0, 6}), 0.01f) << after;
        EXPECT_EQ(TakeErrors(), 0) << after;
    }

    std::minstd_rand _random{1};
};

TEST_F(HostileServer, SpoilsThePictureAtMost)
{
    using namespace Shared::Configs;
    constexpr auto most = std::numeric_limits<std::int32_t>::max();
    const float nan = std::nanf("");

    const std::pair<const char*, std::function<void()>> cases[] = {
        {"unknown resources",
         [&] {
             Tick({Fighter(Rival),
                   Make(Identity(7),
                        Shared::Component::Actor::ActorIdComponent{
                            ResourceId<Shared::Configs::Actor::ActorConfig>(999)}),
                   Make(Identity(8), Shared::Component::Actor::ActorIdComponent{}),
                   Make(Identity(9), Loot::LootComponent{ResourceId<LootConfig>(999), 0, {}, {}}),
                   Make(Identity(10), Effect::FeedbackComponent{ResourceId<FeedbackView>(999), {}, 0}),
                   Make(Identity(11), Motion::Status::StatusFeedbackComponent{ResourceId<StatusConfig>(999)},
                        Motion::Status::StatusTarget{Rival}),
                   Make(Identity(12), Casting::SpoilerComponent(ResourceId<AbilityConfig>(999), {}))});
         }},
        {"main players who are nobody",
         [&] {
             Tick({Make(TagMainPlayer{}), Make(TagMainPlayer{}, TagPlayer{}, Identity(Rival))}),
                 Tick({Make(TagMainPlayer{})});
         }},
        {"an end in the last frame",
         [&] {
             Send(ReliableEvents(Reliable(Make(Events::Payload::DestroyIdentityEvent{7})), most));
             Send(SnapshotAndSchemasEvent(Snapshot({Actor(7)}), -most - 1));
         }},
        {"a time far ahead",
         [&] {
             const float time = std::exchange(ServerTime, 3e38f);
             Tick({Actor(7)});
             ServerTime = time;
         }},
        {"numbers that are none",
         [&] {
             const Entity thrown = Actor(7);
             Server->Entities.Add(thrown,
                                  Motion::Space::ThrowToGoal{0, nan, ResourceId<Lib::Engine::CurveConfig>(1), 0});
             Tick({thrown, Make(Identity(8), App::Client::Battle::Audio::AudioEffect{most}, DestroyAfterFadeOut{nan})},
                  {8});
         }},
        {"ever new objects",
         [&] {
             for (std::uint32_t identity = 100; identity < 3000;)
             {
                 std::vector<Entity> sounds;
                 while (sounds.size() < 40)
                     sounds.push_back(Make(Identity(identity++), App::Client::Battle::Audio::AudioEffect{}));
                 Tick(sounds);
             }
             EXPECT_LE(Views().IdentityMap.size(), System::CreateIdentitySystem::MOST_VIEWS);
         }},
        {"ever new schemas",
         [&] {
             for (std::uint32_t id = 100'000; TakeErrors() == 0; ++id)
             {
                 ASSERT_LT(id, 120'000u);
                 Lib::Engine::Streams::NativeBitOutputStream block(64);
                 std::uint32_t count = 1;
                 std::uint8_t width = 0;
                 block.ProcessCompact(count), block.Process(width), block.ProcessCompact(id);
                 Send(NewSchemasEvent(block.ToArrayAndFlush()));
             }
         }},
    };
    for (auto& [what, happen] : cases)
    {
        Begin();
        Listen();
        happen();
        ExpectRecovery(what);
    }
}

TEST_F(HostileServer, ARecordedMatchIsShownAlsoAfterItsPacketsWereChanged)
{
    const Recording recording = RecordMatch();

    std::size_t mostViews = 0;
    Begin();
    Listen();
    for (auto& tick : recording)
    {
        for (auto& event : tick)
            Send(*event);
        Run();
        mostViews = std::max(mostViews, Views().IdentityMap.size());
    }
    ASSERT_GE(mostViews, 5u);

    // again on a line that loses every third snapshot; then nothing may stay out of its pool
    Facade->BattleScope().OnReconnect();
    int snapshots = 0;
    for (auto& tick : recording)
    {
        for (auto& event : tick)
            if (!dynamic_cast<const SnapshotAndSchemasEvent*>(&*event) || ++snapshots % 3 != 0)
                Send(*event);
        Run();
    }
    ASSERT_GT(snapshots, 30);
    Facade->BattleScope().OnReconnect();
    Run(240);
    for (auto& root : Lib::Engine::ActiveScene()->Roots())
        if (auto pooled = root->FindComponent<Lib::Engine::Pooling::PoolableObject>())
            EXPECT_FALSE(pooled->IsTaken) << root->Name();

    for (auto& line : Log.Lines())
        ASSERT_TRUE(line.starts_with("Log: ") || line.starts_with("Warning: ")) << line;

    // with all that a player has before him
    Destroy(*Camera);
    Run();
    for (auto load = LoadScene("Scenes/Battle", Lib::Engine::SceneMode::Additive); !load.IsDone();)
        Run();

    const int changesPerPacket = 100'000 / static_cast<int>(recording.size()) + 1;
    for (int changes = 0; changes < 100'000;)
        for (auto& tick : recording)
        {
            for (auto& event : tick)
                for (int i = 0; i < changesPerPacket && changes < 100'000; ++i)
                    if (auto damaged = Damaged(*event))
                        Send(*damaged), ++changes;
            Run();
        }
    EXPECT_GT(TakeErrors(), 1000);
    EXPECT_LT(Entities().EntityCount(), 3 * int(System::CreateIdentitySystem::MOST_VIEWS));

    // as after a reconnection
    Facade->BattleScope().OnReconnect();
    for (auto& tick : recording | std::views::take(recording.size() / 2))
    {
        for (auto& event : tick)
            Send(*event);
        Run();
    }
    EXPECT_TRUE(Entities().HasSingleton<Client::Component::TagClientSidePredicted>());
    TakeErrors();
}

}
