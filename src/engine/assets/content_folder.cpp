/*
 * Implements content folders over a directory tree and over a map in memory, with the same view
 * for callers: relative paths with "/" and a sorted list. The disk side joins each path to its
 * root and leaves the file work to the Files helpers.
 */
#include "engine/assets/content_folder.h"

#include "engine/base/error.h"
#include "engine/base/files.h"

#include <algorithm>

namespace Lib::Engine
{

std::vector<std::string> DiskFolder::List() const
{
    std::vector<std::string> paths;
    std::error_code error;
    // A failure to open or advance the iterator ends the loop, and the test after it throws, so
    // that a partial list is never taken for the whole folder.
    for (std::filesystem::recursive_directory_iterator entry(_root, error), end; !error && entry != end;
         entry.increment(error))
        if (entry->is_regular_file())
            paths.push_back(entry->path().lexically_relative(_root).generic_string());
    if (error)
        throw IoError("A content folder cannot be listed: " + error.message(), _root.string());
    // Directory iteration has no fixed order; MemoryFolder gets this order from its map.
    std::ranges::sort(paths);
    return paths;
}

std::string DiskFolder::Read(const std::string& path) const { return Lib::Engine::Files::ReadText(_root / path); }

void DiskFolder::Write(const std::string& path, std::string_view text)
{
    Lib::Engine::Files::CreateFolder((_root / path).parent_path());
    Lib::Engine::Files::WriteWhole(_root / path, text);
}

void DiskFolder::Delete(const std::string& path) { Lib::Engine::Files::Delete(_root / path); }

std::vector<std::string> MemoryFolder::List() const
{
    std::vector<std::string> paths;
    for (auto& [path, text] : Files)
        paths.push_back(path);
    return paths;
}

std::string MemoryFolder::Read(const std::string& path) const
{
    auto found = Files.find(path);
    if (found == Files.end())
        throw FileNotFoundError("There is no such content file.", path);
    return found->second;
}

}
