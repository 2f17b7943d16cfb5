/*
 * Has backtrace fill a fixed array, shifts the wanted addresses to its front, and later turns the
 * first _count of them into lines of text.
 */
#include "engine/base/call_stack.h"

#include "engine/base/symbols.h"

#include <algorithm>
#include <execinfo.h>

namespace Lib::Engine
{

CallStack CallStack::Capture(int skip)
{
    CallStack stack;
    stack._count = backtrace(stack._addresses.data(), static_cast<int>(stack._addresses.size()));

    // this function itself is of no interest either
    int dropped = std::min(skip + 1, stack._count);
    // The ranges overlap, and a forward move suits a target that lies before its source. With skip
    // 1 and 10 addresses, 2 are dropped and 8 move to the front.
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

}
