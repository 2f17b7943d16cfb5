#pragma once

#include "engine/describe/type_builder.h"
#include "engine/net/udp_peer.h"
#include "net/battle/protocol/calls/base_call.h"
#include "net/battle/protocol/events/base_event.h"

#include <cstdint>
#include <memory>
#include <span>
#include <typeinfo>
#include <vector>

namespace Api::Protocol::Message
{

// All messages of one direction: the number that names each on the wire, its record, and how it travels.
//
// - A message is an array of its number and its record, and is compressed as a whole.
// - nil stands for no message. So does a number that the receiver does not know: a peer may be newer.
template <class TMessage>
class MessageUnion
{
public:
    struct Member
    {
        std::int32_t Key;
        Lib::Engine::DeliveryMethod Delivery;
        const std::type_info& Id;
        const Lib::Engine::TypeInfo* Record;
        // an empty record, and its address as the codec wants it
        std::shared_ptr<TMessage> (*Make)(void*& record);
        void (*Register)(Lib::Engine::TypeTable& types);
    };

    template <class TRecord>
    static constexpr Member Row(std::int32_t key, Lib::Engine::DeliveryMethod delivery)
    {
        return {
            .Key = key,
            .Delivery = delivery,
            .Id = typeid(TRecord),
            .Record = Lib::Engine::TypePointer<TRecord>,
            .Make = [](void*& record) -> std::shared_ptr<TMessage> {
                auto made = std::make_shared<TRecord>();
                record = made.get();
                return made;
            },
            .Register = [](Lib::Engine::TypeTable& types) { types.Add<TRecord>(); },
        };
    }

    constexpr MessageUnion(const char* name, std::span<const Member> members) : _name(name), _members(members) {}

    std::span<const Member> Members() const { return _members; }

    // A message without a row is an ArgumentError.
    Lib::Engine::DeliveryMethod DeliveryOf(const TMessage& message) const;

    // A message without a row is written as no message.
    std::vector<std::uint8_t> Write(const TMessage* message) const;

    // Throws when the bytes are no message at all.
    std::shared_ptr<const TMessage> Read(std::span<const std::uint8_t> bytes) const;

private:
    const Member* Find(const TMessage& message) const;

    const char* _name;
    std::span<const Member> _members;
};

extern template class MessageUnion<Calls::IBaseCall>;
extern template class MessageUnion<Events::IBaseEvent>;

// New rows go to the end. A number is never given to another record, because older peers know it.
extern const MessageUnion<Calls::IBaseCall> CALLS;
extern const MessageUnion<Events::IBaseEvent> EVENTS;

}
