#include "engine/scene/scene_loading.h"

#include "engine/assets/asset_store.h"
#include "engine/base/process.h"
#include "engine/loop/guard.h"
#include "engine/scene/node_files.h"

#include <algorithm>
#include <chrono>
#include <deque>
#include <string>

namespace Lib::Engine
{

namespace
{

using Clock = std::chrono::steady_clock;
using Operation = std::shared_ptr<SceneOperation::State>;

struct Load
{
    std::string Address;
    SceneMode Mode;
    bool IsActivated;
    int Priority;
    Operation Operation;
};

// What is asked for is done in this order.
struct Change
{
    std::shared_ptr<SceneInstance> Scene;
    SceneState Target;
    Operation Operation;
};

AssetStore* store = nullptr;
std::deque<Load> loads; // the first one is under way
bool isLoading = false;
std::deque<Change> changes;

SceneOperation Ask(std::shared_ptr<SceneInstance> scene, SceneState target)
{
    auto operation = std::make_shared<SceneOperation::State>();
    changes.push_back({std::move(scene), target, operation});
    return SceneOperation(operation);
}

void Complete(const Operation& operation, std::shared_ptr<SceneInstance> scene)
{
    operation->HasSucceeded = scene != nullptr;
    operation->Scene = std::move(scene);
    operation->IsDone = true;
    Guard(nullptr, [&] { operation->Completed.Raise(SceneOperation(operation)); });
}

bool Apply(const Change& change)
{
    if (!change.Scene)
        return false;
    auto state = change.Scene->State();
    if (change.Target == SceneState::Open && state == SceneState::Waiting)
        ActivateSceneNow(change.Scene);
    else if (change.Target == SceneState::Removed && state != SceneState::Removed)
        UnloadSceneNow(*change.Scene);
    else
        return false;
    return true;
}

// False when the time is up or nothing is left to load.
bool AdvanceLoads(Clock::time_point end)
{
    if (loads.empty() || !store)
        return false;
    if (!isLoading)
    {
        auto first = std::ranges::max_element(loads, {}, &Load::Priority);
        std::rotate(loads.begin(), first, first + 1);
        store->Request(loads.front().Address);
        isLoading = true;
    }
    auto limit = end == Clock::time_point::max() ? Clock::duration::max() : end - Clock::now();
    if (!store->Advance(limit))
        return false;

    auto load = std::move(loads.front());
    loads.pop_front();
    isLoading = false;
    auto tree = store->TakeScene(load.Address);
    if (!tree)
    {
        Complete(load.Operation, nullptr);
        return true;
    }
    auto scene = static_cast<NodeTree&>(*tree).TakeScene(load.Address, load.Mode);
    if (load.IsActivated)
        changes.push_back({scene, SceneState::Open, load.Operation});
    else
        Complete(load.Operation, scene);
    return true;
}

}

SceneOperation LoadScene(std::string_view address, SceneMode mode, bool activateOnLoad, int priority)
{
    auto operation = std::make_shared<SceneOperation::State>();
    loads.push_back({std::string(address), mode, activateOnLoad, priority, operation});
    return SceneOperation(operation);
}

SceneOperation ActivateScene(const std::shared_ptr<SceneInstance>& scene) { return Ask(scene, SceneState::Open); }

SceneOperation UnloadScene(const std::shared_ptr<SceneInstance>& scene) { return Ask(scene, SceneState::Removed); }

void LoadScenesFrom(AssetStore* newStore)
{
    store = newStore;
    loads.clear();
    changes.clear();
    isLoading = false;
}

void RunSceneOperations()
{
    const auto end = IsHeadless() ? Clock::time_point::max() : Clock::now() + std::chrono::milliseconds(10);
    do
    {
        while (!changes.empty())
        {
            auto change = std::move(changes.front());
            changes.pop_front();
            Complete(change.Operation, Apply(change) ? change.Scene : nullptr);
        }
    } while (AdvanceLoads(end));
}

}
