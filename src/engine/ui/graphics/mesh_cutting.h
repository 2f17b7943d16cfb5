#pragma once

#include "engine/ui/canvas/mesh_builder.h"

#include <initializer_list>

namespace Lib::Engine
{

// All that lies on one side of a line.
struct HalfPlane
{
    Vector2 Point;
    Vector2 Inward;
};

// Adds what lies in all of the half planes. Colours are not mixed: the source is of one colour.
void AddCutMesh(MeshBuilder& mesh, const MeshBuilder& source, std::initializer_list<HalfPlane> planes);

}
