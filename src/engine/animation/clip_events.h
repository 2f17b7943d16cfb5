#pragma once

#include "engine/assets/ref.h"

#include <vector>

namespace Lib::Engine
{

class SceneNode;
class StateMachine;
struct ClipEvent;

// The operation that a clip's event names may take this, a Ref<SceneNode>, an int, or nothing.
struct AnimationEvent
{
    Ref<Object> Argument;
    float Weight = 0; // of its clip in the layer

    static void Describe(TypeBuilder<AnimationEvent>& type);
};

// Events are gathered before any is fired, since receivers may change the animator.
class DueEvents
{
public:
    // those that a layer's clips have passed in the latest step
    void Gather(const StateMachine& states, int layer);

    // On the node's components that are on. One that nobody receives is no error.
    void Fire(SceneNode& node);

private:
    struct Due
    {
        const ClipEvent* Event;
        float Weight;
    };

    std::vector<Due> _due;
};

}
