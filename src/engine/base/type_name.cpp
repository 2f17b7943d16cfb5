#include "engine/base/type_name.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace Lib::Engine
{

std::string Demangle(const char* name)
{
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> full(abi::__cxa_demangle(name, nullptr, nullptr, &status), &std::free);
    return full ? full.get() : name;
}

std::string ShortTypeName(const std::type_info& type)
{
    std::string name = Demangle(type.name());

    // colons inside of template arguments belong to other names
    size_t begin = 0;
    int depth = 0;
    for (size_t i = 0; i < name.size(); i++)
    {
        if (name[i] == '<')
            depth++;
        else if (name[i] == '>')
            depth--;
        else if (name[i] == ':' && depth == 0)
            begin = i + 1;
    }
    name.erase(0, begin);
    return name.substr(0, name.find('<'));
}

}
