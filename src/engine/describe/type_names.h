#pragma once

#include <string>
#include <typeinfo>

namespace Lib::Engine
{

// "Mechanic.Graphs.Parameter<float>": namespaces, outer classes and name, joined by "."
std::string FullNameOf(const std::type_info& id);

// "Parameter<float>": the same without namespaces and outer classes, in the template's arguments too
std::string ShortNameOf(const std::string& fullName);

}
