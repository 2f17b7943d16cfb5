#include "engine_support/downloads/pack_providers.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/catalogue.h"
#include "engine/base/error_message.h"
#include "engine/base/settings_store.h"
#include "engine/device/system_downloads.h"
#include "engine/ui/text/text_registry.h"
#include "engine_support/downloads/native_download_content_pack_provider.h"
#include "engine_support/prefs/player_preference.h"
#include "tests/engine_support/downloads/delivery_test.h"
#include "tests/support/build_with_packs.h"

#include <fmt/format.h>

namespace Lib::Engine::Assets::ResourceProviders
{

namespace
{

using Texts = std::vector<std::string>;

// Takes one step of a script for each download that it is asked for.
struct FakeSystemDownloads : ISystemDownloads
{
    std::int64_t StartDownload(const std::string&, const std::string& destination, const std::string&) override
    {
        Step = Script.at(Started++);
        Uri = destination;
        return Step == "refuse" ? NoDownload : 7;
    }

    SystemDownloadState GetDownloadState(std::int64_t) override
    {
        using enum SystemDownloadStatus;
        if (Step == "pause" && ++Looks < 200)
            return {true, Paused, 2};
        return {Step != "cancel", Step == "stall" ? Running : Step == "fail" ? Failed : Successful};
    }

    std::string GetDownloadedUri(std::int64_t) override
    {
        Files::WriteWhole(Uri.substr(7), Step == "damage" ? Bytes.substr(0, 20) : Bytes);
        return Uri;
    }

    bool CancelDownload(std::int64_t) override { return true; }

    Texts Script;
    std::string Bytes, Step, Uri;
    int Started = 0, Looks = 0;
};

class PackDelivery : public DeliveryTest
{
protected:
    PackDelivery()
    {
        SettingsStore::SetInstance(nullptr);
        MemoryFolder source({
            {"catalogue.json", R"([ { "folder": "Inks", "bundle": "inks", "labels": ["Inks"] } ])"},
            {"packs.json", R"([ { "Id": "", "Provider": "-", "AssetProvider": "-", "Options": { "Name": "inks" } } ])"},
            {"Inks/Gold.asset", R"({ "$type": "TextGradient" })"},
        });
        EXPECT_EQ(BuildWithPacks(source, *_built), Texts());
        _pack = ReadPackDescriptions(*_built, [](auto&) {}).at(0);
        _bytes = _built->Files.at("Packs/" + _pack.Id);
        _pack.Id = Url("inks");
        _pack.AssetProvider = "UniversalBundledAssetProvider";
        _pack.Options.RetryCount = 1;
        _pack.Options.RedirectLimit = 2;
        _pack.Options.ClearsOtherCachedVersions = true;
        _serve = [this](WebExchange exchange) { Answer(std::move(exchange)); };
    }

    ~PackDelivery() override
    {
        Catalogue::Stop();
        ISystemDownloads::Current() = nullptr;
        SettingsStore::SetInstance(nullptr);
    }

    // as a new start of the game
    void Start(const std::string& provider, Texts script = {})
    {
        Catalogue::Stop();
        _store.emplace(_content, ContentList::FromText(_built->Files["catalogue.json"]));
        _pack.Provider = provider;
        Catalogue::Start(*_store, {_pack});
        SetStepWork(StepKind::AssetOperations, &Catalogue::Advance);
        AddPackProviders();
        _script = std::move(script);
        _ranges.clear();
    }

    void Answer(WebExchange exchange)
    {
        const auto step = _ranges.size() < _script.size() ? _script[_ranges.size()] : "unasked";
        _ranges.emplace_back(FindHeader(exchange.Request.Headers, "Range").value_or(""));
        auto part = [&](int from) {
            return HttpResponse{
                206, {{"Content-Range", fmt::format("bytes {}-{}/*", from, _bytes.size() - 1)}}, _bytes.substr(from)};
        };

        // Waits for a retry pass quickly, but a slow disk must not look like a stall.
        _frame = step == "whole" || step == "rest" || step == "foreign" ? 0.001 : 0.05;

        if (step == "stall")
            return _stalled.push_back(std::move(exchange));
        exchange.Answer(step == "whole"     ? HttpResponse{.Body = _bytes}
                        : step == "rest"    ? part(10)
                        : step == "shifted" ? part(5)
                        : step == "416"     ? HttpResponse{416, {}, "no such range"}
                        : step == "endless" ? HttpResponse{.Body = _bytes + _bytes}
                        : step == "foreign" ? HttpResponse{.Body = WritePack({{"a", "b"}}, PackForm::Open)}
                        : step == "moved"   ? HttpResponse{302, {{"Location", "/inks"}}}
                                            : HttpResponse{500, {}, "Sorry"});
    }

