#pragma once

#include "engine/assets/content_build.h"

namespace App::Level
{

struct MapShow;

}

// The whole content step, with maps, bakes and the build tag. All types must be registered, no scene may be open and no
// content started. With the addresses of servers the packs are compressed, and the build fetches them from there.
// Who calls it links `content_step`.
Lib::Engine::ContentBuild RunContentStep(Lib::Engine::IContentFolder& source, Lib::Engine::IContentFolder& build,
                                         App::Level::MapShow* show = nullptr,
                                         const std::vector<std::string>& packsUrls = {});
