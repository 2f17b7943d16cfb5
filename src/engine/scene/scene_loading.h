#pragma once

#include "engine/assets/pending_load.h"
#include "engine/scene/scenes.h"

#include <memory>
#include <string_view>

// Loading, activating and unloading scenes in step with the frame. All of it happens in the "asset
// operations" step, before the first starts.

namespace Lib::Engine
{

// Every role begins with this one.
inline constexpr std::string_view BootScene = "Scenes/Boot";

template <>
struct LoadResult<SceneInstance> : LoadedValue<std::shared_ptr<SceneInstance>>
{};

// Scenes need frames, so nobody can wait for these loads inside one. Releasing them leaves the scene as it is.
using SceneLoad = PendingLoad<SceneInstance>;

// With activateOnLoad it is done after the activation, else when the scene is loaded and waits. A higher
// priority loads first, equal ones load in order. An unknown or unusable file is a failed load.
SceneLoad LoadScene(std::string_view address, SceneMode mode, bool activateOnLoad = true, int priority = 100);

// Opens a waiting scene, in the mode of its load. Scenes open one after the other, in the order asked; done
// after the scene-loaded event. No scene, or one that does not wait, is a failure.
SceneLoad ActivateScene(const std::shared_ptr<SceneInstance>& scene);

// Removes an open or a waiting scene, also the last one. One removed before is a failure.
SceneLoad UnloadScene(const std::shared_ptr<SceneInstance>& scene);

// That step, together with the catalogue's part of it.
void RunAssetOperations();

// Forgets what was asked for.
void DropSceneLoads();

}
