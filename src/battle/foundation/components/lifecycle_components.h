/*
 * Tells when something on a timeline starts and ends, and counts down the time that an effect has
 * left. A Lifecycle is a fixed span of frames that is tested against a TimelineComponent, whose
 * skip mark keeps spans that were jumped over from starting. A DeactivationTimer needs no
 * timeline: it is ticked from outside until it is finished.
 */
#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

// Spans of time, counted in ticks.
namespace Mechanic::Battle::Impl::Shared::Component::Lifecycle
{

struct Lifecycle;

struct TimelineComponent
{
    std::int32_t CurrentFrame;
    std::int32_t LastSkippedFrame;
    bool IsPaused;

    TimelineComponent() = default;
    // running
    explicit TimelineComponent(std::int32_t frame) : CurrentFrame(frame), LastSkippedFrame(-1), IsPaused(false) {}

    // Defined below Lifecycle, because the two types use each other and the body needs the
    // complete one.
    void SkipToEndOf(const Lifecycle& lifecycle);
};

// whose timeline counts for this entity
struct TimelineReferenceComponent
{
    Entity TimelineEntity;
};

struct Lifecycle
{
    std::int32_t Duration;
    std::int32_t SinceFrame;
    std::int32_t UntilFrame;

    Lifecycle() = default;
    Lifecycle(std::int32_t sinceFrame, std::int32_t untilFrame)
        : Duration(untilFrame - sinceFrame),
          SinceFrame(sinceFrame),
          UntilFrame(untilFrame)
    {}

    bool ShouldBeActivatedAt(const TimelineComponent& timeline) const
    {
        // The current frame has no upper bound here. A span from 10 to 20 still activates at frame
        // 25, unless a skip has reached 20.
        return timeline.CurrentFrame >= SinceFrame && timeline.LastSkippedFrame < UntilFrame;
    }
    bool ShouldDieAt(std::int32_t time) const { return time >= UntilFrame; }
    float GetPassedFraction(std::int32_t timelineFrame) const
    {
        // An empty span counts as passed, which also avoids a division by zero. The result isn't
        // clamped: it is negative before SinceFrame and above 1 after UntilFrame.
        return Duration == 0 ? 1 : float(timelineFrame - SinceFrame) / float(Duration);
    }
};

inline void TimelineComponent::SkipToEndOf(const Lifecycle& lifecycle)
{
    // Marking the end as skipped rules out this lifecycle and those that end no later; one that
    // ends later can still activate.
    CurrentFrame = LastSkippedFrame = lifecycle.UntilFrame;
}

struct DeactivationTimer
{
    std::int32_t RemainingFrames;
    std::int32_t TotalFrames;

    DeactivationTimer() = default;
    explicit DeactivationTimer(std::int32_t frames) : RemainingFrames(frames), TotalFrames(frames) {}
    // at least one tick
    DeactivationTimer(float seconds, float fixedTimeStep);

    // Doesn't stop at zero, so further ticks take the passed fraction above 1.
    void Tick() { RemainingFrames--; }
    bool IsFinished() const { return RemainingFrames < 1; }
    float GetPassedTime(float fixedTimeStep) const { return fixedTimeStep * float(TotalFrames - RemainingFrames); }
    float GetPassedFraction() const
    {
        return TotalFrames == 0 ? 1 : float(TotalFrames - RemainingFrames) / float(TotalFrames);
    }
};

struct TagActivateRequest
{};

// in this tick
struct TagActivated
{};

}
