/*
 * Holds what Ref needs but what doesn't depend on its class: access to a reference through an
 * untyped slot, and the errors for a missing object or one of the wrong class.
 */
#include "engine/assets/ref.h"

#include "engine/base/error.h"
#include "engine/base/type_name.h"

namespace Lib::Engine
{

const PointerOps ObjectReferenceOps{
    .Get = [](const void* slot) -> void* { return static_cast<const Ref<Object>*>(slot)->Get(); },
    .Set = [](void* slot, void* object) { *static_cast<Ref<Object>*>(slot) = static_cast<Object*>(object); },
    .Target = TypePointer<Object>,
};

void ThrowNoObject(ObjectHandle handle, const std::type_info& type)
{
    // A handle equal to the default one names nothing; a different one that finds no object
    // outlived it.
    auto state = handle == ObjectHandle() ? "An empty reference" : "A reference to a destroyed object";
    throw NullReferenceError(std::string(state) + " was used as " + ShortTypeName(type) + ".");
}

void ThrowWrongClass(const Object& object, const std::type_info& type)
{
    throw CastError(object.Text() + " is no " + ShortTypeName(type) + ".");
}

}
