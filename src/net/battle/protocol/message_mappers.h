#pragma once

#include "core/struct/mapper.h"
#include "net/battle/protocol/calls/base_call.h"
#include "net/battle/protocol/events/base_event.h"

#include <cstdint>
#include <vector>

// Battle messages to bytes and back. A decoder throws a MapException for bytes that are no message.
namespace Api::Protocol::Global
{

using Lib::Struct::IMapper;
using Message::SharedCall;
using Message::SharedEvent;
using Payload = std::vector<std::uint8_t>;

class CallEncoder final : public IMapper<SharedCall, Payload>
{
public:
    Payload Map(const SharedCall& call) override;
};

class CallDecoder final : public IMapper<Payload, SharedCall>
{
public:
    SharedCall Map(const Payload& payload) override;
};

class EventEncoder final : public IMapper<SharedEvent, Payload>
{
public:
    Payload Map(const SharedEvent& event) override;
};

class EventDecoder final : public IMapper<Payload, SharedEvent>
{
public:
    SharedEvent Map(const Payload& payload) override;
};

}
