#pragma once

#include "battle/foundation/replication/consumers_holder.h"
#include "engine/ecs/entity_manager.h"

#include <optional>

namespace Mechanic::Battle::Impl::Server
{

// Tells which human plays a fighter.
class HumanPlayerGuidExtractor
{
public:
    // Both must outlive it.
    HumanPlayerGuidExtractor(const IConsumersHolder& consumersHolder, const ECS::EntityManager& entities)
        : _consumersHolder(consumersHolder),
          _entityManager(entities)
    {}

    // none for bots, dummies and all that is no fighter
    std::optional<Lib::Engine::Guid> TryGetPlayerGuid(Entity entity) const;

private:
    const IConsumersHolder& _consumersHolder;
    const ECS::EntityManager& _entityManager;
};

}
