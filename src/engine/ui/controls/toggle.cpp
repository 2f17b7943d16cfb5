/*
 * Switches toggles and keeps a group to one tick. A change goes through Set, which stores and
 * shows the value, clears the others by their own Set, and raises the events last. Toggles join
 * their group's list when they are enabled, or when they get a group while on, and leave it when
 * they are disabled.
 */
#include "engine/ui/controls/toggle.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/graphic.h"

#include <algorithm>

namespace Lib::Engine
{

static constexpr float FadeSeconds = 0.1f;

Ref<Toggle> ToggleGroup::Ticked() const
{
    auto found = std::ranges::find_if(_toggles, [](auto toggle) { return toggle->Value(); });
    return found == _toggles.end() ? nullptr : *found;
}

void ToggleGroup::OnStarted()
{
    // The first is the one that has been in the list longest; ticking it raises its events.
    if (!AllowsNone && !_toggles.empty() && !Ticked())
        _toggles.front()->SetValue(true);
}

void Toggle::SetGroup(Ref<ToggleGroup> group)
{
    // Must come before the assignment, as it takes the toggle out of the list of the group that
    // _group still names.
    LeaveGroup();
    _group = group;
    if (IsOn())
        JoinGroup();
}

void Toggle::OnPointerClick(PointerEvent& event)
{
    if (event.IsMain() && TakesInput())
        SetValue(!_value);
}

void Toggle::OnEnabled()
{
    Selectable::OnEnabled();
    ShowValue(true);
    JoinGroup();
}

void Toggle::OnDisabled()
{
    LeaveGroup();
    Selectable::OnDisabled();
}

void Toggle::Set(bool value, bool tells)
{
    if (value == _value)
        return;
    // The last tick of a group stays. When B is ticked while A is, B has stored its value already,
    // so the count is 2 and A may be cleared.
    if (!value && IsInGroup() && !_group->AllowsNone &&
        std::ranges::count_if(_group->_toggles, [](auto toggle) { return toggle->Value(); }) == 1)
        return;

    Ref<Toggle> self = this;
    // Stored before the others are cleared: they count this tick, and a listener that asks sees
    // the new value.
    _value = value;
    ShowValue(!_fades || !HasStarted());
    ClearOthers(tells);

    // a listener of another one may have destroyed it, or ticked a third
    if (tells && self && _value == value)
        Raise(_authoredChange, _onValueChanged, value);
}

void Toggle::ShowValue(bool instant)
{
    if (_graphic)
        _graphic->CrossFadeAlpha(_value ? 1 : 0, instant ? 0 : FadeSeconds);
    if (_whenOn)
        _whenOn->SetActive(_value);
    if (_whenOff)
        _whenOff->SetActive(!_value);
}

void Toggle::JoinGroup()
{
    if (!_group)
        return;
    // SetGroup may already have joined it, and it must not be listed twice.
    if (std::ranges::count(_group->_toggles, Ref<Toggle>(this)) == 0)
        _group->_toggles.emplace_back(this);
    // One that is ticked when it joins clears the others, so the latest wins.
    ClearOthers(true);
}

void Toggle::LeaveGroup()
{
    if (_group)
        std::erase(_group->_toggles, this);
}

void Toggle::ClearOthers(bool tells)
{
    if (!_value || !IsInGroup())
        return;

    // a copy: listeners may change the group
    Ref<Toggle> self = this;
    // Tested again for each one, since a listener may have unticked or destroyed this toggle; self
    // comes first because _value can't be read after that.
    for (auto other : std::vector(_group->_toggles))
        if (self && _value && other && other != self)
            other->Set(false, tells);
}

void ToggleGroup::Describe(TypeBuilder<ToggleGroup>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(AllowsNone, .Json = "allowsNone"),
    });
}

void Toggle::Describe(TypeBuilder<Toggle>& type)
{
    type.Define<Selectable>({
        FIELD(_value, .Json = "value"),
        FIELD(_fades, .Json = "fades"),
        FIELD(_graphic, .Json = "graphic"),
        FIELD(_whenOn, .Json = "whenOn"),
        FIELD(_whenOff, .Json = "whenOff"),
        FIELD(_group, .Json = "group"),
        FIELD(_authoredChange, .Json = "onValueChanged"),
    });
}

}
