/*
 * Checks that built content can be started and its scenes opened, and that payloads of assets live
 * as long as nodes show them. One small set of files serves both ways in: built to disk and
 * started from there, or handed to StartContent directly. The asset class only records whether its
 * payload is there, so the tests can watch it come and go while scenes change.
 */
#include "engine/describe/type_builder.h"
#include "recorder.h"

#include "engine/assets/catalogue.h"
#include "engine/assets/content_build.h"
#include "engine/base/folders.h"
#include "engine/base/process.h"
#include "engine/scene/layers.h"
#include "engine/scene/node_files.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/start_content.h"

#include <filesystem>

namespace Lib::Engine
{

namespace
{

class Poster : public Asset, public IPayload
{
public:
    bool BringPayload(bool) override { return IsThere = true; }
    void FreePayload() override { IsThere = false; }

    bool IsThere = false;

    static void Describe(TypeBuilder<Poster>& type) { type.Define<Asset>({}); }
};

class Wall : public SceneBehaviour
{
public:
    // A plain pointer, filled from the asset's name in the scene file.
    Poster* Shown = nullptr;

    static void Describe(TypeBuilder<Wall>& type) { type.Define<SceneBehaviour>({FIELD(Shown)}); }
};

class StartContentTest : public SceneTest
{
protected:
    StartContentTest()
    {
        Types().Add<Poster>();
        Types().Add<Wall>();
        Types().Seal();
        SetHeadless(false);
    }

    ~StartContentTest() override
    {
        // Nodes point at assets, so the scenes go before the content stops. The base destructor
        // would do this too late.
        DestroyAllScenes();
        RunFrame(0);
        StopContent();
    }

    // Loading takes frames, so they are run until it is done, at most 100. The load is returned
    // either way, and the caller checks whether it succeeded.
    static SceneLoad Open(const char* address)
    {
        auto load = LoadScene(address, SceneMode::Single);
        for (int frame = 0; frame < 100 && !load.IsDone(); ++frame)
            RunFrame(0.1);
        return load;
    }

    const std::map<std::string, std::string> _files{
        {"Project.asset", R"({ "$type": "ProjectSettings", "Layers": ["Default", "Paper"] })"},
        {"Rock.asset", R"({ "$type": "Poster" })"},
        {"Scenes/Hall.scene", R"({ "roots": [ { "name": "Wall", "layer": "Paper",
                                                "components": [ { "$type": "Wall", "Shown": "Rock" } ] } ] })"},
        {"Scenes/Yard.scene", "{}"},
    };
};

}

TEST_F(StartContentTest, ReadsWhatTheContentStepWrote)
{
    const auto place = std::filesystem::path(testing::TempDir()) / "start_content";
    MemoryFolder source(_files);
    DiskFolder built(place / "data");
    NodeTreeReader trees;
    // Hall gives its layer as text, so the names from the project settings are brought in before
    // loading.
    EXPECT_EQ(BuildContent(source, built, {.Trees = &trees, .BeforeLoad = LoadLayerNames}).Faults, Events());

    SetFolders({.PersistentData = place, .StreamingAssets = place, .TemporaryCache = place, .Content = place / "data"});
    StartContent();
    EXPECT_TRUE(Open("Scenes/Hall").HasSucceeded());
    // "Paper" is the second entry of Layers, hence index 1.
    EXPECT_EQ(ActiveScene()->Roots()[0]->Layer(), 1);
}

TEST_F(StartContentTest, ScenesHoldThePayloadsOfTheirNodes)
{
    StartContent(_files);
    Open("Scenes/Hall");
    auto& wall = *ActiveScene()->Roots()[0];
    auto& rock = *wall.FindComponent<Wall>()->Shown;
    EXPECT_TRUE(rock.IsThere);
    // Only the payload goes with the scene. The asset object stays, which is why rock can still be
    // read below.
    Open("Scenes/Yard");
    RunFrame(0.1);
    EXPECT_FALSE(rock.IsThere);

    // a node that survives its scene still shows it
    Open("Scenes/Hall");
    // Without a scene the wall still holds its poster, so opening Yard must not free the payload
    // this time.
    KeepAcrossScenes(*ActiveScene()->Roots()[0]);
    Open("Scenes/Yard");
    RunFrame(0.1);
    EXPECT_TRUE(rock.IsThere);
}

}
