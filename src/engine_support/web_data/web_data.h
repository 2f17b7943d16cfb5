#pragma once

#include "engine/render/sprite.h"
#include "engine_support/web_data/web_resource_manager.h"

namespace Lib::Engine::WebData
{

using ImageLoadHandle = IResourceLoadHandle<Ref<Sprite>>;

struct WebData
{
    // Handles of one url share one sprite, which ends when the last of them is disposed.
    static std::shared_ptr<ImageLoadHandle> LoadImageAsync(const std::string& url);

    // a start-up hook: ends all images
    static void StaticInit();
};

}
