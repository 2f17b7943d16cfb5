#pragma once

#include <string>
#include <string_view>

namespace Lib::Engine
{

// Values of shaders are named by numbers: the same one for the same name, for as long as the process lives. Main thread
// only.
int ShaderPropertyId(std::string_view name);

}
