#pragma once

#include "engine/base/date_time.h"

#include <cstdint>
#include <memory>
#include <string_view>

namespace Lib::Net::Statistics
{

// The record of one event. What its type table names is sent; name and time travel beside that.
struct IStatisticsEventPayload
{
    Engine::DateTimeOffset EventTime = Engine::DateTimeOffset::UtcNow();

    virtual ~IStatisticsEventPayload() = default;

    virtual std::string_view EventName() const = 0;
};

// Where events go. Neither operation waits for the network.
class IStatisticsEventEmitter
{
public:
    virtual ~IStatisticsEventEmitter() = default;

    virtual void EmitEvent(std::shared_ptr<const IStatisticsEventPayload> payload) = 0;

    // starts an upload of what is queued, unless one is under way
    virtual void Flush() = 0;
};

// For a process without an endpoint.
class DummyStatisticsEventEmitter final : public IStatisticsEventEmitter
{
public:
    static std::shared_ptr<IStatisticsEventEmitter> Default()
    {
        static const auto instance = std::make_shared<DummyStatisticsEventEmitter>();
        return instance;
    }

    void EmitEvent(std::shared_ptr<const IStatisticsEventPayload>) override {}
    void Flush() override {}
};

// An event that waits for its upload.
struct StatisticsEvent
{
    std::string_view Name;
    std::int32_t Id = 0;
    std::int64_t Timestamp = 0; // Unix seconds
    std::shared_ptr<const IStatisticsEventPayload> Payload;
};

}
