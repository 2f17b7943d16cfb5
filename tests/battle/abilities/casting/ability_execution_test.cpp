#include "battle/abilities/casting/ability_execution.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/attack_statistics.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "engine/ecs/buffer.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"
#include "tests/support/recorded_services.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using namespace Component;
using namespace Component::Aiming;
using Component::Casting::CastingComponent;
using Component::Inventory::Card;
using Component::Inventory::ConsumableSlot;
using Configs::AbilityConfig;
using Configs::AbilityType;
using Lines = std::vector<std::string>;

class Abilities : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Preload::AddTypes<>();
        RegisterBattleComponents();
    }

    Abilities()
    {
        Entities.Add(Caster, Movement::LookDirection{{0, 1}});
        Near = CreateActorAt(1);
        Far = CreateActorAt(5);
    }

    Entity CreateActorAt(float x)
    {
        auto actor = Battle.CreateActor();
        Entities.Set(actor, Space::TransformComponent({x, 0}, 0));
        return actor;
    }

    template <class T = AbilityConfig>
    static T& Find(const char* name)
    {
        return *Preload::Resources().FindAtPath<T>(name);
    }

    void Execute(const AbilityConfig& ability, bool isInAttackPreparation = true, int slot = -1)
    {
        System::AbilityExecution(Battle.World, Services.For(_identities), isInAttackPreparation)
            .ExecuteAbility(Caster, Entities.Get<Identity>(Caster), ability, AbilityType::Attack, false, slot);
    }

    template <class TEvent>
    int Count()
    {
        ECS::Query events = Entities.MakeQuery().All<TEvent>().IncludeDisabled();
        return events.Count();
    }

    Preload Content{{
        {"Graph.asset", R"({ "$type": "EffectConfig", "InheritTransform": "Position" })"},
        {"Sword.asset", R"({ "$type": "AbilityConfig", "_effect": "Preloaded/Graph", "CastingDuration": 2 })"},
        {"Bow.asset", R"({ "$type": "AbilityConfig", "_effect": "Preloaded/Graph", "CastingDuration": 2,
                           "InteractiveCasting": true, "DirectionLockDuration": 0.5 })"},
        {"Nothing.asset", R"({ "$type": "AbilityConfig" })"},
        {"Card.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Bow", "_metaUid": "bow_card" })"},
        {"Potion.asset", R"({ "$type": "ConsumableConfig", "Capacity": 9, "_abilityConfig": "Preloaded/Sword" })"},
        {"Bomb.asset", R"({ "$type": "ConsumableConfig", "Capacity": 9, "_abilityConfig": "Preloaded/Bow" })"},
    }};
    EffectBattle Battle;
    ECS::EntityManager& Entities = Battle.World.EntityManager();
    Entity Caster = Battle.Caster;
    Entity Near, Far;
    RecordedServices Services;

private:
    IdentityFabric _identities{0};
};

}

TEST_F(Abilities, AimByHandFirst)
{
    struct
    {
        const char* Aims; // m: by hand at nobody, p and s: primary and secondary target, y: prey
        bool IsPrimaryNear;
        bool IsSecondaryNear;
        bool ThroughColliders;
        Entity Expected;
    } cases[] = {
        {"mps", true, true, true, Entity::Null}, {"ps", false, true, true, Near}, {"ps", false, true, false, Far},
        {"ps", true, false, true, Near},         {"psy", true, true, true, Near}, {"s", false, true, true, Near},
        {"s", false, true, false, Entity::Null}, {"y", true, true, true, Far},    {"", true, true, true, Entity::Null},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Aims);
        Entities.Remove<ManualAim>(Caster);
        Entities.Remove<PrimaryAutoAim>(Caster);
        Entities.Remove<SecondaryAutoAim>(Caster);
        Entities.Remove<Mob::Prey>(Caster);
        for (char aim : std::string(c.Aims))
            if (aim == 'm')
                Entities.Add(Caster, ManualAim{Entity::Null});
            else if (aim == 'p')
                Entities.Add(Caster, PrimaryAutoAim{c.IsPrimaryNear ? Near : Far, 0, AbilityType::Attack});
            else if (aim == 's')
                Entities.Add(Caster, SecondaryAutoAim{c.IsSecondaryNear ? Near : Far, 0});
            else
                Entities.Add(Caster, Mob::Prey{Far, 0});
        IdentityFabric identities{0};
        System::AbilityExecution execution(Battle.World, Services.For(identities), true);
        EXPECT_EQ(execution.GetAimedEntity(Caster, c.ThroughColliders), c.Expected);
    }
}

