/*
 * Builds the messages for the checked access templates and throws the matching errors; control
 * does not come back from these functions.
 */
#include "engine/base/checked.h"

#include "engine/base/type_name.h"

namespace Lib::Engine
{

void ThrowIndexError(int64_t index, size_t count)
{
    throw IndexError(Format("Index {0} is outside of a list of {1}.", index, count));
}

void ThrowDuplicateKey(const std::string& key) { throw ArgumentError("The key is already there: " + key, "key"); }

void ThrowKeyNotFound(const std::string& key) { throw KeyNotFoundError("The key was not found: " + key); }

void ThrowCastError(const std::type_info& from, const std::type_info& to)
{
    // CastTo passes typeid of the object, so for a polymorphic object this names its actual class.
    throw CastError(Format("Cannot cast {0} to {1}.", ShortTypeName(from), ShortTypeName(to)));
}

void ThrowNullReference(const std::type_info& type)
{
    throw NullReferenceError("An empty reference was used: " + ShortTypeName(type));
}

}
