#include "app/settings/game_settings_model.h"

#include "engine/base/settings_store.h"
#include "engine/device/device.h"
#include "tests/support/program_test.h"

namespace Mechanic::Settings::Model
{

using namespace Lib::Engine;
using enum GraphicsQualityTier;

using GameSettingsTest = ProgramTest;

TEST_F(GameSettingsTest, TheTierFollowsTheMemory)
{
    const std::pair<int, GraphicsQualityTier> cases[] = {{0, Low},     {3500, Low},  {3501, Medium},  {5000, Medium},
                                                         {5001, Good}, {7000, Good}, {7001, VeryGood}};
    for (auto [megabytes, tier] : cases)
        EXPECT_EQ(QualityForMemory(megabytes), tier) << megabytes;
}

TEST_F(GameSettingsTest, LoadsWhatCanBeReadAndStoresTheRest)
{
    const struct
    {
        const char* Stored;
        float Volume;
        bool IsOn;
        const char* Tier;
        bool HighFps;
        bool IsLogged;
    } cases[] = {
        {"", 1, true, "Low", false, false},
        {R"({"GraphicsQuality":"VeryLow"})", 1, true, "VeryLow", true, false},
        {R"({"AudioVolume":0.5,"EnableAudio":false})", 0.5f, false, "Low", false, false},
        {R"({"AudioVolume":0})", 0, true, "Low", false, false}, // loading couples nothing
        {R"({"AudioVol)", 1, true, "Low", false, true},
        {R"({"AudioVolume":0.25,"GraphicsQuality":"Superb"})", 0.25f, true, "Low", false, true},
    };
    const bool wasSoftware = std::exchange(Device::HasSoftwareRenderer, true);
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Stored);
        SettingsStore::Instance().Set("SETTINGS", c.Stored);
        const auto lines = Log.Lines().size();
        GameSettingsModel settings;
        settings.Load();

        EXPECT_EQ(settings.AudioVolume.Value(), c.Volume);
        EXPECT_EQ(settings.EnableAudio.Value(), c.IsOn);
        EXPECT_EQ(settings.HighFps.Value(), c.HighFps);
        EXPECT_EQ(Log.Lines().size() > lines, c.IsLogged);
        EXPECT_TRUE(
            SettingsStore::Instance().Get("SETTINGS", "").contains(Format(R"("GraphicsQuality":"{0}")", c.Tier)));
    }
    Device::HasSoftwareRenderer = wasSoftware;
}

TEST_F(GameSettingsTest, VolumeAndSwitchFollowEachOther)
{
    GameSettingsModel settings;
    settings.Load();
    const auto sound = [&] { return std::pair(settings.EnableAudio.Value(), settings.AudioVolume.Value()); };

    settings.AudioVolume.SetValue(0);
    EXPECT_EQ(sound(), std::pair(false, 0.0f));
    settings.EnableAudio.SetValue(true);
    EXPECT_EQ(sound(), std::pair(true, 1.0f));
    settings.EnableAudio.SetValue(false);
    EXPECT_EQ(sound(), std::pair(false, 1.0f));
    settings.AudioVolume.SetValue(0.5f);
    EXPECT_EQ(sound(), std::pair(true, 0.5f));
}

}
