#include "ui/animated/animated_progress.h"

#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

#include <ranges>

namespace Lib::Engine::UI
{

std::string AnimatedProgress::MinMaxCurrent::ToString() const { return Format("{0} {1} {2}", Min, Max, Current); }

AnimatedProgress::MinMaxCurrent AnimatedProgress::MinMaxCurrent::Parse(std::string_view text)
{
    std::vector<int> numbers;
    for (auto part : std::views::split(text, ' '))
        numbers.push_back(TryParseInt<int>(std::string_view(part)).value_or(0));
    return numbers.size() < 3 ? MinMaxCurrent{} : MinMaxCurrent{numbers[0], numbers[1], numbers[2]};
}

float AnimatedProgress::RemapProgress(int min, int max, int current)
{
    const float part = (float(current) - float(min)) / (float(max) - float(min));
    return std::isnan(part) ? 0 : part;
}

void AnimatedProgress::Init(const MinMaxCurrent& currentState, bool isTextSupported, bool isOverflowSupported)
{
    _animation.Kill();
    _lastState = currentState;
    _isTextSupported = isTextSupported;
    _isOverflowSupported = isOverflowSupported;

    ShowCount(CountOf(currentState), currentState.Max);
    _progressSlider->SetValue(RemapProgress(currentState.Min, currentState.Max, CountOf(currentState)));
    if (isTextSupported && !_defaultTextColor)
        _defaultTextColor = _text->GetColor();
}

void AnimatedProgress::Animate(const MinMaxCurrent& nextState)
{
    Animate(nextState, [](const MinMaxCurrent& last, const MinMaxCurrent& next) { return int(next.Min >= last.Max); },
            {});
}

void AnimatedProgress::Animate(const MinMaxCurrent& nextState, const GoOverCount& goOverCount,
                               const StepCallback& onStep)
{
    _animation.Kill();
    const auto steps = MakeSequence().AppendInterval(_animationStartDelay).LinkTo(Node(), WhenNodeIsOff::Pause);
    _animation.SetTween(steps);
    for (int left = goOverCount ? goOverCount(_lastState, nextState) : 0; left > 0; --left)
        steps.Append(GoOverStep(nextState, onStep));
    steps.Append(FinalStep(nextState, onStep));
}

// Tells `count` the part of its time that has passed.
Tween AnimatedProgress::FillTo(float end, const Delegate<void(float part)>& count) const
{
    auto fill = TweenTo(*_progressSlider, &Slider::Value, &Slider::SetValue, std::clamp(end, 0.0f, 1.0f),
                        _progressAnimationTime);

    // a tween that held itself would never be freed
    return fill.OnUpdate([self = std::weak_ptr(fill.Shared()), count] {
        count(static_cast<float>(Tween(self.lock()).ElapsedFraction()));
    });
}

Tween AnimatedProgress::GoOverStep(const MinMaxCurrent& next, const StepCallback& onStep)
{
    const Ref<AnimatedProgress> self = this;
    auto count = [self](float part) {
        self->ShowCount(self->CountedTo(self->_lastState.Max, part), self->_lastState.Max);
    };
    return FillTo(1, count).OnComplete([self, next, onStep] {
        const auto last = self->_lastState;
        self->_progressSlider->SetValue(0);
        self->ShowCount(last.Min, last.Max);
        self->EndStep(next, last.Max < 1 ? 0 : TruncTo<int>(double(last.Max) * (double(last.Current / last.Max) + 1)),
                      onStep);
    });
}

Tween AnimatedProgress::FinalStep(const MinMaxCurrent& next, const StepCallback& onStep)
{
    const Ref<AnimatedProgress> self = this;
    const bool overflows = _isOverflowSupported && next.Current >= next.Max;
    auto count = [self, next, overflows](float part) {
        const int shown = self->CountedTo(overflows ? next.Current : next.CurrentCapped(), part);
        self->ShowCount(shown, next.Max);
        if (self->_isTextSupported)
            self->_text->SetColor(overflows && shown >= next.Max ? self->_overflowTextColor : *self->_defaultTextColor);
    };
    return FillTo(overflows ? 1 : RemapProgress(next.Min, next.Max, next.CurrentCapped()), count)
        .OnComplete([self, next, onStep] { self->EndStep(next, next.Current, onStep); });
}

int AnimatedProgress::CountedTo(int end, float part) const
{
    return TruncTo<int>(std::lerp(double(CountOf(_lastState)), double(end), Eased(part, Ease::OutQuad)));
}

void AnimatedProgress::ShowCount(int value, int max)
{
    if (_isTextSupported)
        _text->SetCaption(Format(_textFormat, value, max));
}

void AnimatedProgress::EndStep(const MinMaxCurrent& next, int value, const StepCallback& onStep)
{
    _lastState = {next.Min, next.Max, value};
    if (onStep)
        onStep(value, next.Max);
}

void AnimatedProgress::Describe(TypeBuilder<AnimatedProgress>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_progressAnimationTime),
        FIELD(_animationStartDelay),
        FIELD(_textFormat),
        FIELD(_text),
        FIELD(_progressSlider, .Required = true),
        FIELD(_overflowTextColor),
    });
}

}
