/*
 * Gives each test a freshly started program and tears its scenes and content down afterwards.
 * Tests that need the real configs call LoadGameContent, which swaps the empty content for the
 * authored one.
 */
#pragma once

#include "engine/base/process.h"
#include "engine/scene/scenes.h"
#include "start_up.h"
#include "tests/support/authored_content.h"
#include "tests/support/data_folder.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

// A test inside a started program, with a data folder of its own and as yet empty content.
class ProgramTest : public testing::Test
{
protected:
    ProgramTest()
    {
        Lib::Engine::ResetLoop();
        StartProgram(0, nullptr);
        Lib::Engine::StartContent(std::map<std::string, std::string>());
    }

    ~ProgramTest() override
    {
        Lib::Engine::DestroyAllScenes();
        Preload::End();
    }

    static void LoadGameContent()
    {
        // The constructor has already started empty content, which must end first.
        Preload::End();
        StartAuthoredContent();
        ASSERT_TRUE(LoadGameConfigs());
    }

    static void SetCommandLine(std::vector<std::string> words)
    {
        // The program's name takes the first place, as in main.
        std::string program = "test";
        std::vector<char*> arguments{program.data()};
        for (auto& word : words)
            arguments.push_back(word.data());
        Lib::Engine::SetArguments(static_cast<int>(arguments.size()), arguments.data());
    }

    // Members are built before the constructor's body and destroyed after the destructor's, so
    // folder and log cover start and end.
    DataFolder Data;
    RecordedLog Log;
};
