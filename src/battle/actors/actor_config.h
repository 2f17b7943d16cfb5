#pragma once

#include "battle/actors/monster_family.h"
#include "battle/foundation/battle_types.h"
#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/ref.h"
#include "engine/ecs/archetype.h"

#include <optional>
#include <string>

namespace Lib::Engine
{

class SceneNode;

}

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared::Component
{

class IdentityFabric;

}

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// A battle object that is no player. Its config knows which components its entity has, and fills them;
// CreateActorAtPosition makes the entity.
class ActorConfig : public Lib::Engine::Asset
{
public:
    using Template = Lib::Engine::Ref<Lib::Engine::SceneNode>;

    float ColliderRadius = 0;
    Actor::MonsterFamily MonsterFamily = Actor::MonsterFamily::Default;
    Template Blueprint; // what players see
    bool IsAlwaysVisibleOnBattleMap = false;
    bool IsVisibleOnMinimap = false;
    Template MinimapIconBlueprint; // none: that of monsters
    // from any distance; only for what is visible there at all
    bool IsAlwaysVisibleOnMinimap = false;
    // seconds until its loot lies on the ground, besides those of the flight
    float LootDelay = 0;
    // none: it takes part in every battle
    AB<ActorCategorySpawnConfig> CategorySpawnConfig;

    // Actors are born asleep, so it has Disabled.
    const ECS::Archetype& GetArchetype() const;

    // Fills a new entity of the archetype. An error leaves it half filled.
    void Init(ECS::EntityManager& entities, Component::IdentityFabric& identities, Entity actor, Vector2 position,
              float rotation) const;

    // What notices of a kill call it. Keys in double braces are still to be localized.
    virtual std::string GetActorNameKeyForRegExp() const = 0;

    static void Describe(Lib::Engine::TypeBuilder<ActorConfig>& type);

protected:
    // what this kind has besides that of all actors
    virtual ECS::Archetype GetSpecificActorComponentTypes() const = 0;
    virtual void InitSpecificActorComponents(ECS::EntityManager& entities, Entity actor) const = 0;

    // who it is, where it stands and from how far it is seen
    void InitPresence(ECS::EntityManager& entities, Component::IdentityFabric& identities, Entity actor,
                      Vector2 position, float rotation) const;

private:
    mutable std::optional<ECS::Archetype> _cachedComponentTypes;
};

}
