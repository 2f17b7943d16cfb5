#include "screens/social/guide/tutorial_focus.h"

#include "core/bus/reactive_bridge_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/controls/button.h"
#include "ui/animated/animated_showing.h"
#include "ui/elements/blocking_panel.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void TutorialPointer::PointTo(SceneNode& node, const Vector2& point, float rotation)
{
    Node().SetActive(true);
    _trackedObject = &node;
    _pos = point;
    _rotation = rotation;
    UpdatePos();
}

void TutorialPointer::UpdatePos()
{
    if (!_trackedObject)
        return;
    auto& rect = RectOf(_trackedObject->GetTransform());
    const auto area = rect.LocalRect();
    auto& own = Node().GetTransform();
    own.SetPosition(rect.PointToWorld({area.X + area.Width * _pos.x, area.Y + area.Height * _pos.y, 0}));
    own.SetLocalEuler({0, 0, _rotation});
}

void TutorialPointer::Hide()
{
    Node().SetActive(false);
    _trackedObject = nullptr;
}

void TutorialFocus::OnCreated()
{
    using Lib::Basis::AddListenerWith;
    _blockingPanel->Darkened = false;
    auto& events = TutorialEventSystem::Instance();
    AddListenerWith(events.OnObjectActivated, {this, &TutorialFocus::OnTargetCame}, _unsubscriber);
    AddListenerWith(events.OnObjectNameChanged, {this, &TutorialFocus::OnTargetCame}, _unsubscriber);
    AddListenerWith(events.OnObjectDeActivated, {this, &TutorialFocus::OnTargetWent}, _unsubscriber);
}

void TutorialFocus::SetTarget(std::optional<std::string> name)
{
    if (name == _targetName)
        return;
    ClearTarget();
    _targetName = std::move(name);
    if (_targetName)
        Show();
}

void TutorialFocus::Show()
{
    ++_searches;
    const auto target = FindTarget(*_targetName);
    if (!target)
        return;
    _targetObject = target;
    _isHolding = true;
    Block(&target->Node(), target->IsIgnoreOverrideSorting());
    SetupPointer();
    target->OnInFocus();
}

// At once, while the darkness comes and goes softly: the screens below change at the same time.
void TutorialFocus::Block(Ref<SceneNode> except, bool ignoreOverrideSorting)
{
    _blockingPanel->ShowOnly(except, ignoreOverrideSorting);
    _shade->AnimateIsShown(_isDarkened);
}

// The panel stays up.
void TutorialFocus::ClearTarget()
{
    if (!std::exchange(_isHolding, false))
        return;
    _blockingPanel->RemoveObject();
    _pointer->Hide();
    if (const auto target = std::exchange(_targetObject, nullptr))
        target->OnOutOfFocus();
}

bool TutorialFocus::HoldsDeadButton() const
{
    const auto button = _targetObject ? _targetObject->OwnButton() : nullptr;
    return button && !button->TakesInput();
}

void TutorialFocus::SetPointerEnabled(bool isEnabled)
{
    _pointerEnabled = isEnabled;
    if (_targetObject)
        SetupPointer();
}

// A gift of the ladder is lifted before the bar has reached it.
void TutorialFocus::SetupPointer()
{
    if (_pointerEnabled && !HoldsDeadButton())
        _pointer->PointTo(_targetObject->Node(), _targetObject->TargetPoint(), _targetObject->TargetPointerRotation());
    else
        _pointer->Hide();
}

void TutorialFocus::SetDarkened(bool isDarkened) { _isDarkened = isDarkened; }

void TutorialFocus::ShowBlockingPanel() { Block(nullptr); }

void TutorialFocus::HideBlockingPanel()
{
    _blockingPanel->Hide();
    _shade->AnimateIsShown(false);
}

bool TutorialFocus::IsBlocking() const { return _blockingPanel->Node().IsActive(); }

Ref<TutorialUITarget> TutorialFocus::FindTarget(std::string_view name)
{
    Ref<TutorialUITarget> found;
    VisitAllNodes(false, [&](const SceneNode& node) {
        const auto target = node.FindComponent<TutorialUITarget>();
        return target && target->TutorialName() == name && (found = target, true);
    });
    return found;
}

// Both wait for the late update, since a list may take a cell away and give it back within a frame.
void TutorialFocus::OnTargetCame(TutorialUITarget& target)
{
    const bool isWanted = !_isHolding && target.TutorialName() == _targetName;
    _targetStateChanged |= isWanted || _targetObject == &target;
}

void TutorialFocus::OnTargetWent(TutorialUITarget& target) { _targetStateChanged |= _targetObject == &target; }

bool TutorialFocus::IsTargetValid() const
{
    return _targetObject && _targetObject->Node().IsActiveInHierarchy() && _targetObject->TutorialName() == _targetName;
}

void TutorialFocus::OnLateUpdate()
{
    if (_targetObject)
        SetupPointer();
    if (!std::exchange(_targetStateChanged, false))
        return;
    if (_isHolding && !IsTargetValid())
        ClearTarget();
    if (!_isHolding && _targetName)
        Show();
}

void TutorialPointer::Describe(TypeBuilder<TutorialPointer>& type) { type.Define<SceneBehaviour>({}); }

void TutorialFocus::Describe(TypeBuilder<TutorialFocus>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_blockingPanel, .Required = true), FIELD(_shade, .Required = true), FIELD(_pointer, .Required = true)});
}

}
