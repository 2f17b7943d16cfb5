#include "battle/foundation/replication/send_snapshot_system.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/run_order.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "config/abilities/ability_config.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"
#include "tests/battle/foundation/replication/participants.h"
#include "tests/support/packets.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using Lib::Engine::Guid;
using Lib::Engine::InvalidOperationError;
using Lib::Engine::Resources::ResourceId;
using namespace Lib::Engine::ECS;
using namespace Lib::Engine::ECS::Serialization::Tests;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using namespace Mechanic::Battle::Impl::Shared::Component::Actor;
using namespace Mechanic::Battle::Impl::Shared::Component::Stats;
using Mechanic::Battle::IPlayerBattleHandler;
using Mechanic::Battle::Impl::Shared::System::SendSnapshotSystem;
using Motion::Status::InvisibilityStatus;
using Space::TransformComponent;

namespace
{

// A player in the middle of the map, and his teammate 100 units to the right. One sees 15 units far, on the minimap 40.
struct Match
{
    Match()
    {
        Mechanic::Battle::RegisterBattleComponents();
        entities.CreateEntity();
        CreateServerStaticData(entities, {{{1200, 1200}, 15, 40, 0}}, {});
        sender = &world.AddSystem<SendSnapshotSystem>(participants, false, false);
        world.AddSystem<Mechanic::Battle::Events::Impl::Server::EventComponentSystem>();
        world.SetRunOrder(BattleRunOrder());
        world.SortSystems();

        player = AddFighter(0);
        teammate = AddFighter(100);
    }

    Entity Add(float distance, const Archetype& types)
    {
        auto all = types;
        all.Add(ComponentTypeOf<Component::Identity>());
        all.Add(ComponentTypeOf<TransformComponent>());
        auto entity = entities.CreateEntity(all);
        entities.Set(entity, Component::Identity(++identityCount));
        entities.Set(entity, TransformComponent({600 + distance, 600}, 0));
        return entity;
    }

    Entity AddFighter(float distance)
    {
        auto fighter = Add(distance, Archetype::Of<Snapshot::TagPlayer, Teams::TeamId, HumanPlayerId, InRealWorld>());
        entities.Set(fighter, Teams::TeamId{1});
        Guid id;
        id.Digits[0] = static_cast<std::uint8_t>(identityCount);
        participants.Subjects.Add(id, {fighter, identityCount});
        return fighter;
    }

    void Connect(Entity fighter, IPlayerBattleHandler& handler)
    {
        for (auto& [id, subject] : participants.Subjects)
            if (subject.Entity == fighter)
                participants.Handlers.Add(id, &handler);
    }

    Participants participants;
    World world{"match"};
    EntityManager& entities = world.EntityManager();
    SendSnapshotSystem* sender;
    std::uint32_t identityCount = 0;
    Entity player, teammate;
};

enum class VisibleBy
{
    Everybody,
    Player,
    Stranger,
    EnemiesOfTeammate,
    EnemiesOfStranger,
};

enum class Watches
{
    Himself,
    Teammate,
    SomebodyGone
};

struct Sight
{
    const char* What;
    float Distance;
    Archetype Types;
    // of its record; 0: it isn't sent
    std::size_t Bytes;
    int Team = 0;
    VisibleBy By = VisibleBy::Everybody;
    Watches Who = Watches::Himself;
};

std::size_t SnapshotBytes(const Sight& sight, int count)
{
    Match match;
    PacketReceiver receiver;
    match.Connect(match.player, receiver);
    if (sight.Who != Watches::Himself)
        match.entities.Add(match.player,
                           Spectation::Spectator{match.entities.Get<Component::Identity>(match.teammate).Value});
    if (sight.Who == Watches::SomebodyGone)
        match.entities.DestroyEntity(match.teammate);

    for (int i = 0; i < count; ++i)
    {
        auto entity = match.Add(sight.Distance, sight.Types);
        if (sight.Team)
            match.entities.Add(entity, Teams::TeamId{sight.Team});
        if (sight.By == VisibleBy::Player || sight.By == VisibleBy::Stranger)
            match.entities.Add(entity,
                               Snapshot::VisibleByComponent{sight.By == VisibleBy::Player ? match.player : entity});
        else if (sight.By != VisibleBy::Everybody)
            match.entities.Add(entity, Snapshot::VisibleToEnemiesOf{
                                           sight.By == VisibleBy::EnemiesOfTeammate ? match.teammate : entity});
    }
    match.world.UpdateSimulation();

    EXPECT_EQ(receiver.Snapshots.size(), 1u) << sight.What;
    return receiver.Snapshots.at(0).size();
}

}

