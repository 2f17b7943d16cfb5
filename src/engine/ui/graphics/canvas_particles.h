#pragma once

#include "engine/ui/canvas/graphic.h"

namespace Lib::Engine
{

class ParticleSystem;

// Draws the particle system of its node in the canvas's order, under its masks and alphas. Lengths are units, and the
// system's picture may be any sprite. Its own colour multiplies the particles'; to add light, it takes a material.
class CanvasParticles : public Graphic
{
public:
    // a NullReferenceError when the node has none
    ParticleSystem& System() const;

    Rect Reach() const override;

    static void Describe(TypeBuilder<CanvasParticles>& type);

protected:
    void FillMesh(MeshBuilder& mesh) override;

private:
    void OnLateUpdate() override;

    bool _showsAny = false;
};

}
