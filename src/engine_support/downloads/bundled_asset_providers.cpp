#include "engine_support/downloads/bundled_asset_providers.h"

#include "engine/assets/resource_manager.h"
#include "engine/base/format.h"
#include "engine/describe/type_table.h"
#include "engine_support/downloads/a_content_pack_resource.h"

namespace Lib::Engine::Assets::ResourceProviders
{

namespace
{

struct Source
{
    std::shared_ptr<ContentPack> Pack;
    PendingLoad<> Preload;
};

// The first pack among the dependencies is the asset's own.
Source LoadBundleFromDependecies(const ProvideHandle& handle)
{
    for (auto& dependency : handle.Dependencies())
        if (auto* resource = std::any_cast<std::shared_ptr<IContentPackResource>>(&dependency))
        {
            auto* own = dynamic_cast<AContentPackResource*>(resource->get());
            return {(*resource)->GetContentPack(), own ? own->GetAssetPreloadRequest() : PendingLoad<>()};
        }
    return {};
}

void FailWithoutPack(const ProvideHandle& handle)
{
    handle.Complete({}, false,
                    std::make_exception_ptr(
                        Error("Unable to load dependent bundle from location " + handle.Location().ToString())));
}

const ClassInfo& WantedClass(const ProvideHandle& handle)
{
    return handle.Wanted().Class ? *handle.Wanted().Class : TypeOf<Object>();
}

// The pack holds the load. It also understands ids like "Atlas.asset[icon]".
PendingLoad<> LoadFrom(ContentPack& pack, const ProvideHandle& handle)
{
    const auto key = ResourceManager::TransformedId(handle.Location());
    if (handle.Wanted().Form == WantedForm::One)
        return pack.Load(key, WantedClass(handle));
    return pack.LoadWithNested(key, WantedClass(handle));
}

void Complete(const ProvideHandle& handle, const PendingLoad<>& load)
{
    if (load.HasSucceeded())
        return handle.Complete(load.Operation()->Result(), true);

    const auto message = Format("Unable to load asset of type {0} from location {1}.", WantedClass(handle).FullName,
                                handle.Location().ToString());
    handle.Complete({}, false, std::make_exception_ptr(Error(message, load.Error())));
}

// One load. The callbacks of its handle keep it alive until it is complete or released.
class InternalOp final : public Receiver, public std::enable_shared_from_this<InternalOp>
{
public:
    InternalOp(ProvideHandle handle, Source source) : _handle(std::move(handle)), _source(std::move(source)) {}

    void Start()
    {
        const auto self = shared_from_this();
        _handle.SetProgress([self] { return self->_request.PercentComplete(); });
        _handle.SetWaitForCompletion([self] { return self->WaitForCompletionHandler(); });

        if (_source.Preload.IsDone())
            BeginAssetLoad({});
        else
            _source.Preload.OnCompleted({this, &InternalOp::BeginAssetLoad});
    }

private:
    void BeginAssetLoad(PendingLoad<> /*preload*/)
    {
        _request = LoadFrom(*_source.Pack, _handle);
        _request.OnCompleted({this, &InternalOp::ActionComplete});
    }

    void ActionComplete(PendingLoad<> request)
    {
        const auto self = shared_from_this();
        Complete(_handle, request);
    }

    // each wait tells its listeners inside the call
    bool WaitForCompletionHandler()
    {
        if (_source.Preload.IsValid())
            _source.Preload.WaitForCompletion();
        _request.WaitForCompletion();
        return true;
    }

    ProvideHandle _handle;
    Source _source;
    PendingLoad<> _request;
};

}

void UniversalBundledAssetProvider::Provide(const ProvideHandle& handle)
{
    auto source = LoadBundleFromDependecies(handle);
    if (!source.Pack)
        return FailWithoutPack(handle);
    std::make_shared<InternalOp>(handle, std::move(source))->Start();
}

void SyncBundledAssetProvider::Provide(const ProvideHandle& handle)
{
    const auto source = LoadBundleFromDependecies(handle);
    if (!source.Pack)
        return FailWithoutPack(handle);

    if (_loadQueue.empty())
        ResourceManager::AddFrameReceiver({this, &SyncBundledAssetProvider::Update});
    _loadQueue.push_back({handle, source.Pack});
    _preloadRequest = source.Preload;
}

void SyncBundledAssetProvider::Update(float)
{
    if (!_preloadRequest.IsDone() && !IsCallerWaiting())
        return;

    const auto end = std::chrono::steady_clock::now() + UPDATE_TIME_THRESHOLD_MS;
    while (!_loadQueue.empty() && std::chrono::steady_clock::now() <= end)
    {
        const auto next = std::move(_loadQueue.front());
        _loadQueue.pop_front();
        if (_loadQueue.empty())
            ResourceManager::RemoveFrameReceiver({this, &SyncBundledAssetProvider::Update});

        const auto pack = next.Bundle.lock();
        if (!pack)
        {
            FailWithoutPack(next.Handle);
            continue;
        }
        const auto load = LoadFrom(*pack, next.Handle);
        load.WaitForCompletion();
        Complete(next.Handle, load);
    }
}

}