TEST(SendSnapshot, ShowsEachPlayerWhatHeMayKnow)
{
    Mechanic::Battle::RegisterBattleComponents();
    auto monster = Archetype::Of<ActorIdComponent, Mob::AttackRadius>();
    auto capturable = Archetype::Of<ActorIdComponent, Mob::AttackRadius, Mob::CaptureTargetComponent>();
    auto onMinimap = Archetype::Of<ActorIdComponent, TagActorVisibleOnMinimap, Spawn::InSpawnProcess>();
    auto onEveryMinimap = Archetype::Of<Loot::LootComponent, TagAlwaysVisibleOnMinimap>();
    auto fighter = Archetype::Of<Snapshot::TagPlayer, PlayerKills, AttackedByPlayerOrBoss>();
    auto invisible = Archetype::Of<Snapshot::TagPlayer, InvisibilityStatus>();
    auto astral = Archetype::Of<Snapshot::TagPlayer, InAstralWorld>();
    auto leavingAstral = Archetype::Of<Snapshot::TagPlayer, InAstralWorld, ExitingAstralWorld>();
    auto effect = Archetype::Of<Effect::FeedbackComponent>();
    auto loopingEffect = Archetype::Of<Effect::FeedbackComponent, Effect::TagFeedbackLooping>();
    auto longDead = Archetype::Of<Snapshot::TagPlayer, TagLongDead>();
    auto status = Archetype::Of<Motion::Status::StatusFeedbackComponent, Motion::Status::StatusTarget>();
    auto portal = Archetype::Of<PlayerPortal::PlayerPortal>();
    auto sound = Archetype::Of<App::Client::Battle::Audio::AudioEffect>();

    const Sight sights[] = {
        {"monster", 14.9f, monster, 19},
        {"monster at the border", 15, monster, 0},
        {"capture target with its attack radius", 39.9f, capturable, 35},
        {"capture target at the border", 40, capturable, 0},
        {"near monster on the minimap", 10, onMinimap, 23},
        {"far monster on the minimap", 30, onMinimap, 19},
        {"monster on a teammate's minimap", 130, onMinimap, 19},
        {"monster on nobody's minimap", 150, onMinimap, 0},
        {"loot for everybody", 500, onEveryMinimap, 25},
        {"enemy keeps his kills to himself", 10, fighter, 21, 2},
        {"far enemy", 20, fighter, 0, 2},
        {"far teammate", 500, fighter, 21, 1},
        {"invisible enemy", 10, invisible, 0, 2},
        {"invisible teammate", 500, invisible, 21, 1},
        {"astral enemy", 10, astral, 0, 2},
        {"astral enemy on his way back", 10, leavingAstral, 29, 2},
        {"astral teammate", 10, astral, 25, 1},
        {"for a stranger", 10, monster, 0, 0, VisibleBy::Stranger},
        {"for the player", 10, monster, 19, 0, VisibleBy::Player},
        {"of his team, for a stranger", 10, monster, 23, 1, VisibleBy::Stranger},
        {"for a teammate's enemies", 10, monster, 0, 0, VisibleBy::EnemiesOfTeammate},
        {"for a stranger's enemies", 10, monster, 19, 0, VisibleBy::EnemiesOfStranger},
        {"effect without an end", 10, effect, 0},
        {"looping effect", 18.9f, loopingEffect, 27},
        {"looping effect at the border", 19, loopingEffect, 0},
        {"long dead enemy", 10, longDead, 0, 2},
        {"long dead teammate", 10, longDead, 0, 1},
        {"status", 14.9f, status, 23},
        {"status at the border", 15, status, 0},
        {"portal", 39.9f, portal, 17},
        {"portal at the border", 40, portal, 0},
        {"sound", 14.9f, sound, 21},
        {"sound at the border", 15, sound, 0},
        {"monster beside the watched teammate", 90, monster, 19, 0, VisibleBy::Everybody, Watches::Teammate},
        {"monster beside the watching player", 10, monster, 0, 0, VisibleBy::Everybody, Watches::Teammate},
        {"monster beside who watches nobody", 10, monster, 19, 0, VisibleBy::Everybody, Watches::SomebodyGone},
        {"enemy's astral teammate, beside the watched one", 90, astral, 0, 2, VisibleBy::Everybody, Watches::Teammate},
    };
    // a second one of its kind adds its record and nothing else
    for (auto& sight : sights)
        EXPECT_EQ(SnapshotBytes(sight, 2) - SnapshotBytes(sight, 1), sight.Bytes) << sight.What;
}

