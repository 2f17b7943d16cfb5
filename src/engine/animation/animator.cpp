/*
 * Runs the enabled animators: each step advances states, gathers events, poses nodes, writes
 * members, bends arms to their goals and fires the events. States, node bindings and the list of
 * visible renderers are made on first use, and Rebind only clears the flags that say they are
 * there. A culled animator stops after its states, and OnCameIntoView poses it late if a renderer
 * shows up in the same frame.
 */
#include "engine/animation/animator.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/render/renderer.h"
#include "engine/scene/behaviour_calls.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

namespace
{

// in the order of enabling; those that went off leave it in the next step
std::vector<Ref<Animator>> listed;
// While set, the list may only grow, as AdvanceAll is walking it by index.
bool isAdvancing = false;

void CollectVisible(SceneNode& node, std::vector<Ref<Renderer>>& visible)
{
    for (auto& component : node.Components())
        if (auto* renderer = PartOf<Renderer>(*component); renderer && renderer->IsVisible())
            visible.push_back(renderer);
    for (auto& child : node.Children())
        CollectVisible(*child, visible);
}

}

void Animator::SetController(Ref<AnimatorController> controller)
{
    // Setting the controller that is there already keeps its states and parameters.
    if (std::exchange(_controller, controller) != controller)
        Rebind();
}

std::span<const AnimatorParameter> Animator::Parameters() const
{
    return _controller ? std::span(_controller->Parameters) : std::span<const AnimatorParameter>();
}

void Animator::Rebind() { _hasStates = _isBound = _knowsShown = _isPosed = false; }

void Animator::OnSwitched(bool isOn)
{
    if (!isOn)
        return;
    Rebind();
    // One switched off and on again between two steps is still listed, and a second entry would
    // advance it twice per step.
    if (std::exchange(_isListed, true))
        return;

    // a loop without the step, as a server's, would else let the list grow for ever
    if (!isAdvancing && listed.size() == listed.capacity())
        std::erase(listed, nullptr);
    listed.push_back(this);
}

// Go through this before touching _states, since it may still belong to an earlier controller.
// Code that indexes the controller's layers checks LayerCount first, because an unsound controller
// is set but never handed to the states.
StateMachine& Animator::States()
{
    auto* controller = _controller.Get();
    // The flag is set before the soundness test, so a bad controller logs its error once per
    // Rebind and not on each call.
    if (std::exchange(_hasStates, true) && controller)
        return _states;
    if (controller && !controller->IsSound())
    {
        EngineLog::Error(this, "The controller {0} names parts that it lacks.", controller->Name());
        controller = nullptr;
    }
    _states.Reset(controller);
    return _states;
}

double Animator::Get(int nameHash)
{
    const int parameter = States().FindParameter(nameHash);
    return parameter >= 0 ? _states.Value(parameter) : 0;
}

int Animator::GetInteger(int nameHash) { return TruncTo<int>(Get(nameHash)); }

void Animator::Set(int nameHash, double value)
{
    // NaN and infinities are dropped here, so they never reach conditions or blends.
    if (const int parameter = States().FindParameter(nameHash); parameter >= 0 && std::isfinite(value))
        _states.Value(parameter) = value;
}

AnimatorStateInfo Animator::State(int layer)
{
    if (layer < 0 || layer >= States().LayerCount())
        return {};
    return {AnimatorHash(_controller->Layers[layer].States[_states.State(layer)].Name),
            static_cast<float>(_states.Time(layer))};
}

void Animator::Play(int stateHash, int layer, float normalizedTime)
{
    if (layer < 0 || layer >= States().LayerCount() || !std::isfinite(normalizedTime))
        return;
    auto& states = _controller->Layers[layer].States;
    const auto state = std::ranges::find(states, stateHash, [](auto& known) { return AnimatorHash(known.Name); });
    if (state != states.end())
        _states.Play(layer, static_cast<int>(state - states.begin()), double(std::max(normalizedTime, 0.0f)));
}

