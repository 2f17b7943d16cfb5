/*
 * Checks that JSON texts become objects and go back to the expected text, and that a mistake in
 * one member is named with its place while the rest still loads. The sample types list their
 * members, steps and operations in a static Describe or an EnumBuilder overload, and the fixture
 * registers them before its first test. Its Open then builds a fresh store over files held in
 * memory and gathers the faults, so that a test loads by address, looks at the objects and
 * compares TextOf with what it expects. References between the sample objects cover other files,
 * nested objects and places inside the same object.
 */
#include "engine/assets/asset_store.h"
#include "engine/assets/authored_event.h"
#include "engine/assets/load_hooks.h"
#include "engine/assets/ref.h"
#include "engine/assets/register_types.h"
#include "engine/assets/value_reader.h"
#include "engine/base/color.h"
#include "engine/base/curve.h"
#include "engine/base/date_time.h"
#include "engine/base/error.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"
#include "engine/describe/type_builder.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

namespace Armoury
{

// The gap between 0 and 5 leaves numbers without a name, so that a stored number can't be mistaken
// for a position in the list.
enum class Mood : std::uint8_t
{
    Calm,
    Angry = 5
};
// Angry is saved as "angry", while Calm keeps the name it has in the code. Reading takes "Angry"
// as well, which the test of "use" relies on.
void Describe(EnumBuilder<Mood>& values) { values.Define({VALUE(Calm), VALUE(Angry, "angry")}); }

// Each value but None has a bit of its own, so that a sum names its parts: "Head|Feet" is 1 + 4 =
// 5.
enum class Slots
{
    None = 0,
    Head = 1,
    Hands = 2,
    Feet = 4
};
void Describe(EnumBuilder<Slots>& values) { values.DefineBits({VALUE(None), VALUE(Head), VALUE(Hands), VALUE(Feet)}); }

class IDrop
{
public:
    virtual ~IDrop() = default;
    virtual int Worth() const = 0;
    // It has no members to list, but it must be known as a type: what Drops accepts is decided by
    // whether a class names IDrop as its base.
    static void Describe(TypeBuilder<IDrop>& type) { type.Define({}); }
};

struct CoinDrop : IDrop
{
    int Amount = 1;
    int Worth() const override { return Amount; }
    // Naming IDrop here is what lets "$type": "CoinDrop" stand where an IDrop is wanted. Area
    // doesn't name it and is refused there.
    static void Describe(TypeBuilder<CoinDrop>& type) { type.Define<IDrop>({FIELD(Amount)}); }
};

// An asset that is a drop too. IDrop is its second base, so a pointer to that part need not equal
// the pointer to the Item, and whoever fills an IDrop* must convert it properly.
class Item : public Asset, public IDrop
{
public:
    std::string Title = "untitled";
    Item* Successor = nullptr;
    std::string Log; // the steps of the load

    int Worth() const override { return 100; }
    // Leaves a mark that the successor's Enable can look for, which makes the order of the steps
    // visible in Log.
    void LinkSuccessor() { Log += "loaded "; }
    // Takes the first six letters of the successor's log, which are "loaded" if its step after
    // loading has run. Had it not run, the text would end in "enabled after " and the test would
    // show it.
    void Enable() { Log += Successor ? "enabled after " + Successor->Log.substr(0, 6) : "enabled"; }
    void Rename(std::string title) { Title = std::move(title); }

