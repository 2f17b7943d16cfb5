#pragma once

#include "engine/base/color.h"
#include "engine/base/vectors.h"

#include <array>

namespace Lib::Engine
{

class ParticleSystem;
struct Particle;

// The corners of a picture, in the order of ParticlePlacer::Quad.
inline constexpr std::array<Vector2, 4> ParticleCorners{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};

// Where and how the particles of a system show in the world now, for a viewer with these axes.
class ParticlePlacer
{
public:
    explicit ParticlePlacer(const ParticleSystem& system, const Vector3& right = {1, 0, 0},
                            const Vector3& up = {0, 1, 0});

    std::array<Vector3, 4> Quad(const Particle& particle) const;

    // for a mesh
    Matrix4 ToWorld(const Particle& particle) const;

    // not premultiplied
    Color Tint(const Particle& particle) const;

    Vector3 Place(const Particle& particle) const;

    // From any side, no corner of its quad is farther from its place.
    float Reach(const Particle& particle) const;

private:
    Vector3 Size(const Particle& particle) const;
    Vector3 Motion(const Particle& particle) const;

    const ParticleSystem& _system;
    Matrix4 _toWorld;
    Vector3 _scale;
    Vector3 _right;
    Vector3 _up;
};

}
