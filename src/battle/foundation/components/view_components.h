#pragma once

#include "engine/base/vectors.h"
#include "engine/ecs/entity.h"

// Marks and timers of what a client shows.
namespace Mechanic::Battle::Impl::Client::Component
{

// the view of the fighter on screen
struct TagCameraTarget
{};

struct TagHiddenByVisibilitySystem
{};

struct TagHasChildComponent
{};

// the view with which this one ends
struct ParentComponent
{
    Lib::Engine::ECS::Entity Value;
};

// from where its loot is on the screen, in units of the canvas
struct LootIconViewShiftComponent
{
    Lib::Engine::Vector2 Value;
};

struct DestroyAfterFadeOutRequest
{};

struct DestroyAfterFadeOutTimer
{
    float _timer;
    float _maxTimer;

    DestroyAfterFadeOutTimer() = default;
    explicit DestroyAfterFadeOutTimer(float seconds) : _timer(seconds), _maxTimer(seconds == 0 ? 1 : seconds) {}

    // from 1 at the start of the fade to 0 at its end
    float State() const
    {
        const float left = _timer / _maxTimer;
        return left < 0 ? 0 : left < 1 ? left : 1;
    }

    bool IsFinished() const { return _timer <= 0; }
    void Tick(float seconds) { _timer -= seconds; }
};

}
