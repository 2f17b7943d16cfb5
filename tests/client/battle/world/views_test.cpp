#include "battle/actors/actor_config.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/motion_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/space/space_components.h"
#include "battle/match/ground/spawn_point_behaviours.h"
#include "battle/match/ground/world_positions.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "battle/stats/status/status_config.h"
#include "client/battle/facade/feed_messages.h"
#include "client/battle/transforms/smooth_transform_proxy.h"
#include "config/ab/curve_config.h"
#include "config/abilities/ability_config.h"
#include "config/loot/loot_config.h"
#include "core/bus/message_pub_sub.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/loop/clock.h"
#include "net/battle/protocol/events/notification_events.h"
#include "net/battle/protocol/events/world_events.h"
#include "tests/client/battle/world/scripted_battle.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Component;
using namespace Shared::Configs;
using Effect::VfxAttachPlace;

class BattleViews : public ScriptedBattle
{
protected:
    static TransformComponent At(float x, float y) { return {{x, y}, 0}; }

    Entity Feedback(std::uint32_t identity, VfxAttachPlace place = VfxAttachPlace::None, std::uint32_t target = 0)
    {
        return Make(Identity(identity), At(3, 4),
                    Effect::FeedbackComponent{IdOf<FeedbackView>("Views/PathOfFire"), place, target});
    }

    Entity Stun(std::uint32_t identity, std::uint32_t target)
    {
        return Make(Identity(identity), Motion::Status::StatusTarget{target},
                    Motion::Status::StatusFeedbackComponent{IdOf<StatusConfig>("Config/Statuses/Stun")});
    }

    Entity Item(std::uint32_t identity)
    {
        return Make(Identity(identity), At(3, 4), Loot::LootComponent{ResourceId<LootConfig>(1), 1, {}, {}});
    }

    Entity Sound(std::uint32_t identity)
    {
        return Make(Identity(identity), At(3, 4), App::Client::Battle::Audio::AudioEffect{0});
    }

    Vector3 PlaceOf(std::uint32_t identity) { return NodeOf(identity)->GetTransform().Position(); }
    bool IsOnScreen(std::uint32_t identity)
    {
        return Entities().Has<Client::Component::TagCameraTarget>(ViewOf(identity));
    }
};

TEST_F(BattleViews, EachKindAppearsAtItsPlaceAndGoes)
{
    const std::pair<const char*, Entity> kinds[] = {
        {"PlayerMale", Fighter(Rival, {3, 4})},
        {"PathOfFire", Feedback(Rival)},
        {"Wolf", Actor(Rival, "Wolf", {3, 4})},
        {"Carrier", Item(Rival)},
        {"Spoiler",
         Make(Identity(Rival), At(3, 4), Casting::SpoilerComponent(IdOf<AbilityConfig>("Config/Abilities/Quake"), {}))},
        {"AudioEffect", Sound(Rival)},
    };
    for (auto [name, entity] : kinds)
    {
        // the second time it comes from the pool, near where it was
        for (float x : {3.0f, 3.5f})
        {
            Server->Entities.Get<TransformComponent>(entity).Position.x = x;
            Tick({entity});
            ASSERT_EQ(Shown(), "2") << name;
            EXPECT_TRUE(NodeOf(Rival)->Name().starts_with(name)) << name;
            EXPECT_EQ(PlaceOf(Rival), Vector3(x, 0, 4)) << name;

            Run(3);
            EXPECT_EQ(Shown(), "2") << name;
            Tick({}, {Rival});
            Run(300);
            EXPECT_EQ(Shown(), "") << name;
        }
    }
}

