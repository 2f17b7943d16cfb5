#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// Operations on whole files, from any thread. What fails is a FileNotFoundError or an IoError with the
// path and the system's reason.
struct Files
{
    using Path = std::filesystem::path;

    static bool Exists(const Path& path);
    static std::int64_t Length(const Path& path);

    static std::vector<std::uint8_t> ReadBytes(const Path& path);

    // without a leading byte-order mark
    static std::string ReadText(const Path& path);

    // Replaces the file in one step: readers see the old content or the new one, never a part.
    static void WriteWhole(const Path& path, std::span<const std::uint8_t> bytes);
    static void WriteWhole(const Path& path, std::string_view text);

    // replaces a file at `to`
    static void Move(const Path& from, const Path& to);

    // an absent file is no error
    static void Delete(const Path& path);

    // with all folders above it; an existing one is no error
    static void CreateFolder(const Path& path);

    // the files directly in a folder, in the order of their names
    static std::vector<Path> List(const Path& folder);
};

// Writes to an open file, pipe or console in as few system calls as it takes: mostly one, which keeps lines of several
// writers whole. False, with the reason in errno, when that is impossible.
bool WriteAll(int file, std::string_view text);

enum class OpenMode
{
    Append,
    Truncate,
};

enum class FileAccess
{
    Ordinary,
    OwnerOnly,
};

// A file that is written piece by piece. Created if it is absent, closed at the latest by the destructor.
class OutputFile
{
public:
    OutputFile(std::filesystem::path path, OpenMode mode, FileAccess access = FileAccess::Ordinary);
    ~OutputFile();

    OutputFile(const OutputFile&) = delete;
    OutputFile& operator=(const OutputFile&) = delete;

    void Write(std::span<const std::uint8_t> bytes);
    void Write(std::string_view text);

    // returns when the disk has all that was written
    void FlushToDisk();

    void Close();

private:
    std::filesystem::path _path;
    int _file;
};

}
