/*
 * Provides memory straight from mmap, either zeroed and writable or a read-only view of a file,
 * and writes files that leave zero pages out. The deleter Unmap gives a mapping back.
 * WriteSparseFile fills a file under another name and moves it into place once WritePages has
 * succeeded.
 */
#include "engine/base/mapped_memory.h"

#include "engine/base/error.h"
#include "engine/base/files.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <new>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace Lib::Engine
{

// Expects an empty file. Skipped pages become holes, which read as zeros; ftruncate sets the full
// length even when the last pages were skipped.
static bool WritePages(int file, std::span<const std::uint8_t> bytes)
{
    constexpr std::size_t pageLength = 4096;
    static constexpr std::uint8_t zeros[pageLength] = {};
    for (std::size_t at = 0; at < bytes.size(); at += pageLength)
    {
        std::size_t length = std::min(pageLength, bytes.size() - at);
        if (std::memcmp(&bytes[at], zeros, length) == 0)
            continue;
        if (lseek(file, static_cast<off_t>(at), SEEK_SET) < 0 ||
            !WriteAll(file, {reinterpret_cast<const char*>(&bytes[at]), length}))
            return false;
    }
    // after a power cut a file of the right length must have the right content too
    return ftruncate(file, static_cast<off_t>(bytes.size())) == 0 && fdatasync(file) == 0;
}

MappedMemory MappedMemory::Zeros(std::size_t length)
{
    void* start = mmap(nullptr, length, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (start == MAP_FAILED)
        throw std::bad_alloc();
    return {start, length};
}

std::optional<MappedMemory> MappedMemory::OfFile(const std::filesystem::path& path)
{
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return std::nullopt;
    struct stat status{};
    // An empty file, or one whose size can't be read, gives length 0; mmap refuses that, so the
    // result is nullopt.
    auto length = fstat(file, &status) == 0 ? static_cast<std::size_t>(status.st_size) : 0;
    void* start = mmap(nullptr, length, PROT_READ, MAP_SHARED, file, 0);
    // The mapping outlives the descriptor.
    close(file);
    if (start == MAP_FAILED)
        return std::nullopt;
    return MappedMemory(start, length);
}

void MappedMemory::Unmap::operator()(std::uint8_t* start) const { munmap(start, Length); }

void WriteSparseFile(const std::filesystem::path& path, std::span<const std::uint8_t> bytes)
{
    const std::string unfinished = path.string() + ".unfinished";
    int file = open(unfinished.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    bool isWritten = file >= 0 && WritePages(file, bytes);
    // Saved at once, because close and unlink may change errno.
    const int reason = errno;
    if (file >= 0)
        close(file);
    if (isWritten)
        return Files::Move(unfinished, path);
    unlink(unfinished.c_str());
    throw IoError("Could not write " + path.string() + ": " + std::strerror(reason), path.string());
}

}
