#pragma once

#include "engine/base/event_list.h"
#include "engine/loop/waits.h"
#include "engine/scene/scenes.h"

#include <memory>
#include <string_view>

// Loading, activating and unloading scenes in step with the frame. All of it happens in the "asset
// operations" step, before the first starts.

namespace Lib::Engine
{

class AssetStore;

// Every role begins with this one.
inline constexpr std::string_view BootScene = "Scenes/Boot";

// A handle on one change of a scene. Copies are the same operation.
class SceneOperation
{
public:
    struct State
    {
        bool IsDone = false;
        bool HasSucceeded = false;
        std::shared_ptr<SceneInstance> Scene;
        EventList<const SceneOperation&> Completed;
    };

    explicit SceneOperation(std::shared_ptr<State> state) : _state(std::move(state)) {}

    bool IsDone() const { return _state->IsDone; }
    bool HasSucceeded() const { return _state->HasSucceeded; }
    float Progress() const { return IsDone() ? 1.0f : 0.0f; }

    // none until it succeeds
    const std::shared_ptr<SceneInstance>& Scene() const { return _state->Scene; }

    // Raised in the step that ends the operation, so never inside the call that began it.
    EventList<const SceneOperation&>& Completed() const { return _state->Completed; }

    auto operator co_await() const
    {
        return Until([state = _state] { return state->IsDone; });
    }

private:
    std::shared_ptr<State> _state;
};

// With activateOnLoad it is done after the activation, else when the scene is loaded and waits. A higher
// priority loads first, equal ones load in order. An unknown or unusable file is a failed operation.
SceneOperation LoadScene(std::string_view address, SceneMode mode, bool activateOnLoad = true, int priority = 100);

// Opens a waiting scene, in the mode of its load. Scenes open one after the other, in the order asked; done
// after the scene-loaded event. No scene, or one that does not wait, is a failed operation.
SceneOperation ActivateScene(const std::shared_ptr<SceneInstance>& scene);

// Removes an open or a waiting scene, also the last one. One removed before is a failed operation.
SceneOperation UnloadScene(const std::shared_ptr<SceneInstance>& scene);

// Where scenes are loaded from. The store must outlive all loads; changing it drops those under way.
void LoadScenesFrom(AssetStore* store);

// That step. A client spends at most 10 ms of a frame on making objects, a server makes all in one go.
void RunSceneOperations();

}
