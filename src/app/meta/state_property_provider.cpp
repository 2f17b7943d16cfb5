/*
 * Looks up an untyped pointer by type for both of the provider's maps. The caller may cast it back
 * because key and pointer were entered under the same T; kind only words the error.
 */
#include "app/meta/state_property_provider.h"

#include "engine/base/format.h"
#include "engine/base/type_name.h"

namespace App::Client::Meta
{

using namespace Lib::Engine;

const void* StatePropertyProvider::Find(const Entries& entries, const std::type_info& type, std::string_view kind)
{
    const auto found = entries.find(type);
    if (found == entries.end())
        throw ArgumentError(Format("Unknown {0}: {1} !", kind, ShortTypeName(type)));
    return found->second;
}

}
