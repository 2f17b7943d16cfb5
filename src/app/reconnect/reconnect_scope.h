#pragma once

#include "app/reconnect/reconnect_mechanic.h"
#include "app/scenes/scene_scope.h"

namespace App::Client::Shared::Scopes
{

struct ReconnectState
{
    // stays true when the attempts have been given up
    bool IsReconnecting = false;
    std::int32_t LatencyRate = 0; // milliseconds
};

// How the battle's connection fares, for its screens and for telemetry.
class ReconnectScope final : public Lib::Scene::SceneScope<ReconnectState>,
                             public Mechanic::Reconnect::IPlayerReconnectHandler
{
public:
    void HandleDisconnect(bool isReconnect) override;
    void HandleConnect() override;
    void HandleLatency(std::int32_t latencyRate) override;
};

}
