#include "engine/assets/baked_asset.h"
#include "engine/assets/content_build.h"
#include "engine/assets/importer.h"
#include "engine/assets/payload_files.h"
#include "engine/assets/register_types.h"
#include "engine/base/process.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

#include <thread>

using namespace Lib::Engine;

namespace
{

using Texts = std::vector<std::string>;

class Song : public BakedAsset
{
public:
    int Lines = 0;
    std::string Words;

    static void Describe(TypeBuilder<Song>& type) { type.Define<BakedAsset>({FIELD(Lines)}); }

private:
    Decoder PayloadDecoder() const override
    {
        return [](std::string bytes) { return std::any(std::move(bytes)); };
    }
    void TakePayload(std::any decoded) override { Words = std::any_cast<std::string>(decoded); }
    void DropPayload() override { Words.clear(); }
};

struct SongSettings
{
    bool IsLoud = false;

    static void Describe(TypeBuilder<SongSettings>& type) { type.Define({FIELD(IsLoud)}); }
};

// A line "+PATH" stands for that file. "hum" cannot be baked.
void DescribeSong(SourceFile& source)
{
    SongSettings settings;
    source.ReadSettings(settings);
    std::string words;
    int number = 0;
    for (auto line : Split(source.Bytes(), '\n'))
    {
        ++number;
        if (!line.starts_with('+'))
            words += line;
        else if (auto* included = source.Include(std::string(line.substr(1))))
            words += *included;
        else
            source.Report(source.Path(), number, "a file of the content", std::string(line));
    }
    if (words.empty())
        throw FormatError("no words");

    const auto payload = PayloadPath(source.Address());
    source.GiveAsset("Song", {{"Payload", payload}, {"Lines", number}});
    source.AddBake({[=](Bake& bake) {
        if (words == "hum")
            throw FormatError("humming");
        bake.WritePayload(payload, settings.IsLoud ? ToUpper(words) : words);
    }});
}

// Looks at the song whose address it holds, as a picture of a model does.
void DescribeEcho(SourceFile& source)
{
    source.AddBake({[address = source.Bytes()](Bake& bake) {
                        auto& song = *bake.Content().Load<Song>(address);
                        song.BringPayload(true);
                        bake.WriteFile("echo.txt", song.Words);
                    },
                    BakeThread::Main,
                    {source.Bytes()}});
}

class Sources : public testing::Test
{
protected:
    Sources()
    {
        ResetLoop();
        SetHeadless(false);
        RegisterAssetTypes(Types());
        Types().Add<Song>();
        Types().Add<SongSettings>();
        Types().Seal();
        Importers::Add({".song", "", DescribeSong});
        Importers::Add({".echo", "", DescribeEcho});
        SetPayloadFolder(Build);
    }
    ~Sources() override { ResetLoop(); }

    ContentBuild Run() { return BuildContent(Source, *Build, {.WithBakes = true}); }

    MemoryFolder Source{{{"A.song", "la\n+chorus.txt"}, {"B.song", "do"}, {"chorus.txt", "li"}}};
    std::shared_ptr<MemoryFolder> Build = std::make_shared<MemoryFolder>();
};

}

TEST_F(Sources, OnlyWhatChangedIsBakedAgain)
{
    auto& files = Source.Files;
    const struct
    {
        const char* Name;
        std::function<void()> Change;
        int Bakes;
        const char* Words;
        bool KeepsHash = false;
    } steps[] = {
        {"first build", [] {}, 2, "lali"},
        {"nothing", [] {}, 0, "lali", true},
        {"another source", [&] { files["B.song"] = "re"; }, 1, "lali"},
        {"an include", [&] { files["chorus.txt"] = "lo"; }, 1, "lalo"},
        {"settings", [&] { files["A.import"] = R"({ "IsLoud": true })"; }, 1, "LALO"},
        {"a lost payload", [&] { Build->Delete("A.payload"); }, 1, "LALO", true},
        {"a damaged list", [&] { Build->Files["bakes.json"] = R"({ "A.song 0": [1] })"; }, 2, "LALO", true},
        {"the code", [] { Importers::Add({".song", "other code", DescribeSong}); }, 2, "LALO", true},
    };
    std::uint32_t hash = 0;
    for (auto& step : steps)
    {
        SCOPED_TRACE(step.Name);
        step.Change();
        const auto result = Run();
        EXPECT_EQ(result.Faults, Texts());
        EXPECT_EQ(result.Bakes, step.Bakes);
        EXPECT_EQ(ReadPayload("A.payload"), step.Words);
        EXPECT_EQ(std::exchange(hash, result.Hash) == result.Hash, step.KeepsHash);
    }

    files.erase("B.song");
    hash = Run().Hash;
    EXPECT_EQ(Build->List(), (Texts{"A.asset", "A.payload", "bakes.json", "catalogue.json"}));

    // a server's build has the same descriptions and the same hash
    MemoryFolder plain;
    auto described = BuildContent(Source, plain);
    EXPECT_EQ(described.Hash, hash);
    EXPECT_EQ(described.Store->Load<Song>("A")->Lines, 2);
    EXPECT_EQ(plain.List(), (Texts{"A.asset", "catalogue.json"}));
}

