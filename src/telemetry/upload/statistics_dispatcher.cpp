#include "telemetry/upload/statistics_dispatcher.h"

#include "core/logging/debug_logger.h"
#include "engine/base/guid.h"
#include "engine/loop/clock.h"

#include <algorithm>

namespace Lib::Net::Statistics
{

using namespace Engine;

// The ids have a sequence of their own: telemetry must not change what a battle rolls.
StatisticsDispatcher::StatisticsDispatcher(std::string endpointUri, std::int32_t maxBatchSize)
    : _random(static_cast<std::int64_t>(std::hash<Guid>()(Guid::New()))),
      _apiClient(std::move(endpointUri)),
      _maxBatchSize(static_cast<std::size_t>(std::max(maxBatchSize, 1)))
{}

void StatisticsDispatcher::EmitEvent(std::shared_ptr<const IStatisticsEventPayload> payload)
{
    if (_isDisposed)
        return;
    if (_eventQueue.size() >= MostBatchesWaiting * _maxBatchSize)
        _eventQueue.pop_front();
    _eventQueue.push_back(
        {payload->EventName(), _random.Next(), payload->EventTime.ToUnixSeconds(), std::move(payload)});
}

Task<bool> StatisticsDispatcher::TryDispatchAllAsync()
{
    TaskSource<bool> outcome;
    if (CanBeginRun())
        _run = StartFiber(_fibers, Run(outcome));
    else
        outcome.SetResult(false);
    return outcome.GetTask();
}

void StatisticsDispatcher::Dispose()
{
    _isDisposed = true;
    _fibers.StopFibers();
    _apiClient.Dispose();
    _eventQueue.clear();
    _failedLastTime = false;
}

Fiber StatisticsDispatcher::Run(TaskSource<bool> outcome)
{
    if (_failedLastTime)
        co_await SendBody();

    while (!_failedLastTime && !_eventQueue.empty())
    {
        TakeBatch();
        co_await _serializer.SerializeEventBatch(_batch);
        co_await SendBody();
        if (_batch.size() < _maxBatchSize)
            break;
    }
    _batch.clear();
    OnRunEnded();
    outcome.SetResult(true);
}

Fiber StatisticsDispatcher::SendBody()
{
    _failedLastTime = !co_await _apiClient.SendStatisticsBatchAsync(_serializer.EventStream());
    if (_failedLastTime)
        Logging::DebugLogger::LogError(TAG, "Error sending event batch! Will retry next time");
}

void StatisticsDispatcher::TakeBatch()
{
    _batch.clear();
    for (; _batch.size() < _maxBatchSize && !_eventQueue.empty(); _eventQueue.pop_front())
        _batch.push_back(std::move(_eventQueue.front()));
}

StatisticsAutoDispatcher::StatisticsAutoDispatcher(std::string endpointUri, std::int32_t maxBatchSize,
                                                   float minDispatchDelay)
    : StatisticsDispatcher(std::move(endpointUri), maxBatchSize),
      _minDispatchDelay(minDispatchDelay)
{}

void StatisticsAutoDispatcher::Update()
{
    if (!CanBeginRun() || Clock::UnscaledNow() - _lastAutoDispatchTime < _minDispatchDelay)
        return;
    _isAutomaticRun = true;
    Flush();
}

void StatisticsAutoDispatcher::OnRunEnded()
{
    if (std::exchange(_isAutomaticRun, false))
        _lastAutoDispatchTime = Clock::UnscaledNow();
}

}
