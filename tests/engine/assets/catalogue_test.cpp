/*
 * Checks loads by address, label and location, whose ends are told in a frame and not inside the
 * call that asked. The fixture starts the Catalogue on a small store in memory, and RunFrame moves
 * it on. Pictures and listeners write what happens to them into one shared list, which the tests
 * take and compare, so the order of things is checked as well. Much of it is about holds: a load
 * stays valid until its last hold is released, and the payload goes in a later frame.
 */
#include "engine/assets/asset_store.h"
#include "engine/assets/asset_ticket.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/payload.h"
#include "engine/assets/register_types.h"
#include "engine/assets/resource_manager.h"
#include "engine/base/error.h"
#include "engine/base/process.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

namespace
{

std::vector<std::string> events;

using Events = std::vector<std::string>;
// Empties the list as it hands it over, so each comparison sees only what has happened since the
// last one.
Events TakeEvents() { return std::exchange(events, {}); }

class Picture : public Asset, public IPayload
{
public:
    // Loading a picture brings its frame with it, payload included: "ant comes" is followed by
    // "Gold comes".
    Asset* Frame = nullptr;

    // The text tells the two ways apart: " at once" when a caller waits for the load, " comes"
    // when a frame brings it.
    bool BringPayload(bool isAwaited) override
    {
        events.push_back(Name() + (isAwaited ? " at once" : " comes"));
        return true;
    }
    void FreePayload() override { events.push_back(Name() + " goes"); }

    static void Describe(TypeBuilder<Picture>& type) { type.Define<Asset>({FIELD(Frame)}); }
};

class Album : public Asset
{
public:
    std::vector<Picture*> Pictures;

    static void Describe(TypeBuilder<Album>& type) { type.Define<Asset>({FIELD(Pictures)}); }
};

class CatalogueTest : public testing::Test
{
protected:
    CatalogueTest()
    {
        // The fixture is built anew for each test, but the registry lasts as long as the process,
        // so a static local fills and seals it just once.
        static const bool isRegistered = [] {
            RegisterAssetTypes(Types());
            Types().Add<Picture>();
            Types().Add<Album>();
            Types().Seal();
            return true;
        }();
        (void)isRegistered;
        ResetLoop();
        Catalogue::TimePerFrame = std::chrono::hours(1); // a busy machine must not stretch loads over frames
        // This is how RunFrame reaches the loads. It comes after ResetLoop, which sets the loop
        // back.
        SetStepWork(StepKind::AssetOperations, &Catalogue::Advance);
        // The files below are meant to be right, so a fault in the listing fails the test that is
        // running.
        _store.emplace(_folder, ListContent(_folder, [](auto& fault) { ADD_FAILURE() << fault.Text(); }));
        Catalogue::Start(*_store);
        events.clear();
    }

    // The body runs before the members are destroyed, so the Catalogue stops while the store it
    // was started with still exists.
    ~CatalogueTest() override
    {
        Catalogue::Stop();
        ResetLoop();
    }

    // Gold lies outside Art and so has no label, yet ant needs it. Of the two nested objects, sea
    // is a Picture and bay is not.
    MemoryFolder _folder{{
        {"catalogue.json", R"([ { "folder": "Art", "labels": ["Art"] } ])"},
        {"Art/Zoo.asset", R"({ "$type": "Picture" })"},
        {"Art/ant.asset", R"({ "$type": "Picture", "Frame": "Gold" })"},
        {"Art/Holiday.asset", R"({ "$type": "Album", "Pictures": ["Art/ant", ":sea"],
                                   "$nested": { "sea": { "$type": "Picture" }, "bay": { "$type": "Asset" } } })"},
        {"Gold.asset", R"({ "$type": "Picture" })"},
        {"Resources/Tag.asset", R"({ "$type": "Album" })"},
    }};
    std::optional<AssetStore> _store;
};

std::string Names(const auto& objects)
{
    std::string names;
    for (auto* object : objects)
        names += object->Name() + " ";
    return names;
}

}

