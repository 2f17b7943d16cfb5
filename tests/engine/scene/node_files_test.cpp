/*
 * Checks how node files become trees of nodes and components, from templates and copies to
 * overrides, mistakes and scenes. Open lists the files in memory, makes a store with a tree reader
 * and starts the catalogue on it. Template then reads an original straight from the store, whereas
 * scenes are loaded through the catalogue as frames run. Faults gathers what listing and loading
 * report, so a test can compare the messages and still look at what was read.
 */
#include "engine/describe/type_builder.h"
#include "recorder.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/authored_event.h"
#include "engine/assets/catalogue.h"
#include "engine/base/process.h"
#include "engine/scene/node_files.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/scene_search.h"

namespace Lib::Engine
{

namespace
{

class Sword : public Asset
{
public:
    int Damage = 0;
    static void Describe(TypeBuilder<Sword>& type) { type.Define<Asset>({FIELD(Damage)}); }
};

// Base of objects that a component owns. The file picks the class with "$type", and the virtual
// destructor lets the owner delete it through this base.
class IEffect
{
public:
    virtual ~IEffect() = default;
    static void Describe(TypeBuilder<IEffect>& type) { type.Define({}); }
};

class Spark : public IEffect
{
public:
    int Count = 1;
    // A reference inside an owned object is also turned to the copy when the tree is copied.
    Ref<SceneNode> Where;
    static void Describe(TypeBuilder<Spark>& type) { type.Define<IEffect>({FIELD(Count), FIELD(Where)}); }
};

class Fighter : public Component
{
public:
    // Points to a shared asset, so a copy has the same Sword as its original.
    Sword* Weapon = nullptr;
    Ref<SceneNode> Hand;
    std::vector<Ref<Fighter>> Friends;
    // Owned by this component: a copy gets an object of its own.
    std::unique_ptr<IEffect> OnHit;
    AuthoredEvent Struck;
    int Wounds = 0;
    int Steps = 0; // run after a load or copy

    void Wound(int depth) { Wounds += depth; }
    void CountStep() { ++Steps; }

    static void Describe(TypeBuilder<Fighter>& type)
    {
        type.Define<Component>({FIELD(Weapon), FIELD(Hand), FIELD(Friends), FIELD(OnHit), FIELD(Struck),
                                FIELD(Wounds, .Stored = false), FIELD(Steps, .Stored = false)});
        type.Operations({OPERATION(Wound)});
        type.AfterLoad<&Fighter::CountStep>();
    }
};

class NodeFilesTest : public SceneTest
{
protected:
    NodeFilesTest()
    {
        Types().Add<Sword>();
        Types().Add<IEffect>();
        Types().Add<Spark>();
        Types().Add<Fighter>();
        Types().Seal();
    }

    // The catalogue works on _store, so it is stopped here, before the members are destroyed.
    ~NodeFilesTest() override
    {
        DropSceneLoads();
        Catalogue::Stop();
    }

    // Loads from files in memory.
    void Open(std::map<std::string, std::string> files)
    {
        _folder.Files = std::move(files);
        // The store keeps using this after Open returns, so it writes to a member and captures
        // nothing local.
        auto report = [this](const ContentFault& fault) { Faults.push_back(fault.Text()); };
        _store.emplace(_folder, ListContent(_folder, report), report);
        // Set before the first load, since the store needs the reader to turn blueprints and
        // scenes into nodes.
        _store->SetTreeReader(_reader);
        Catalogue::Start(*_store);
    }

    SceneNode& Template(const char* address) { return *_store->Load<SceneNode>(address); }

    Events Faults;

private:
    MemoryFolder _folder;
    NodeTreeReader _reader;
    // Declared last and so destroyed first, because it uses the folder and the reader above.
    std::optional<AssetStore> _store;
};

// Two children are called Arm: "@Arm" means the first and "@Arm[1]" the second, while "@" alone is
// the root. The second call of Struck has no "with" and takes the value given to Invoke.
constexpr const char* duel = R"({
  "position": [1, 2, 3], "rotation": [0, 90, 0],
  "components": [
    { "$type": "Fighter", "Weapon": "Sword", "Hand": "@Arm/Hand", "Friends": ["@Second:Fighter", "@Arm[1]"],
      "OnHit": { "$type": "Spark", "Count": 7, "Where": "@Arm/Hand" },
      "Struck": [ { "target": "@Second:Fighter", "call": "Wound", "with": 3 }, { "target": "@", "call": "SetActive" } ] } ],
  "children": [
    { "name": "Arm", "children": [ { "name": "Hand", "active": false, "children": [ { "name": "Nail" } ] } ] },
    { "name": "Second", "components": [ { "$type": "Fighter", "enabled": false } ] },
    { "name": "Arm", "components": [ { "$type": "Fighter" } ] } ] })";

}

