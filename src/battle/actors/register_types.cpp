/*
 * Makes the actor configs known to the type table and names the values of MonsterFamily for the
 * descriptions.
 */
#include "config/register_types.h"

#include "battle/actors/actor_category_spawn_config.h"
#include "battle/actors/chest_config.h"
#include "battle/actors/monster_config.h"
#include "battle/actors/player_portal_config.h"
#include "battle/actors/static_actor_config.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

void Describe(Lib::Engine::EnumBuilder<MonsterFamily>& values)
{
    // A new family has to be listed here as well as in the enum.
    values.Define({VALUE(Default), VALUE(Boars), VALUE(Zombies), VALUE(Ents), VALUE(Golems), VALUE(SuperZombies),
                   VALUE(Spider), VALUE(Turrets)});
}

}

namespace Mechanic
{

void RegisterActorsConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    // Bases stand ahead of what derives from them: ActorConfig first, ASummonActorConfig before
    // monsters and chests.
    types.Add<Actor::ActorConfig>();
    types.Add<Actor::ActorCategorySpawnConfig>();
    types.Add<Actor::ASummonActorConfig>();
    types.Add<Actor::MonsterConfig>();
    types.Add<Actor::ChestConfig>();
    types.Add<Actor::StaticActorConfig>();
    types.Add<Actor::StaticEffectSpawnerConfig>();
    types.Add<Actor::PlayerPortalConfig>();
}

}
