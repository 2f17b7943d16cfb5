/*
 * Builds two sample screens, one of scrolling lists and one of animated widgets. Each has an empty
 * route and a view whose Init takes that route and fills the widgets, while Describe names the
 * fields and operations for the type table. NumberedCell shows a number and reports a tap to the
 * ListsView above it. MotionView keeps one amount: Claim sends the coins off, and CountUp then
 * raises the amount and starts the animations of text, level and glow.
 */
#include "tests/support/sample_game/widget_screens.h"

#include "engine/describe/type_builder.h"
#include "engine/device/gyroscope.h"
#include "engine/input/input.h"
#include "engine/loop/clock.h"
#include "ui/animated/animated_progress.h"
#include "ui/animated/progress_bars.h"
#include "ui/effects/graphic_material_value_animator.h"
#include "ui/effects/video_slide_show.h"
#include "ui/elements/blocking_panel.h"
#include "ui/elements/hint.h"
#include "ui/elements/tap_only_button.h"
#include "ui/elements/ui_rect_swipe_detector.h"
#include "ui/flying/flying_items_component.h"
#include "ui/loop_scroll/loop_scroll_sources.h"
#include "ui/routing/register_route.h"

namespace Sample
{

using namespace Lib::Engine;
using namespace UI;
using namespace UI::Elements;
using namespace UI::LoopScroll;
using namespace UI::Routing;

struct ListsRoute final : IUIRoute
{
    static void Describe(TypeBuilder<ListsRoute>& type) { type.Define<IUIRoute>({}); }
};

struct MotionRoute final : IUIRoute
{
    static void Describe(TypeBuilder<MotionRoute>& type) { type.Define<IUIRoute>({}); }
};

class ListsView final : public SceneBehaviour, public IUIRouteView<ListsRoute>
{
public:
    void Init(const std::shared_ptr<ListsRoute>&) override
    {
        _rows->RefillCells();
        _ring->RefillCells();
        // Emplacing drops the source of an earlier Init before it builds the new one. The lambda
        // passes an amount on unchanged as the cell's item and ignores its second argument.
        _tileSource.emplace(*_tiles, _amounts, [](int amount, int) { return amount; });
    }