    static void Describe(TypeBuilder<Item>& type)
    {
        // Former lists names separated by spaces: a file that says "caption" fills Title, and the
        // new name is used when it is saved. Log isn't stored, so the steps of a load never get
        // into the text.
        type.Define<Asset, IDrop>({
            FIELD(Title, .Former = "caption name"),
            FIELD(Successor),
            FIELD(Log, .Stored = false),
        });
        type.AfterLoad<&Item::LinkSuccessor>();
        type.Enabled<&Item::Enable>();
        // Makes Rename callable by its name from an authored event, as the "call" in OnOpen does.
        type.Operations({OPERATION(Rename)});
    }
};

struct Area
{
    // The defaults aren't zero, so a member that is absent from the text can be told from one that
    // was cleared.
    Vector2 Centre{1, 1};
    float Radius = 4;
    static void Describe(TypeBuilder<Area>& type) { type.Define({FIELD(Centre), FIELD(Radius)}); }
};

// Stands for its one member.
struct Choice
{
    Item* Standard = nullptr;
    // With IsWhole the struct is written as its member alone: "Favourite": "Items/Sword" instead
    // of an object with "Standard" in it.
    static void Describe(TypeBuilder<Choice>& type) { type.Define({FIELD(Standard, .IsWhole = true)}); }
};

struct Edge
{
    std::string From, To;

    std::string ToText() const { return From + " -> " + To; }
    // Splits at the first arrow and skips its four characters. In "a.Start -> b.Stop" it is found
    // at 7, so From is the first 7 characters and To begins at 11. Without an arrow it returns
    // false before it has touched either member.
    bool FromText(std::string_view text)
    {
        auto arrow = text.find(" -> ");
        if (arrow == std::string_view::npos)
            return false;
        From = text.substr(0, arrow);
        To = text.substr(arrow + 4);
        return true;
    }
    static void Describe(TypeBuilder<Edge>& type)
    {
        // The members stay undescribed because the value is written as one text. The words given
        // to TextForm are those of the fault: "expected an edge, found ...".
        type.Define({});
        type.TextForm("an edge");
    }
};

// One member of every kind.
class Chest : public Asset
{
public:
    bool Locked = false;
    std::int8_t Small = 0;
    std::uint64_t Large = 0;
    float Weight = 1.5f;
    double Exact = 0;
    // Starts with a value, so that null in the text has something to remove.
    std::optional<int> Limit = 3;
    std::optional<Area> Place;
    Mood Temper = Mood::Calm;
    Slots Worn = Slots::None;
    Vector3 Position{};
    Matrix4 Pose{1};
    Color Tint;
    Guid Id;
    DateTime Opens;
    TimeSpan At;
    const ClassInfo* Kind = nullptr;
    Curve Growth;
    std::vector<std::vector<float>> Rows;
    std::array<int, 3> Code{};
    std::vector<std::uint16_t> Heights;
    // Starts with an entry, which shows whether reading replaces the map or adds to it.
    Map<Mood, int> Counts{{Mood::Calm, 1}};
    Map<std::string, Area> Areas;
    Area Ground;
    std::vector<std::unique_ptr<IDrop>> Drops;
    // An element is either an object written in place or the address of an asset, and the first
    // test has one of each.
    std::vector<std::shared_ptr<IDrop>> Shared;
    Choice Favourite;
    Ref<Item> Key;
    IDrop* Best = nullptr;
    // Points at an object that Drops owns, written as a path from this chest: "#Drops/0".
    CoinDrop* Inner = nullptr;
    std::vector<Edge> Edges;
    AuthoredEvent OnOpen;

    static void Describe(TypeBuilder<Chest>& type)
    {
        // The long text of the first test names all of these in the same order and is compared to
        // the letter, so a new member belongs in both places.
        type.Define<Asset>({
            FIELD(Locked), FIELD(Small),     FIELD(Large),  FIELD(Weight),   FIELD(Exact),  FIELD(Limit),
            FIELD(Place),  FIELD(Temper),    FIELD(Worn),   FIELD(Position), FIELD(Pose),   FIELD(Tint),
            FIELD(Id),     FIELD(Opens),     FIELD(At),     FIELD(Kind),     FIELD(Growth), FIELD(Rows),
            FIELD(Code),   FIELD(Heights),   FIELD(Counts), FIELD(Areas),    FIELD(Ground), FIELD(Drops),
            FIELD(Shared), FIELD(Favourite), FIELD(Key),    FIELD(Best),     FIELD(Inner),  FIELD(Edges),
            FIELD(OnOpen),
        });
    }
};

}

using namespace Armoury;

