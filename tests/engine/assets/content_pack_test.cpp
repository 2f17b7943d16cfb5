#include "engine/assets/asset_store.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_pack.h"
#include "engine/assets/payload.h"
#include "engine/assets/register_types.h"
#include "engine/assets/resource_manager.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"
#include "tests/support/build_with_packs.h"
#include "tests/support/own_folders.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

namespace
{

class Card : public Asset, public IPayload
{
public:
    Card* Next = nullptr;
    bool HasPicture = false;

    bool BringPayload(bool) override { return HasPicture = true; }
    void FreePayload() override { HasPicture = false; }

    static void Describe(TypeBuilder<Card>& type) { type.Define<Asset>({FIELD(Next)}); }
};

struct LoadedPack : IContentPackResource
{
    std::shared_ptr<ContentPack> GetContentPack() override { return Pack; }
    std::shared_ptr<ContentPack> Pack;
};

// Brings packs from files.
class PackProvider : public IAssetProvider
{
public:
    static inline int Count = 0;

    void Provide(const ProvideHandle& handle) override
    {
        auto& options = *handle.Location().Options;
        auto load = ContentPack::LoadFromFile(ResourceManager::TransformedId(handle.Location()), options.Crc);
        load.OnCompleted([handle](const PendingLoad<std::shared_ptr<ContentPack>>& loaded) {
            auto resource = std::make_shared<LoadedPack>();
            resource->Pack = loaded.Result();
            loaded.Release();
            const bool isThere = resource->Pack != nullptr;
            Count += isThere;
            handle.Complete(std::shared_ptr<IContentPackResource>(resource), isThere,
                            isThere ? nullptr : std::make_exception_ptr(Error("a bad pack")));
        });
        handle.SetWaitForCompletion([load] {
            if (load.IsValid())
                load.WaitForCompletion();
            return true;
        });
        handle.SetDownloadStatus([size = options.Size] { return DownloadStatus{size, size, true}; });
    }

    void Release(const AssetLocation&, const std::any& result) override
    {
        std::any_cast<std::shared_ptr<IContentPackResource>>(result)->GetContentPack()->Unload();
        --Count;
    }
};

// Takes assets out of them.
class CardProvider : public IAssetProvider
{
public:
    void Provide(const ProvideHandle& handle) override
    {
        auto own = std::any_cast<std::shared_ptr<IContentPackResource>>(handle.Dependencies().at(0));
        auto asset = own->GetContentPack()->Load(handle.Location().InternalId, *handle.Wanted().Class);
        asset.OnCompleted([handle](const PendingLoad<>& load) {
            handle.Complete(load.Operation()->Result(), load.HasSucceeded(), load.Error());
        });
        handle.SetWaitForCompletion([asset] {
            asset.WaitForCompletion();
            return true;
        });
    }
};

}

