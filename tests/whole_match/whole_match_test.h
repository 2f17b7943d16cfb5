/*
 * Gives each test a running program with freshly built content, one open map and that map's
 * navigation graph. The constructor copies the authored files into memory, builds them, reads the
 * graph from the result and only then starts the content and opens the map. The destructor checks
 * the log and takes everything down again.
 */
#pragma once

#include "battle/match/ground/baked_graph.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/ground/graph_bake.h"
#include "battle/match/ground/graph_files.h"
#include "engine/assets/content_folder.h"
#include "engine/base/format.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/node_reader.h"
#include "engine/scene/scenes.h"
#include "engine/scene/start_content.h"
#include "importers.h"
#include "start_up.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"
#include "tests/support/staged/match.h"
#include "tests/support/ticked_wall_clock.h"
#include "tools/level/level_tool.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Staged
{

using namespace Lib::Engine;

// The game's content, built here with one of its maps. That is open.
class WholeMatch : public testing::Test
{
protected:
    static constexpr auto MapName = "DebugMap";
    // which ends with the map
    static constexpr Pathfinding::Vector2Int GraphSize{1320, 1180};

    WholeMatch()
    {
        StartProgram(0, nullptr);
        // the first scene would take the log away
        SetStartupHooks(StartupStage::AfterFirstScene, {});

        RegisterAllImporters();
        MemoryFolder source;
        const DiskFolder authored("content");
        // Takes everything outside the maps' folder, but of the maps only the shared props and the
        // one that is opened, so the others aren't built.
        for (auto& path : authored.List())
            if (!path.starts_with("Maps/") || path == "Maps/Props.asset" || path == Format("Maps/{0}.asset", MapName))
                source.Write(path, authored.Read(path));

        auto build = std::make_unique<MemoryFolder>();
        NodeTreeReader trees;
        auto faults = App::Level::BuildContentWithMaps(source, *build, {.Trees = &trees, .BeforeLoad = LoadFirstFiles},
                                                       {.GraphSize = GraphSize})
                          .Faults;
        EXPECT_EQ(faults, std::vector<std::string>());

        // Must come before the content starts, because the build is moved away there.
        Graph.emplace(ReadGraph(*build));
        ContinueWithContent(StartContent(std::move(build), FileForm::Build));
        EXPECT_TRUE(LoadGameConfigs());
        OpenMap(MapName);
    }

    ~WholeMatch() override
    {
        // Any line of another kind than plain "Log: ", during the whole test, makes it fail.
        for (auto& line : _log.Lines())
            EXPECT_TRUE(line.starts_with("Log: ")) << line;
        DestroyAllScenes();
        Preload::End();
    }

    // Empty until the constructor has built the content. Matches are given a reference to what it
    // holds, so they have to end before the fixture does.
    std::optional<Pathfinding::BakedGraphProvider> Graph;

private:
    // Unpacks the three files of the graph. The size must be the one it was baked with, and a
    // graph that can't be unpacked ends the set-up, as there is no value to take.
    static Pathfinding::BakedGraph ReadGraph(const IContentFolder& build)
    {
        auto bytesOf = [&](const std::filesystem::path& path) {
            auto text = build.Read(path);
            return std::vector<std::uint8_t>(text.begin(), text.end());
        };
        const Pathfinding::GraphFiles files(Pathfinding::GraphFiles::SHIPPED_FOLDER, MapName);
        return DecompressGraph(
                   Pathfinding::PackedGraph{bytesOf(files.HashPath), bytesOf(files.GridPath), bytesOf(files.JumpPath)},
                   GraphSize)
            .value();
    }

    // Both exist before the constructor's body runs, so the log also records the start of the
    // program and the build.
    RecordedLog _log;
    TickedWallClock _clock;
};

}
