/*
 * Holds the untyped half of the channel helpers: raw event streams, reading a record by its type
 * description, and taking errors out of replies. The templates in the header add the record types
 * and the publishing on the bus.
 */
#include "net/meta/channels/channel_ext.h"

#include "core/logging/debug_logger.h"
#include "net/meta/protocol/record_json.h"

#include <utility>

namespace Lib::Net::Channel
{

using namespace Engine;
using Logging::DebugLogger;

Stream<ChannelMessage> ChannelExt::Observe(const std::shared_ptr<Engine::Channel>& channel, std::string eventName)
{
    // Handlers are bound for each subscription, not when the stream is made. The stream holds the
    // channel weakly and does not keep it alive; if it is gone by then, the subscriber gets
    // neither messages nor a completion.
    return Stream<ChannelMessage>::Create([known = std::weak_ptr(channel), eventName = std::move(eventName)](
                                              std::shared_ptr<Observer<ChannelMessage>> next) {
        auto bindings = std::make_shared<CompositeDisposable>();
        if (auto observed = known.lock())
        {
            bindings->Add(observed->On(eventName).Add([next](const ChannelMessage& message) { next->Push(message); }));
            bindings->Add(observed->On(ChannelEvents::Close).Add([next](const ChannelMessage&) { next->Complete(); }));
        }
        return bindings;
    });
}

ChannelExt::ReplyHandler ChannelExt::LogErrorReply(std::string eventName)
{
    return [eventName = std::move(eventName)](const ChannelReply& reply) {
        constexpr std::string_view tag = "[PhoenixChannel]::push";
        if (reply.Status != ReplyStatus::Error)
            return;
        DebugLogger::LogError(tag, eventName);
        DebugLogger::LogError(tag, WriteJson(reply.Response, JsonLayout::Compact));
    };
}

bool ChannelExt::TryRead(void* record, const ClassInfo& type, const JsonValue& payload, const std::string& eventName)
{
    // A failed read may leave the record partly filled, so the caller must drop it on false, as
    // Read does.
    try
    {
        Api::Protocol::Message::JsonSerializers::ReadValue(record, *type.Type, payload);
        return true;
    }
    catch (const Error& error)
    {
        return DebugLogger::LogErrorWithType(
            false, "PhoenixChannel", Format("{0} cannot be read as {1}: {2}", eventName, type.Name, error.Message()));
    }
}

std::int32_t ChannelExt::ErrorIn(const JsonValue& response)
{
    auto* member = response.Find("error");
    auto* code = member ? member->AsInteger() : nullptr;
    // A missing member, a value that is no integer and one outside 32 bits all give 0: an "error"
    // of 3000000000 does not fit and is reported as 0.
    return code && std::in_range<std::int32_t>(*code) ? static_cast<std::int32_t>(*code) : 0;
}

ChannelErrorMessage ChannelExt::ErrorOf(const std::string& eventName, const JsonValue& response)
{
    // The whole response is kept as text, so a code that became 0 can still be seen there.
    return {ErrorIn(response), eventName, WriteJson(response, JsonLayout::Compact)};
}

}
