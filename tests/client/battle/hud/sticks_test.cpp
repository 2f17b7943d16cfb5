#include "client/battle/hud/controls/joystick_view.h"
#include "engine/device/device.h"
#include "engine/scene/frame_calls.h"
#include "engine/ui/canvas/canvas.h"
#include "tests/client/battle/hud/hud_test.h"
#include "ui/modals/auto_hide_info_popup_view.h"
#include "ui/modals/message_views.h"

#include <fmt/format.h>

#include <sstream>

namespace Hud
{

namespace
{

// Plays steps such as "down 1 Skill1, move 1 0 148, up 1": one frame each, unless it ends in "&". Ways are units from
// where the finger came down.
class Sticks : public HudTest
{
protected:
    // What the server is told, without idle events and without repetitions.
    std::string Play(const std::string& steps, bool usesMouse)
    {
        _usesMouse = usesMouse, _told = _lastEvent = "", _direction = {0, 0};
        for (auto step : std::views::split(steps, ','))
        {
            std::istringstream words{std::string(std::string_view(step))};
            Do(words);
            if (step.back() != '&')
                RunAndListen();
        }
        RunAndListen();
        RunAndListen();
        return _told;
    }

private:
    void Do(std::istream& words)
    {
        std::string verb, name;
        words >> verb >> name;
        if (verb == "key" || verb == "unkey")
            return Input::Queue({.Kind = verb == "key" ? InputKind::KeyDown : InputKind::KeyUp, .Key = Keys.at(name)});
        if (verb == "hide" || verb == "show")
            return Find(name).SetActive(verb == "show");
        if (verb == "only")
            return Get<JoystickButton>("Attack/Control")
                .SetButtonState(name == "tap" ? AllowedAimingModes::Tap : AllowedAimingModes::ManualTargeting);
        if (verb == "floating")
            return Get<JoystickView>("StickArea").SetFloating(name == "on");
        if (verb == "unfocus")
            return FrameCalls::SendFocus(false), Input::Queue({.Kind = InputKind::FocusLost});
        if (verb == "window")
            return void(UI::ModalWindows::ShowModal<UI::ModalWindows::InformPopupModalView::ConnectingSetting>());
        if (verb == "notice")
            return void(UI::ModalWindows::ShowModal<UI::ModalWindows::AutoHideInfoPopupView::Settings>());
        if (verb == "dash")
            return RunSeconds(0.8);
        if (verb != "wait")
            Point(verb, std::stoi(name), words);
    }

    void Point(const std::string& verb, int finger, std::istream& words)
    {
        std::string target;
        Vector2 way{0, 0};
        if (verb == "down" || verb == "over")
            words >> target;
        words >> way.x >> way.y;

        auto& [origin, place] = _fingers[finger];
        if (verb != "up")
            place = (target.empty() ? origin : CentreOf(target)) + way * Canvas::PixelsPerUnit();
        if (verb == "down")
            origin = place;

        using enum InputKind;
        const bool isMouse = _usesMouse && finger == 1;
        const auto kind = verb == "down"     ? (isMouse ? MouseDown : TouchBegan)
                          : verb == "up"     ? (isMouse ? MouseUp : TouchEnded)
                          : verb == "cancel" ? (isMouse ? FocusLost : TouchCancelled)
                                             : (isMouse ? MouseMoved : TouchMoved);
        Input::Queue({.Kind = kind, .Finger = finger, .Position = place});
    }

    static std::string TextOf(Vector2 way)
    {
        auto rounded = [](float value) { return std::round(value * 100) / 100 + 0.0f; };
        return fmt::format("({} {})", rounded(way.x), rounded(way.y));
    }

    void RunAndListen()
    {
        Run();
        const auto& commands = Commands->TakeCommandsSnapshot();
        if (TextOf(std::exchange(_direction, commands.MoveDirection)) != TextOf(_direction))
            _told += "walk" + TextOf(_direction) + " ";

        for (auto& fired : commands.FiredAbilities)
            if (fired.Event != AbilityActionEventEnum::Inactive)
                Tell(Format("{0}.{1}{2} ", fired.AbilityAction, fired.Event,
                            fired.Direction && fired.Event != AbilityActionEventEnum::Canceled
                                ? TextOf(*fired.Direction)
                                : ""));
        for (auto& fired : commands.FiredConsumables)
            _told += Format("use{0} ", fired.Id);
    }

