/*
 * Keeps a number within a range, shows it on a track, and turns presses and drags there into new
 * numbers. Input is worked out in parts of 0..1 and goes through SetNormalizedValue to SetValue,
 * which leaves rounding, cutting and placing to SetValueWithoutEvent.
 */
#include "engine/ui/controls/slider.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"

namespace Lib::Engine
{

void Slider::SetValue(float value)
{
    const float before = _value;
    SetValueWithoutEvent(value);
    if (_value != before)
        Raise(_authoredChange, _onValueChanged, _value);
}

void Slider::SetValueWithoutEvent(float value)
{
    // Rounded before it is cut, so that the bounds hold even if they aren't whole: in 0..2.5, 2.7
    // becomes 3 and then 2.5. fmax drops a NaN in favour of the minimum.
    _value = std::fmin(std::fmax(_hasWholeNumbers ? std::round(value) : value, _min), _max);

    const float part = NormalizedValue();
    if (_handleRect)
        Track::Span(*_handleRect, part, part, _direction);
    if (!_fillRect)
        return;
    if (auto image = _fillRect->Node().FindComponent<Image>(); image && image->Fill() != FillMethod::None)
        image->SetFillAmount(part);
    else
        Track::Span(*_fillRect, 0, part, _direction);
}

// An empty range gives 0 instead of a division by zero.
float Slider::NormalizedValue() const { return _max > _min ? (_value - _min) / (_max - _min) : 0; }

void Slider::OnPointerDown(PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    const bool isOnHandle = _handleRect && Track::Touches(event.Position, *_handleRect);
    // In 0..10 with value 4, a finger at 0.43 on the handle has the grip 0.03; dragged to 0.53 it
    // sets 5. Beside the handle the grip is 0, and the value comes to the finger.
    _grip = isOnHandle ? PlaceOf(event) - NormalizedValue() : 0;
    if (!isOnHandle)
        OnDrag(event);
}

void Slider::OnDrag(PointerEvent& event)
{
    if (event.IsMain() && TakesInput() && (_handleRect || _fillRect))
        SetNormalizedValue(PlaceOf(event) - _grip);
}

void Slider::OnEnabled()
{
    Selectable::OnEnabled();
    // Cuts and shows the value that the control starts with, without an event.
    SetValueWithoutEvent(_value);
}

float Slider::PlaceOf(const PointerEvent& event) const
{
    // One of the two must be set; both callers see to that first.
    return Track::PlaceOf(event.Position, _handleRect ? *_handleRect : *_fillRect, _direction);
}

void Slider::Describe(TypeBuilder<Slider>& type)
{
    type.Define<Selectable>({
        FIELD(_min, .Json = "min"),
        FIELD(_max, .Json = "max"),
        FIELD(_hasWholeNumbers, .Json = "wholeNumbers"),
        FIELD(_value, .Json = "value"),
        FIELD(_direction, .Json = "direction"),
        FIELD(_fillRect, .Json = "fill"),
        FIELD(_handleRect, .Json = "handle"),
        FIELD(_authoredChange, .Json = "onValueChanged"),
    });
}

}
