#pragma once

#include <string>
#include <typeinfo>

namespace Lib::Engine
{

// The name of a class without namespaces, outer classes and template arguments, as "ArgumentError".
std::string ShortTypeName(const std::type_info& type);

// The readable form of a compiled name.
std::string Demangle(const char* name);

}
