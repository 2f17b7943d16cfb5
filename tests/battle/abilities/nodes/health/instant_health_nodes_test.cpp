/*
 * Tests the nodes that change health at once: damage, heal and instant death. Each case loads a
 * graph with a single such node behind a hit, sets up a caster with 50 health and a victim with
 * 100, and invokes the hit directly without ticking a battle. The outcome is read from both health
 * values and from the event entities left behind for health changes, attacks and immunities.
 */
#include "battle/abilities/nodes/health/instant_health_nodes.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "engine/ecs/query.h"
#include "tests/battle/abilities/graph_types.h"

#include <gtest/gtest.h>

#include <functional>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using namespace Component::Stats;
using namespace Component::Motion::Status;
using namespace Events::Payload;

// What happened to health, as clients learn it: "-30!" for a critical hit, "9h" for a heal, "9h~" for one over time.
std::string ChangesOf(ECS::Query changes, Entity target)
{
    // Each change starts with a space, so " -30" stands for exactly one change and an empty text
    // for none.
    std::string text;
    changes.ForEach([&](HealthChangedEvent& change) {
        if (change.TargetEntity == target)
            text += " " + std::to_string(change.HealthDelta) + (change.IsHeal() ? "h" : "") +
                    (change.IsCrit() ? "!" : "") + (change.IsDps() ? "~" : "");
    });
    return text;
}

}

