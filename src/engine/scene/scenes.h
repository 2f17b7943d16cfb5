#pragma once

#include "engine/base/event_list.h"
#include "engine/scene/scene_instance.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The scenes of the process, and what makes and ends their nodes. The functions here act at once; for
// loading and changing scenes in step with the frame see scene_loading.h.

namespace Lib::Engine
{

// In order of activation.
const std::vector<std::shared_ptr<SceneInstance>>& OpenScenes();

// New root nodes go there, and it decides ambient light and haze. The first scene, a Single one, or the one
// set; when it is removed, the oldest one left. None without any scene: new roots are kept nodes then.
SceneInstance* ActiveScene();

// A scene that isn't open is an InvalidOperationError.
void SetActiveScene(SceneInstance& scene);

// True from its scene-loaded event on.
bool IsSceneLoaded(std::string_view name);

// After the first callbacks of the scene's behaviours, before their OnStarted.
EventList<SceneInstance&>& SceneLoaded();

// After the last callbacks, when all references into the scene read as none.
EventList<SceneInstance&>& SceneUnloaded();

// Takes a root node out of its scene for good. Below a kept node it has nothing to do; any other child is
// logged and stays.
void KeepAcrossScenes(SceneNode& node);

// In the frame's "pending destructions" step the node with all below it, or the component, gets its last
// callbacks and is gone: all references to it read as none. Until then it lives on.
void Destroy(SceneNode& node);
void Destroy(Component& component);

// The same at once. The memory stays valid until that step, so the object's own functions may call this.
void DestroyNow(SceneNode& node);
void DestroyNow(Component& component);

// That step.
void RunDestructions();

// The parts of a scene change.
std::shared_ptr<SceneInstance> MakeScene(std::string address, SceneMode mode,
                                         std::vector<std::unique_ptr<SceneNode>> roots = {},
                                         std::unique_ptr<SceneSettings> settings = nullptr);
void ActivateSceneNow(const std::shared_ptr<SceneInstance>& scene);
void UnloadSceneNow(SceneInstance& scene);

// All scenes, then the kept nodes, in the order in which they were kept. A new start may follow.
void DestroyAllScenes();

}
