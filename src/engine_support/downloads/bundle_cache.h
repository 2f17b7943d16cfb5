#pragma once

#include "engine/assets/asset_location.h"
#include "engine/assets/content_pack.h"
#include "engine/base/files.h"

#include <future>

namespace Lib::Engine::Assets::ResourceProviders
{

using PackLoad = PendingLoad<std::shared_ptr<ContentPack>>;

// The stored files of one version of a pack: the download, and later in its place the open form that is made of it.
// One cache serves one load of the pack, and outlives its tasks.
class BundleCache
{
public:
    static constexpr std::string_view DELIMER = "_-_";

    // the download is damaged or another pack, or its open form can't be written
    class CacheException : public Error
    {
    public:
        using Error::Error;
    };

    enum class Sweep
    {
        AtOnce,
        OnDemand
    };

    // an open form from an earlier start is not checked again
    bool TrustsStored = false;

    explicit BundleCache(const ContentPackOptions& options, Sweep sweep = Sweep::AtOnce);
    ~BundleCache();

    BundleCache(const BundleCache&) = delete;
    BundleCache& operator=(const BundleCache&) = delete;

    const Files::Path& DownloadPath() const { return _downloadPath; }
    Files::Path OptimizedPath() const { return Files::Path(_downloadPath) += ".optimized"; }

    static bool IsValidFile(const Files::Path& path);
    bool IsCached() const { return IsValidFile(DownloadPath()) || IsValidFile(OptimizedPath()); }

    // Of the whole way to a loaded pack, 0 to 1: the download is most of it.
    float PercentComplete(float downloadProgress) const;
    float RecompressProgress() const { return IsValidFile(OptimizedPath()) ? 1 : 0; }

    // Deletes the files of other versions, empty ones, and what a recompression left when it was killed.
    void RemoveOutdated() const;

    void Clear();

    // The load of the open form, which the cache holds. It gives no pack when that file is damaged.
    Task<PackLoad> LoadBundleAsync();

    // The same for callers that can't count on frames: to be asked until it answers a valid load, or throws.
    PackLoad TryLoadBundle();

private:
    void ForgetLoad();

    ContentPackOptions _options;
    Files::Path _downloadPath;
    std::shared_future<void> _recompressOperation;
    PackLoad _loadOperation;
};

}
