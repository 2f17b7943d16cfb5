#pragma once

#include "engine/loop/application.h"
#include "start_up.h"
#include "tests/support/authored_content.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

// For tests with the configs of content/. They fail when anything logs an error.
class GameContentTest : public testing::Test
{
protected:
    GameContentTest()
    {
        StartProgram(0, nullptr);
        // the game's own log would replace ours when a scene opens
        SetStartupHooks(Lib::Engine::StartupStage::AfterFirstScene, {});
        StartAuthoredContent();
        EXPECT_TRUE(LoadGameConfigs());
    }

    ~GameContentTest() override
    {
        for (auto& line : _log.Lines())
            EXPECT_TRUE(line.starts_with("Log: ") || line.starts_with("Warning: ")) << line;
        Preload::End();
    }

    RecordedLog _log;
};