TEST_F(BattleViews, LateThingsWait)
{
    const Entity stranger = Fighter(3), flame = Feedback(4, VfxAttachPlace::Head, 3), stun = Stun(5, 3);

    Tick({flame, stun, stranger, Feedback(6, VfxAttachPlace::Head, 6)});
    EXPECT_EQ(Shown(), "");

    Name(3, "Stranger");
    Camera->SetActive(false);
    Tick({flame, stun, stranger});
    EXPECT_EQ(Shown(), "");

    Camera->SetActive(true);
    Tick({flame, stun, stranger});
    EXPECT_EQ(Shown(), "3");
    Tick({flame, stun, stranger});
    ASSERT_EQ(Shown(), "3 4 5");
    EXPECT_EQ(&NodeOf(4)->Root(), NodeOf(3));
    EXPECT_EQ(&NodeOf(5)->Root(), NodeOf(3));
    EXPECT_EQ(NodeOf(4)->GetTransform().LocalPosition(), Vector3(0));

    // they go and come back with their carrier
    Tick({flame, stun}, {3});
    EXPECT_EQ(Shown(), "");
    Tick({stranger, flame, stun});
    EXPECT_EQ(Shown(), "3 4 5");
}

TEST_F(BattleViews, OldDataBringsNothingBack)
{
    const Entity wolf = Actor(7);
    Tick({wolf});
    Tick({}, {7});

    Send(SnapshotAndSchemasEvent(Snapshot({wolf}), ServerFrame - 1)), Run();
    EXPECT_EQ(Shown(), "");
    Send(SnapshotAndSchemasEvent(Snapshot({wolf}), ServerFrame)), Run();
    EXPECT_EQ(Shown(), "7");
}

TEST_F(BattleViews, EffectsAndSoundsFade)
{
    Tick({With(Sound(7), DestroyAfterFadeOut{1}), Feedback(8), With(Sound(9), DestroyAfterFadeOut{0})});
    Run(30);
    auto& flame = Entities().Get<FeedbackView>(ViewOf(8));
    flame.FadeOutTime = 0;
    Entities().Add(ViewOf(8), DestroyAfterFadeOut{20});

    // an icon that belongs to the sound
    const Entity icon = Entities().CreateEntity();
    Entities().Add(icon, Client::Component::ParentComponent{ViewOf(7)});

    Tick({}, {7, 8, 9});
    Run(2);
    EXPECT_EQ(Shown(), "7 8");
    EXPECT_TRUE(Entities().Exists(icon));

    // the flame ends with its last particle, and burns again when it is used again
    Run(300);
    EXPECT_EQ(Shown(), "");
    EXPECT_FALSE(Entities().Exists(icon));
    Tick({Feedback(10)});
    Run(30);
    EXPECT_FALSE(Entities().Get<FeedbackView>(ViewOf(10)).NoParticles());
}

TEST_F(BattleViews, AllAreThereOnceAfterAReconnection)
{
    const std::vector all{Fighter(Me, {5, 6}), Actor(7), Stun(8, 7)};
    Tick(all);
    Tick({With(Sound(9), DestroyAfterFadeOut{9})});
    Tick(all, {9});
    ASSERT_EQ(Shown(), "1 7 8 9");

    // it comes between the world's updates, here in a frame with server data
    Tick(all);
    Lines.back()->OnDisconnect.Raise();
    Lines.back()->OnConnect.Raise();
    Facade->BattleScope().World()->UpdatePresentation();
    Run(3);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(Lines.back()->Calls, "BattleInvalidateCall ");

    Tick(all);
    EXPECT_EQ(Shown(), "1 7 8");
    EXPECT_TRUE(IsOnScreen(Me));
    EXPECT_EQ(Camera->GetTransform().Position(), Vector3(5, 0, 6));
}

TEST_F(BattleViews, TheCameraFollowsWhomThePlayerWatches)
{
    const Entity me = Fighter(Me), rival = Fighter(Rival, {8, 9});
    Tick({With(me, Spectation::Spectator{Rival}), rival});
    Run();
    EXPECT_TRUE(IsOnScreen(Rival) && !IsOnScreen(Me));
    EXPECT_EQ(Camera->GetTransform().Position(), Vector3(8, 0, 9));

    Tick({With(me, Spectation::Spectator{77}), rival});
    EXPECT_TRUE(IsOnScreen(Rival));
    EXPECT_EQ(TakeErrors(), 1);

    // the last teammate has fallen, and his body is gone
    Tick({With(me, Spectation::Spectator{Rival}), rival});
    Tick({me}, {Rival});
    Run(3);
    EXPECT_EQ(Camera->GetTransform().Position(), Vector3(8, 0, 9));
    EXPECT_EQ(TakeErrors(), 0);
}

