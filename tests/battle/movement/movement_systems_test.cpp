#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/movement/action_permissions_system.h"
#include "battle/movement/look_direction_systems.h"
#include "battle/movement/velocity_systems.h"
#include "engine/ecs/world.h"

#include <numbers>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using namespace Mechanic::Battle::Impl::Shared::Component::Movement;
using Casting::CastingComponent;
using Motion::Status::ConcentrationStatus;
using Motion::Status::StunStatus;
using Space::TransformComponent;

namespace
{

constexpr float QuarterTurn = std::numbers::pi_v<float> / 2;

class MovementSystems : public testing::Test
{
protected:
    MovementSystems() { RegisterBattleComponents(); }

    template <class... T>
    void AddSystems()
    {
        (world.AddSystem<T>(), ...);
        world.SortSystems();
    }

    void Tick()
    {
        world.SetTime({.Elapsed = 0, .Delta = 0.5f});
        world.UpdateSimulation();
    }

    Entity AddFighter(Vector2 position)
    {
        auto fighter =
            entities.CreateEntity(ECS::Archetype::Of<Identity, Stats::TagAlive, Stats::SpeedMax, TransformComponent,
                                                     LookDirection, DesiredVelocity, ActionPermissions>());
        entities.Get<Stats::SpeedMax>(fighter).Value = 5;
        entities.Set(fighter, TransformComponent(position, 0));
        entities.Set(fighter, ActionPermissions{true, true, true, true, true});
        return fighter;
    }

    ECS::World world{"movement"};
    ECS::EntityManager& entities = world.EntityManager();
};

std::string Text(const ActionPermissions& permissions)
{
    std::string text;
    text += permissions.AllowManualRotate ? "rotate " : "";
    text += permissions.AllowWalk ? "walk " : "";
    text += permissions.AllowRegularCast ? "cast " : "";
    text += permissions.AllowInstantConsumableCast ? "consume " : "";
    text += permissions.AllowUpdateCast ? "go on" : "";
    return text;
}

}

TEST_F(MovementSystems, StatusesAndCastsForbidActions)
{
    ConcentrationStatus rooted{};
    rooted.AllowCancellationByAction = rooted.AllowRotating = true;
    ConcentrationStatus deep{};
    deep.AllowInstantConsumables = deep.AllowWalking = true;
    CastingComponent aimed{};
    aimed.AllowWalking = true;

    auto free = AddFighter({0, 0});
    auto stunned = AddFighter({0, 0});
    entities.Add<StunStatus>(stunned);
    auto stunnedCaster = AddFighter({0, 0});
    entities.Add<StunStatus>(stunnedCaster);
    entities.Add(stunnedCaster, aimed);
    auto rootedFighter = AddFighter({0, 0});
    entities.Add(rootedFighter, rooted);
    auto deepFighter = AddFighter({0, 0});
    entities.Add(deepFighter, deep);
    auto caster = AddFighter({0, 0});
    entities.Add(caster, aimed);
    auto deepCaster = AddFighter({0, 0});
    entities.Add(deepCaster, deep);
    entities.Add(deepCaster, aimed);

    AddSystems<System::UpdateActionPermissionsSystem>();
    Tick();

    std::pair<Entity, std::string> expected[] = {
        {free, "rotate walk cast consume go on"},
        {stunned, ""},
        {stunnedCaster, ""},
        {rootedFighter, "rotate cast consume go on"},
        {deepFighter, "walk consume go on"},
        {caster, "walk go on"},
        {deepCaster, "walk go on"},
    };
    for (auto& [fighter, permissions] : expected)
        EXPECT_EQ(Text(entities.Get<ActionPermissions>(fighter)), permissions);
}

