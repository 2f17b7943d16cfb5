#pragma once

#include "engine/assets/json.h"

#include <optional>
#include <string>
#include <string_view>

namespace Lib::Engine
{

// The events of the channel protocol itself.
struct ChannelEvents
{
    static constexpr const char* Join = "phx_join";
    static constexpr const char* Leave = "phx_leave";
    static constexpr const char* Reply = "phx_reply";
    static constexpr const char* Close = "phx_close";
    static constexpr const char* Error = "phx_error";

    static constexpr const char* Heartbeat = "heartbeat";
    static constexpr const char* HeartbeatTopic = "phoenix";
};

enum class ReplyStatus
{
    Ok,
    Error,
    Timeout, // never travels
};

struct ChannelReply
{
    ReplyStatus Status;
    JsonValue Response = JsonValue::Object();
};

// One frame of the channel protocol, version 2: [join reference, reference, topic, event, payload].
struct ChannelMessage
{
    std::optional<std::string> JoinReference; // none: for whoever has joined the topic
    std::optional<std::string> Reference;     // a reply repeats that of its push
    std::string Topic;
    std::string Event;
    JsonValue Payload = JsonValue::Object();

    // else a FormatError
    static ChannelMessage Parse(std::string_view text);
    std::string ToText() const;

    // What a reply says. Any status but "ok" is an error.
    ChannelReply AsReply() const;

    // what a server answers to this message
    ChannelMessage MakeReply(ChannelReply reply) const;
};

}
