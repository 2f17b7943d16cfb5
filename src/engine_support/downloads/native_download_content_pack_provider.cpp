#include "engine_support/downloads/native_download_content_pack_provider.h"

#include "engine/base/engine_log.h"
#include "engine_support/downloads/native_content_pack_download.h"
#include "engine_support/downloads/side_file_request.h"

namespace Lib::Engine::Assets::ResourceProviders
{

namespace
{

using Resource = NativeDownloadContentPackResource;
using Utils::SideFileRequest;

const Prefs::PlayerPreference<bool> NATIVE_DOWNLOAD_INIT_FAILED("NativeContentPackDownload_FailedInitialize", false);

constexpr int usualRedirectLimit = 32;

// one long frame is no stall
constexpr int leastStalledFrames = 6;

struct CountedDownload
{
    CountedDownload() { ++Resource::NumBackgroundDownloads; }
    ~CountedDownload() { --Resource::NumBackgroundDownloads; }
};

}

void NativeDownloadContentPackProvider::Provide(const ProvideHandle& handle)
{
    std::make_shared<Resource>(true)->Start(handle);
}

void FixedContentPackProvider::Provide(const ProvideHandle& handle)
{
    std::make_shared<Resource>(false)->Start(handle);
}

NativeDownloadContentPackResource::~NativeDownloadContentPackResource()
{
    ResourceManager::RemoveFrameReceiver({this, &Resource::Update});
    if (_localLoad.IsValid())
        _localLoad.Release();
    if (_nativeDownload)
        _nativeDownload->Dispose();
    if (_request)
        _request->Abort();
}

void Resource::BeginOperation()
{
    if (!IsRemote() && _options->UsesWebRequestForFiles)
    {
        _url = std::string(SideFileRequest::FileScheme) + std::filesystem::absolute(_url).string();
        return BeginWebWay();
    }
    if (!IsRemote())
    {
        _localLoad = ContentPack::LoadFromFile(_url, _options->Crc);
        return ResourceManager::AddFrameReceiver({this, &Resource::Update});
    }
    if (!ShouldUseNativeDownload())
        return BeginWebWay();

    _nativeDownload = std::make_shared<NativeContentPackDownload>(_url, *_options, "Loading game data...");
    _bytesToDownload = _nativeDownload->BytesToDownload();
    FollowNativeDownload(std::static_pointer_cast<Resource>(shared_from_this()), _nativeDownload).Forget();
}

bool Resource::ShouldUseNativeDownload() const
{
    return _useNativeDownload && ISystemDownloads::Current() && !NATIVE_DOWNLOAD_INIT_FAILED.Value();
}

Task<> Resource::FollowNativeDownload(std::weak_ptr<Resource> resource,
                                      std::shared_ptr<NativeContentPackDownload> download)
{
    const CountedDownload counted;
    try
    {
        auto pack = co_await download->LoadBundleAsync();
        if (auto self = resource.lock())
            self->End(std::move(pack));
    }
    catch (const NativeContentPackDownloadTask::InitFailedException&)
    {
        NATIVE_DOWNLOAD_INIT_FAILED.SetValue(true);
        if (auto self = resource.lock())
        {
            std::exchange(self->_nativeDownload, nullptr)->Dispose();
            self->BeginWebWay();
        }
    }
    catch (...)
    {
        if (auto self = resource.lock())
            self->End(nullptr, std::current_exception());
    }
}

void Resource::BeginWebWay()
{
    _cache.emplace(*_options, BundleCache::Sweep::OnDemand);

    // without a version nobody knows whether what is stored is still good
    if (_options->Hash.empty())
        _cache->Clear();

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
    _queued = ResourceManager::Queue(_request);
}

void Resource::Hurry()
{
    if (_localLoad.IsValid())
    {
        _localLoad.WaitForCompletion();
        Update(0);
    }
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
    if (!_cache)
    {
        if (_localLoad.IsDone())
            End(_localLoad.Result(), _localLoad.Result() ? nullptr : std::make_exception_ptr(Error(InvalidPathText())));
        return;
    }

    if (_request && !_request->IsDone())
        return WatchForStall(unscaledDeltaTime);
    if (_request && !_request->Failure().empty())
        return OnAttemptFailed(std::string(_request->Failure()));
    AdvanceCache();
}

void Resource::WatchForStall(float unscaledDeltaTime)
{
    if (!_queued->IsStarted || _options->Timeout <= 0)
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

    if (load.IsValid() && IsCallerWaiting())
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
    if (_nativeDownload)
        return _nativeDownload->PercentComplete();
    if (_cache)
        return _cache->PercentComplete(DownloadStatus{_bytesToDownload, DownloadedBytes()}.Fraction());
    return _localLoad.PercentComplete();
}

std::int64_t Resource::DownloadedBytes() const
{
    return _nativeDownload ? _nativeDownload->DownloadedBytes() : _request ? _request->DownloadedBytes() : 0;
}

PendingLoad<> Resource::GetAssetPreloadRequest()
{
    const auto pack = GetContentPack();
    if (!pack || _options->LoadMode != PackLoadMode::AllAssets)
        return {};

    const auto all = pack->LoadAll();
    if (IsCallerWaiting())
        all.WaitForCompletion();
    return all.IsDone() ? PendingLoad<>() : PendingLoad<>(all);
}

}
