#include "battle/abilities/aiming/aim_systems.h"

#include "battle/abilities/aiming/offended_targets_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/server_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/run_order.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/world.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/layers.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

#include <functional>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component;
using namespace Component::Aiming;
using namespace Component::OffendedTargets;
using Events::Payload::ActorAttackedEvent;
using Lib::Engine::CollisionScene2D;
using Lib::Engine::Shape2D;
using Space::TransformComponent;
using Stats::TagAlive;

namespace
{

struct Visibility final : IVisibility
{
    bool IsVisible(Entity, Entity target) override { return target != Hidden; }
    const std::vector<Entity>* GetActorsAroundPlayer(Entity) override { return nullptr; }

    Entity Hidden = Entity::Null;
};

// A player in the middle and two enemies: a small one 4.5 north of him, and a giant 4 south of him.
class Aiming : public testing::Test
{
protected:
    Aiming()
    {
        RegisterBattleComponents();
        Lib::Engine::SetLayerNames({"Default", "Static Obstacles"});

        memory = &world.AddSystem<OffendedTargetsSystem>(true);
        world.AddSystem<AddAimSystem>(visibility, true);
        world.AddSystem<DeleteAimSystem>(visibility, *memory, true);
        world.SetRunOrder(BattleRunOrder());
        world.SortSystems();

        hero = entities.CreateEntity(
            ECS::Archetype::Of<Snapshot::TagPlayer, TagAlive, TransformComponent, Inventory::EquippedItems,
                               ECS::Buffer<OffendedTarget>, LastManuallyAttackedTarget>());
        entities.Add(hero, AbilityAimingRadius{8, 8});
        small = AddEnemy({0, 5}, 0.5f);
        giant = AddEnemy({0, -6}, 2);
    }

    Entity AddEnemy(Vector2 position, float radius)
    {
        auto enemy = entities.CreateEntity(ECS::Archetype::Of<TagAlive, Identity>());
        entities.Add(enemy, TransformComponent(position, 0));
        entities.Add(enemy, ColliderRadius{radius});
        entities.Get<Identity>(enemy).Value = enemy.Index;
        return enemy;
    }

    template <class TAim>
    Entity Target()
    {
        auto* aim = entities.Find<TAim>(hero);
        return aim ? aim->Value : Entity::Null;
    }

    struct GameTypes
    {
        GameTypes() { Preload::AddTypes<>(); }
    } types;
    Preload preload{{{"GameConfig.asset", R"({ "$type": "GameConfig", "GeneralConfig": { "AutoAimRadius": 8 } })"}}};
    Visibility visibility;
    ECS::World world{"aiming"};
    ECS::EntityManager& entities = world.EntityManager();
    OffendedTargetsSystem* memory;
    Entity hero, small, giant;
};

}

TEST_F(Aiming, TakesTheNearestInTheOpenAndTheNearestBehindAWall)
{
    auto& scene = CollisionScene2D::Main();
    Lib::Engine::Collider2D* wall = nullptr;
    auto ask = [&] {
        entities.Remove<PrimaryAutoAim>(hero);
        entities.Add(hero, AutoAimRequest{false, Configs::AbilityType::Skill});
    };
    auto moveSmall = [&](float y) { entities.Set(small, TransformComponent({0, y}, 0)); };
    struct
    {
        const char* What;
        std::function<void()> Change;
        Entity Primary, Secondary;
    } steps[] = {
        {"nobody asks", [] {}, Entity::Null, Entity::Null},
        {"the nearer edge", ask, giant, Entity::Null},
        {"an aim is kept", [&] { wall = &scene.Create(Shape2D::Box({4, 0.2f}), {.Position = {0, -2}}, 1); }, giant,
         Entity::Null},
        {"a new one", ask, small, giant},
        {"out of reach", [&] { moveSmall(8.6f); }, Entity::Null, giant},
        {"back", [&] { moveSmall(5); }, small, giant},
        {"invisible", [&] { entities.Add<Motion::Status::InvisibilityStatus>(giant); }, small, Entity::Null},
        {"out of sight", [&] { visibility.Hidden = small; }, Entity::Null, Entity::Null},
        {"seen again", [&] { visibility.Hidden = Entity::Null; }, small, Entity::Null},
        {"dead", [&] { entities.Remove<TagAlive>(small); }, Entity::Null, Entity::Null},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(step.What);
        step.Change();
        world.UpdateSimulation();
        EXPECT_EQ(Target<PrimaryAutoAim>(), step.Primary);
        EXPECT_EQ(Target<SecondaryAutoAim>(), step.Secondary);
    }
    scene.Destroy(*wall);
}

TEST_F(Aiming, GoesOnWithThoseWhomTheFighterAttacked)
{
    auto arrow = entities.CreateEntity(ECS::Archetype::Of<TagAlive, Effect::GraphNodeReference>());
    for (auto victim : {small, giant, small, arrow})
        entities.Add(entities.CreateEntity(), ActorAttackedEvent{hero, victim});
    world.UpdateSimulation();
    entities.DestroyEntities(entities.MakeQuery().All<ActorAttackedEvent>());

    auto& victims = entities.Get<ECS::Buffer<OffendedTarget>>(hero);
    ASSERT_EQ(victims.Count(), 2);
    EXPECT_EQ(victims[0].Target, small);
    memory->StartAutoAttackAtOffendedTargetIfAny(hero, true);
    EXPECT_EQ(Target<PrimaryAutoAim>(), small);
    EXPECT_FALSE(entities.Has<AutoAimRequest>(hero));

    entities.Remove<TagAlive>(small);
    world.UpdateSimulation();
    ASSERT_EQ(victims.Count(), 1);
    memory->StartAutoAttackAtOffendedTargetIfAny(hero, true);
    EXPECT_TRUE(entities.Get<AutoAimRequest>(hero).OnlyOffendedTargetsOrPlayers);

    entities.Remove<AutoAimRequest>(hero);
    memory->ClearOffendedTargets(hero);
    memory->StartAutoAttackAtOffendedTargetIfAny(hero, true);
    EXPECT_FALSE(entities.Has<AutoAimRequest>(hero));
}

}