TEST(HealthNodes, HitHealAndKill)
{
    AddTypes();
    // Damage is the amount plus the multiplied attack, less the defence: 30 + 2 * 10 gives 50, and
    // 30 - 10 gives 20. Fractions are taken of the maximum, 1000 unless a case sets another, so a
    // heal of 0.25 gives 250.
    struct
    {
        const char* Node;
        // Runs after both actors have their basic components, so it can add to them, overwrite
        // them or take them away. It may be empty.
        std::function<void(ECS::EntityManager& entities, Entity caster, Entity victim)> Prepare;
        // Health stays between 0 and the maximum: a heal of 2000 stops at 1000, one of -200 at 0.
        // Negative damage doesn't heal, so the victim of the huge negative fraction keeps its 100.
        int Victim, Caster; // health afterwards, of 100 and 50
        // Events carry the full amount rather than what health could take: " -300" for a victim
        // that had 100. An amount too large for an int is reported as 2147483647.
        const char* VictimChanges;
        // Leech gives back half of the damage here, 40 for 80. For 300 that would be 150, but the
        // victim had only 100, so the caster gains 100. Returned damage is half of 7, and 3.5 is
        // rounded to 4.
        const char* CasterChanges = "";
        // A blocked hit still counts as an attack and adds an immunity event; heals count as no
        // attack.
        int Attacks = 1;
        int Immunities = 0;
    } cases[] = {
        {R"("InstantDamage", "Amount": 30, "StatMultiplier": 0)", {}, 70, 50, " -30"},
        {R"("InstantDamage", "Amount": 30, "StatMultiplier": 0, "CritChance": true)",
         [](auto& entities, Entity caster, Entity) {
             // A chance of 2 is beyond certainty, so the test doesn't depend on luck. The amount
             // of 2 doubles the 30 to 60.
             entities.Add(caster, CriticalChance{{0, 2, 0, 0}});
             entities.Add(caster, CriticalAmount{{0, 2, 0, 0}});
         },
         40, 50, " -60!"},
        {R"("InstantDamage", "Amount": 30, "StatMultiplier": 0, "ApplyDefense": true)",
         [](auto& entities, Entity, Entity victim) { entities.Add(victim, Defence{{0, 10, 0, 0}}); }, 80, 50, " -20"},
        {R"("InstantDamage", "Amount": 30, "StatMultiplier": 2)",
         [](auto& entities, Entity caster, Entity) { entities.Add(caster, Attack{{0, 10, 0, 0}}); }, 50, 50, " -50"},

        // immunity
        {R"("InstantDamage", "Amount": 30, "StatMultiplier": 0, "DamageType": "WeaponDamage")",
         [](auto& entities, Entity, Entity victim) { entities.template Add<ImmuneToWeaponDamageStatus>(victim); }, 100,
         50, "", "", 1, 1},
        {R"("InstantDamage", "Amount": 30, "StatMultiplier": 0, "DamageType": "SpecialDamage")",
         [](auto& entities, Entity, Entity victim) { entities.template Add<ImmuneToWeaponDamageStatus>(victim); }, 70,
         50, " -30"},
        {R"("InstantDamage", "Amount": 30, "StatMultiplier": 0, "DamageType": "SpecialDamage")",
         [](auto& entities, Entity, Entity victim) { entities.template Add<InAstralWorld>(victim); }, 100, 50, "", "",
         1, 1},
        {R"("InstantDamage", "Amount": 30, "StatMultiplier": 0)",
         [](auto& entities, Entity, Entity victim) { entities.template Add<InAstralWorld>(victim); }, 70, 50, " -30"},

        // a share of the maximum, whatever the stats
        {R"("InstantDamage", "Amount": -3e38, "ValueChangeType": "Fraction")", {}, 100, 50, " 2147483647"},
        {R"("InstantDamage", "Amount": 0.05, "ValueChangeType": "Fraction", "ApplyDefense": true, "CritChance": true)",
         [](auto& entities, Entity caster, Entity victim) {
             // None of these three stats may matter: 0.05 of 1000 is 50, neither doubled nor
             // lowered by 10.
             entities.Add(caster, CriticalChance{{0, 2, 0, 0}});
             entities.Add(caster, CriticalAmount{{0, 2, 0, 0}});
             entities.Add(victim, Defence{{0, 10, 0, 0}});
         },
         50, 50, " -50"},
        {R"("InstantDamage", "Amount": 0.5, "ValueChangeType": "Fraction")",
         [](auto& entities, Entity, Entity victim) {
             // Both components are there already, hence Set and not Add. Half of the new maximum
             // is 50000.
             entities.Set(victim, Health{100000});
             entities.Set(victim, HealthMax{{0, 100000, 0, 0}});
         },
         50000, 50, " -50000"},

        // leech: no more than the victim had
        {R"("InstantDamage", "Amount": 80, "StatMultiplier": 0)",
         [](auto& entities, Entity caster, Entity) { entities.Add(caster, Leech{{0, 0.5f, 0, 0}}); }, 20, 90, " -80",
         " 40h~"},
        {R"("InstantDamage", "Amount": 300, "StatMultiplier": 0)",
         [](auto& entities, Entity caster, Entity) { entities.Add(caster, Leech{{0, 0.5f, 0, 0}}); }, 0, 150, " -300",
         " 100h~"},
        {R"("InstantDamage", "Amount": 80, "StatMultiplier": 0, "IgnoreLeech": true)",
         [](auto& entities, Entity caster, Entity) { entities.Add(caster, Leech{{0, 0.5f, 0, 0}}); }, 20, 50, " -80"},

        // returned damage: halves to the even number
        {R"("InstantDamage", "Amount": 7, "StatMultiplier": 0)",
         [](auto& entities, Entity, Entity victim) { entities.Add(victim, ReturnDamageStatus{0.5f}); }, 93, 46, " -7",
         " -4"},

        {R"("InstantHeal", "Amount": 0.25, "ValueChangeType": "Fraction")", {}, 350, 50, " 250h", "", 0},
        {R"("InstantHeal", "Amount": 2000)", {}, 1000, 50, " 2000h", "", 0},
        {R"("InstantHeal", "Amount": -200)", {}, 0, 50, " -200h", "", 0},
        {R"("InstantHeal", "Amount": 20)",
         [](auto& entities, Entity, Entity victim) { entities.template Remove<TagAlive>(victim); }, 100, 50, "", "", 0},
    };
    for (auto& c : cases)
    {
        // Several cases share the same node text, so the index tells them apart.
        SCOPED_TRACE(std::string(c.Node) + " " + std::to_string(&c - cases));
        GraphFiles files;
        // The node text begins with the quoted type name and may go on with settings, so it has to
        // follow "$type" directly.
        auto& graph = files.Load("Graph", R"("Nodes": { "hit": { "$type": "HitNode" }, "node": { "$type": )" +
                                              std::string(c.Node) + R"( } }, "Edges": [ "hit.OnHit -> node.Invoke" ])");
        RunningEffect effect(graph);
        auto& entities = effect.EntityManager();
        auto add = [&](int health) {
            auto entity = entities.CreateEntity(ECS::Archetype::Of<TransformComponent, TagAlive>());
            entities.Add(entity, Component::Identity(entity.Index));
            entities.Add(entity, Health{health});
            entities.Add(entity, HealthMax{{0, 1000, 0, 0}});
            return entity;
        };
        entities.CreateEntity();
        auto caster = add(50);
        auto victim = add(100);
        // Calling an empty std::function would throw.
        if (c.Prepare)
            c.Prepare(entities, caster, victim);

        auto context = effect.Context();
        // The caster has to be in the context before the hit, since attack, leech and returned
        // damage concern it.
        context.EffectComponent.Caster = caster;
        NodeOf<HitNode>(graph, "hit").Hitter.OnHit.Invoke(context, victim);

        EXPECT_EQ(entities.Get<Health>(victim).Value, c.Victim);
        EXPECT_EQ(entities.Get<Health>(caster).Value, c.Caster);
        ECS::Query changes = entities.MakeQuery().All<HealthChangedEvent>().IncludeDisabled();
        ECS::Query attacks = entities.MakeQuery().All<ActorAttackedEvent>().IncludeDisabled();
        ECS::Query immunities = entities.MakeQuery().All<ImmuneEvent>().IncludeDisabled();
        EXPECT_EQ(ChangesOf(changes, victim), c.VictimChanges);
        EXPECT_EQ(ChangesOf(changes, caster), c.CasterChanges);
        EXPECT_EQ(attacks.Count(), c.Attacks);
        EXPECT_EQ(immunities.Count(), c.Immunities);
    }
}

TEST(HealthNodes, KillOnlyWhoIsThere)
{
    AddTypes();
    GraphFiles files;
    auto& graph =
        files.Load("Graph", R"("Nodes": { "hit": { "$type": "HitNode" }, "kill": { "$type": "InstantDeath" } },
        "Edges": [ "hit.OnHit -> kill.Invoke" ])");
    RunningEffect effect(graph);
    auto& entities = effect.EntityManager();
    auto victim = entities.CreateEntity();
    auto& onHit = NodeOf<HitNode>(graph, "hit").Hitter.OnHit;
    onHit.Invoke(effect.Context(), victim);
    EXPECT_TRUE(entities.Has<TagInstantDeath>(victim));
    // The handle now refers to an entity that is gone. The second hit has no expectation of its
    // own; it passes if invoking it does no harm.
    entities.DestroyEntity(victim);
    onHit.Invoke(effect.Context(), victim);
}

}
