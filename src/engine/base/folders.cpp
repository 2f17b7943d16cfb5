#include "engine/base/folders.h"

#include "engine/base/error.h"
#include "engine/base/files.h"

#include <cstdlib>
#include <optional>
#include <sys/stat.h>
#include <unistd.h>

namespace Lib::Engine
{

using Path = std::filesystem::path;

static constexpr auto PROGRAM_FOLDER = "battle-game";

static std::optional<Folders>& Current()
{
    static std::optional<Folders> current;
    return current;
}

namespace
{

// For this run only: it goes with the program.
struct PassingFolder
{
    Path Place;

    PassingFolder()
    {
        auto pattern = (std::filesystem::temp_directory_path() / PROGRAM_FOLDER).string() + "-XXXXXX";
        if (!mkdtemp(pattern.data()))
            throw IoError("No folder can be made for this user's files: " + pattern);
        Place = pattern;
    }
    PassingFolder(const PassingFolder&) = delete;
    ~PassingFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(Place, ignored);
    }
};

}

// Logins are kept there, and anybody may make folders beside it. One that another user has made, or may write to, is
// left alone.
static Path OwnTemporaryFolder()
{
    const auto folder = std::filesystem::temp_directory_path() / PROGRAM_FOLDER;
    struct stat found{};
    if (mkdir(folder.c_str(), S_IRWXU) == 0 ||
        (lstat(folder.c_str(), &found) == 0 && S_ISDIR(found.st_mode) && found.st_uid == geteuid() &&
         (found.st_mode & (S_IWGRP | S_IWOTH)) == 0))
        return folder;

    static const PassingFolder passing;
    return passing.Place;
}

static Path UserFolder(const char* variable, const char* belowHome)
{
    // only absolute paths count there
    const char* named = std::getenv(variable);
    if (named && Path(named).is_absolute())
        return Path(named) / PROGRAM_FOLDER;
    const char* home = std::getenv("HOME");
    if (home && *home)
        return Path(home) / belowHome / PROGRAM_FOLDER;
    return OwnTemporaryFolder();
}

// The nearest folder above the program that has such a file or folder; the program's own if none has.
static Path FolderWith(const char* name)
{
    std::error_code error;
    const Path own = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
    for (Path folder = own;; folder = folder.parent_path())
    {
        if (std::filesystem::exists(folder / name, error))
            return folder;
        if (folder == folder.parent_path())
            return own;
    }
}

Folders Folders::OfUser()
{
    return {
        .PersistentData = UserFolder("XDG_DATA_HOME", ".local/share"),
        .StreamingAssets = FolderWith("content/StreamingAssets") / "content" / "StreamingAssets",
        .TemporaryCache = UserFolder("XDG_CACHE_HOME", ".cache"),
        .Content = FolderWith("data/catalogue.json") / "data",
    };
}

const Folders& CurrentFolders()
{
    if (!Current())
        SetFolders(Folders::OfUser());
    return *Current();
}

void SetFolders(Folders folders)
{
    Files::CreateFolder(folders.PersistentData);
    Files::CreateFolder(folders.TemporaryCache);
    Current() = std::move(folders);
}

}
