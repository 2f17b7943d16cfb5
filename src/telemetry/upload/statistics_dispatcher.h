#pragma once

// Queues events and uploads them in batches, in the order of their emitting.
//
// - One run of uploads at a time. It goes on while its batches are full.
// - A batch that got no answer ends the run. The next run sends the same bytes first.
// - While nobody takes them, the oldest events make room: a server may run for weeks.
// - Main thread only.

#include "engine/base/disposable.h"
#include "engine/base/random.h"
#include "engine/loop/own_fibers.h"
#include "telemetry/upload/statistics_api_client.h"
#include "telemetry/upload/statistics_event_serializer.h"

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

namespace Lib::Net::Statistics
{

class StatisticsDispatcher : public IStatisticsEventEmitter, public Engine::Disposable
{
public:
    static constexpr std::string_view TAG = "StatisticsDispatcher";
    static constexpr std::size_t MostBatchesWaiting = 20;

    // A batch holds at least one event.
    StatisticsDispatcher(std::string endpointUri, std::int32_t maxBatchSize);

    void EmitEvent(std::shared_ptr<const IStatisticsEventPayload> payload) override;
    void Flush() override { TryDispatchAllAsync().Forget(); }

    // False at once where no run begins. True at the run's end, also when an upload failed.
    Engine::Task<bool> TryDispatchAllAsync();

    // without those of a batch that is under way or has failed
    std::int32_t NumPendingEvents() const { return static_cast<std::int32_t>(_eventQueue.size()); }
    bool DispatchInProgress() const { return _run.IsRunning(); }

    // Cancels the run. Events are dropped from now on.
    void Dispose() override;

protected:
    bool CanBeginRun() const { return !DispatchInProgress() && (_failedLastTime || !_eventQueue.empty()); }

    virtual void OnRunEnded() {}

private:
    Engine::Fiber Run(Engine::TaskSource<bool> outcome);
    Engine::Fiber SendBody();
    void TakeBatch();

    Engine::RandomStream _random;
    StatisticsApiClient _apiClient;
    StatisticsEventSerializer _serializer;
    std::size_t _maxBatchSize;
    std::vector<StatisticsEvent> _batch;
    std::deque<StatisticsEvent> _eventQueue;
    bool _failedLastTime = false;
    bool _isDisposed = false;
    Engine::FiberHandle _run;
    Engine::OwnFibers _fibers;
};

// One that begins runs by itself, with a pause in real time after each of these.
class StatisticsAutoDispatcher final : public StatisticsDispatcher
{
public:
    StatisticsAutoDispatcher(std::string endpointUri, std::int32_t maxBatchSize, float minDispatchDelay);

    // once in each frame
    void Update();

private:
    void OnRunEnded() override;

    float _minDispatchDelay;
    double _lastAutoDispatchTime = 0;
    bool _isAutomaticRun = false;
};

}
