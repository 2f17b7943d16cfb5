#pragma once

#include <filesystem>

namespace Lib::Engine
{

// Lets the processes of a machine take turns: waits until nobody else holds the file or folder, and holds it while it
// lives. Where the file can't be made it holds nothing. A process that dies lets go.
class FileLock
{
public:
    explicit FileLock(const std::filesystem::path& path);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

private:
    int _file;
};

}
