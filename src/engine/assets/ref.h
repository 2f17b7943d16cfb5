#pragma once

#include "engine/assets/object.h"
#include "engine/describe/type_info.h"

#include <concepts>
#include <type_traits>
#include <typeinfo>

namespace Lib::Engine
{

[[noreturn]] void ThrowNoObject(ObjectHandle handle, const std::type_info& type);
[[noreturn]] void ThrowWrongClass(const Object& object, const std::type_info& type);

// Names an object without keeping it alive. T is a class of objects or an interface that some of them
// have; an interface costs a cast at each use, so take Get() once in longer functions.
//
// - After the object's end it equals nullptr and tests false. Using it throws a NullReferenceError.
// - Two references compare by what they were set to, so a dead one is still found in a map.
template <class T>
class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(U* object) : _handle(HandleOf(object))
    {}

    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : _handle(other.Handle())
    {}

    // the object, or none
    T* Get() const { return Seen(_handle.Find()); }

    T* operator->() const { return &**this; }

    T& operator*() const
    {
        if (auto* object = Get())
            return *object;
        ThrowNoObject(_handle, typeid(T));
    }

    explicit operator bool() const { return _handle.Find() != nullptr; }

    // the same object as another class or interface; none if it isn't one
    template <class U>
    Ref<U> As() const
    {
        return dynamic_cast<U*>(_handle.Find());
    }

    // the same, but another class is a CastError and no object a NullReferenceError
    template <class U>
    Ref<U> Cast() const
    {
        auto* object = _handle.Find();
        if (!object)
            ThrowNoObject(_handle, typeid(U));
        auto* cast = dynamic_cast<U*>(object);
        if (!cast)
            ThrowWrongClass(*object, typeid(U));
        return cast;
    }

    ObjectHandle Handle() const { return _handle; }

    friend bool operator==(const Ref& reference, std::nullptr_t) { return !reference; }

    template <class U>
    bool operator==(const Ref<U>& other) const
    {
        return _handle == other.Handle();
    }

    template <class U>
        requires(std::convertible_to<U*, T*> || std::convertible_to<T*, U*>)
    bool operator==(U* object) const
    {
        return Get() == object;
    }

private:
    template <class U>
    static ObjectHandle HandleOf(U* object)
    {
        if (!object)
            return {};
        if constexpr (std::derived_from<U, Object>)
            return object->Handle();
        else
            return dynamic_cast<const Object&>(*object).Handle();
    }

    static T* Seen(Object* object)
    {
        if constexpr (std::derived_from<T, Object>)
            return static_cast<T*>(object);
        else
            return dynamic_cast<T*>(object);
    }

    ObjectHandle _handle;
};

static_assert(sizeof(Ref<Object>) == 8 && std::is_trivially_copyable_v<Ref<Object>>);

// All references look alike in memory; objects come and go as pointers to Object.
extern const PointerOps ObjectReferenceOps;

template <class T>
inline constinit TypeInfo TypeData<Ref<T>>{
    .Kind = TypeKind::Reference,
    .Size = sizeof(Ref<T>),
    .Element = TypePointer<T>,
    .Life = &Life<Ref<Object>>,
    .Pointer = &ObjectReferenceOps,
};

}

template <class T>
struct std::hash<Lib::Engine::Ref<T>>
{
    std::size_t operator()(const Lib::Engine::Ref<T>& reference) const noexcept
    {
        return std::hash<Lib::Engine::ObjectHandle>()(reference.Handle());
    }
};
