#include "config/ab/ab.h"
#include "config/register_types.h"
#include "config/resources/resource_provider.h"
#include "core/basis/process_services.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/content_folder.h"
#include "engine/assets/register_types.h"
#include "tests/engine/recorded_log.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;
using Lib::Engine::Resources::ResourceProvider;

namespace Mechanic
{

namespace
{

class Blessing;

// holds a config that is only declared here
class Temple : public Asset
{
public:
    AB<Blessing> Main;
    std::vector<AB<Blessing>> Others;

    static void Describe(TypeBuilder<Temple>& type) { type.Define<Asset, IABConfig>({FIELD(Main), FIELD(Others)}); }
};

class Blessing : public Asset
{
public:
    int Strength = 0;

    static void Describe(TypeBuilder<Blessing>& type) { type.Define<Asset, IABConfig>({FIELD(Strength)}); }
};

class ABTest : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        auto& types = Types();
        RegisterAssetTypes(types);
        RegisterConfigTypes(types);
        types.Add<Temple>();
        types.Add<Blessing>();
        types.Seal();
    }

    ~ABTest() override
    {
        ABConfigContext::StaticInit();
        ResourceProvider::SetInstance(nullptr);
    }

    // Preloads the files, given by their paths in the preload folder.
    void Preload(std::map<std::string, std::string> files)
    {
        for (auto& [path, text] : files)
            _folder.Files["Preloaded/" + path + ".asset"] = text;
        _store.emplace(_folder, ListContent(_folder, {}));
        ResourceProvider::LoadedFiles loaded;
        for (auto& file : _store->Files().Files())
        {
            _store->Load(file.Address);
            auto& objects = loaded.emplace_back(file.Id, std::vector<Object*>()).second;
            _store->Find(file.Address)->VisitObjects([&](Object& object) { objects.push_back(&object); });
        }
        ResourceProvider::SetInstance(std::make_unique<ResourceProvider>());
        ResourceProvider::Instance().SetResourcesFromLoader(loaded);
    }

    Temple& TheTemple() { return *_store->Load<Temple>("Preloaded/Temple"); }

private:
    MemoryFolder _folder;
    std::optional<AssetStore> _store;
};

std::string BlessingOf(int strength) { return Format(R"({{"$type": "Blessing", "Strength": {0}}})", strength); }

}

TEST_F(ABTest, ReadsAsTheVariantOfTheOneActiveFlag)
{
    Preload({{"Temple", R"({"$type": "Temple", "Main": "Preloaded/Light", "Others": ["Preloaded/Light", null]})"},
             {"Light", BlessingOf(1)},
             {"Light#A", BlessingOf(2)},
             {"Light#B", BlessingOf(3)}});
    struct
    {
        std::vector<std::string> Flags;
        int Strength;
        std::vector<std::string> Log;
    } cases[] = {
        {{}, 1, {}},
        {{"C", "A", "D"}, 2, {}},
        {{"B"}, 3, {}},
        {{"A", "B"},
         1,
         {"Error: [Two config variants of Light activated at the same time in flags B and A. Using default "
          "instead...]"}},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        ABConfigContext::SetClientFlags(c.Flags);
        EXPECT_EQ(TheTemple().Main->Strength, c.Strength);
        EXPECT_EQ(TheTemple().Main->Strength, c.Strength); // the second read looks nothing up
        EXPECT_EQ(log.Lines(), c.Log);
    }
    EXPECT_EQ(TheTemple().Others[0].DefaultConfig()->Strength, 1);
    EXPECT_EQ(TheTemple().Others[1].Config(), nullptr);
    EXPECT_THROW(*TheTemple().Others[1], NullReferenceError);
}

}
