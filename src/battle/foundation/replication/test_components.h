#pragma once

#include "battle/foundation/battle_types.h"

// What serialization is measured with. They are replicated types like all others.
namespace Mechanic::Battle::Impl::Shared::Component
{

struct TestComponent1
{
    float Value;

    void Serialize(INetworkStream& stream) { stream.Process(Value, CastType::Short, 10); }
};

struct TestComponent2
{
    Vector2 Value;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(Value.x, CastType::Short, 10);
        stream.Process(Value.y, CastType::Short, 10);
    }
};

struct TestComponent3
{
    Lib::Engine::Vector3 Value;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(Value.x, CastType::Short, 10);
        stream.Process(Value.y, CastType::Short, 10);
        stream.Process(Value.z, CastType::Short, 10);
    }
};

}
