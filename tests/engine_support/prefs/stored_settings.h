#pragma once

#include "engine/base/settings_store.h"

#include <filesystem>
#include <memory>
#include <stdlib.h>

// An empty settings store for the length of a test.
class StoredSettings
{
public:
    StoredSettings()
    {
        char name[] = "/tmp/settings-XXXXXX";
        _folder = mkdtemp(name);
        Reopen();
    }
    ~StoredSettings()
    {
        Lib::Engine::SettingsStore::SetInstance(nullptr);
        std::filesystem::remove_all(_folder);
    }
    StoredSettings(const StoredSettings&) = delete;
    StoredSettings& operator=(const StoredSettings&) = delete;

    // What the next start of the program finds: only what was flushed.
    void Reopen()
    {
        Lib::Engine::SettingsStore::SetInstance(std::make_unique<Lib::Engine::SettingsStore>(_folder / "settings"));
    }

private:
    std::filesystem::path _folder;
};
