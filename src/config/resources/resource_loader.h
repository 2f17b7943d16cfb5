#pragma once

#include "core/math/weighted_sum.h"
#include "engine/assets/catalogue.h"

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Lib::Engine::Resources
{

// A load of many assets, to be shown and waited for.
class IResourceLoader
{
public:
    using Load = PendingLoad<std::vector<Object*>>;

    virtual ~IResourceLoader() = default;

    // of 0 to 1
    virtual Mathematics::WeightedSum WeightedProgress() const = 0;

    virtual Load OperationHandle() const = 0;
};

// The objects of each file, by internal id.
using LoadedFiles = std::vector<std::pair<std::string, std::vector<Object*>>>;

// Gets all loaded files once and answers the list of all resources, the load's result.
using ResourceLoaderDelegate = std::function<std::vector<Object*>(const LoadedFiles& files)>;

// Loads all files with a label: finds them, fetches their content packs, makes their objects. Their order is the
// catalogue's, the same in every process.
class LodestoresResourceLoader final : public IResourceLoader,
                                       public std::enable_shared_from_this<LodestoresResourceLoader>
{
public:
    LodestoresResourceLoader(std::string label, ResourceLoaderDelegate results)
        : _resourcesLabel(std::move(label)),
          _resultsDelegate(std::move(results))
    {}

    // Begins the load. When the loader ends before it, the load fails.
    void Start();

    Mathematics::WeightedSum WeightedProgress() const override;
    Load OperationHandle() const override { return _loadHandle; }

private:
    using Locations = std::vector<const AssetLocation*>;
    using Groups = std::vector<PendingLoad<>>;

    // The steps of the load. Each gets the finished load before it and throws when that has failed.
    Load DownloadPacks(const PendingLoad<Locations>& found);
    Load ProvideObjects(const PendingLoad<>& download);
    Load TakeResults(const PendingLoad<Groups>& provided);

    template <class Before>
    auto Step(Load (LodestoresResourceLoader::*step)(const Before&));

    static void HandleCompleted(const Load& load, std::chrono::steady_clock::time_point start);
    static void HandleInterrupted(const Load& load);

    const std::string _resourcesLabel;
    const ResourceLoaderDelegate _resultsDelegate;

    Locations _locations;
    PendingLoad<Locations> _loadLocationsHandle;
    PendingLoad<> _downloadHandle;
    PendingLoad<Groups> _provideGroupHandle;
    Load _loadHandle;
};

}
