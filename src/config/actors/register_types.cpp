#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/actors/actor_category_spawn_config.h"
#include "config/actors/actor_config.h"
#include "config/actors/player_portal_config.h"
#include "config/actors/summon_actor_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

void Describe(Lib::Engine::EnumBuilder<MonsterFamily>& values)
{
    values.Define({VALUE(Default), VALUE(Boars), VALUE(Zombies), VALUE(Ents), VALUE(Golems), VALUE(SuperZombies),
                   VALUE(Spider), VALUE(Turrets)});
}

// their other members are still to come
void ActorConfig::Describe(TypeBuilder<ActorConfig>& type) { type.Define<Asset, IABConfig>({FIELD(MonsterFamily)}); }
void ActorCategorySpawnConfig::Describe(TypeBuilder<ActorCategorySpawnConfig>& type)
{
    type.Define<Asset, IABConfig>({});
}
void ASummonActorConfig::Describe(TypeBuilder<ASummonActorConfig>& type) { type.Define<ActorConfig>({}); }
void PlayerPortalConfig::Describe(TypeBuilder<PlayerPortalConfig>& type) { type.Define<ActorConfig>({}); }

}

namespace Mechanic
{

void RegisterActorsConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<Actor::MonsterFamily>();
    types.Add<Actor::ActorConfig>();
    types.Add<Actor::ActorCategorySpawnConfig>();
    types.Add<Actor::ASummonActorConfig>();
    types.Add<Actor::PlayerPortalConfig>();
}

}