// Warnings on the ground are as large as 8 units. The player needn't be told of his own while he aims, as his client
// draws them. Effects matter as long as he could still run to them: here at one unit per tick.
TEST(SendSnapshot, ShowsWarningsAndEffectsThatReachThePlayer)
{
    Preload::AddTypes<>();
    Preload preload({{"GameConfig.asset", R"({ "$type": "GameConfig", "PlayerConfig": { "Stats": {
                           "Min": { "HealthCap": 1 }, "Max": { "HealthCap": 1, "Speed": 20 } } } })"},
                     {"Aimed.asset", R"({ "$type": "AbilityConfig", "InteractiveCasting": true })"},
                     {"Plain.asset", R"({ "$type": "AbilityConfig" })"}});
    Lib::Engine::Clock::SetFixedStep(0.05);

    const struct
    {
        const char* What;
        float Distance;
        const char* Ability; // none for an effect
        bool IsOwn;
        bool IsInAttackPreparation;
        int RemainingFrames;
        bool IsSent;
    } cases[] = {
        {"warning", 22.9f, "Aimed", false, true, 0, true},
        {"warning at the border", 23, "Aimed", false, true, 0, false},
        {"own warning", 5, "Aimed", true, true, 0, false},
        {"own warning without aiming", 5, "Plain", true, true, 0, true},
        {"own warning where nobody aims", 5, "Aimed", true, false, 0, true},
        {"effect", 32.9f, nullptr, false, true, 10, true},
        {"effect that ends before", 33.1f, nullptr, false, true, 10, false},
        {"long effect", 39.9f, nullptr, false, true, 100, true},
        {"long effect at the border", 40, nullptr, false, true, 100, false},
    };
    for (auto& c : cases)
    {
        Match match;
        PacketReceiver receiver;
        match.Connect(match.player, receiver);
        match.sender->SetInAttackPreparation(c.IsInAttackPreparation);
        if (c.Ability)
        {
            auto* ability = Preload::Resources().FindAtPath<Configs::AbilityConfig>(c.Ability);
            auto warning = match.Add(c.Distance, Archetype::Of<Casting::SpoilerComponent>());
            match.entities.Set(warning, Casting::SpoilerComponent(ResourceId<Configs::AbilityConfig>::GetId(ability),
                                                                  c.IsOwn ? match.player : match.teammate));
        }
        else
        {
            auto effect =
                match.Add(c.Distance, Archetype::Of<Effect::FeedbackComponent, Lifecycle::DeactivationTimer>());
            match.entities.Set(effect, Lifecycle::DeactivationTimer(c.RemainingFrames));
        }
        match.world.UpdateSimulation();

        Client client(Mechanic::Battle::ReplicatedBattleTypes());
        client.ReadSchemas(receiver.Schemas.at(0));
        client.Read(receiver.Snapshots.at(0));
        Query sent = client.Entities.MakeQuery().Any<Casting::SpoilerComponent, Effect::FeedbackComponent>();
        EXPECT_EQ(sent.Count(), c.IsSent ? 1 : 0) << c.What;
    }
}

namespace
{

// Notes what it is told: new schemas, snapshots, important and reliable events.
class Noting final : public PacketReceiver
{
public:
    std::string Calls;
    bool Fails = false;

    void HandleNewSchemas(Payload) override { Calls += 'N'; }
    void HandleSnapshot(Payload, std::int32_t) override
    {
        if (Fails)
            throw InvalidOperationError("connection lost");
        Calls += 'S';
    }
    void HandleImportantEvents(Payload) override { Calls += 'I'; }
    void HandleReliableEvents(Payload, std::int32_t frame) override { Calls += "R" + std::to_string(frame); }
};

}