TEST_F(Abilities, StartTheirEffectAndTellOfIt)
{
    auto& bow = Find("Bow");
    auto& sword = Find("Sword");
    Entities.Add(Caster, PrimaryAutoAim{Far, 0, AbilityType::Attack});
    Entities.Add(Far, Stats::Health{30});
    Entities.Add(Far, Stats::HealthMax{{0, 120, 0, 0}});
    Entities.Add(Caster, Server::Component::AttackStatistics{});
    auto card = ResourceId<Configs::CardConfig>::GetId(&Find<Configs::CardConfig>("Card"));
    Entities.Add(Caster, ECS::Buffer<Card>{{}, {}, {card}});
    ECS::Query effects = Entities.MakeQuery().All<Component::Effect::EffectComponent>().IncludeDisabled();

    struct
    {
        const AbilityConfig& Ability;
        bool IsInAttackPreparation;
        float TimeLeft; // of the cast that is still there; below -9 there is none
        float Preparation;
        bool TellsCooldown; // clients start that of held abilities themselves
    } cases[] = {
        {bow, true, 1.5f, 0.25f, false}, {bow, true, -2, 1, false}, {bow, true, -10, 0, false},
        {bow, false, 1.5f, 0, true},     {sword, true, 1, 0, true},
    };
    int attacks = 0;
    for (auto& c : cases)
    {
        SCOPED_TRACE(&c - cases);
        Entities.Remove<CastingComponent>(Caster);
        Entities.Remove<VisualDirectionLock>(Caster);
        if (c.TimeLeft > -9)
            Entities.Add(Caster, CastingComponent{}).TimeLeft = c.TimeLeft;
        auto cooldowns = Count<Events::Payload::AbilityCooldownEvent>();
        auto before = effects.Count();
        Execute(c.Ability, c.IsInAttackPreparation, 1);
        Battle.World.FindSystem<System::CooldownSystem>()->DecreaseAbilityCooldown(
            Caster, ResourceId<AbilityConfig>::GetId(&c.Ability), 100);

        ASSERT_EQ(effects.Count(), before + 1);
        auto& effect = Entities.Get<Component::Effect::EffectComponent>(effects.Entities().back());
        EXPECT_EQ(effect.RootAbility.Resource(), &c.Ability);
        EXPECT_EQ(effect.Aim, Far);
        EXPECT_EQ(effect.InheritTransform, Space::FollowParentModes::Position);
        EXPECT_EQ(effect.Preparation, c.Preparation);
        EXPECT_EQ(Count<Events::Payload::AbilityCooldownEvent>() - cooldowns, c.TellsCooldown);
        EXPECT_EQ(Entities.Has<VisualDirectionLock>(Caster), c.IsInAttackPreparation);
        EXPECT_EQ(Entities.Get<Server::Component::AttackStatistics>(Caster).NumAttacks, ++attacks);
        EXPECT_EQ(Entities.Get<Server::Bots::Execution::LastExecutedAbility>(Caster).Ability.Resource(), &c.Ability);

        auto name = c.Ability.Name();
        auto source = &c.Ability == &bow ? "'bow_card'" : "''";
        EXPECT_EQ(Services.TakeLines(), (Lines{Caster.ToString() + " has cast " + name + " as 0",
                                               Caster.ToString() + " uses " + name + " from slot 1 on " +
                                                   Far.ToString() + ", 30 0.25, source " + source}));
    }
}

TEST_F(Abilities, DoNothingWithoutAChargeOrAnEffect)
{
    RecordedLog log;
    Execute(Find("Sword"));
    Services.TakeLines();
    Execute(Find("Sword"));
    Execute(Find("Nothing"));
    EXPECT_EQ(Services.TakeLines(), Lines{});
    EXPECT_EQ(log.Lines(), (Lines{"Error: [Cooldown for ability Sword was not finished yet!]",
                                  "Error: Tried emitting a null effect"}));
}

TEST_F(Abilities, ArePaidFromTheSlotThatHasThem)
{
    auto potion = ResourceId<Configs::ConsumableConfig>::GetId(&Find<Configs::ConsumableConfig>("Potion"));
    auto bomb = ResourceId<Configs::ConsumableConfig>::GetId(&Find<Configs::ConsumableConfig>("Bomb"));
    IdentityFabric identities{0};
    System::AbilityExecution execution(Battle.World, Services.For(identities), true);

    // an empty slot, a bomb, no potion, two and three potions
    struct
    {
        int Slot;
        std::vector<int> Left;
    } cases[] = {
        {4, {0, 1, 0, 2, 2}}, {-1, {0, 1, 0, 1, 3}}, {1, {0, 1, 0, 1, 3}}, // the potion was dropped there
        {0, {0, 1, 0, 1, 3}}, {9, {0, 1, 0, 1, 3}},  {2, {0, 1, 0, 2, 3}}, // used up during the cast
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Slot);
        using Configs::Consumables::ConsumableFamily;
        Entities.Add(Caster, ECS::Buffer<ConsumableSlot>{{},
                                                         {ConsumableFamily::Heal, bomb, 1},
                                                         {ConsumableFamily::Heal, potion, 0},
                                                         {ConsumableFamily::Heal, potion, 2},
                                                         {ConsumableFamily::Heal, potion, 3}});
        execution.HandleConsumableUsed(Find("Sword"), Caster, c.Slot);
        std::vector<int> left;
        for (auto& slot : Entities.Get<ECS::Buffer<ConsumableSlot>>(Caster))
            left.push_back(slot.Count);
        EXPECT_EQ(left, c.Left);
        EXPECT_EQ(Services.TakeLines().size(), c.Slot == 2 ? 0u : 1u);
    }
}

}
