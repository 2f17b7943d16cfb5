/*
 * Builds actors from small JSON configs and checks the entities that come out: their component
 * types, their starting numbers, the size of their snapshot record, and that a failed creation
 * leaves no entity behind. The configs are preloaded from the map of files, found by name and
 * passed to the factory together with an entity manager and an identity fabric. The last test
 * stands apart: it needs no entities and only asks a spawn config whether its actor takes part.
 */
#include "battle/foundation/factory/create_actor.h"

#include "battle/actors/actor_category_spawn_config.h"
#include "battle/actors/monster_config.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/replication/snapshot_interest.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/loot_drop_components.h"
#include "config/ab/ab_testing_context.h"
#include "config/loot/loot_drop_table.h"
#include "engine/base/error.h"
#include "tests/support/packets.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Configs::Actor::ActorConfig;
using Configs::Actor::MonsterConfig;
using Lib::Engine::ECS::Archetype;
using Lib::Engine::ECS::Disabled;
using Lib::Engine::ECS::EntityManager;

namespace
{

// Files refer to each other as "Preloaded/" and the name without ".asset", while the tests look
// them up by the bare name. Fields left out matter too: Boar names no strategy and still has to
// get the one-skill component.
const std::map<std::string, std::string> files{
    {"Boar.asset", R"({ "$type": "MonsterConfig", "ColliderRadius": 0.7, "AttackRadius": 2, "Level": 3,
        "Experience": 40, "MaxChasingRemotenessRadius": 12, "Stats": { "HealthCap": 300, "Speed": 4 },
        "LootDropTable": "Preloaded/Table" })"},
    {"Golem.asset", R"({ "$type": "MonsterConfig", "IsAggressive": true, "_strategy": "MobMeleeRangedStrategy",
        "IsVisibleOnMinimap": true, "IsAlwaysVisibleOnMinimap": true })"},
    {"Ent.asset", R"({ "$type": "MonsterConfig", "IsVisibleOnMinimap": true, "_strategy": "MobCircleSkillStrategy",
        "_captureParams": { "IsCapturable": true, "CaptureTime": 5 } })"},
    {"Turret.asset", R"({ "$type": "MonsterConfig", "IsStatic": true })"},
    {"Stray.asset", R"({ "$type": "MonsterConfig", "_strategy": 7 })"},
    {"Chest.asset", R"({ "$type": "ChestConfig", "LootDropTable": "Preloaded/Table" })"},
    {"Altar.asset", R"({ "$type": "StaticEffectSpawnerConfig", "_effectConfig": "Preloaded/Pulse" })"},
    {"Pillar.asset", R"({ "$type": "StaticActorConfig", "IsAlwaysVisibleOnMinimap": true })"},
    {"Portal.asset", R"({ "$type": "PlayerPortalConfig", "IsAlwaysVisibleOnBattleMap": true })"},
    {"Table.asset", R"({ "$type": "LootDropTable" })"},
    {"Pulse.asset", R"({ "$type": "EffectConfig" })"},
};

// T is the type of the returned reference; callers that need more than an ActorConfig, such as the
// preview factory, name the derived type.
template <class T = ActorConfig>
const T& ConfigAt(const char* name)
{
    // The result is dereferenced unchecked, so the name has to be one of the preloaded files.
    return *Preload::Resources().FindAtPath<T>(name);
}

// what an actor adds to a snapshot for players who look at it
std::size_t RecordSize(const ActorConfig& config)
{
    // Only types in the LootAndMobs selection are measured, so a component outside it doesn't
    // change the numbers in the table.
    auto& types = ReplicatedBattleTypes();
    IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);
    // The full name is needed to reach the measuring helper, as this function has the same name.
    // The helper supplies the entity manager, and the lambda only has to return the new actor.
    return Lib::Engine::ECS::Serialization::Tests::RecordSize(
        types, System::ComponentSelections(types).LootAndMobs,
        [&](EntityManager& entities) { return CreateActorAtPosition(entities, identities, {}, 0, config); });
}

}

