#pragma once

#include "engine/assets/asset_store.h"
#include "engine/scene/start_content.h"
#include "importers.h"
#include "start_up.h"

#include <cstdlib>

// The game's content for tests, without maps and bakes. `ctest` has it built once and says where it lies; a test that
// is started by hand builds it for itself.
inline void StartAuthoredContent()
{
    using namespace Lib::Engine;
    if (auto* built = std::getenv("AUTHORED_CONTENT"))
        return ContinueWithContent(StartContent(std::make_unique<DiskFolder>(built), FileForm::Build));
    StartGameContent("content");
}
