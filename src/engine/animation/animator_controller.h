#pragma once

#include "engine/animation/animation_clip.h"

#include <memory>
#include <string_view>

// What an animator plays, and when. Its parts name each other by their places in the controller's lists; -1 is none.
// People write it as a text, which docs/art.md explains.

namespace Lib::Engine
{

class ClipChannels;

// What parameters and states are called by.
constexpr int AnimatorHash(std::string_view name)
{
    std::uint32_t hash = 2166136261u;
    for (char letter : name)
        hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
    return static_cast<int>(hash);
}

enum class AnimatorParameterKind
{
    Float,
    Integer,
    Bool,
    Trigger, // stays set until a transition uses it up
};

struct AnimatorParameter
{
    std::string Name;
    AnimatorParameterKind Kind = AnimatorParameterKind::Float;
    float Ease = 0; // seconds in which blends follow two thirds of a jump

    int NameHash() const { return AnimatorHash(Name); }

    static void Describe(TypeBuilder<AnimatorParameter>& type);
};

enum class MotionKind
{
    Clip,
    Blend, // over one float along a line; over two by direction and distance from (0, 0)
    Table, // picks by an integer
};

struct MotionPart
{
    Vector2 At{0, 0}; // in a table x is the value
    int Motion = -1;

    static void Describe(TypeBuilder<MotionPart>& type);
};

// Its parts stand before it in the controller.
struct AnimatorMotion
{
    MotionKind Kind = MotionKind::Clip;
    Ref<AnimationClip> Clip{};
    int X = -1, Y = -1; // parameters
    std::vector<MotionPart> Parts{};
    int Default = -1; // of a table

    // The places of a blend's parts are the velocities that they were made for. They play as fast as keeps the feet
    // from sliding.
    bool IsPaced = false;

    static void Describe(TypeBuilder<AnimatorMotion>& type);
};

enum class ConditionTest
{
    Inside,
    Outside,
    Became, // changed since the step before, to a value inside. Tables keep it while the next state lasts
};

// Switches and triggers count as 0 and 1.
struct AnimatorCondition
{
    int Parameter = -1;
    ConditionTest Test = ConditionTest::Inside;
    double Low = 1, High = 1;

    static void Describe(TypeBuilder<AnimatorCondition>& type);
};

struct AnimatorTransition
{
    // None: from any state. Into the present one it leads only by a trigger or a change.
    int From = -1;
    int To = -1;
    std::vector<AnimatorCondition> Conditions{};
    float ExitTime = 0; // not before the state has lasted so many lengths
    float Fade = 0;     // seconds

    static void Describe(TypeBuilder<AnimatorTransition>& type);
};

struct AnimatorState
{
    std::string Name;
    int Motion = -1;

    static void Describe(TypeBuilder<AnimatorState>& type);
};

// It changes what its clips drive, and leaves all else as the layers below made it.
struct AnimatorLayer
{
    std::string Name;
    bool Adds = false;

    // An earlier layer, whose states, times and fades are this one's too. It then has a state in the place of each of
    // those, no transitions, and fires no events.
    int Follows = -1;

    // The mask: nodes with all below them, and nodes alone. Without either it is everything.
    std::vector<std::string> Branches{};
    std::vector<std::string> Nodes{};

    std::vector<AnimatorState> States{};           // it begins in the first
    std::vector<AnimatorTransition> Transitions{}; // the first that holds is taken

    static void Describe(TypeBuilder<AnimatorLayer>& type);
};

// It must not change while an animator has it.
class AnimatorController : public Asset
{
public:
    std::vector<AnimatorParameter> Parameters;
    std::vector<AnimatorMotion> Motions;
    std::vector<AnimatorLayer> Layers;

    // One state, which plays the clip.
    static std::unique_ptr<AnimatorController> Playing(Ref<AnimationClip> clip);

    // All places lie inside their lists. Animators play no other controller.
    bool IsSound() const;

    // of all its clips, by the places of their motions
    const ClipChannels& Channels() const;

    static void Describe(TypeBuilder<AnimatorController>& type);

private:
    mutable std::shared_ptr<const ClipChannels> _channels;
};

void Describe(EnumBuilder<AnimatorParameterKind>& values);
void Describe(EnumBuilder<MotionKind>& values);
void Describe(EnumBuilder<ConditionTest>& values);

}