// Each row pairs a config with types the actor must have, types it must not have, its sleep radius
// and its record size. The rows differ in few flags, so a failing one points to the flag: the
// static Turret, for instance, has neither velocity nor chasing, and its record is 47 where Boar's
// is 51.
TEST(Actors, HaveWhatTheirKindNeeds)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload(files);

    using namespace Component::Actor;
    using Stats::TagAlive;
    // Used as a Lacks entry, where a single one of these types on the actor is enough to fail the
    // row.
    auto velocity = Archetype::Of<Movement::ActualVelocity, Stats::Chasing>();
    auto onMinimap = Archetype::Of<TagActorVisibleOnMinimap>();
    auto alwaysOnMinimap = Archetype::Of<TagAlwaysVisibleOnMinimap>();

    struct
    {
        const char* Config;
        Archetype Has;
        Archetype Lacks;
        // The radius grows with visibility: 25 for Boar, 40 for Ent, which is visible on the
        // minimap, and 600 for Golem, which is always visible there. Pillar sets only the "always"
        // flag, and that alone gives it neither the tag nor a larger radius.
        float SleepRadius;
        std::size_t RecordSize;
    } cases[] = {
        {"Boar",
         Archetype::Of<TagAlive, Mob::TagMonster, Mob::StateBrainSeekingOfAim, MobOneSkillStrategyComponent,
                       Movement::ActualVelocity, Stats::Chasing>(),
         Archetype::Of<Stats::AggressionRadius, Mob::CaptureTargetComponent, TagActorVisibleOnMinimap>(), 25, 51},
        {"Golem",
         Archetype::Of<TagAlive, Stats::AggressionRadius, MobMeleeRangedStrategyComponent, TagActorVisibleOnMinimap,
                       TagAlwaysVisibleOnMinimap>(),
         {},
         600,
         51},
        {"Ent", Archetype::Of<Mob::CaptureTargetComponent, MobCircleSkillStrategyComponent, TagActorVisibleOnMinimap>(),
         Archetype::Of<TagAlive, TagAlwaysVisibleOnMinimap>(), 40, 63},
        {"Turret", Archetype::Of<TagAlive>(), velocity, 25, 47},
        {"Chest", Archetype::Of<TagAlive, Mob::TagChest>(), velocity, 25, 38},
        {"Altar", Archetype::Of<Effect::StaticEffectSpawner>(), Archetype::Of<TagAlive>(), 25, 25},
        {"Pillar", {}, alwaysOnMinimap, 25, 21},
        {"Portal", Archetype::Of<PlayerPortal::PlayerPortal, TagAlwaysVisibleOnBattleMap>(), onMinimap, 25, 21},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Config);
        auto& config = ConfigAt(c.Config);
        // A new manager and fabric for each row keep the actors of earlier rows out of the checks.
        EntityManager entities;
        IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);
        auto actor = CreateActorAtPosition(entities, identities, {3, 4}, 1, config);

        // What is left after taking away the actor's own types is what it lacks. Disabled is added
        // for each row, so an actor also has to come out of the factory disabled.
        auto missing = c.Has;
        missing.Add(Archetype::Of<Disabled>());
        missing.Remove(entities.Types(actor));
        EXPECT_TRUE(missing.IsEmpty());
        EXPECT_FALSE(entities.Types(actor).HasAny(c.Lacks));
        EXPECT_EQ(entities.Get<SleepRadius>(actor).Radius, c.SleepRadius);
        // Compares addresses: the id must lead back to the very config object the actor was made
        // from, not to an equal one.
        EXPECT_EQ(entities.Get<ActorIdComponent>(actor).Value.Resource(), &config);
        EXPECT_EQ(entities.Get<Space::TransformComponent>(actor).Position, Vector2(3, 4));
        EXPECT_EQ(RecordSize(config), c.RecordSize);
    }
}

