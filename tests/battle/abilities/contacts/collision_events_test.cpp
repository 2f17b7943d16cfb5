/*
 * Checks which events a circular area sends when fighters enter, stay, leave, dodge, die or
 * vanish. Area sets up a world with just the contact systems and turns the events of a tick into a
 * line of text, so a case is a list of changes, each with the text expected after it. The shape
 * refers to an effect and the effect to its caster; through this chain the area learns who is
 * friend or enemy and from where to measure. A change is made before the tick that reports it.
 */
#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/abilities/contacts/dodged_collision_events.h"
#include "battle/abilities/contacts/engine_collider_systems.h"
#include "battle/abilities/contacts/shape_collision_event_system.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/events/collision_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/world/run_order.h"
#include "engine/ecs/world.h"
#include "engine/scene/layers.h"

#include <gtest/gtest.h>

#include <functional>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component;
using namespace Events::Payload;
using Motion::Status::DodgeStatus;
using ShapeData::CircleShapeData;
using ShapeData::CollisionType;
using Space::TransformComponent;
using Stats::TagAlive;

namespace
{

// A circle of radius 2 around (0, 3), made by somebody at (0, 0). In it stand two enemies: A nearer to the caster, B in
// its middle. A friend F, who is a player, stands outside.
class Area
{
public:
    Area(CollisionType triggeredBy, int maxContacts)
    {
        World.SetRunOrder(BattleRunOrder());
        World.AddSystem<AddEngineColliderSystem>();
        World.AddSystem<UpdateEngineCollidersPositionSystem>();
        World.AddSystem<DestroyCollisionEventsSystem>();
        World.AddSystem<ShapeCollisionEventSystem<CircleShapeData>>(_areas);
        World.SortSystems();

        // Takes the first id, so that none of the entities used below has it.
        Entities.CreateEntity();
        // The caster has no radius and stands 3 away from the middle of the circle, so it isn't
        // among those touched, even where friends count.
        Caster = Create(TransformComponent({0, 0}, 0), Teams::TeamId{1}, TagAlive{});
        A = CreateFighter({0, 1.5f}, 2);
        B = CreateFighter({0, 3}, 2);
        F = CreateFighter({9, 9}, 1);
        Entities.Add<Snapshot::TagPlayer>(F);
        // Runs before the shape exists. The fighters get their colliders in this tick, so the
        // first tick that a test looks at can already find them.
        World.UpdateSimulation();

        Effect::EffectComponent effect({.Caster = Caster});
        // The effect has to come first, as the shape stores a reference to it.
        Effect = Create(effect);
        Shape = Create(TransformComponent({0, 3}, 0), CircleShapeData{2, triggeredBy},
                       Trigger::ShapeContactSettings{maxContacts}, Effect::EffectReferenceComponent{Effect});
    }

    void Move(Entity entity, Vector2 position)
    {
        Entities.Set(entity, TransformComponent(position, 0));
        // contacts are looked for where the last tick left everybody
        World.FindSystem<UpdateEngineCollidersPositionSystem>()->Update();
    }

    // "hit A, enter A": in the order in which they were made
    std::string Tick()
    {
        World.UpdateSimulation();
        std::string events;
        // Takes an entity that carries at least one of these events. If one carries several, they
        // are written in the order of the lines below.
        ECS::Query all = Entities.MakeQuery()
                             .Any<OneShotCollisionEvent, OnEnterCollisionEvent, OnStayCollisionEvent,
                                  OnExitCollisionEvent, OnEnterDodgedCollisionEvent, OnStayDodgedCollisionEvent>();
        for (Entity event : all.Entities())
        {
            Add<OneShotCollisionEvent>(event, "hit", events);
            Add<OnEnterCollisionEvent>(event, "enter", events);
            Add<OnStayCollisionEvent>(event, "stay", events);
            Add<OnExitCollisionEvent>(event, "exit", events);
            Add<OnEnterDodgedCollisionEvent>(event, "miss", events);
            Add<OnStayDodgedCollisionEvent>(event, "dodge", events);
        }
        return events;
    }

    ECS::World World{"battle"};
    ECS::EntityManager& Entities = World.EntityManager();
    Entity Caster, A, B, F, Effect, Shape;

private:
    template <class... T>
    Entity Create(const T&... components)
    {
        Entity entity = Entities.CreateEntity();
        (Entities.Add(entity, components), ...);
        return entity;
    }

    Entity CreateFighter(Vector2 position, int team)
    {
        return Create(Identity{}, TransformComponent(position, 0), ColliderRadius{0.4f}, Teams::TeamId{team},
                      TagAlive{});
    }

