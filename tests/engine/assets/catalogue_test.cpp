#include "engine/assets/asset_store.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/payload.h"
#include "engine/assets/register_types.h"
#include "engine/assets/resource_manager.h"
#include "engine/base/error.h"
#include "engine/loop/frame_loop.h"
#include "tests/engine/recorded_log.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

namespace
{

std::vector<std::string> events;

using Events = std::vector<std::string>;
Events TakeEvents() { return std::exchange(events, {}); }

class Picture : public Asset, public IPayload
{
public:
    Asset* Frame = nullptr;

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
        static const bool isRegistered = [] {
            RegisterAssetTypes(Types());
            Types().Add<Picture>();
            Types().Add<Album>();
            Types().Seal();
            return true;
        }();
        (void)isRegistered;
        ResetLoop();
        SetStepWork(StepKind::AssetOperations, &Catalogue::Advance);
        _store.emplace(_folder, ListContent(_folder, [](auto& fault) { ADD_FAILURE() << fault.Text(); }));
        Catalogue::Start(*_store);
        events.clear();
    }

    ~CatalogueTest() override
    {
        Catalogue::Stop();
        ResetLoop();
    }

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
    for (auto load : {PendingLoad<>(zoo), PendingLoad<>(missing), PendingLoad<>(wrong)})
        load.OnCompleted([](PendingLoad<> done) {
            events.push_back(done.HasSucceeded() ? done.Result()->Name() : DescribeError(done.Error()));
        });
    EXPECT_EQ(TakeEvents(), Events());
    EXPECT_FALSE(zoo.IsDone());

    RunFrame(0.1);
    auto told = TakeEvents();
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
    EXPECT_EQ(first, second);
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), (Events{"ant comes", "Gold comes"}));

    auto gold = Catalogue::Load<Picture>("Gold");
    first.OnDestroyed([](PendingLoad<Picture> load) { events.push_back(load.Result()->Name() + " released"); });
    first.Release();
    EXPECT_TRUE(second.IsValid());
    second.Release();
    EXPECT_EQ(TakeEvents(), Events{"ant released"});
    EXPECT_FALSE(first.IsValid());
    EXPECT_TRUE(first.IsDone());
    EXPECT_EQ(first.Result(), nullptr);
    EXPECT_THROW(first.Release(), InvalidOperationError);

    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), Events{"ant goes"}) << "the frame is still wanted by itself";
    EXPECT_EQ(gold.WaitForCompletion()->Name(), "Gold");

    // back again
    EXPECT_EQ(Catalogue::Load<Picture>("Art/ant").WaitForCompletion()->Frame, gold.Result());
    EXPECT_EQ(TakeEvents(), Events{"ant at once"});
}

TEST_F(CatalogueTest, ChainHoldsItsSource)
{
    auto source = Catalogue::Load<Picture>("Art/Zoo");
    auto chain = Catalogue::Chain(source, [](PendingLoad<Picture> zoo) {
        events.push_back("after " + zoo.Result()->Name());
        return Catalogue::Load<Album>("Art/Holiday");
    });
    source.Release();
    EXPECT_TRUE(source.IsValid());
    RunFrame(0.1);
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), (Events{"Zoo comes", "after Zoo", "sea comes", "ant comes", "Gold comes"}));
    EXPECT_EQ(chain.Result()->Name(), "Holiday");

    chain.Release();
    EXPECT_FALSE(source.IsValid());
    RunFrame(0.1);
    EXPECT_EQ(TakeEvents(), (Events{"sea goes", "Zoo goes", "ant goes", "Gold goes"}));
}

}
