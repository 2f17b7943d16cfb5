#include "tests/programs/gallery/looks.h"

#include "engine/render/renderer.h"
#include "engine/scene/scenes.h"

namespace Gallery
{

void ApplyLook(const Options& options)
{
    if (options.Look.empty())
        return;
    auto& look = LoadNow<Shader>("Shaders/Looks/" + options.Look);
    std::vector<Renderer*> renderers;
    for (auto& root : ActiveScene()->Roots())
        root->FindComponentsBelow(renderers, true);

    for (auto* renderer : renderers)
        if (auto usual = renderer->SharedMaterial(); usual && usual->GetShader() == Shader::Find("Actor"))
        {
            auto material = renderer->OwnMaterial();
            material->SetShader(&look);
            for (auto* share : {"_Death_Anim", "_Spawn", "_Contrast"})
                material->SetFloat(ShaderPropertyId(share), options.LookShare);
        }
}

}