TEST_F(CatalogueTest, TellsOfTheEndInTheNextFrame)
{
    auto zoo = Catalogue::Load<Picture>("Art/Zoo");
    auto missing = Catalogue::Load<Picture>("Art/Lion");
    auto wrong = Catalogue::Load<Album>("Art/Zoo");
    // Handles of different types become PendingLoad<> here, so that one listener serves all three.
    for (auto load : {PendingLoad<>(zoo), PendingLoad<>(missing), PendingLoad<>(wrong)})
        load.OnCompleted([](PendingLoad<> done) {
            events.push_back(done.HasSucceeded() ? done.Result()->Name() : DescribeError(done.Error()));
        });
    // Not even the missing key, which needs no loading, is told before the frame.
    EXPECT_EQ(TakeEvents(), Events());
    EXPECT_FALSE(zoo.IsDone());

    RunFrame(0.1);
    auto told = TakeEvents();
    // Three listeners and the payload of Zoo, which is told first. The missing key follows, ahead
    // of Zoo, although it was asked for later.
    ASSERT_EQ(told.size(), 4u);
    EXPECT_TRUE(told[1].starts_with("KeyNotFoundError: No location for key Art/Lion")) << told[1];
    EXPECT_EQ(told[2], "Zoo");
    EXPECT_TRUE(told[3].starts_with("Error: Unable to load asset of type Album from location Assets/Art/Zoo.asset."));

    // it is done already, and still no listener runs inside this call
    zoo.OnCompleted([](auto) { events.push_back("late"); });
    EXPECT_EQ(TakeEvents(), Events());
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), Events{"late"});
}

TEST_F(CatalogueTest, CountsHoldsAndKeepsPayloadsForThem)
{
    auto first = Catalogue::Load<Picture>("Art/ant");
    auto second = Catalogue::Load<Picture>("Art/ant");
    // The same key and class give the same load with a second hold, and the payload comes only
    // once.
    EXPECT_EQ(first, second);
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), (Events{"ant comes", "Gold comes"}));

    auto gold = Catalogue::Load<Picture>("Gold");
    first.OnDestroyed([](PendingLoad<Picture> load) { events.push_back(load.Result()->Name() + " released"); });
    // Takes away one of two holds. The handles are equal, so both stay valid until the second
    // Release.
    first.Release();
    EXPECT_TRUE(second.IsValid());
    second.Release();
    // This listener runs inside Release, without a frame, and can still read the result. The
    // payload itself stays until the next frame.
    EXPECT_EQ(TakeEvents(), Events{"ant released"});
    EXPECT_FALSE(first.IsValid());
    EXPECT_TRUE(first.IsDone());
    EXPECT_EQ(first.Result(), nullptr);
    // A handle without a hold may still be asked for its state, but releasing it once more is an
    // error.
    EXPECT_THROW(first.Release(), InvalidOperationError);

    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), Events{"ant goes"}) << "the frame is still wanted by itself";
    EXPECT_EQ(gold.WaitForCompletion()->Name(), "Gold");

    // back again
    EXPECT_EQ(Catalogue::Load<Picture>("Art/ant").WaitForCompletion()->Frame, gold.Result());
    // Gold isn't in the list because its own load kept its payload all the time.
    EXPECT_EQ(TakeEvents(), Events{"ant at once"});
}

TEST_F(CatalogueTest, ChainHoldsItsSource)
{
    auto source = Catalogue::Load<Picture>("Art/Zoo");
    auto chain = Catalogue::Chain(source, [](PendingLoad<Picture> zoo) {
        events.push_back("after " + zoo.Result()->Name());
        return Catalogue::Load<Album>("Art/Holiday");
    });
    // Gives back the caller's hold. The chain has one of its own, so the source stays valid until
    // the chain is released.
    source.Release();
    EXPECT_TRUE(source.IsValid());
    // Holiday is only asked for once Zoo has ended, so a second frame follows.
    RunFrame(0.1);
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), (Events{"Zoo comes", "after Zoo", "sea comes", "ant comes", "Gold comes"}));
    EXPECT_EQ(chain.Result()->Name(), "Holiday");

    chain.Release();
    EXPECT_FALSE(source.IsValid());
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), (Events{"sea goes", "Zoo goes", "ant goes", "Gold goes"}));
}

