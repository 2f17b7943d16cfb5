#pragma once

#include "engine/base/delegate.h"

#include <span>
#include <vector>

namespace Lib::Engine::ECS
{

class World;

// Lets the frame loop update a world: initialization last in the first phase, simulation last in each fixed
// step, presentation ahead of everything else before the late update. Returns the three calls, by which the
// world is taken out again.
std::vector<Delegate<void()>> AddToFrameLoop(World& world);
void RemoveFromFrameLoop(std::span<const Delegate<void()>> calls);

}