TEST_F(Sources, ABakeFollowsTheContentThatItLooksAt)
{
    Source.Files["0.echo"] = "A";
    EXPECT_EQ(Run().Bakes, 3);
    EXPECT_EQ(Build->Files["echo.txt"], "lali");

    Source.Files["B.song"] = "re";
    EXPECT_EQ(Run().Bakes, 1);

    Source.Files["chorus.txt"] = "lo";
    EXPECT_EQ(Run().Bakes, 2);
    EXPECT_EQ(Build->Files["echo.txt"], "lalo");

    Source.Files.erase("0.echo");
    Run();
    EXPECT_FALSE(Build->Files.contains("echo.txt"));
}

TEST_F(Sources, BrokenOnesAreFaultsUntilTheyAreMended)
{
    const struct
    {
        const char *Path, *Text, *Fault;
    } cases[] = {
        {"B.song", "do\n+../secret", "B.song: line 2: expected a file of the content, found +../secret"},
        {"B.song", "", "B.song: expected a readable .song file, found no words"},
        {"B.song", "hum", "B.song: expected that it can be baked, found humming"},
        {"B.import", R"({ "Loud": 1 })",
         "B.import: Loud: expected a member of SongSettings, found \"Loud\" (the nearest is \"IsLoud\")"},
        {"B.asset", R"({ "$type": "Asset" })", "B.song: expected one file for the address B, found also B.asset"},
    };
    const auto sound = Source.Files;
    for (auto& c : cases)
    {
        Source.Files = sound;
        Run();
        Source.Files[c.Path] = c.Text;
        EXPECT_EQ(Run().Faults, Texts{c.Fault});
        EXPECT_EQ(Run().Faults, Texts{c.Fault}) << "again";
        EXPECT_FALSE(Build->Files.contains("B.payload")) << c.Fault;
    }
}

TEST_F(Sources, PayloadsComeWithinTheTimeOfAFrame)
{
    auto result = Run();
    auto& song = *result.Store->Load<Song>("A");

    SetHeadless(true);
    EXPECT_TRUE(song.BringPayload(true));
    EXPECT_EQ(song.Words, "");
    SetHeadless(false);

    // the first one uses up the frame
    BakedAsset::TimePerFrame = std::chrono::nanoseconds(1);
    auto& other = *result.Store->Load<Song>("B");
    other.BeginPayload();
    while (!song.AskForPayload())
        std::this_thread::yield();
    EXPECT_EQ(song.Words, "lali");
    EXPECT_FALSE(other.AskForPayload());

    RunFrame(0.1);
    while (!other.AskForPayload())
        std::this_thread::yield();
    EXPECT_EQ(other.Words, "do");

    song.FreePayload();
    EXPECT_EQ(song.Words, "");
    EXPECT_TRUE(song.BringPayload(true));
    EXPECT_EQ(song.Words, "lali");
}

TEST_F(Sources, ACutOrMissingPayloadIsOneError)
{
    auto result = Run();
    Build->Files["A.payload"].pop_back();
    Build->Delete("B.payload");
    for (std::string address : {"A", "B"})
    {
        RecordedLog log;
        auto& song = *result.Store->Load<Song>(address);
        for (int i = 0; i < 2; ++i)
        {
            EXPECT_TRUE(song.BringPayload(true));
            EXPECT_EQ(song.Words, "");
            song.FreePayload();
        }
        ASSERT_EQ(log.Lines().size(), 1u);
        EXPECT_TRUE(log.Lines()[0].starts_with("Error: The payload " + address + ".payload is missing or damaged"));
    }
}
