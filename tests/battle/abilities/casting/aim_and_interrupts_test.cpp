/*
 * Checks where a cast is aimed, what breaks it off, and what ends the concentration of an effect
 * already running. Duel puts an enemy 5 away from the fighter and turns a record of button events
 * into one tick; other causes are set as components or fired as event entities beforehand. The
 * tests then read the fighter's components and the effects made. Their numbers lean on the
 * abilities in casting_battle.h: radius 8, interrupt distance 3 and the cast durations.
 */
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/identity/team_id.h"
#include "tests/battle/abilities/casting/casting_battle.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

#include <functional>
#include <numbers>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using namespace Component;
using namespace Component::Aiming;
using Component::Casting::CastingComponent;
using Component::Motion::Status::ConcentrationStatus;
using Component::Motion::Status::SilenceStatus;
using Component::Motion::Status::StunStatus;
using Component::Space::TransformComponent;
using Events::Impl::Server::EventImportance;
using Events::Payload::ActorAttackedEvent;
using Events::Payload::InterruptCastingEvent;
using Mechanic::Inventory::Model::AbilityActionEnum;
using Server::Bots::Execution::AbilityExecuteData;
using enum Mechanic::Inventory::Model::AbilityActionEnum;
using enum Mechanic::Inventory::Model::AbilityActionEventEnum;
using Commands::AbilityEvent;

// A fighter in the middle, and an enemy 5 north of him.
class Duel
{
public:
    Duel() { Tick(); } // so that they may act
    // A test that owns a Duel also fails on a logged line. _log is the last member, so it exists
    // once the fighters are made, but before the constructor's first tick.
    ~Duel() { EXPECT_EQ(_log.Lines(), std::vector<std::string>{}); }

    // The record is processed before the world ticks. Called without arguments this still hands
    // over an empty record, unlike a bare Battle.Battle.Tick().
    void Tick(const std::vector<AbilityEvent>& events = {}, Vector2 move = {0, 0})
    {
        Battle.Process(Fighter, {.MoveDirection = move, .FiredAbilities = events, .FiredConsumables = {}});
        Battle.Battle.Tick();
    }

    // systems see it in the next tick
    template <class T>
    void Fire(const T& event)
    {
        auto entity = Entities.CreateEntity(ECS::Archetype::Of<Events::EventComponent, EventImportance, T>());
        Entities.Set(entity, event);
    }

    void Hit()
    {
        // one bad event doesn't keep the others from their work
        Fire(ActorAttackedEvent{Enemy, Entity{9999, 1}});
        Fire(ActorAttackedEvent{Enemy, Fighter});
    }

    // The fighter stands at the origin, so y is the distance: 3 reaches the interrupt distance, 9
    // leaves the radius of 8.
    void MoveEnemy(float y) { Entities.Set(Enemy, TransformComponent({0, y}, 0)); }

    template <class T>
    bool Has()
    {
        return Entities.Has<T>(Fighter);
    }

    int CountAims()
    {
        ECS::Query aims = Entities.MakeQuery().All<TagManualTarget>();
        return aims.Count();
    }

    CastingBattle Battle;
    ECS::EntityManager& Entities = Battle.Entities;
    Entity Fighter = Battle.CreateFighter({0, 0});
    Entity Enemy = Battle.CreateFighter({0, 5});

private:
    RecordedLog _log;
};

class AimAndInterrupts : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Preload::AddTypes<>();
        RegisterBattleComponents();
    }
};

}

