#include "engine_support/downloads/bundle_cache.h"

#include "engine/base/folders.h"
#include "engine/loop/posted_work.h"

#include <fmt/format.h>

#include <fstream>
#include <map>

namespace Lib::Engine::Assets::ResourceProviders
{

namespace
{

using Recompression = std::shared_future<void>;

// Those under way, by the file that they make, also when nobody waits for them any more: a second one would be in the
// way of the first.
Recompression& RecompressionTo(const Files::Path& path)
{
    static std::map<Files::Path, Recompression> known;
    return known[path];
}

bool IsRunning(const Recompression& recompression)
{
    return recompression.valid() && recompression.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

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
        Files::Delete(from);
    }
    catch (const IoError& error)
    {
        throw failure("FailedWrite", error.Message());
    }
}

// The name goes at once. The content goes on another thread: of a pack that takes longer than a frame.
void Discard(const Files::Path& path)
{
    std::ifstream file(path);
    Files::Delete(path);
    if (file.is_open())
        RunOnWorker([file = std::move(file)]() mutable { file.close(); }).Forget();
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
    // A load that was given up still writes there. The next sweep takes what is left.
    if (IsRunning(RecompressionTo(OptimizedPath())))
        return;

    const auto prefix = _options.Name + std::string(DELIMER);
    for (auto& file : Files::List(_downloadPath.parent_path()))
    {
        const auto name = file.filename().string();
        const bool isHalfWritten = name.contains(".bundle.optimized") && !name.ends_with(".optimized");
        if (name.starts_with(prefix) && (!name.contains(_options.Hash) || !IsValidFile(file) || isHalfWritten))
            Discard(file);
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
    if (const auto running = RecompressionTo(OptimizedPath()); running.valid())
        running.wait();
    Discard(OptimizedPath());
    Discard(DownloadPath());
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

    // Also one that another load has begun: as it ends, the open form takes the download's place, and looks at one file
    // after the other could miss both.
    auto& recompression = RecompressionTo(OptimizedPath());
    if (IsRunning(recompression))
    {
        _recompressOperation = recompression;
        return {};
    }
    const bool isNew = _recompressOperation.valid();
    if (isNew)
        _recompressOperation.get();

    if (IsValidFile(OptimizedPath()))
    {
        Discard(DownloadPath());
        return _loadOperation = ContentPack::LoadFromFile(OptimizedPath(), isNew || !TrustsStored ? _options.Crc : 0);
    }

    if (!IsValidFile(DownloadPath()))
        throw FileNotFoundError("No valid ContentPack found at " + DownloadPath().string() + " or " +
                                OptimizedPath().string());

    recompression = std::async(std::launch::async, &Recompress, DownloadPath(), OptimizedPath(), _options.Crc).share();
    _recompressOperation = recompression;
    return {};
}

}
