#pragma once

#include "engine/scene/scene_node.h"
#include "tests/programs/gallery/exhibit.h"
#include "tests/programs/gallery/stills.h"

// The scenes of content/Stages/, for things that have no camera of their own.

namespace Gallery
{

// Makes the pipeline of this tier the active one.
void UseTier(const std::string& tier);

// Opens the view's stage, lets `put` fill a node on it, and aims the camera at what that draws. It faces the viewer;
// from the top, north is up.
Exhibit ShowOnStage(View view, const std::string& tier, const std::function<void(SceneNode& place)>& put);

// Pixel for pixel.
Exhibit ShowStill(const Still& still);

}
