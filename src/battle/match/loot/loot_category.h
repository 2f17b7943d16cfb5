#pragma once

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared
{

// Which loot drops and appears in a stage of the zone. The game's zone decides, also where a match has another one; a
// stage beyond its end counts as its last.
std::uint32_t LootCategoryOfStage(std::int32_t stage);

}
