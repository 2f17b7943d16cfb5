/*
 * Plays an ability's cooldown tick by tick: charges are spent through the CooldownSystem, then
 * battle ticks run until they are back. The tests first preload configs from JSON text and then
 * build an EffectBattle, so on leaving the scope the battle is destroyed before the configs it was
 * started with. The last test goes further round: it puts an ultimate on cooldown through a
 * component, lets an effect graph shorten it and reads the result from the change events. Expected
 * times follow from a tick of 0.066 s.
 */
#include "battle/abilities/casting/cooldown_system.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "config/abilities/card_config.h"
#include "engine/ecs/buffer.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using Component::Casting::RefreshUltimateCooldownComponent;
using Component::Inventory::Card;
using Configs::AbilityConfig;
using System::CooldownSystem;

// The type is followed by a comma, so members has to hold at least one JSON member for the text to
// be well formed.
std::string AbilityText(const std::string& members) { return R"({ "$type": "AbilityConfig", )" + members + " }"; }

class Cooldowns : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Preload::AddTypes<>();
        RegisterBattleComponents();
    }

    // Looks the config up among the preloaded resources, so it is called while the test's Preload
    // is in scope. The name goes without the ".asset" under which the text was preloaded.
    static CooldownSystem::Ability Id(const char* name)
    {
        return CooldownSystem::Ability::GetId(Preload::Resources().FindAtPath<AbilityConfig>(name));
    }
};

}

TEST_F(Cooldowns, TakeAndReturnCharges)
{
    // At 0.066 s a tick, 1 s takes 15.2 ticks, so a charge is back after 16, and two charges that
    // refill one after the other after 31 (2 s are 30.3 ticks). The rollback factor 0.5 makes a
    // single charge take 2 s, hence 31 as well. Without a duration all three uses succeed and a
    // charge is there at once.
    struct
    {
        const char* Members;
        int Uses;          // one after another, of three
        int TicksToCharge; // until there is one again
        int TicksToNone;
    } cases[] = {
        {R"("_cooldownDuration": 1, "CooldownCount": 2)", 2, 16, 31},
        {R"("_cooldownDuration": 1, "CooldownCount": 1, "CooldownRollbackFactor": 0.5)", 1, 31, 31},
        {R"("_cooldownDuration": 0, "CooldownCount": 1)", 3, 0, 1},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Members);
        Preload preload({{"Jump.asset", AbilityText(c.Members)}});
        EffectBattle battle;
        auto& cooldowns = *battle.World.FindSystem<CooldownSystem>();
        auto jump = Id("Jump");
        int uses = 0;
        for (int i = 0; i < 3; ++i)
            uses += cooldowns.TryStartCooldown(battle.Caster, jump);
        EXPECT_EQ(uses, c.Uses);

        int ticks = 0;
        // The limit of 100 ticks ends the loop even if no charge ever returns; the count then
        // differs from the expected one and the test fails instead of hanging.
        for (; !cooldowns.HasUnusedCooldownCharges(battle.Caster, jump) && ticks < 100; ++ticks)
            battle.Tick();
        EXPECT_EQ(ticks, c.TicksToCharge);
        // Goes on from the ticks already counted, so TicksToNone is measured from the uses, not
        // from the first returned charge.
        for (; ticks < c.TicksToNone; ++ticks)
            battle.Tick();
        // The result is the change that was really made: with no cooldown left there is nothing to
        // take off, while a negative amount adds a cooldown in full.
        EXPECT_EQ(cooldowns.DecreaseAbilityCooldown(battle.Caster, jump, 5), 0);
        EXPECT_EQ(cooldowns.DecreaseAbilityCooldown(battle.Caster, jump, -5), -5);
    }
}

TEST_F(Cooldowns, OfAbilitiesWithoutChargesNeverEnd)
{
    Preload preload({{"Jump.asset", AbilityText(R"("CooldownCount": 0)")}});
    EffectBattle battle;
    auto& cooldowns = *battle.World.FindSystem<CooldownSystem>();
    EXPECT_FALSE(cooldowns.HasUnusedCooldownCharges(battle.Caster, Id("Jump")));
    EXPECT_FALSE(cooldowns.TryStartCooldown(battle.Caster, Id("Jump")));
}

