/*
 * Fits the two message unions to the mapper interface: encoders hand a message to Write, decoders
 * hand bytes to Read. An empty pointer is written as nil and is read back as an empty pointer.
 */
#include "net/battle/protocol/message_mappers.h"

#include "core/struct/map_exception.h"
#include "net/battle/protocol/message_union.h"

namespace Api::Protocol::Global
{

namespace
{

template <class TMessage>
std::shared_ptr<const TMessage> Decode(const Message::MessageUnion<TMessage>& messages, const Payload& payload)
{
    try
    {
        return messages.Read(payload);
    }
    catch (...)
    {
        // Keeps the caught exception inside, so callers need to catch only one type.
        throw Lib::Struct::MapException(std::current_exception());
    }
}

}

Payload CallEncoder::Map(const SharedCall& call) { return Message::CALLS.Write(call.get()); }
SharedCall CallDecoder::Map(const Payload& payload) { return Decode(Message::CALLS, payload); }
Payload EventEncoder::Map(const SharedEvent& event) { return Message::EVENTS.Write(event.get()); }
SharedEvent EventDecoder::Map(const Payload& payload) { return Decode(Message::EVENTS, payload); }

}
