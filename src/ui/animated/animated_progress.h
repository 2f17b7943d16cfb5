#pragma once

#include "engine/ui/controls/slider.h"
#include "engine/ui/text_label.h"
#include "engine_support/pooling/poolable_object.h"
#include "engine_support/prefs/player_preference.h"
#include "engine_support/timing/weak_tween_ptr.h"

#include <optional>
#include <string>

namespace Lib::Engine::UI
{

// A bar with a counter that runs from one state to the next. For each level or cycle that is completed on the way it
// first "goes over": it fills up and begins again.
class AnimatedProgress final : public SceneBehaviour, public Pooling::ITearDown
{
public:
    struct MinMaxCurrent
    {
        int Min = 0;
        int Max = 0;
        int Current = 0; // above Max it counts whole cycles

        int CurrentCapped() const { return Max >= 1 ? Current % Max : Current; }

        // "0 100 250". With fewer than three parts all are 0, and so is a part that is no number.
        std::string ToString() const;
        static MinMaxCurrent Parse(std::string_view text);

        bool operator==(const MinMaxCurrent&) const = default;
    };

    // Keeps a state between runs; all 0 at first.
    class MinMaxCurrentPlayerPreference
    {
    public:
        explicit MinMaxCurrentPlayerPreference(std::string key) : _stored(std::move(key), "") {}

        MinMaxCurrent Value() const { return MinMaxCurrent::Parse(_stored.Value()); }
        void SetValue(const MinMaxCurrent& state) const { _stored.SetValue(state.ToString()); }

    private:
        Prefs::PlayerPreference<std::string> _stored;
    };

    using GoOverCount = Delegate<int(const MinMaxCurrent& last, const MinMaxCurrent& next)>;
    using StepCallback = Delegate<void(int value, int max)>;

    // Shows a state at once. With overflow, a value at or above its max fills the bar and is counted in full.
    void Init(const MinMaxCurrent& currentState, bool isTextSupported, bool isOverflowSupported);

    // Goes over once when the range has moved up.
    void Animate(const MinMaxCurrent& nextState);

    // Both may be empty. The callback comes after every step.
    void Animate(const MinMaxCurrent& nextState, const GoOverCount& goOverCount, const StepCallback& onStep);

    void TearDown() override { _animation.Kill(); }

    // 0 for what is no number
    static float RemapProgress(int min, int max, int current);

    static void Describe(TypeBuilder<AnimatedProgress>& type);

private:
    Tween FillTo(float end, const Delegate<void(float part)>& count) const;
    Tween GoOverStep(const MinMaxCurrent& next, const StepCallback& onStep);
    Tween FinalStep(const MinMaxCurrent& next, const StepCallback& onStep);
    int CountOf(const MinMaxCurrent& state) const
    {
        return _isOverflowSupported ? state.Current : state.CurrentCapped();
    }
    int CountedTo(int end, float part) const;
    void ShowCount(int value, int max);
    void EndStep(const MinMaxCurrent& next, int value, const StepCallback& onStep);

    float _progressAnimationTime = 1; // of each step
    float _animationStartDelay = 0;
    std::string _textFormat = "{0}/{1}";
    Ref<TextLabel> _text;
    Ref<Slider> _progressSlider;
    Color _overflowTextColor = Color::White();

    bool _isTextSupported = false;
    bool _isOverflowSupported = false;
    MinMaxCurrent _lastState;
    std::optional<Color> _defaultTextColor;
    WeakSequencePtr _animation;
};

}