TEST_F(CatalogueTest, FailingGroupReleasesAll)
{
    auto zoo = Catalogue::Load<Picture>("Art/Zoo");
    auto lion = Catalogue::Load<Picture>("Art/Lion");
    // With true, the failure of one load makes the group release all of them. Zoo loaded well and
    // goes nevertheless.
    auto group = Catalogue::Group({zoo, lion}, true);
    RunFrame(0.1);
    EXPECT_EQ(group.Status(), LoadStatus::Failed);
    EXPECT_TRUE(DescribeError(group.Error()).starts_with("KeyNotFoundError: No location for key Art/Lion"));
    EXPECT_FALSE(zoo.IsValid());
    EXPECT_FALSE(lion.IsValid());
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), (Events{"Zoo comes", "Zoo goes"}));
    // The failed group is still held itself and has to be released like any other load.
    group.Release();
}

TEST_F(CatalogueTest, GroupGivesItsLoadsInOrder)
{
    auto holiday = Catalogue::Load<Album>("Art/Holiday");
    // The label covers Holiday too, but as an Album it is left out, so the list holds just Zoo and
    // ant.
    auto art = Catalogue::LoadAll<Picture>("Art", [](Picture& picture) { events.push_back("got " + picture.Name()); });
    auto group = Catalogue::Group({holiday, art});
    EXPECT_EQ(TakeEvents(), Events());
    auto loads = group.WaitForCompletion();
    ASSERT_EQ(loads.size(), 2u);
    EXPECT_EQ(loads[0].As<Album>().Result()->Name(), "Holiday");
    EXPECT_EQ(Names(loads[1].As<std::vector<Object*>>().Result()), "Zoo ant ");
    EXPECT_EQ(loads[1].Result(), nullptr) << "a list is no object";
    EXPECT_EQ(group.PercentComplete(), 1);

    // The group holds its loads, so this one outlives the caller's Release and ends with the
    // group.
    holiday.Release();
    EXPECT_TRUE(holiday.IsValid());
    group.Release();
    EXPECT_FALSE(holiday.IsValid());
}

TEST_F(CatalogueTest, TryingAgainForEverLeavesTheFrameItsEnd)
{
    static int tries;
    tries = 0;
    struct Again
    {
        // Asks for the same missing key again from within the listener of its failure. If the new
        // failure were told in the same frame, RunFrame would never return.
        static void Try(PendingLoad<Picture> failed)
        {
            failed.Release();
            ++tries;
            Catalogue::Load<Picture>("Art/Lion").OnCompleted(&Try);
        }
    };
    Again::Try(Catalogue::Load<Picture>("Art/Lion"));
    RunFrame(0.1);
    RunFrame(0.1);
    // One call by hand and one in each of the two frames.
    EXPECT_EQ(tries, 3);
}

// The checks of memory find what such a load would leave behind.
TEST_F(CatalogueTest, MayStopWhileSomethingLoads)
{
    auto zoo = Catalogue::Load<Picture>("Art/Zoo");
    // The destructor of the fixture stops the Catalogue again, so Stop must bear being called
    // twice.
    Catalogue::Stop();
    EXPECT_FALSE(zoo.IsValid());
    EXPECT_TRUE(zoo.IsDone());
}

TEST_F(CatalogueTest, FindsLabelsPartsAndResources)
{
    auto locations = Catalogue::Locations("Art").Result();
    std::string ids;
    for (auto* location : locations)
        ids += location->InternalId + " ";
    // Capitals sort before small letters, so ant comes after Zoo. Nested objects have no location
    // of their own: LoadObjects gives them after the main object of their file.
    EXPECT_EQ(ids, "Assets/Art/Holiday.asset Assets/Art/Zoo.asset Assets/Art/ant.asset ");
    EXPECT_EQ(Names(Catalogue::LoadObjects(*locations[0]).WaitForCompletion()), "Holiday sea bay ");

    for (auto* key : {"Art/Holiday:sea", "Art/Holiday[sea]"})
        EXPECT_EQ(Catalogue::Load<Picture>(key).WaitForCompletion()->Name(), "sea") << key;
    EXPECT_EQ(Catalogue::Load<Picture>("Art/Holiday:bay").WaitForCompletion(), nullptr) << "no picture";

    // The key leaves out the folder Resources. A wrong class and an unknown name both give null.
    EXPECT_EQ(Catalogue::LoadResource<Album>("Tag")->Name(), "Tag");
    EXPECT_EQ(Catalogue::LoadResource<Picture>("Tag"), nullptr);
    EXPECT_EQ(Catalogue::LoadResource<Album>("Flag"), nullptr);

    auto nothing = Catalogue::Download("Art");
    EXPECT_TRUE(nothing.IsDone());
    EXPECT_EQ(nothing.GetDownloadStatus(), (DownloadStatus{.IsDone = true}));
}

