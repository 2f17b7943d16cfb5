#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The file of a content pack: 4 letters, one byte that tells the form, and the content, with or without gzip.
//
// The content is the length of the index, the index, and the files one behind the other. The index has for each file,
// in the order of paths: the length of its path, the path, and its own length. Lengths have 4 bytes, the lowest first.

namespace Lib::Engine
{

// by path, as "UI/Atlas.asset"
using PackFiles = std::map<std::string, std::string>;

enum class PackForm
{
    Compressed, // to be sent and stored
    Open        // to be read quickly
};

// The bytes of a pack's file, and the checksum of its content, which is the same in both forms.
std::string WritePack(const PackFiles& files, PackForm form);
std::uint32_t PackChecksum(const PackFiles& files);

// Writes the open form of a pack's file piece by piece; it gets its name only when it is whole. False for a file that
// is missing, damaged, or has another checksum than `crc`; 0 accepts any. Failing to write is an IoError. Any thread.
bool UnpackPack(const std::filesystem::path& from, const std::filesystem::path& to, std::uint32_t crc);

// A pack of which only the index is in memory. Any thread.
class PackFile
{
public:
    // None for a file that is missing, damaged, or has another checksum than `crc`; 0 accepts any.
    static std::shared_ptr<const PackFile> Open(const std::filesystem::path& path, std::uint32_t crc = 0);

    class Handle;
    PackFile(std::filesystem::path path, std::unique_ptr<Handle> file);
    ~PackFile();

    const std::filesystem::path& Path() const { return _path; }
    std::vector<std::string> List() const;

    // None for a file that it doesn't hold. When the pack was cut meanwhile, an IoError.
    std::optional<std::string> Read(const std::string& path) const;

private:
    // a battle server pays for each file of every pack
    struct Entry
    {
        std::string_view Path; // in the text of the index
        std::size_t Offset;
        std::size_t Length;
    };

    bool ReadIndex();

    std::filesystem::path _path;
    std::unique_ptr<Handle> _file;
    std::string _indexText;
    std::vector<Entry> _index; // by path
};

}
