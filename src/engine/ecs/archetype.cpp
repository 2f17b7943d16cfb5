#include "engine/ecs/archetype.h"

namespace Lib::Engine::ECS
{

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
    std::uint64_t hash = 0;
    for (auto word : _words)
        hash = (std::rotl(hash, 23) ^ word) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 32;
}

}