    template <class T>
    void Add(Entity event, const std::string& what, std::string& events)
    {
        auto* payload = Entities.Find<T>(event);
        if (!payload)
            return;
        // Only handles are compared, so this works for a fighter who is already destroyed, as in
        // the exit of A after it has vanished. Whoever is neither A nor B is written as F.
        auto* name = payload->Target == A ? "A" : payload->Target == B ? "B" : "F";
        events += (events.empty() ? "" : ", ") + what + " " + name;
    }

    CollidersFabric _areas;
};

}

TEST(Contacts, AreToldByEvents)
{
    RegisterBattleComponents();
    Lib::Engine::SetLayerNames({"Default", "ServerCharacters", "Force Fields"});

    // Inside is 1 away from the middle of the circle, and 2 away from the caster, so A is still
    // nearer to the caster than B when it returns.
    constexpr Vector2 Away{50, 50}, Inside{0, 2};
    struct Step
    {
        std::function<void(Area&)> Change;
        std::string Events;
    };
    auto nothing = [](Area&) {};
    auto aLeaves = [=](Area& area) { area.Move(area.A, Away); };
    auto aReturns = [=](Area& area) { area.Move(area.A, Inside); };
    auto fComes = [=](Area& area) { area.Move(area.F, Inside); };
    auto aDodges = [](Area& area) { area.Entities.Add<DodgeStatus>(area.A); };
    auto aStopsDodging = [](Area& area) { area.Entities.Remove<DodgeStatus>(area.A); };
    auto aDies = [](Area& area) { area.Entities.Remove<TagAlive>(area.A); };
    auto aVanishes = [](Area& area) { area.Entities.DestroyEntity(area.A); };
    auto shapeEnds = [](Area& area) { area.Entities.DestroyEntity(area.Shape); };
    auto effectEnds = [](Area& area) { area.Entities.Remove<Effect::EffectComponent>(area.Effect); };
    auto casterVanishes = [](Area& area) { area.Entities.DestroyEntity(area.Caster); };

    const std::string bothEnter = "hit A, enter A, hit B, enter B";
    // The limit picks by distance from the caster: A is 1.5 away, B 3. Without a caster the middle
    // of the circle counts, where B is at 0 and A at 1.5. A limit of 0 still lets one in. A place
    // isn't handed on when its holder leaves: B stays out after A has gone, and A is let in again.
    // Only someone who dodges at the first contact leaves the place to the next.
    struct
    {
        const char* What;
        CollisionType TriggeredBy;
        int MaxContacts;
        std::vector<Step> Steps;
    } cases[] = {
        {"all",
         CollisionType::Enemy,
         9,
         {{fComes, bothEnter},
          {nothing, "stay A, stay B"},
          {aLeaves, "stay B, exit A"},
          {aReturns, "enter A, stay B"},
          {shapeEnds, "exit A, exit B"},
          {nothing, ""}}},
        {"the nearest to the caster",
         CollisionType::Enemy,
         1,
         {{nothing, "hit A, enter A"}, {aLeaves, "exit A"}, {nothing, ""}, {aReturns, "enter A"}}},
        {"at least one", CollisionType::Any, 0, {{nothing, "hit A, enter A"}, {nothing, "stay A"}}},
        {"friends", CollisionType::Friend, 9, {{nothing, ""}, {fComes, "hit F, enter F"}}},
        {"players", CollisionType::Players, 9, {{nothing, ""}, {fComes, "hit F, enter F"}}},
        {"who dodges leaves his place to others",
         CollisionType::Enemy,
         1,
         {{aDodges, "miss A, hit B, enter B"}, {aStopsDodging, "stay B"}}},
        {"dodging inside",
         CollisionType::Enemy,
         9,
         {{nothing, bothEnter}, {aDodges, "dodge A, stay B"}, {aStopsDodging, "stay A, stay B"}}},
        {"death inside",
         CollisionType::Enemy,
         9,
         {{nothing, bothEnter}, {aDies, "stay B"}, {aVanishes, "stay B"}, {nothing, "stay B, exit A"}}},
        {"no effect", CollisionType::Enemy, 9, {{nothing, bothEnter}, {effectEnds, "exit A, exit B"}, {nothing, ""}}},
        {"no caster: nearest to the shape", CollisionType::Enemy, 1, {{casterVanishes, "hit B, enter B"}}},
    };
    for (auto& c : cases)
    {
        // A new world for each case, while the steps within a case build on each other: what a
        // step expects depends on the contacts left by those before it.
        Area area(c.TriggeredBy, c.MaxContacts);
        for (auto& step : c.Steps)
        {
            step.Change(area);
            // The difference of the addresses is the index of the step, counted from 0.
            EXPECT_EQ(area.Tick(), step.Events) << c.What << ", step " << &step - c.Steps.data();
        }
    }
}

}
