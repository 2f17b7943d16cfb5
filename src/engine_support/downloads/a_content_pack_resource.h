#pragma once

#include "engine/assets/asset_provider.h"
#include "engine_support/downloads/bundle_cache.h"

namespace Lib::Engine::Assets::ResourceProviders
{

// One load of a pack. While that runs, only the callbacks of its handle keep it alive: when the load is released, the
// resource ends, and with it what it has started.
class AContentPackResource : public IContentPackResource, public std::enable_shared_from_this<AContentPackResource>
{
public:
    ~AContentPackResource() override;

    void Start(const ProvideHandle& provideHandle);

    std::shared_ptr<ContentPack> GetContentPack() override { return _pack; }

    // The load of all its assets, for packs that ask for that. Else, and once it is done, an invalid one.
    virtual PendingLoad<> GetAssetPreloadRequest() { return {}; }

    void Unload();

protected:
    virtual void BeginOperation() = 0;
    virtual float PercentComplete() const = 0;
    virtual std::int64_t DownloadedBytes() const = 0;

    // A caller blocks, so there are no frames. Called until the pack is there or has failed.
    virtual void Hurry();

    // Ends with this failure when there is no sound pack at the path.
    void BeginLocalWay(std::exception_ptr failure = nullptr);
    float LocalProgress() const { return _localLoad.PercentComplete(); }

    // On phones a path may lead into the game's own package.
    bool IsInPackage() const;
    bool IsRemote() const { return _url.contains("://") && !IsInPackage(); }

    bool IsCompleted() const { return !_provideHandle; }
    std::string InvalidPathText() const { return "Invalid path in ContentPackProvider: '" + _url + "'."; }

    // The caller must hold the resource. Without a pack the load fails.
    void Complete(std::shared_ptr<ContentPack> pack, std::exception_ptr error = nullptr);

    std::string _url; // or a path
    std::shared_ptr<const ContentPackOptions> _options;
    std::int64_t _bytesToDownload = 0;

private:
    DownloadStatus GetDownloadStatus() const;

    std::optional<ProvideHandle> _provideHandle;
    PackLoad _localLoad;
    std::shared_ptr<ContentPack> _pack;
};

class AContentPackProvider : public IAssetProvider
{
public:
    void Release(const AssetLocation& location, const std::any& result) override;
};

}
