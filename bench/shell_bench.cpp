// The bars of the application shell: the real client without a display, against the program `meta_server`.

#include "app/meta/meta_routes.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "bench/real_client.h"
#include "engine/loop/posted_work.h"
#include "tests/support/own_folders.h"
#include "ui/modals/loading_screen_view.h"

#include <csignal>

namespace
{

using namespace RealClient;
using App::Client::Meta::MetaFacade;

// with the veteran's account, on a free port
class MetaServerProgram
{
public:
    explicit MetaServerProgram(const std::filesystem::path& folder)
    {
        std::filesystem::create_directories(folder);
        setenv("BENCH_PROGRAM", BUILD_FOLDER "/meta_server", true);
        setenv("BENCH_DATABASE", (folder / "accounts.db").c_str(), true);
        _output = popen(R"(echo $$; exec timeout 600 "$BENCH_PROGRAM" --testing --port 0 --database "$BENCH_DATABASE" )"
                        "--fixture tests/meta/veteran.json 2>\"$BENCH_DATABASE.log\"",
                        "r");

        char line[256];
        if (!_output || std::fscanf(_output, "%d", &_process) != 1)
            throw IoError("The meta server can't be started.");
        while (Port.empty() && std::fgets(line, sizeof line, _output))
            if (const std::string text = line; text.contains("listening on "))
                Port = std::to_string(std::stoi(text.substr(text.rfind(':') + 1)));
        if (Port.empty())
            throw IoError("The meta server has ended before it was ready.");
    }

    ~MetaServerProgram()
    {
        kill(_process, SIGTERM);
        pclose(_output);
    }

    std::string Port;

private:
    FILE* _output = nullptr;
    int _process = 0;
};

bool ShowsMainRoute()
{
    auto* facade = MetaFacade::Find();
    return facade && !UI::ModalWindows::LoadingScreenView::IsShown() &&
           dynamic_cast<App::Client::Meta::Routes::MetaMainRoute*>(facade->Router.CurrentRoute().Value().get());
}

// The fewest of some stretches: heartbeats and uploads of telemetry fall into the others.
double AllocationsOfIdleFrames()
{
    std::size_t fewest = SIZE_MAX;
    for (int stretch = 0; stretch < 6; ++stretch)
    {
        WaitForPostedWork(0.05);
        RunFrame(0);
        const auto before = ThreadAllocationCount;
        for (int frame = 0; frame < 1000; ++frame)
            RunFrame(1.0 / 2000);
        fewest = std::min(fewest, ThreadAllocationCount - before);
    }
    return double(fewest);
}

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
    const double secondsBeforeMain = ProcessorSeconds();
    const OwnFolders folders;
    const MetaServerProgram server(folders.Root);

    const double start = Clock::RealNow();
    StartClient(
        {"--metaIp", "127.0.0.1", "--metaPort", server.Port, "--playerGuid", "00000001-0000-4000-8000-000000000001"});
    PlayUntil(ShowsMainRoute);
    bool holds = PrintBar("from the start to a known account's main route",
                          secondsBeforeMain + Clock::RealNow() - start, 5, "s");
    std::printf("the main thread has worked %.2f s of them\n", ThreadSeconds());

    LeaveOutDrawing(true);
    Rest();
    holds &= PrintBar("allocations in 1,000 idle frames there", AllocationsOfIdleFrames(), 0);

    Reconnect(2);
    const auto early = Census();
    const double earlyHeap = HeapMegabytes();
    Reconnect(18);
    for (auto& [name, count] : Census())
        holds &= PrintBar(
            Format("{0} after 20 new logins, more or fewer than the {1} after 2", name, early.at(name)).c_str(),
            std::abs(count - early.at(name)), 0);
    holds &= PrintBar("heap after 20 new logins against 2", HeapMegabytes() - earlyHeap, 1, "MB");

    RequestQuit();
    RunLoop();
    return holds ? 0 : 1;
}
