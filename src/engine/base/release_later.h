#pragma once

#include <memory>

namespace Lib::Engine
{

// Gives up an object that may be dropped from inside its own callbacks: it is destroyed in the frame's
// next "pending destructions" step, when none of them runs any more. Takes a unique_ptr or a shared_ptr;
// main thread only.
void ReleaseLater(std::shared_ptr<void> object);

// That step: destroys in order what was released, also what the destructors release.
void DestroyReleased();

}
