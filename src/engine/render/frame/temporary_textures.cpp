#include "engine/render/frame/temporary_textures.h"

#include "engine/render/render_texture.h"
#include "engine/render/shader_values.h"

#include <algorithm>

namespace Lib::Engine::TemporaryTextures
{

namespace
{

constexpr int FramesKeptUnused = 60;
constexpr int Nobody = -1;

struct Pooled
{
    std::unique_ptr<RenderTexture> Image;
    int Borrower = Nobody;
    int UnusedFrames = 0;
};

std::vector<Pooled>& Pool()
{
    static std::vector<Pooled> pool;
    return pool;
}

void TakeBack(Pooled& pooled)
{
    const int id = std::exchange(pooled.Borrower, Nobody);
    if (id != Nobody && GlobalShaderValues().GetTexture(id) == pooled.Image.get())
        GlobalShaderValues().SetTexture(id, nullptr);
}

}

void Get(int id, int width, int height, int depthBits)
{
    Release(id);
    auto& pool = Pool();
    auto found = std::ranges::find_if(pool, [&](const Pooled& pooled) {
        auto& image = *pooled.Image;
        return pooled.Borrower == Nobody && image.Width() == width && image.Height() == height &&
               image.DepthBits() == depthBits;
    });
    if (found == pool.end())
        found = pool.insert(found, {std::make_unique<RenderTexture>("Temporary", width, height, depthBits)});

    found->Borrower = id;
    found->UnusedFrames = 0;
    GlobalShaderValues().SetTexture(id, found->Image.get());
}

void Release(int id)
{
    for (auto& pooled : Pool())
        if (pooled.Borrower == id)
            TakeBack(pooled);
}

void EndFrame()
{
    for (auto& pooled : Pool())
    {
        TakeBack(pooled);
        ++pooled.UnusedFrames;
    }
    std::erase_if(Pool(), [](const Pooled& pooled) { return pooled.UnusedFrames > FramesKeptUnused; });
}

}
