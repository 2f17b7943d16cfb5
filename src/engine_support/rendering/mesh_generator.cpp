/*
 * Builds a quad from the engine's ready-made shape and hands its ownership to the caller.
 */
#include "engine_support/rendering/mesh_generator.h"

namespace Lib::Engine
{

std::unique_ptr<Mesh> MeshGenerator::GenerateQuad() { return std::make_unique<Mesh>(MakeShape(MeshShape::Quad)); }

}
