/*
 * Checks that a controller's parts refer to each other within bounds, wraps single clips as
 * controllers, and describes the parts for loading. IsSound is what lets players index the lists
 * without tests of their own. Channels are gathered from the clips on first request and then kept,
 * so they don't follow later changes to the motions.
 */
#include "engine/animation/animator_controller.h"

#include "engine/animation/clip_channels.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

using std::ranges::all_of;

bool IsPlace(int place, std::ptrdiff_t count) { return place >= 0 && place < count; }
bool IsPlaceOrNone(int place, std::ptrdiff_t count) { return place >= -1 && place < count; }

// Parts and the default must stand before the motion itself: motion 2 may use 0, 1 or none. No
// motion can therefore reach itself, and following parts always ends.
bool IsSoundMotion(const AnimatorController& controller, int place)
{
    auto& motion = controller.Motions[place];
    const auto parameters = std::ssize(controller.Parameters);
    // A plain clip uses none of the other fields, so they aren't looked at. Blends and tables need
    // a first parameter; the second may be none.
    return motion.Kind == MotionKind::Clip ||
           (IsPlace(motion.X, parameters) && IsPlaceOrNone(motion.Y, parameters) &&
            IsPlaceOrNone(motion.Default, place) &&
            all_of(motion.Parts, [&](auto& part) { return IsPlaceOrNone(part.Motion, place); }));
}

bool IsSoundLayer(const AnimatorController& controller, int place)
{
    auto& layer = controller.Layers[place];
    const auto states = std::ssize(layer.States);
    auto hasMotion = [&](auto& state) { return IsPlaceOrNone(state.Motion, std::ssize(controller.Motions)); };
    auto hasParameter = [&](auto& condition) {
        return IsPlace(condition.Parameter, std::ssize(controller.Parameters));
    };
    // A transition may start from any state, written as -1, but has to lead to a real one.
    auto fits = [&](auto& way) {
        return IsPlaceOrNone(way.From, states) && IsPlace(way.To, states) && all_of(way.Conditions, hasParameter);
    };
    // A layer begins in its first state, so it needs one. It can follow only an earlier layer,
    // which rules out circles.
    if (states == 0 || !IsPlaceOrNone(layer.Follows, place))
        return false;
    // The followed layer's state number is used in this layer's list as well, so both must be
    // equally long.
    if (layer.Follows >= 0 && std::ssize(controller.Layers[layer.Follows].States) != states)
        return false;
    return all_of(layer.States, hasMotion) && all_of(layer.Transitions, fits);
}

}

std::unique_ptr<AnimatorController> AnimatorController::Playing(Ref<AnimationClip> clip)
{
    auto controller = std::make_unique<AnimatorController>();
    // Motion 0 is the clip, and the only state names it by that place. The defaults leave every
    // other reference at none, so the result is sound.
    controller->Motions = {{.Clip = clip}};
    controller->Layers = {{.Name = "Base", .States = {{"Clip", 0}}}};
    return controller;
}

bool AnimatorController::IsSound() const
{
    // Every motion and layer has to pass; the first bad one ends the search.
    for (int motion = 0; motion < std::ssize(Motions); ++motion)
        if (!IsSoundMotion(*this, motion))
            return false;
    for (int layer = 0; layer < std::ssize(Layers); ++layer)
        if (!IsSoundLayer(*this, layer))
            return false;
    return true;
}

const ClipChannels& AnimatorController::Channels() const
{
    if (!_channels)
    {
        auto channels = std::make_shared<ClipChannels>();
        // Blends and tables are added too, although their clip is normally empty, so that places
        // in the channels match those of the motions.
        for (auto& motion : Motions)
            channels->Add(motion.Clip.Get());
        // Stored only when complete, so a failure while adding leaves nothing half-built behind.
        _channels = std::move(channels);
    }
    return *_channels;
}

void Describe(EnumBuilder<AnimatorParameterKind>& values)
{
    values.Define({VALUE(Float), VALUE(Integer), VALUE(Bool), VALUE(Trigger)});
}

void Describe(EnumBuilder<MotionKind>& values) { values.Define({VALUE(Clip), VALUE(Blend), VALUE(Table)}); }
void Describe(EnumBuilder<ConditionTest>& values) { values.Define({VALUE(Inside), VALUE(Outside), VALUE(Became)}); }

void AnimatorParameter::Describe(TypeBuilder<AnimatorParameter>& type)
{
    type.Define({FIELD(Name), FIELD(Kind), FIELD(Ease)});
}

void MotionPart::Describe(TypeBuilder<MotionPart>& type) { type.Define({FIELD(At), FIELD(Motion)}); }

void AnimatorMotion::Describe(TypeBuilder<AnimatorMotion>& type)
{
    type.Define({FIELD(Kind), FIELD(Clip), FIELD(X), FIELD(Y), FIELD(Parts), FIELD(Default), FIELD(IsPaced)});
}

void AnimatorCondition::Describe(TypeBuilder<AnimatorCondition>& type)
{
    type.Define({FIELD(Parameter), FIELD(Test), FIELD(Low), FIELD(High)});
}

void AnimatorTransition::Describe(TypeBuilder<AnimatorTransition>& type)
{
    type.Define({FIELD(From), FIELD(To), FIELD(Conditions), FIELD(ExitTime), FIELD(Fade)});
}

void AnimatorState::Describe(TypeBuilder<AnimatorState>& type) { type.Define({FIELD(Name), FIELD(Motion)}); }

void AnimatorLayer::Describe(TypeBuilder<AnimatorLayer>& type)
{
    type.Define(
        {FIELD(Name), FIELD(Adds), FIELD(Follows), FIELD(Branches), FIELD(Nodes), FIELD(States), FIELD(Transitions)});
}

// The channels aren't listed, as they can be made again from the motions.
void AnimatorController::Describe(TypeBuilder<AnimatorController>& type)
{
    type.Define<Asset>({FIELD(Parameters), FIELD(Motions), FIELD(Layers)});
}

}