    // asked for in two ways at once
    bool Loads()
    {
        const auto download = Catalogue::Download("Inks");
        const auto gold = Catalogue::Load<TextGradient>("Inks/Gold");
        EXPECT_TRUE(RunUntil([&] { return gold.IsDone() && download.IsDone(); }));
        return gold.Result() != nullptr;
    }

    Files::Path Stored(const std::string& ending) const
    {
        return CurrentFolders().PersistentData / ("inks_-_" + _pack.Options.Hash + ".bundle" + ending);
    }

    // their endings; they are deleted
    Texts TakeStoredFiles() const
    {
        Texts endings;
        for (auto& file : Files::List(CurrentFolders().PersistentData))
            if (file.filename().string().starts_with("inks_-_"))
            {
                endings.push_back(file.extension());
                Files::Delete(file);
            }
        return endings;
    }

    std::shared_ptr<MemoryFolder> _built = std::make_shared<MemoryFolder>();
    PackedFolder _content{_built};
    std::optional<AssetStore> _store;
    PackDescription _pack;
    std::string _bytes;
    Texts _script, _ranges;
    std::vector<WebExchange> _stalled;
};

}

TEST_F(PackDelivery, GoesOnWhereItWasAndTakesOnlyItsOwnPack)
{
    const auto start = _bytes.substr(0, 10);
    const auto beyond = fmt::format("bytes={}-", _bytes.size());
    const Texts loaded = {".optimized"};
    const struct
    {
        std::string SideFile;
        Texts Script, Ranges, Files;
    } cases[] = {
        {"", {"whole"}, {""}, loaded},
        {"", {"error", "whole"}, {"", ""}, loaded},
        {"", {"error", "error"}, {"", ""}, {}},
        {"", {"endless", "endless"}, {"", ""}, {}},
        {"", {"foreign", "foreign"}, {"", ""}, {}},
        {"", {"moved", "moved", "whole"}, {"", "", ""}, loaded},
        {"", Texts(6, "moved"), Texts(6, ""), {}},
        {start, {"rest"}, {"bytes=10-"}, loaded},
        {start, {"whole"}, {"bytes=10-"}, loaded},
        {start, {"shifted", "rest"}, {"bytes=10-", "bytes=10-"}, loaded},
        {start, {"error", "error"}, {"bytes=10-", "bytes=10-"}, {".tmp"}},
        {start, {"416", "whole"}, {"bytes=10-", ""}, loaded},
        {"0123456789", {"rest", "whole"}, {"bytes=10-", ""}, loaded},
        {_bytes, {"416"}, {beyond}, loaded},
    };
    for (auto provider : {"NativeDownloadContentPackProvider", "QuillHTTPContentPackProvider"})
        for (auto& c : cases)
        {
            SCOPED_TRACE(provider + testing::PrintToString(c.Script));
            if (!c.SideFile.empty())
                Files::WriteWhole(Stored(".tmp"), c.SideFile);
            Start(provider, c.Script);
            EXPECT_EQ(Loads(), c.Files == loaded);
            EXPECT_EQ(_ranges, c.Ranges);
            EXPECT_EQ(TakeStoredFiles(), c.Files);
        }
}

TEST_F(PackDelivery, UsesWhatIsStoredUnlessItIsDamaged)
{
    for (auto provider : {"FixedContentPackProvider", "QuillHTTPContentPackProvider"})
    {
        Files::WriteWhole(CurrentFolders().PersistentData / "inks_-_older.bundle", "old");
        Files::WriteWhole(Stored(".optimized.1-1.part"), "half");
        Files::WriteWhole(Stored(""), _bytes);
        for (int start = 0; start < 2; ++start)
        {
            Start(provider);
            EXPECT_EQ(Catalogue::Download("Inks").GetDownloadStatus().TotalBytes, 0);
            EXPECT_TRUE(Loads());
            EXPECT_EQ(_ranges, Texts());
        }

        Files::WriteWhole(Stored(".optimized"), Files::ReadText(Stored(".optimized")) + "!");
        Start(provider, {"whole"});
        EXPECT_TRUE(Loads());
        EXPECT_EQ(_ranges.size(), 1);
        EXPECT_EQ(TakeStoredFiles(), Texts{".optimized"});
    }
}

TEST_F(PackDelivery, ANewLoadLeavesAloneWhatTheLastOneStillUnpacks)
{
    ContentPackOptions options;
    options.Name = "large", options.Hash = "1";
    std::optional<BundleCache> cache(options);
    Files::WriteWhole(cache->DownloadPath(), WritePack({{"a", std::string(1 << 24, 'a')}}, PackForm::Compressed));
    EXPECT_FALSE(cache->TryLoadBundle().IsValid());
    EXPECT_TRUE(RunUntil([&] {
        return Files::List(CurrentFolders().PersistentData).size() == 2 || Files::Exists(cache->OptimizedPath());
    }));

    cache.emplace(options);
    EXPECT_TRUE(RunUntil([&] { return cache->TryLoadBundle().IsValid(); }));
}

TEST_F(PackDelivery, FetchesAPackWithoutAVersionAnew)
{
    _pack.Options.Hash.clear();
    Files::WriteWhole(Stored(""), _bytes);
    Files::WriteWhole(Stored(".tmp"), _bytes.substr(0, 10));
    Start("FixedContentPackProvider", {"whole"});
    EXPECT_TRUE(Loads());
    EXPECT_EQ(_ranges, Texts{""});
}

TEST_F(PackDelivery, TellsItsProgressAndEndsWithItsReleaseOrAStall)
{
    Files::WriteWhole(Stored(".tmp"), _bytes.substr(0, 10));
    Start("FixedContentPackProvider", {"stall", "rest"});
    const auto download = Catalogue::Download("Inks");
    EXPECT_EQ(download.GetDownloadStatus(), (DownloadStatus{_pack.Options.Size, 10, false}));

    // a pack that two loads wait for counts once
    const auto both = Catalogue::Group({download, download});
    EXPECT_EQ(both.GetDownloadStatus(), download.GetDownloadStatus());
    both.Release();

    ASSERT_TRUE(RunUntil([&] { return !_stalled.empty(); }));
    download.Release();
    RunFrame(0.1);
    EXPECT_FALSE(ResourceManager::AdvanceForCaller()) << "something still runs";
    EXPECT_EQ(Files::Length(Stored(".tmp")), 10);
}

TEST_F(PackDelivery, LetsACallerBlockOnEveryWay)
{
    const auto system = std::make_shared<FakeSystemDownloads>();
    system->Script = {"pause"};
    ISystemDownloads::Current() = system;

    _pack.Options.RetryCount = 0;
    for (auto provider :
         {"NativeDownloadContentPackProvider", "FixedContentPackProvider", "QuillHTTPContentPackProvider"})
        for (bool isStored : {false, true})
        {
            SCOPED_TRACE(provider);
            // the server answers only in frames, so it is silent to him
            _pack.Options.Timeout = isStored ? 60 : 1;
            if (isStored)
                Files::WriteWhole(Stored(""), _bytes);
            Start(provider);
            const auto gold = Catalogue::Load<TextGradient>("Inks/Gold");
            EXPECT_EQ(gold.WaitForCompletion() != nullptr, isStored);
            if (!isStored)
                EXPECT_TRUE(MessageOf(gold.Error()).contains("Request timeout")) << MessageOf(gold.Error());
            EXPECT_TRUE(RunUntil([] { return NativeDownloadContentPackResource::NumBackgroundDownloads == 0; }));
            TakeStoredFiles();
        }
}

TEST_F(PackDelivery, NamesTheFileThatCantBeWritten)
{
    Files::CreateFolder(Stored(".tmp"));
    Start("FixedContentPackProvider", {"whole", "whole"});
    const auto gold = Catalogue::Load<TextGradient>("Inks/Gold");
    ASSERT_TRUE(RunUntil([&] { return gold.IsDone(); }));
    EXPECT_TRUE(MessageOf(gold.Error()).contains(Stored(".tmp").string())) << MessageOf(gold.Error());
}

TEST_F(PackDelivery, ReadsNothingWrongFromADamagedPack)
{
    const PackFiles files = {{"a", "first"}, {"b/c", "second"}};
    const auto file = _folders.Root / "damaged.pack";
    auto read = [&](std::uint32_t crc) {
        const auto pack = PackFile::Open(file, crc);
        PackFiles found;
        for (auto& path : pack ? pack->List() : Texts())
            found[path] = pack->Read(path).value();
        return pack ? found : files;
    };
    for (auto form : {PackForm::Open, PackForm::Compressed})
    {
        const auto whole = WritePack(files, form);
        for (std::size_t at = 0; at < whole.size(); ++at)
        {
            auto flipped = whole;
            flipped[at] = static_cast<char>(~flipped[at]);
            for (auto& bytes : {flipped, whole.substr(0, at)})
            {
                OutputFile(file, OpenMode::Truncate).Write(bytes);
                EXPECT_NO_THROW(read(0));
                EXPECT_EQ(read(PackChecksum(files)), files) << "byte " << at;
            }
        }
    }
}

TEST_F(PackDelivery, RefusesANameThatLeavesItsFolder)
{
    MemoryFolder source(std::map<std::string, std::string>{{"packs.json", R"([ { "Options": { "Name": "../x" } } ])"}}),
        built;
    const auto faults = BuildWithPacks(source, built);
    ASSERT_EQ(faults.size(), 1);
    EXPECT_TRUE(faults[0].contains("../x")) << faults[0];
}

TEST_F(PackDelivery, GivesAssetsOfALocalFile)
{
    _pack.Id = _folders.Root / "inks.pack";
    Files::WriteWhole(_pack.Id, _bytes);
    for (auto assetProvider : {"UniversalBundledAssetProvider", "SyncBundledAssetProvider"})
        for (auto mode : {PackLoadMode::RequestedAssets, PackLoadMode::AllAssets})
        {
            _pack.AssetProvider = assetProvider;
            _pack.Options.LoadMode = mode;
            Start("NativeDownloadContentPackProvider");
            EXPECT_TRUE(Loads());

            Start("NativeDownloadContentPackProvider");
            EXPECT_TRUE(Catalogue::Load<TextGradient>("Inks/Gold").WaitForCompletion());
            EXPECT_FALSE(Catalogue::Load<SpriteSheet>("Inks/Gold").WaitForCompletion());
        }

    _pack.Options.UsesWebRequestForFiles = true;
    Start("NativeDownloadContentPackProvider");
    EXPECT_TRUE(Loads());
    EXPECT_EQ(TakeStoredFiles(), Texts{".optimized"});

    _pack.Options.UsesWebRequestForFiles = false;
    ++_pack.Options.Crc;
    Start("NativeDownloadContentPackProvider");
    EXPECT_FALSE(Loads());
}

TEST_F(PackDelivery, FollowsTheSystemsDownloadOfAnEarlierStart)
{
    const auto system = std::make_shared<FakeSystemDownloads>();
    system->Bytes = _bytes;
    system->Uri = "file://" + (_folders.Root / "earlier").string();
    ISystemDownloads::Current() = system;
    const Prefs::PlayerPreference<std::string> id("NativeContentPackDownload_inks_" + _pack.Options.Hash, "");
    id.SetValue("7");

    Start("NativeDownloadContentPackProvider");
    EXPECT_TRUE(Loads());
    EXPECT_EQ(system->Started, 0);
    EXPECT_EQ(id.Value(), "");
}

TEST_F(PackDelivery, FollowsTheSystemsDownloads)
{
    const struct
    {
        Texts Script;
        bool Loads;
        std::size_t Requests = 0;
    } cases[] = {
        {{"succeed"}, true},
        {{"pause"}, true},
        {{"stall", "succeed"}, true},
        {{"cancel", "succeed"}, true},
        {{"damage", "succeed"}, true},
        {{"damage", "damage"}, false},
        {{"fail", "fail"}, false},
        {{"refuse"}, true, 1},
        {{}, true, 1}, // the refusal is remembered
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(testing::PrintToString(c.Script));
        const auto system = std::make_shared<FakeSystemDownloads>();
        system->Script = c.Script;
        system->Bytes = _bytes;
        _frame = 0.5;
        ISystemDownloads::Current() = system;

        Start("NativeDownloadContentPackProvider", {"whole"});
        EXPECT_EQ(Loads(), c.Loads);
        EXPECT_EQ(system->Started, c.Script.size());
        EXPECT_EQ(_ranges.size(), c.Requests);
        EXPECT_EQ(NativeDownloadContentPackResource::NumBackgroundDownloads, 0);
        TakeStoredFiles();
    }
}

}