    void Tell(const std::string& event)
    {
        if (std::exchange(_lastEvent, event) != event)
            _told += event;
    }

    static inline const std::map<std::string, Key> Keys = {{"Space", Key::Space}, {"Q", Key::Q},
                                                           {"W", Key::W},         {"Shift", Key::LeftShift},
                                                           {"1", Key::Digit1},    {"2", Key::Digit2}};

    bool _usesMouse = false;
    std::map<int, std::pair<Vector2, Vector2>> _fingers;
    std::string _told, _lastEvent;
    Vector2 _direction{0, 0};
};

}

TEST_F(Sticks, TurnPointersAndKeysIntoCommands)
{
    // The attack's blind zone ends at 84 units, a skill's at 44, the maneuver's at 32; the rim is at 148.
    const struct
    {
        const char *Steps, *Told;
    } cases[] = {
        {"down 1 StickArea, move 1 0 60, move 1 -300 0, up 1", "walk(0 1) walk(-1 0) walk(0 0) "},
        {"down 1 StickArea, move 1 14.5 0", ""},
        {"down 1 StickArea, move 1 60 0, move 1 5 5", "walk(1 0) "}, // back in the blind zone he walks on
        {"down 1 StickArea 0 300", "walk(0 1) "},                    // the base stays on the rim of its circle
        {"floating on, down 1 StickArea, move 1 250 0, move 1 100 0", "walk(1 0) walk(-1 0) "},
        {"floating off, down 1 StickArea, move 1 250 0, move 1 100 0", "walk(1 0) "},
        {"down 1 StickArea, move 1 60 0, wait, hide Walking, show Walking, move 1 70 0", "walk(1 0) walk(0 0) "},
        {"down 1 StickArea, move 1 60 0, key W, unkey W", "walk(1 0) walk(0 1) walk(1 0) "},

        {"down 1 Attack, wait, up 1", "Attack.Pressed Attack.Released "},
        {"down 1 Attack &, up 1", "Attack.Pressed Attack.Released "},
        {"down 1 Attack, move 1 0 116, up 1", "Attack.Pressed Attack.Pressed(0 0.5) Attack.Released(0 0.5) "},
        {"down 1 Skill1, move 1 -400 0 &, up 1", "Skill1.Pressed Skill1.Pressed(-1 0) Skill1.Released(-1 0) "},
        {"down 1 Skill1, move 1 -148 0, move 1 -40 0, up 1",
         "Skill1.Pressed Skill1.Pressed(-1 0) Skill1.Pressed Skill1.Released "},
        {"down 1 Maneuver, wait, up 1", "Maneuver.Released "},
        {"down 1 Maneuver, move 1 0 148, up 1", "Maneuver.Released(0 1) "},
        {"only tap, down 1 Attack, move 1 0 148, up 1", "Attack.Pressed Attack.Released "},
        {"only aim, down 1 Attack, up 1", ""},
        {"only aim, down 1 Attack, move 1 20 0, up 1", "Attack.Pressed(0.01 0) Attack.Released(0.01 0) "},

        // the cancel zone reaches 90 units, and is entered only from an aim
        {"down 1 Maneuver, move 1 0 148, over 1 CancelZone 85 0, up 1", ""},
        {"down 1 Maneuver, move 1 0 148, over 1 CancelZone -150 0, up 1", "Maneuver.Released(0 1) "},
        {"down 1 Maneuver, over 1 CancelZone, up 1", "Maneuver.Released(0.24 0.97) "},
        {"down 1 Skill1, move 1 0 148, over 1 CancelZone, up 1", "Skill1.Pressed Skill1.Pressed(0 1) Skill1.Canceled "},
        {"down 1 Skill1, move 1 0 148, over 1 CancelZone, move 1 -148 0, up 1",
         "Skill1.Pressed Skill1.Pressed(0 1) Skill1.Pressed(-1 0) Skill1.Released(-1 0) "},
        {"down 1 Skill1, cancel 1", "Skill1.Pressed Skill1.Canceled "},
        {"down 1 Maneuver, cancel 1", ""},

        // two fingers
        {"down 2 StickArea, move 2 0 60, down 1 Attack, up 1, down 1 Consumable, up 1",
         "walk(0 1) Attack.Pressed Attack.Released use0 "},
        {"down 1 Attack, down 2 Attack, move 2 0 148, up 2, wait", "Attack.Pressed "},
        {"down 1 Attack, wait, down 2 Maneuver, up 2, down 2 Skill1, up 2", "Attack.Pressed "},
        {"down 1 Attack &, down 2 Skill1, up 2, up 1", "Attack.Pressed Attack.Released "},

        // what is hidden lets go
        {"down 1 Skill1, hide Skill1/Control, wait, down 2 Attack", "Skill1.Pressed Skill1.Canceled Attack.Pressed "},
        {"down 1 Skill1, wait, hide Skill1, wait, down 2 Attack", "Skill1.Pressed Attack.Pressed "},

        {"key Q, wait, unkey Q", "Skill1.Pressed Skill1.Released "},
        {"key Q &, unkey Q", "Skill1.Pressed Skill1.Released "},
        {"key Shift, wait, wait, wait", "Maneuver.Released "},
        {"key 1, key 2", "use0 "}, // the second slot is empty
        {"key Space, key Q, wait, unkey Space, wait", "Attack.Pressed Attack.Released Skill1.Pressed "},
        {"key Space, key Q, unkey Q, unkey Space, wait", "Attack.Pressed Attack.Released "},
        {"key Q, unkey Q, key Q, unkey Q, key Space", "Skill1.Pressed Skill1.Released Attack.Pressed "},
        {"key Space, key Shift, unkey Shift, key Shift, unkey Space",
         "Attack.Pressed Attack.Canceled Maneuver.Released "},
        {"key Space, key Shift, dash, unkey Space",
         "Attack.Pressed Attack.Canceled Maneuver.Released Attack.Pressed Attack.Released "},
        {"key Space, key Shift, unkey Space, key Space &, unkey Space",
         "Attack.Pressed Attack.Canceled Maneuver.Released Attack.Pressed Attack.Released "},
        {"down 1 Attack, move 1 0 148, key Shift, dash, up 1",
         "Attack.Pressed Attack.Pressed(0 1) Attack.Canceled Maneuver.Released Attack.Pressed(0 1) "
         "Attack.Released(0 1) "},
        {"down 1 Skill1, hide Maneuver/Control, key Shift, wait", "Skill1.Pressed "},
        {"key Space, down 1 Attack, move 1 0 148, up 1", "Attack.Pressed "},
        {"only aim, key Space, unkey Space", "Attack.Pressed Attack.Released "},
        {"hide Skill1/Control, hide Walking, hide Consumable/Control, key Q, key W, key 1", ""},
        {"key Q, unfocus", "Skill1.Pressed Skill1.Canceled "},
        {"key W, key Q, window, key 1", "walk(0 1) Skill1.Pressed walk(0 0) Skill1.Canceled "},
        {"key W, key Q, notice, key 1", "walk(0 1) Skill1.Pressed use0 "},
    };

    // Radii are units, the cancel zone is pixels: at 1920 x 1080 they would be the same.
    for (auto [usesMouse, width, height] : {std::tuple(false, 1024.f, 768.f), {true, 3840.f, 2160.f}})
        for (auto& c : cases)
        {
            Screen::Width = width, Screen::Height = height;
            UI::ModalWindows::ModalManager::Instance().HideAll();
            RunSeconds(0.3);
            OpenBattle();
            EXPECT_EQ(Play(c.Steps, usesMouse), c.Told) << c.Steps << (usesMouse ? " by mouse" : "");
        }
}

TEST_F(Sticks, VibrateWhenTheAimBeginsAndOverTheCancelZone)
{
    int vibrations = 0;
    Device::Vibrator = [&](std::int64_t) { ++vibrations; };
    OpenBattle();

    Play("down 1 Skill1, move 1 20 0", false);
    EXPECT_EQ(vibrations, 0);
    Play("move 1 0 100, move 1 0 120, over 1 CancelZone, over 1 CancelZone 5 5, move 1 0 100, up 1", false);
    EXPECT_EQ(vibrations, 2);
    Device::Vibrator = nullptr;
}

}
