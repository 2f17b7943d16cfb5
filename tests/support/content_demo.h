#pragma once

#include "start_up.h"
#include "tests/support/recorded_log.h"

#include <cstdio>
#include <functional>

// What main does in a demo that needs the game's content: run it where content/ lies. After it come all warnings and
// errors of the log. The exit code is 1 when the demo says that something is wrong or an error was logged, and 2 when
// it can't go on.
inline int RunContentDemo(int count, char** arguments, const std::function<bool()>& demo)
{
    RecordedLog log;
    int code = 1;
    try
    {
        StartProgram(count, arguments);
        StartGameContent("content");
        if (LoadGameConfigs() && demo())
            code = 0;
    }
    catch (const Lib::Engine::Error& error)
    {
        std::fprintf(stderr, "%s: %s\n", arguments[0], error.what());
        code = 2;
    }

    for (auto& line : log.Lines())
    {
        if (line.starts_with("Log: "))
            continue;
        std::printf("%s\n", line.c_str());
        if (code == 0 && !line.starts_with("Warning: "))
            code = 1;
    }
    return code;
}
