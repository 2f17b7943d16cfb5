#pragma once

#include "config/ab/ab_config_mapping_provider.h"
#include "config/resources/resource_id.h"
#include "config/resources/resource_loader.h"
#include "engine/base/ordered_map.h"
#include "engine_support/scene/ab_parsing.h"

#include <algorithm>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Lib::Engine::Resources
{

// All preloaded assets: by path, by class, by number.
//
// Their order follows from the catalogue alone, so every process of one build gives an asset the same number.
// Nothing is ever removed. Main thread only.
class ResourceProvider final : public IResourceNumbers
{
public:
    static constexpr std::string_view PRELOADED_LABEL = "Preloaded";
    static constexpr std::string_view PRELOADED_PATH = "Assets/Preloaded/";

    // The process's one. Its first use starts the preload.
    static ResourceProvider& Instance();

    // In its place, for tests and tools; none: the next one is made at its first use. Answers the one before.
    static std::unique_ptr<ResourceProvider> SetInstance(std::unique_ptr<ResourceProvider> provider);

    // Starts a load of all files with the label. A battle server ends when it fails; there is no second try.
    void LoadResources();

    // ends with the load, also when that fails
    Task<> LoadTask() const;

    // for progress bars; none before the load
    const IResourceLoader* LoadOperation() const { return _loader.get(); }

    bool IsLoadingFinished() const { return _allResources.has_value(); }

    // In preload order. Before its end: an error entry and an empty list.
    const std::vector<Object*>& AllResources() const;

    // The asset at a path like "Config/Effects/Debug/PlayerGodSpeed"; of a component class the component of the
    // node there. None when there is none, and with an error entry before the end of the preload.
    template <class T>
    T* FindAtPath(std::string_view path) const
    {
        return static_cast<T*>(FindAtPath(ResourceTypeOf<T>, path));
    }

    // All assets of a class and those derived from it, in preload order; number n is at n - 1. For a component
    // class the components of the nodes that have one. Before the end of the preload an ArgumentNullError.
    template <class T>
    auto Resources()
    {
        return std::span<Object* const>(ListOf(ResourceTypeOf<T>).Resources) |
               std::views::transform([](Object* object) { return static_cast<T*>(object); });
    }

    // Those that belong to a set of A/B flags: the variants for its flags, and the defaults that none of them replaces.
    template <class T>
    std::vector<T*> GetResourcesWithABFlags(std::span<const std::string> flags)
    {
        std::vector<T*> resources;
        for (T* resource : Resources<T>())
        {
            auto flag = ABParsing::GetABFlag(*resource);
            if (flag ? std::ranges::find(flags, *flag) != flags.end()
                     : _abMapping.GetConfig(resource, flags) == resource)
                resources.push_back(resource);
        }
        return resources;
    }

    // The variants of configs; known when the preload has ended.
    const Mechanic::ABConfigMappingProvider& ABMapping() const { return _abMapping; }

    // Takes what was loaded. Two files that differ only by their extension are an ArgumentError.
    const std::vector<Object*>& SetResourcesFromLoader(const LoadedFiles& files);

    // Over class, id and path of all assets: equal where all ids are.
    std::uint32_t Hash() const;

    // IResourceNumbers
    Object& Find(ResourceType& type, std::uint16_t number) override;
    std::uint16_t NumberOf(ResourceType& type, const Object& resource) override;

private:
    struct TypedList
    {
        bool IsMade = false;
        std::vector<Object*> Resources;
        std::unordered_map<const Object*, std::uint16_t> Numbers; // at the first question for one
    };

    Object* FindAtPath(const ResourceType& type, std::string_view path) const;
    TypedList& ListOf(ResourceType& type);

    std::optional<std::vector<Object*>> _allResources;
    Map<std::string, std::vector<Object*>> _pathsToResources;
    Mechanic::ABConfigMappingProvider _abMapping;
    std::deque<TypedList> _lists; // by slot; never moved
    std::shared_ptr<LodestoresResourceLoader> _loader;
};

// "Config/Potion" for "Assets/Preloaded/Config/Potion.asset"; none for what lies elsewhere.
std::optional<std::string> ResourcePathOf(std::string_view internalId);

}
