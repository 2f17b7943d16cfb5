#pragma once

#include "engine/scene/scene_behaviour.h"
#include "telemetry/upload/statistics_dispatcher.h"

#include <optional>
#include <string>

namespace App::Statistics::Events
{

// For developers: sends made-up starts of battles to an endpoint.
class StatApiTestingBehavior final : public Lib::Engine::SceneBehaviour
{
public:
    void AddEvents();

    // -1 before it is created
    std::int32_t EventsPending() const { return _dispatcher ? _dispatcher->NumPendingEvents() : -1; }

    static void Describe(Lib::Engine::TypeBuilder<StatApiTestingBehavior>& type);

private:
    void OnCreated() override;
    void OnUpdate() override { _dispatcher->Update(); }
    void OnDestroyed() override { _dispatcher.reset(); }

    std::optional<Lib::Net::Statistics::StatisticsAutoDispatcher> _dispatcher;
    std::string _endpointUri;
    std::int32_t _eventsToEmit = 3;
};

}
