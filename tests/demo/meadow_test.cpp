#include "engine/loop/frame_loop.h"
#include "engine/render/terrain.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/scene_search.h"
#include "tests/support/game_content_test.h"

#include <fstream>

using namespace Lib::Engine;

using Meadow = GameContentTest;

// This content has no payloads: asking for one would log an error.
TEST_F(Meadow, RunsOnAServerWithoutLibrariesAndPayloads)
{
    auto load = LoadScene("Demo/Meadow", SceneMode::Single);
    for (int frame = 0; frame < 100; ++frame)
        RunFrame(1 / 30.0);

    auto ground = FindFirst<Terrain>();
    ASSERT_TRUE(ground);
    EXPECT_EQ(ground->HeightAt({0, 5, 0}), 0);
    EXPECT_EQ(ground->HeightAt({-11.5f, 5, -7}), -1) << "the pond";

    // X11 is not among them: the importer of SVG files brings it into every program that reads sources
    std::ifstream mapped("/proc/self/maps");
    for (std::string line; std::getline(mapped, line);)
        for (auto* library : {"libSDL", "libEGL", "libGL", "libasound", "libpulse"})
            EXPECT_FALSE(line.contains(library)) << line;

    load.Release();
    DestroyAllScenes();
}
