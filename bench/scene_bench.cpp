// What nodes cost: scenes, copies, searches and frames.

#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/register_types.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/copying.h"
#include "engine/scene/node_files.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"

#include <chrono>
#include <string>

using namespace Lib::Engine;

namespace
{

bool allHold = true;

// Prints how many milliseconds a call takes, the best of some rounds.
template <class Call>
void Measure(const char* what, double limit, int rounds, Call call)
{
    double best = 1e9;
    for (int i = 0; i < rounds; ++i)
    {
        const double begin = ProcessorSeconds();
        call();
        const double time = (ProcessorSeconds() - begin) * 1000;
        best = std::min(best, time);
    }
    allHold &= PrintBar(what, best, limit, "ms");
}

// Like a collider: follows its node without callbacks.
class Box : public Component
{
public:
    Vector3 Size{1, 1, 1};
    Ref<SceneNode> Owner;
    static void Describe(TypeBuilder<Box>& type) { type.Define<Component>({FIELD(Size), FIELD(Owner)}); }
};

class IView
{
public:
    virtual ~IView() = default;
};

class Label : public SceneBehaviour, public IView
{
public:
    std::string Text = "label";
    std::vector<Ref<Component>> Targets;
    float Width = 1;
    static void Describe(TypeBuilder<Label>& type)
    {
        type.Define<SceneBehaviour>({FIELD(Text), FIELD(Targets), FIELD(Width)});
    }
};

// The text of a node with `count` - 1 others below it, each with a label and a box that refer to it.
std::string NodeText(int count, const std::string& name)
{
    auto self = "@" + name;
    std::string components = R"("components": [ { "$type": "Label", "Text": "text", "Width": 2, "Targets": [")" + self +
                             R"(:Box"] }, { "$type": "Box", "Owner": ")" + self + R"(" } ])";
    std::string text = R"({ "name": ")" + name + R"(", )" + components + R"(, "children": [)";
    for (int i = 1; i < count; ++i)
        text += std::string(i > 1 ? "," : "") + R"({ "name": "Child", "position": [1, 2, 3], )" + components + "}";
    return text + "]}";
}

std::vector<std::unique_ptr<SceneNode>> MakeRoots(int roots, int children, int boxes, int labels)
{
    std::vector<std::unique_ptr<SceneNode>> made;
    for (int i = 0; i < roots; ++i)
    {
        auto& root = *made.emplace_back(std::make_unique<SceneNode>("Root"));
        for (int j = 0; j <= children; ++j)
        {
            auto& node = j == 0 ? root : root.AddChild(std::make_unique<SceneNode>("Child"));
            for (int k = 0; k < boxes; ++k)
                node.PutComponent(TypeOf<Box>());
            for (int k = 0; k < labels; ++k)
                node.PutComponent(TypeOf<Label>());
        }
    }
    return made;
}

void MeasureFiles()
{
    MemoryFolder folder;
    for (int i = 0; i < 500; ++i)
        folder.Files["T" + std::to_string(i) + ".blueprint"] = NodeText(50, "");
    folder.Files["Large.scene"] = R"({ "roots": [)" + NodeText(20'000, "Root") + "]}";
    std::string roots;
    for (int i = 0; i < 7000; ++i)
    {
        auto name = "Prototype" + std::to_string(i);
        roots += (i > 0 ? "," : "") + NodeText(2, name);
    }
    folder.Files["Wide.scene"] = R"({ "roots": [)" + roots + "]}";
    AssetStore store(folder, ListContent(folder, {}));
    NodeTreeReader reader;
    store.SetTreeReader(reader);
    Measure("load 500 templates of 50 nodes", 2000, 1, [&] {
        for (int i = 0; i < 500; ++i)
            store.Request("T" + std::to_string(i));
        store.Advance(std::chrono::steady_clock::duration::max());
    });

    Measure("load a scene of 7,000 roots that refer to themselves", 1000, 1, [&] { store.Load("Wide"); });

    // in slices, as a client does
    store.Request("Large");
    double longest = 0;
    for (bool isDone = false; !isDone;)
    {
        const double begin = ProcessorSeconds();
        isDone = store.Advance(std::chrono::milliseconds(10));
        const double time = (ProcessorSeconds() - begin) * 1000;
        longest = std::max(longest, time);
    }
    allHold &= PrintBar("longest slice of loading a scene of 20,000 nodes", longest, 30, "ms");

    auto& blueprint = *store.Load<SceneNode>("T499");
    ActivateSceneNow(MakeScene("Copies", SceneMode::Single));
    Measure("copy a template of 50 nodes", 0.1, 300, [&] { Instantiate(blueprint); });

    std::vector<Label*> labels;
    FindAll(labels);
    allHold &= PrintBar("labels missing in copies", static_cast<double>(300 * 50 - labels.size()), 0);
}

void MeasureScene()
{
    auto scene = MakeScene("Scenes/Large", SceneMode::Single, MakeRoots(400, 49, 1, 1));
    Measure("open a scene of 20,000 nodes", 500, 1, [&] { ActivateSceneNow(scene); });
    Measure("first frame with 20,000 behaviours", 30, 1, [] { RunFrame(0.033); });
    Measure("frame with 20,000 behaviours without frame callbacks", 0.01, 100, [] { RunFrame(0.033); });

    // so often, since they read more than a core's own memory holds: for moments others on the machine make that slow
    std::vector<Box*> boxes;
    std::vector<IView*> views;
    Measure("search 20,000 nodes for a class", 1, 1000, [&] {
        boxes.clear();
        FindAll(boxes, true);
    });
    Measure("search 20,000 nodes for an interface", 1, 1000, [&] {
        views.clear();
        FindAll(views, true);
    });
    allHold &= PrintBar("components not found", static_cast<double>(40'000 - boxes.size() - views.size()), 0);

    auto& node = *scene->Roots().front();
    auto before = AllocationCount.load();
    Measure("10,000 component look-ups", 1, 20, [&] {
        for (int i = 0; i < 10'000; ++i)
            if (!node.FindComponent<IView>())
                std::abort();
    });
    allHold &= PrintBar("component look-up: allocations", static_cast<double>(AllocationCount - before), 0);

    node.SetActive(false);
    node.SetActive(true);
    before = AllocationCount.load();
    Measure("switch 50 nodes off and on", 0.05, 100, [&] {
        node.SetActive(false);
        node.SetActive(true);
    });
    RunFrame(0.033);
    Measure("remove a scene of 20,000 nodes", 500, 1, [&] {
        UnloadSceneNow(*scene);
        RunFrame(0.033);
    });
}

void MeasureLargeScenes()
{
    Measure("make, open and remove 100,000 nodes with two boxes each", 2500, 1, [] {
        auto scene = MakeScene("Scenes/Huge", SceneMode::Single, MakeRoots(100, 999, 2, 0));
        ActivateSceneNow(scene);
        RunFrame(0.033);
        UnloadSceneNow(*scene);
        RunFrame(0.033);
    });
    Measure("open a scene of 7,000 roots", 200, 1,
            [] { ActivateSceneNow(MakeScene("Scenes/Wide", SceneMode::Single, MakeRoots(7000, 0, 1, 1))); });
}

}

int main()
{
    RegisterAssetTypes(Types());
    RegisterSceneTypes(Types());
    Types().Add<Box>();
    Types().Add<Label>();
    Types().Seal();
    ResetLoop();
    InstallSceneSteps();

    MeasureFiles();
    MeasureScene();
    MeasureLargeScenes();
    return allHold ? 0 : 1;
}
