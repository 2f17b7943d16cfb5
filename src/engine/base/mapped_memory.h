#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>

namespace Lib::Engine
{

// A large block whose pages take memory only once they are used.
class MappedMemory
{
public:
    // this process's own, to be written
    static MappedMemory Zeros(std::size_t length);
    // Read only, and shared by all who map the file. None when it is absent, empty or can't be mapped.
    static std::optional<MappedMemory> OfFile(const std::filesystem::path& path);

    std::span<std::uint8_t> Bytes() const { return {_start.get(), _start.get_deleter().Length}; }

private:
    struct Unmap
    {
        std::size_t Length;
        void operator()(std::uint8_t* start) const;
    };

    MappedMemory(void* start, std::size_t length) : _start(static_cast<std::uint8_t*>(start), {length}) {}

    std::unique_ptr<std::uint8_t, Unmap> _start;
};

// Replaces the file in one step, as Files::WriteWhole does, but pages of zeros take no room on the disk. One writer at
// a time. What fails is an IoError.
void WriteSparseFile(const std::filesystem::path& path, std::span<const std::uint8_t> bytes);

}
