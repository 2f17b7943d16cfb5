#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Lib::Engine
{

// What the program runs as. Fixed before the start-up hooks; until SetPlatform is called it is read from
// the environment variable PLATFORM_KIND: developer, standalone (also when unset) or phone.
enum class PlatformKind
{
    Developer,
    Standalone,
    Phone
};

PlatformKind Platform();
void SetPlatform(PlatformKind kind);

// Started without graphics.
bool IsHeadless();
void SetHeadless(bool headless);

// The command line as received, program path first. It can hold a token: never log it.
const std::vector<std::string>& Arguments();
void SetArguments(int count, char** arguments);

// Bytes that the program uses, and those that it holds from the system.
struct MemoryUse
{
    std::int64_t Used;
    std::int64_t Reserved;
};
MemoryUse CurrentMemoryUse();

bool IsMainThread();

}
