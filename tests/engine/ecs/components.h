#pragma once

#include "engine/ecs/buffer.h"
#include "engine/ecs/component_types.h"

// What the test worlds are made of.
namespace Lib::Engine::ECS::Tests
{

struct Health
{
    int Value;
};
struct Poison
{
    float PerSecond;
    float Remaining;
};
struct Speed
{
    double Value;
};
struct TagDead
{};
struct TagBoss
{};
struct TagMark
{};
// cleanup
struct Prey
{
    int Value;
};
struct TagTracked
{};
struct Card
{
    static constexpr int InnerCapacity = 2;
    int Id;
};

inline void RegisterTestComponents()
{
    RegisterComponent<Health>("Health");
    RegisterComponent<Poison>("Poison");
    RegisterComponent<Speed>("Speed");
    RegisterComponent<TagDead>("TagDead");
    RegisterComponent<TagBoss>("TagBoss");
    RegisterComponent<TagMark>("TagMark");
    RegisterCleanupComponent<Prey>("Prey");
    RegisterCleanupComponent<TagTracked>("TagTracked");
    RegisterComponent<Buffer<Card>>("Buffer<Card>");
}

}
