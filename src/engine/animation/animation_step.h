#pragma once

namespace Lib::Engine
{

// Lets directors and then animators run on game time, in the loop's Animators step.
void InstallAnimationStep();

}
