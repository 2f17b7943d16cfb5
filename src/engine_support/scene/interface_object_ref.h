#pragma once

#include "core/logging/debug_logger.h"
#include "engine/assets/ref.h"
#include "engine/base/type_name.h"
#include "engine/describe/forward.h"

namespace Lib::Engine
{

// The part of InterfaceObjectRef that doesn't depend on the type.
class AnyObjectRef
{
public:
    Ref<Object> WeakValue() const { return _object; }
    void SetWeakValue(Ref<Object> object) { _object = object; }

    static void Describe(TypeBuilder<AnyObjectRef>& type);

private:
    Ref<Object> _object;
};

// Names any object in a file and gives it as the interface T. The components of a node are not searched.
template <class T>
class InterfaceObjectRef : public AnyObjectRef
{
public:
    // none, and an error entry, for an object that is no T
    Ref<T> Value() const
    {
        auto object = WeakValue();
        auto value = object.template As<T>();
        if (object && !value)
            Logging::DebugLogger::LogError(ShortTypeName(typeid(*this)),
                                           "Serialized reference to an object of type " +
                                               ShortTypeName(typeid(*object)) + " which is not assignable to " +
                                               ShortTypeName(typeid(T)) + " - returning null.");
        return value;
    }

    static void Describe(TypeBuilder<InterfaceObjectRef>& type) { type.template Define<AnyObjectRef>({}); }
};

}