TEST_F(AimAndInterrupts, EffectsGoWhereTheJoystickPoints)
{
    using Records = std::vector<std::vector<AbilityEvent>>;
    Vector2 north{0, 1}, east{1, 0}, south{0, -1};
    // The stick's length is a share of Bolt's radius of 8: half a stick south gives (0, -4), while
    // 900 is cut to 1 and gives (8, 0). A release without a direction keeps the last one, but a
    // press without a direction drops it, and the aim falls on the enemy at (0, 5).
    struct
    {
        const char* Rule;
        Records Ticks;
        Vector2 Aim;
        // Counted clockwise from north: east is 1, so pi / 2, and south is 2, so pi.
        float Rotation; // in quarters of a circle
    } cases[] = {
        {"held", {{{Skill1, east, Pressed}}, {{Skill1, east, Released}}}, {8, 0}, 1},
        {"aimed anew", {{{Skill1, north, Pressed}}, {{Skill1, east, Pressed}}, {{Skill1, east, Released}}}, {8, 0}, 1},
        {"released without a direction", {{{Skill1, east, Pressed}}, {{Skill1, {}, Released}}}, {8, 0}, 1},
        {"given up", {{{Skill1, east, Pressed}}, {{Skill1, {}, Pressed}}, {{Skill1, {}, Released}}}, {0, 5}, 0},
        {"at once", {{{Skill1, south * 0.5f, Released}}}, {0, -4}, 2},
        {"no stick is longer than 1", {{{Skill1, east * 900.0f, Released}}}, {8, 0}, 1},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Rule);
        Duel duel;
        int count = 0;
        for (auto& events : c.Ticks)
        {
            // Effects are taken between the input and the tick, so the aim point is read before
            // the tick can change it. One that was first made in the last tick would not be
            // counted.
            duel.Battle.Process(duel.Fighter, {.FiredAbilities = events, .FiredConsumables = {}});
            for (auto effect : duel.Battle.TakeEffects())
            {
                ++count;
                auto aim = duel.Entities.Get<Component::Effect::EffectComponent>(effect).Aim;
                EXPECT_EQ(duel.Entities.Get<TransformComponent>(aim).Position, c.Aim);
                EXPECT_NEAR(duel.Entities.Get<TransformComponent>(effect).Rotation, c.Rotation * std::numbers::pi / 2,
                            1e-5);
            }
            duel.Battle.Battle.Tick();
        }
        EXPECT_EQ(count, 1);

        // the point ends with its effect
        duel.Tick();
        duel.Tick();
        EXPECT_EQ(duel.CountAims(), 0);
    }
}

TEST_F(AimAndInterrupts, MonstersAimAtTheirPrey)
{
    Duel duel;
    auto& casting = *duel.Battle.World.FindSystem<System::CastingSystem>();
    auto& bolt = *duel.Battle.Id<Configs::AbilityConfig>("Bolt").Resource();
    // The prey's place is given in world units, not as a share of the radius: 3 stays 3, and 20 is
    // cut to 8.
    for (auto [distance, reach] : {std::pair(3.0f, 3.0f), {20.0f, 8.0f}})
    {
        EXPECT_TRUE(casting.InteractiveMobCastUpdate(duel.Fighter, bolt, {distance, 0}, Pressed));
        auto aim = duel.Entities.Get<ManualAim>(duel.Fighter).Value;
        EXPECT_EQ(duel.Entities.Get<TransformComponent>(aim).Position, Vector2(reach, 0));
        EXPECT_FALSE(casting.InteractiveMobCastUpdate(duel.Fighter, bolt, {distance, 0}, Pressed));
        // Otherwise the second pair would meet the first one's cast, and its opening call would
        // return false.
        casting.CancelCasting(duel.Fighter);
    }
}

TEST_F(AimAndInterrupts, AnAttackByHandGoesOnWithItsLastTarget)
{
    for (auto button : {Attack, Skill1})
    {
        Duel duel;
        // The event gets a tick of its own, so the target is remembered before the button goes
        // down. Both presses point east, away from the enemy: Attack keeps him as the target,
        // Skill1 forgets him.
        duel.Fire(ActorAttackedEvent{duel.Fighter, duel.Enemy});
        duel.Tick();
        duel.Tick({{button, Vector2(1, 0), Pressed}});
        EXPECT_EQ(duel.Has<PrimaryAutoAim>(), button == Attack);
        EXPECT_EQ(duel.Entities.Get<OffendedTargets::LastManuallyAttackedTarget>(duel.Fighter).Target,
                  button == Attack ? duel.Enemy : Entity::Null);
    }
}

