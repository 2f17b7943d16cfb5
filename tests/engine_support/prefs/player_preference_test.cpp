#include "engine_support/prefs/player_preference.h"

#include "tests/engine_support/prefs/stored_settings.h"

using namespace Lib::Engine;
using namespace Lib::Engine::Prefs;

template <class T>
static void ExpectKept(T defaultValue, T value)
{
    StoredSettings settings;
    PlayerPreference<T> preference("key", defaultValue), other("key", value);
    EXPECT_EQ(preference.Value(), defaultValue);
    EXPECT_FALSE(SettingsStore::Instance().Has("key")) << "reading writes nothing";

    preference.SetValue(value);
    settings.Reopen();
    EXPECT_EQ(preference.Value(), value);

    other.SetValue(defaultValue);
    EXPECT_EQ(preference.Value(), defaultValue);

    preference.ResetSetting();
    EXPECT_EQ(preference.Value(), defaultValue);
    EXPECT_EQ(other.Value(), value) << "each has its own default";
}

TEST(PlayerPreference, KeepsValuesOfEachType)
{
    ExpectKept<std::int32_t>(3, -7);
    ExpectKept<float>(0.5f, 0.1f);
    ExpectKept<bool>(false, true);
    ExpectKept<bool>(true, false);
    ExpectKept<std::string>("", "Русский\n");
}

TEST(PlayerPreference, AnyNumberButZeroIsTrue)
{
    StoredSettings settings;
    SettingsStore::Instance().Set("key", 2);
    EXPECT_TRUE(PlayerPreference<bool>("key", false));
}
