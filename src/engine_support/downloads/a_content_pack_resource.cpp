#include "engine_support/downloads/a_content_pack_resource.h"

#include "engine/assets/resource_manager.h"
#include "engine/base/engine_log.h"
#include "engine/base/process.h"

namespace Lib::Engine::Assets::ResourceProviders
{

AContentPackResource::~AContentPackResource()
{
    if (_localLoad.IsValid())
        _localLoad.Release();
}

void AContentPackResource::Start(const ProvideHandle& provideHandle)
{
    _provideHandle = provideHandle;
    _options = provideHandle.Location().Options;
    if (!_options)
        return Complete(nullptr, std::make_exception_ptr(Error(InvalidPathText())));
    _url = ResourceManager::TransformedId(provideHandle.Location());

    const auto self = shared_from_this();
    provideHandle.SetProgress([self] { return self->PercentComplete(); });
    provideHandle.SetDownloadStatus([self] { return self->GetDownloadStatus(); });
    provideHandle.SetWaitForCompletion([self] {
        self->Hurry();
        return self->IsCompleted();
    });
    BeginOperation();
}

bool AContentPackResource::IsInPackage() const { return Platform() == PlatformKind::Phone && _url.starts_with("jar:"); }

void AContentPackResource::BeginLocalWay(std::exception_ptr failure)
{
    _localLoad = ContentPack::LoadFromFile(_url, _options->Crc);
    _localLoad.OnCompleted([weak = weak_from_this(), failure](PackLoad load) {
        if (auto self = weak.lock())
            self->Complete(load.Result(), failure);
    });
}

void AContentPackResource::Hurry()
{
    if (_localLoad.IsValid())
        _localLoad.WaitForCompletion();
}

DownloadStatus AContentPackResource::GetDownloadStatus() const
{
    const auto downloaded = _pack ? _bytesToDownload : std::min(DownloadedBytes(), _bytesToDownload);
    return {_bytesToDownload, downloaded, IsCompleted()};
}

void AContentPackResource::Complete(std::shared_ptr<ContentPack> pack, std::exception_ptr error)
{
    _pack = std::move(pack);
    const std::shared_ptr<IContentPackResource> self = shared_from_this();
    if (auto handle = std::exchange(_provideHandle, std::nullopt))
        handle->Complete(_pack ? std::any(self) : std::any(), _pack != nullptr, _pack ? nullptr : std::move(error));
}

void AContentPackResource::Unload()
{
    if (auto pack = std::exchange(_pack, nullptr))
        pack->Unload();
}

void AContentPackProvider::Release(const AssetLocation& location, const std::any& result)
{
    if (!result.has_value())
        return EngineLog::Warning(
            "Releasing null asset bundle from location {0}.  This is an indication that the bundle failed to load.",
            location.ToString());

    if (auto* resource = std::any_cast<std::shared_ptr<IContentPackResource>>(&result))
        if (auto own = std::dynamic_pointer_cast<AContentPackResource>(*resource))
            own->Unload();
}

}
