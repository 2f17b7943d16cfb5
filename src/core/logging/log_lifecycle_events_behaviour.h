#pragma once

#include "engine/scene/scene_behaviour.h"

#include <string_view>

namespace Lib::Engine
{

// Put on a node to see in the log when its callbacks run. Says nothing without debug logging.
class LogLifecycleEventsBehaviour final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<LogLifecycleEventsBehaviour>& type);

private:
    void Log(std::string_view message) const;

    void OnCreated() override { Log("Created"); }
    void OnEnabled() override { Log("Enabled"); }
    void OnStarted() override { Log("Started"); }
    void OnUpdate() override;
    void OnDisabled() override { Log("Disabled"); }
    void OnDestroyed() override { Log("Destroyed"); }

    bool _firstUpdate = false;
};

}
