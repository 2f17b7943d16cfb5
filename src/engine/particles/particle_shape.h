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

// Anywhere in the system's shape, all places being equally likely. `along`, from 0 to 1, is where on its arc or edge.
BirthPlace PickBirthPlace(const ParticleSystem& system, float along, RandomState& random);

}
