#include "engine_support/downloads/bundle_cache.h"

#include "engine/base/folders.h"

#include <fmt/format.h>

namespace Lib::Engine::Assets::ResourceProviders
{

namespace
{

// on a thread of its own
void Recompress(const Files::Path& from, const Files::Path& to, std::uint32_t crc)
{
    auto failure = [&](std::string_view code, std::string_view text) {
        return BundleCache::CacheException(
            fmt::format("Failed to recompress bundle {} ({}): {}", from.string(), code, text));
    };

    try
    {
        if (!UnpackPack(from, to, crc))
            throw failure("NotValidCrc", "It is damaged, or another pack.");
    }
    catch (const IoError& error)
    {
        throw failure("FailedWrite", error.Message());
    }
}

}

BundleCache::BundleCache(const ContentPackOptions& options, Sweep sweep) : _options(options)
{
    const auto name = fmt::format("{}{}{}.bundle", options.Name, DELIMER, options.Hash);
    if (name.find_first_of("/\\") != std::string::npos)
        throw ArgumentError("A pack's name and hash must not hold a path separator: " + name);
    _downloadPath = CurrentFolders().PersistentData / name;

    if (sweep == Sweep::AtOnce)
        RemoveOutdated();
}

BundleCache::~BundleCache() { ForgetLoad(); }

bool BundleCache::IsValidFile(const Files::Path& path)
{
    std::error_code absent;
    return std::filesystem::file_size(path, absent) > 0 && !absent;
}

float BundleCache::PercentComplete(float downloadProgress) const
{
    return (IsCached() ? 1 : downloadProgress) * 0.85f + RecompressProgress() * 0.1f +
           _loadOperation.PercentComplete() * 0.05f;
}

void BundleCache::RemoveOutdated() const
{
    const auto prefix = _options.Name + std::string(DELIMER);
    for (auto& file : Files::List(_downloadPath.parent_path()))
    {
        const auto name = file.filename().string();
        const bool isHalfWritten = name.contains(".bundle.optimized") && !name.ends_with(".optimized");
        if (name.starts_with(prefix) && (!name.contains(_options.Hash) || !IsValidFile(file) || isHalfWritten))
            Files::Delete(file);
    }
}

void BundleCache::ForgetLoad()
{
    _recompressOperation = {};
    if (auto load = std::exchange(_loadOperation, {}); load.IsValid())
        load.Release();
}

void BundleCache::Clear()
{
    ForgetLoad();
    Files::Delete(OptimizedPath());
    Files::Delete(DownloadPath());
}

Task<PackLoad> BundleCache::LoadBundleAsync()
{
    while (!TryLoadBundle().IsValid())
        co_await NextFrame();
    co_return _loadOperation;
}

PackLoad BundleCache::TryLoadBundle()
{
    if (_loadOperation.IsValid())
        return _loadOperation;

    if (_recompressOperation.valid())
    {
        if (_recompressOperation.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
            return {};
        _recompressOperation.get();
    }

    if (IsValidFile(OptimizedPath()))
    {
        Files::Delete(DownloadPath());
        return _loadOperation = ContentPack::LoadFromFile(OptimizedPath(), _options.Crc);
    }

    if (!IsValidFile(DownloadPath()))
        throw FileNotFoundError("No valid ContentPack found at " + DownloadPath().string() + " or " +
                                OptimizedPath().string());

    _recompressOperation = std::async(std::launch::async, &Recompress, DownloadPath(), OptimizedPath(), _options.Crc);
    return {};
}

}
