#pragma once

#include <array>
#include <cstdint>
#include <string>

namespace Lib::Engine
{

enum class StackFrames : uint8_t
{
    // functions of this program only, without those of system libraries
    Program,
    All,
};

// Raw return addresses: capturing costs some microseconds, names are looked up only for the text.
class CallStack
{
public:
    // `skip` counts callers to leave out, innermost first.
    static CallStack Capture(int skip = 0);

    // one line per frame, innermost first
    std::string Text(StackFrames frames = StackFrames::All) const;

private:
    std::array<void*, 48> _addresses;
    int _count = 0;
};

}
