#include "screens/main/widgets/scroll_snap_rect.h"

#include "core/bus/reactive_bridge_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/copying.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine_support/pooling/object_pool.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Lib::Basis::AddListenerWith;
using Pooling::ObjectPool;

static void ReturnAll(std::vector<Ref<SceneNode>>& nodes)
{
    for (auto& node : std::exchange(nodes, {}))
        if (node)
            ObjectPool::ReturnOrDestroy(*node);
}

void ScrollSnapRect::InitComponent()
{
    _scrollRectComponent = Node().FindComponent<ScrollView>();
    _container = _scrollRectComponent->Content();
    _horizontal = _scrollRectComponent->Axes != RectAxes::Vertical;
}

void ScrollSnapRect::InitContent(std::vector<Ref<SceneNode>> pages)
{
    ClearContent();
    _scrollElementViews = std::move(pages);
    if (!HasContent())
        return;

    SetPagePositions();
    InitPageSelection();
    SetPage(START_INDEX);
    if (_nextButton)
        AddListenerWith(_nextButton->OnClick(), {this, &ScrollSnapRect::OnNextClicked}, _buttonListeners);
    if (_prevButton)
        AddListenerWith(_prevButton->OnClick(), {this, &ScrollSnapRect::OnPreviousClicked}, _buttonListeners);
}

void ScrollSnapRect::ClearContent()
{
    _slide.Kill();
    _buttonListeners.UnsubscribeAll();
    _pagePositions.clear();
    ReturnAll(_scrollElementViews);
    ClearPageSelection();
}

int ScrollSnapRect::PageSize() const { return TruncTo<int>(RectOf(*this).Size()[_horizontal ? 0 : 1]); }

void ScrollSnapRect::FollowSize()
{
    if (!HasContent() || PageSize() == _fastSwipeThresholdMaxLimit)
        return;

    SetPagePositions();
    PlaceDots();
    SetPage(_currentPageIndex);
}

void ScrollSnapRect::SetPagePositions()
{
    const int size = _fastSwipeThresholdMaxLimit = PageSize();
    const int length = GetMaxIndex() * size;
    const auto along = [&](int units) { return (_horizontal ? Vector2(1, 0) : Vector2(0, 1)) * float(units); };
    _container->SetSizeDelta(along(length));

    _pagePositions.clear();
    for (int i = 0; auto& page : _scrollElementViews)
    {
        const int fromMiddle = size / 2 - length / 2 + i++ * size;
        const auto position = along(_horizontal ? fromMiddle : -fromMiddle);
        page->SetParent(&_container->Node(), false);
        page->GetTransform().SetLocalScale(Vector3(1));
        Deref(FindRect(*page)).SetAnchoredPosition(position);
        _pagePositions.push_back(-position);
    }
}

void ScrollSnapRect::SetPage(int index)
{
    if (!HasContent())
        return;

    _slide.Kill();
    _currentPageIndex = std::clamp(index, 0, GetMaxIndex() - 1);
    OnSlideEnded();
}

void ScrollSnapRect::LerpToPage(int index, float duration)
{
    if (!HasContent())
        return;

    _slide.Kill();
    _currentPageIndex = std::clamp(index, 0, GetMaxIndex() - 1);
    _scrollRectComponent->StopMovement();
    _slide = TweenTo(*_container, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                     _pagePositions[_currentPageIndex], duration, {.Snapping = true})
                 .SetEase(Ease::Linear)
                 .OnComplete({this, &ScrollSnapRect::OnSlideEnded});
}

void ScrollSnapRect::OnSlideEnded()
{
    _container->SetAnchoredPosition(_pagePositions[_currentPageIndex]);
    _scrollRectComponent->StopMovement();
    SetPageSelection(_currentPageIndex);
}

void ScrollSnapRect::SwitchToNextScreen()
{
    LerpToPage(_currentPageIndex + 1 < GetMaxIndex() ? _currentPageIndex + 1 : START_INDEX, _slideDuration);
}

int ScrollSnapRect::GetNearestPage() const
{
    const auto distance = [&](const Vector2& page) { return glm::distance(page, _container->AnchoredPosition()); };
    return static_cast<int>(std::ranges::min_element(_pagePositions, {}, distance) - _pagePositions.begin());
}

// -- dragging

void ScrollSnapRect::OnBeginDrag(PointerEvent&)
{
    _slide.Kill();
    _isDragInProgress = false;
    IsSwitching.SetValue(true);
}

