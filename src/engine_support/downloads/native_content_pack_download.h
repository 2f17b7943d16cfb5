#pragma once

#include "engine_support/downloads/bundle_cache.h"
#include "engine_support/downloads/native_content_pack_download_task.h"

namespace Lib::Engine::Assets::ResourceProviders
{

// One pack from the cache, or else through the system's downloads. A stored pack that does not load is fetched once
// more. Held by a shared_ptr.
class NativeContentPackDownload final : public Disposable,
                                        public std::enable_shared_from_this<NativeContentPackDownload>
{
public:
    static constexpr int CACHE_RETRY_CNT = 1;
    static constexpr double RETRY_DELAY = 2;

    NativeContentPackDownload(std::string url, const ContentPackOptions& options, std::string localizedTitle);

    // Every call answers the same task. It gives no pack when this was disposed meanwhile.
    Task<std::shared_ptr<ContentPack>> LoadBundleAsync();

    std::int64_t DownloadedBytes() const { return _downloadTask.DownloadedBytes; }
    std::int64_t BytesToDownload() const { return _cache.IsCached() ? 0 : _options.Size; }
    float PercentComplete() const;

    void Dispose() override;

private:
    Task<std::shared_ptr<ContentPack>> DoLoadFromCacheAndDownloadAttemptsAsync();
    Task<> DoDownloadAttemptsAsync();
    Task<std::shared_ptr<ContentPack>> LoadFromCache();

    std::string _url;
    ContentPackOptions _options;
    BundleCache _cache;
    NativeContentPackDownloadTask _downloadTask;
    std::optional<Task<std::shared_ptr<ContentPack>>> _loadAttemptsTask;
    bool _isDisposed = false;
};

}
