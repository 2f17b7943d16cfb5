#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Lib::Engine
{

// One echo to an IP address. Its owner asks once a frame; its end releases it.
class Ping
{
public:
    enum class State
    {
        Waiting, // perhaps for ever: the owner sets the limit
        Answered,
        Unreachable,
    };

    // answers in the network's place while it is set
    static inline std::function<std::unique_ptr<Ping>(const std::string& address)> StandIn;

    // A loopback address is answered at once, without a packet. A text that is no address, and one that the system
    // won't send to, is unreachable at once, with a line in the log.
    static std::unique_ptr<Ping> Start(const std::string& address);

    virtual ~Ping() = default;

    virtual State Poll() = 0;
    // of the round trip, once it is answered
    virtual std::int32_t Milliseconds() const = 0;
};

}
