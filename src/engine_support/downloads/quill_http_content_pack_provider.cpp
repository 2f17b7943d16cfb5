#include "engine_support/downloads/quill_http_content_pack_provider.h"

#include "engine_support/downloads/a_queued_content_pack_resource.h"
#include "engine_support/downloads/critical_lodestores_exception.h"
#include "engine_support/downloads/download_task.h"
#include "engine_support/downloads/provider_stat_log.h"

#include <fmt/format.h>

namespace Lib::Engine::Assets::ResourceProviders
{

namespace
{

using enum ProviderStatLog::Action;
using Pack = std::shared_ptr<ContentPack>;

constexpr ProviderStatLog statLog("Lib.Engine.Assets.ResourceProviders.QuillHttpContentPackResource");
constexpr int CACHE_RETRY_CNT = 1;
constexpr double longestRetryWait = 15;

// The way of one remote pack. Its routines hold it, and stop when it is cancelled.
struct Delivery
{
    Delivery(std::string url, const ContentPackOptions& options) : Url(std::move(url)), Options(options), Cache(options)
    {
        Downloader->LimitsSize = true;
    }

    ~Delivery() { Downloader->Dispose(); }

    Task<Pack> Bring()
    {
        for (int cacheRetries = 0;; ++cacheRetries)
        {
            if (!Cache.IsCached() && !co_await Download())
                throw Error("QuillHTTPContentPackProvider unable to download from url " + Url);

            auto pack = co_await LoadFromCache();
            Cancel.Token().ThrowIfCancelled();
            if (pack)
            {
                ProviderStatLog::SendDebugEvent(Lodestores_BundleLoaded, Url, true);
                co_return pack;
            }

            const bool isWorthAnother = !Options.Hash.empty() && Cache.IsCached() && cacheRetries < CACHE_RETRY_CNT;
            Cache.Clear();
            if (!isWorthAnother)
                throw Error("QuillHTTPContentPackProvider unable to load cache from url " + Url);

            ProviderStatLog::SendDebugEvent(
                Lodestores_BundleProviderRetry,
                fmt::format("Loading {} failed, retrying ({}/{})...\nThe cached ContentPack will "
                            "be cleared from the cache and re-downloaded\nLast response: {}",
                            Url, cacheRetries, CACHE_RETRY_CNT, Downloader->LastResponseInfo),
                true);
        }
    }

    Task<bool> Download()
    {
        double wait = 2;
        for (int attempt = 0; attempt <= Options.RetryCount; ++attempt)
        {
            try
            {
                co_await Downloader->Start(Url, Cache.DownloadPath(), Options.Size, Options.Timeout,
                                           Options.RedirectLimit);
                ProviderStatLog::SendDebugEvent(Lodestores_BundleDownloaded, Url, true);
                co_return true;
            }
            catch (const Error& error)
            {
                Cancel.Token().ThrowIfCancelled();
                ProviderStatLog::SendDebugEvent(Lodestores_BundleProviderRetry,
                                                fmt::format("Retrying. {}/{} {}\n{}", attempt, Options.RetryCount,
                                                            error.Message(), Downloader->LastResponseInfo),
                                                true);
            }

            if (attempt < Options.RetryCount)
                co_await RealSeconds(std::exchange(wait, std::min(2 * wait, longestRetryWait)), Cancel.Token());
        }
        co_return false;
    }

    Task<Pack> LoadFromCache()
    {
        try
        {
            const auto load = co_await Cache.LoadBundleAsync();
            co_await Until([&] { return load.IsDone(); });
            co_return load.Result();
        }
        catch (const Error&)
        {
            co_return nullptr;
        }
    }

    const std::string Url;
    const ContentPackOptions Options;
    BundleCache Cache;
    const std::shared_ptr<Utils::DownloadTask> Downloader = std::make_shared<Utils::DownloadTask>();
    CancelSource Cancel;
};

class QuillHttpContentPackResource final : public AQueuedContentPackResource
{
public:
    ~QuillHttpContentPackResource() override { GiveUpDelivery(); }

private:
    using Weak = std::weak_ptr<QuillHttpContentPackResource>;

    void BeginOperation() override
    {
        if (Files::Exists(_url) || IsInPackage())
            return BeginLocalWay();
        if (!IsRemote())
            return CompleteHandleWithError(InvalidPathText());

        _delivery = std::make_shared<Delivery>(_url, *_options);
        _bytesToDownload = _delivery->Cache.IsCached() ? 0 : _options->Size;
        Follow(std::static_pointer_cast<QuillHttpContentPackResource>(shared_from_this()), _delivery).Forget();
    }

    static Task<> Follow(Weak resource, std::shared_ptr<Delivery> delivery)
    {
        // none when it was released, or has given this delivery up
        auto waiting = [&] {
            auto self = resource.lock();
            return self && self->_delivery == delivery ? self : nullptr;
        };
        try
        {
            auto pack = co_await delivery->Bring();
            if (auto self = waiting())
                self->Complete(std::move(pack));
        }
        catch (const std::exception& error)
        {
            if (auto self = waiting())
                self->CompleteHandleWithError(error.what());
        }
    }

    // its waits between the attempts are for frames
    void Hurry() override
    {
        if (GiveUpDelivery())
            BeginWebWay();
        AQueuedContentPackResource::Hurry();
    }

    bool GiveUpDelivery()
    {
        const auto delivery = std::exchange(_delivery, nullptr);
        if (!delivery)
            return false;
        delivery->Cancel.Cancel();
        delivery->Downloader->Dispose();
        return true;
    }

    void CompleteHandleWithError(const std::string& message)
    {
        statLog.SendAndLogErrorEvent(message);
        Complete(nullptr, std::make_exception_ptr(CriticalLodestoresException(message)));
    }

    float PercentComplete() const override
    {
        if (_delivery)
            return _delivery->Cache.PercentComplete(_delivery->Downloader->DownloadProgress());
        return IsRemote() ? AQueuedContentPackResource::PercentComplete() : 0.95f + 0.05f * LocalProgress();
    }

    std::int64_t DownloadedBytes() const override
    {
        return _delivery ? _delivery->Downloader->DownloadedBytes() : AQueuedContentPackResource::DownloadedBytes();
    }

    std::shared_ptr<Delivery> _delivery; // none for a local file, and when a caller blocks
};

}

void QuillHTTPContentPackProvider::Provide(const ProvideHandle& handle)
{
    std::make_shared<QuillHttpContentPackResource>()->Start(handle);
}

}
