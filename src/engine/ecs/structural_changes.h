#pragma once

#include <cstdint>

namespace Lib::Engine::ECS
{

// Entities created and ended, components added and removed by this thread so far. Benchmarks read it: each of them
// costs more than any change of a component's data.
inline constinit thread_local std::uint64_t StructuralChanges = 0;

}
