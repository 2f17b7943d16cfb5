#include "engine/base/call_stack.h"

#include "engine/base/symbols.h"

#include <algorithm>
#include <cxxabi.h>
#include <execinfo.h>
#include <memory>

namespace Lib::Engine
{

CallStack CallStack::Capture(int skip)
{
    CallStack stack;
    stack._count = backtrace(stack._addresses.data(), static_cast<int>(stack._addresses.size()));

    // this function itself is of no interest either
    int dropped = std::min(skip + 1, stack._count);
    std::move(stack._addresses.begin() + dropped, stack._addresses.begin() + stack._count, stack._addresses.begin());
    stack._count -= dropped;
    return stack;
}

std::string CallStack::Text(StackFrames frames) const
{
    std::string text;
    for (int i = 0; i < _count; i++)
    {
        Symbol symbol = FindSymbol(_addresses[static_cast<size_t>(i)]);
        if (frames == StackFrames::Program && !symbol.IsProgram)
            continue;
        text += "  at " + symbol.Name + '\n';
    }
    return text;
}

std::string Demangle(const char* name)
{
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(name, nullptr, nullptr, &status), std::free);
    return status == 0 ? text.get() : name;
}

std::string ShortTypeName(const std::type_info& type)
{
    std::string name = Demangle(type.name());

    // the last "::" outside of template arguments ends the namespaces
    size_t begin = 0;
    int depth = 0;
    for (size_t i = 0; i + 1 < name.size(); i++)
    {
        if (name[i] == '<' || name[i] == '(')
            depth++;
        else if (name[i] == '>' || name[i] == ')')
            depth--;
        else if (depth == 0 && name[i] == ':' && name[i + 1] == ':')
            begin = i + 2;
    }
    return name.substr(begin);
}

}
