#pragma once

#include "battle/actors/actor_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// Actors that can appear during a battle. Until they do, a preview stands in their place.
class ASummonActorConfig : public ActorConfig
{
public:
    static const ECS::Archetype& GetPreviewArchetype();
    void InitPreview(ECS::EntityManager& entities, Component::IdentityFabric& identities, Entity preview,
                     Vector2 position, float rotation) const
    {
        InitPresence(entities, identities, preview, position, rotation);
    }

    // what it drops now, by the A/B flags
    virtual Configs::LootDropTable* GetLootDropTable() const = 0;

    static void Describe(Lib::Engine::TypeBuilder<ASummonActorConfig>& type);
};

}
