/*
 * Extends the effect battle with the systems for movement and contacts, and with fighters that can
 * be touched. The constructor names the layers, adds the systems, sorts them once and then makes
 * the caster a living member of team 1. Tests add fighters through AddFighter and later turn an
 * entity from an event back into a letter with NameOf, which relies on the order of Fighters.
 */
#pragma once

#include "battle/abilities/contacts/add_contact_systems.h"
#include "battle/abilities/contacts/colliders_fabric.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/space/update_transform_system.h"
#include "battle/movement/velocity_systems.h"
#include "engine/scene/layers.h"
#include "tests/support/effect_battle.h"

#include <algorithm>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

// Effects among fighters whom they can touch. The caster, of team 1, stands at (0, 0).
class CollisionBattle : public EffectBattle
{
public:
    CollisionBattle()
    {
        Lib::Engine::SetLayerNames({"Default", "ServerCharacters", "Force Fields", "Static Obstacles"});
        World.AddSystem<System::ShapeMoveSystem>();
        AddContactSystems(World, _areas);
        World.AddSystem<System::Transform::UpdateTransformSystem>();
        World.SortSystems();

        Entities.Add(Caster, Component::Teams::TeamId{1});
        Entities.Add(Caster, Component::Stats::TagAlive{});
    }

    // Team 2 makes the fighter an enemy of the caster unless the test says otherwise; 1 makes a
    // friend. Position and radius replace values that the actor already has, while team and life
    // are added.
    Entity AddFighter(Vector2 position, int team = 2)
    {
        Entity fighter = CreateActor();
        Entities.Set(fighter, Component::Space::TransformComponent(position, 0));
        Entities.Set(fighter, Component::ColliderRadius{0.4f});
        Entities.Add(fighter, Component::Teams::TeamId{team});
        Entities.Add(fighter, Component::Stats::TagAlive{});
        Fighters.push_back(fighter);
        return fighter;
    }

    // A, B, C in the order in which they were added
    char NameOf(Entity fighter) const { return char('A' + (std::ranges::find(Fighters, fighter) - Fighters.begin())); }

    // Refers to the world of the base class, which is complete before this member is set.
    ECS::EntityManager& Entities = World.EntityManager();
    std::vector<Entity> Fighters;

private:
    CollidersFabric _areas;
};

}
