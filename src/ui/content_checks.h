#pragma once

namespace Lib::Engine::UI
{

// Adds to the content step: an animation finds what it needs on its node; a reference's targets take its values; a
// route's screen has an AnimatedShowing, and no Init for another class in place of its own; a sprite selector has a
// sprite for each range, and sizes that ascend; the blueprint of a window or notice has its view at the root.
void AddFrameworkChecks();

}
