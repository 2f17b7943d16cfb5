/*
 * Translates channel messages between JSON text and ChannelMessage, and replies between a
 * message's payload and ChannelReply. Parse and ToText mirror each other in the order of the five
 * elements, as AsReply and MakeReply do in the keys "status" and "response", so each pair must
 * change together.
 */
#include "engine/net/channel_message.h"

#include "engine/base/error.h"

namespace Lib::Engine
{

static std::string ReadText(const JsonValue& value)
{
    if (auto* text = value.AsText())
        return *text;
    throw FormatError("A channel message has something else where a text belongs.");
}

// References are compared as text, so the number 7 and the text "7" both become "7". Null means
// there is none.
static std::optional<std::string> ReadReference(const JsonValue& value)
{
    if (value.IsNull())
        return {};
    return value.AsInteger() ? std::to_string(*value.AsInteger()) : ReadText(value);
}

// The payload is the one element whose type is not checked here.
ChannelMessage ChannelMessage::Parse(std::string_view text)
{
    auto json = ParseJson(text);
    if (!json.AsArray() || json.AsArray()->size() != 5)
        throw FormatError("A channel message is an array of five elements.");

    auto& parts = *json.AsArray();
    return {ReadReference(parts[0]), ReadReference(parts[1]), ReadText(parts[2]), ReadText(parts[3]),
            std::move(parts[4])};
}

std::string ChannelMessage::ToText() const
{
    auto orNull = [](auto& reference) { return reference ? JsonValue(*reference) : JsonValue(); };
    return WriteJson(JsonValue::Array{orNull(JoinReference), orNull(Reference), Topic, Event, Payload},
                     JsonLayout::Compact);
}

ChannelReply ChannelMessage::AsReply() const
{
    // A missing status counts as an error, and a missing response leaves the empty object.
    auto* status = Payload.Find("status");
    ChannelReply reply{status && *status == JsonValue("ok") ? ReplyStatus::Ok : ReplyStatus::Error};
    if (auto* response = Payload.Find("response"))
        reply.Response = *response;
    return reply;
}

// Both references and the topic are repeated, so the sender can match the reply to its push.
ChannelMessage ChannelMessage::MakeReply(ChannelReply reply) const
{
    return {JoinReference, Reference, Topic, ChannelEvents::Reply,
            JsonValue::Object{{"status", reply.Status == ReplyStatus::Ok ? "ok" : "error"},
                              {"response", std::move(reply.Response)}}};
}

}