class AssetTest : public testing::Test
{
protected:
    // GoogleTest runs this once before the first test of the suite, which suits a registry shared
    // by all of them. Seal comes last, after each type has been added.
    static void SetUpTestSuite()
    {
        auto& types = Types();
        RegisterAssetTypes(types);
        types.Add<Mood>();
        types.Add<Slots>();
        types.Add<IDrop>();
        types.Add<CoinDrop>();
        types.Add<Item>();
        types.Add<Area>();
        types.Add<Choice>();
        types.Add<Edge>();
        types.Add<Chest>();
        types.Seal();
    }

    // Loads files from memory and keeps what was wrong with them.
    AssetStore& Open(std::map<std::string, std::string> files)
    {
        // The files must be in place before the listing below reads the folder.
        _folder.Files = std::move(files);
        // Ends the store of an earlier call, so a reference that Open gave before is dangling from
        // here on.
        _store.reset();
        Faults.clear();
        // The listing and the store get the same receiver, so Faults holds what either of them
        // found, in the order it was found.
        auto receive = [this](const ContentFault& fault) { Faults.push_back(fault.Text()); };
        _store = std::make_unique<AssetStore>(_folder, ListContent(_folder, receive), receive);
        return *_store;
    }

    std::vector<std::string> Faults;

private:
    // Declared before the store that is built on it, so it is destroyed after it.
    MemoryFolder _folder;
    std::unique_ptr<AssetStore> _store;
};

TEST_F(AssetTest, EveryKindOfMemberIsLoadedAndSavedAlike)
{
    // The numbers sit at the edges: -128 is the least of 8 bits, and 18446744073709551615 is 2^64
    // - 1, which a double can't hold exactly. 0.1 stands once as a float and once as a double, and
    // both must be saved as 0.1 again.
    const std::string text = R"({
  "$type": "Chest",
  "Locked": true,
  "Small": -128,
  "Large": 18446744073709551615,
  "Weight": 0.1,
  "Exact": 0.1,
  "Limit": null,
  "Place": { "Radius": "inf" },
  "Temper": "angry",
  "Worn": "Head|Feet",
  "Position": [1, 2.5, -3],
  "Pose": [[2, 0, 0, 0], [0, 1, 0, 0], [0, 0, 1, 0], [0, 0, 0, 1]],
  "Tint": [1, 0.8, 0, 1],
  "Id": "00112233-4455-6677-8899-aabbccddeeff",
  "Opens": "2024-05-01T10:00:00Z",
  "At": "18:30:00",
  "Kind": "CoinDrop",
  "Growth": [[0, 0, 0, 2], [1, 1, 0, 0]],
  "Rows": [[1, 2], [], [3]],
  "Code": [1, 2, 3],
  "Heights": [1, 65535],
  "Counts": { "angry": 2, "Calm": 1 },
  "Areas": { "west": {}, "east": { "Centre": [5, 1] } },
  "Ground": { "Radius": 8 },
  "Drops": [{ "$type": "CoinDrop", "Amount": 20 }, { "$type": "CoinDrop" }, null],
  "Shared": [{ "$type": "CoinDrop" }, "Items/Sword"],
  "Favourite": "Items/Sword",
  "Key": ":key",
  "Best": "Items/Sword",
  "Inner": "#Drops/0",
  "Edges": ["a.Start -> b.Stop"],
  "OnOpen": [{ "target": "Items/Sword", "call": "Rename", "with": "opened" }],
  "$nested": { "key": { "$type": "Item", "Title": "key" } }
}
)";
    auto& store = Open({{"Chests/Old.asset", text}, {"Items/Sword.asset", R"({ "$type": "Item" })"}});
    auto* chest = store.Load<Chest>("Chests/Old");
    ASSERT_TRUE(chest);
    EXPECT_EQ(Faults, std::vector<std::string>());
    EXPECT_EQ(store.TextOf("Chests/Old"), text);

    EXPECT_EQ(chest->Name(), "Old");
    EXPECT_EQ(chest->Weight, 0.1f);
    EXPECT_EQ(chest->Limit, std::nullopt);
    EXPECT_EQ(chest->Place->Centre, Vector2(1, 1)); // absent: as the constructor leaves it
    EXPECT_EQ(chest->Kind, &TypeOf<CoinDrop>());
    // A cubic that leaves 0 with slope 2 and reaches 1 with slope 0 gives 0.5 * 1 + 0.125 * 2 =
    // 0.75 halfway.
    EXPECT_EQ(chest->Growth.Evaluate(0.5f), 0.75f);
    // The order of the text is kept and the entry from the constructor is gone, or else Calm would
    // come first.
    EXPECT_EQ(chest->Counts.EntryAt(0).Key, Mood::Angry);
    EXPECT_EQ(chest->Inner, chest->Drops[0].get());
    EXPECT_EQ(chest->Key->Title, "key");
    auto* sword = store.Load<Item>("Items/Sword");
    // The cast moves the pointer to the IDrop part of the sword. The shared pointer refers to the
    // very object that the store gives out, not to a second one.
    EXPECT_EQ(chest->Shared[1].get(), static_cast<IDrop*>(sword));
    chest->OnOpen.Invoke();
    EXPECT_EQ(sword->Title, "opened");

    // A copy keeps pointing at objects outside it, such as the one behind Key, but a pointer into
    // the original is turned to the matching part of the copy.
    auto copy = CopyOf(*chest);
    EXPECT_EQ(copy->Name(), "Old");
    EXPECT_EQ(copy->Key, chest->Key);
    EXPECT_NE(copy->Inner, chest->Inner);
    EXPECT_EQ(copy->Inner, copy->Drops[0].get());
}

