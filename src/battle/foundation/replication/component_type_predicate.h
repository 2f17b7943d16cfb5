#pragma once

#include "battle/foundation/replication/replicated_types.h"
#include "engine/ecs/archetype.h"

namespace Lib::Engine::ECS::Serialization
{

// Which replicated types a consumer gets to see of an entity. The answer depends on the type alone, so each
// type is asked about once.
class ComponentTypePredicate
{
public:
    template <class Accepts>
    ComponentTypePredicate(const ReplicatedTypes& types, const Accepts& accepts)
    {
        for (auto& type : types.All())
            if (accepts(type.Type))
                _accepted.Add(type.Type);
    }

    const Archetype& Accepted() const { return _accepted; }

private:
    Archetype _accepted;
};

}
