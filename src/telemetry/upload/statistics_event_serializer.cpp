#include "telemetry/upload/statistics_event_serializer.h"

#include "core/logging/debug_logger.h"
#include "engine/loop/guard.h"
#include "net/meta/protocol/record_json.h"

namespace Lib::Net::Statistics
{

using namespace Engine;
using namespace Api::Protocol::Message::JsonSerializers;

std::string ToEventLine(const StatisticsEvent& event)
{
    JsonValue::Array line{event.Name, event.Id, event.Timestamp};
    line.push_back(WriteRecord(*event.Payload, JsonDialect::Telemetry));
    return WriteJson(std::move(line), JsonLayout::Compact) + '\n';
}

Fiber StatisticsEventSerializer::SerializeEventBatch(std::span<const StatisticsEvent> events)
{
    if (_state == SerializerState::Busy)
    {
        Logging::DebugLogger::LogError(TAG, "Something went wrong. Another serialization in progress");
        co_return;
    }

    _state = SerializerState::Busy;
    _body.clear();
    for (std::size_t i = 0; i < events.size(); ++i)
    {
        if (i > 0 && i % MINI_BATCH_SIZE == 0)
            co_await NextFrame();
        Guard(nullptr, [&] { _body += ToEventLine(events[i]); });
    }
    _state = SerializerState::Done;
}

}
