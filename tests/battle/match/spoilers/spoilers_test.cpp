#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/match/spoilers/casting_spoiler_system.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "battle/match/spoilers/update_spoiler_system.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component::Aiming;
using namespace Component::Casting;
using Component::Space::TransformComponent;
using Configs::AbilityConfig;

static const AbilityConfig* Ability(std::string_view name)
{
    return Preload::Resources().FindAtPath<AbilityConfig>(name);
}

// Each row goes on where the one before ended.
TEST(Spoilers, FollowTheCasterOrWhatHeAimsAt)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    const std::string placed = R"({ "$type": "AbilityConfig", "CastingDuration": 1, "TargetsEnemy": true,
                                    "_allowSelectPosition": true)";
    Preload preload({{"Jab.asset", R"({ "$type": "AbilityConfig", "CastingDuration": 0 })"},
                     {"Slam.asset", R"({ "$type": "AbilityConfig", "CastingDuration": 1 })"},
                     {"Bomb.asset", placed + "}"},
                     {"Meteor.asset", placed + R"(, "CanUseAbilityThroughColliders": true })"}});
    EffectBattle battle(
        [](ECS::World& world, auto& identities) { world.AddSystem<System::UpdateSpoilerSystem>(identities); });
    auto& entities = battle.World.EntityManager();
    ECS::Query spoilers = entities.MakeQuery().All<SpoilerComponent>();
    const Entity caster = battle.Caster, far = battle.CreateActor(), near = battle.CreateActor(), none = Entity::Null;
    entities.Set(far, TransformComponent({9, 0}, 0));
    entities.Set(near, TransformComponent({3, 0}, 0));

    const struct
    {
        const char* Ability;
        std::function<void()> Before;
        Entity Anchor;
        bool StaysATick = false; // that of the last place, else there would be no warning until the effect's own
    } steps[] = {
        {"Jab", {}, none},
        {"Slam", {}, caster},
        {"Bomb", {}, none},
        {"Bomb", [&] { entities.Add<PrimaryAutoAim>(caster).Value = far; }, far},
        {"Slam", [&] { entities.Add<SecondaryAutoAim>(caster).Value = near; }, caster, true},
        {"Bomb", {}, far},
        {"Meteor", {}, near, true},
        {"Meteor", [&] { entities.Add(caster, ManualAim{far}); }, near},
        {"Slam", {}, far, true},
        {nullptr, {}, none},
        {"Bomb", {}, far},
        {nullptr, {}, none, true},
        {nullptr, {}, none},
        {"Slam", {}, far},
        {nullptr, [&] { entities.DestroyEntity(caster); }, none},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(&step - steps);
        entities.Remove<CastingComponent>(caster);
        if (step.Ability)
            entities.Add(caster, CastingComponent(*Ability(step.Ability), AbilityType::Skill, {}, 0));
        if (step.Before)
            step.Before();
        battle.Tick();

        auto* reference = entities.Find<ReferenceToSpoilerComponent>(caster);
        EXPECT_EQ(reference ? entities.Get<TransformComponent>(reference->Value).Parent : none, step.Anchor);
        EXPECT_EQ(spoilers.Count(), int(step.Anchor != none) + int(step.StaysATick));
    }
}

TEST(Spoilers, GrowWithThePreparation)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    // in the order of the preload: the bad graphs come first
    const struct
    {
        std::string Name, Graph;
        // at half of the preparation; -1 for no shape
        float Radius;
    } cases[] = {
        {"Broken", R"("Nodes": { "a": { "$type": "UniversalCastingSpoilerNode" } })", -1},
        {"Double",
         R"("Nodes": { "a": { "$type": "CircleCastingSpoilerNode" }, "b": { "$type": "RectCastingSpoilerNode" } })",
         -1},
        {"Growing",
         R"("Nodes": { "a": { "$type": "CircleCastingSpoilerNode" }, "b": { "$type": "InteractiveCastingNode" } },
                       "Edges": [ "b.Preparation -> a.Radius" ])",
         0.5f},
        {"Plain", R"("Nodes": {})", -1},
    };
    std::map<std::string, std::string> files;
    for (auto& c : cases)
    {
        files[c.Name + ".asset"] = R"({ "$type": "AbilityConfig", "_effect": "Preloaded/Effects/)" + c.Name + "\" }";
        files["Effects/" + c.Name + ".asset"] = R"({ "$type": "EffectConfig", )" + c.Graph + "}";
    }
    Preload preload(files);
    RecordedLog log;
    ECS::World world("client");
    auto& system = world.AddSystem<System::CastingSpoilerSystem>();

    for (auto& c : cases)
    {
        Configs::ICastingSpoiler shape = Configs::CastingSpoilerCircle{99};
        system.GetCastingSpoiler(Ability(c.Name), 0.5f, shape);
        EXPECT_EQ(shape.index() == 0 ? -1 : std::get<Configs::CastingSpoilerCircle>(shape).Radius, c.Radius) << c.Name;
    }
    ASSERT_EQ(log.Lines().size(), 2u);
    EXPECT_TRUE(log.Lines()[0].contains("Couldn't resolve spoiler for Broken "));
    EXPECT_TRUE(log.Lines()[1].contains("Double has 2 spoiler nodes."));
}

}
