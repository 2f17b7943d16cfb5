#pragma once

#include "engine/loop/guard.h"
#include "telemetry/upload/statistics_event.h"

#include <memory>
#include <utility>

namespace App::Statistics
{

using Lib::Net::Statistics::IStatisticsEventEmitter;

// An event while its members are set. It is emitted at the end of the scope, also when that is left by an error.
template <class TEvent>
class EmitEventScope
{
public:
    // without an emitter for an event that is held back elsewhere
    EmitEventScope(IStatisticsEventEmitter* emitter, std::shared_ptr<TEvent> event)
        : _emitter(emitter),
          _event(std::move(event))
    {}
    EmitEventScope(EmitEventScope&& other) noexcept
        : _emitter(std::exchange(other._emitter, nullptr)),
          _event(std::move(other._event))
    {}

    ~EmitEventScope()
    {
        if (_emitter)
            Lib::Engine::Guard(nullptr, [&] { _emitter->EmitEvent(std::move(_event)); });
    }

    TEvent* operator->() const { return _event.get(); }
    TEvent& operator*() const { return *_event; }

private:
    IStatisticsEventEmitter* _emitter;
    std::shared_ptr<TEvent> _event;
};

// What the telemetry of clients and of battle servers have in common.
class AEventEmitterFacadeBase
{
public:
    IStatisticsEventEmitter& Emitter() const { return *_emitter; }

protected:
    explicit AEventEmitterFacadeBase(std::shared_ptr<IStatisticsEventEmitter> emitter) : _emitter(std::move(emitter)) {}
    ~AEventEmitterFacadeBase() = default;

private:
    std::shared_ptr<IStatisticsEventEmitter> _emitter;
};

}
