#pragma once

#include "battle/foundation/model/meta_inventory_item.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/cards/stat_views.h"

#include <optional>

namespace Lib::Engine
{
class Slider;
}

// An item's level and experience, and how they run to those of a preview. All forget what they showed when they go off.

namespace App::Client::Meta::Views
{

using Mechanic::Inventory::Model::MetaInventoryItem;

struct ItemData
{
    MetaInventoryItem Item;
    int ExtractedExp = 0;
    int ItemResultLevel = 0;

    bool IsEqual(const ItemData& other) const;
    bool IsResultLevelUp() const { return Item.Level < ItemResultLevel; }
    bool IsLevelUp(const ItemData& other) const { return Item.Level < other.Item.Level; }

    // the experience inside the result's level
    int GetExpReminder() const;
};

// A badge that counts level by level.
class ItemLevelView final : public SceneBehaviour
{
public:
    static constexpr const char* KEY_ITEM_LEVEL = "{{inventory.item_level.title}}";
    static constexpr const char* KEY_ITEM_MAX_LEVEL = "{{inventory.maxed_out_item_level.title}}";

    void Init(int itemLevel, int itemResultLevel, bool isMaxLevel);
    void ResetInitialState(int level, bool isMaxLevel);

    void TestUpdateToMaxLevel() { Init(1, 5, true); }
    void TestUpdateToMinLevel() { Init(1, 1, false); }
    void TestUpdateToHalf() { Init(1, 3, false); }

    static void Describe(TypeBuilder<ItemLevelView>& type);

private:
    void OnDisabled() override;

    void CountUp(int from, int to, const Lib::Engine::Color& color, const Lib::Engine::Sequence& sequence);
    void CountDown(int from, int to, const Lib::Engine::Sequence& sequence);
    void SetInitialState(bool isMaxLevel);
    void SetIntermediateState(int level);
    void SetState(bool isRaised, bool isMaxLevel);

    Lib::Engine::Color _defaultColor = Lib::Engine::Color::White();
    Lib::Engine::Color _newLevelColor = Lib::Engine::Color::White();
    Ref<Image> _background;
    Ref<TextLabel> _levelValue;
    Ref<TextLabel> _itemLevelTitle;
    float _levelChangeDuration = 0.5f;
    Ref<SceneNode> _levelUpAnimation;
    Ref<SceneNode> _levelUpStartAnimation;

    Lib::Engine::WeakSequencePtr _tweenSequencePtr;
    int _previousLevelValue = 0; // 0: none yet
};

// Two bars in one place: on top the item's own progress, below it the preview. Each runs through whole levels.
class AnimatedProgressBarView final : public SceneBehaviour
{
public:
    static constexpr const char* DEFAULT_EXP_FORMAT = "{0}/{1}";

    void Init(const MetaInventoryItem& item, int extractedExp, int itemResultLevel);
    void ResetSliders();

    void TestSliderRewindForward() { MoveForward(StartSequence(), _topSlider, 3, TopValue()); }
    void TestSliderRewindBackwards() { MoveBackward(StartSequence(), _topSlider, 3, TopValue()); }

    static void Describe(TypeBuilder<AnimatedProgressBarView>& type);

private:
    using Bar = Ref<Lib::Engine::Slider>;
    using Sequence = Lib::Engine::Sequence;

    void OnCreated() override { ResetSliders(); }
    void OnDisabled() override;

    Sequence StartSequence();
    float TopValue() const;
    void Animate(const Sequence& sequence, const ItemData& from, const ItemData& to);
    void MoveForward(const Sequence& sequence, const Bar& bar, int levels, float end) const;
    void MoveBackward(const Sequence& sequence, const Bar& bar, int levels, float end) const;
    void RewindToStart(const Sequence& sequence, const Bar& bar) const;
    void JumpAndFadeIn(const Sequence& sequence, const Bar& bar, float value) const;
    void AnimateText(const Sequence& sequence, int end, std::string format, int requirement);

    std::string _progressValueFormat = DEFAULT_EXP_FORMAT;
    Bar _topSlider; // each with a canvas group
    Bar _bottomSlider;
    Ref<TextLabel> _progressValue;
    float _sliderChangeDuration = 0.5f;
    float _sliderFadeDuration = 0.3f;

    Lib::Engine::WeakSequencePtr _tweenSequencePtr;
    std::optional<ItemData> _previousItemData;
    int _lastExpCounterValue = 0;
};

class ImprovementProgressView final : public SceneBehaviour
{
public:
    void Init(const MetaInventoryItem& item, int extractedExp, int itemResultLevel);

    static void Describe(TypeBuilder<ImprovementProgressView>& type);

private:
    void OnDisabled() override { _itemId.reset(); }

    std::string _expFormat = "+{0}";
    Ref<ItemLevelView> _itemLevelView;
    Ref<TextLabel> _extractedExpValue;
    Ref<AnimatedProgressBarView> _animatedProgressBarView;

    std::optional<std::uint32_t> _itemId;
};

// The level to come, and what it adds to each stat.
class ItemNextLevelDiffView final : public SceneBehaviour
{
public:
    static constexpr const char* LEVEL_SHORT_KEY = "item_stat.level.short";

    Ref<Views::DiffListView> DiffListView;

    void Init(int newLevel, const Configs::StatsModifier& modifiers);
    void SetInactive();

    static void Describe(TypeBuilder<ItemNextLevelDiffView>& type);

private:
    void Light(bool isOn);

    Ref<TextLabel> _nextLevel;
    Ref<Image> _background;
};

}
