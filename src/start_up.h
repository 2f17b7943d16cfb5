#pragma once

#include "engine/device/graphics_mode.h"

namespace Lib::Engine
{
class AssetStore;
}

// What every program does before its first scene, the game as well as demos: both steps, in this order. Between them
// a program may register component types of its own and replace process services.

// The command line, what core asks of the application, all types, the steps of a frame, the start-up hooks; the
// window, if the mode has one. Throws a DeviceError.
void StartProgram(int count, char** arguments, Lib::Engine::GraphicsMode mode = Lib::Engine::GraphicsMode::None);

// Of that, only the steps in which nodes live and move: for `content`, which lets them pose for pictures.
void InstallNodeSteps();

// Content and what depends on it, then the hooks that come before the first scene. Those after it run when it opens.
void StartGameContent();                                    // what the program `content` built
void ContinueWithContent(Lib::Engine::AssetStore& content); // for those that have started it themselves

// All configs of the game, at once: for programs that have nothing to show meanwhile. False when they can't be loaded;
// the log says why.
bool LoadGameConfigs();