    void ScrollTo(int index) { _rows->ScrollToCell(index, 300'000); }
    void ShowTapped(int index) { _tapped->SetCaption("#" + std::to_string(index)); }

    static void Describe(TypeBuilder<ListsView>& type)
    {
        type.Define<SceneBehaviour>({FIELD(_rows), FIELD(_tiles), FIELD(_ring), FIELD(_tapped)});
        type.Operations({OPERATION(ScrollTo)});
    }

private:
    // The upper end of iota is left out, so this adds a hundred amounts, 100 to 199.
    void OnCreated() override { _amounts.AddRange(std::views::iota(100, 200)); }

    void OnUpdate() override
    {
        // There is no source before Init, so updates until then do nothing.
        if (_tileSource)
            _tileSource->Update();
    }

    Ref<LoopScrollRect> _rows;
    Ref<LoopScrollRect> _tiles;
    Ref<LoopScrollRect> _ring; // endless
    Ref<TextLabel> _tapped;
    Lib::Basis::ReactiveCollection<int> _amounts;
    // Declared after _amounts, so that it is destroyed before the collection it was built on.
    std::optional<LoopScrollReactiveDataSource<int, int>> _tileSource;
};

class NumberedCell final : public SceneBehaviour, public ILoopScrollItem<int>
{
public:
    void ScrollCellIndex(int index) { Init(index); }

    void Init(const int& number) override
    {
        _shown = number;
        _number->SetCaption(std::to_string(number));
        // The icons repeat: with three of them, number 100 takes 100 % 3 = 1, the second. At least
        // one must be set, as a remainder by zero is undefined.
        _icon->SetSprite(_icons[static_cast<unsigned>(number) % _icons.size()]);
    }

    static void Describe(TypeBuilder<NumberedCell>& type)
    {
        type.Define<SceneBehaviour>({FIELD(_number), FIELD(_icon), FIELD(_icons)});
        type.Operations({OPERATION(ScrollCellIndex)});
    }

private:
    void OnCreated() override
    {
        // The button is optional: a cell without one still shows its number but reports no taps.
        if (auto button = Node().FindComponent<TapOnlyButton>())
            button->OnTap.Add({this, &NumberedCell::Tap});
    }

    // Reads _shown at the moment of the tap, so a cell that has been given another number reports
    // the new one. The cell has to sit under a ListsView.
    void Tap() { Node().FindComponentAbove<ListsView>()->ShowTapped(_shown); }

    Ref<TextLabel> _number;
    Ref<Image> _icon;
    std::vector<Ref<Sprite>> _icons;
    int _shown = 0;
};

class MotionView final : public SceneBehaviour, public IUIRouteView<MotionRoute>
{
public:
    void Init(const std::shared_ptr<MotionRoute>&) override
    {
        _level->Init(LevelOf(_amount), true, false);
        _health->Set(3, 4);
        _dial->Init(0.7f);
        _slides->PreLoad();
        _slides->PlaySlide(0);
    }

    // The amount does not change here but in CountUp, which is handed over as the callback.
    void Claim() { _coins->Animate(reward, {}, {}, {}, {this, &MotionView::CountUp}); }

    void ToggleLift()
    {
        // The panel's own node tells whether it is shown, so there is no second flag to keep in
        // step.
        if (_panel->Node().IsActive())
            _panel->Hide();
        else
            _panel->ShowOnly(_lifted);
    }

    // a touch that is still going on would hide it
    void ShowHintSoon()
    {
        StartFiber(*this, [this]() -> Fiber {
            co_await Until([] { return Input::Touches().empty(); });
            Node().FindComponentBelow<Hint>(true)->Show();
        });
    }

    static void Describe(TypeBuilder<MotionView>& type)
    {
        type.Define<SceneBehaviour>({FIELD(_coins), FIELD(_money), FIELD(_level), FIELD(_health), FIELD(_dial),
                                     FIELD(_slides), FIELD(_swipes), FIELD(_panel), FIELD(_lifted), FIELD(_glow)});
        type.Operations({OPERATION(Claim), OPERATION(ToggleLift), OPERATION(ShowHintSoon)});
    }

private:
    static constexpr int reward = 100;

    // Amount 0 gives 60 of 100, and amount 100 gives 60 + 700 / 10 = 130, so a single reward
    // already passes the maximum. Multiplying before dividing keeps the integer division from
    // losing more than the last fraction.
    static AnimatedProgress::MinMaxCurrent LevelOf(int amount) { return {0, 100, 60 + amount * 7 / 10}; }

    void OnCreated() override
    {
        _slides->AddSlideHandleClickListeners({_slides, &VideoSlideShow::PlaySlide});
        // The handler holds its own copy of the reference and does not go through the view. A
        // swipe to the left goes on, and one in another direction goes back.
        _swipes->OnSwipe.Add([slides = _slides](const SwipeData& swipe) {
            swipe.Direction == SwipeDirection::Left ? slides->PlayNextSlide() : slides->PlayPreviousSlide();
        });
    }

    // in place of a hand that holds the phone
    void OnUpdate() override
    {
        Gyroscope::Attitude = FromEuler({0, 10 * static_cast<float>(std::sin(Clock::Now())), 0});
    }

    void CountUp()
    {
        // The exchange stores the new amount and returns the old one: the first claim counts from
        // 0 to 100, the second from 100 to 200, even if the text has not reached 100 yet.
        const int before = std::exchange(_amount, _amount + reward);
        TweenTo([before] { return before; }, [money = _money](int shown) { money->SetCaption(std::to_string(shown)); },
                _amount, 0.4)
            .SetTarget(this);
        // Needs the amount that was raised above. The lambda measures a step as the difference
        // between the two levels' shares of their maximum.
        _level->Animate(LevelOf(_amount),
                        [](auto& last, auto& next) { return next.Current / next.Max - last.Current / last.Max; }, {});
        _glow->Animate(0, 1, {});
    }

    Ref<FlyingItems::FlyingItemsComponent> _coins;
    Ref<TextLabel> _money;
    Ref<AnimatedProgress> _level;
    Ref<BasicProgressBar> _health;
    Ref<RadialProgressBar> _dial;
    Ref<VideoSlideShow> _slides;
    Ref<UiRectSwipeDetector> _swipes;
    Ref<BlockingPanel> _panel;
    Ref<SceneNode> _lifted;
    Ref<GraphicMaterialValueAnimator> _glow;
    int _amount = 0;
};

void RegisterWidgetScreenTypes(TypeTable& types)
{
    RegisterRoute<ListsRoute>(types);
    RegisterRoute<MotionRoute>(types);
    types.Add<ListsView>();
    types.Add<NumberedCell>();
    types.Add<MotionView>();
}

}
