#pragma once

#include "engine/ui/controls/selectable.h"
#include "engine/ui/controls/track.h"

namespace Lib::Engine
{

// Shows which part of something long is in view, by a handle that moves inside its parent's rectangle.
class Scrollbar : public Selectable, public IDragHandler
{
public:
    // Cut to 0..1. Where that is a change: the calls of the scrollbar's file, then the listeners.
    float Value() const { return _value; }
    void SetValue(float value);
    void SetValueWithoutEvent(float value);

    // the handle's part of the track, cut to 0..1
    float Size() const { return _size; }
    void SetSize(float size);

    EventList<float>& OnValueChanged() { return _onValueChanged; }

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

    static void Describe(TypeBuilder<Scrollbar>& type);

protected:
    void OnEnabled() override;

private:
    float HandleStart() const { return _value * (1 - _size); }
    void PlaceHandle();

    float _value = 0;
    float _size = 0.2f;
    TrackDirection _direction = TrackDirection::BottomToTop;
    Ref<RectTransform> _handleRect;
    AuthoredEvent _authoredChange;
    EventList<float> _onValueChanged;

    float _grip = 0; // from the handle's start to the finger
};

}
