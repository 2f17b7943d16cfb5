#pragma once

#include "engine/scene/scene_node.h"
#include "tests/programs/gallery/exhibit.h"

// --wear, --dye, --springs, --clip and --drive: what a figure on the stage wears and does.

namespace Gallery
{

void RegisterActingTypes();

// Before the stage aims its camera.
void Dress(SceneNode& figure, const Options& options);

// With --clip it tells the exhibit how long that lasts.
void Direct(SceneNode& figure, const Options& options, Exhibit& exhibit);

}
