#pragma once

#include "engine/render/mesh.h"
#include "engine/ui/canvas/graphic.h"

namespace Lib::Engine::UI
{

// Draws a mesh whose coordinates are parts of the rectangle; without one, the rectangle.
class CustomUiMesh final : public Graphic
{
public:
    static void Describe(TypeBuilder<CustomUiMesh>& type);

private:
    void FillMesh(MeshBuilder& mesh) override;

    Ref<Mesh> _mesh;
};

}
