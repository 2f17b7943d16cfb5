// The bars of the application shell: the real client without a display, against the program `meta_server`.

#include "bench/menu_client.h"
#include "bench/stopped_clock.h"
#include "tests/support/own_folders.h"

namespace
{

using namespace RealClient;

// Times the start up to the main route, then counts allocations at rest and what repeated logins
// leave behind. Two reconnections come before the first census and 18 more before the second, so
// what is made once does not count as growth. The program exits with 1 if a bar is missed.
void Reconnect(int times)
{
    for (int i = 0; i < times; ++i)
    {
        MetaFacade::Current().ReconnectToMeta();
        PlayUntil(ShowsMainRoute, 4);
    }
    Rest();
}

}

int main()
{
    // The processor time spent before main, such as on static objects, is added to the real time
    // measured from here on.
    const double secondsBeforeMain = ProcessorSeconds();
    const OwnFolders folders;
    const MetaServerProgram server(folders.Root);

    const double start = Clock::RealNow();
    StartClient(
        {"--metaIp", "127.0.0.1", "--metaPort", server.Port, "--playerGuid", "00000001-0000-4000-8000-000000000001"});
    PlayUntil(ShowsMainRoute);
    bool holds = PrintBar("from the start to a known account's main route",
                          secondsBeforeMain + Clock::RealNow() - start, 4, "s");
    std::printf("the main thread has worked %.2f s of them\n", ThreadSeconds());

    // an offer greets him with its countdown, and bars fill for some seconds
    LeaveOutDrawing(true);
    // With the clock stopped, the countdown does not change its text and so cannot allocate during
    // the idle frames.
    StopWallClock();
    Rest(8);
    holds &= PrintBar("allocations in 1,000 idle frames there", AllocationsOfIdleFrames(), 0);

    Reconnect(2);
    const auto early = Census();
    const double earlyHeap = HeapMegabytes();
    Reconnect(18);
    // Fewer objects than before miss the bar as well as more. A name that the early census lacks
    // throws.
    for (auto& [name, count] : Census())
        holds &= PrintBar(
            Format("{0} after 20 new logins, more or fewer than the {1} after 2", name, early.at(name)).c_str(),
            std::abs(count - early.at(name)), 0);
    holds &= PrintBar("heap after 20 new logins against 2", HeapMegabytes() - earlyHeap, 1, "MB");

    RequestQuit();
    RunLoop();
    return holds ? 0 : 1;
}
