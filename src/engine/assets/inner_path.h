#pragma once

#include "engine/describe/values.h"

#include <optional>
#include <string>
#include <string_view>

namespace Lib::Engine
{

// Objects inside an asset are named by the way to them: members, list positions and map keys, as
// "Nodes/aim/Start".

// None when there is no such object.
WholeObject FindInside(const WholeObject& asset, std::string_view path);

// None when the object is no part of the asset.
std::optional<std::string> FindPathInside(const WholeObject& asset, const void* object);

}
