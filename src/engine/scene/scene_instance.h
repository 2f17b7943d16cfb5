#pragma once

#include "engine/assets/payload.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scene_settings.h"

#include <memory>
#include <string>
#include <vector>

namespace Lib::Engine
{

enum class SceneMode
{
    Single,  // opens in place of all open scenes
    Additive // beside them
};

enum class SceneState
{
    Waiting, // loaded; its nodes sleep and no search finds them
    Open,
    Removed
};

// One loaded scene: node trees that come and go together.
class SceneInstance
{
public:
    // as "Scenes/Main", and the last part of it
    const std::string& Address() const { return _address; }
    const std::string& Name() const { return _name; }

    SceneMode Mode() const { return _mode; }
    SceneState State() const { return _state; }
    const std::vector<std::unique_ptr<SceneNode>>& Roots() const { return _roots; }

    SceneSettings& Settings() const { return *_settings; }

    // Keeps what its nodes refer to until its end.
    void Hold(const PayloadHold& payloads) { _payloads.push_back(payloads); }

    // its scene-loaded event has been raised
    bool IsAnnounced() const { return _isAnnounced; }

private:
    friend class LifeCycle;
    friend class SceneChange;
    friend class SceneList;
    friend class SceneNode;

    std::string _address;
    std::string _name;
    SceneMode _mode = SceneMode::Single;
    SceneState _state = SceneState::Waiting;
    bool _isAnnounced = false;
    std::unique_ptr<SceneSettings> _settings = std::make_unique<SceneSettings>();
    std::vector<std::unique_ptr<SceneNode>> _roots;
    std::vector<PayloadHold> _payloads;
};

}
