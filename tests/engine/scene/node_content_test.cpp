/*
 * Checks that a content build reads node files, lets components prepare themselves and writes the
 * finished trees. Switch looks for its lamps during the build, and the references it finds appear
 * in the written files as paths. The fixture gives the build a source folder, a reader for trees
 * and a result folder that stays the same from one Build to the next. Faults are returned as text
 * and compared word for word.
 */
#include "engine/assets/content_build.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/node_files.h"
#include "engine/scene/rect_transform.h"
#include "tests/engine/scene/recorder.h"

namespace Lib::Engine
{

// Finds its lamp on the own node or below when the file names none.
class Switch : public SceneBehaviour
{
public:
    Ref<Recorder> Lamp;
    Ref<Recorder> Spare;

    // Keeps a Lamp named in the file but sets Spare anew on each run, to the last recorder found
    // or to null. With a single recorder both end up at the same one. The true lets the search go
    // into nodes that are off, such as Table in the test below.
    void FindLamp()
    {
        if (!Lamp)
            Lamp = Node().FindComponentBelow<Recorder>(true);
        std::vector<Recorder*> all;
        Node().FindComponentsBelow(all, true);
        Spare = all.empty() ? nullptr : all.back();
    }

    static void Describe(TypeBuilder<Switch>& type)
    {
        type.Define<SceneBehaviour>({FIELD(Lamp), FIELD(Spare)});
        type.Prepare<&Switch::FindLamp>();
        // In a file a missing RectTransform is a fault; the build does not add one.
        type.Needs<RectTransform>();
        type.OnePerNode();
    }
};

class NodeContentTest : public SceneTest
{
protected:
    NodeContentTest()
    {
        Types().Add<Switch>();
        Types().Seal();
    }

    ContentBuild Build(std::map<std::string, std::string> files)
    {
        _source.Files = std::move(files);
        return BuildContent(_source, Result, {.Trees = &_trees});
    }

    MemoryFolder Result;

private:
    MemoryFolder _source;
    NodeTreeReader _trees;
};

TEST_F(NodeContentTest, PreparedTreesAreWrittenWhole)
{
    auto build = Build({
        {"Lamp.blueprint",
         R"({ "rotation": [10, 20, 30], "components": [{ "$type": "Recorder", "enabled": false }, { "$type": "Recorder" }] })"},
        {"Room.blueprint", R"({ "components": [{ "$type": "RectTransform", "_pivot": [0, 0] }, { "$type": "Switch" }],
                                "children": [{ "name": "Table", "active": false,
                                               "children": [{ "use": "Lamp", "set": { ":Recorder.enabled": true } }] }] })"},
        {"House.scene", R"({ "settings": { "HazeEnd": 9 }, "roots": [{ "use": "Room" }] })"},
    });
    ASSERT_EQ(build.Faults, std::vector<std::string>());
    // Lamp has two recorders: the first found becomes Lamp, and the last becomes Spare, written
    // with [1] as the second of its class on that node.
    EXPECT_NE(Result.Files["Room.blueprint"].find(R"("Lamp": "@Table/Lamp:Recorder")"), std::string::npos);
    EXPECT_NE(Result.Files["Room.blueprint"].find(R"("Spare": "@Table/Lamp:Recorder[1]")"), std::string::npos);
    // A scene has several roots, so the path starts with the name of the root, which a blueprint
    // leaves out.
    EXPECT_NE(Result.Files["House.scene"].find(R"("Lamp": "@Room/Table/Lamp:Recorder")"), std::string::npos);

    // what was written says the same again
    Result.Delete("catalogue.json"); // that of a build is no list of rules
    // A copy is needed, as the next build takes these files as its source and writes to the same
    // folder again.
    const auto first = Result.Files;
    EXPECT_EQ(Build(first).Faults, std::vector<std::string>());
    EXPECT_EQ(Result.Files["Room.blueprint"], first.at("Room.blueprint"));
    EXPECT_EQ(Result.Files["House.scene"], first.at("House.scene"));
}

// Each text is built alone as A.blueprint and must give exactly one fault. That name is why "use":
// "A" is a template using itself, while B does not exist.
TEST_F(NodeContentTest, NodesKeepTheRulesOfTheirComponents)
{
    struct
    {
        const char *Node, *Fault;
    } cases[] = {
        {R"({ "components": [{ "$type": "Switch" }] })",
         ":Switch: expected a RectTransform on the same node, found none"},
        {R"({ "components": [{ "$type": "RectTransform" }, { "$type": "Switch" }, { "$type": "Switch" }] })",
         ":Switch[1]: expected one Switch on a node, found another one"},
        {R"({ "layer": "Cellar" })", "layer: expected the name of a layer, found \"Cellar\""},
        {R"({ "use": "A" })", "use > A.blueprint: use: expected a template that does not use itself, found \"A\""},
        {R"({ "use": "B" })", "use: expected a template, found \"B\""},
        {R"({ "set": { "Roof.active": false } })", "set.Roof.active: expected the path of a node, found \"Roof\""},
    };
    for (auto& c : cases)
        EXPECT_EQ(Build({{"A.blueprint", c.Node}}).Faults,
                  std::vector<std::string>{std::string("A.blueprint: ") + c.Fault});
}

}
