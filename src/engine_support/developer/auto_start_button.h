#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/ui/controls/button.h"

namespace Lib::Engine
{

// On buttons that AutoStartButtonClicker may press.
class AutoStartButtonTag : public SceneBehaviour
{
public:
    enum class ButtonType
    {
        Start = 0,
        Spawn = 1,
        Back = 2,
        Other = 3
    };

    ButtonType Type = ButtonType::Start;

    static void Describe(TypeBuilder<AutoStartButtonTag>& type);
};

void Describe(EnumBuilder<AutoStartButtonTag::ButtonType>& values);

// Plays as many battles on its own as a developer asks for: presses one tagged button after the other.
class AutoStartButtonClicker : public SceneBehaviour
{
public:
    // start buttons pressed so far
    static inline int AutoStartClicksDone = 0;

    static void Describe(TypeBuilder<AutoStartButtonClicker>& type);

private:
    void OnStarted() override { AutoStartClicksDone = 0; }
    void OnUpdate() override;
    Fiber Wait5FramesAndClick();
    Fiber Wait50FramesAndStartNextLogFile();

    Ref<Button> _buttonToClick;
    FiberHandle _clicking;
    AutoStartButtonTag::ButtonType _lastButtonType = AutoStartButtonTag::ButtonType::Start;
};

}
