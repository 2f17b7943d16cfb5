/*
 * Stores a human player's id and logs an error from COUNT upwards, because the flags are counted
 * from 0 and COUNT itself has none.
 */
#include "battle/foundation/components/fighter_components.h"

#include "core/logging/debug_logger.h"
#include "engine/base/format.h"

namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

HumanPlayerId::HumanPlayerId(std::int32_t id) : Id(id)
{
    if (id >= Lib::Struct::FixedBoolArray32::COUNT)
        Lib::Engine::Logging::DebugLogger::LogError(Lib::Engine::Format(
            "Trying to set player id to {0}, which doesn't fit in FixedBoolArray32 that used in SeenByPlayers "
            "ComponentData",
            id));
}

}
