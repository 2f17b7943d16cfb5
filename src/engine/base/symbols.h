#pragma once

#include <string>

namespace Lib::Engine
{

struct Symbol
{
    // the function's name, or "file+0x1234" where none is known
    std::string Name;

    // part of this program, neither of a system library nor of the standard library's templates
    bool IsProgram = false;
};

// The function that a return address leads back into.
Symbol FindSymbol(void* returnAddress);

}
