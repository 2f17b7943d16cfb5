// Loading authored data: the preload of 3,000 assets may take 2 s of the start, so 1,000 get 0.6 s.

#include "bar.h"
#include "engine/describe/type_builder.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/load_hooks.h"
#include "engine/assets/register_types.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"

#include <benchmark/benchmark.h>

using namespace Lib::Engine;

namespace
{

constexpr int fileCount = 1000;

struct Level
{
    int Price = 0;
    float Power = 1;
    std::string Title;
    static void Describe(TypeBuilder<Level>& type) { type.Define({FIELD(Price), FIELD(Power), FIELD(Title)}); }
};

class Weapon : public Asset
{
public:
    std::string Title, Hint, Icon;
    int Price = 0, Order = 0, Grade = 0, Limit = 0;
    float Range = 1, Damage = 1, Delay = 1, Spread = 1;
    bool IsHidden = false;
    Vector3 Offset{};
    std::vector<float> Curve;
    std::vector<Level> Levels;
    std::vector<std::unique_ptr<Level>> Extras;
    std::vector<Weapon*> Relatives;
    Weapon* Next = nullptr;
    Map<std::string, int> Costs;
    std::optional<int> Season;

    static void Describe(TypeBuilder<Weapon>& type)
    {
        type.Define<Asset>({
            FIELD(Title),  FIELD(Hint),   FIELD(Icon),      FIELD(Price),  FIELD(Order),  FIELD(Grade),    FIELD(Limit),
            FIELD(Range),  FIELD(Damage), FIELD(Delay),     FIELD(Spread), FIELD(Offset), FIELD(IsHidden), FIELD(Curve),
            FIELD(Levels), FIELD(Extras), FIELD(Relatives), FIELD(Next),   FIELD(Costs),  FIELD(Season),
        });
    }
};

std::string Address(int i) { return Format("Preloaded/Weapons/Weapon{0}", i % fileCount); }

std::unique_ptr<Weapon> MakeWeapon(int i)
{
    auto weapon = std::make_unique<Weapon>();
    weapon->Title = Format("weapon.title.{0}", i);
    weapon->Hint = Format("weapon.hint.{0}", i);
    weapon->Icon = Format("Icons/Weapons/icon_{0}.png", i);
    weapon->Price = weapon->Order = weapon->Grade = weapon->Limit = i + 1;
    weapon->Range = weapon->Damage = weapon->Delay = 0.1f * static_cast<float>(i + 3);
    weapon->Offset = {1, 2.5f, 3};
    weapon->Season = 4;
    for (int k = 0; k < 12; ++k)
    {
        weapon->Curve.push_back(static_cast<float>(k) * 0.125f);
        weapon->Levels.push_back({k * 10, static_cast<float>(k) + 0.5f, Format("level.title.{0}", k)});
        weapon->Costs.Set(Format("currency{0}", k), k * i);
    }
    for (int k = 0; k < 3; ++k)
        weapon->Extras.push_back(std::make_unique<Level>(Level{k, 1, "extra"}));
    return weapon;
}

MemoryFolder MakeFolder()
{
    MemoryFolder folder;
    AssetStore store(folder, {});
    std::vector<Weapon*> weapons;
    for (int i = 0; i < fileCount; ++i)
        weapons.push_back(static_cast<Weapon*>(&store.Add(Address(i), MakeWeapon(i))));
    for (int i = 0; i < fileCount; ++i)
    {
        for (int k = 1; k < 5; ++k)
            weapons[static_cast<std::size_t>(i)]->Relatives.push_back(
                weapons[static_cast<std::size_t>((i + k) % fileCount)]);
        weapons[static_cast<std::size_t>(i)]->Next = weapons[static_cast<std::size_t>((i + 7) % fileCount)];
        store.Save(Address(i));
    }
    return folder;
}

std::unique_ptr<AssetStore> LoadAll(MemoryFolder& folder)
{
    auto store = std::make_unique<AssetStore>(folder, ListContent(folder, {}));
    store->Load(Address(0)); // all others are reached from it
    return store;
}

// As the preload does: the objects of each location, and one group of all.
std::unique_ptr<AssetStore> LoadByCatalogue(MemoryFolder& folder)
{
    auto store = std::make_unique<AssetStore>(folder, ListContent(folder, {}));
    Catalogue::Start(*store);
    std::vector<PendingLoad<>> loads;
    for (int i = 0; i < fileCount; ++i)
        loads.push_back(Catalogue::LoadObjects(*Catalogue::Locations(Address(i)).Result().front()));
    auto all = Catalogue::Group(std::move(loads));
    if (all.WaitForCompletion().empty())
        throw Error("nothing was loaded");
    Catalogue::Stop();
    return store;
}

double MilliSecondsOf(auto work)
{
    double best = 1e9;
    for (int round = 0; round < 5; ++round)
    {
        const auto start = std::chrono::steady_clock::now();
        auto result = work();
        best =
            std::min(best, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        benchmark::DoNotOptimize(result);
    }
    return best;
}

}

int main()
{
    RegisterAssetTypes(Types());
    Types().Add<Level>();
    Types().Add<Weapon>();
    Types().Seal();

    auto folder = MakeFolder();
    std::size_t bytes = 0;
    for (auto& [path, text] : folder.Files)
        bytes += text.size();
    std::printf("%zu files of %zu bytes\n", folder.Files.size(), bytes / folder.Files.size());

    PrintBar("load 1,000 assets", MilliSecondsOf([&] { return LoadAll(folder); }), 600, "ms");
    PrintBar("load them one by one through the catalogue", MilliSecondsOf([&] { return LoadByCatalogue(folder); }), 600,
             "ms");
    auto store = LoadAll(folder);
    auto* weapon = store->Load<Weapon>(Address(1));
    PrintBar("copy 1,000 assets", MilliSecondsOf([&] {
                 std::vector<std::unique_ptr<Weapon>> copies;
                 for (int i = 0; i < fileCount; ++i)
                     copies.push_back(CopyOf(*weapon));
                 return copies;
             }),
             60, "ms");
}
