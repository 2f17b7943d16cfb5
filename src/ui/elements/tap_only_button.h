#pragma once

#include "engine/ui/canvas/graphic.h"
#include "engine/ui/controls/selectable.h"

#include <vector>

namespace Lib::Engine::UI::Elements
{

// Takes clean taps, and hands a drag to what lies behind it, which need not be its parent. After a tap it keeps the
// pressed colour, until a drag or its next enabling.
class TapOnlyButton final : public SceneBehaviour, public IPressHandler, public IDragHandler
{
public:
    ColorBlock Colors;
    std::vector<Ref<Graphic>> TargetGraphics;
    EventList<> OnTap;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

    static void Describe(TypeBuilder<TapOnlyButton>& type);

private:
    void OnEnabled() override { FadeTo(Colors.Normal); }
    void FadeTo(const Color& color);

    AuthoredEvent _authoredTap;
    bool _isTapped = false;
};

// Tells of every press on its node, and keeps it from the nodes above.
class TouchListener final : public SceneBehaviour, public IPressHandler
{
public:
    EventList<> OnTouch;

    void OnPointerDown(PointerEvent& event) override;

    static void Describe(TypeBuilder<TouchListener>& type);

private:
    AuthoredEvent _authoredTouch;
};

}
