#pragma once

#include "engine/base/curve.h"
#include "engine/loop/clock.h"
#include "engine/loop/fiber.h"
#include "engine/loop/task.h"
#include "engine/scene/transform.h"
#include "engine/ui/canvas/canvas_group.h"

#include <functional>

namespace Lib::Engine::Utils
{

// Small waits and steps of animations.
struct Utility
{
    using Progress = std::function<void(float)>;

    // Reports the part of the duration that has passed, each frame from the next one on. The last report may exceed 1.
    static Task<> StartTimerWithProgress(float duration, Progress progress)
    {
        for (float elapsed = 0; elapsed < duration;)
        {
            co_await NextFrame();
            elapsed += static_cast<float>(Clock::Delta());
            progress(elapsed / duration);
        }
    }

    // Reports seconds at the end of each frame, the first time at once, and at last the whole duration.
    static Fiber StartTimerWithGivenStartProgress(float totalDuration, float timeScale, Progress progress,
                                                  float startTime)
    {
        while (startTime < totalDuration)
        {
            startTime += static_cast<float>(Clock::Delta()) * timeScale;
            progress(startTime);
            co_await EndOfFrame();
        }
        progress(totalDuration);
    }

    static Fiber StartTimerWithProgressEnum(float duration, Progress progress)
    {
        return StartTimerWithGivenStartProgress(duration, 1, std::move(progress), 0);
    }

    static void AnimateUniformScale(Transform& transform, const Curve& animationCurve, float t)
    {
        transform.SetLocalScale(Vector3(animationCurve.Evaluate(t)));
    }

    static void FadeIn(CanvasGroup& canvasGroup, float t) { canvasGroup.SetAlpha(t); }
    static void FadeOut(CanvasGroup& canvasGroup, float t) { canvasGroup.SetAlpha(1 - t); }
};

}