TEST_F(AimAndInterrupts, CastsEnd)
{
    auto nothing = [](Duel&) {};
    auto stun = [](Duel& duel) { duel.Entities.Add<StunStatus>(duel.Fighter); };
    auto die = [](Duel& duel) { duel.Entities.Remove<Stats::TagAlive>(duel.Fighter); };
    auto silence = [](Duel& duel) { duel.Entities.Add<SilenceStatus>(duel.Fighter); };
    auto hit = [](Duel& duel) { duel.Hit(); };
    auto interrupt = [](Duel& duel) { duel.Fire(InterruptCastingEvent{duel.Fighter}); };
    auto approach = [](Duel& duel) { duel.MoveEnemy(3); };
    auto approachAsFriend = [](Duel& duel) {
        duel.MoveEnemy(3);
        duel.Entities.Set(duel.Enemy, duel.Entities.Get<Teams::TeamId>(duel.Fighter));
    };
    auto flee = [](Duel& duel) { duel.MoveEnemy(9); };

    constexpr int never = 0;
    // Neighbouring cases share a cause and differ in the ability or the team. Bolt sets
    // _isInterruptedByAttack and Trance does not, so the same hit ends only Bolt. Chant requires a
    // target: it ends when the enemy stands at 9, and with an aim by hand there is no cast even
    // after the first tick.
    struct
    {
        const char* Rule;
        AbilityActionEnum Button;
        bool ByHand;
        std::function<void(Duel&)> Happens; // in the second tick
        int Tick;                           // at whose end the cast is gone
        bool KeepsAim = false;
    } cases[] = {
        {"stunned", Skill1, true, stun, 2},
        {"dead", Skill1, true, die, 2},
        {"silent", Skill1, true, silence, 2, true},
        {"the silent may attack", Attack, false, silence, never},
        {"hit", Skill1, true, hit, 2, true},
        {"not to be disturbed", Skill2, false, hit, never},
        {"interrupted", Skill2, false, interrupt, 2},
        {"an enemy comes", Skill1, true, approach, 3},
        {"a friend comes", Skill1, true, approachAsFriend, never, true},
        {"the target is too far", Skill3, false, flee, 2},
        {"an aim by hand is no target", Skill3, true, nothing, 1},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Rule);
        Duel duel;
        AbilityEvent press{c.Button, c.ByHand ? std::optional(Vector2(1, 0)) : std::nullopt, Pressed};
        duel.Tick({press});
        if (duel.Has<CastingComponent>())
            duel.Entities.Add(duel.Fighter, AbilityExecuteData{9});

        int end = duel.Has<CastingComponent>() ? never : 1;
        c.Happens(duel);
        // A tick counts about 0.066, so Bolt and Trance last 20 ticks and Slash 10, well past tick
        // 4. Chant would finish by itself in tick 3 and make an effect; ending in tick 2 with no
        // effect shows that it was broken off.
        for (int tick = 2; tick <= 4 && end == never; ++tick)
        {
            duel.Battle.Battle.Tick();
            if (!duel.Has<CastingComponent>())
                end = tick;
        }
        EXPECT_EQ(end, c.Tick);
        EXPECT_EQ(duel.Has<AbilityExecuteData>(), c.Tick == never);
        EXPECT_EQ(duel.Has<ManualAim>(), c.KeepsAim);
        EXPECT_TRUE(duel.Battle.TakeEffects().empty());

        // what is left of an aim is nothing to the next cast
        if (c.Tick == never || !duel.Has<ManualAim>())
            continue;
        // A silent fighter could not begin Chant, and only a new cast shows whether the old aim is
        // cleared.
        duel.Entities.Remove<SilenceStatus>(duel.Fighter);
        duel.Tick({{Skill3, {}, Pressed}});
        EXPECT_FALSE(duel.Has<ManualAim>());
    }
}

TEST_F(AimAndInterrupts, ConcentrationEnds)
{
    // Focus, the effect of Trance, lasts 9, and nine ticks are only about 0.6, so it cannot run
    // out undisturbed. 1e-45f becomes the smallest positive float: it differs from zero, but its
    // square is zero, and it must not count as walking.
    struct
    {
        const char* Rule;
        std::function<void(Duel&)> Tick;
        int Ticks = 1;
        bool Ends = true;
    } cases[] = {
        {"undisturbed", [](Duel& duel) { duel.Tick(); }, 9, false},
        {"stunned",
         [](Duel& duel) {
             duel.Entities.Add<StunStatus>(duel.Fighter);
             duel.Tick();
         }},
        {"hit",
         [](Duel& duel) {
             duel.Hit();
             duel.Tick();
         }},
        {"an enemy comes",
         [](Duel& duel) {
             duel.MoveEnemy(3);
             duel.Tick();
         },
         2},
        {"he goes", [](Duel& duel) { duel.Tick({}, {0, 0.1f}); }},
        {"the stick drifts", [](Duel& duel) { duel.Tick({}, {0, 1e-45f}); }, 1, false},
        {"he does something else", [](Duel& duel) { duel.Tick({{Skill1, {}, Pressed}}); }},
        {"two things at once", [](Duel& duel) { duel.Tick({{Skill1, {}, Pressed}, {Skill3, {}, Pressed}}); }},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Rule);
        Duel duel;
        // A release without a press executes Trance at once, so its effect is already running
        // after this tick.
        duel.Tick({{Skill2, {}, Released}});
        auto* status = duel.Entities.Find<ConcentrationStatus>(duel.Fighter);
        ASSERT_NE(status, nullptr);
        // Copied now, because the ticks below may remove the component that status points to.
        auto effect = status->Effect;

        for (int i = 0; i < c.Ticks; ++i)
            c.Tick(duel);
        EXPECT_EQ(duel.Has<ConcentrationStatus>(), !c.Ends);
        EXPECT_EQ(duel.Entities.Exists(effect), !c.Ends);
    }
}

}
