#pragma once

#include <memory>

namespace Api::Protocol::Message::Calls
{

// What a player tells the battle server. Each call is a record, and has a row in the call union.
class IBaseCall
{
public:
    virtual ~IBaseCall() = default;
};

}

namespace Api::Protocol::Message
{

// Empty for "no message": a call that the receiver does not know.
using SharedCall = std::shared_ptr<const Calls::IBaseCall>;

}
