#pragma once

namespace Lib::Engine
{

// What nodes do in the frame, on pause and focus, and at the program's end. Called once at start-up.
void InstallSceneSteps();

}
