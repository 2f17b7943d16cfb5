#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/component_types.h"

#include <optional>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Tells authors which kinds of targets a class of nodes can take. Battles don't ask.
struct SupportedTargetsAttribute
{
    // one of these components; a single empty entry where none is named
    std::vector<std::optional<ECS::ComponentType>> SupportedTypes{std::nullopt};
    bool SupportedCharacter = false;
    bool SupportedEffect = false;
};

}
