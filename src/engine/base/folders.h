#pragma once

#include <filesystem>

namespace Lib::Engine
{

// The folders of the program. Fixed before the first of them is used; tests name their own.
struct Folders
{
    // what must survive the program: stored settings, downloads, logs
    std::filesystem::path PersistentData;

    // plain files that are shipped with the program, read only
    std::filesystem::path StreamingAssets;

    // may be emptied by anybody at any time
    std::filesystem::path TemporaryCache;

    // what the content step wrote, read only
    std::filesystem::path Content{};

    // Folders of the user in the places that XDG_DATA_HOME and XDG_CACHE_HOME name, and
    // content/StreamingAssets and data in the nearest folders above the program that have them.
    static Folders OfUser();
};

// Those of the user until SetFolders is called. The two writable ones exist.
const Folders& CurrentFolders();
void SetFolders(Folders folders);

}
