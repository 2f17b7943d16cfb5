#pragma once

#include "engine/assets/json.h"

#include <memory>
#include <string>

namespace Lib::Engine
{

class SceneInstance;

}

namespace App::Level
{

// Lays out the playable area and replaces all obstacles by their twins. `project` is the text of Project.asset.
Lib::Engine::JsonValue::Array PrepareGround(Lib::Engine::JsonValue::Array roots, const std::string& project);

// Prepared roots as an open scene, for as long as this lives. They are read from their text, as the game will read
// them: the hash of the colliders notices the smallest difference.
class OpenGround
{
public:
    OpenGround(const Lib::Engine::JsonValue::Array& roots, const std::string& project);
    ~OpenGround();

    OpenGround(const OpenGround&) = delete;
    OpenGround& operator=(const OpenGround&) = delete;

private:
    std::shared_ptr<Lib::Engine::SceneInstance> _scene;
};

std::string SceneText(Lib::Engine::JsonValue::Array roots);

}
