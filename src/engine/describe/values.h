#pragma once

#include "engine/describe/class_info.h"

#include <functional>

// Work on values whose type is only known from its TypeInfo.

namespace Lib::Engine
{

// Stored members only; those of the target that are not stored stay as they are. Inline objects are
// copied whole, references name the same object afterwards.
void CopyValue(void* to, const void* from, const TypeInfo& type);

// Compares what CopyValue copies. Floats are equal when their bits are: 0 and -0 differ, a NaN equals itself.
bool EqualValues(const void* a, const void* b, const TypeInfo& type);

// A value of any type, owned.
class Value
{
public:
    Value() = default;
    explicit Value(const TypeInfo& type);
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(Value other) noexcept;
    ~Value();

    template <class T>
    static Value Of(T content)
    {
        Value value(*TypePointer<T>);
        *static_cast<T*>(value._data) = std::move(content);
        return value;
    }

    bool HasValue() const { return _data != nullptr; }
    const TypeInfo* Type() const { return _type; }
    void* Data() { return _data; }
    const void* Data() const { return _data; }

    // none when it holds another type
    template <class T>
    const T* As() const
    {
        return _type == TypePointer<T> ? static_cast<const T*>(_data) : nullptr;
    }

private:
    const TypeInfo* _type = nullptr;
    void* _data = nullptr;
};

template <>
inline constinit TypeInfo TypeData<Value>{.Kind = TypeKind::Any, .Size = sizeof(Value), .Life = &Life<Value>};

// A new object of the class; the caller deletes it, or gives it to a member that owns it. A class that
// cannot be made is an InvalidOperationError.
void* Create(const ClassInfo& type);

// An object as its constructor leaves it: one per class, made at first need.
const void* DefaultOf(const ClassInfo& type);

// An object and its own class, however it is referred to.
struct WholeObject
{
    void* Object = nullptr;
    const ClassInfo* Class = nullptr;
};

// `declared` is the class that the pointer is known by. No class is answered for one without description.
WholeObject Resolve(void* object, const TypeInfo& declared);

// The part of a whole object that is its base or interface `to`; none when it has no such part.
void* Cast(const WholeObject& object, const ClassInfo& to);

// The object that a member of kind Owned, Reference or Shared holds, and the way back: false, and no
// change, for an object of a wrong class. Owned and Shared members take the object over.
WholeObject Pointed(const void* slot, const TypeInfo& type);
bool Point(void* slot, const TypeInfo& type, const WholeObject& object);

// The same for an object that somebody else owns, in members of kind Reference and Shared.
bool Refer(void* slot, const TypeInfo& type, const WholeObject& object);

// Calls `visit` with the place and type of each reference to a shared object in the value, inline
// objects included.
using ReferenceVisitor = std::function<void(void* slot, const TypeInfo& type)>;
void VisitReferences(void* value, const TypeInfo& type, const ReferenceVisitor& visit);

}
