/*
 * Turns a value and a size, both parts of 0..1, into the anchors of a handle, and a finger's place
 * on the track back into a value. Both setters cut their number and place the handle again. A
 * press stores the grip that the drags after it subtract.
 */
#include "engine/ui/controls/scrollbar.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

// NaN is 0
static float CutToPart(float value) { return std::fmin(std::fmax(value, 0.0f), 1.0f); }

void Scrollbar::SetValue(float value)
{
    const float before = _value;
    SetValueWithoutEvent(value);
    // Compares what was stored, so a drag past an end that is already reached raises nothing.
    if (_value != before)
        Raise(_authoredChange, _onValueChanged, _value);
}

void Scrollbar::SetValueWithoutEvent(float value)
{
    _value = CutToPart(value);
    PlaceHandle();
}

void Scrollbar::SetSize(float size)
{
    _size = CutToPart(size);
    PlaceHandle();
}

void Scrollbar::OnPointerDown(PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    if (!_handleRect)
        return;

    // beside the handle, its middle comes to the finger
    const float grip = Track::PlaceOf(event.Position, *_handleRect, _direction) - HandleStart();
    // With size 0.2 and value 0.5 the handle starts at 0.4. A press at 0.45 keeps a grip of 0.05;
    // one at 0.9 misses, takes the grip 0.1 and sets (0.9 - 0.1) / 0.8 = 1.
    const bool isOnHandle = grip >= 0 && grip <= _size;
    _grip = isOnHandle ? grip : _size / 2;
    if (!isOnHandle)
        OnDrag(event);
}

void Scrollbar::OnDrag(PointerEvent& event)
{
    // A handle that fills the track has no way to go, and the division would be by zero.
    if (event.IsMain() && TakesInput() && _handleRect && _size < 1)
        SetValue((Track::PlaceOf(event.Position, *_handleRect, _direction) - _grip) / (1 - _size));
}

void Scrollbar::OnEnabled()
{
    Selectable::OnEnabled();
    PlaceHandle();
}

void Scrollbar::PlaceHandle()
{
    if (_handleRect)
        Track::Span(*_handleRect, HandleStart(), HandleStart() + _size, _direction);
}

void Scrollbar::Describe(TypeBuilder<Scrollbar>& type)
{
    type.Define<Selectable>({
        FIELD(_value, .Json = "value"),
        FIELD(_size, .Json = "size"),
        FIELD(_direction, .Json = "direction"),
        FIELD(_handleRect, .Json = "handle"),
        FIELD(_authoredChange, .Json = "onValueChanged"),
    });
}

}
