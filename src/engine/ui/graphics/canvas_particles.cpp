/*
 * Turns the live particles of the node's ParticleSystem into canvas quads, one per particle.
 * OnLateUpdate marks the mesh while the system plays or the last mesh showed something, and
 * FillMesh then rebuilds it from the particles of that moment. Reach and FillMesh both let a
 * ParticlePlacer place the particles, then take the result into the node's space with ToLocal.
 */
#include "engine/ui/graphics/canvas_particles.h"

#include "engine/base/checked.h"
#include "engine/base/rect_math.h"
#include "engine/particles/particle_placer.h"
#include "engine/particles/particle_system.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

ParticleSystem& CanvasParticles::System() const { return Deref(Node().FindComponent<ParticleSystem>().Get()); }

void CanvasParticles::OnLateUpdate()
{
    // When playing has ended and the last particle is gone, one more build is needed to clear the
    // old quads; that build sets _showsAny to false.
    if (_showsAny || System().IsPlaying())
        MarkMesh();
}

Rect CanvasParticles::Reach() const
{
    auto system = Node().FindComponent<ParticleSystem>();
    if (!system || system->LiveCount() == 0)
        return {};

    const ParticlePlacer placer(*system);
    auto areaOf = [&](const Particle& particle) {
        const auto place = placer.Place(particle);
        return Widened({place.x, place.y, 0, 0}, placer.Reach(particle));
    };
    // Starts from a real particle, so that the origin isn't drawn into the area. The check above
    // makes sure there is a first one.
    auto area = areaOf(system->Particles().front());
    for (auto& particle : system->Particles())
        area = RectAround(area, areaOf(particle));
    return RectAround(area, GetTransform().ToLocal());
}

void CanvasParticles::FillMesh(MeshBuilder& mesh)
{
    auto& system = System();
    // Stands before the early return, so that it is right even when the picture has no image yet.
    _showsAny = system.LiveCount() > 0;

    const auto picture = system.Picture ? system.Picture->OnTexture() : Sprite::Place{};
    if (system.Picture && !picture.Image)
        return;
    mesh.UseTexture(picture.Image);
    mesh.Snap = PixelSnap::Nothing;

    const ParticlePlacer placer(system);
    const auto toLocal = GetTransform().ToLocal();
    auto& own = GetColor();
    for (auto& particle : system.Particles())
    {
        const auto tint = placer.Tint(particle);
        const auto color = Color32::From({tint.R * own.R, tint.G * own.G, tint.B * own.B, tint.A * own.A});
        const auto corners = placer.Quad(particle);
        const int first = static_cast<int>(mesh.Vertices().size());
        for (std::size_t i = 0; i < corners.size(); ++i)
            mesh.AddVertex({MovePoint(toLocal, corners[i]), color,
                            MinOf(picture.Coordinates) + SizeOf(picture.Coordinates) * ParticleCorners[i]});
        // With first = 8 the triangles are 8, 9, 10 and 10, 11, 8.
        mesh.AddTriangle(first, first + 1, first + 2);
        mesh.AddTriangle(first + 2, first + 3, first);
    }
}

void CanvasParticles::Describe(TypeBuilder<CanvasParticles>& type)
{
    type.Define<Graphic>({});
    type.Needs<RectTransform, ParticleSystem>();
}

}