TEST_F(MovementSystems, FightersTurnToTargetsBeforeTheyObeyTheirPlayer)
{
    auto target = AddFighter({0, -3});
    struct
    {
        bool HasTarget, IsAttacking, IsCasting, AllowRotate;
        // angles from +y, clockwise
        float Expected;
    } cases[] = {
        {true, true, false, true, 2 * QuarterTurn},
        {true, true, false, false, 2 * QuarterTurn},
        {true, false, false, true, QuarterTurn},
        {false, true, false, true, QuarterTurn},
        {false, false, false, false, 0},
        // the player aims his cast
        {false, false, true, true, -QuarterTurn},
    };
    std::vector<Entity> fighters;
    for (auto& c : cases)
    {
        auto fighter = fighters.emplace_back(AddFighter({0, 0}));
        entities.Get<ActionPermissions>(fighter).AllowManualRotate = c.AllowRotate;
        entities.Add(fighter, DesiredLookDirection{{7, 0}});
        entities.Add(fighter, ManualCastingDirection{{-1, 0}});
        if (c.HasTarget)
            entities.Add(fighter, Aiming::PrimaryAutoAim{target, 0, {}});
        if (c.IsAttacking)
            entities.Add<Aiming::AutoAttack>(fighter);
        if (c.IsCasting)
            entities.Add<CastingComponent>(fighter);
    }

    AddSystems<System::RemoveManualCastingDirectionSystem, System::UpdateLookDirectionSystem>();
    Tick();
    for (std::size_t i = 0; i < fighters.size(); i++)
        EXPECT_FLOAT_EQ(entities.Get<TransformComponent>(fighters[i]).Rotation, cases[i].Expected) << i;

    // a stick that is barely moved
    entities.Set(fighters[2], DesiredLookDirection{{0.01f, 0.03f}});
    Tick();
    EXPECT_FLOAT_EQ(entities.Get<TransformComponent>(fighters[2]).Rotation, QuarterTurn);
}

TEST_F(MovementSystems, SteeringOnlyGivesADirection)
{
    auto walker = AddFighter({0, 0});
    auto rooted = AddFighter({0, 0});
    entities.Get<DesiredVelocity>(walker).Value = {0.03f, 0.04f};
    entities.Get<DesiredVelocity>(rooted).Value = {1, 0};
    entities.Get<ActionPermissions>(rooted).AllowWalk = false;

    AddSystems<System::UpdateDesiredVelocitySystem>();
    Tick();
    EXPECT_NEAR(glm::distance(entities.Get<DesiredVelocity>(walker).Value, {3, 4}), 0, 1e-5f);
    EXPECT_EQ(entities.Get<DesiredVelocity>(rooted).Value, Vector2(0, 0));
}

TEST_F(MovementSystems, ShapesUnderATurnedParentMoveInTheWorld)
{
    auto parent = AddFighter({3, 4});
    entities.Set(parent, TransformComponent({3, 4}, QuarterTurn));
    auto shape = entities.CreateEntity(ECS::Archetype::Of<ExternalVelocity, TransformComponent>());
    entities.Set(shape, TransformComponent::CreateChild({0, 1}, 0, entities.Get<TransformComponent>(parent), parent,
                                                        Space::FollowParentModes::PositionAndRotation));
    entities.Get<ExternalVelocity>(shape).Value = {2, 4};

    AddSystems<System::ShapeMoveSystem>();
    for (int tick = 0; tick < 2; tick++)
    {
        // the second tick has no velocity any more
        Tick();
        EXPECT_NEAR(glm::distance(entities.Get<TransformComponent>(shape).Position, {5, 6}), 0, 1e-5f);
    }
}

TEST_F(MovementSystems, PushesOnTheFallenAreDropped)
{
    auto fighter = AddFighter({0, 0});
    entities.Remove<Stats::TagAlive>(fighter);
    entities.Add<ActualVelocity>(fighter);
    entities.Add(fighter, ExternalVelocity{{Vector2(3, 0)}});
    AddSystems<System::UpdateActualVelocitySystem>();
    Tick();
    EXPECT_EQ(entities.Get<ExternalVelocity>(fighter).Value, Vector2(0, 0));
}
