/*
 * Chooses the way a pack comes, from a local file, by web requests or by the system's downloads,
 * and follows a system download to its end. Such a download can be given up midway for web
 * requests, when the system refuses it or when Hurry is called. _nativeDownload tells which way is
 * in use: while it is set, progress is read from it, and the outcome of a download it no longer
 * holds is ignored.
 */
#include "engine_support/downloads/native_download_content_pack_provider.h"

#include "engine/device/system_downloads.h"
#include "engine_support/downloads/lodestores_internal_hacks.h"
#include "engine_support/downloads/native_content_pack_download.h"

namespace Lib::Engine::Assets::ResourceProviders
{

namespace
{

using Resource = NativeDownloadContentPackResource;
using Utils::SideFileRequest;

// Stored as a preference, so one refusal turns the system's downloads off for later starts of the
// game too.
const Prefs::PlayerPreference<bool> NATIVE_DOWNLOAD_INIT_FAILED("NativeContentPackDownload_FailedInitialize", false);

// Counts by its lifetime, so that the number also falls when the coroutine leaves by an exception.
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
    // The following coroutine holds just a weak pointer to the resource, so it does not keep it
    // from being destroyed; the download must be stopped here.
    if (_nativeDownload)
        _nativeDownload->Dispose();
}

void Resource::BeginOperation()
{
    switch (GetLoadInfo())
    {
    case LoadType::Local:
        return BeginLocalWay(std::make_exception_ptr(Error(InvalidPathText())));
    case LoadType::Web:
        return BeginWebWay();
    case LoadType::NativeDownload:
        _nativeDownload = std::make_shared<NativeContentPackDownload>(_url, *_options, "Loading game data...");
        // This is 0 for a pack that is already cached.
        _bytesToDownload = _nativeDownload->BytesToDownload();
        FollowNativeDownload(std::static_pointer_cast<Resource>(shared_from_this()), _nativeDownload).Forget();
    }
}

// It also turns the path of a file that requests shall bring into an address.
Resource::LoadType Resource::GetLoadInfo()
{
    if (IsRemote())
        return ShouldUseNativeDownload() ? LoadType::NativeDownload : LoadType::Web;
    if (!_options->UsesWebRequestForFiles)
        return LoadType::Local;
    // Paths inside the package are passed on unchanged; others are made absolute behind the file
    // scheme.
    if (!IsInPackage())
        _url = std::string(SideFileRequest::FileScheme) + std::filesystem::absolute(_url).string();
    return LoadType::Web;
}

bool Resource::ShouldUseNativeDownload() const
{
    return _useNativeDownload && ISystemDownloads::Current() && !NATIVE_DOWNLOAD_INIT_FAILED.Value();
}

Task<> Resource::FollowNativeDownload(std::weak_ptr<Resource> resource,
                                      std::shared_ptr<NativeContentPackDownload> download)
{
    const CountedDownload counted;
    // none when it was released, or has given this download up
    auto waiting = [&] {
        auto self = resource.lock();
        return self && self->_nativeDownload == download ? self : nullptr;
    };
    try
    {
        auto pack = co_await download->LoadBundleAsync();
        // A disposed download gives a null pack, but waiting() answers null then as well, so the
        // resource is not completed with it.
        if (auto self = waiting())
            self->Complete(std::move(pack));
    }
    catch (const NativeContentPackDownloadTask::InitFailedException&)
    {
        // Remembered even if the resource is gone by now, since the refusal concerns later packs
        // too.
        NATIVE_DOWNLOAD_INIT_FAILED.SetValue(true);
        if (auto self = waiting())
            self->GoOnByWeb();
    }
    catch (...)
    {
        if (auto self = waiting())
            self->Complete(nullptr, std::current_exception());
    }
}

// The system may take its time for ever, so what it has begun is given up.
void Resource::Hurry()
{
    // The change comes first, so that the base class hurries the web request that has just begun.
    if (_nativeDownload)
        GoOnByWeb();
    AQueuedContentPackResource::Hurry();
}

void Resource::GoOnByWeb()
{
    // The member is emptied before Dispose, so whatever the old download still reports finds
    // nobody waiting, and progress comes from the web way.
    std::exchange(_nativeDownload, nullptr)->Dispose();
    BeginWebWay();
}

float Resource::PercentComplete() const
{
    return _nativeDownload ? _nativeDownload->PercentComplete() : AQueuedContentPackResource::PercentComplete();
}

std::int64_t Resource::DownloadedBytes() const
{
    return _nativeDownload ? _nativeDownload->DownloadedBytes() : AQueuedContentPackResource::DownloadedBytes();
}

// An empty answer means there is nothing to wait for: no pack, another load mode, or assets that
// are loaded already. For a blocking caller the load is finished here, as it could not wait for a
// later frame.
PendingLoad<> Resource::GetAssetPreloadRequest()
{
    const auto pack = GetContentPack();
    if (!pack || _options->LoadMode != PackLoadMode::AllAssets)
        return {};

    const auto all = pack->LoadAll();
    if (LodestoresInternalHacks::IsWaitingForCompletion())
        all.WaitForCompletion();
    return all.IsDone() ? PendingLoad<>() : PendingLoad<>(all);
}

}
