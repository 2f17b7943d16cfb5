#pragma once

namespace Lib::Art
{

// A .model file gives a blueprint for each variant and detail, their meshes, and perhaps an icon.
void RegisterModelImporter();

}
