#include "engine/base/type_name.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace Lib::Engine
{

std::string ShortTypeName(const std::type_info& type)
{
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                     &std::free);
    std::string name = full ? full.get() : type.name();
    name = name.substr(0, name.find('<'));
    auto colon = name.rfind(':');
    return colon == std::string::npos ? name : name.substr(colon + 1);
}

}