TEST(ContentPack, BringsFilesOnDemand)
{
    RegisterAssetTypes(Types());
    Types().Add<Card>();
    Types().Seal();
    ResetLoop();
    SetStepWork(StepKind::AssetOperations, &Catalogue::Advance);

    MemoryFolder source({
        {"catalogue.json", R"([ { "folder": "Red", "bundle": "red", "labels": ["Cards"] },
                               { "folder": "Black", "bundle": "black" } ])"},
        {"packs.json",
         R"([ { "Id": "cards/", "Provider": "Packs", "AssetProvider": "Cards", "Options": { "Name": "red" } },
                           { "Id": "cards/", "Provider": "Packs", "AssetProvider": "Cards", "Options": { "Name": "black" } } ])"},
        {"Red/Heart.asset", R"({ "$type": "Card", "Next": "Black/Spade" })"},
        {"Black/Spade.asset", R"({ "$type": "Card" })"},
        {"Joker.asset", R"({ "$type": "Card" })"},
    });
    auto built = std::make_unique<MemoryFolder>();
    EXPECT_EQ(BuildWithPacks(source, *built), std::vector<std::string>());
    EXPECT_FALSE(built->Files.contains("Red/Heart.asset"));

    // each pack is a file of its own, wherever it comes from
    const OwnFolders folders;
    const auto folder = folders.Root / "cards";
    Files::CreateFolder(folder);
    for (auto& [path, bytes] : built->Files)
        if (path.ends_with(".pack"))
            Files::WriteWhole(folder / std::filesystem::path(path).filename(), bytes);

    auto packs = ReadPackDescriptions(*built, [](auto& fault) { ADD_FAILURE() << fault.Text(); });
    auto list = ContentList::FromText(built->Files["catalogue.json"]);
    PackedFolder content(std::move(built));
    AssetStore store(content, list);
    Catalogue::Start(store, packs);
    ResourceManager::AddProvider("Packs", std::make_shared<PackProvider>());
    ResourceManager::AddProvider("Cards", std::make_shared<CardProvider>());
    ResourceManager::SetIdTransform(
        [folder](const AssetLocation& location) { return (folder.parent_path() / location.InternalId).string(); });

    auto download = Catalogue::Download("Cards");
    while (!download.IsDone())
        RunFrame(0.1);
    EXPECT_TRUE(download.HasSucceeded());
    EXPECT_EQ(PackProvider::Count, 2) << "with the pack that it refers to";
    EXPECT_EQ(download.GetDownloadStatus().TotalBytes, packs[0].Options.Size + packs[1].Options.Size);

    auto heart = Catalogue::Load<Card>("Red/Heart");
    auto* card = heart.WaitForCompletion();
    ASSERT_TRUE(card);
    EXPECT_EQ(card->Next->Name(), "Spade");
    EXPECT_TRUE(card->HasPicture);

    download.Release();
    EXPECT_EQ(PackProvider::Count, 2) << "the card needs them";
    heart.Release();
    EXPECT_EQ(PackProvider::Count, 0);
    RunFrame(0.1);
    EXPECT_FALSE(card->HasPicture);

    // a damaged one
    for (auto& file : Files::List(folder))
    {
        auto bytes = Files::ReadText(file);
        bytes[bytes.size() / 2] ^= 1;
        Files::WriteWhole(file, bytes);
        EXPECT_FALSE(PackFile::Open(file));
    }
    auto again = Catalogue::Load<Card>("Red/Heart");
    EXPECT_EQ(again.WaitForCompletion(), nullptr);
    EXPECT_NE(DescribeError(again.Error()).find("a bad pack"), std::string::npos);
    Catalogue::Stop();
    ResetLoop();

    // what lies open would not find it
    source.Files["Joker.asset"] = R"({ "$type": "Card", "Next": "Black/Spade" })";
    MemoryFolder rebuilt;
    EXPECT_EQ(BuildWithPacks(source, rebuilt),
              std::vector<std::string>{
                  "Joker.asset: expected references to files outside of packs only, found Black/Spade in black"});

    // nor would a pack that must do without that one
    source.Files["Joker.asset"] = R"({ "$type": "Card" })";
    source.Files["packs.json"] =
        R"([ { "Dependencies": ["green"], "Options": { "Name": "red" } }, { "Options": { "Name": "black" } } ])";
    const auto faults = BuildWithPacks(source, rebuilt);
    ASSERT_EQ(faults.size(), 1);
    EXPECT_TRUE(faults[0].starts_with("Red/Heart.asset") && faults[0].ends_with("Black/Spade in black")) << faults[0];
}

TEST(ContentPack, HoldsWhatIsBakedAndChangesOnlyWithItsOwnFiles)
{
    RegisterAssetTypes(Types());
    Types().Add<Card>();
    Types().Seal();
    MemoryFolder source({
        {"catalogue.json", R"([ { "folder": "Red", "bundle": "red" }, { "folder": "Red/Ace", "bundle": "black" } ])"},
        {"packs.json", R"([ { "Options": { "Name": "red" } }, { "Options": { "Name": "black" } } ])"},
        {"Red/Ace.asset", R"({ "$type": "Card" })"},
        {"Red/Aces.asset", R"({ "$type": "Card" })"},
    });
    MemoryFolder built;
    const OwnFolders folders;
    auto build = [&](const std::string& picture) {
        PackWriter(source, built, PackForm::Open).Write("Red/Ace.Front.payload", picture);
        EXPECT_EQ(BuildWithPacks(source, built), std::vector<std::string>());
        return ReadPackDescriptions(built, [](auto&) {});
    };
    const auto before = build("plain"), after = build("gilded");
    EXPECT_EQ(before[0].Id, after[0].Id);
    EXPECT_FALSE(built.Files.contains("Packs/" + before[1].Id));

    Files::WriteWhole(folders.Root / "black", built.Files.at("Packs/" + after[1].Id));
    const auto black = PackFile::Open(folders.Root / "black", after[1].Options.Crc);
    ASSERT_TRUE(black);
    EXPECT_EQ(black->List(), (std::vector<std::string>{"Red/Ace.Front.payload", "Red/Ace.asset"}));
    EXPECT_EQ(black->Read("Red/Ace.Front.payload"), "gilded");
}

}
