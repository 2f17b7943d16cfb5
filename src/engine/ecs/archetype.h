#pragma once

#include "engine/ecs/component_types.h"

#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <span>

namespace Lib::Engine::ECS
{

// A set of component types, walked in the order of their ids. It belongs to no world.
class Archetype
{
public:
    static constexpr int WordCount = 15;

    constexpr Archetype() = default;
    Archetype(std::initializer_list<ComponentType> types);
    explicit Archetype(std::span<const ComponentType> types);

    template <class... T>
    static Archetype Of()
    {
        return {ComponentTypeOf<T>()...};
    }

    bool Has(ComponentType type) const { return _words[type.Id() >> 6] >> (type.Id() & 63) & 1; }
    void Add(ComponentType type) { _words[type.Id() >> 6] |= std::uint64_t{1} << (type.Id() & 63); }
    void Remove(ComponentType type) { _words[type.Id() >> 6] &= ~(std::uint64_t{1} << (type.Id() & 63)); }
    void Add(const Archetype& types);
    void Remove(const Archetype& types);
    // removes all but these
    void Keep(const Archetype& types);

    bool HasAny(const Archetype& types) const
    {
        std::uint64_t common = 0;
        for (int i = 0; i < WordCount; ++i)
            common |= _words[i] & types._words[i];
        return common != 0;
    }

    bool IsEmpty() const { return *this == Archetype(); }
    int Count() const;
    std::size_t Hash() const;
    bool operator==(const Archetype&) const = default;

    // 64 types each, the lowest id in the lowest bit
    const std::uint64_t* Words() const { return _words; }

    class Iterator
    {
    public:
        using value_type = ComponentType;
        using difference_type = std::ptrdiff_t;
        using iterator_category = std::input_iterator_tag;

        Iterator() = default;
        explicit Iterator(const std::uint64_t* words) : _words(words), _rest(words[0]) { Settle(); }

        ComponentType operator*() const { return ComponentType(_word * 64 + std::countr_zero(_rest)); }
        Iterator& operator++()
        {
            _rest &= _rest - 1;
            Settle();
            return *this;
        }
        void operator++(int) { ++*this; }
        bool operator==(std::default_sentinel_t) const { return _rest == 0; }

    private:
        void Settle()
        {
            while (_rest == 0 && ++_word < WordCount)
                _rest = _words[_word];
        }

        const std::uint64_t* _words = nullptr;
        std::uint64_t _rest = 0;
        int _word = 0;
    };

    Iterator begin() const { return Iterator(_words); }
    std::default_sentinel_t end() const { return {}; }

private:
    std::uint64_t _words[WordCount] = {};
};

namespace Detail
{

// of all registered types
inline constinit Archetype CleanupTypes;
inline constinit Archetype BufferTypes;
// all but tags
inline constinit Archetype StoredTypes;

}

}

template <>
struct std::hash<Lib::Engine::ECS::Archetype>
{
    std::size_t operator()(const Lib::Engine::ECS::Archetype& types) const noexcept { return types.Hash(); }
};
