/*
 * Answers questions about the running process: its platform, headless flag, arguments, heap use
 * and main thread. Platform and arguments are kept once set, while heap use is measured anew on
 * each call.
 */
#include "engine/base/process.h"

#include <cstdlib>
#include <malloc.h>
#include <optional>
#include <string_view>
#include <thread>

namespace Lib::Engine
{

static std::optional<PlatformKind> platform;
static bool isHeadless = false;

// static objects are made on the main thread
static const std::thread::id mainThread = std::this_thread::get_id();

PlatformKind Platform()
{
    if (!platform)
    {
        const char* name = std::getenv("PLATFORM_KIND");
        std::string_view kind = name ? name : "";
        // Any other text counts as standalone. The answer is kept, so a later change of the
        // environment has no effect.
        platform = kind == "developer" ? PlatformKind::Developer
                   : kind == "phone"   ? PlatformKind::Phone
                                       : PlatformKind::Standalone;
    }
    return *platform;
}

void SetPlatform(PlatformKind kind) { platform = kind; }

bool IsHeadless() { return isHeadless; }
void SetHeadless(bool headless) { isHeadless = headless; }

static std::vector<std::string>& KeptArguments()
{
    static std::vector<std::string> arguments;
    return arguments;
}

const std::vector<std::string>& Arguments() { return KeptArguments(); }
void SetArguments(int count, char** arguments) { KeptArguments().assign(arguments, arguments + count); }

MemoryUse CurrentMemoryUse()
{
    // The first call may set up the C library's heap, which must not happen on two threads at once.
    static const bool isHeapReady = (mallinfo2(), true);
    (void)isHeapReady;

    auto heap = mallinfo2();
    // Blocks that the heap maps on their own lie outside the arena, so hblkhd belongs in both
    // sums.
    return {static_cast<std::int64_t>(heap.uordblks + heap.hblkhd),
            static_cast<std::int64_t>(heap.arena + heap.hblkhd)};
}

bool IsMainThread() { return std::this_thread::get_id() == mainThread; }

}