TEST(Actors, BeginWithTheNumbersOfTheirConfig)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload(files);
    EntityManager entities;
    IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);
    using Impl::Server::Component::Loot::LootContainer;
    auto* table = Preload::Resources().FindAtPath<Configs::LootDropTable>("Table");

    auto boar = CreateActorAtPosition(entities, identities, {3, 4}, 1, ConfigAt("Boar"));
    // HealthCap feeds both components, so an actor starts with full health.
    EXPECT_EQ(entities.Get<Stats::Health>(boar).Value, 300);
    EXPECT_EQ(entities.Get<Stats::HealthMax>(boar).Value, 300);
    EXPECT_EQ(entities.Get<Stats::SpeedMax>(boar).Value, 4);
    EXPECT_EQ(entities.Get<Stats::Experience>(boar).Value, 40);
    EXPECT_EQ(entities.Get<Stats::Chasing>(boar).SpawnPointPosition, Vector2(3, 4));
    // Boar.asset doesn't set this radius; its MaxChasingRemotenessRadius of 12 is a different
    // number and must not end up here.
    EXPECT_EQ(entities.Get<Stats::Chasing>(boar).StopChasingRadius, 0.5f);
    EXPECT_EQ(entities.Get<LootContainer>(boar).LootDropTableId.Resource(), table);

    // opens at the first damage
    auto chest = CreateActorAtPosition(entities, identities, {}, 0, ConfigAt("Chest"));
    EXPECT_EQ(entities.Get<Stats::Health>(chest).Value, 1);
    // Chest.asset gives neither health nor visibility radius, so both numbers are defaults that
    // hold without any setting.
    EXPECT_EQ(entities.Get<Stats::VisibilityRadius>(chest).Value, 20);
    EXPECT_EQ(entities.Get<LootContainer>(chest).LootDropTableId.Resource(), table);

    // nobody can hit a preview, but everybody knows what is coming
    auto preview = CreateActorPreviewAtPosition(entities, identities, {3, 4}, 1, ConfigAt<MonsterConfig>("Golem"));
    EXPECT_TRUE(entities.Has<Spawn::TagActorPreview>(preview));
    EXPECT_FALSE(entities.Has<Stats::Health>(preview));
    // The same radius as for the full Golem in the table above, so the preview is noticed from as
    // far away.
    EXPECT_EQ(entities.Get<SleepRadius>(preview).Radius, 600);
    EXPECT_EQ(entities.Get<Component::Actor::ActorIdComponent>(preview).Value.Resource(), &ConfigAt("Golem"));
}

TEST(Actors, LeaveNothingWhenTheyFail)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload(files);
    EntityManager entities;
    IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);

    // Stray.asset has 7 as its strategy, which stands for no known one.
    EXPECT_THROW(CreateActorAtPosition(entities, identities, {}, 0, ConfigAt("Stray")), Lib::Engine::OutOfRangeError);
    // The manager was empty before the call, so a count of 0 shows that no half-built actor stays
    // behind.
    EXPECT_EQ(entities.EntityCount(), 0);
}

TEST(Actors, TakePartByFlagAndChance)
{
    // A config that asks for "Winter" is satisfied by the flag "Winter_target", so the names are
    // not compared as they stand.
    App::Client::Shared::ABTesting::ABTestingContext flags({"Winter_target"});
    struct
    {
        // Only 0 and 1 are used, which keeps chance out of the results: 0 doesn't spawn even where
        // the flag condition is met.
        float Probability;
        const char* Flag;
        // HasToBeAbsent turns the condition round: at probability 1, "Winter" spawns without it
        // and not with it, and for "Summer", which isn't set, it is the other way about.
        bool HasToBeAbsent, Spawns;
    } cases[] = {
        {1, "", false, true},       {1, " ", true, true},        {0, "", false, false},     {1, "Winter", false, true},
        {1, "Winter", true, false}, {1, "Summer", false, false}, {1, "Summer", true, true}, {0, "Winter", false, false},
    };
    for (auto& c : cases)
    {
        Configs::Actor::ActorCategorySpawnConfig config;
        config.Probability = c.Probability;
        config.ABFlagRequired = c.Flag;
        config.ABFlagHasToBeAbsent = c.HasToBeAbsent;
        EXPECT_EQ(config.ShouldSpawn(flags), c.Spawns) << c.Probability << " " << c.Flag << " " << c.HasToBeAbsent;
    }
}
