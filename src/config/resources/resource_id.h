#pragma once

#include "engine/assets/object.h"
#include "engine/describe/type_info.h"
#include "engine/net/network_stream.h"

#include <concepts>
#include <cstdint>
#include <functional>

namespace Lib::Engine
{

class Component;

}

namespace Lib::Engine::Resources
{

// A class that preloaded assets are asked for by.
struct ResourceType
{
    // the object as this class, or none
    Object* (*Cast)(Object& object);
    // Of a component class the assets are nodes, each standing for its component.
    bool IsComponent;
    // for the provider: where it keeps the list of this class
    int Slot;
};

template <class T>
inline constinit ResourceType ResourceTypeOf{
    .Cast = [](Object& object) -> Object* { return dynamic_cast<T*>(&object); },
    .IsComponent = std::derived_from<T, Component>,
    .Slot = -1,
};

// Numbers the preloaded assets of each class from 1, in preload order: client and server agree on it.
class IResourceNumbers
{
public:
    virtual ~IResourceNumbers() = default;

    // A number that no asset has is an error, and so is an object that was not preloaded.
    virtual Object& Find(ResourceType& type, std::uint16_t number) = 0;
    virtual std::uint16_t NumberOf(ResourceType& type, const Object& resource) = 0;

    // The process's numbers. Asking before the preload has set them is an error.
    static IResourceNumbers& Instance();
    // none at the end; returns the ones before
    static IResourceNumbers* SetInstance(IResourceNumbers* numbers);
};

// Names a preloaded asset in components and on the wire; all zero names none. Holding one needs T only
// declared.
template <class T>
class ResourceId
{
public:
    ResourceId() = default;
    constexpr explicit ResourceId(std::uint16_t value) : _value(value) {}

    // of no asset: the empty id
    static ResourceId GetId(const T* resource)
    {
        return ResourceId(resource ? IResourceNumbers::Instance().NumberOf(ResourceTypeOf<T>, *resource) : 0);
    }

    constexpr std::uint16_t Value() const { return _value; }
    constexpr bool IsEmpty() const { return _value == 0; }

    // none for the empty id
    T* Resource() const
    {
        return IsEmpty() ? nullptr : static_cast<T*>(&IResourceNumbers::Instance().Find(ResourceTypeOf<T>, _value));
    }

    void Serialize(Streams::INetworkStream& stream) { stream.Process(_value); }

    constexpr bool operator==(const ResourceId&) const = default;

private:
    std::uint16_t _value;
};

// Ids of all classes look alike: in texts the number, in messages an array with the number.
extern const TextOps ResourceIdText;
extern const MessagePackOps ResourceIdMessagePack;

}

namespace Lib::Engine
{

template <class T>
inline constinit TypeInfo TypeData<Resources::ResourceId<T>>{
    .Kind = TypeKind::Value,
    .Size = sizeof(Resources::ResourceId<T>),
    .Life = &Life<Resources::ResourceId<T>>,
    .Text = &Resources::ResourceIdText,
    .MessagePack = &Resources::ResourceIdMessagePack,
};

}

template <class T>
struct std::hash<Lib::Engine::Resources::ResourceId<T>>
{
    std::size_t operator()(Lib::Engine::Resources::ResourceId<T> id) const noexcept { return id.Value(); }
};
