#include "engine/describe/type_names.h"

#include "engine/base/type_name.h"

#include <string_view>

namespace Lib::Engine
{

namespace
{

void Replace(std::string& text, std::string_view from, std::string_view to)
{
    for (auto at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
}

}

std::string FullNameOf(const std::type_info& id)
{
    std::string name = Demangle(id.name());
    Replace(name, "std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "string");
    Replace(name, "(anonymous namespace)::", "");
    Replace(name, "::", ".");
    Replace(name, " >", ">");
    return name;
}

std::string ShortNameOf(const std::string& fullName)
{
    std::string name;
    std::size_t part = 0; // where the name begins that is being copied
    for (char c : fullName)
    {
        if (c == '.')
        {
            name.resize(part);
            continue;
        }
        name += c;
        if (c == '<' || c == ',' || c == ' ')
            part = name.size();
    }
    return name;
}

}
