/*
 * Packs payloads with gzip and reads them from one folder shared by the whole program.
 * SetPayloadFolder exchanges that folder under a lock, and ReadPayload fetches a file from it and
 * unpacks it.
 */
#include "engine/assets/payload_files.h"

#include "engine/assets/gzip.h"
#include "engine/base/error.h"

#include <mutex>

namespace Lib::Engine
{

namespace
{

// far above any real one: a damaged file must not fill the memory
constexpr std::size_t mostBytes = std::size_t{1} << 29;

struct PayloadFolder
{
    std::mutex Lock;
    std::shared_ptr<const IContentFolder> Folder;
};

PayloadFolder& Current()
{
    // Never destroyed, so threads that still read while the program ends find the lock intact.
    [[clang::no_destroy]] static PayloadFolder current;
    return current;
}

std::span<const std::uint8_t> AsBytes(std::string_view text)
{
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

std::string AsText(const std::vector<std::uint8_t>& bytes)
{
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}

std::string PayloadPath(std::string_view address, std::string_view part)
{
    return std::string(address) + (part.empty() ? "" : ".") + std::string(part) + ".payload";
}

std::string PackPayload(std::string_view bytes) { return AsText(Gzip(AsBytes(bytes))); }
// Unpacking is limited to 2^29 bytes, which is 512 MiB.
std::string UnpackPayload(std::string_view file) { return AsText(Ungzip(AsBytes(file), mostBytes)); }

std::shared_ptr<const IContentFolder> SetPayloadFolder(std::shared_ptr<const IContentFolder> folder)
{
    std::lock_guard lock(Current().Lock);
    return std::exchange(Current().Folder, std::move(folder));
}

std::string ReadPayload(const std::string& path)
{
    // The lock covers only the copying of the pointer, so slow reads don't block each other here.
    // The copy keeps the folder alive even if another is set meanwhile.
    std::unique_lock lock(Current().Lock);
    auto folder = Current().Folder;
    lock.unlock();
    if (!folder)
        throw FileNotFoundError("No content is started.", path);
    return UnpackPayload(folder->Read(path));
}

}
