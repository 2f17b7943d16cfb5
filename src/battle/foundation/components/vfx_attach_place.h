#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

// The part of an actor that a visual effect is attached to.
enum class VfxAttachPlace : std::int32_t
{
    None = 0,
    Origin = 10,
    Head = 20,
    HandLeft = 30,
    HandRight = 40,
    Pelvis = 50,
    LegLeft = 60,
    LegRight = 70,
};
void Describe(Lib::Engine::EnumBuilder<VfxAttachPlace>& values);

}
