#pragma once

#include "engine/render/renderer.h"

namespace Lib::Engine
{

// Draws a mesh at its node's place.
//
//   { "$type": "MeshRenderer", "Mesh": "Meshes/Box", "Materials": ["Demo/Stone"] }
class MeshRenderer : public Renderer
{
public:
    Ref<Engine::Mesh> Mesh;

    Bounds WorldBounds() const override;

    static void Describe(TypeBuilder<MeshRenderer>& type);

private:
    bool IsReady() override;
    void AddPieces(IRendererPieces& pieces) override;
};

}
