#pragma once

#include "engine/animation/clip_events.h"
#include "engine/animation/hand_ik.h"
#include "engine/animation/puppet.h"
#include "engine/scene/component.h"

namespace Lib::Engine
{

class Renderer;

enum class AnimatorCulling
{
    Never,

    // While no renderer below it is visible it poses nothing, and fires no events or IK. States and time go on.
    Completely,
};

void Describe(EnumBuilder<AnimatorCulling>& values);

enum class Hand
{
    Left,
    Right,
};

// For components on an animator's node: after posing, once per layer. The time to give its hands their goals.
class IAnimatorIkListener
{
public:
    virtual void OnAnimatorIk(int layer) = 0;

protected:
    ~IAnimatorIkListener() = default;
};

struct AnimatorStateInfo
{
    int NameHash = 0;
    float NormalizedTime = 0; // in lengths of its clip, counting on past 1

    bool Is(std::string_view name) const { return NameHash == AnimatorHash(name); }
};

// Plays a controller on the nodes below its own, in the loop's Animators step.
//
//   { "$type": "Animator", "Controller": "Wear/Motions/Fighter" }
class Animator : public Component
{
public:
    AnimatorCulling Culling = AnimatorCulling::Never;

    // What IK brings to the goals: nodes below hand, forearm and upper arm.
    Ref<Transform> LeftGrip;
    Ref<Transform> RightGrip;

    // Multiplies the goals' weights. Clips set it, to let go of what the hands hold.
    float IkWeight = 1;

    // Another one rebinds.
    Ref<AnimatorController> Controller() const { return _controller; }
    void SetController(Ref<AnimatorController> controller);

    // They go by AnimatorHash. One that the controller lacks is ignored and reads as 0.
    std::span<const AnimatorParameter> Parameters() const;
    float GetFloat(int nameHash) { return static_cast<float>(Get(nameHash)); }
    int GetInteger(int nameHash);
    bool GetBool(int nameHash) { return Get(nameHash) != 0; }
    void SetFloat(int nameHash, float value) { Set(nameHash, double(value)); }
    void SetInteger(int nameHash, int value) { Set(nameHash, value); }
    void SetBool(int nameHash, bool value) { Set(nameHash, value); }
    void SetTrigger(int nameHash) { Set(nameHash, 1); }

    // During a fade it is the state that comes. A layer that isn't there has hash 0.
    AnimatorStateInfo State(int layer = 0);

    // Without a fade. An unknown state or layer is ignored.
    void Play(int stateHash, int layer = 0, float normalizedTime = 0);

    // False while it is culled: its nodes stay as they were last seen.
    bool IsPosed() const { return _isPosed; }

    // One step by hand, as the loop takes them.
    void Advance(float seconds);

    // Finds the nodes anew, and resets states and parameters. So does enabling.
    void Rebind();

    // For IK listeners. The weights are 0 before the first is called.
    HandGoal& Goal(Hand hand) { return _goals[static_cast<int>(hand)]; }

    // for the loop
    static void AdvanceAll(float seconds);
    static void OnCameIntoView(Renderer& renderer);

    static void Describe(TypeBuilder<Animator>& type);

private:
    void OnSwitched(bool isOn) override;

    StateMachine& States();
    double Get(int nameHash);
    void Set(int nameHash, double value);

    bool IsSeen();
    void PoseNodes();
    void ReachGoals();

    Ref<AnimatorController> _controller;
    StateMachine _states;
    bool _hasStates = false;

    Puppet _puppet;
    bool _isBound = false;
    DueEvents _events;
    std::array<HandGoal, 2> _goals;
    std::array<BentArm, 2> _arms;

    // Renderers below it tell when they come into view, so an unseen animator looks at none.
    std::vector<Ref<Renderer>> _shown;
    bool _knowsShown = false;
    bool _isPosed = false; // as its states are now
    bool _isListed = false;
};

}
