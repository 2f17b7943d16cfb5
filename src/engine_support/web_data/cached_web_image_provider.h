#pragma once

#include "engine/render/sprite.h"
#include "engine_support/web_data/web_resource_manager.h"

#include <vector>

namespace Lib::Engine::WebData
{

// Makes sprites of PNG and JPEG files on the web. A file that could be decoded is stored, and never asked for again.
//
// Addresses come from outside: only http and https, at most 8 MB and 4,096 pixels a side. What fails is logged and
// gives no sprite; only a file that can't be stored is an error of the task. It must outlive its tasks and sprites.
class CachedWebImageProvider final : public IWebResourceProvider<Ref<Sprite>>
{
public:
    static constexpr std::string_view CACHE_DIR_NAME = "web_images";

    Task<Ref<Sprite>> LoadResourceAsync(std::string url, CancelToken cancellationToken) override;
    void DestroyResource(Ref<Sprite> sprite) override;

private:
    struct Image
    {
        Texture Pixels;
        Sprite Shown;
    };

    std::vector<std::unique_ptr<Image>> _images;
};

}
