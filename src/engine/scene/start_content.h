#pragma once

#include "engine/assets/asset_store.h"

#include <map>
#include <memory>
#include <string>

namespace Lib::Engine
{

// Makes the game's content known: the catalogue, scenes and layer names. All types must be registered. The
// store answered lives until the content stops.

// What the content step wrote for this program: the folder Content of CurrentFolders().
AssetStore& StartContent();

// Content from any folder, on disk or in memory. Authored content goes through the content step first, as a whole;
// its mistakes are error entries.
AssetStore& StartContent(std::unique_ptr<IContentFolder> folder, FileForm form);

// For tests: files as they stand in content/. Project.asset may be left out.
void StartContent(std::map<std::string, std::string> files);

// What other files name while they are read: the layers and the theme. For stores that StartContent has not made.
void LoadFirstFiles(AssetStore& store);

// Makes all load handles invalid. The objects of files end, so scenes must have ended before.
void StopContent();

}