TEST_F(BattleViews, RunnersMoveEvenlyOnBothClocks)
{
    const auto step = static_cast<float>(Lib::Engine::Clock::FixedStep());

    // knocked down, the own one isn't predicted; the server's time is far from his
    const Entity me = With(Fighter(Me), Stats::TagKnockedDown{}), rival = Fighter(Rival);

    Vector3 last[2];
    for (int frame = 0, tick = 0; frame < 120; ++frame)
    {
        if (frame * FrameTime < tick * step)
            Run();
        else
        {
            for (Entity runner : {me, rival})
                Server->Entities.Get<TransformComponent>(runner).Position.x = 6 * step * float(tick);
            Tick({me, rival});
            ++tick;
        }
        for (auto runner : {Me, Rival})
            if (auto way = PlaceOf(runner) - std::exchange(last[runner - 1], PlaceOf(runner)); frame > 30)
            {
                ASSERT_NEAR(way.x, 0.1f, 0.05f) << runner << " in frame " << frame;
            }
    }
}

TEST_F(BattleViews, HeightsAndHeadings)
{
    auto& marker = Lib::Engine::MakeNode("Table");
    marker.GetTransform().SetPosition({3, 1.5f, 4});
    marker.AddComponent<Shared::LootSpawnPointBehaviour>();
    marker.AddComponent<Shared::WorldPositionBehaviour>();

    const auto arc = IdOf<Lib::Engine::CurveConfig>("Config/Effects/Curves/ThrowArc");
    Tick({With(Item(7), Space::TagWorldPositionId{}), Item(8),
          With(Feedback(9), Motion::Space::ThrowToGoal{1, 4, arc, 0.5f}),
          With(Actor(10), Aiming::VisualDirectionLock{{1, 0}, 1})});

    EXPECT_EQ(PlaceOf(7).y, 1.5f);
    EXPECT_EQ(PlaceOf(8).y, 0);
    EXPECT_NEAR(PlaceOf(9).y, 4, 0.1f);
    EXPECT_NEAR(NodeOf(10)->GetTransform().Forward().x, 1, 1e-5f);
}

TEST_F(BattleViews, KillsAreToldByName)
{
    using App::Client::Battle::KillMessage;

    std::string told;
    auto subscription = Lib::Basis::MessagePubSub::Instance().Subscribe<KillMessage>([&](const KillMessage& kill) {
        told = Format("{0} {1}, {2} {3}", int(kill.KillerType), kill.KillerName, int(kill.VictimType), kill.VictimName);
    });
    Tick({Fighter(Me)});

    struct
    {
        std::uint32_t Killer, Victim;
        std::string Actor;
        const char* Told;
        int Errors = 0;
    } cases[] = {
        {Me, Rival, "", "2 Me, 1 Rival"},
        {Rival, Me, "", "1 Rival, 2 Me"},
        {0, Me, "", "0 {{battle_notification.killer.death_zone}}, 2 Me"},
        {7, Rival, "Wolf", "0 {{actor.wolf.name}}, 1 Rival"},
        {7, Rival, "Chest", "0 {{battle_notification.killer.other}}, 1 Rival"},
        {Me, 77, "", "2 Me, 0 ", 1},
    };
    for (auto& c : cases)
    {
        KillEvent kill;
        kill.KillerIdentity = c.Killer;
        kill.VictimIdentity = c.Victim;
        if (!c.Actor.empty())
            kill.KillerActorId = IdOf<Shared::Configs::Actor::ActorConfig>("Config/Actors/" + c.Actor);
        Send(kill);
        EXPECT_EQ(told, c.Told);
        EXPECT_EQ(TakeErrors(), c.Errors) << c.Told;
    }
    subscription.Dispose();
}

}
