/*
 * Points the process's user folders into a newly named directory under the system's temporary
 * path, and at the end restores the former folders and deletes that directory.
 */
#pragma once

#include "engine/base/folders.h"
#include "engine/base/guid.h"

// Empty user folders for as long as it lives.
class OwnFolders
{
public:
    OwnFolders()
    {
        // Starts from a copy, so folders not named here stay as they were.
        auto folders = _before;
        folders.PersistentData = Root / "data";
        folders.TemporaryCache = Root / "cache";
        Lib::Engine::SetFolders(folders);
    }

    ~OwnFolders()
    {
        Lib::Engine::SetFolders(_before);
        std::filesystem::remove_all(Root);
    }

    OwnFolders(const OwnFolders&) = delete;
    OwnFolders& operator=(const OwnFolders&) = delete;

    const std::filesystem::path Root =
        std::filesystem::temp_directory_path() / ("folders_" + Lib::Engine::Guid::New().ToString());

private:
    const Lib::Engine::Folders _before = Lib::Engine::CurrentFolders();
};
