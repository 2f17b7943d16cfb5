#pragma once

#include <string>
#include <typeinfo>

namespace Lib::Engine
{

// The name of a class without namespaces, outer classes and template arguments, as "ArgumentError".
std::string ShortTypeName(const std::type_info& type);

}