TEST_F(NodeFilesTest, CopiesPointIntoThemselves)
{
    Open({{"Sword.asset", R"({"$type": "Sword", "Damage": 4})"}, {"Duel.blueprint", duel}});
    auto& original = Template("Duel");
    EXPECT_EQ(Faults, Events());
    EXPECT_EQ(original.Name(), "Duel");

    auto& parent = MakeNode("Parent");
    auto& copy = Instantiate(original, &parent);
    auto& first = *copy.FindComponent<Fighter>();
    auto& second = *copy.Child(1).FindComponent<Fighter>();
    EXPECT_EQ(copy.Name(), "Duel");
    EXPECT_EQ(copy.GetTransform().LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(first.Weapon, original.FindComponent<Fighter>()->Weapon);
    EXPECT_EQ(first.Weapon->Damage, 4);
    // References within the template lead to the matching nodes of the copy, not back to the
    // original.
    EXPECT_EQ(first.Hand, &copy.Child(0).Child(0));
    EXPECT_FALSE(first.Hand->IsActive());
    // Nail is not switched off itself; Hand above it is.
    EXPECT_FALSE(original.Child(0).Child(0).Child(0).IsActiveInHierarchy());
    EXPECT_EQ(first.Friends, (std::vector<Ref<Fighter>>{&second, copy.Child(2).FindComponent<Fighter>()}));
    EXPECT_FALSE(second.IsEnabled());
    // The original counted a step of its own when it was loaded. A copy does not take over that
    // number, so it stands at 1 and not at 2.
    EXPECT_EQ(first.Steps, 1);

    auto& spark = dynamic_cast<Spark&>(*first.OnHit);
    EXPECT_NE(&spark, original.FindComponent<Fighter>()->OnHit.get());
    EXPECT_EQ(spark.Count, 7);
    EXPECT_EQ(spark.Where, first.Hand);

    // Wound gets the 3 from the file, so second goes from 0 to 3, and SetActive gets the false
    // from here and switches the copy off. The original is not touched by either.
    first.Struck.Invoke(Value::Of(false));
    EXPECT_EQ(second.Wounds, 3);
    EXPECT_EQ(original.Child(1).FindComponent<Fighter>()->Wounds, 0);
    EXPECT_FALSE(copy.IsActive());
    EXPECT_TRUE(original.IsActive());

    // the copy of a component is that on the copied node
    auto& other = Instantiate(second);
    EXPECT_EQ(other.Node().Name(), "Second");
    // The component copied sits below a parent, but its copy stands alone as none was given to
    // Instantiate.
    EXPECT_FALSE(other.Node().Parent());
}

// The keys of "set" are paths from the root of the used template, but an "@" in a value is looked
// up in the file that holds the override. So "@Duel/Second" starts at the root of Hall and ends in
// the first child, as the second one is named Changed.
TEST_F(NodeFilesTest, PutsInAndChangesOtherTemplates)
{
    Open({
        {"Sword.asset", R"({"$type": "Sword", "Damage": 4})"},
        {"Duel.blueprint", duel},
        {"Hall.blueprint", R"({ "children": [
            { "use": "Duel" },
            { "use": "Duel", "name": "Changed", "position": [0, 0, 0],
              "set": { "Arm/Hand.active": true, ":Fighter.Hand": "@Duel/Second", ":Fighter.OnHit": null,
                       "Second:Fighter.enabled": true },
              "children": [ { "name": "Added" } ] } ] })"},
    });
    auto& hall = Template("Hall");
    EXPECT_EQ(Faults, Events());
    auto& plain = hall.Child(0);
    auto& changed = hall.Child(1);
    EXPECT_EQ(plain.FindComponent<Fighter>()->Hand, &plain.Child(0).Child(0)) << "@ is the root of the used template";
    EXPECT_EQ(changed.Name(), "Changed");
    EXPECT_EQ(changed.GetTransform().LocalPosition(), Vector3(0, 0, 0));
    // The file gives a new position but no rotation, so the 90 degrees of the template stay.
    EXPECT_EQ(changed.GetTransform().LocalEuler().y, plain.GetTransform().LocalEuler().y);
    EXPECT_TRUE(changed.Child(0).Child(0).IsActive());
    EXPECT_EQ(changed.FindComponent<Fighter>()->Hand, &plain.Child(1)) << "an override belongs to the file it is in";
    EXPECT_EQ(changed.FindComponent<Fighter>()->OnHit, nullptr);
    EXPECT_TRUE(changed.Child(1).FindComponent<Fighter>()->IsEnabled());
    // Children added by the file come after the three of the template, hence index 3.
    EXPECT_EQ(changed.Child(3).Name(), "Added");
}

