#pragma once

#include "engine/loop/application.h"
#include "importers.h"
#include "start_up.h"
#include "tests/support/recorded_log.h"

#include <cstdio>
#include <functional>

enum class DemoContent
{
    // content/ as people write it
    Source,
    // what the program `content` made of it; only this has maps
    Built,
};

// What main does in a demo that needs the game's content: run it where content/ lies. After it come all warnings and
// errors of the log. The exit code is 1 when the demo says that something is wrong or an error was logged, and 2 when
// it can't go on.
inline int RunContentDemo(int count, char** arguments, const std::function<bool()>& demo,
                          DemoContent content = DemoContent::Source)
{
    RecordedLog log;
    int code = 1;
    try
    {
        StartProgram(count, arguments);
        if (content == DemoContent::Built)
        {
            // the first scene would take the log away
            Lib::Engine::SetStartupHooks(Lib::Engine::StartupStage::AfterFirstScene, {});
            StartGameContent();
        }
        else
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