TEST_F(CatalogueTest, TicketHoldsOneLoadAndItsCopiesNone)
{
    AssetTicketOf<Picture> ticket("Art/Zoo");
    EXPECT_FALSE(ticket.HasLoad());
    auto load = ticket.Load();
    // Asking again gives the load the ticket already has, without another hold, so a single
    // Release ends it.
    EXPECT_EQ(ticket.Load(), load);
    load.WaitForCompletion();
    EXPECT_EQ(ticket.Asset()->Name(), "Zoo");

    auto copy = ticket;
    EXPECT_EQ(copy, ticket);
    // The copy names the same asset and equals the ticket, but has to load for itself.
    EXPECT_FALSE(copy.HasLoad());
    ticket.Release();
    // Unlike with a handle, a second Release of a ticket does nothing.
    ticket.Release();
    EXPECT_FALSE(load.IsValid());
}

// Ids of assets are their positions, so both roles must see the same ones.
TEST_F(CatalogueTest, AllRolesLoadTheSameInTheSameOrder)
{
    auto names = [this](bool isHeadless) {
        SetHeadless(isHeadless);
        // Lists the folder anew on each call, which is how the file added below is found. This
        // store ends with the lambda, so the Catalogue is stopped before it returns.
        AssetStore store(_folder, ListContent(_folder, {}));
        Catalogue::Start(store);
        std::vector<PendingLoad<>> loads;
        for (auto* location : Catalogue::Locations("Art").Result())
            loads.push_back(Catalogue::LoadObjects(*location));
        auto all = Catalogue::Group(std::move(loads));
        while (!all.IsDone())
            RunFrame(0.1);
        std::string result;
        for (auto& load : all.Result())
            result += Names(load.As<std::vector<Object*>>().Result());
        Catalogue::Stop();
        // The role is shared by the whole process and would otherwise stay headless for the tests
        // that follow.
        SetHeadless(false);
        return result;
    };
    EXPECT_EQ(names(false), "Holiday sea bay Zoo ant ");
    EXPECT_EQ(names(true), names(false));
    EXPECT_TRUE(TakeEvents().size() > 0);

    _folder.Files["Art/Lion.asset"] = R"({ "$type": "Picture" })";
    // The new file takes its place by name, between Holiday and Zoo, and not at the end.
    EXPECT_EQ(names(false), "Holiday sea bay Lion Zoo ant ");
    TakeEvents();
    EXPECT_EQ(names(true), "Holiday sea bay Lion Zoo ant ");
    EXPECT_EQ(TakeEvents(), Events()) << "no payloads without graphics";
}

TEST_F(CatalogueTest, StartsThreeRequestsAtATime)
{
    struct Request : IQueuedRequest
    {
        // Runs until the test sets IsEnded, so the places in the queue become free just when the
        // test wants it.
        explicit Request(int number) : Number(number) {}
        void Start() override { events.push_back("start " + std::to_string(Number)); }
        bool IsDone() const override { return IsEnded; }

        int Number;
        bool IsEnded = false;
    };
    std::vector<std::shared_ptr<Request>> requests;
    std::vector<std::shared_ptr<WaitingRequest>> waiting;
    for (int i = 0; i < 5; ++i)
    {
        requests.push_back(std::make_shared<Request>(i));
        waiting.push_back(ResourceManager::Queue(requests.back()));
    }
    // The first three start inside Queue, without a frame.
    EXPECT_EQ(TakeEvents(), (Events{"start 0", "start 1", "start 2"}));
    EXPECT_FALSE(waiting[3]->IsStarted);
    waiting[3]->Started.Add([](IQueuedRequest&) { events.push_back("told"); });
    // Ending one of the three frees one place. The next frame gives it to number 3, the first in
    // line, and number 4 goes on waiting.
    requests[1]->IsEnded = true;
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), (Events{"start 3", "told"}));
}

}
