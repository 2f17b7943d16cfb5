#pragma once

#include "engine/base/folders.h"
#include "engine/base/settings_store.h"

#include <filesystem>
#include <stdlib.h>

// An empty data folder, with the settings store in it, for the length of a test.
class DataFolder
{
public:
    DataFolder()
    {
        char name[] = "/tmp/data-XXXXXX";
        Path = mkdtemp(name);
        Lib::Engine::SetFolders({Path, "content/StreamingAssets", Path});
        Lib::Engine::SettingsStore::SetInstance(std::make_unique<Lib::Engine::SettingsStore>(Path / "settings"));
    }

    ~DataFolder()
    {
        Lib::Engine::SettingsStore::SetInstance(nullptr);
        std::filesystem::remove_all(Path);
    }

    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

    std::filesystem::path Path;
};
