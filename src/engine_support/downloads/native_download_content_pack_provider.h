#pragma once

#include "engine_support/downloads/a_queued_content_pack_resource.h"

namespace Lib::Engine::Assets::ResourceProviders
{

class NativeContentPackDownload;

// Brings a pack from a local file; by the system's downloads, where there are any and they have never refused; or by
// queued requests, also when a caller blocks on a download of the system.
class NativeDownloadContentPackResource final : public AQueuedContentPackResource
{
public:
    // packs that the system is downloading
    static inline int NumBackgroundDownloads = 0;

    explicit NativeDownloadContentPackResource(bool useNativeDownload) : _useNativeDownload(useNativeDownload) {}
    ~NativeDownloadContentPackResource() override;

    PendingLoad<> GetAssetPreloadRequest() override;

private:
    enum class LoadType
    {
        Local,
        Web,
        NativeDownload
    };

    void BeginOperation() override;
    float PercentComplete() const override;
    std::int64_t DownloadedBytes() const override;
    void Hurry() override;

    LoadType GetLoadInfo();
    bool ShouldUseNativeDownload() const;
    static Task<> FollowNativeDownload(std::weak_ptr<NativeDownloadContentPackResource> resource,
                                       std::shared_ptr<NativeContentPackDownload> download);
    void GoOnByWeb();

    const bool _useNativeDownload;
    std::shared_ptr<NativeContentPackDownload> _nativeDownload; // none on the other ways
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
