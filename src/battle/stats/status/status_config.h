#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/assets/asset.h"

#include <optional>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// One kind of status that fighters can have.
class StatusConfig : public Lib::Engine::Asset
{
public:
    // Immunity helps against it, and applying it is an attack.
    virtual bool IsNegative() const = 0;

    // Puts the status on the target, for `duration` seconds from the moment when somebody lets its timeline run.
    // `effect` is the effect that does so, or Entity::Null; `power` replaces the config's own amount. Returns the
    // status's holder, and Entity::Null for a target that is gone.
    virtual Entity CreateStatusHolder(ECS::EntityManager& entities, Entity effect, Entity target,
                                      std::optional<float> power, float duration) const = 0;

    static void Describe(Lib::Engine::TypeBuilder<StatusConfig>& type);
};

}
