#pragma once

#include "start_up.h"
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
        StartGameContent("content");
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
