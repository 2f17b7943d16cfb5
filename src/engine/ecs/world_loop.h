#pragma once

namespace Lib::Engine::ECS
{

class World;

// From the next frame on the frame loop updates the world: initialization at the end of the first phase,
// simulation at the end of each fixed step, presentation ahead of the animators, which show in the same
// frame what views ask of them.
void AddToFrameLoop(World& world);

// A frame in progress keeps its steps: only World::StopUpdates() ends them at once.
void RemoveFromFrameLoop(World& world);

}
