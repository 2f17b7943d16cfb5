#pragma once

#include "screens/names.h"
#include "ui/modals/a_animated_modal_setting.h"
#include "ui/views/initializable_ref.h"

namespace Lib::Engine
{
class LineLayoutGroup;
}

namespace Lib::Engine::UI::View
{
class FixedProgressBar;
}

// The window of the crate that ads fill, from the whole down to one of its dots.

namespace App::Client::Meta::Views::Megacrate
{

struct AdProgressDotState
{
    bool Filled = false;
    bool Animated = false; // the next ad to watch
};

class AdProgressDotView final : public SceneBehaviour, public UI::IInitializable<AdProgressDotState>
{
public:
    // Three rings that widen and fade, one after the other.
    struct AnimationProperties
    {
        Ref<CanvasGroup> Glow0;
        Ref<CanvasGroup> Glow1;
        Ref<CanvasGroup> Glow2;
        float AnimTime = 1;       // seconds of a pulse
        float NextAnimTime = 0.5; // until the next

        static void Describe(TypeBuilder<AnimationProperties>& type);
    };

    void Init(const AdProgressDotState& data) override;

    static void Describe(TypeBuilder<AdProgressDotView>& type);

private:
    void OnDisabled() override { TearDown(); }

    void TearDown();
    Fiber AnimateGlow();
    void ShowGlow(float time);

    UI::BoolInitializableRef _yellowBorder;
    UI::BoolInitializableRef _activenessIndicator;
    AnimationProperties _animationProperties;
    FiberHandle _animationFiber;
};

struct AdsProgress
{
    int Watched = 0;
    int ToWatch = 0;

    // A server that asks for none has no crate to give.
    bool IsComplete() const { return ToWatch > 0 && Watched >= ToWatch; }
};

class MegacrateProgressView final : public SceneBehaviour, public UI::IInitializable<AdsProgress>
{
public:
    void Init(const AdsProgress& progress) override;

    // for the content step
    int DotCount() const { return static_cast<int>(_adDots.size()); }

    static void Describe(TypeBuilder<MegacrateProgressView>& type);

private:
    Ref<UI::View::FixedProgressBar> _fixedPointsProgressBar;
    std::vector<UI::InitializableRef<AdProgressDotState>> _adDots;
    UI::FloatInitializableRef _fillInitializable;
    Ref<RectTransform> _progressRect;
    Ref<TextLabel> _progressText;
    Ref<Lib::Engine::LineLayoutGroup> _dotsLayoutGroup;
};

// Progress until the last ad, then the button that opens the crate.
class MegacrateView final : public SceneBehaviour
{
public:
    void Init(const AdsProgress& progress, const Lib::Engine::Delegate<void()>& claim);

    static void Describe(TypeBuilder<MegacrateView>& type);

private:
    Ref<MegacrateProgressView> _progressView;
    UI::BoolInitializableRef _claimView;
    UI::ActionInitializableRef _claimButton;
};

// It shows how things stood when it was opened.
class MegacrateModalView final : public SceneBehaviour
{
public:
    class Setting final : public UI::ModalWindows::AAnimatedModalSetting<MegacrateModalView>
    {
    public:
        explicit Setting(const AdsProgress& progress) : _progress(progress) {}

    private:
        std::string BlueprintName() const override { return "MegacrateModalView"; }
        void InitView(MegacrateModalView& view) override { view.Init(_progress); }

        AdsProgress _progress;
    };

    void Init(const AdsProgress& progress);
    void CloseModal() { Setting::Hide<Setting>(); }

    static void Describe(TypeBuilder<MegacrateModalView>& type);

private:
    Ref<MegacrateView> _megacrateView;
};

}