TEST_F(Cooldowns, OfUnknownAbilitiesAreDropped)
{
    Preload preload({{"Jump.asset", AbilityText(R"("_cooldownDuration": 0.1)")}});
    EffectBattle battle;
    auto& cooldowns = *battle.World.FindSystem<CooldownSystem>();
    RecordedLog log;
    // The asked change is -5, which for a known ability would be applied in full, so 0 shows that
    // nothing was started for these ids.
    for (std::uint16_t unknown : {0, 2, 999})
        EXPECT_EQ(cooldowns.DecreaseAbilityCooldown(battle.Caster, CooldownSystem::Ability(unknown), -5), 0);
    EXPECT_TRUE(cooldowns.TryStartCooldown(battle.Caster, Id("Jump")));
    // One tick of 0.066 s is shorter than the cooldown of 0.1 s, two make 0.132 s. That Jump still
    // recovers shows that the unknown ids did not disturb the abilities that are known.
    battle.Tick();
    battle.Tick();
    EXPECT_TRUE(cooldowns.HasUnusedCooldownCharges(battle.Caster, Id("Jump")));
    // The three unknown ids together leave one line in the log, and the use of Jump adds none.
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(Cooldowns, OfUltimatesAreShortenedByEffects)
{
    // A fraction counts from the full duration: 0.25 of 10 s is 2.5, whereas a quarter of the
    // remaining 9.934 s would be 2.48 and miss the tolerance of 0.01. A fraction of 2 asks for 20
    // s and is cut to the 9.934 s that are left. A caster who isn't alive gets no reduction.
    struct
    {
        const char* Change;
        bool IsAlive;
        float Decreased; // of the 10 s that it has to wait
    } cases[] = {
        {R"("Amount": 4)", true, 4},
        {R"("Amount": 0.25, "ValueChangeType": "Fraction")", true, 2.5f},
        {R"("Amount": 2, "ValueChangeType": "Fraction")", true, 9.934f}, // a tick has run off
        {R"("Amount": 0)", true, 0},
        {R"("Amount": 4)", false, 0},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Change);
        Preload preload({{"Jump.asset", AbilityText(R"("IsUltimate": true, "_cooldownDuration": 10)")},
                         {"Card.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Jump" })"},
                         {"Graph.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
                "caster": { "$type": "CasterNode" }, "once": { "$type": "RepeaterNode", "RepeaterPart": { "Count": 1 } },
                "quick": { "$type": "DecreaseCooldown", )" +
                                             std::string(c.Change) + R"( } }, "Edges": [ "start.OnStart -> once.Start",
                "caster.CasterCharacter -> once.Target", "once.OnFire -> quick.Invoke" ] })"}});
        EffectBattle battle;
        auto& entities = battle.World.EntityManager();
        auto& cooldowns = *battle.World.FindSystem<CooldownSystem>();
        entities.Add<ECS::Buffer<Card>>(battle.Caster);
        auto card =
            ResourceId<Configs::CardConfig>::GetId(Preload::Resources().FindAtPath<Configs::CardConfig>("Card"));
        // Fills all the skill places, with the ultimate's card in the second and the id 0 in the
        // others, so the system has to find the ultimate among empty places.
        for (int i = 0; i < Card::SKILL_COUNT; ++i)
            entities.Get<ECS::Buffer<Card>>(battle.Caster).Add({i == 1 ? card : ResourceId<Configs::CardConfig>(0)});
        if (c.IsAlive)
            entities.Add(battle.Caster, Component::Stats::TagAlive{});

        // as after the way back from the astral world
        entities.Add<RefreshUltimateCooldownComponent>(battle.Caster);
        // Called directly, without a tick, so that the request is used up and the cooldown of 10 s
        // begins before the graph starts.
        cooldowns.Update();
        EXPECT_FALSE(entities.Has<RefreshUltimateCooldownComponent>(battle.Caster));
        EXPECT_TRUE(cooldowns.IsUltimateInCoolDown(battle.Caster));

        ECS::Query changes = entities.MakeQuery().All<Events::Payload::AbilityCooldownChangedEvent>();
        battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"));
        // Keeps the largest change seen in three ticks. Starting from 0, it gives the same result
        // when no event comes and when an event reports a change of 0.
        float decreased = 0;
        for (int i = 0; i < 3; ++i)
        {
            battle.Tick();
            changes.ForEach([&](Entity, Events::Payload::AbilityCooldownChangedEvent& change) {
                decreased = std::max(decreased, change.Amount);
            });
        }
        EXPECT_NEAR(decreased, c.Decreased, 0.01f);
    }
}

}
