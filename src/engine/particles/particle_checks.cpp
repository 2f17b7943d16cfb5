/*
 * Goes through the particle renderers of an inspection and reports a missing material, and a
 * missing mesh where the system on the same node draws one.
 */
#include "engine/particles/particle_checks.h"

#include "engine/assets/content_checks.h"
#include "engine/particles/particle_renderer.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine
{

void CheckParticles(ContentInspection& content)
{
    content.ForEach<ParticleRenderer>([&](ParticleRenderer& renderer) {
        if (!renderer.SharedMaterial())
            content.Report(renderer, "Materials", "a material", "none");

        // Without a system nothing asks for a mesh, so only the material counts.
        auto system = renderer.Node().FindComponent<ParticleSystem>();
        if (system && system->DrawsMesh() && !renderer.Mesh)
            content.Report(renderer, "Mesh", "the mesh that its system draws", "none");
    });
}

}
