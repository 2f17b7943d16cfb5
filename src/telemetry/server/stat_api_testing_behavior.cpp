#include "telemetry/server/stat_api_testing_behavior.h"

#include "engine/describe/type_builder.h"
#include "telemetry/server/battle_events.h"

namespace App::Statistics::Events
{

static constexpr std::int32_t BatchSize = 5;
static constexpr float DispatchDelay = 5;

// so that nobody takes it for a real battle
static constexpr std::int32_t MadeUpBots = 100500;

void StatApiTestingBehavior::OnCreated() { _dispatcher.emplace(_endpointUri, BatchSize, DispatchDelay); }

void StatApiTestingBehavior::AddEvents()
{
    for (std::int32_t i = 0; _dispatcher && i < _eventsToEmit; ++i)
    {
        auto event = std::make_shared<Server::Events::BattleStartEvent>();
        event->BattleId = Lib::Engine::Format("battle_{0}", i);
        event->BotsNum = MadeUpBots;
        _dispatcher->EmitEvent(std::move(event));
    }
}

void StatApiTestingBehavior::Describe(Lib::Engine::TypeBuilder<StatApiTestingBehavior>& type)
{
    type.Define<SceneBehaviour>({FIELD(_endpointUri), FIELD(_eventsToEmit)});
    type.Operations({OPERATION(AddEvents)});
}

}
