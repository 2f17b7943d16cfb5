#pragma once

#include "config/meta/statistics_config.h"
#include "engine/scene/scene_behaviour.h"
#include "telemetry/upload/statistics_dispatcher.h"

#include <memory>
#include <string_view>

namespace App::Statistics
{

// Owns the uploader of a client or a battle server, and drives it.
class StatisticsAutoDispatchBehavior final : public Lib::Engine::SceneBehaviour
{
public:
    // The override counts unless it is blank. Without an absolute address telemetry is off, and nothing is logged.
    void Initialize(const Mechanic::Battle::Impl::Shared::Configs::StatisticsConfig& config,
                    std::string_view endpointUriOverride);

    // never none: without an uploader it drops all events
    std::shared_ptr<Lib::Net::Statistics::IStatisticsEventEmitter> Emitter() const;

    // -1 without an uploader
    std::int32_t EventsPending() const { return _dispatcher ? _dispatcher->NumPendingEvents() : -1; }
    bool DispatchInProgress() const { return _dispatcher && _dispatcher->DispatchInProgress(); }

    static void Describe(Lib::Engine::TypeBuilder<StatisticsAutoDispatchBehavior>& type);

private:
    void OnUpdate() override;
    void OnDestroyed() override { DisposeDispatcher(); }
    void DisposeDispatcher();

    std::shared_ptr<Lib::Net::Statistics::StatisticsAutoDispatcher> _dispatcher;
};

}
