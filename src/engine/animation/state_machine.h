#pragma once

#include "engine/animation/animator_controller.h"
#include "engine/base/function_ref.h"

#include <span>

namespace Lib::Engine
{

// A clip's part in what a layer shows after the latest step.
struct PlayedClip
{
    const AnimationClip& Clip;
    int Motion;
    float Weight; // those of a layer add up to 1 at most

    // in lengths of the clip, counting on past 1
    double TimeBefore;
    double Time;

    float Seconds() const;

    // Those after TimeBefore and up to Time, once for each pass. A state's first step includes its first moment.
    void VisitPassedEvents(FunctionRef<void(const ClipEvent&)> visit) const;
};

// The parameters, states and times of one animator. It knows no nodes, so it is all that an unseen one costs.
//
// A state that is left plays on while the next one fades in over it. That may happen during a fade too, so a layer is a
// short stack of states, and no transition makes the pose jump.
class StateMachine
{
public:
    // All parameters 0 and all layers in their first states. The controller must be sound, and outlive its use here.
    void Reset(const AnimatorController* controller);

    // -1 for one that the controller lacks
    int FindParameter(int nameHash) const;
    double& Value(int parameter) { return _parameters[parameter].Value; }

    // Takes at most one transition in each layer, then lets the time pass.
    void Advance(float seconds);

    int LayerCount() const { return _controller ? static_cast<int>(_controller->Layers.size()) : 0; }
    int State(int layer) const { return Stack(layer).back().State; }
    double Time(int layer) const { return Stack(layer).back().Time; }

    // without a fade
    void Play(int layer, int state, double time);

    void VisitClips(int layer, FunctionRef<void(const PlayedClip&)> visit) const;

private:
    struct Parameter
    {
        int NameHash = 0;
        double Value = 0;
        double Before = 0; // at the latest step
        float Eased = 0;
        bool IsUsedUp = false;
    };

    struct PlayingState
    {
        int State = 0;
        double Time = 0;
        double TimeBefore = 0;
        bool IsNew = true;
        float Fade = 0; // seconds
        float Age = 0;
        int KeptParameter = -1;
        double KeptValue = 0;

        float Weight() const { return Age < Fade ? Age / Fade : 1; }
    };

    using ShareVisitor = FunctionRef<void(int motion, float share, float pace)>;

    const std::vector<PlayingState>& Stack(int layer) const;

    void TakeTransition(int layer);
    bool Holds(const AnimatorTransition& transition, const PlayingState& present) const;
    bool Holds(const AnimatorCondition& condition) const;
    bool IsEvent(const AnimatorCondition& condition) const;
    void PassTime(int layer, float seconds);
    double LengthsPerSecond(int motion, const PlayingState& playing) const;

    // the clips that a motion comes down to
    void VisitShares(int motion, const PlayingState& playing, float share, float pace, ShareVisitor visit) const;

    const AnimatorController* _controller = nullptr;
    std::vector<Parameter> _parameters;
    std::vector<std::vector<PlayingState>> _stacks; // by layer, the present state last
};

}
