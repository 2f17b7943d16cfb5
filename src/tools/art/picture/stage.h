#pragma once

#include "engine/assets/catalogue.h"
#include "engine/base/error.h"
#include "engine/render/bounds.h"

#include <array>
#include <string>

namespace Lib::Engine
{
class Camera;
class SceneNode;
}

// The scenes of content/Stages/, for things that have no camera of their own. Pictures and `gallery` share them.

namespace Lib::Art
{

enum class View
{
    Battle, // on grass, with the game's camera, light and scale
    Menu,   // from here on in the menu's light, filling the picture
    Front,  // from here on without perspective
    Top
};

inline constexpr std::array<std::string_view, 4> ViewNames{"battle", "menu", "front", "top"};

// With its payloads, which stay.
template <class T>
T& LoadNow(const std::string& address)
{
    auto load = Engine::Catalogue::Load<T>(address);
    load.WaitForCompletion();
    if (!load.Result())
        throw Engine::InvalidOperationError(address + " cannot be loaded");
    return *load.Result();
}

// In place of all others. No time passes.
void OpenScene(const std::string& address);

const char* StageAddress(View view);

// Of actors, as the view has it, for all that is drawn from now on.
void UseOutline(View view);
void UseOutline(float width);

// What it draws at rest; without a renderer, the room of a fighter.
Engine::Bounds BoundsBelow(const Engine::SceneNode& node);

std::array<Engine::Vector3, 8> CornersOf(const Engine::Bounds& bounds);

// Turns a node on the stage by yaw, pitch and roll. Unturned it faces the viewer; from the top, north is up.
void TurnToViewer(Engine::SceneNode& node, View view, Engine::Vector3 degrees);

void Aim(Engine::Camera& camera, const Engine::Bounds& bounds, View view);

}
