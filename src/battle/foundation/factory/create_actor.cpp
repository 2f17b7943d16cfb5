/*
 * Builds actors and their previews in two steps: the config names the archetype, then fills in the
 * new entity. Both kinds go through CreateWhole, which removes the entity again when the second
 * step throws.
 */
#include "battle/foundation/factory/create_actor.h"

#include "battle/actors/summon_actor_config.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

template <class TInit>
static Entity CreateWhole(ECS::EntityManager& entities, const ECS::Archetype& archetype, const TInit& init)
{
    // Stays outside the try: if this throws, there is no entity to destroy.
    auto entity = entities.CreateEntity(archetype);
    try
    {
        init(entity);
    }
    catch (...)
    {
        // Has to come before the rethrow, which then passes the original exception on unchanged,
        // whatever its type.
        entities.DestroyEntity(entity);
        throw;
    }
    return entity;
}

Entity CreateActorAtPosition(ECS::EntityManager& entities, Component::IdentityFabric& identities, Vector2 position,
                             float rotation, const Configs::Actor::ActorConfig& config)
{
    return CreateWhole(entities, config.GetArchetype(),
                       [&](Entity actor) { config.Init(entities, identities, actor, position, rotation); });
}

Entity CreateActorPreviewAtPosition(ECS::EntityManager& entities, Component::IdentityFabric& identities,
                                    Vector2 position, float rotation, const Configs::Actor::ASummonActorConfig& config)
{
    return CreateWhole(entities, config.GetPreviewArchetype(),
                       [&](Entity preview) { config.InitPreview(entities, identities, preview, position, rotation); });
}

}
