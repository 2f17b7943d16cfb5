#include "engine_support/downloads/a_queued_content_pack_resource.h"

#include "engine/base/engine_log.h"
#include "engine_support/downloads/lodestores_internal_hacks.h"

namespace Lib::Engine::Assets::ResourceProviders
{

using Resource = AQueuedContentPackResource;
using Utils::SideFileRequest;

static constexpr int usualRedirectLimit = 32;

// one long frame is no stall
static constexpr int leastStalledFrames = 6;

AQueuedContentPackResource::~AQueuedContentPackResource()
{
    ResourceManager::RemoveFrameReceiver({this, &Resource::Update});
    if (_request)
        _request->Abort();
}

void Resource::BeginWebWay()
{
    _cache.emplace(*_options, BundleCache::Sweep::OnDemand);
    _cache->TrustsStored = !_options->ChecksCachedCrc;

    // without a version nobody knows whether what is stored is still good
    if (_options->Hash.empty())
    {
        _cache->Clear();
        Files::Delete(SideFileRequest::SideFileOf(_cache->DownloadPath()));
    }

    ResourceManager::AddFrameReceiver({this, &Resource::Update});
    if (!_cache->IsCached())
        BeginAttempt();
}

void Resource::BeginAttempt()
{
    _bytesToDownload = _options->Size;
    _request = std::make_shared<SideFileRequest>(SideFileRequest::Order{
        .Request = {.Url = _url,
                    .TotalSeconds = 0,
                    .RedirectLimit = _options->RedirectLimit > 0 ? _options->RedirectLimit : usualRedirectLimit},
        .Destination = _cache->DownloadPath(),
        .Size = _options->Size,
        .IsSizeLimit = true,
    });
    _lastDownloadedByteCount = 0;
    _timeoutTimer = 0;
    _timeoutOverFrames = 0;

    if (auto handler = ResourceManager::CertificateHandler())
        _request->Request().AcceptsCertificate = [handler](auto certificate) { return handler->Accepts(certificate); };
    if (auto& change = ResourceManager::RequestOverride())
        change(*_request);
    _queued = WebRequestQueue::QueueRequest(_request);
}

void Resource::Update(float unscaledDeltaTime)
{
    const auto self = shared_from_this();
    try
    {
        if (!IsCompleted())
            Advance(unscaledDeltaTime);
    }
    catch (const Error&)
    {
        End(nullptr, std::current_exception());
    }
}

void Resource::Advance(float unscaledDeltaTime)
{
    if (_request && !_request->IsDone())
        return WatchForStall(unscaledDeltaTime);
    if (std::string failure; LodestoresInternalHacks::RequestHasErrors(_request.get(), failure))
        return OnAttemptFailed(failure);
    AdvanceCache();
}

void Resource::WatchForStall(float unscaledDeltaTime)
{
    if (!_queued.IsDone() || _options->Timeout <= 0)
        return;

    if (const auto bytes = _request->NewBytes(); std::exchange(_lastDownloadedByteCount, bytes) != bytes)
    {
        _timeoutTimer = 0;
        _timeoutOverFrames = 0;
        return;
    }

    _timeoutTimer += unscaledDeltaTime;
    if (_timeoutTimer >= static_cast<float>(_options->Timeout) && _timeoutOverFrames >= leastStalledFrames)
        _request->Abort("Request timeout");
    ++_timeoutOverFrames;
}

void Resource::AdvanceCache()
{
    PackLoad load;
    try
    {
        load = _cache->TryLoadBundle();
    }
    catch (const Error& error)
    {
        return OnAttemptFailed(error.Message());
    }

    if (load.IsValid() && LodestoresInternalHacks::IsWaitingForCompletion())
        load.WaitForCompletion();
    if (!load.IsValid() || !load.IsDone())
        return;
    if (!load.Result())
        return OnAttemptFailed(_cache->OptimizedPath().string() + " is damaged, or another pack.");

    if (_options->ClearsOtherCachedVersions && !_options->Hash.empty())
        _cache->RemoveOutdated();
    End(load.Result());
}

void Resource::OnAttemptFailed(const std::string& failure)
{
    _cache->Clear();

    // What was stored deserves one download, also where nothing else is tried again.
    if (!_request)
        EngineLog::Info("Web request failed to load from cache. The cached ContentPack will be cleared from the cache "
                        "and re-downloaded. Retrying...\n{0}",
                        failure);
    else if (_retries < _options->RetryCount && failure != "Request aborted")
        EngineLog::Info("Web request failed, retrying ({0}/{1})...\n{2}", _retries, _options->RetryCount, failure);
    else
        return End(nullptr,
                   std::make_exception_ptr(Error("Unable to load asset bundle from : " + _url + "\n" + failure)));

    ++_retries;
    BeginAttempt();
}

void Resource::End(std::shared_ptr<ContentPack> pack, std::exception_ptr error)
{
    ResourceManager::RemoveFrameReceiver({this, &Resource::Update});
    Complete(std::move(pack), std::move(error));
}

float Resource::PercentComplete() const
{
    if (!_cache)
        return LocalProgress();
    return _cache->PercentComplete(DownloadStatus{_bytesToDownload, DownloadedBytes()}.Fraction());
}

std::int64_t Resource::DownloadedBytes() const { return _request ? _request->DownloadedBytes() : 0; }

}
