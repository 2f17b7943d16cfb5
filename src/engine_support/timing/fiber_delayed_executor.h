#pragma once

#include "engine/base/date_time.h"
#include "engine/base/delegate.h"
#include "engine/scene/scene_behaviour.h"

#include <cstdint>
#include <unordered_map>

namespace Lib::Engine::Utils
{

// Runs actions after a delay in game time, for as long as its node lives.
class FiberDelayedExecutor : public SceneBehaviour
{
public:
    // on a node of its own that survives all scenes
    static FiberDelayedExecutor& CreatePermanentInstance();

    // The answer names the action, for Cancel. No two of the process share one.
    std::uint32_t Execute(const Delegate<void()>& action, TimeSpan delay);

    // Does nothing for an action that ran, or an unknown one.
    void Cancel(std::uint32_t id);

    static void Describe(TypeBuilder<FiberDelayedExecutor>& type);

private:
    Fiber Run(std::uint32_t id, Delegate<void()> action, double seconds);

    static inline std::uint32_t _idCounter = 1;

    std::unordered_map<std::uint32_t, FiberHandle> _callbacks;
};

}
