#pragma once

#include "engine/assets/asset_store.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Lib::Engine
{

struct ContentBuildOptions
{
    INodeTreeReader* Trees = nullptr;                      // none: the content has only assets
    std::function<void(AssetStore&)> BeforeLoad{};         // for what must be known before the first file is read
    bool WithBakes = false;                                // also the slow steps, see Importer and ContentChecks
    std::function<bool(const std::string& path)> IsMade{}; // files that a tool has put beside those that people wrote
};

struct ContentBuild
{
    ContentList Files;
    std::uint32_t Hash = 0;                   // of what people wrote: unequal content shows, on whatever machine
    std::vector<std::string> Faults;          // "file: path in the file: expected ..., found ..."
    bool HasWarnings = false;                 // that only the log has
    int Bakes = 0;                            // steps of importers that had to run
    std::unique_ptr<IContentFolder> Source{}; // for a caller who made the source folder for this build
    std::unique_ptr<IContentFolder> Texts;    // the authored ones and those that importers gave
    std::unique_ptr<AssetStore> Store;
};

// The step from authored content to what the game reads: describes the sources, loads every file with the game's own
// loader, runs the Prepare steps, bakes and checks, and writes the files with their catalogue into the build. Each
// error entry of the log counts as a fault. The source is only read; it must outlive the result.
ContentBuild BuildContent(IContentFolder& source, IContentFolder& build, const ContentBuildOptions& options = {});

}
