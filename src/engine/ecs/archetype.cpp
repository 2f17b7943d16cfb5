#include "engine/ecs/archetype.h"

namespace Lib::Engine::ECS
{

Archetype::Archetype(std::initializer_list<ComponentType> types) : Archetype(std::span(types.begin(), types.size())) {}

Archetype::Archetype(std::span<const ComponentType> types)
{
    for (auto type : types)
        Add(type);
}

void Archetype::Add(const Archetype& types)
{
    for (int i = 0; i < WordCount; ++i)
        _words[i] |= types._words[i];
}

void Archetype::Remove(const Archetype& types)
{
    for (int i = 0; i < WordCount; ++i)
        _words[i] &= ~types._words[i];
}

void Archetype::Keep(const Archetype& types)
{
    for (int i = 0; i < WordCount; ++i)
        _words[i] &= types._words[i];
}

int Archetype::Count() const
{
    int count = 0;
    for (auto word : _words)
        count += std::popcount(word);
    return count;
}

std::size_t Archetype::Hash() const
{
    // products that do not wait for each other
    std::uint64_t hash = 0;
    std::uint64_t factor = 0x9E3779B97F4A7C15u;
    for (auto word : _words)
    {
        hash += (word ^ word >> 32) * factor;
        factor += 0xD1B54A32D192ED02u;
    }
    return hash ^ hash >> 32;
}

}
