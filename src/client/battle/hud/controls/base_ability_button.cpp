#include "client/battle/hud/controls/base_ability_button.h"

#include "config/abilities/ability_config.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/loop/clock.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/image.h"

#include <cmath>

namespace App::Client::Battle::Views
{

using Lib::Engine::Clock;

void BaseAbilityButton::TakeCooldownOf(const Configs::AbilityConfig& ability)
{
    AbilityConfigId = decltype(AbilityConfigId)::GetId(&ability);
    _cooldownDuration = ability.CooldownDuration();
    _cooldownRollbackFactor = ability.CooldownRollbackFactor;

    // The server gives a charge back in a tick, and would refuse what comes in the one before. Its sum of ticks may
    // fall a little short of a duration that is a multiple of them.
    const float tick = static_cast<float>(Clock::FixedStep()) * _cooldownRollbackFactor;
    _cooldownEnd = tick > 0 ? tick * std::ceil(_cooldownDuration / tick + 0.01f) : _cooldownDuration;
}

void BaseAbilityButton::RunCooldownFrom(float seconds)
{
    _cooldownTimer = seconds;
    _isCooldownRunning = true;
    _startFrame = Clock::FrameNumber();
    AdvanceCooldown(0);
}

void BaseAbilityButton::AdvanceCooldown(float step)
{
    _cooldownTimer += step;

    // Neither a timer that is no number nor a duration of 0 gets in here.
    if (_cooldownTimer < _cooldownEnd && _cooldownDuration > 0)
    {
        _cooldown.Init(std::max(1 - _cooldownTimer / _cooldownDuration, 0.0f));
        return ShowSecondsLeft();
    }

    _cooldown.Init(0);
    _cooldownTimer = std::fmin(_cooldownTimer - _cooldownEnd, step) + _cooldownEnd - _cooldownDuration;
    _isCooldownRunning = false;
    OnCooldownFinished();
}

void BaseAbilityButton::ShowSecondsLeft()
{
    const auto left = (_cooldownDuration - _cooldownTimer) / _cooldownRollbackFactor;
    const int seconds = std::max(Lib::Engine::TruncTo<int>(std::ceil(left)), 1);
    if (seconds != std::exchange(_shownSeconds, seconds))
        _secondsLeft.Init(std::to_string(seconds)); // too short to be allocated
}

void BaseAbilityButton::OnUpdate()
{
    // The time of the frame in which it began had passed by then. That of a long absence counts whole, as on the
    // server.
    if (_isCooldownRunning && _startFrame != Clock::FrameNumber())
        AdvanceCooldown(static_cast<float>(Clock::UnscaledDelta() * Clock::TimeScale()) * _cooldownRollbackFactor);
}

void BaseAbilityButton::OnDisabled()
{
    StopCooldown();
    InputCollector.Clear();
    AView::OnDisabled();
}

void BaseAbilityButton::Describe(TypeBuilder<BaseAbilityButton>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_cooldown),
        FIELD(_secondsLeft),
        FIELD(_icon, .Required = true),
        FIELD(_blocker, .Required = true),
    });
    type.Needs<Lib::Engine::ECS::SceneNodeEntity>();
}

}