TEST_F(AssetTest, OtherFormsOfTheSameValues)
{
    struct
    {
        // Each form loads without a fault, and all forms of a value are saved in one way. Members
        // that keep their defaults don't appear in the saved text.
        const char *Written, *Saved;
    } cases[] = {
        {R"("Tint": "#ff0000")", R"("Tint": [1, 0, 0, 1])"},
        {R"("Small": 3.0)", R"("Small": 3)"},
        {R"("Worn": "Feet | Head")", R"("Worn": "Head|Feet")"},
        {R"("Temper": 77)", R"("Temper": 77)"}, // unknown numbers are kept
        {R"("Weight": -0.0)", R"("Weight": -0.0)"},
        {R"("Heights": "gz:H4sIAAAAAAACA2NgZGQAAGqEnTkEAAAA")", R"("Heights": [256, 1])"},
    };
    for (auto& c : cases)
    {
        auto& store = Open({{"A.asset", std::string(R"({ "$type": "Chest", )") + c.Written + " }"}});
        store.Load("A");
        EXPECT_EQ(Faults, std::vector<std::string>()) << c.Written;
        EXPECT_EQ(store.TextOf("A"), std::string(R"({ "$type": "Chest", )") + c.Saved + " }\n");
    }
}

TEST_F(AssetTest, AssetsMayPointAtEachOther)
{
    // A circle of three: A leads to B, B to the part nested in A, and the part back to A. The
    // store must be able to point at an object whose own members aren't read yet.
    auto& store = Open({
        {"B.asset", R"({ "$type": "Item", "Successor": "A:part" })"},
        {"A.asset", R"({ "$type": "Item", "caption": "first", "Successor": "B",
                         "$nested": { "part": { "$type": "Item", "Successor": "A" } } })"},
    });
    auto* a = store.Load<Item>("A");
    ASSERT_TRUE(a);
    EXPECT_EQ(Faults, std::vector<std::string>());
    EXPECT_EQ(a->Title, "first");
    EXPECT_EQ(a->Successor->Successor->Successor, a);
    // all are loaded before the first is enabled
    EXPECT_EQ(a->Log, "loaded enabled after loaded");

    const auto text = store.TextOf("A");
    EXPECT_EQ(text, R"({ "$type": "Item", "Title": "first", "Successor": "B", )"
                    R"("$nested": { "part": { "$type": "Item", "Successor": "A" } } })"
                    "\n");
    // The text of B is taken before Open runs, while the old store still exists. Afterwards the
    // name store must not be used any more.
    auto& again = Open({{"A.asset", text}, {"B.asset", store.TextOf("B")}});
    again.Load("A");
    EXPECT_EQ(again.TextOf("A"), text);
}

