#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/base/vectors.h"

#include <string>
#include <vector>

namespace Lib::Engine
{

// What a track drives. Those of a node count from its place at rest, so that kin of other sizes share clips.
enum class TrackKind
{
    Move,     // is added to the position
    Turn,     // degrees as FromEuler takes them, which may run past 360; the rotation is rest * turn
    Rotation, // the same as a quaternion: x, y, z, w
    Size,     // multiplies the scale
    Member,   // a number, vector, colour or switch
};

// How a value gets from one key to the next.
enum class KeyBlend
{
    Step,
    Linear,
    Curve, // a cubic with the keys' slopes
};

void Describe(EnumBuilder<TrackKind>& values);
void Describe(EnumBuilder<KeyBlend>& values);

// The keys of a looping clip reach to both of its ends or beyond, so a track knows nothing of loops.
struct ClipTrack
{
    std::string Target; // a node's name; for a member the path of a blueprint's "set"
    TrackKind Kind = TrackKind::Turn;
    KeyBlend Blend = KeyBlend::Curve;

    // one of each per key, in order of time; slopes are per second, and only curves have them
    std::vector<float> Times{};
    std::vector<Vector4> Values{};
    std::vector<Vector4> SlopesBefore{};
    std::vector<Vector4> SlopesAfter{}; // none: the same as before

    // Outside its keys it holds the nearest one. A rotation has length 1.
    Vector4 At(float seconds) const;

    static void Describe(TypeBuilder<ClipTrack>& type);
};

struct ClipEvent
{
    float Time = 0;
    std::string Operation;
    Ref<Object> Argument;
    int Number = 0; // for an operation that takes one

    static void Describe(TypeBuilder<ClipEvent>& type);
};

class AnimationClip : public Asset
{
public:
    float Length = 1; // seconds
    bool Loops = false;
    std::vector<ClipTrack> Tracks;
    std::vector<ClipEvent> Events; // in order of time

    static void Describe(TypeBuilder<AnimationClip>& type);
};

}
