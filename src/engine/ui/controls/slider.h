#pragma once

#include "engine/ui/controls/selectable.h"
#include "engine/ui/controls/track.h"

namespace Lib::Engine
{

// A number within a range, shown by a fill, a handle or both. Each of them moves inside its parent's rectangle; a fill
// that is a filled image gets its amount instead.
class Slider : public Selectable, public IDragHandler
{
public:
    float Value() const { return _value; }

    // Cut to the range; NaN is its minimum. Where that is a change: the calls of the slider's file, then the listeners.
    void SetValue(float value);
    void SetValueWithoutEvent(float value);

    // from 0 at the minimum to 1
    float NormalizedValue() const;
    void SetNormalizedValue(float part) { SetValue(std::lerp(_min, _max, part)); }

    float Min() const { return _min; }
    float Max() const { return _max; }
    bool HasWholeNumbers() const { return _hasWholeNumbers; }

    Ref<RectTransform> HandleRect() const { return _handleRect; }

    EventList<float>& OnValueChanged() { return _onValueChanged; }

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

    static void Describe(TypeBuilder<Slider>& type);

protected:
    void OnEnabled() override;

private:
    float PlaceOf(const PointerEvent& event) const;

    float _min = 0;
    float _max = 1;
    bool _hasWholeNumbers = false;
    float _value = 0;
    TrackDirection _direction = TrackDirection::LeftToRight;
    Ref<RectTransform> _fillRect;
    Ref<RectTransform> _handleRect;
    AuthoredEvent _authoredChange;
    EventList<float> _onValueChanged;

    float _grip = 0; // from the value to the finger, so that a handle doesn't jump when it is taken
};

}
