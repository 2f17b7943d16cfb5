#include "engine/tween/tween.h"

#include "engine/loop/application.h"
#include "engine/loop/frame_clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/tween/tween_statistics.h"

#include <utility>
#include <vector>

namespace Lib::Engine
{

// all that play, in the order of their making
static std::vector<std::shared_ptr<TweenState>> tweens;

Tween StartTween(std::shared_ptr<TweenState> tween)
{
    tweens.push_back(tween);
    return Tween(std::move(tween));
}

// Callbacks may start more and kill any, so places are kept and nothing is erased meanwhile.
template <class Visit>
static void VisitTweens(Visit visit)
{
    for (std::size_t i = 0, count = tweens.size(); i < count && i < tweens.size(); ++i)
        if (auto tween = tweens[i]; tween->IsAlive() && !tween->IsPart())
            visit(*tween);
}

static void RunTweens()
{
    const auto now = CurrentFrameClock().Now();
    VisitTweens([&](TweenState& tween) { tween.Advance(now); });
    std::erase_if(tweens, [](auto& tween) { return !tween->IsAlive() || tween->IsPart(); });
}

int LiveTweenCount()
{
    int count = 0;
    VisitTweens([&](TweenState&) { ++count; });
    return count;
}

void KillTweens(const TweenId& targetOrId, TweenEnd end)
{
    VisitTweens([&](TweenState& tween) {
        if (tween.Id == targetOrId || (tween.Target && TweenId(*tween.Target) == targetOrId))
            tween.Kill(end);
    });
}

static void DropTweens()
{
    for (auto& tween : std::exchange(tweens, {}))
        tween->Drop();
}

void InstallTweenStep()
{
    DropTweens();
    SetStepWork(StepKind::Tweens, &RunTweens);
    Quitting().Add(&DropTweens);
}

}
