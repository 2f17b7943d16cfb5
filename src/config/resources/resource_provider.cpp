/*
 * Keeps the preloaded assets of the process and answers for them by path, by class and by number.
 * Instance creates the provider and starts the load; its last step, SetResourcesFromLoader, fills
 * the path map and the flat list, and until then lookups log an error or throw. The lists by class
 * are made from the flat list on first use, and an asset's number is its place in such a list,
 * counted from 1. Hash condenses that numbering into one value, so that two processes can be
 * compared.
 */
#include "config/resources/resource_provider.h"

#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/loop/application.h"
#include "engine/scene/scene_node.h"

#include <limits>
#include <unordered_set>
#include <zlib.h>

namespace Lib::Engine::Resources
{

using Logging::DebugLogger;

namespace
{

constexpr const char* logTag = "ResourceProvider";

std::unique_ptr<ResourceProvider>& TheInstance()
{
    static std::unique_ptr<ResourceProvider> instance;
    return instance;
}

// A server without configs could only fail later. A client shows the player that it doesn't get on.
void HandleLoaded(const IResourceLoader::Load& load)
{
    if (!load.HasSucceeded())
    {
        if (!App::Settings::AppSettings::ShouldRunClient())
            RequestQuit(1);
        return;
    }
    using namespace Mechanic::Battle::Impl::Shared::Configs;
    // The resources are in place by now, as SetResourcesFromLoader ran as a step of this same
    // load.
    auto& resources = ResourceProvider::Instance();
    EngineLog::Info("Preloaded {0} assets, the hash of their ids is {1}", resources.AllResources().size(),
                    resources.Hash());
    if (!resources.Resources<GameConfig>().empty())
        GameConfigProvider::Instance().GetGameConfig().GeneralConfig.SetTimeSteps();
}

// The object as an asset of the class: itself, or for component classes the component of a node.
Object* Seen(Object& object, const ResourceType& type)
{
    if (!type.IsComponent)
        return type.Cast(object);
    // The first fitting component wins, so a node with two of them appears once in the list of
    // that class. A node without one, or an object that is no node, gives none.
    if (auto* node = dynamic_cast<SceneNode*>(&object))
        for (auto& component : node->Components())
            if (auto* wanted = type.Cast(*component))
                return wanted;
    return nullptr;
}

}

std::optional<std::string> ResourcePathOf(std::string_view internalId)
{
    // Ids may come with or without the root. If the preload folder were "Assets/Pre/", then
    // "Pre/units/orc.prefab" would first become "Assets/Pre/units/orc.prefab" and end as
    // "units/orc". Ids outside the folder have no path.
    constexpr std::string_view root = "Assets/";
    std::string id(internalId);
    if (!id.starts_with(root))
        id.insert(0, root);
    constexpr auto folder = ResourceProvider::PRELOADED_PATH;
    if (!EqualsIgnoringCase(std::string_view(id).substr(0, folder.size()), folder))
        return {};
    id.erase(0, folder.size());
    return id.substr(0, id.rfind('.'));
}

ResourceProvider& ResourceProvider::Instance()
{
    auto& instance = TheInstance();
    if (!instance)
    {
        // Stored before the load begins, because the load's callbacks compare against this pointer
        // and call Instance again; with nothing stored, that call would create a second provider.
        instance = std::make_unique<ResourceProvider>();
        instance->LoadResources();
    }
    return *instance;
}

std::unique_ptr<ResourceProvider> ResourceProvider::SetInstance(std::unique_ptr<ResourceProvider> provider)
{
    // A provider that is still loading isn't published yet: SetResourcesFromLoader does it once
    // the assets are there. Until then asking for numbers is an error, even if the provider before
    // had them.
    IResourceNumbers::SetInstance(provider && provider->IsLoadingFinished() ? provider.get() : nullptr);
    return std::exchange(TheInstance(), std::move(provider));
}

void ResourceProvider::LoadResources()
{
    // the loader belongs to this object and tells it nothing after its end
    _loader = std::make_shared<LodestoresResourceLoader>(
        std::string(PRELOADED_LABEL), [this](const LoadedFiles& files) { return SetResourcesFromLoader(files); });
    // Start has to come first, since it sets the handle that OperationHandle returns.
    _loader->Start();
    _loader->OperationHandle().OnCompleted(&HandleLoaded);
}

Task<> ResourceProvider::LoadTask() const { return _loader ? _loader->OperationHandle().GetTask() : FinishedTask(); }

const std::vector<Object*>& ResourceProvider::AllResources() const
{
    static const std::vector<Object*> none;
    if (_allResources)
        return *_allResources;
    DebugLogger::LogError(logTag, "Attempt to access AllResources before load operation has successfully completed!");
    return none;
}

Object* ResourceProvider::FindAtPath(const ResourceType& type, std::string_view path) const
{
    if (!_allResources)
    {
        DebugLogger::LogError(logTag, "Attempt to access FindAtPath before load operation has completed!");
        return nullptr;
    }
    if (auto* objects = _pathsToResources.Find(path))
        for (auto* object : *objects)
        {
            auto* found = Seen(*object, type);
            // For a component class the first node at the path decides, even when it lacks the
            // component. For other classes the search goes on, so an object of another class at
            // the same path is passed over.
            if (found || (type.IsComponent && dynamic_cast<SceneNode*>(object)))
                return found;
        }
    return nullptr;
}

const std::vector<Object*>& ResourceProvider::SetResourcesFromLoader(const LoadedFiles& files)
{
    _pathsToResources.Clear();
    for (auto& [internalId, objects] : files)
        if (auto path = ResourcePathOf(internalId))
            _pathsToResources.Add(*path, objects);
    // Runs between the path map and the flat list, so whatever the mapping leaves in the map is
    // what gets listed and numbered.
    _abMapping.MapABConfigs(_pathsToResources);

    // From here on the provider counts as loaded. The list follows the order of the path map, and
    // the numbers of all classes follow from it, so a change of that order changes ids.
    auto& all = _allResources.emplace();
    for (auto& [path, objects] : _pathsToResources)
        all.insert(all.end(), objects.begin(), objects.end());
    // A provider loaded on the side must not replace the process's numbers; SetInstance publishes
    // it when it is put in place.
    if (TheInstance().get() == this)
        IResourceNumbers::SetInstance(this);
    return all;
}

ResourceProvider::TypedList& ResourceProvider::ListOf(ResourceType& type)
{
    // Slots are given out once per class for the whole process and stay in the ResourceType, so
    // each provider uses the same slot for a class but has its own list there.
    static int slots = 0;
    if (type.Slot < 0)
        type.Slot = slots++;
    const auto slot = static_cast<std::size_t>(type.Slot);
    // The flag tells a finished list without assets from a slot that was only created to reach a
    // higher one.
    if (slot < _lists.size() && _lists[slot].IsMade)
        return _lists[slot];

    auto& all = AllResources();
    // Without this throw an empty list would be marked as made and kept after the load had
    // finished.
    if (!_allResources)
        throw ArgumentNullError("source");
    while (_lists.size() <= slot)
        _lists.emplace_back();
    auto& list = _lists[slot];
    for (auto* object : all)
        if (auto* seen = Seen(*object, type))
            list.Resources.push_back(seen);
    list.IsMade = true;
    return list;
}

Object& ResourceProvider::Find(ResourceType& type, std::uint16_t number)
{
    auto& resources = ListOf(type).Resources;
    // Number 1 is the first entry and 0 names no asset. With three assets, 1 to 3 are valid and 4
    // is an error.
    if (number == 0 || number > resources.size())
        throw IndexError(
            Format("No preloaded asset of this class has the id {0}; there are {1}.", number, resources.size()));
    return *resources[number - 1u];
}

std::uint16_t ResourceProvider::NumberOf(ResourceType& type, const Object& resource)
{
    // The map from object to number is made on the first call for a class, as the reverse of what
    // Find does by index.
    auto& [isMade, resources, numbers] = ListOf(type);
    if (numbers.empty())
    {
        // one more would get the id that names no asset
        if (resources.size() > std::numeric_limits<std::uint16_t>::max())
            throw InvalidOperationError(
                Format("Only 65535 preloaded assets of one class can have ids, not {0}.", resources.size()));
        std::uint16_t number = 0;
        // An object listed twice keeps its first number: at places 2 and 5 it gets 2, while Find
        // returns it for both.
        for (auto* object : resources)
            numbers.emplace(object, ++number);
    }
    auto found = numbers.find(&resource);
    if (found == numbers.end())
        throw KeyNotFoundError(resource.Text() + " has no resource id: it was not preloaded as such an asset.");
    return found->second;
}

std::uint32_t ResourceProvider::Hash() const
{
    // Counts per class, as ListOf would number them: each asset adds one to its own class, to the
    // ancestors and to the classes of its components.
    std::unordered_map<const ClassInfo*, std::uint32_t> numbers;
    std::unordered_set<const ClassInfo*> numbered; // by the present asset: of a class a node's first component counts
    uLong hash = 0;
    auto enter = [&](const ClassInfo& type, const std::string& path) {
        // Two components of one class on a node count once, just as Seen returns only the first.
        if (!numbered.insert(&type).second)
            return;
        const auto entry = Format("{0} {1} {2}\n", type.FullName, ++numbers[&type], path);
        // The checksum is carried on from entry to entry, so the order of the assets matters as
        // well as their names.
        hash = crc32(hash, reinterpret_cast<const Bytef*>(entry.data()), static_cast<uInt>(entry.size()));
    };
    auto enterAll = [&](const Object& object, const std::string& path) {
        auto& type = TypeOf(object);
        enter(type, path);
        for (auto& ancestor : type.Ancestors)
            enter(*ancestor.Class, path);
    };
    for (auto& [path, objects] : _pathsToResources)
        for (auto* object : objects)
        {
            numbered.clear();
            // The object's name is added because several objects can share a path; components are
            // entered with the path alone.
            enterAll(*object, path + ":" + object->Name());
            if (auto* node = dynamic_cast<SceneNode*>(object))
                for (auto& component : node->Components())
                    enterAll(*component, path);
        }
    return static_cast<std::uint32_t>(hash);
}

}
