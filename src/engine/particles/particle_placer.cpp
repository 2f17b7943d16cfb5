/*
 * Turns the state of a particle into world-space geometry: the corners of a quad, the matrix for a
 * mesh, a tint and a bounding radius. The constructor reads the node's matrix and the lengths of
 * its axes once, so a placer goes stale when the node moves, and the system must outlive it. Place
 * and Motion hide whether the system simulates in the world or in its node's space, and the other
 * methods build on them.
 */
#include "engine/particles/particle_placer.h"

#include "engine/particles/particle_system.h"
#include "engine/scene/transform.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace Lib::Engine
{

ParticlePlacer::ParticlePlacer(const ParticleSystem& system, const Vector3& right, const Vector3& up)
    : _system(system),
      _toWorld(system.GetTransform().ToWorld()),
      _scale(glm::length(_toWorld[0]), glm::length(_toWorld[1]), glm::length(_toWorld[2])),
      _right(right),
      _up(up)
{}

Vector3 ParticlePlacer::Place(const Particle& particle) const
{
    return _system.IsInWorld ? particle.Position : MovePoint(_toWorld, particle.Position);
}

Vector3 ParticlePlacer::Motion(const Particle& particle) const
{
    return _system.IsInWorld ? particle.Motion : Vector3(_toWorld * Vector4(particle.Motion, 0));
}

// before the node's scale
Vector3 ParticlePlacer::Size(const Particle& particle) const
{
    return particle.Size * _system.SizeOverLife.At(particle.Share(), particle.Luck);
}

Color ParticlePlacer::Tint(const Particle& particle) const
{
    const auto a = particle.Tint, b = _system.ColorOverLife.At(particle.Share(), particle.Luck);
    return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A};
}

float ParticlePlacer::Reach(const Particle& particle) const
{
    const float scale = std::max({_scale.x, _scale.y, _scale.z});
    auto size = glm::abs(Vector2(Size(particle))) * scale;
    if (_system.Facing == ParticleFacing::Stretched)
        size.y += glm::length(Motion(particle)) * std::abs(_system.Stretch);
    // A corner is at most half the size plus the pivot's offset away on each axis: a pivot of 0.5
    // puts one a whole size from the place.
    return glm::length(size * (0.5f + glm::abs(_system.Pivot)));
}

std::array<Vector3, 4> ParticlePlacer::Quad(const Particle& particle) const
{
    Vector2 size = Size(particle);
    Vector3 right = _right * _scale.x, up = _up * _scale.y;
    float turn = glm::radians(particle.Rotation);

    if (_system.Facing == ParticleFacing::Flat)
    {
        right = _toWorld[0];
        up = _toWorld[1];
    }
    else if (_system.Facing == ParticleFacing::Level)
    {
        right = {_scale.x, 0, 0};
        up = {0, 0, _scale.y};
        // Going from x to z turns backwards about the y axis, hence the opposite sign.
        turn = -turn;
    }
    else if (_system.Facing == ParticleFacing::Stretched)
    {
        const auto motion = Motion(particle);
        const Vector2 seen(glm::dot(motion, _right), glm::dot(motion, _up));
        // The turned up is up * cosine - right * sine, so motion straight to the right, (1, 0),
        // needs atan2(-1, 0), which is -90 degrees.
        turn = seen != Vector2(0) ? std::atan2(-seen.x, seen.y) : 0;
        // `up` already holds the scale, so dividing by it here makes the stretch a length in world
        // units.
        size.y += _scale.y > 0 ? glm::length(seen) * _system.Stretch / _scale.y : 0;
    }

    const float sine = std::sin(turn), cosine = std::cos(turn);
    const auto across = (right * cosine + up * sine) * size.x, along = (up * cosine - right * sine) * size.y;
    const auto place = Place(particle);
    std::array<Vector3, 4> corners;
    for (std::size_t i = 0; i < corners.size(); ++i)
    {
        const auto offset = ParticleCorners[i] - 0.5f - _system.Pivot;
        corners[i] = place + across * offset.x + along * offset.y;
    }
    return corners;
}

Matrix4 ParticlePlacer::ToWorld(const Particle& particle) const
{
    // Luck stays the same for life, so each tumbling particle keeps its own axis.
    Vector3 axis(0, 0, 1);
    if (_system.Facing == ParticleFacing::Tumbling)
        axis = glm::normalize(Vector3(std::cos(particle.Luck * 40), 0.5f, std::sin(particle.Luck * 40)));
    auto matrix = Joined(_toWorld, PoseMatrix({0, 0, 0}, FromAxis(particle.Rotation, axis), Size(particle)));
    // Set last, because the place of a particle in the world must not go through the node's
    // matrix.
    matrix[3] = Vector4(Place(particle), 1);
    return matrix;
}

}
