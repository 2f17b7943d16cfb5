#pragma once

#include "engine/ui/controls/selectable.h"

#include <vector>

namespace Lib::Engine
{

class Toggle;

// Of its toggles one at most is ticked.
class ToggleGroup final : public SceneBehaviour
{
public:
    // If not, a tap on the ticked one changes nothing, and a group that starts with none ticks its first.
    bool AllowsNone = false;

    Ref<Toggle> Ticked() const;

    static void Describe(TypeBuilder<ToggleGroup>& type);

private:
    friend class Toggle;

    void OnStarted() override;

    std::vector<Ref<Toggle>> _toggles; // those that are on
};

// A control that is ticked or not.
class Toggle : public Selectable, public IClickHandler
{
public:
    bool Value() const { return _value; }

    // Where that is a change: the others of its group are cleared, then come the calls of the toggle's file, then the
    // listeners.
    void SetValue(bool value) { Set(value, true); }
    void SetValueWithoutEvent(bool value) { Set(value, false); }

    EventList<bool>& OnValueChanged() { return _onValueChanged; }

    Ref<ToggleGroup> Group() const { return _group; }
    void SetGroup(Ref<ToggleGroup> group);

    // Its graphic fades in and out; otherwise it changes at once.
    bool Fades() const { return _fades; }

    void OnPointerClick(PointerEvent& event) override;

    static void Describe(TypeBuilder<Toggle>& type);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Set(bool value, bool tells);
    void ShowValue(bool instant);
    void JoinGroup();
    void LeaveGroup();
    void ClearOthers(bool tells);
    bool IsInGroup() const { return IsOn() && _group && _group->IsOn(); }

    bool _value = false;
    bool _fades = true;
    Ref<Graphic> _graphic;   // seen while it is ticked
    Ref<SceneNode> _whenOn;  // active while it is ticked
    Ref<SceneNode> _whenOff; // and while it is not
    Ref<ToggleGroup> _group;
    AuthoredEvent _authoredChange;
    EventList<bool> _onValueChanged;
};

}
