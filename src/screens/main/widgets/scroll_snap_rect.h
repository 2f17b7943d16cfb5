#pragma once

#include "core/bus/reactive_property.h"
#include "engine/scene/rect_transform.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/pointer_event.h"
#include "screens/names.h"

namespace Lib::Engine
{
class ScrollView;
}

namespace App::Client::Meta::Views
{

// The dots of a pager, as one thing to tap on: they are too near each other to be hit one by one.
class PagerDots final : public Button
{
public:
    const Lib::Engine::Vector2& TappedAt() const { return _tappedAt; } // in pixels

    void OnPointerClick(Lib::Engine::PointerEvent& event) override;

    static void Describe(TypeBuilder<PagerDots>& type);

private:
    Lib::Engine::Vector2 _tappedAt{0, 0};
};

// Makes a pager of its node's scroll view: it comes to rest on whole pages, and a short fast swipe turns exactly one.
//
// Along the pager, the content and the pages hang on the middle of their parents. Without pages nothing happens.
class ScrollSnapRect final : public SceneBehaviour, public Lib::Engine::IDragHandler, public Lib::Engine::IRectListener
{
public:
    static constexpr int START_INDEX = 0;

    // while the player drags, or picks a page
    Lib::Basis::BoolReactiveProperty IsSwitching;

    // before all else
    void InitComponent();

    // Both give the pages that it had back to their pool.
    void InitContent(std::vector<Ref<SceneNode>> pages);
    void ClearContent();

    bool HasContent() const { return !_scrollElementViews.empty(); }
    // the number of pages
    int GetMaxIndex() const { return static_cast<int>(_scrollElementViews.size()); }

    // Both stop at the ends, and end a slide that is under way.
    void SetPage(int index);
    void LerpToPage(int index, float duration);

    void NextScreen(float duration) { LerpToPage(_currentPageIndex + 1, duration); }
    void PreviousScreen(float duration) { LerpToPage(_currentPageIndex - 1, duration); }
    void SwitchToBegin() { LerpToPage(START_INDEX, _slideDuration); }
    // from the last one to the first
    void SwitchToNextScreen();

    void OnBeginDrag(Lib::Engine::PointerEvent&) override;
    void OnDrag(Lib::Engine::PointerEvent&) override;
    void OnEndDrag(Lib::Engine::PointerEvent&) override;

    static void Describe(TypeBuilder<ScrollSnapRect>& type);

private:
    using Vector2 = Lib::Engine::Vector2;

    void OnEnabled() override { FollowSize(); }
    void OnResized(Lib::Engine::RectAxes) override { FollowSize(); }

    int PageSize() const;
    void FollowSize();
    void SetPagePositions();
    void OnSlideEnded();
    int GetNearestPage() const;
    int PageAfterDrag() const;

    void InitPageSelection();
    void PlaceDots();
    void ClearPageSelection();
    void SetPageSelection(int index);
    void OnDotsTapped();
    void OnNextClicked() { NextScreen(_slideDuration); }
    void OnPreviousClicked() { PreviousScreen(_slideDuration); }

    // a swipe is fast when it takes fewer seconds and is longer than these, but shorter than a page
    float _fastSwipeThresholdTime = 0.3f;
    int _fastSwipeThresholdDistance = 200;
    float _slideDuration = 0.5f;
    float _slideOnDragDuration = 0.25f;
    Ref<Button> _prevButton; // both may be none
    Ref<Button> _nextButton;

    // Dots need both templates. The marker stands in place of the chosen one; a tap chooses the nearest.
    Ref<PagerDots> _pageSelectionIcons;
    Ref<SceneNode> _unselectedBlueprint;
    Ref<SceneNode> _selectedBlueprint;
    float _pageSelectionIntervalOverride = 0; // without one the dots share their parent's width

    Ref<Lib::Engine::ScrollView> _scrollRectComponent;
    Ref<RectTransform> _container;
    bool _horizontal = true;
    int _fastSwipeThresholdMaxLimit = 0; // the size of a page

    std::vector<Ref<SceneNode>> _scrollElementViews;
    std::vector<Vector2> _pagePositions; // of the container
    int _currentPageIndex = 0;
    Lib::Engine::Tween _slide;

    bool _isDragInProgress = false;
    double _timeStamp = 0;
    Vector2 _startPosition{0, 0};

    std::vector<Ref<SceneNode>> _pageSelectionBlueprints;
    Ref<SceneNode> _selectedBlueprintInstance;
    int _previousPageSelectionIndex = -1;
    Unsubscriber _buttonListeners;
};

}
