#pragma once

#include "engine/base/random.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/transport/payload.h"

namespace Headless
{

// What no honest client sends: numbers beyond all sense, things that don't exist, floods, and damaged bytes. The same
// seed gives the same calls.
class ForgedCalls
{
public:
    explicit ForgedCalls(std::int64_t seed) : _random(seed) {}

    // encoded, as many as a forger sends in one tick
    std::vector<Lib::Net::Payload> NextBurst();

private:
    using Input = Mechanic::Battle::Impl::Shared::Component::Commands::CommandsSnapshot;

    Api::Protocol::Message::SharedCall NextCall();
    Input NextInput();
    std::int32_t NextNumber();
    Lib::Engine::Vector2 NextDirection();
    void Damage(Lib::Net::Payload& call);

    bool OneIn(int count) { return _random.Next(0, count) == 0; }

    template <class T>
    T OneOf(std::initializer_list<T> values)
    {
        return values.begin()[_random.Next(0, int(values.size()))];
    }

    Lib::Engine::RandomStream _random;
    std::int32_t _frame = 0;
};

}
