// The meta server for players on one machine, and for tests. docs/local-meta.md tells options and rules.
//
//   meta_server [--port 3000] [--listen 127.0.0.1] [--database FILE] [--fixture FILE]
//               [--seed N] [--matchWait 3] [--patience 30] [--minVersion V] [--testing]

#include "local_meta/meta_server.h"

#include "engine/base/error_message.h"
#include "engine/loop/application.h"
#include "local_meta/register_types.h"
#include "start_up.h"

#include <cstdio>
#include <sys/resource.h>

using namespace Lib::Engine;

// Each player who is online takes one, and unless told otherwise a process may open 1,024.
static void AllowManyFiles()
{
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

static void Serve(const App::LocalMeta::Options& options)
{
    App::LocalMeta::MetaServer server(options);
    std::printf("listening on %s:%d\n", options.Listen.c_str(), server.Port());
    std::fflush(stdout);
    App::LocalMeta::MetaServer::RunUntil(&IsQuitRequested);
}

int main(int count, char** arguments)
{
    try
    {
        const auto options = App::LocalMeta::Options::Read({arguments + 1, arguments + count});
        QuitOnSignals();
        AllowManyFiles();
        StartProgram(count, arguments);
        App::LocalMeta::RegisterLocalMetaTypes(Types());
        StartGameContent();
        if (!LoadGameConfigs())
            throw IoError("The game's configs can't be loaded.");
        Serve(options);
    }
    catch (...)
    {
        std::fprintf(stderr, "meta_server: %s\n", MessageOf(std::current_exception()).c_str());
        RequestQuit(1);
    }
    // after the request to quit it only ends the parts of the program
    return RunLoop();
}
