#pragma once

#include "engine/describe/type_table.h"
#include "engine/describe/values.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Members and operations of an object by name.

namespace Lib::Engine
{

enum class Reach
{
    Public,    // public members of the object's own class
    NonPublic, // all members, those of its bases too
};

// A field or property of one object.
class Member
{
public:
    Member(void* owner, const Field& row) : _owner(owner), _row(&row) {}

    const Field& Row() const { return *_row; }
    const TypeInfo& Type() const { return *_row->Type; }
    bool IsWritable() const { return !_row->Property || _row->Property->Set; }

    // the field itself; none for a property
    void* Data() const { return _row->Property ? nullptr : static_cast<char*>(_owner) + _row->Offset; }

    Value Read() const;

    // false, and no change, when it cannot be written or has another type
    bool Write(const Value& value) const;

    // A member of another type is a CastError, one that cannot be written an InvalidOperationError.
    template <class T>
    T Get() const
    {
        Require(*TypePointer<T>);
        T value{};
        if (_row->Property)
            _row->Property->Get(_owner, &value);
        else
            value = *static_cast<const T*>(Data());
        return value;
    }

    template <class T>
    void Set(const T& value) const
    {
        Require(*TypePointer<T>);
        RequireWritable();
        if (_row->Property)
            _row->Property->Set(_owner, &value);
        else
            *static_cast<T*>(Data()) = value;
    }

private:
    void Require(const TypeInfo& type) const;
    void RequireWritable() const;

    void* _owner;
    const Field* _row;
};

// The member of the nearest class that has it; at each class fields come before properties.
std::optional<Member> FindMember(const WholeObject& object, std::string_view name, Reach reach = Reach::Public);

// An object as the functions here take it.
template <class T>
WholeObject WholeOf(T& object)
{
    return Resolve(const_cast<std::remove_const_t<T>*>(&object), *TypeOf<std::remove_const_t<T>>().Type);
}

template <class T>
std::optional<Member> FindMember(T& object, std::string_view name, Reach reach = Reach::Public)
{
    return FindMember(WholeOf(object), name, reach);
}

// Calls `visit` with each text in the object, those of its inline objects included, and the member that has it.
using TextVisitor = std::function<void(const std::string& text, const Field& member)>;
void VisitTexts(const WholeObject& object, const TextVisitor& visit);

// The operation of the nearest class that has it, bound to the object.
class BoundOperation
{
public:
    BoundOperation(void* owner, const Operation& row) : _owner(owner), _row(&row) {}

    // none when it takes no argument
    const TypeInfo* Argument() const { return _row->Argument; }

    // An operation without argument ignores the one given. Any other type than the operation's own is a
    // CastError.
    void Call(const Value& argument = {}) const;

private:
    void* _owner;
    const Operation* _row;
};

std::optional<BoundOperation> FindOperation(const WholeObject& object, std::string_view name);

template <class T>
std::optional<BoundOperation> FindOperation(T& object, std::string_view name)
{
    return FindOperation(WholeOf(object), name);
}

}
