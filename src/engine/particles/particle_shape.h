#pragma once

#include "engine/base/random.h"

namespace Lib::Engine
{

class ParticleSystem;

// in the node's space
struct BirthPlace
{
    Vector3 Position;
    Vector3 Direction; // of length 1
};

// Anywhere in the system's shape, all places being equally likely.
BirthPlace PickBirthPlace(const ParticleSystem& system, RandomState& random);

}
