#pragma once

#include "engine/assets/object.h"

#include <compare>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

// What an entity can carry:
//
// - tag: an empty struct; only its presence counts;
// - data: a plain struct without member initialisers, zero until somebody writes it;
// - Buffer<T>: an ordered list of such structs;
// - object: a scene object, found by its exact class.
//
// Every type is registered before the first world is made. Ids follow the order of registration and mean
// nothing outside the process.
namespace Lib::Engine::ECS
{

template <class T>
class Buffer;

// Hides its entity from all queries that do not ask for disabled ones.
struct Disabled
{};

enum class ComponentKind : std::uint8_t
{
    Tag,
    Data,
    Buffer,
    Object
};

class ComponentType
{
public:
    // how many types a program can register
    static constexpr int Capacity = 959;

    constexpr explicit ComponentType(int id) : _id(static_cast<std::uint16_t>(id)) {}

    int Id() const { return _id; }

    // as given at registration; nested types read "Outer.Inner"
    const std::string& Name() const;
    ComponentKind Kind() const;

    // bytes per entity, 0 for a tag
    int Size() const;

    auto operator<=>(const ComponentType&) const = default;

private:
    std::uint16_t _id;
};

namespace Detail
{

inline constexpr std::uint16_t Unregistered = 0xFFFF;

template <class T>
inline std::uint16_t TypeId = Unregistered;

template <>
inline std::uint16_t TypeId<Disabled> = 0;

template <class T>
inline constexpr bool IsBuffer = false;

template <class T>
inline constexpr bool IsBuffer<Buffer<T>> = true;

template <class T>
inline constexpr bool IsObject = std::derived_from<T, Object>;

struct ComponentTraits
{
    ComponentKind Kind = ComponentKind::Tag;
    bool IsCleanup = false;
    int Size = 0;
    // frees what a removed buffer holds
    void (*Release)(void* cell) = nullptr;
    // of an object
    const std::type_info* Class = nullptr;
};

const ComponentTraits& TraitsOf(ComponentType type);
void Register(std::uint16_t& id, std::string_view name, const ComponentTraits& traits);
[[noreturn]] void ThrowUnregistered(std::string_view function);

template <class T>
constexpr ComponentTraits MakeTraits(bool isCleanup)
{
    if constexpr (IsObject<T>)
        return {ComponentKind::Object, isCleanup, sizeof(ObjectHandle), nullptr, &typeid(T)};
    else if constexpr (IsBuffer<T>)
        return {ComponentKind::Buffer, isCleanup, sizeof(T), [](void* cell) { static_cast<T*>(cell)->~T(); }, nullptr};
    else
    {
        static_assert(std::is_trivially_copyable_v<T> && std::is_trivially_default_constructible_v<T>,
                      "A component is plain data without member initialisers: it starts as zero bytes.");
        if constexpr (std::is_empty_v<T>)
            return {ComponentKind::Tag, isCleanup, 0, nullptr, nullptr};
        else
            return {ComponentKind::Data, isCleanup, sizeof(T), nullptr, nullptr};
    }
}

}

// The same type may be registered again under the same name.
template <class T>
void RegisterComponent(std::string_view name)
{
    Detail::Register(Detail::TypeId<T>, name, Detail::MakeTraits<T>(false));
}

// Registers a type whose data outlives its entity: the entity then stays as a remnant, with its cleanup
// components only, until the last of them is removed.
template <class T>
void RegisterCleanupComponent(std::string_view name)
{
    static_assert(!Detail::IsObject<T>);
    Detail::Register(Detail::TypeId<T>, name, Detail::MakeTraits<T>(true));
}

// Throws for an unregistered type. T may be incomplete.
template <class T>
ComponentType ComponentTypeOf()
{
    auto id = Detail::TypeId<std::remove_cv_t<T>>;
    if (id == Detail::Unregistered) [[unlikely]]
        Detail::ThrowUnregistered(__PRETTY_FUNCTION__);
    return ComponentType(id);
}

// The registered type of exactly this object's class, or none.
const ComponentType* FindObjectType(const Object& object);

}
