#pragma once

#include "engine/scene/component.h"

#include <cstddef>
#include <limits>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace Lib::Engine
{

// Where the part of one type lies in components of each class. Searches put the same question to
// thousands of components, and a dynamic_cast takes as long as all the rest of a search.
class PartPlaces
{
public:
    static constexpr std::ptrdiff_t None = std::numeric_limits<std::ptrdiff_t>::min();

    // the place for the class, or nullptr when it is new
    const std::ptrdiff_t* Find(const std::type_info& type) const
    {
        if (_entries.empty())
            return nullptr;
        for (auto i = Start(type);; i = Wrapped(i + 1))
        {
            if (_entries[i].Type == &type)
                return &_entries[i].Place;
            if (!_entries[i].Type)
                return nullptr;
        }
    }

    void Add(const std::type_info& type, std::ptrdiff_t place);

private:
    struct Entry
    {
        const std::type_info* Type = nullptr;
        std::ptrdiff_t Place = 0;
    };

    std::size_t Start(const std::type_info& type) const
    {
        return Wrapped(reinterpret_cast<std::uintptr_t>(&type) >> 4);
    }

    std::size_t Wrapped(std::size_t index) const { return index & (_entries.size() - 1); }

    std::vector<Entry> _entries; // a power of two, at most half full
    std::size_t _count = 0;
};

// The component as a T, which is a class or an interface; none if it isn't one.
template <class T>
T* PartOf(Component& component)
{
    if constexpr (std::is_same_v<std::remove_const_t<T>, Component>)
        return &component;

    static PartPlaces places;
    auto& type = typeid(component);
    if (auto* place = places.Find(type))
        return *place == PartPlaces::None ? nullptr
                                          : reinterpret_cast<T*>(reinterpret_cast<char*>(&component) + *place);

    auto* part = dynamic_cast<T*>(&component);
    places.Add(type, part ? reinterpret_cast<char*>(part) - reinterpret_cast<char*>(&component) : PartPlaces::None);
    return part;
}

}