// A mistake costs just the entry it is in: it is reported with its path, and reading goes on with
// the next one.
TEST_F(NodeFilesTest, ReportsMistakesAndReadsTheRest)
{
    Open({
        {"Loop.blueprint", R"({ "children": [ { "use": "Loop" } ] })"},
        {"Bad.blueprint",
         R"({ "layer": "Nowhere", "colour": 1, "position": [1, 2], "scale": [2, 2, 2], "active": false, "active": 3,
            "components": [ { "$type": "Sword" }, { "Wounds": 1 }, { "$type": "Fighter", "Hand": "@Nobody" } ],
            "children": [ 5, { "use": "Nothing" }, { "use": "Loop", "set": { "Left.active": 1, ":Fighter.Hand": "@" } },
                          { "name": "Last" } ] })"},
    });
    auto& node = Template("Bad");
    // The fault in Hand comes last although components stand before children in the file, as
    // references are looked up once the whole tree is there. Its index 2 is the place in the file,
    // even though the two entries before it were dropped. The ">" leads from the place of use into
    // the file used.
    EXPECT_EQ(
        Faults,
        (Events{
            R"(Bad.blueprint: layer: expected the name of a layer, found "Nowhere")",
            R"(Bad.blueprint: colour: expected a member of nodes, a parameter or a class of components, found "colour")",
            R"(Bad.blueprint: position: expected an array of 3, found one of 2)",
            R"(Bad.blueprint: active: expected this member once, found it twice)",
            R"(Bad.blueprint: components[0].$type: expected a class of components, found "Sword")",
            R"(Bad.blueprint: components[1]: expected an object with "$type", found none)",
            R"(Bad.blueprint: children[0]: expected a node, found 5)",
            R"(Bad.blueprint: children[1].use: expected a template, found "Nothing")",
            R"(Bad.blueprint: children[2].use > Loop.blueprint: children[0].use: expected a template that does not use itself, found "Loop")",
            R"(Bad.blueprint: children[2].set.Left.active: expected the path of a node, found "Left")",
            R"(Bad.blueprint: children[2].set.:Fighter.Hand: expected a component of Loop and its member, found "Fighter.Hand")",
            R"(Bad.blueprint: components[2].Hand: expected a reference to SceneNode, found "@Nobody")",
        }));
    EXPECT_EQ(node.GetTransform().LocalScale(), Vector3(2, 2, 2));
    // The file gives "active" twice, first as false. Neither value is taken, so the node stays on.
    EXPECT_TRUE(node.IsActive());
    EXPECT_TRUE(node.FindComponent<Fighter>());
    // Entries that cannot be read leave no node behind, so the last child is found by the count
    // and not by its index in the file.
    EXPECT_EQ(node.Child(node.ChildCount() - 1).Name(), "Last");
}

TEST_F(NodeFilesTest, LoadsAndChangesScenes)
{
    SetHeadless(true);
    Open({
        {"Scenes/Map.scene", R"({ "settings": { "HasHaze": true, "HazeEnd": 50 }, "roots": [
            { "name": "Ground", "components": [ { "$type": "Recorder" } ] },
            { "name": "Light", "children": [ { "name": "Lamp" } ],
              "components": [ { "$type": "Fighter", "Hand": "@Light/Lamp" } ] } ] })"},
        {"Scenes/Hud.scene", R"({ "roots": [ { "name": "Hud", "components": [ { "$type": "Recorder" } ] } ] })"},
    });
    auto map = LoadScene("Scenes/Map", SceneMode::Single);
    // The false holds the scene back: it is loaded, but its nodes cannot be found and hear nothing
    // until ActivateScene.
    auto hud = LoadScene("Scenes/Hud", SceneMode::Additive, false);
    auto nothing = LoadScene("Scenes/Nothing", SceneMode::Single);
    map.OnCompleted([](const SceneLoad&) { events.push_back("Map done"); });
    // Loading waits for a frame, so a callback added after the call is still in time.
    EXPECT_FALSE(map.IsDone());

    RunFrame(0.01);
    EXPECT_EQ(Faults, Events());
    // OnCompleted is called when the nodes are created and enabled but before their start, all in
    // one frame.
    EXPECT_EQ(TakeEvents(), (Events{"Ground created", "Ground enabled", "Map done", "Ground started"}));
    EXPECT_TRUE(map.HasSucceeded());
    EXPECT_EQ(ActiveScene()->Settings().HazeEnd, 50);
    EXPECT_EQ(FindFirst<Fighter>()->Hand, FindNode("Lamp"));
    // A scene that does not exist fails without closing Map, though it was asked for as the single
    // one.
    EXPECT_TRUE(nothing.IsDone() && !nothing.HasSucceeded());
    EXPECT_TRUE(hud.HasSucceeded());
    EXPECT_FALSE(FindNode("Hud"));

    auto isOpen = ActivateScene(hud.Result());
    auto isRemoved = UnloadScene(map.Result());
    // Both requests are made before the frame runs. The first removes the scene, so the second is
    // done without success.
    auto isRemovedAgain = UnloadScene(map.Result());
    auto again = LoadScene("Scenes/Map", SceneMode::Additive);
    RunFrame(0.01);
    EXPECT_TRUE(isOpen.HasSucceeded() && isRemoved.HasSucceeded() && again.HasSucceeded());
    EXPECT_TRUE(isRemovedAgain.IsDone() && !isRemovedAgain.HasSucceeded());
    // The requests are carried out in the order they were made: Hud opens, the old Ground goes, a
    // new one comes. The starts follow at the end, after all of them.
    EXPECT_EQ(TakeEvents(), (Events{"Hud created", "Hud enabled", "Ground disabled", "Ground destroyed",
                                    "Ground created", "Ground enabled", "Hud started", "Ground started"}));
}

}
