#include "engine/render/shader_property.h"

#include "engine/base/checked.h"

#include <algorithm>
#include <vector>

namespace Lib::Engine
{

// A few dozen names, each looked up once by its users.
static std::vector<std::string>& Names()
{
    static auto& names = *new std::vector<std::string>;
    return names;
}

int ShaderPropertyId(std::string_view name)
{
    auto& names = Names();
    auto found = std::ranges::find(names, name) - names.begin();
    if (found == std::ssize(names))
        names.emplace_back(name);
    return static_cast<int>(found);
}

}
