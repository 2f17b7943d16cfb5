#pragma once

#include "core/bus/message_pub_sub.h"
#include "engine/describe/type_table.h"
#include "engine/loop/streams/stream.h"
#include "engine/net/channel.h"

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace Lib::Net::Channel
{

// A push was answered with an error. Services publish classes of their own that derive from it.
struct ChannelErrorMessage
{
    std::int32_t StatusCode = 0; // the answer's "error", 0 without one
    std::string EventName;
    std::string ErrorPayloadJson;
};

// Binds channels to streams and to the bus. A payload that is not the record it should be is logged and skipped.
struct ChannelExt
{
    using Payload = Engine::JsonValue::Object;
    using ReplyHandler = Engine::Channel::ReplyHandler;

    // The messages of one event. The stream completes when the server closes the channel.
    static Engine::Stream<Engine::ChannelMessage> Observe(const std::shared_ptr<Engine::Channel>& channel,
                                                          std::string eventName);

    template <class T>
    static Engine::Stream<T> Observe(const std::shared_ptr<Engine::Channel>& channel, std::string eventName)
    {
        return Observe(channel, std::move(eventName))
            .Map([](const Engine::ChannelMessage& message) { return Read<T>(message.Payload, message.Event); })
            .Filter([](const std::optional<T>& record) { return record.has_value(); })
            .Map([](const std::optional<T>& record) { return *record; });
    }

    // the same as objects of a topic's common base, for merging
    template <class TBase, std::derived_from<TBase> T>
    static Engine::Stream<std::shared_ptr<const TBase>> ObserveAs(const std::shared_ptr<Engine::Channel>& channel,
                                                                  std::string eventName)
    {
        return Observe<T>(channel, std::move(eventName)).Map([](const T& record) -> std::shared_ptr<const TBase> {
            return std::make_shared<T>(record);
        });
    }

    // The receiver takes the stream and gives its subscription.
    template <class T>
    static void ObserveWithReceiver(const std::shared_ptr<Engine::Channel>& channel, std::string eventName,
                                    auto receiver, Engine::CompositeDisposable& disposable)
    {
        disposable.Add(receiver(Observe<T>(channel, std::move(eventName))));
    }

    static void Send(Engine::Channel& channel, const std::string& eventName, Payload payload = {})
    {
        channel.Push(eventName, std::move(payload), LogErrorReply(eventName));
    }

    template <class T, class TErrorMessage>
    static void SendWithResponseEvent(Engine::Channel& channel, const std::string& eventName, Payload payload = {})
    {
        channel.Push(eventName, std::move(payload), PublishReply<T, TErrorMessage>(eventName));
    }

    // What becomes of a reply.

    static std::int32_t ErrorIn(const Engine::JsonValue& response); // 0 without one
    static ReplyHandler LogErrorReply(std::string eventName);

    template <std::derived_from<ChannelErrorMessage> TErrorMessage>
    static ReplyHandler PublishError(std::string eventName)
    {
        return [eventName](const Engine::ChannelReply& reply) {
            if (reply.Status != Engine::ReplyStatus::Error)
                return;
            TErrorMessage message;
            static_cast<ChannelErrorMessage&>(message) = ErrorOf(eventName, reply.Response);
            Basis::MessagePubSub::Instance().Publish<TErrorMessage>(message);
        };
    }

    template <class T, std::derived_from<ChannelErrorMessage> TErrorMessage>
    static ReplyHandler PublishReply(std::string eventName)
    {
        return [eventName, publishError = PublishError<TErrorMessage>(eventName)](const Engine::ChannelReply& reply) {
            publishError(reply);
            if (reply.Status != Engine::ReplyStatus::Ok)
                return;
            if (auto record = Read<T>(reply.Response, eventName))
                Basis::MessagePubSub::Instance().Publish<T>(*record);
        };
    }

    // none, after a line in the log, when it is no such record
    template <class T>
    static std::optional<T> Read(const Engine::JsonValue& payload, const std::string& eventName)
    {
        T record{};
        return TryRead(&record, Engine::TypeOf<T>(), payload, eventName) ? std::optional(std::move(record))
                                                                         : std::nullopt;
    }

private:
    static bool TryRead(void* record, const Engine::ClassInfo& type, const Engine::JsonValue& payload,
                        const std::string& eventName);
    static ChannelErrorMessage ErrorOf(const std::string& eventName, const Engine::JsonValue& response);
};

}
