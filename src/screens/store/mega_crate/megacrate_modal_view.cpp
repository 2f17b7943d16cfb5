#include "screens/store/mega_crate/megacrate_modal_view.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/layout/line_layout_group.h"
#include "meta/ads/ads_messages.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "ui/views/int_views.h"

namespace App::Client::Meta::Views::Megacrate
{

using namespace Lib::Engine;

// -- a dot

static constexpr float RingSize = 100;
static constexpr float RingTime = 0.66f; // of a pulse
static constexpr float NextRing = 0.165f;

void AdProgressDotView::Init(const AdProgressDotState& data)
{
    TearDown();
    _activenessIndicator.Init(data.Filled);
    _yellowBorder.Init(data.Filled || data.Animated);
    if (data.Animated)
        _animationFiber = StartFiber(*this, AnimateGlow());
}

void AdProgressDotView::TearDown()
{
    _animationFiber.Stop();
    for (auto& ring : {_animationProperties.Glow0, _animationProperties.Glow1, _animationProperties.Glow2})
        RectOf(*ring).SetSizeDelta({RingSize, RingSize});
    _activenessIndicator.Init(false);
    _yellowBorder.Init(false);
}

Fiber AdProgressDotView::AnimateGlow()
{
    while (true)
    {
        for (float time = 0; time <= 1;
             time += static_cast<float>(Clock::SmoothDelta()) / _animationProperties.AnimTime)
        {
            ShowGlow(time);
            co_await NextFrame();
        }
        co_await Seconds(_animationProperties.NextAnimTime);
    }
}

void AdProgressDotView::ShowGlow(float time)
{
    for (auto& ring : {_animationProperties.Glow0, _animationProperties.Glow1, _animationProperties.Glow2})
    {
        const float part = std::clamp(time / RingTime, 0.f, 1.f);
        ring->SetAlpha(std::clamp(0.99f - part, 0.f, 1.f));
        RectOf(*ring).SetSizeDelta(Vector2(RingSize + RingSize * part));
        time -= NextRing;
    }
}

// -- the way to the crate

void MegacrateProgressView::Init(const AdsProgress& progress)
{
    const auto [watched, toWatch] = progress;
    _fixedPointsProgressBar->Init(toWatch);

    auto& dots = _dotsLayoutGroup->Node();
    const float dotWidth = dots.Children().front()->FindComponent<RectTransform>()->Size().x;
    _progressRect->SetSizeDelta(
        {(_dotsLayoutGroup->Spacing() + dotWidth) * static_cast<float>(toWatch - 1), _progressRect->SizeDelta().y});
    _fillInitializable.Init(toWatch < 2 ? static_cast<float>(watched == toWatch)
                                        : static_cast<float>(watched - 1) / static_cast<float>(toWatch - 1));
    WriteValue(_progressText, Format("<color=#00C4FF>{0}</color> {1}/{2}",
                                     Translated("ad_rewards.megabundle.watch_counter"), watched, toWatch));

    for (int dot = 0; dot < toWatch; ++dot)
    {
        if (dot == DotCount())
            return Logging::DebugLogger::LogError("MegacrateProgressView",
                                                  "Not enough Ad Dots to show progress properly!");
        _adDots[static_cast<std::size_t>(dot)].Init({dot < watched, dot == watched});
    }
}

void MegacrateView::Init(const AdsProgress& progress, const Delegate<void()>& claim)
{
    _claimView.Init(progress.IsComplete());
    ShowPart(_progressView, !progress.IsComplete());
    if (progress.IsComplete())
        _claimButton.Init(claim);
    else
        _progressView->Init(progress);
}

void MegacrateModalView::Init(const AdsProgress& progress)
{
    _megacrateView->Init(progress, [] {
        PublishMessage<Mechanic::Ads::Client::OpenAdsMegaCrateMessage>();
        Setting::Hide<Setting>();
    });
}

void AdProgressDotView::AnimationProperties::Describe(TypeBuilder<AnimationProperties>& type)
{
    type.Define({FIELD(Glow0, .Required = true), FIELD(Glow1, .Required = true), FIELD(Glow2, .Required = true),
                 FIELD(AnimTime), FIELD(NextAnimTime)});
}

void AdProgressDotView::Describe(TypeBuilder<AdProgressDotView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_yellowBorder), FIELD(_activenessIndicator), FIELD(_animationProperties)});
}

void MegacrateProgressView::Describe(TypeBuilder<MegacrateProgressView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_fixedPointsProgressBar, .Required = true), FIELD(_adDots),
                                 FIELD(_fillInitializable), FIELD(_progressRect, .Required = true),
                                 FIELD(_progressText), FIELD(_dotsLayoutGroup, .Required = true)});
}

void MegacrateView::Describe(TypeBuilder<MegacrateView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_progressView, .Required = true), FIELD(_claimView), FIELD(_claimButton)});
}

void MegacrateModalView::Describe(TypeBuilder<MegacrateModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_megacrateView, .Required = true)});
    type.Operations({OPERATION(CloseModal)});
}

}
