/*
 * Reads, writes, moves and lists files through POSIX calls and std::filesystem. Reported system
 * failures end in Fail, which picks the exception by the system's reason; error codes of
 * std::filesystem get there through Check. A whole-file write sends its bytes through OutputFile
 * into a temporary file, which Move then renames over the target. OutputFile owns one descriptor
 * from its constructor until Close or the destructor, and WriteAll does its writing without
 * throwing.
 */
#include "engine/base/files.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

namespace Lib::Engine
{

using Path = std::filesystem::path;

[[noreturn]] static void Fail(std::string_view action, const Path& path, int reason)
{
    auto text = std::string("Cannot ").append(action).append(" ").append(path.native()).append(": ");
    text += std::generic_category().message(reason);
    if (reason == ENOENT)
        throw FileNotFoundError(text, path);
    throw IoError(text, path);
}

static void Check(const std::error_code& error, std::string_view action, const Path& path)
{
    if (error)
        Fail(action, path, error.value());
}

bool Files::Exists(const Path& path)
{
    // Links are followed, so a dangling one gives false, as a folder does.
    std::error_code error;
    auto found = std::filesystem::status(path, error);
    return std::filesystem::exists(found) && !std::filesystem::is_directory(found);
}

std::int64_t Files::Length(const Path& path)
{
    std::error_code error;
    auto length = std::filesystem::file_size(path, error);
    Check(error, "measure", path);
    return static_cast<std::int64_t>(length);
}

template <class Content>
static Content Read(const Path& path)
{
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        Fail("open", path, errno);

    // Closes the descriptor on each way out, also when Fail or a resize throws.
    struct Closer
    {
        int File;
        ~Closer() { close(File); }
    } closer{file};

    // the length is a first guess: the file may grow meanwhile, and some files tell none
    struct stat info{};
    fstat(file, &info);
    Content content;
    // The spare byte lets the end be found without growing: for 100 bytes the buffer has 101, the
    // first read fills 100 and the second, with room for one, returns 0. A stated size of 0 starts
    // with one byte and doubles from there.
    content.resize(static_cast<std::size_t>(std::max<off_t>(info.st_size, 0)) + 1);
    std::size_t filled = 0;
    while (true)
    {
        // A read into no space would return 0 and look like the end of the file.
        if (filled == content.size())
            content.resize(content.size() * 2);
        auto count = read(file, content.data() + filled, content.size() - filled);
        if (count < 0 && errno == EINTR)
            continue;
        if (count < 0)
            Fail("read", path, errno);
        if (count == 0)
            break;
        filled += static_cast<std::size_t>(count);
    }
    content.resize(filled);
    return content;
}

std::vector<std::uint8_t> Files::ReadBytes(const Path& path) { return Read<std::vector<std::uint8_t>>(path); }

std::string Files::ReadText(const Path& path)
{
    auto text = Read<std::string>(path);
    // The difference in size is the length of the mark, or 0 when there is none.
    text.erase(0, text.size() - WithoutByteOrderMark(text).size());
    return text;
}

void Files::WriteWhole(const Path& path, std::span<const std::uint8_t> bytes)
{
    // several threads and processes may write the same file at once
    static std::atomic<int> number = 0;
    Path temporary = path;
    // The name stays in the target's folder, so the rename does not cross file systems. The
    // process id keeps processes apart and the counter threads, as in "a.json.812-3.part".
    temporary += "." + std::to_string(getpid()) + "-" + std::to_string(++number) + ".part";
    try
    {
        OutputFile file(temporary, OpenMode::Truncate);
        file.Write(bytes);
        // Closed here and not by the destructor, which ignores errors: a failed close must throw
        // before the old file is replaced.
        file.Close();
        Move(temporary, path);
    }
    catch (...)
    {
        unlink(temporary.c_str());
        throw;
    }
}

static std::span<const std::uint8_t> BytesOf(std::string_view text)
{
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

void Files::WriteWhole(const Path& path, std::string_view text) { WriteWhole(path, BytesOf(text)); }

void Files::Move(const Path& from, const Path& to)
{
    if (rename(from.c_str(), to.c_str()) != 0)
        Fail("move to " + to.native() + " the file", from, errno);
}

void Files::Delete(const Path& path)
{
    if (unlink(path.c_str()) != 0 && errno != ENOENT)
        Fail("delete", path, errno);
}

void Files::CreateFolder(const Path& path)
{
    std::error_code error;
    std::filesystem::create_directories(path, error);
    Check(error, "create the folder", path);
}

std::vector<Path> Files::List(const Path& folder)
{
    std::error_code error;
    std::filesystem::directory_iterator entries(folder, error);
    Check(error, "list", folder);

    std::vector<Path> files;
    for (; entries != std::filesystem::directory_iterator(); entries.increment(error))
    {
        // An entry that vanishes or can't be examined is skipped. It has its own error code, so
        // that it doesn't fail the whole listing.
        std::error_code gone;
        if (!entries->is_directory(gone) && !gone)
            files.push_back(entries->path());
    }
    // A failed increment turns the iterator into the end, so the loop stops as if finished; only
    // this check tells the difference.
    Check(error, "list", folder);
    // Folders are read in no particular order. Names compare byte by byte, so "a10" comes before
    // "a2".
    std::ranges::sort(files, {}, &Path::native);
    return files;
}

bool WriteAll(int file, std::string_view text)
{
    while (!text.empty())
    {
        auto count = write(file, text.data(), text.size());
        if (count < 0 && errno == EINTR)
            continue;
        // Zero counts as failure too, or the loop could spin without progress.
        if (count <= 0)
            return false;
        text.remove_prefix(static_cast<std::size_t>(count));
    }
    return true;
}

OutputFile::OutputFile(Path path, OpenMode mode, FileAccess access) : _path(std::move(path))
{
    int flags = O_WRONLY | O_CREAT | O_CLOEXEC | (mode == OpenMode::Append ? O_APPEND : O_TRUNC);
    // The mode matters only when this call creates the file, and the process's umask still takes
    // bits away from it.
    _file = open(_path.c_str(), flags, access == FileAccess::OwnerOnly ? 0600 : 0666);
    if (_file < 0)
        Fail("open", _path, errno);
}

OutputFile::~OutputFile()
{
    if (_file >= 0)
        close(_file);
}

void OutputFile::Write(std::span<const std::uint8_t> bytes)
{
    Write(std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
}

void OutputFile::Write(std::string_view text)
{
    if (_file < 0)
        throw DisposedError("OutputFile");
    if (!WriteAll(_file, text))
        Fail("write", _path, errno);
}

void OutputFile::FlushToDisk()
{
    if (_file < 0)
        throw DisposedError("OutputFile");
    if (fsync(_file) != 0)
        Fail("flush", _path, errno);
}

// Calling it again does nothing, because _file is then -1; Write and FlushToDisk throw a
// DisposedError from then on.
void OutputFile::Close()
{
    // the number is free again even when closing fails
    int file = std::exchange(_file, -1);
    if (file >= 0 && close(file) != 0 && errno != EINTR)
        Fail("close", _path, errno);
}

}
