#pragma once

#include "engine/assets/content_build.h"

// What programs share that read the content as people write it. The game does not: it links no importer, and none of
// their libraries.

void RegisterAllImporters();

// The whole content step, with bakes and the build tag. All types must be registered.
Lib::Engine::ContentBuild RunContentStep(Lib::Engine::IContentFolder& source, Lib::Engine::IContentFolder& build);
