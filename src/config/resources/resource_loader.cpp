/*
 * Runs one asset load as a chain: find the locations of a label, download their packs, load the
 * objects, hand them to the delegate. Start builds the first link and each step returns the chain
 * of what remains, so _loadHandle ends with the outcome of the last step. A throw in a step fails
 * the whole load. The stage handles are kept as members so that progress can be read from them at
 * any time.
 */
#include "config/resources/resource_loader.h"

#include "core/basis/process_services.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/error_message.h"

namespace Lib::Engine::Resources
{

using Action = Basis::DebugEvent::ActionType;

namespace
{

void SendDebugEvent(Action action, const std::string& message = {})
{
    // The hook is optional: without one the events are dropped, and of a failure only the log
    // entry of SendErrorEvent remains.
    if (auto& send = Basis::ProcessServices::Instance().SendDebugEvent)
        send(action, message, true);
}

void SendErrorEvent(const std::string& message)
{
    SendDebugEvent(Action::ResourceProvider_LoadError, message);
    Logging::DebugLogger::LogError("LodestoresResourceLoader", message);
}

void Require(const PendingLoad<>& load, std::string_view message)
{
    // The failed load's own message fills {0}, so the error names both the stage and its cause.
    if (!load.HasSucceeded())
        throw Error(Format(message, MessageOf(load.Error())));
}

// 0 for a load that has not begun and for one that has failed
float ProgressOf(const PendingLoad<>& load) { return load.Status() == LoadStatus::Failed ? 0 : load.PercentComplete(); }

}

// The loader may end before its load.
template <class Before>
auto LodestoresResourceLoader::Step(Load (LodestoresResourceLoader::*step)(const Before&))
{
    // The chain gets a weak pointer, so a pending step doesn't keep the loader alive. The loader
    // has to be owned by a shared_ptr: otherwise weak_from_this is empty and every step is
    // cancelled.
    return [weak = weak_from_this(), step](const Before& finished) -> Load {
        auto loader = weak.lock();
        if (!loader)
            throw CancelledError();
        return (loader.get()->*step)(finished);
    };
}

void LodestoresResourceLoader::Start()
{
    SendDebugEvent(Action::ResourceProvider_LoadStarted);
    _loadLocationsHandle = Catalogue::Locations(_resourcesLabel);
    _loadHandle = Catalogue::Chain(_loadLocationsHandle, Step(&LodestoresResourceLoader::DownloadPacks));
    // The start time travels inside the callback and both handlers are static, so they need
    // nothing of a loader that has ended.
    _loadHandle.OnCompleted(
        [start = std::chrono::steady_clock::now()](const Load& load) { HandleCompleted(load, start); });
    _loadHandle.OnDestroyed(&LodestoresResourceLoader::HandleInterrupted);
}

IResourceLoader::Load LodestoresResourceLoader::DownloadPacks(const PendingLoad<Locations>& found)
{
    Require(found, "Error loading locations: {0}");
    SendDebugEvent(Action::ResourceProvider_GotLocations);

    _locations = found.Result();
    _downloadHandle = Catalogue::Download(_locations);
    return Catalogue::Chain(_downloadHandle, Step(&LodestoresResourceLoader::ProvideObjects));
}

IResourceLoader::Load LodestoresResourceLoader::ProvideObjects(const PendingLoad<>& download)
{
    Require(download, "Failed to download bundles for Preloaded resources: {0}");
    SendDebugEvent(Action::ResourceProvider_LoadedBundles);

    Groups loads;
    // One load per location, in the same order: TakeResults pairs load i with location i.
    for (auto* location : _locations)
        loads.push_back(Catalogue::LoadObjects(*location));
    _provideGroupHandle = Catalogue::Group(std::move(loads));
    return Catalogue::Chain(_provideGroupHandle, Step(&LodestoresResourceLoader::TakeResults));
}

IResourceLoader::Load LodestoresResourceLoader::TakeResults(const PendingLoad<Groups>& provided)
{
    Require(provided, "Error loading assets: {0}");
    SendDebugEvent(Action::ResourceProvider_LoadedResources);

    LoadedFiles files;
    const auto loads = provided.Result();
    for (std::size_t i = 0; i < loads.size(); ++i)
        files.emplace_back(_locations[i]->InternalId, loads[i].As<std::vector<Object*>>().Result());
    // The delegate's list becomes the result of the whole load. If it throws, LoadCompleted is not
    // sent.
    auto resources = _resultsDelegate(files);
    SendDebugEvent(Action::ResourceProvider_LoadCompleted);
    return Catalogue::Completed<std::vector<Object*>>(std::move(resources));
}

void LodestoresResourceLoader::HandleCompleted(const Load& load, std::chrono::steady_clock::time_point start)
{
    // TakeResults has already reported the success.
    if (load.HasSucceeded())
        return;
    const auto time =
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start).count();
    SendErrorEvent(Format("Failed to load assets from Lodestores after {0}ms: {1}", time, MessageOf(load.Error())));
}

void LodestoresResourceLoader::HandleInterrupted(const Load& load)
{
    // Indexed by the status's value, so the order has to follow LoadStatus.
    constexpr const char* names[] = {"None", "Succeeded", "Failed"};
    SendErrorEvent(Format("Failed to load assets from Lodestores {0} {1}",
                          names[static_cast<std::size_t>(load.Status())], MessageOf(load.Error())));
}

Mathematics::WeightedSum LodestoresResourceLoader::WeightedProgress() const
{
    const float download =
        _downloadHandle.Status() == LoadStatus::Failed ? 0 : _downloadHandle.GetDownloadStatus().Fraction();
    // The weights add up to 2.1. With the locations found and half of the download done, 0.1 + 0.5
    // = 0.6 of that is reached, about 29 percent.
    return Mathematics::WeightedSum()
        .Add(ProgressOf(_loadLocationsHandle), 0.1f)
        .Add(download, 1)
        .Add(ProgressOf(_provideGroupHandle), 1);
}

}
