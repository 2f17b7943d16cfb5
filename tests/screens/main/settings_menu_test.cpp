#include "app/settings_menu/account_progress_view.h"
#include "app/settings_menu/settings_menu_modal_view.h"
#include "app/settings_menu/social_login_modal_view.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "tests/screens/main/main_screen_test.h"
#include "tests/support/fake_phone.h"

namespace Mechanic::Settings::View
{

using namespace Lib::Engine;
using UI::ModalWindows::ShowModal;

class SettingsMenuTest : public MainScreenTest
{
protected:
    static Model::GameSettingsDataModel Stored() { return Storage::GameSettingsStorage().Load(); }

    static void Slide(const std::string& row, float to)
    {
        Part<Slider>("ModalManager/" + row + "/Slider").SetValue(to);
    }
    static void Switch(const std::string& path, bool isOn) { Part<Toggle>("ModalManager/" + path).SetValue(isOn); }
};

TEST_F(SettingsMenuTest, ControlsAndModelFollowEachOther)
{
    auto& model = ClientApp::Instance().Settings;
    model.GraphicsQuality.SetValue(decltype(model.GraphicsQuality.Value())(2));
    model.HighFps.SetValue(false);
    ShowModal<SettingsMenuModalView::Setting>();

    const struct
    {
        std::function<void()> Change;
        const char* Model; // volume, sound, joystick, quality, 60 frames
        float VolumeSlider;
    } steps[] = {
        {[] {}, "1 True True Low False", 1},
        {[] { Slide("Volume", 0.5f); }, "0.5 True True Low False", 0.5f},
        {[] { Switch("Sound/Toggle", false); }, "0.5 False True Low False", 0},
        {[] { Switch("Sound/Toggle", true); }, "0.5 True True Low False", 0.5f},
        {[] { Slide("Volume", 0); }, "0 False True Low False", 0},
        {[] { Switch("Sound/Toggle", true); }, "1 True True Low False", 1},
        {[] { Switch("Joystick/Toggle", false); }, "1 True False Low False", 1},
        {[] { Slide("Quality", 0); }, "1 True False VeryLow False", 1},
        {[] { Switch("Fps60", true); }, "1 True False VeryLow True", 1},
        {[] { Switch("Fps30", true); }, "1 True False VeryLow False", 1},
        {[&] { model.HighFps.SetValue(true); }, "1 True False VeryLow True", 1},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(&step - steps);
        step.Change();
        EXPECT_EQ(Format("{0} {1} {2} {3} {4}", model.AudioVolume.Value(), model.EnableAudio.Value(),
                         model.EnableFloatingJoystick.Value(), model.GraphicsQuality.Value(), model.HighFps.Value()),
                  step.Model);
        EXPECT_EQ(Part<Slider>("ModalManager/Volume/Slider").Value(), step.VolumeSlider);
        EXPECT_EQ(Part<Toggle>("ModalManager/Sound/Toggle").Value(), model.EnableAudio.Value());
        EXPECT_EQ(Part<Toggle>("ModalManager/Fps60").Value(), model.HighFps.Value());
        EXPECT_NE(Part<Toggle>("ModalManager/Fps30").Value(), model.HighFps.Value());
    }
}

TEST_F(SettingsMenuTest, AChangeIsStoredASecondLaterOrWhenTheWindowGoes)
{
    const auto setting = ShowModal<SettingsMenuModalView::Setting>();
    for (float volume : {0.2f, 0.3f, 0.4f})
    {
        Slide("Volume", volume);
        RunFor(0.8);
        EXPECT_EQ(Stored().AudioVolume, 1);
    }
    RunFor(0.3);
    EXPECT_EQ(Stored().AudioVolume, 0.4f);

    Slide("Volume", 0.5f);
    setting->Hide();
    EXPECT_EQ(Stored().AudioVolume, 0.5f);

    RunFor(0.5);
    setting->Show();
    Slide("Volume", 0.6f);
    FindFirst<SettingsMenuModalView>()->Node().SetActive(false);
    EXPECT_EQ(Stored().AudioVolume, 0.6f);
}

TEST_F(SettingsMenuTest, OnlyADeviceWithASignInHasTheAccountsTab)
{
    const auto hasTab = [] {
        const auto setting = ShowModal<SettingsMenuModalView::Setting>();
        const bool isShown = Node("ModalManager/AccountTab").IsActive();
        setting->Hide();
        RunFor(0.5);
        return isShown;
    };
    EXPECT_FALSE(hasTab());
    const Installed<ISignIn, FakeSignIn> signIn;
    EXPECT_TRUE(hasTab());
}

TEST_F(SettingsMenuTest, ACancelledSignInKeepsItsWindowAndAFailedOneSaysSo)
{
    const Installed<ISignIn, FakeSignIn> signIn;
    ShowModal<SocialLoginModalView::Setting>();
    RunFor(0.5);
    for (auto outcome : {SignInResult::Outcome::Cancelled, SignInResult::Outcome::Failed})
    {
        signIn->Result = {outcome};
        EXPECT_TRUE(Tap("ModalManager/LinkGoogle"));
        RunFor(0.5);
        EXPECT_EQ(Shows("could not be linked"), outcome == SignInResult::Outcome::Failed);
    }
}

TEST_F(SettingsMenuTest, AnAccountsCardLeavesOutWhatItCannotRead)
{
    ShowModal<SocialLoginModalView::Setting>();
    auto& choice = Part<SelectAccountProgressView>("ModalManager/Choice");
    choice.Node().SetActive(true);
    RunFor(0.5);

    const auto ago = [](double minutes) {
        return (DateTime::UtcNow() - TimeSpan::FromMinutes(minutes)).ToText("yyyy-MM-ddTHH:mm:ss") + "Z";
    };
    const struct
    {
        std::string Time;
        const char* Class;
        const char* Shown;
    } cases[] = {
        {ago(25 * 60), "melee", "1 day ago|Barbarian|"},
        {ago(23 * 60 + 30), "gone", "23 hours ago|"},
        {ago(59), "", "59 minutes ago|"},
        {ago(-600), "", "0 min ago|"},
        {"yesterday", "mage", "Sorcerer|"},
    };
    for (auto& c : cases)
    {
        std::string chosen, shown;
        AccountProgressInfo other;
        other.AccountId = "other";
        other.Class = c.Class;
        other.LastTimeActivity = c.Time;
        choice.Initialize({}, other, [&](auto& account) { chosen += account.AccountId; });
        RunFor(0.1);
        for (auto* path : {"Other/Activity", "Other/Class"})
            shown += Node(path).IsActive() ? Part<TextLabel>(path).Caption() + "|" : "";
        EXPECT_EQ(shown, c.Shown);

        for (auto* button : {"Other/Choose", "Other/Choose", "Current/Choose"})
            Tap(button);
        EXPECT_EQ(chosen, "other");
    }
}

}
