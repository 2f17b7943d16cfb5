/*
 * Builds a battle with monsters on top of Arena and moves it on step by step. The yard itself
 * answers the systems' questions about visibility. Fighters and actors are added, moved or
 * provoked directly through their components, and the systems respond to that in the frames of the
 * next Run.
 */
#include "tests/support/monster_yard.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/space/transform_component.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "server/world/match_systems.h"

namespace Mechanic::Battle::Duels
{

using namespace Impl::Shared;
using Component::Space::TransformComponent;

// IVisibility stands before Arena among the bases, so that part of the yard already exists when
// Arena receives this callback and the systems are given `*this`.
MonsterYard::MonsterYard()
    : Arena("yard", 1,
            [this](auto& battle) { Impl::Server::AddMonsterSystems(battle.World, battle.Identities, *this); })
{
    Lib::Engine::RunFrame(0);
}

Entity MonsterYard::AddFighter(Vector2 place)
{
    return AddFighter(*Configs::GameConfigProvider::Instance().GetGameConfig().Classes->DefaultClass, place);
}

Entity MonsterYard::AddActor(std::string_view name, Vector2 place)
{
    auto* config = Lib::Engine::Resources::ResourceProvider::Instance().FindAtPath<Configs::Actor::ActorConfig>(
        "Config/Actors/" + std::string(name));
    auto actor = CreateActorAtPosition(Entities, Battle.Identities, place, 0, Lib::Engine::Deref(config));
    // Without this the actor would stay disabled instead of being awake from the start.
    Entities.Remove<ECS::Disabled>(actor);
    return actor;
}

void MonsterYard::Run(int ticks)
{
    // Each frame lasts exactly one fixed step. A count of zero or less runs nothing.
    while (ticks-- > 0)
        Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
}

Vector2 MonsterYard::PlaceOf(Entity entity) const { return Entities.Get<TransformComponent>(entity).Position; }

// Replaces the whole component, not just the position in it.
void MonsterYard::Put(Entity entity, Vector2 place) { Entities.Set(entity, TransformComponent(place, 0)); }

void MonsterYard::Provoke(Entity monster, Entity attacker)
{
    Entities.Get<Component::Stats::LastActingOnMe>(monster).Value = attacker;
}

}
