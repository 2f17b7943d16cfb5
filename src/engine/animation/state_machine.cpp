/*
 * Runs the layers of an animator controller. Advance lets each layer take a transition, then
 * settles the parameters, then moves the times of the playing states; this order lets all layers
 * judge the same values. VisitClips reads the stacks afterwards and gives each clip its weight.
 * Both the pace of a state and its weights come from VisitShares, which walks down from a motion
 * to its clips.
 */
#include "engine/animation/state_machine.h"

#include "engine/animation/blend_shares.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

namespace
{

constexpr std::size_t usualStack = 8;
constexpr float shortestClip = 0.001f;
constexpr double mostPasses = 100; // of one clip in one step

}

float PlayedClip::Seconds() const
{
    // At time 2.25 a clip of 2 seconds stands at 0.5 seconds if it loops, and at its end, 2
    // seconds, if not.
    return static_cast<float>(Clip.Loops ? Time - std::floor(Time) : std::min(Time, 1.0)) * Clip.Length;
}

void PlayedClip::VisitPassedEvents(FunctionRef<void(const ClipEvent&)> visit) const
{
    if (Clip.Events.empty())
        return;
    const double lastPass = Clip.Loops ? std::floor(Time) : 0;
    // A very long step looks back over a limited number of passes, so its cost stays bounded. From
    // 0.9 to 2.1 the passes are 0, 1 and 2; an event at half the length falls on 0.5, 1.5 and 2.5,
    // and only 1.5 is visited.
    const double firstPass = std::max({std::floor(TimeBefore), lastPass - mostPasses, 0.0});
    for (double passed = 0; passed <= lastPass - firstPass; ++passed)
        for (auto& event : Clip.Events)
        {
            const double time = firstPass + passed + double(event.Time / std::max(Clip.Length, shortestClip));
            if (time > TimeBefore && time <= Time)
                visit(event);
        }
}

void StateMachine::Reset(const AnimatorController* controller)
{
    _controller = controller;
    _parameters.clear();
    if (!controller)
        return;
    // Kept in the controller's order, as one index serves both lists.
    for (auto& parameter : controller->Parameters)
        _parameters.push_back({parameter.NameHash()});
    _stacks.resize(controller->Layers.size());
    for (int layer = 0; layer < LayerCount(); ++layer)
    {
        _stacks[layer].reserve(usualStack);
        Play(layer, 0, 0);
    }
}

int StateMachine::FindParameter(int nameHash) const
{
    const auto found = std::ranges::find(_parameters, nameHash, &Parameter::NameHash);
    return found != _parameters.end() ? static_cast<int>(found - _parameters.begin()) : -1;
}

void StateMachine::Play(int layer, int state, double time)
{
    // The stack is never empty, and its lowest state has full weight, here because it has no fade.
    // PassTime and TakeTransition rely on both.
    _stacks[layer].assign(1, {.State = state, .Time = time, .TimeBefore = time});
}

const std::vector<StateMachine::PlayingState>& StateMachine::Stack(int layer) const
{
    // A follower shows the states of its leader, which may follow another one; a circle of leaders
    // would never end.
    const int leader = _controller->Layers[layer].Follows;
    return leader < 0 ? _stacks[layer] : Stack(leader);
}

void StateMachine::Advance(float seconds)
{
    for (int layer = 0; layer < LayerCount(); ++layer)
        TakeTransition(layer);

    // only now, so that all layers have seen the same
    for (std::size_t i = 0; i < _parameters.size(); ++i)
    {
        auto& parameter = _parameters[i];
        // A used trigger falls back to 0 before Before is noted, so setting it again counts as a
        // change. Values set between two steps are new for just one step.
        if (std::exchange(parameter.IsUsedUp, false))
            parameter.Value = 0;
        parameter.Before = parameter.Value;

        const float ease = _controller->Parameters[i].Ease, value = static_cast<float>(parameter.Value);
        const float gap = parameter.Eased - value;
        // The gap shrinks by the same factor however the time is cut into steps. With an ease of
        // 0.5 seconds, going from 0 to 1 reaches about 0.63 after 0.5 seconds; a gap of 0.01 or
        // less is closed at once.
        parameter.Eased = ease > 0 && std::abs(gap) > 0.01f ? value + gap * std::exp(-seconds / ease) : value;
    }

    for (int layer = 0; layer < LayerCount(); ++layer)
        if (_controller->Layers[layer].Follows < 0)
            PassTime(layer, seconds);
}

void StateMachine::TakeTransition(int layer)
{
    auto& stack = _stacks[layer];
    auto& transitions = _controller->Layers[layer].Transitions;
    // The first that holds wins, so the order of the transitions is their priority. Only the
    // topmost state is asked.
    const auto taken = std::ranges::find_if(transitions, [&](auto& way) { return Holds(way, stack.back()); });
    if (taken == transitions.end())
        return;

    // it never showed
    if (stack.back().Weight() == 0)
        stack.pop_back();

    auto& next = stack.emplace_back(PlayingState{.State = taken->To, .Fade = taken->Fade});
    // Triggers are only marked here, so the layers after this one still see them. Of several
    // values that became something, the last is kept.
    for (auto& condition : taken->Conditions)
        if (_controller->Parameters[condition.Parameter].Kind == AnimatorParameterKind::Trigger)
            _parameters[condition.Parameter].IsUsedUp = true;
        else if (condition.Test == ConditionTest::Became)
            next.KeptParameter = condition.Parameter, next.KeptValue = _parameters[condition.Parameter].Value;
}

