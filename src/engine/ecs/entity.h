#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

namespace Lib::Engine::ECS
{

// Names one entity of one world, and never another one of that world. Any handle may be asked about, also
// long after its entity's end; in another world it means nothing.
struct Entity
{
    std::int32_t Index;
    std::int32_t Version;

    // all zero, exists nowhere
    static const Entity Null;

    auto operator<=>(const Entity&) const = default;

    // "12:3"
    std::string ToString() const { return std::to_string(Index) + ":" + std::to_string(Version); }
};

inline constexpr Entity Entity::Null{0, 0};

}

template <>
struct std::hash<Lib::Engine::ECS::Entity>
{
    std::size_t operator()(Lib::Engine::ECS::Entity entity) const noexcept
    {
        // neighbouring indexes must not meet in one bucket of a table whose size is a power of two
        auto value = std::uint64_t(std::uint32_t(entity.Version)) << 32 | std::uint32_t(entity.Index);
        return value * 0x9E3779B97F4A7C15u >> 16;
    }
};
