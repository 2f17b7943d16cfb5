#pragma once

#include "engine/base/error.h"
#include "engine/base/receiver.h"

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace Lib::Engine
{

// What a delegate calls, without its signature.
class DelegateTarget
{
public:
    virtual ~DelegateTarget() = default;
    virtual bool Equals(const DelegateTarget& other) const { return this == &other; }
    virtual std::size_t Hash() const { return std::hash<const void*>()(this); }
};

template <class Signature>
class Delegate;

template <class Member>
struct ClassOfMember;

template <class Function, class Class>
struct ClassOfMember<Function Class::*>
{
    using Type = Class;
};

// A call that can be kept, compared and used as a map key. Made from
//
// - an object and its member function: {this, &Screen::OnClick}. The object is a Receiver or a scene
//   object, as a pointer, Ref or shared_ptr. It is not kept alive; once it is gone the call does nothing
//   and returns R(). Two of them are equal when object and function are.
// - a free function, equal to others of the same function.
// - a lambda, equal to its copies only. It may capture values, smart pointers and checked handles, but
//   never a raw `this`.
template <class R, class... Args>
class Delegate<R(Args...)>
{
public:
    class Target : public DelegateTarget
    {
    public:
        virtual R Invoke(Args... args) const = 0;
    };

    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class Object, class Function>
        requires(std::is_member_function_pointer_v<Function> &&
                 std::is_invocable_r_v<R, Function, decltype(*std::declval<const Object&>()), Args...>)
    Delegate(const Object& object, Function function)
    {
        if (object == nullptr)
            throw NullReferenceError("A delegate needs an object for its member function.");

        auto handle = [&] {
            if constexpr (requires { object.Handle(); })
                return object.Handle();
            else
                return object->Handle();
        }();
        _target = std::make_shared<const MemberTarget<decltype(handle), Function>>(handle, *object, function);
    }

    template <class Callable>
        requires(!std::same_as<std::remove_cvref_t<Callable>, Delegate> &&
                 std::is_invocable_r_v<R, std::decay_t<Callable>&, Args...>)
    Delegate(Callable&& callable)
    {
        using Kept = std::decay_t<Callable>;
        if constexpr (std::is_pointer_v<Kept>)
        {
            if (callable)
                _target = std::make_shared<const FunctionTarget<Kept>>(callable);
        }
        else
            _target = std::make_shared<const CallableTarget<Kept>>(std::forward<Callable>(callable));
    }

    // the same call as the delegate that GetTarget() was asked of; none gives an empty one
    explicit Delegate(std::shared_ptr<const Target> target) : _target(std::move(target)) {}

    // An empty delegate throws. The callee may drop or replace this delegate meanwhile.
    R operator()(Args... args) const
    {
        auto target = _target;
        if (!target)
            throw NullReferenceError("An empty delegate was called.");
        return target->Invoke(std::forward<Args>(args)...);
    }

    explicit operator bool() const { return _target != nullptr; }
    const std::shared_ptr<const Target>& GetTarget() const { return _target; }
    std::size_t Hash() const { return _target ? _target->Hash() : 0; }

    bool operator==(const Delegate& other) const
    {
        return _target == other._target || (_target && other._target && _target->Equals(*other._target));
    }

private:
    // Handle is anything with Find(), == and a hash, as ReceiverHandle.
    template <class Handle, class Function>
    class MemberTarget final : public Target
    {
        using Class = typename ClassOfMember<Function>::Type;

    public:
        template <class Object>
        MemberTarget(const Handle& handle, Object& object, Function function)
            : _handle(handle),
              _object(const_cast<Class*>(static_cast<const Class*>(&object))),
              _function(function)
        {}

        R Invoke(Args... args) const override
        {
            if (_handle.Find() != nullptr)
                return static_cast<R>((_object->*_function)(std::forward<Args>(args)...));
            if constexpr (!std::is_void_v<R>)
                return R();
        }

        bool Equals(const DelegateTarget& other) const override
        {
            if (typeid(other) != typeid(MemberTarget))
                return false;
            auto& same = static_cast<const MemberTarget&>(other);
            return _handle == same._handle && _function == same._function;
        }

        std::size_t Hash() const override { return std::hash<Handle>()(_handle); }

    private:
        Handle _handle;
        Class* _object;
        Function _function;
    };

    template <class Function>
    class FunctionTarget final : public Target
    {
    public:
        explicit FunctionTarget(Function function) : _function(function) {}

        R Invoke(Args... args) const override { return static_cast<R>(_function(std::forward<Args>(args)...)); }

        bool Equals(const DelegateTarget& other) const override
        {
            return typeid(other) == typeid(FunctionTarget) &&
                   static_cast<const FunctionTarget&>(other)._function == _function;
        }

        std::size_t Hash() const override { return std::hash<Function>()(_function); }

    private:
        Function _function;
    };

    template <class Callable>
    class CallableTarget final : public Target
    {
    public:
        template <class C>
        explicit CallableTarget(C&& callable) : _callable(std::forward<C>(callable))
        {}

        R Invoke(Args... args) const override { return std::invoke_r<R>(_callable, std::forward<Args>(args)...); }

    private:
        mutable Callable _callable;
    };

    std::shared_ptr<const Target> _target;
};

}

template <class R, class... Args>
struct std::hash<Lib::Engine::Delegate<R(Args...)>>
{
    std::size_t operator()(const Lib::Engine::Delegate<R(Args...)>& delegate) const noexcept { return delegate.Hash(); }
};
