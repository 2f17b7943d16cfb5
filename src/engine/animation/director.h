#pragma once

#include "engine/animation/clip_events.h"
#include "engine/animation/puppet.h"
#include "engine/base/event_list.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

// Plays one clip on the nodes below its own, once; its last pose stays. A clip that loops goes on until it is stopped.
//
//   { "$type": "Director", "Clip": "Menu/Crate/Open" }
class Director : public SceneBehaviour
{
public:
    Ref<AnimationClip> Clip;
    bool PlaysWhenEnabled = true;

    // Once for each play: at the clip's end, at Stop, or when the director goes off.
    EventList<Director&> Stopped;

    // From the beginning, with all that it drives back at rest. It needs to be on.
    void Play();
    void Stop();
    bool IsPlaying() const { return _isPlaying; }

    // for the loop
    static void AdvanceAll(float seconds);

    static void Describe(TypeBuilder<Director>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }

    void Advance(float seconds);

    std::unique_ptr<AnimatorController> _controller;
    StateMachine _states;
    Puppet _puppet;
    DueEvents _events;
    bool _isPlaying = false;
    bool _isAtStart = false;
    bool _isListed = false;
};

}