TEST_F(AssetTest, AnAssetMayUseAnotherAndStateWhatDiffers)
{
    // Objects are merged key by key and arrays are replaced as a whole. C gets Calm from A and
    // Angry from B, but Heights is [3] and not [3, 2], and its own Small of 4 wins over the 1 of
    // A.
    auto& store = Open({
        {"A.asset", R"({ "$type": "Chest", "Small": 1, "Counts": { "Calm": 1 }, "Heights": [1, 2] })"},
        {"B.asset", R"({ "use": "A", "Counts": { "Angry": 2 }, "Heights": [3] })"},
        {"C.asset", R"({ "use": "B", "Small": 4 })"},
        {"Whole.asset", R"({ "$type": "Chest", "Small": 4, "Counts": { "Calm": 1, "Angry": 2 }, "Heights": [3] })"},
    });
    ASSERT_TRUE(store.Load("C") && store.Load("Whole"));
    EXPECT_EQ(store.TextOf("C"), store.TextOf("Whole"));
    // What C and B state must not leak into the asset they started from.
    EXPECT_EQ(store.Load<Chest>("A")->Small, 1);
    EXPECT_EQ(Faults, std::vector<std::string>());

    // Loading A leads to B, and B is where the circle would close, so the one fault is in B.asset
    // and A can't be loaded.
    EXPECT_FALSE(Open({{"A.asset", R"({ "use": "B" })"}, {"B.asset", R"({ "use": "A" })"}}).Load("A"));
    EXPECT_EQ(Faults,
              std::vector<std::string>{"B.asset: use: expected an asset that doesn't use this one, found A.asset"});
}