TEST(SendSnapshot, RepeatsReportsAndRecovers)
{
    using namespace Mechanic::Battle::Events;
    Match match;
    Noting first, second;
    match.Connect(match.player, first);
    match.Connect(match.teammate, second);
    auto monster = match.Add(110, Archetype::Of<ActorIdComponent>());
    RecordedLog log;

    std::string trace;
    for (int tick = 0; tick < 20; ++tick)
    {
        // seen in the tick after
        if (tick == 2)
            Impl::Server::EventComponentSystem::CreateEvent(match.entities, Payload::DamageEvent{},
                                                            Impl::Server::EventClientImportance::Important);
        if (tick == 11)
            match.entities.DestroyEntity(monster);
        if (tick == 11 || tick == 14) // what ends meanwhile is told all the same
            match.sender->Invalidate(match.participants.Subjects.EntryAt(1).Key);
        first.Fails = tick == 17;
        second.Calls.clear();
        match.world.UpdateSimulation();
        trace += second.Calls + " ";
        EXPECT_FALSE(match.entities.Has<Snapshot::TagMainPlayer>(match.player)) << tick;
    }
    EXPECT_EQ(trace, "NS S S NSI SI SI SI SI SI S S NSR11 S S NS S S S S S ");
    EXPECT_EQ(log.Lines().size(), 1u);
    // the monster was in the second player's view only
    EXPECT_EQ(first.Calls.find('R'), std::string::npos);
}

// Distances are measured from the player. Two of them hear of the same event, each what it is to him.
TEST(SendSnapshot, SendsEventsToWhomTheyConcern)
{
    using namespace Mechanic::Battle::Events;
    using Impl::Server::EventClientImportance;
    using Impl::Server::EventComponentSystem;
    enum Who
    {
        Nobody,
        Player,
        Stranger,
        Invisible,
        Astral
    };
    const struct
    {
        const char* What;
        float Distance;
        EventClientImportance Importance;
        Who Subject;
        bool IsHeard;
    } cases[] = {
        {"at the border", 15, EventClientImportance::Important, Nobody, true},
        {"beyond", 15.1f, EventClientImportance::Important, Nobody, false},
        {"reliable, at the border", 40, EventClientImportance::Reliable, Nobody, true},
        {"reliable, beyond", 40.1f, EventClientImportance::Reliable, Nobody, false},
        {"about somebody", 5, EventClientImportance::Important, Stranger, true},
        {"about somebody invisible", 5, EventClientImportance::Important, Invisible, false},
        {"about somebody in the astral world", 5, EventClientImportance::Important, Astral, false},
        {"anywhere", -1, EventClientImportance::Important, Nobody, true},
        {"for the player", -1, EventClientImportance::Important, Player, true},
        {"for somebody else", -1, EventClientImportance::Important, Stranger, false},
    };
    for (auto& c : cases)
    {
        Match match;
        PacketReceiver receiver;
        match.Connect(match.player, receiver);
        Entity subjects[] = {Entity::Null, match.player, match.Add(300, {}),
                             match.Add(300, Archetype::Of<InvisibilityStatus>()),
                             match.Add(300, Archetype::Of<InAstralWorld>())};

        auto event = EventComponentSystem::CreateEvent(match.entities, Payload::DamageEvent{}, c.Importance);
        if (c.Distance >= 0)
            match.entities.Add(event, EventPosition{{600 + c.Distance, 600}});
        if (c.Subject != Nobody)
            match.entities.Add(event, EventSubject{subjects[c.Subject]});
        match.world.UpdateSimulation();
        match.world.UpdateSimulation();
        EXPECT_EQ(receiver.ImportantEvents.size() + receiver.ReliableEvents.size(), c.IsHeard ? 1u : 0u) << c.What;
    }
}

TEST(SendSnapshot, TellsEachPlayerWhoseHealthChanged)
{
    using Mechanic::Battle::Events::Impl::Server::EventClientImportance;
    using Mechanic::Battle::Events::Impl::Server::EventComponentSystem;
    using Mechanic::Battle::Events::Payload::HealthChangedEvent;
    Match match;
    match.entities.Set(match.teammate, TransformComponent({605, 600}, 0));
    match.entities.Add<TagAlive>(match.player);
    PacketReceiver receivers[2];
    match.Connect(match.player, receivers[0]);
    match.Connect(match.teammate, receivers[1]);

    EventComponentSystem::CreateEvent(match.entities, HealthChangedEvent(match.player, -7, {}),
                                      Mechanic::Battle::Vector2(600, 600), EventClientImportance::Reliable);
    match.world.UpdateSimulation();
    match.world.UpdateSimulation();

    // others are enemies, teammates too
    const std::uint8_t expected[] = {HealthChangedEvent::Self, HealthChangedEvent::Enemy};
    for (int i = 0; i < 2; ++i)
    {
        Client client(Mechanic::Battle::ReplicatedBattleTypes());
        for (auto& schemas : receivers[i].Schemas)
            client.ReadSchemas(schemas);
        auto events = client.Read(receivers[i].ReliableEvents.at(0));
        EXPECT_EQ(client.Entities.Get<HealthChangedEvent>(events.at(0)).EventParam(), expected[i]) << i;
    }
}