void ScrollSnapRect::OnDrag(PointerEvent&)
{
    if (!HasContent())
        return;
    if (std::exchange(_isDragInProgress, true))
        return SetPageSelection(GetNearestPage());

    _timeStamp = Clock::UnscaledNow();
    _startPosition = _container->AnchoredPosition();
}

void ScrollSnapRect::OnEndDrag(PointerEvent&)
{
    if (HasContent())
        LerpToPage(PageAfterDrag(), _slideOnDragDuration);
    _isDragInProgress = false;
    IsSwitching.SetValue(false);
}

int ScrollSnapRect::PageAfterDrag() const
{
    const auto moved = _container->AnchoredPosition() - _startPosition;
    const float forward = _horizontal ? -moved.x : moved.y;
    const bool isFastSwipe = Clock::UnscaledNow() - _timeStamp < _fastSwipeThresholdTime &&
                             std::abs(forward) > float(_fastSwipeThresholdDistance) &&
                             std::abs(forward) < float(_fastSwipeThresholdMaxLimit);
    return isFastSwipe ? _currentPageIndex + (forward > 0 ? 1 : -1) : GetNearestPage();
}

// -- dots

void ScrollSnapRect::InitPageSelection()
{
    if (!_unselectedBlueprint || !_selectedBlueprint)
        return;

    auto& strip = _pageSelectionIcons->Node();
    for (int i = 0; i < GetMaxIndex(); ++i)
    {
        auto& dot = ObjectPool::Take(_unselectedBlueprint.Get(), &strip);
        dot.SetActive(true);
        _pageSelectionBlueprints.push_back(&dot);
    }
    AddListenerWith(_pageSelectionIcons->OnClick(), {this, &ScrollSnapRect::OnDotsTapped}, _buttonListeners);
    _selectedBlueprintInstance = &Instantiate(*_selectedBlueprint, &strip);
    _selectedBlueprintInstance->SetActive(true);
    PlaceDots();
}

void ScrollSnapRect::PlaceDots()
{
    if (_pageSelectionBlueprints.empty())
        return;

    const auto count = float(GetMaxIndex());
    auto& strip = RectOf(*_pageSelectionIcons);
    if (_pageSelectionIntervalOverride != 0)
        strip.SetSize(RectAxis::Horizontal, _pageSelectionIntervalOverride * count);
    const float step = strip.Size().x / count;
    for (float place = 0.5f - count / 2; auto& dot : _pageSelectionBlueprints)
        dot->GetTransform().SetLocalPosition({step * place++, 0, 0});
}

void ScrollSnapRect::ClearPageSelection()
{
    ReturnAll(_pageSelectionBlueprints);
    if (auto marker = std::exchange(_selectedBlueprintInstance, nullptr))
        ObjectPool::ReturnOrDestroy(*marker);
    _previousPageSelectionIndex = -1;
}

void ScrollSnapRect::SetPageSelection(int index)
{
    if (_pageSelectionBlueprints.empty())
        return;

    if (const int before = std::exchange(_previousPageSelectionIndex, index); before >= 0 && before != index)
        _pageSelectionBlueprints[before]->SetActive(true);

    auto& dot = *_pageSelectionBlueprints[index];
    dot.SetActive(false);
    _selectedBlueprintInstance->GetTransform().SetLocalPosition(dot.GetTransform().LocalPosition());
}

void ScrollSnapRect::OnDotsTapped()
{
    const float finger = RectOf(*_pageSelectionIcons).PointInRect(_pageSelectionIcons->TappedAt()).x;
    const auto distance = [&](auto& dot) { return std::abs(dot->GetTransform().LocalPosition().x - finger); };
    const auto nearest = std::ranges::min_element(_pageSelectionBlueprints, {}, distance);

    IsSwitching.SetValue(true);
    LerpToPage(static_cast<int>(nearest - _pageSelectionBlueprints.begin()), _slideDuration);
    IsSwitching.SetValue(false);
}

void PagerDots::OnPointerClick(PointerEvent& event)
{
    _tappedAt = event.Position;
    Button::OnPointerClick(event);
}

void PagerDots::Describe(TypeBuilder<PagerDots>& type) { type.Define<Button>({}); }

void ScrollSnapRect::Describe(TypeBuilder<ScrollSnapRect>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_fastSwipeThresholdTime),
        FIELD(_fastSwipeThresholdDistance),
        FIELD(_slideDuration),
        FIELD(_slideOnDragDuration),
        FIELD(_prevButton),
        FIELD(_nextButton),
        FIELD(_pageSelectionIcons),
        FIELD(_unselectedBlueprint),
        FIELD(_selectedBlueprint),
        FIELD(_pageSelectionIntervalOverride),
    });
    type.Needs<ScrollView>();
}

}