bool StateMachine::Holds(const AnimatorTransition& transition, const PlayingState& present) const
{
    // A negative From stands for every state. Time counts on past 1, so an ExitTime of 0.9 is also
    // met in later passes.
    if ((transition.From >= 0 && transition.From != present.State) || present.Time < double(transition.ExitTime))
        return false;
    if (!std::ranges::all_of(transition.Conditions, [&](auto& condition) { return Holds(condition); }))
        return false;

    // what lasts would else begin the state anew in every step
    if (transition.From < 0 && transition.To == present.State)
        return std::ranges::any_of(transition.Conditions, [&](auto& condition) { return IsEvent(condition); });
    return true;
}

bool StateMachine::Holds(const AnimatorCondition& condition) const
{
    auto& parameter = _parameters[condition.Parameter];
    const bool isInside = parameter.Value >= condition.Low && parameter.Value <= condition.High;
    // A move within the range counts too: from 2 to 3 holds for a range of 1 to 5.
    if (condition.Test == ConditionTest::Became)
        return isInside && parameter.Value != parameter.Before;
    return isInside == (condition.Test == ConditionTest::Inside);
}

bool StateMachine::IsEvent(const AnimatorCondition& condition) const
{
    return condition.Test == ConditionTest::Became ||
           _controller->Parameters[condition.Parameter].Kind == AnimatorParameterKind::Trigger;
}

void StateMachine::PassTime(int layer, float seconds)
{
    auto& stack = _stacks[layer];
    for (auto& playing : stack)
    {
        const int motion = _controller->Layers[layer].States[playing.State].Motion;
        // Events at TimeBefore itself are left out, so a new state starts a hair earlier to
        // include those at its first moment.
        playing.TimeBefore = std::exchange(playing.IsNew, false) ? std::nextafter(playing.Time, -1.0) : playing.Time;
        playing.Time += double(seconds) * LengthsPerSecond(motion, playing);
        playing.Age += seconds;
    }

    // What lies under the topmost state of full weight can't be seen any more. Of the weights 1,
    // 0.4, 1, 0.3 the first two states go.
    auto covering = stack.end() - 1;
    while (covering->Weight() < 1)
        --covering;
    stack.erase(stack.begin(), covering);
}

// An empty state is a second long.
double StateMachine::LengthsPerSecond(int motion, const PlayingState& playing) const
{
    // The mean of the clips' speeds by share, so that blended clips keep step. Half a clip of 1
    // second and half of one of 2 seconds give 0.75 lengths per second.
    double sum = 0, shares = 0;
    VisitShares(motion, playing, 1, 1, [&](int clip, float share, float pace) {
        sum += double(share * pace) / double(std::max(_controller->Motions[clip].Clip->Length, shortestClip));
        shares += double(share);
    });
    return shares > 0 ? sum / shares : 1;
}

void StateMachine::VisitClips(int layer, FunctionRef<void(const PlayedClip&)> visit) const
{
    auto& stack = Stack(layer);
    float uncovered = 1;
    // From the top down, each state takes its part of what is still uncovered. Weights of 1, 0.5
    // and 0.25, the last on top, become 0.375, 0.375 and 0.25.
    for (auto playing = stack.rbegin(); playing != stack.rend(); ++playing)
    {
        const float weight = uncovered * playing->Weight();
        uncovered -= weight;
        // The index comes from the leader's stack but is looked up in this layer, so a follower
        // needs a state at each index its leader can reach.
        const int motion = _controller->Layers[layer].States[playing->State].Motion;
        VisitShares(motion, *playing, 1, 1, [&](int clip, float share, float) {
            visit({*_controller->Motions[clip].Clip, clip, weight * share, playing->TimeBefore, playing->Time});
        });
    }
}

void StateMachine::VisitShares(int place, const PlayingState& playing, float share, float pace,
                               ShareVisitor visit) const
{
    if (place < 0 || !(share > 0))
        return;
    auto& motion = _controller->Motions[place];
    if (motion.Kind == MotionKind::Clip)
    {
        if (motion.Clip)
            visit(place, share, pace);
    }
    else if (motion.Kind == MotionKind::Table)
    {
        // A state entered by a value keeps its row while the parameter moves on. Rows must match
        // exactly; otherwise the default is taken, and a negative one shows nothing.
        const double value = motion.X == playing.KeptParameter ? playing.KeptValue : _parameters[motion.X].Value;
        const auto row = std::ranges::find(motion.Parts, value, [](auto& part) { return double(part.At.x); });
        VisitShares(row != motion.Parts.end() ? row->Motion : motion.Default, playing, share, pace, visit);
    }
    else
    {
        const Vector2 at(_parameters[motion.X].Eased, motion.Y >= 0 ? _parameters[motion.Y].Eased : 0);
        for (auto& blended : SharesOfBlend(motion, at))
            if (blended.Part)
                VisitShares(blended.Part->Motion, playing, share * blended.Share, pace * blended.Pace, visit);
    }
}

}
