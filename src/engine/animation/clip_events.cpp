/*
 * Collects the events that playing clips have passed, then calls the operations they name on a
 * node's components. Gather may run for several layers before one Fire, which empties the list.
 */
#include "engine/animation/clip_events.h"

#include "engine/animation/state_machine.h"
#include "engine/describe/members.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/behaviour_calls.h"

namespace Lib::Engine
{

namespace
{

// A new value for each call would allocate.
template <class T>
const Value& Passed(const T& content)
{
    // There is one value for each type, overwritten by the next call with that type.
    static Value value = Value::Of(T());
    *static_cast<T*>(value.Data()) = content;
    return value;
}

void Send(Component& receiver, const ClipEvent& event, float weight)
{
    const auto operation = FindOperation(receiver.Whole(), event.Operation);
    if (!operation)
        return;
    // The operation's argument type decides what it is given; any type but these two gets the
    // whole AnimationEvent.
    if (operation->Argument() == TypePointer<Ref<SceneNode>>)
        operation->Call(Passed(event.Argument.As<SceneNode>()));
    else if (operation->Argument() == TypePointer<int>)
        operation->Call(Passed(event.Number));
    else
        operation->Call(Passed(AnimationEvent{event.Argument, weight}));
}

}

void AnimationEvent::Describe(TypeBuilder<AnimationEvent>& type) { type.Define({FIELD(Argument), FIELD(Weight)}); }

void DueEvents::Gather(const StateMachine& states, int layer)
{
    states.VisitClips(layer, [&](const PlayedClip& played) {
        // Only the event's address is kept, so the clip has to outlive the wait until Fire.
        played.VisitPassedEvents([&](const ClipEvent& event) { _due.push_back({&event, played.Weight}); });
    });
}

void DueEvents::Fire(SceneNode& node)
{
    // a receiver may advance the animator by hand
    auto firing = std::exchange(_due, {});
    for (auto [event, weight] : firing)
        CallBehaviours<Component>(node, [&](Component& receiver) { Send(receiver, *event, weight); });
    // Handing the emptied vector back keeps its storage for the next Gather.
    firing.clear();
    _due = std::move(firing);
}

}
