#pragma once

#include "engine/render/renderer.h"

namespace Lib::Engine
{

class ParticleSystem;

// Draws the particle system of its node as one mesh, the oldest particle first.
//
// A shader finds the premultiplied colour in the vertices' colours, and in their second coordinates the share of the
// particle's life and its luck.
class ParticleRenderer : public Renderer
{
public:
    Ref<Engine::Mesh> Mesh; // for systems that draw one

    ParticleRenderer() { CastsShadows = false; }

    Bounds WorldBounds() const override;

    static void Describe(TypeBuilder<ParticleRenderer>& type);

protected:
    void OnSwitched(bool isOn) override;

private:
    bool IsReady() override;
    void AddPieces(IRendererPieces& pieces) override;

    // none unless the system draws it
    Engine::Mesh* Model() const;

    void MakeDrawn();

    Ref<ParticleSystem> _system;
    std::unique_ptr<Engine::Mesh> _drawn;
};

}
