#pragma once

#include "engine/assets/authored_event.h"
#include "engine/base/event_list.h"
#include "engine/scene/component.h"

namespace Lib::Engine
{

// A control that is ticked or not.
class Toggle : public Component
{
public:
    bool Value() const { return _value; }

    // Where that is a change: the calls of the toggle's file, then the listeners.
    void SetValue(bool value);

    EventList<bool>& OnValueChanged() { return _onValueChanged; }

    static void Describe(TypeBuilder<Toggle>& type);

private:
    bool _value = false;
    AuthoredEvent _authoredChange;
    EventList<bool> _onValueChanged;
};

}
