#include "ui/elements/tap_only_button.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/pointers.h"

namespace Lib::Engine::UI::Elements
{

// One of the file's calls may destroy the owner.
static void Raise(Ref<Component> owner, const AuthoredEvent& authored, const EventList<>& listeners)
{
    authored.Invoke();
    if (owner)
        listeners.Raise();
}

void TapOnlyButton::FadeTo(const Color& color)
{
    for (auto& graphic : TargetGraphics)
        if (graphic)
            graphic->CrossFadeColor(color, Colors.FadeDuration);
}

void TapOnlyButton::OnPointerDown(PointerEvent&)
{
    _isTapped = true;
    FadeTo(Colors.Pressed);
}

void TapOnlyButton::OnPointerUp(PointerEvent& event)
{
    if (std::exchange(_isTapped, false) && !event.IsCancelled)
        Raise(this, _authoredTap, OnTap);
}

void TapOnlyButton::OnDrag(PointerEvent& event)
{
    _isTapped = false;
    FadeTo(Colors.Normal);

    // Where it was pressed: a quick finger is beside the button by now, and what lies behind that is not the list.
    std::vector<Ref<Graphic>> hits;
    FindHits(event.PressPosition, hits);
    auto isOwn = [&](Ref<Graphic> hit) { return hit->Node().FindComponentAbove<TapOnlyButton>() == this; };
    const auto behind = std::find_if_not(std::ranges::find_if(hits, isOwn), hits.end(), isOwn);
    event.DragTarget = behind != hits.end() ? &(*behind)->Node() : nullptr;
    Pointers::SetSelected(event.DragTarget.Get());
}

void TapOnlyButton::Describe(TypeBuilder<TapOnlyButton>& type)
{
    type.Define<SceneBehaviour>({FIELD(Colors), FIELD(TargetGraphics), FIELD(_authoredTap, .Json = "OnTap")});
}

void TouchListener::OnPointerDown(PointerEvent&) { Raise(this, _authoredTouch, OnTouch); }

void TouchListener::Describe(TypeBuilder<TouchListener>& type)
{
    type.Define<SceneBehaviour>({FIELD(_authoredTouch, .Json = "OnTouch")});
}

}
