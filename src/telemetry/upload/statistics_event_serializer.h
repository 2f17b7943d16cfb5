#pragma once

#include "engine/loop/fiber.h"
#include "telemetry/upload/statistics_event.h"

#include <span>
#include <string>
#include <string_view>

namespace Lib::Net::Statistics
{

// The event as the endpoint takes it: ["name",id,seconds,{payload}] and a line feed.
std::string ToEventLine(const StatisticsEvent& event);

// Writes the body of one upload after the other into the same memory, where it stays for a resend.
class StatisticsEventSerializer
{
public:
    static constexpr std::string_view TAG = "StatisticsEventSerializer";
    static constexpr std::size_t MINI_BATCH_SIZE = 64;

    enum class SerializerState
    {
        Entry,
        Busy,
        Done,
    };

    SerializerState State() const { return _state; }
    const std::string& EventStream() const { return _body; }

    // A mini batch in each frame, so that no frame is late. Serializer and events must outlive the routine. An event
    // that can't be written is logged and left out.
    Engine::Fiber SerializeEventBatch(std::span<const StatisticsEvent> events);

private:
    std::string _body;
    SerializerState _state = SerializerState::Entry;
};

}
