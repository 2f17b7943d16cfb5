#include "engine_support/web_data/web_data.h"

#include "engine_support/web_data/cached_web_image_provider.h"

namespace Lib::Engine::WebData
{

using SpriteManager = WebResourceManager<Ref<Sprite>>;

[[clang::no_destroy]] static std::unique_ptr<SpriteManager> _spriteManager;

std::shared_ptr<ImageLoadHandle> WebData::LoadImageAsync(const std::string& url)
{
    if (!_spriteManager)
        _spriteManager = std::make_unique<SpriteManager>(std::make_shared<CachedWebImageProvider>());
    return _spriteManager->LoadResourceAsync(url);
}

void WebData::StaticInit()
{
    if (auto manager = std::exchange(_spriteManager, nullptr))
        manager->Dispose();
}

}
