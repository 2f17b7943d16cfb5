#pragma once

#include <typeinfo>

namespace Lib::Engine
{

// The first class is the second one, or derives from it. For classes without a description and without an object.
bool IsKindOf(const std::type_info& type, const std::type_info& base);

}
