#include "app/boot/boot_behaviour.h"

#include "app/boot/main_loading_stage.h"
#include "engine_support/downloads/native_download_content_pack_provider.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "telemetry/client/client_event_base.h"
#include "tests/support/client_test.h"

namespace App::Boot
{

using namespace Lib::Engine;
using Assets::ResourceProviders::NativeDownloadContentPackResource;

namespace
{

struct ScriptedDownload final : LoadOperation, Resources::IResourceLoader
{
    DownloadStatus Bytes;

    void Start() {}
    void Break() { Fail(nullptr); }
    DownloadStatus Download() const override { return Bytes; }
    WeightedSum WeightedProgress() const override { return {Bytes.Fraction(), 1}; }
    Load OperationHandle() const override { return Load(std::const_pointer_cast<LoadOperation>(shared_from_this())); }
};

}

class BootTest : public ClientTest
{
protected:
    void StartReportingClient()
    {
        _statistics.Rule = [this](WebExchange exchange) {
            Events += exchange.Request.Body;
            exchange.Answer(JsonAnswer("{}"));
        };
        StartClient({"-disableMeta", "--statisticsUri", _statistics.Url()});
    }

    std::string Events;

private:
    ScriptedPeer _statistics;
};

TEST_F(BootTest, TheMainStageTellsHowItsDownloadGetsOn)
{
    LocalizationLoadingStage translations;
    RunUntil([&] { return translations.LoadTask().IsDone(); });

    constexpr std::int64_t mega = 1 << 20;
    const auto preload = StartLoad<ScriptedDownload>();
    MainLoadingStage stage(*preload, Catalogue::Download("nothing"));
    const struct
    {
        double After;
        std::int64_t Done, Size;
        int BackgroundDownloads;
        const char* Caption; // none: as before
    } moments[] = {
        {0, 0, 0, 0, nullptr},
        {4.1, 0, 3000, 0, "Downloading 0.0B / 3000.0MB content..."},
        {1, 0, 3000, 0, nullptr},
        {4, 2500, 3000, 1,
         "Downloading 2500.0MB / 3000.0MB content... - 500.0MB/s - 1s remaining\n"
         "Download will continue if you close the game."},
        {0, 3000, 3000, 0, "Loading..."},
    };
    for (auto& moment : moments)
    {
        RunFor(moment.After);
        preload->Bytes = {moment.Size * mega, moment.Done * mega};
        NativeDownloadContentPackResource::NumBackgroundDownloads = moment.BackgroundDownloads;
        EXPECT_EQ(stage.ProgressChanged() ? stage.GetHeaderCaption() : "", moment.Caption ? moment.Caption : "");
    }

    preload->Break();
    RunUntil([&] { return stage.LoadTask().IsDone(); });
    EXPECT_TRUE(stage.ProgressChanged());
    EXPECT_TRUE(stage.GetHeaderCaption().starts_with("Server is unreachable."));
    EXPECT_FALSE(stage.CheckIfLoadingSucceeded());
}

TEST_F(BootTest, ReportsEachStageAndMarkOnce)
{
    StartReportingClient();
    PlayUntil([&] { return Events.contains("SentPreRegistrationRequest"); });

    for (auto* message :
         {"LocalizationLoadingStage", "GlyphweaveLoadingStage", "MainLoadingStage", "0", "1", "50", "100"})
    {
        const auto text = Format(R"("message":"{0}")", message);
        EXPECT_NE(Events.find(text), Events.npos) << text;
        EXPECT_EQ(Events.find(text), Events.rfind(text)) << text;
    }
}

TEST_F(BootTest, AClientReportsTheStepsOfItsTutorial)
{
    StartReportingClient();
    Mechanic::Battle::Tutorial::BattleTutorialManager::ReportStep("FirstSteps",
                                                                  Statistics::Client::Events::StepStatus::Started);
    PlayUntil([&] { return Events.contains(R"("tutorial_step":"FirstSteps","status":"started")"); });
}

struct Lack
{
    const char* File;
    const char* Role;
    const char* Text; // none: the process ends

    friend void PrintTo(const Lack& lack, std::ostream* out) { *out << lack.File; }
};

class BrokenBootTest : public ClientTest, public testing::WithParamInterface<Lack>
{
protected:
    BrokenBootTest() : ClientTest({{GetParam().File, ""}}) {}
};

TEST_P(BrokenBootTest, AClientSaysSoAndAServerEnds)
{
    SetCommandLine({"-disableMeta", "--mode", GetParam().Role});
    LoadScene(BootScene, SceneMode::Single);
    RunUntil([] { return FindFirst<BootBehaviour>() && FindFirst<BootBehaviour>()->LoadingFailed; });
    RunFor(0.1);

    EXPECT_EQ(IsQuitRequested(), !GetParam().Text);
    if (GetParam().Text)
        EXPECT_TRUE(Shows(GetParam().Text));
    else
        EXPECT_EQ(RunLoop(), 1);
}

INSTANTIATE_TEST_SUITE_P(, BrokenBootTest,
                         testing::Values(Lack{"LocalizationConfig.asset", "clientOnly", "Loading failed."},
                                         Lack{"Scenes/Main.scene", "clientOnly", "Loading failed."},
                                         Lack{"GWV Asset Settings.asset", "server", nullptr}));

}