void Animator::Advance(float seconds)
{
    // Negative time and NaN both fail the comparison and count as 0.
    States().Advance(seconds > 0 ? seconds : 0);
    // Cleared before the early exits, so that a culled animator reads as not posed and
    // OnCameIntoView can still pose it.
    _isPosed = false;
    if (_states.LayerCount() == 0)
        return _puppet.Release();
    if (!IsSeen())
        return;

    // A layer that follows another shares its states, so gathering from it too would repeat the
    // events.
    for (int layer = 0; layer < _states.LayerCount(); ++layer)
        if (_controller->Layers[layer].Follows < 0)
            _events.Gather(_states, layer);
    PoseNodes();
    // Members come before IK because a clip may drive IkWeight, which ReachGoals reads. Events
    // fire last and find the finished pose.
    _puppet.WriteMembers();
    ReachGoals();
    _events.Fire(Node());
}

bool Animator::IsSeen()
{
    // Forgets the list, so that a later change of Culling collects it afresh.
    if (Culling == AnimatorCulling::Never)
        return _knowsShown = false, true;
    // The tree is walked once; after that entries are only removed here and added by
    // OnCameIntoView.
    if (!std::exchange(_knowsShown, true))
    {
        _shown.clear();
        CollectVisible(Node(), _shown);
    }
    std::erase_if(_shown, [](auto& renderer) { return !renderer || !renderer->IsVisible(); });
    return !_shown.empty();
}

void Animator::PoseNodes()
{
    // Takes back the last bending of the arms before the nodes are bound or mixed.
    for (auto& arm : _arms)
        arm.Unbend();
    if (!std::exchange(_isBound, true))
        _puppet.Bind(Node(), *_controller);
    _puppet.Mix(*_controller, _states);
    _puppet.MoveNodes();
    _isPosed = true;
}

void Animator::ReachGoals()
{
    if (!LeftGrip && !RightGrip)
        return;
    _goals = {};
    for (int layer = 0; layer < States().LayerCount(); ++layer)
        CallBehaviours<IAnimatorIkListener>(Node(), [&](auto& listener) { listener.OnAnimatorIk(layer); });

    const std::array grips{LeftGrip, RightGrip};
    for (std::size_t hand = 0; hand < grips.size(); ++hand)
        if (auto goal = _goals[hand]; grips[hand])
        {
            // The goal is a copy, so the listeners' weights stay as set: 0.5 with an IkWeight of
            // 0.5 reaches with 0.25.
            goal.PositionWeight *= IkWeight, goal.RotationWeight *= IkWeight;
            _arms[hand].Reach(*grips[hand], goal);
        }
}

void Animator::AdvanceAll(float seconds)
{
    // The flag is renewed along with the removal, so one that leaves the list can enter it again
    // when enabled.
    std::erase_if(listed, [](auto& animator) { return !animator || !(animator->_isListed = animator->IsOn()); });

    // the list grows by those that one of them switches on
    isAdvancing = true;
    // Size and entry are read anew each round, since an animator's events may add, destroy or
    // switch off others.
    for (std::size_t i = 0; i < listed.size(); ++i)
        if (auto* animator = listed[i].Get(); animator && animator->IsOn())
            Guard(animator, [&] { animator->Advance(seconds); });
    isAdvancing = false;
}

// Cameras are looking, so no node may be switched: members and events wait for the next step.
void Animator::OnCameIntoView(Renderer& renderer)
{
    // Goes up to the root, as a renderer may lie below several animators and counts for each.
    for (auto* node = &renderer.Node(); node; node = node->Parent().Get())
    {
        auto* animator = node->FindComponent<Animator>().Get();
        if (!animator || !animator->IsOn() || animator->Culling == AnimatorCulling::Never)
            continue;
        if (std::ranges::count(animator->_shown, Ref<Renderer>(&renderer)) == 0)
            animator->_shown.push_back(&renderer);
        // Posed at most once per step, with the states as they are; no time passes here.
        if (!animator->_isPosed && animator->States().LayerCount() > 0)
        {
            animator->PoseNodes();
            animator->ReachGoals();
        }
    }
}

void Describe(EnumBuilder<AnimatorCulling>& values) { values.Define({VALUE(Never), VALUE(Completely)}); }

void Animator::Describe(TypeBuilder<Animator>& type)
{
    type.Define<Component>({
        FIELD(_controller, .Json = "Controller", .IsMain = true),
        FIELD(Culling),
        FIELD(LeftGrip),
        FIELD(RightGrip),
        FIELD(IkWeight),
    });
    type.OnePerNode();
}

}
