#include "engine_support/timing/fiber_delayed_executor.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scenes.h"

namespace Lib::Engine::Utils
{

FiberDelayedExecutor& FiberDelayedExecutor::CreatePermanentInstance()
{
    auto& node = MakeNode("FiberDelayedExecutorHost");
    KeepAcrossScenes(node);
    return *node.AddComponent<FiberDelayedExecutor>();
}

std::uint32_t FiberDelayedExecutor::Execute(const Delegate<void()>& action, TimeSpan delay)
{
    auto id = _idCounter++;
    _callbacks[id] = StartFiber(*this, Run(id, action, delay.TotalSeconds()));
    return id;
}

Fiber FiberDelayedExecutor::Run(std::uint32_t id, Delegate<void()> action, double seconds)
{
    co_await Seconds(seconds);
    _callbacks.erase(id);
    action();
}

void FiberDelayedExecutor::Cancel(std::uint32_t id)
{
    if (auto callback = _callbacks.extract(id))
        callback.mapped().Stop();
}

void FiberDelayedExecutor::Describe(TypeBuilder<FiberDelayedExecutor>& type) { type.Define<SceneBehaviour>({}); }

}
