/*
 * Checks that a component reference read from a file can give several copies of its template, each
 * tied to the load that made it. The fixture starts the content from files in memory; loads are
 * asked for first and are complete after the next frame. Releasing a load ends its copy and leaves
 * the others alone.
 */
#include "engine/describe/type_builder.h"
#include "recorder.h"

#include "engine/scene/component_reference.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/start_content.h"
#include "tests/support/recorded_log.h"

namespace Lib::Engine
{

namespace
{

// Names templates in its file.
class Wardrobe : public SceneBehaviour
{
public:
    ComponentReference<Recorder> Hat;
    std::vector<AssetTicket> Shoes;

    static void Describe(TypeBuilder<Wardrobe>& type) { type.Define<SceneBehaviour>({FIELD(Hat), FIELD(Shoes)}); }
};

class ComponentReferenceTest : public SceneTest
{
protected:
    ComponentReferenceTest()
    {
        Catalogue::TimePerFrame = std::chrono::hours(1); // a busy machine must not stretch loads over frames
        Types().Add<Wardrobe>();
        Types().Seal();
        StartContent({
            {"Hat.blueprint",
             R"({ "components": [ { "$type": "Recorder" } ], "children": [ { "name": "Feather" } ] })"},
            {"Box.blueprint", "{}"},
            {"Wardrobe.blueprint",
             R"({ "components": [ { "$type": "Wardrobe", "Hat": "Hat", "Shoes": ["Left", "Right"] } ] })"},
        });
    }

    ~ComponentReferenceTest() override
    {
        // The frame in between lets whatever still waits for one come to its end before the
        // content is stopped.
        DestroyAllScenes();
        RunFrame(0);
        StopContent();
    }
};

}

TEST_F(ComponentReferenceTest, GivesCopiesThatEndWithTheirLoads)
{
    auto& wardrobe = *Catalogue::Load<Wardrobe>("Wardrobe").WaitForCompletion();
    // There are no files for Left and Right: a ticket is compared by its name, and nothing is
    // loaded for it here.
    EXPECT_EQ(wardrobe.Shoes, (std::vector{AssetTicket("Left"), AssetTicket("Right")}));
    auto& copy = Instantiate(wardrobe);
    EXPECT_EQ(copy.Hat, wardrobe.Hat);

    auto first = copy.Hat.AcquireInstanceAsync();
    auto second = copy.Hat.AcquireInstanceAsync();
    RunFrame(0.1);
    ASSERT_TRUE(first.Result() && second.Result());
    EXPECT_NE(first.Result(), second.Result());
    // The child is Feather: the whole tree of the template is copied, though the reference asks
    // for a component.
    EXPECT_EQ(first.Result()->Node().Children().size(), 1u);

    Ref<Recorder> hat = first.Result();
    first.Release();
    // The second load still counts, so releasing the first does not empty the reference.
    EXPECT_TRUE(copy.Hat.HasLoad());
    RunFrame(0.1);
    EXPECT_FALSE(hat);
    EXPECT_TRUE(second.Result());

    // the copy may end before its load
    DestroyNow(second.Result()->Node());
    // The result turns null with its node, but the load is held until it is released.
    EXPECT_EQ(second.Result(), nullptr);
    second.Release();
    EXPECT_FALSE(copy.Hat.HasLoad());
}

TEST_F(ComponentReferenceTest, SaysWhyThereIsNoCopy)
{
    RecordedLog log;
    ComponentReference<Recorder> box("Box");
    auto copy = box.AcquireInstanceAsync();
    RunFrame(0.1);
    EXPECT_EQ(copy.Status(), LoadStatus::Failed);
    // Box is an empty node. It can be read, but the reference wants a Recorder on the root, so the
    // load fails.
    EXPECT_EQ(log.Lines(), (Events{"Error: Failed to load blueprint by guid Box: its root lacks the component."}));
}

}
