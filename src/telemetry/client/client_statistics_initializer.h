#pragma once

#include "config/meta/statistics_config.h"
#include "core/basis/debug_event.h"
#include "engine_support/scene/engine_singleton.h"

#include <memory>
#include <string>
#include <string_view>

namespace Lib::Engine
{

struct HttpResult;

}

namespace App::Statistics
{

class StatisticsAutoDispatchBehavior;

}

namespace App::Statistics::Client
{

class ClientStatisticsEmitterFacade;
class FrameStatsAccumulationBehaviour;

// Starts a client's telemetry and reports install, launch and region. In any other role it destroys itself.
//
// The uploader and the frame recorder are added to its node where its file names none.
class ClientStatisticsInitializer final : public Lib::Engine::EngineSingleton<ClientStatisticsInitializer>
{
public:
    using StatisticsConfig = Mechanic::Battle::Impl::Shared::Configs::StatisticsConfig;

    ClientStatisticsInitializer();
    ~ClientStatisticsInitializer() override;

    // after its creation
    ClientStatisticsEmitterFacade& Facade() const { return *_facade; }
    StatisticsAutoDispatchBehavior& Dispatcher() const;

    const StatisticsConfig& Config() const { return _config; }

    // none in a process without the client's telemetry
    static ClientStatisticsEmitterFacade* FindFacade();

    // For code that has no facade at hand; sent at once, or not at all without one.
    static void SendDebugEvent(std::string_view tag, Lib::Basis::DebugEvent::ActionType action,
                               const std::string& message);

    static void Describe(Lib::Engine::TypeBuilder<ClientStatisticsInitializer>& type);

private:
    void OnCreated() override;
    void OnDestroyed() override;

    void Init();
    void OnInitialized();
    void GetRegion();
    void OnRegionAnswered(const Lib::Engine::HttpResult& result);

    Lib::Engine::Ref<StatisticsAutoDispatchBehavior> _dispatcher;
    Lib::Engine::Ref<FrameStatsAccumulationBehaviour> _frameAccumulator;
    StatisticsConfig _config;
    std::unique_ptr<ClientStatisticsEmitterFacade> _facade;
};

}