TEST_F(AssetTest, FaultsAreNamedAndTheRestLoads)
{
    struct
    {
        // The part of the fault after the name of the file, beginning with the path to the faulty
        // value, down to an index or a key: "Drops[0].Amount".
        const char *Member, *Fault;
    } cases[] = {
        {R"("Small": 128)", R"(Small: expected 8-bit integer, found 128)"},
        {R"("Small": "ten")", R"(Small: expected 8-bit integer, found "ten")"},
        {R"("Weight": 1e300)", R"(Weight: expected 32-bit number, found 1e+300)"},
        {R"("Wieght": 1)", R"(Wieght: expected a member of Chest, found "Wieght" (the nearest is "Weight"))"},
        {R"("Small": 1, "Small": 2)", R"(Small: expected this member once, found it twice)"},
        {R"("Temper": "Cross")", R"(Temper: expected a member of Mood, found "Cross")"},
        {R"("Position": [1, 2])", R"(Position: expected an array of 3, found one of 2)"},
        {R"("Id": "0011")", R"(Id: expected a GUID, found "0011")"},
        {R"("Kind": "Swrod")", R"(Kind: expected a class name, found "Swrod")"},
        {R"("Edges": ["a.Start"])", R"(Edges[0]: expected an edge, found "a.Start")"},
        {R"("Counts": { "Calm": 1, "Calm": 2 })", R"(Counts.Calm: expected this key once, found it twice)"},
        {R"("Drops": [{ "$type": "CoinDrop", "Amount": [] }])",
         R"(Drops[0].Amount: expected 32-bit integer, found an array)"},
        {R"("Drops": [{ "$type": "Area" }])", R"(Drops[0].$type: expected a class under IDrop, found "Area")"},
        {R"("Drops": [{ "Amount": 1 }])", R"(Drops[0]: expected "$type" with a class under IDrop, found none)"},
        {R"("Key": "Items/Axe")", R"(Key: expected a reference to Item, found "Items/Axe")"},
        {R"("Key": "A")", R"(Key: expected a reference to Item, found "A", which is a Chest)"},
        {R"("Key": ":lost")", R"(Key: expected a reference to Item, found ":lost")"},
        {R"("Inner": "#Drops/7")", R"(Inner: expected a reference to CoinDrop, found "#Drops/7")"},
        {R"("Heights": "gz:AAAA")", R"(Heights: expected an array, found "gz:AAAA")"},
        {R"("OnOpen": [{ "target": "B", "call": "Bend" }])",
         R"(OnOpen[0].call: expected an operation of Item, found "Bend")"},
        {R"("$nested": { "a/b": { "$type": "Item" } })",
         R"($nested.a/b: expected a name without /, : and [, found "a/b")"},
    };
    for (auto& c : cases)
    {
        // Locked comes after the faulty member, so it is only true if reading went on behind the
        // fault. B is there as a target for OnOpen.
        auto& store = Open({
            {"A.asset", std::string(R"({ "$type": "Chest", )") + c.Member + R"(, "Locked": true })"},
            {"B.asset", R"({ "$type": "Item" })"},
        });
        auto* chest = store.Load<Chest>("A");
        // Compares the whole list, so a fault that brings a second one with it fails too.
        EXPECT_EQ(Faults, std::vector<std::string>{std::string("A.asset: ") + c.Fault});
        ASSERT_TRUE(chest) << c.Member;
        EXPECT_TRUE(chest->Locked) << c.Member;
        // A refused value leaves the default. This holds for a member given twice as well: neither
        // the 1 nor the 2 is taken.
        EXPECT_EQ(chest->Small, 0) << c.Member;
    }
}

// The checks of memory find an object that nobody got.
TEST_F(AssetTest, AReceiverOfFaultsMayThrow)
{
    // Here a fault leaves the reader as an exception, in the middle of the CoinDrop, since its
    // Amount is a text.
    ValueReader reader([](const ContentFault& fault) { throw FormatError(fault.Text()); });
    std::unique_ptr<IDrop> drop;
    auto json = ParseJson(R"({ "$type": "CoinDrop", "Amount": "many" })");
    EXPECT_THROW(reader.Read(&drop, *TypePointer<std::unique_ptr<IDrop>>, json, FilePlace("drop")), FormatError);
    // A drop that was only half read isn't handed over.
    EXPECT_FALSE(drop);
}

TEST_F(AssetTest, FilesWithoutMainObjectFail)
{
    struct
    {
        // Without a usable main object there is nothing to go on with, so Load gives null, unlike
        // with a faulty member. CoinDrop is a known class, but not one of assets.
        const char *Text, *Fault;
    } cases[] = {
        {R"({ "$type": "Swrod" })", R"($type: expected a class of assets, found "Swrod")"},
        {R"({ "$type": "CoinDrop" })", R"($type: expected a class of assets, found "CoinDrop")"},
        {R"({ "use": "B" })", R"(use: expected the address of an asset, found "B")"},
        {"[]", "expected an object with \"$type\", found an array"},
        {"{}", "expected an object with \"$type\", found none"},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(Open({{"A.asset", c.Text}}).Load("A"), nullptr);
        EXPECT_EQ(Faults, std::vector<std::string>{std::string("A.asset: ") + c.Fault});
    }

    // The stray b is the third character of the third line, as the fault says.
    EXPECT_EQ(Open({{"A.asset", "{\n  \"a\": 1,\n  b }"}}).Load("A"), nullptr);
    ASSERT_EQ(Faults.size(), 1u);
    EXPECT_TRUE(Faults[0].starts_with("A.asset: expected a JSON text, found No JSON in line 3, column 3")) << Faults[0];

    // Nesting this deep must end in a failed load and not use up the stack.
    EXPECT_EQ(Open({{"A.asset", std::string(100'000, '[')}}).Load("A"), nullptr);
    // An address without a file gives null as well.
    EXPECT_EQ(Open({}).Load("A"), nullptr);
}
