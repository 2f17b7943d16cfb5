#include "screens/inventory/improvement/progress_views.h"

#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

bool ItemData::IsEqual(const ItemData& other) const
{
    auto figures = [](auto& data) {
        return std::tuple(data.Item.Id, data.Item.Experience, data.Item.Level, data.ExtractedExp, data.ItemResultLevel);
    };
    return figures(*this) == figures(other);
}

int ItemData::GetExpReminder() const
{
    int left = ExtractedExp + Item.Experience;
    for (int level = Item.Level; level < ItemResultLevel; ++level)
        left -= Item.Config->GetExperienceRequirementForLevel(level);
    return left;
}

// -- the badge

void ItemLevelView::Init(int itemLevel, int itemResultLevel, bool isMaxLevel)
{
    _tweenSequencePtr.Kill(true);
    const int from = std::exchange(_previousLevelValue, itemResultLevel);
    const int shown = from != 0 ? from : itemLevel;
    if (shown == itemResultLevel)
    {
        itemLevel < shown ? SetIntermediateState(shown) : SetInitialState(isMaxLevel);
        return WriteNumber(_levelValue, shown);
    }

    const auto sequence = MakeSequence().SetTarget(this);
    _tweenSequencePtr.SetTween(sequence);
    if (shown < itemResultLevel)
        CountUp(shown, itemResultLevel, itemLevel < itemResultLevel ? _newLevelColor : _defaultColor, sequence);
    else
        CountDown(shown, itemResultLevel, sequence);

    if (shown < itemResultLevel && isMaxLevel)
        sequence.OnComplete([this] { SetState(true, true); });
    else if (shown > itemResultLevel && itemResultLevel == itemLevel)
        sequence.OnComplete([this] { SetInitialState(false); });
}

void ItemLevelView::CountUp(int from, int to, const Color& color, const Sequence& sequence)
{
    for (int level = from + 1; level <= to; ++level)
        sequence
            .Append(TweenTo([start = _background->GetColor()] { return start; },
                            [image = _background](const Color& now) { image->SetColor(now); }, color,
                            _levelChangeDuration))
            .AppendCallback([this] { ShowPart(_levelUpStartAnimation, true); })
            .AppendInterval(_levelChangeDuration)
            .AppendCallback([this, level] { SetIntermediateState(level); });
}

void ItemLevelView::CountDown(int from, int to, const Sequence& sequence)
{
    for (int level = from - 1; level >= to; --level)
        sequence.AppendInterval(_levelChangeDuration).AppendCallback([this, level] { SetIntermediateState(level); });
}

void ItemLevelView::ResetInitialState(int level, bool isMaxLevel)
{
    _tweenSequencePtr.Kill(true);
    _previousLevelValue = 0;
    SetInitialState(isMaxLevel);
    WriteNumber(_levelValue, level);
}

void ItemLevelView::SetInitialState(bool isMaxLevel)
{
    _background->SetColor(_defaultColor);
    SetState(false, isMaxLevel);
}

void ItemLevelView::SetIntermediateState(int level)
{
    SetState(true, false);
    WriteNumber(_levelValue, level);
}

void ItemLevelView::SetState(bool isRaised, bool isMaxLevel)
{
    ShowPart(_levelUpAnimation, isRaised);
    ShowPart(_levelUpStartAnimation, false);
    WriteText(_itemLevelTitle, isMaxLevel ? KEY_ITEM_MAX_LEVEL : KEY_ITEM_LEVEL);
}

void ItemLevelView::OnDisabled()
{
    _previousLevelValue = 0;
    _tweenSequencePtr.Kill();
}

// -- the bar

static CanvasGroup& GroupOf(const Ref<Slider>& bar) { return *bar->Node().FindComponent<CanvasGroup>(); }

static void Put(const Ref<Slider>& bar, float value, float alpha)
{
    bar->SetValue(value);
    GroupOf(bar).SetAlpha(alpha);
}

