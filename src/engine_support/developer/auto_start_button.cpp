/*
 * Presses tagged buttons without a player, until the number of battles set in ProcessServices has
 * been started. OnUpdate picks the first tagged button that takes input and leaves the press to a
 * fiber; no other button is picked while that runs.
 */
#include "engine_support/developer/auto_start_button.h"

#include "core/basis/process_services.h"
#include "core/logging/sized_log_file_handler.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_search.h"

#include <vector>

namespace Lib::Engine
{

// During a battle the spawn button returns at each death; looking for it once in a while is enough.
static constexpr int IN_GAME_CHECK_SKIP_FRAMES = 100;

static bool CanClick(const Ref<Button>& button) { return button && button->TakesInput(); }

void AutoStartButtonClicker::OnUpdate()
{
    using enum AutoStartButtonTag::ButtonType;
    // An amount of 0 turns the clicker off.
    const auto amount = Basis::ProcessServices::Instance().GetBattleAutoStartAmount();
    if (amount == 0 || AutoStartClicksDone > amount || _clicking.IsRunning())
        return;
    if (_lastButtonType == Spawn && Clock::FrameNumber() % IN_GAME_CHECK_SKIP_FRAMES != 0)
        return;

    std::vector<AutoStartButtonTag*> tags;
    FindAll(tags);
    for (auto* tag : tags)
    {
        auto button = tag->Node().FindComponentAbove<Button>();
        if (!CanClick(button))
            continue;

        // The count goes one past the amount to mark the end. With 2, the first two start buttons
        // are pressed; the third makes it 3, starts the next log file instead, and stops later
        // updates at the check above.
        if (tag->Type == Start && ++AutoStartClicksDone > amount)
        {
            StartFiber(*this, Wait50FramesAndStartNextLogFile());
            return;
        }
        _buttonToClick = button;
        _lastButtonType = tag->Type;
        _clicking = StartFiber(*this, Wait5FramesAndClick());
        return;
    }
}

Fiber AutoStartButtonClicker::Wait5FramesAndClick()
{
    co_await Frames(5);
    // The button may have gone or stopped taking input during the five frames, so it is checked
    // again.
    if (CanClick(_buttonToClick))
        _buttonToClick->Click();
}

Fiber AutoStartButtonClicker::Wait50FramesAndStartNextLogFile()
{
    co_await Frames(50);
    if (auto* log = SizedLogFileHandler::Instance())
        log->NextLogFile();
}

void Describe(EnumBuilder<AutoStartButtonTag::ButtonType>& values)
{
    values.Define({VALUE(Start), VALUE(Spawn), VALUE(Back), VALUE(Other)});
}

void AutoStartButtonTag::Describe(TypeBuilder<AutoStartButtonTag>& type) { type.Define<SceneBehaviour>({FIELD(Type)}); }
void AutoStartButtonClicker::Describe(TypeBuilder<AutoStartButtonClicker>& type) { type.Define<SceneBehaviour>({}); }

}
