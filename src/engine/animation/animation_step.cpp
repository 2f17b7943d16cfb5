/*
 * Hooks animation into the frame loop, and into culling for renderers that come into view.
 */
#include "engine/animation/animation_step.h"

#include "engine/animation/animator.h"
#include "engine/animation/director.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/frame/culling.h"

namespace Lib::Engine
{

static void Animate()
{
    // One reading of the clock serves both, so directors and animators advance by the same time.
    const auto seconds = static_cast<float>(Clock::Delta());
    Director::AdvanceAll(seconds);
    Animator::AdvanceAll(seconds);
}

void InstallAnimationStep()
{
    SetStepWork(StepKind::Animators, &Animate);
    Culling::CameIntoView = &Animator::OnCameIntoView;
}

}
