#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// A folder of content files, on disk or in memory. Paths are relative to it, with "/".
class IContentFolder
{
public:
    virtual ~IContentFolder() = default;

    // all files in it and below, ordered by code unit
    virtual std::vector<std::string> List() const = 0;

    // An absent file is a FileNotFoundError.
    virtual std::string Read(const std::string& path) const = 0;
    virtual void Write(const std::string& path, std::string_view text) = 0;

    // an absent file is no error
    virtual void Delete(const std::string& path) = 0;
};

class DiskFolder : public IContentFolder
{
public:
    explicit DiskFolder(std::filesystem::path root) : _root(std::move(root)) {}

    const std::filesystem::path& Root() const { return _root; }

    std::vector<std::string> List() const override;
    std::string Read(const std::string& path) const override;
    void Write(const std::string& path, std::string_view text) override;
    void Delete(const std::string& path) override;

private:
    std::filesystem::path _root;
};

class MemoryFolder : public IContentFolder
{
public:
    MemoryFolder() = default;
    explicit MemoryFolder(std::map<std::string, std::string> files) : Files(std::move(files)) {}

    std::map<std::string, std::string> Files;

    std::vector<std::string> List() const override;
    std::string Read(const std::string& path) const override;
    void Write(const std::string& path, std::string_view text) override { Files[path] = text; }
    void Delete(const std::string& path) override { Files.erase(path); }
};

}
