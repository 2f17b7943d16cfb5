#pragma once

#include "engine/assets/authored_event.h"
#include "engine/base/color.h"
#include "engine/base/event_list.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/pointer_event.h"

namespace Lib::Engine
{

class Graphic;
class Sprite;

enum class SelectionState
{
    Normal,
    Highlighted, // under the mouse
    Pressed,
    Selected,
    Disabled
};

enum class SelectableTransition
{
    None,
    ColorTint
};

void Describe(EnumBuilder<SelectableTransition>& values);

// What a control's graphic is multiplied by in each state.
struct ColorBlock
{
    Color Normal = Color::White();
    Color Highlighted{0.94f, 0.94f, 0.94f, 1};
    Color Pressed{0.82f, 0.82f, 0.82f, 1};
    Color Selected = Color::White();
    Color Disabled{0.6f, 0.6f, 0.6f, 1};
    float Multiplier = 1;
    float FadeDuration = 0.1f; // real seconds

    // with the multiplier; black for what is no state
    Color Of(SelectionState state) const;

    static void Describe(TypeBuilder<ColorBlock>& type);
};

// The base of controls: shows whether it is pressed or disabled. A disabled one still blocks hits.
//
// A subclass that overrides one of the callbacks calls this one's too.
class Selectable : public SceneBehaviour,
                   public IPressHandler,
                   public IHoverHandler,
                   public ISelectHandler,
                   public ICanvasGroupListener
{
public:
    // its own flag
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);

    // It is on, has been in sight for long enough, and is interactable by its own flag and by all canvas groups.
    bool TakesInput() const;

    SelectionState State() const;

    SelectableTransition Transition() const { return _transition; }
    const ColorBlock& Colors() const { return _colors; }
    void SetColors(const ColorBlock& colors);

    // the graphic that is tinted
    Ref<Graphic> Target() const { return _target; }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnHover(bool isOver) override;
    bool MayBeSelected() const override { return TakesInput(); }
    void OnSelect() override;
    void OnDeselect() override;

    static void Describe(TypeBuilder<Selectable>& type);

protected:
    virtual void DoStateTransition(SelectionState state, bool instant);
    // for a control that decides by itself what a press is
    void SetPressed(bool isPressed);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnCanvasGroupChanged() override { FollowInteraction(); }

    // The calls of the control's file, then its listeners.
    template <class... Arguments>
    void Raise(const AuthoredEvent& authored, const EventList<Arguments...>& listeners, Arguments... arguments)
    {
        Ref<Selectable> self = this;
        authored.Invoke(Value::Of(arguments)...);
        // one of those calls may have destroyed it
        if (self)
            listeners.Raise(arguments...);
    }

private:
    void FollowInteraction();
    void ShowState(bool instant = false);
    void Shrink(bool isPressed, bool instant);

    bool _isInteractable = true;
    SelectableTransition _transition = SelectableTransition::ColorTint;
    ColorBlock _colors;
    Ref<Graphic> _target;
    Ref<Sprite> _disabledSprite; // for a target that is an image
    Ref<SceneNode> _shrinks;     // a child, so that the hit area keeps its size
    // Seconds that it takes no press at first: the finger was on its way to what had been there before.
    float _patience = 0;

    double _appearedAt = 0;
    bool _isPressed = false;
    bool _isHovered = false;
    bool _isSelected = false;
    bool _isShrunk = false;
};

}
