#pragma once

// An OpenGL ES 3.0 context without a display or a surface. It draws only into textures.

namespace Lib::Engine::OffScreenContext
{

// From now on it is current on the calling thread. Throws a DeviceError.
void Open();

// Looks up a function of the context; none when the driver lacks it.
void* GlFunction(const char* name);

}
