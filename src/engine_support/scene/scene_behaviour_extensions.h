#pragma once

#include "engine/loop/fiber.h"

#include <utility>

// For fibers of which one at most is to run: their owner keeps the handle.

namespace Lib::Engine
{

inline void AbortFiber(FiberHandle& handle) { std::exchange(handle, {}).Stop(); }

// Takes what StartFiber takes.
template <class Routine>
void RestartFiber(FiberHost& behaviour, FiberHandle& handle, Routine routine)
{
    AbortFiber(handle);
    handle = StartFiber(behaviour, std::move(routine));
}

// A fiber that ended by itself leaves its handle set, so its owner clears it before the next start.
template <class Routine>
void StartFiberIfNull(FiberHost& behaviour, FiberHandle& handle, Routine routine)
{
    if (!handle)
        handle = StartFiber(behaviour, std::move(routine));
}

}
