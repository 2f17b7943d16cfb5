#pragma once

#include "engine/assets/authored_event.h"
#include "engine/base/event_list.h"
#include "engine/scene/component.h"

namespace Lib::Engine
{

// Something to tap on.
class Button : public Component
{
public:
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable) { _isInteractable = isInteractable; }

    EventList<>& OnClick() { return _onClick; }

    // What a tap does: the calls of the button's file, then the listeners. Whether it may be tapped is the caller's
    // question.
    void Click();

    static void Describe(TypeBuilder<Button>& type);

private:
    bool _isInteractable = true;
    AuthoredEvent _authoredClick;
    EventList<> _onClick;
};

}