static float PreviewProgress(const ItemData& data)
{
    auto& config = *data.Item.Config;
    if (data.ItemResultLevel >= config.GetMaxLevel())
        return 1;
    return static_cast<float>(data.GetExpReminder()) /
           static_cast<float>(config.GetExperienceRequirementForLevel(data.ItemResultLevel));
}

void AnimatedProgressBarView::Init(const MetaInventoryItem& item, int extractedExp, int itemResultLevel)
{
    const ItemData data{item, extractedExp, itemResultLevel};
    if (_previousItemData && _previousItemData->IsEqual(data))
        return;
    _tweenSequencePtr.Kill(true);
    // no count runs on from another item's figures, or another level's
    if (!_previousItemData || _previousItemData->Item.Level != item.Level)
        _lastExpCounterValue = item.Experience;

    const int maxLevel = item.Config->GetMaxLevel();
    const bool isAtMaxLevel = item.Level >= maxLevel;
    const int requirement =
        item.Config->GetExperienceRequirementForLevel(std::max(std::min(item.Level, maxLevel - 1), 1));
    if (!_previousItemData)
    {
        _previousItemData = {item, extractedExp, item.Level};
        Put(_topSlider, item.ExperienceProgress(), 1);
        Put(_bottomSlider, item.ExperienceProgress(), 1);
        return WriteValue(_progressValue, isAtMaxLevel ? "" : Format(DEFAULT_EXP_FORMAT, item.Experience, requirement));
    }

    const auto sequence = StartSequence();
    Animate(sequence, std::exchange(*_previousItemData, data), data);
    if (isAtMaxLevel)
        WriteValue(_progressValue, "");
    else
        AnimateText(sequence, extractedExp + item.Experience,
                    extractedExp > 0 ? _progressValueFormat : DEFAULT_EXP_FORMAT, requirement);
}

Sequence AnimatedProgressBarView::StartSequence()
{
    _tweenSequencePtr.Kill(true);
    _tweenSequencePtr.SetTween(MakeSequence().SetTarget(this));
    return _tweenSequencePtr.Tween();
}

float AnimatedProgressBarView::TopValue() const { return _topSlider->Value(); }

void AnimatedProgressBarView::Animate(const Sequence& sequence, const ItemData& from, const ItemData& to)
{
    const int previewedLevels = to.ItemResultLevel - from.ItemResultLevel;
    if (to.ExtractedExp < from.ExtractedExp)
    {
        MoveBackward(sequence, _bottomSlider, std::abs(previewedLevels), PreviewProgress(to));
        if (!to.IsResultLevelUp())
            JumpAndFadeIn(sequence, _topSlider, to.Item.ExperienceProgress());
        return;
    }

    if (to.IsResultLevelUp())
        RewindToStart(sequence, _topSlider);
    else
        MoveForward(sequence, _topSlider, to.Item.Level - from.Item.Level, to.Item.ExperienceProgress());
    if (from.IsLevelUp(to))
        RewindToStart(sequence, _bottomSlider);
    else
        MoveForward(sequence, _bottomSlider, previewedLevels, PreviewProgress(to));
}

void AnimatedProgressBarView::MoveForward(const Sequence& sequence, const Bar& bar, int levels, float end) const
{
    for (int level = 0; level < levels; ++level)
    {
        sequence.Append(TweenTo(*bar, &Slider::Value, &Slider::SetValue, bar->Max(), _sliderChangeDuration));
        RewindToStart(sequence, bar);
    }
    sequence.Append(TweenTo(*bar, &Slider::Value, &Slider::SetValue, end, _sliderChangeDuration));
}

void AnimatedProgressBarView::MoveBackward(const Sequence& sequence, const Bar& bar, int levels, float end) const
{
    for (int level = 0; level < levels; ++level)
    {
        sequence.Append(TweenTo(*bar, &Slider::Value, &Slider::SetValue, bar->Min(), _sliderChangeDuration));
        sequence.AppendCallback([bar] { GroupOf(bar).SetAlpha(0); });
        JumpAndFadeIn(sequence, bar, bar->Max());
    }
    sequence.Append(TweenTo(*bar, &Slider::Value, &Slider::SetValue, end, _sliderChangeDuration));
}

