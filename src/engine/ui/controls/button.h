#pragma once

#include "engine/ui/controls/selectable.h"

namespace Lib::Engine
{

// Something to tap on.
class Button : public Selectable, public IClickHandler
{
public:
    EventList<>& OnClick() { return _onClick; }

    // What a tap does: the calls of the button's file, then the listeners. Whether it may be tapped is the caller's
    // question.
    void Click() { Raise(_authoredClick, _onClick); }

    void OnPointerClick(PointerEvent& event) override;

    static void Describe(TypeBuilder<Button>& type);

private:
    AuthoredEvent _authoredClick;
    EventList<> _onClick;
};

}
