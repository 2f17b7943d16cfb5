#pragma once

#include "engine/assets/resource_manager.h"
#include "engine/base/receiver.h"
#include "engine_support/downloads/a_content_pack_resource.h"

namespace Lib::Engine::Utils
{
class SideFileRequest;
}

namespace Lib::Engine::Assets::ResourceProviders
{

class NativeContentPackDownload;

// Brings a pack on one of three ways: from a local file; by the system's downloads, where there are any and they have
// never refused; or by queued requests, which are watched for stalls and tried again at once. A caller may block on
// all but the system's.
class NativeDownloadContentPackResource final : public AContentPackResource, public Receiver
{
public:
    // packs that the system is downloading
    static inline int NumBackgroundDownloads = 0;

    explicit NativeDownloadContentPackResource(bool useNativeDownload) : _useNativeDownload(useNativeDownload) {}
    ~NativeDownloadContentPackResource() override;

    PendingLoad<> GetAssetPreloadRequest() override;

private:
    void BeginOperation() override;
    float PercentComplete() const override;
    std::int64_t DownloadedBytes() const override;
    void Hurry() override;

    bool ShouldUseNativeDownload() const;
    static Task<> FollowNativeDownload(std::weak_ptr<NativeDownloadContentPackResource> resource,
                                       std::shared_ptr<NativeContentPackDownload> download);

    void BeginWebWay();
    void BeginAttempt();
    void Update(float unscaledDeltaTime);
    void Advance(float unscaledDeltaTime);
    void WatchForStall(float unscaledDeltaTime);
    void AdvanceCache();
    void OnAttemptFailed(const std::string& failure);
    void End(std::shared_ptr<ContentPack> pack, std::exception_ptr error = nullptr);

    const bool _useNativeDownload;
    PackLoad _localLoad;
    std::shared_ptr<NativeContentPackDownload> _nativeDownload;

    std::optional<BundleCache> _cache;
    std::shared_ptr<Utils::SideFileRequest> _request; // none when the attempt takes what was stored
    std::shared_ptr<WaitingRequest> _queued;
    int _retries = 0;
    std::int64_t _lastDownloadedByteCount = 0;
    float _timeoutTimer = 0;
    int _timeoutOverFrames = 0;
};

class NativeDownloadContentPackProvider : public AContentPackProvider
{
public:
    void Provide(const ProvideHandle& handle) override;
};

// The same without the system's downloads.
class FixedContentPackProvider final : public NativeDownloadContentPackProvider
{
public:
    void Provide(const ProvideHandle& handle) override;
};

}