void AnimatedProgressBarView::RewindToStart(const Sequence& sequence, const Bar& bar) const
{
    sequence.Append(TweenTo(GroupOf(bar), &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0.0f, _sliderFadeDuration))
        .AppendCallback([bar] { Put(bar, bar->Min(), 1); });
}

void AnimatedProgressBarView::JumpAndFadeIn(const Sequence& sequence, const Bar& bar, float value) const
{
    sequence.AppendCallback([bar, value] { bar->SetValue(value); })
        .Append(TweenTo(GroupOf(bar), &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1.0f, _sliderFadeDuration));
}

void AnimatedProgressBarView::AnimateText(const Sequence& sequence, int end, std::string format, int requirement)
{
    auto show = [this, format = std::move(format), requirement](int value) {
        WriteValue(_progressValue, Format(format, value, requirement));
    };
    sequence.OnUpdate([this, show, end] {
        const double part = _tweenSequencePtr.Tween().ElapsedFraction();
        show(TruncTo<int>(std::lerp(_lastExpCounterValue, end, part * (2 - part))));
    });
    sequence.OnComplete([this, show, end] { show(_lastExpCounterValue = end); });
}

void AnimatedProgressBarView::ResetSliders()
{
    Put(_topSlider, _topSlider->Min(), 1);
    Put(_bottomSlider, _bottomSlider->Min(), 1);
    if (_previousItemData)
        _previousItemData = {_previousItemData->Item, 0, _previousItemData->Item.Level};
}

void AnimatedProgressBarView::OnDisabled()
{
    _previousItemData.reset();
    _tweenSequencePtr.Kill();
}

// -- both, and the gain

void ImprovementProgressView::Init(const MetaInventoryItem& item, int extractedExp, int itemResultLevel)
{
    const int maxLevel = item.Config->GetMaxLevel();
    if (std::exchange(_itemId, item.Id) != item.Id)
        _itemLevelView->ResetInitialState(item.Level, itemResultLevel == maxLevel);
    _itemLevelView->Init(item.Level, itemResultLevel, itemResultLevel == maxLevel);
    _animatedProgressBarView->Init(item, extractedExp, itemResultLevel);
    ShowPart(_extractedExpValue, item.Level < maxLevel);
    WriteValue(_extractedExpValue, Format(_expFormat, extractedExp));
}

void ItemNextLevelDiffView::Init(int newLevel, const Configs::StatsModifier& modifiers)
{
    Light(true);
    WriteText(_nextLevel, std::to_string(newLevel) + Wrapped(LEVEL_SHORT_KEY));
    DiffListView->Init(modifiers);
}

void ItemNextLevelDiffView::SetInactive()
{
    Light(false);
    DiffListView->SetInactive();
}

void ItemNextLevelDiffView::Light(bool isOn)
{
    ShowPart(_nextLevel, isOn);
    SetOpacity(*_background, isOn ? 1 : 0.5f);
}

void ItemLevelView::Describe(TypeBuilder<ItemLevelView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_defaultColor), FIELD(_newLevelColor), FIELD(_background, .Required = true),
                                 FIELD(_levelValue), FIELD(_itemLevelTitle), FIELD(_levelChangeDuration),
                                 FIELD(_levelUpAnimation), FIELD(_levelUpStartAnimation)});
}

void AnimatedProgressBarView::Describe(TypeBuilder<AnimatedProgressBarView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_progressValueFormat), FIELD(_topSlider, .Required = true),
                                 FIELD(_bottomSlider, .Required = true), FIELD(_progressValue),
                                 FIELD(_sliderChangeDuration), FIELD(_sliderFadeDuration)});
}

void ImprovementProgressView::Describe(TypeBuilder<ImprovementProgressView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_expFormat), FIELD(_itemLevelView, .Required = true), FIELD(_extractedExpValue),
                                 FIELD(_animatedProgressBarView, .Required = true)});
}

void ItemNextLevelDiffView::Describe(TypeBuilder<ItemNextLevelDiffView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_nextLevel), FIELD(DiffListView, .Required = true), FIELD(_background, .Required = true)});
}

}
