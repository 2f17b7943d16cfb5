#pragma once

#include "client/battle/hud/controls/joystick_view.h"
#include "tests/support/rehearsal/battle_controls.h"

#include <optional>

namespace Rehearsal
{

// Works the HUD: one finger on the stick, another on the buttons. It presses only what is shown and free.
class Thumbs final : public IBattleControls
{
public:
    struct Habits
    {
        bool UsesMouse = false; // for the buttons; then the keys walk
        bool Taps = false;      // instead of aiming
        bool UsesSkills = false;
    };

    explicit Thumbs(Habits habits) : _habits(habits) {}
    ~Thumbs() override;

    // puts the left one down without moving it; false while no stick is shown
    bool TouchStick();

    void Walk(Vector2 direction) override;
    void HoldAttack(Vector2 way) override;
    void ReleaseAttack() override;

private:
    struct Finger
    {
        int Number; // none that a walk's own fingers have
        bool IsMouse = false;
        std::optional<Vector2> Origin{}; // where it came down, in pixels
        Vector2 Place{0, 0};

        void Press(Vector2 pixel);
        // in units, from the origin
        void Move(Vector2 way);
        void Lift();
    };

    void PressButton();

    const Habits _habits;
    Keys _keys;
    Lib::Engine::Ref<App::Client::Battle::Views::JoystickView> _stick;
    Finger _left{11};
    Finger _right{12, _habits.UsesMouse};

    // of the blow under way
    std::optional<double> _pressTime;
    float _blindRadius = 0;
    float _reach = 0; // what the stick's rim means on the map
};

}
