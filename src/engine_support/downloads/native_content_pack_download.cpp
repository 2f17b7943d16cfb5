/*
 * Brings a pack out of the cache and fills the cache by a download where needed. Two loops are
 * nested: the outer one loads from the cache and clears it when that gives no pack, the inner one
 * repeats downloads that fail with a DownloadException. Both wait RETRY_DELAY before another round
 * and check _isDisposed after waiting, since Dispose can come during a wait. Other download errors
 * end the run and reach the callers through the shared task.
 */
#include "engine_support/downloads/native_content_pack_download.h"

#include "engine/loop/clock.h"
#include "engine_support/downloads/critical_lodestores_exception.h"
#include "engine_support/downloads/download_exception.h"
#include "engine_support/downloads/provider_stat_log.h"

#include <fmt/format.h>

namespace Lib::Engine::Assets::ResourceProviders
{

using enum ProviderStatLog::Action;

static constexpr ProviderStatLog statLog("NativeContentPackDownload");

NativeContentPackDownload::NativeContentPackDownload(std::string url, const ContentPackOptions& options,
                                                     std::string localizedTitle)
    : _url(std::move(url)),
      _options(options),
      _cache(options),
      _downloadTask(_url, _cache.DownloadPath(), options, std::move(localizedTitle))
{}

Task<std::shared_ptr<ContentPack>> NativeContentPackDownload::LoadBundleAsync()
{
    // The task is kept after its end too, so a failed run is not begun again by another call; that
    // takes a new object.
    if (!_loadAttemptsTask)
        _loadAttemptsTask = DoLoadFromCacheAndDownloadAttemptsAsync();
    return *_loadAttemptsTask;
}

Task<std::shared_ptr<ContentPack>> NativeContentPackDownload::DoLoadFromCacheAndDownloadAttemptsAsync()
{
    // Keeps the object alive while this coroutine is suspended, as it goes on using the members.
    const auto self = shared_from_this();
    const auto path = _cache.DownloadPath().string();
    // A CACHE_RETRY_CNT of 1 gives two rounds, 0 and 1, hence the + 1 in the final message.
    for (int cacheRetry = 0; cacheRetry <= CACHE_RETRY_CNT; ++cacheRetry)
    {
        if (cacheRetry > 0)
        {
            co_await RealSeconds(RETRY_DELAY);
            if (_isDisposed)
                co_return nullptr;
            ProviderStatLog::SendDebugEvent(
                Lodestores_BundleProviderRetry,
                fmt::format("Failed to load bundle from cache: {}, clearing cache and retrying ({}/{})...", path,
                            cacheRetry, CACHE_RETRY_CNT));
        }

        if (!_cache.IsCached())
            co_await DoDownloadAttemptsAsync();
        // A disposed download ends without an error and without a file, so this must be asked
        // before the cache is read.
        if (_isDisposed)
            co_return nullptr;

        auto pack = co_await LoadFromCache();
        if (_isDisposed)
            co_return nullptr;
        if (pack)
            co_return pack;
        // Makes the next round download anew instead of opening the same pack. It runs after the
        // last round too, so that the bad pack is not left behind.
        _cache.Clear();
    }

    const auto message =
        fmt::format("Failed to load bundle from cache {} after {} attempts.", path, CACHE_RETRY_CNT + 1);
    statLog.SendAndLogErrorEvent(message);
    throw CriticalLodestoresException(message);
}

// A CacheException and an empty result both become a null pack, which the caller takes as a reason
// to clear the cache. Other exceptions pass through.
Task<std::shared_ptr<ContentPack>> NativeContentPackDownload::LoadFromCache()
{
    try
    {
        const auto startedAt = Clock::RealNow();
        const auto load = co_await _cache.LoadBundleAsync();
        const auto recompressedAt = Clock::RealNow();
        // The first wait yields the load operation, this one its end. Times of 10.0, 10.4 and 10.5
        // seconds are logged as 400 ms for recompressing and 100 ms for loading.
        co_await Until([&] { return load.IsDone(); });
        if (load.Result())
            ProviderStatLog::SendDebugEvent(Lodestores_BundleLoaded,
                                            fmt::format("{} (recompress: {:.0f}ms, load: {:.0f}ms)", _url,
                                                        (recompressedAt - startedAt) * 1000,
                                                        (Clock::RealNow() - recompressedAt) * 1000));
        co_return load.Result();
    }
    catch (const BundleCache::CacheException& error)
    {
        statLog.SendAndLogErrorEvent(error.Message());
    }
    co_return nullptr;
}

Task<> NativeContentPackDownload::DoDownloadAttemptsAsync()
{
    std::exception_ptr lastException;
    // RetryCount counts the repeats, not the attempts: 2 allows three downloads, 0 allows one.
    for (int retry = 0; retry <= _options.RetryCount; ++retry)
    {
        if (lastException)
        {
            co_await RealSeconds(RETRY_DELAY);
            if (_isDisposed)
                co_return;
            ProviderStatLog::SendDebugEvent(Lodestores_BundleProviderRetry,
                                            fmt::format("Retrying ({} / {}) due to error:\n{}", retry,
                                                        _options.RetryCount, MessageOf(lastException)));
        }

        try
        {
            co_return co_await _downloadTask.DownloadAsync();
        }
        catch (const Utils::DownloadException&)
        {
            lastException = std::current_exception();
        }
        catch (const std::exception& error)
        {
            statLog.SendAndLogErrorEvent(error.what());
            throw;
        }
    }

    // There is no exception just when a negative RetryCount has skipped the loop.
    const auto message = lastException ? MessageOf(lastException) : "No exception.";
    statLog.SendAndLogErrorEvent(message);
    throw CriticalLodestoresException("Failed to download bundle, retry attempts exhausted. " + message, lastException);
}

float NativeContentPackDownload::PercentComplete() const
{
    // An unknown size counts as no progress, which also avoids a division by zero. With 5 of 20
    // million bytes the cache is given 0.25.
    return _cache.PercentComplete(
        _options.Size > 0 ? static_cast<float>(DownloadedBytes()) / static_cast<float>(_options.Size) : 0);
}

void NativeContentPackDownload::Dispose()
{
    _isDisposed = true;
    _downloadTask.Dispose();
}

}
