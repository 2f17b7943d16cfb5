#pragma once

#include "engine/assets/json.h"
#include "net/meta/protocol/record_json.h"
#include "telemetry/upload/statistics_event.h"

#include <algorithm>
#include <string>
#include <vector>

// A sink that keeps what it is given.
class RecordedEvents final : public Lib::Net::Statistics::IStatisticsEventEmitter
{
public:
    using Payload = Lib::Net::Statistics::IStatisticsEventPayload;

    std::vector<std::shared_ptr<const Payload>> Events;
    int Flushes = 0;

    void EmitEvent(std::shared_ptr<const Payload> payload) override { Events.push_back(std::move(payload)); }
    void Flush() override { ++Flushes; }

    // Those since the last call, each as its name and its members, but for so many that all of its kind begin with.
    std::string Take(std::size_t commonMembers)
    {
        using namespace Api::Protocol::Message::JsonSerializers;
        std::string text;
        for (auto& event : std::exchange(Events, {}))
        {
            auto members = *WriteRecord(*event, JsonDialect::Telemetry).AsObject();
            members.erase(members.begin(), members.begin() + std::min(commonMembers, members.size()));
            text += (text.empty() ? "" : " ") + std::string(event->EventName());
            if (!members.empty())
                text += WriteJson(members, Lib::Engine::JsonLayout::Compact);
        }
        return text;
    }
};
